#include "modules/occupations/trade.h"

#include "engine/core/strings.h"

namespace lumo::Occupations {

REGISTER_TYPE(CharacterModel)
REGISTER_TYPE(Trades)
REGISTER_TYPE(CharacterSpineAnimator)
REGISTER_TYPE(PlaceView)

int PrefManager::GetNumber(std::string_view key) {
  if (!Preferences::Has(key)) return 0;
  if (auto number = ParseNumber<int>(Preferences::GetString(key))) return *number;
  Log::Error("Couldn't desirialize the value!");
  return 0;
}

std::vector<Ref<CharacterModel>> Trades::All() { return FindFirst<Trades>()->CharacterModels; }

Ref<CharacterModel> Trades::Selected() { return Of(PrefManager::GetValue<CharacterType>(PrefManager::kCharacter)); }

Ref<CharacterModel> Trades::Of(CharacterType type) {
  for (auto& model : All())
    if (model->_type == type) return model;
  return nullptr;
}

void CharacterSpineAnimator::Dress(const CharacterModel& model) {
  puppet->design = model.design;
  puppet->skin = model.skin;
  puppet->SetActive(true);
}

float CharacterSpineAnimator::TryPlayAnimation(CharacterAnimState state) {
  static constexpr std::array kClips{"smile", "wave", "idle", "no", "happy", "think"};
  if (!puppet->design) return 0;
  return puppet->Play(kClips.at(static_cast<size_t>(state)));
}

void CharacterSpineAnimator::PlayRandomAnimation() {
  TryPlayAnimation(static_cast<CharacterAnimState>(Random::Range(0, static_cast<int>(CharacterAnimState::End))));
}

void PlaceView::Show(const Place& place) {
  ClearObjects();
  _place = place;
  _background->sprite = place.backgroundSprite;
  for (auto& info : place.otherSprites)
    if (!info.shouldRenderAfterCutOuts) Create(info);
}

void PlaceView::ClearObjects() {
  StopRoutines();  // nothing comes late
  for (; !_objects.empty(); _objects.pop_back()) Destroy(Ref<SceneObject>(_objects.back()->object));
}

Routine PlaceView::ShowLateSprites() {
  for (auto& info : _place.otherSprites) {
    if (!info.shouldRenderAfterCutOuts) continue;
    Create(info);
    co_await Seconds(0.1f);
  }
}

void PlaceView::Create(const OtherSptriteInfo& info) {
  if (info.pet) return CreatePet(info);
  Ref<SpriteRenderer> picture = CopyAt(_otherSprite, Vec3(info.position, 0), transform);
  _objects.push_back(picture->transform);
  picture->object->name = info.sprite->name;
  picture->sprite = info.sprite;
  picture->order = info.order;
  picture->transform->SetLocalScale(info.scale);
  picture->SetAlpha(0);
  Tween::Fade(picture, 1, 0.2f);
  if (!info.HasShadow || info.shouldRenderAfterCutOuts) return;
  Ref<SpriteRenderer> shadow = Copy(_shadow, picture->transform);
  shadow->order = info.order - 1;
  LayShadowUnder(shadow, info.sprite->Size(), info.ObjectShadowData);
}

void PlaceView::CreatePet(const OtherSptriteInfo& info) {
  Ref<Puppet> pet = CopyAt(_pet, Vec3(info.position, 0), transform);
  _objects.push_back(pet->transform);
  pet->design = info.pet;
  pet->transform->SetLocalScale(0);
  pet->SetActive(true);
  Tween::Scale(pet, info.scale, 0.3f).SetEase(Ease::OutBack);
}

void LayShadowUnder(const Ref<SpriteRenderer>& shadow, Vec2 size, const ObjectShadow& own) {
  if (own.ShadowSprite) {
    shadow->sprite = own.ShadowSprite;
    shadow->color = own.ShadowColor;
    shadow->transform->SetLocalPosition(own.ShadowLocalPosition);
    shadow->transform->SetLocalScale(own.ShadowLocalScale);
    return shadow->transform->SetAngle(own.ShadoLocalRotation);
  }
  shadow->transform->SetLocalPosition(Vec2{0, 0.08f - size.y / 2});
  shadow->transform->SetLocalScale(Vec3{size.x / shadow->sprite->Size().x, 0.5f, 1});
}

}  // namespace lumo::Occupations
