#include "minigames/care/fruit_juice/customers.h"

#include "framework/ui/audio/speech.h"
#include "minigames/care/fruit_juice/sfx_name.h"

namespace lumo::Care {

REGISTER_TYPE(ItemMessageBox_FruitJuice)
REGISTER_TYPE(ItemChild_FruitJuice)
REGISTER_TYPE(ItemGlass_FruitJuice)

static constexpr struct {
  const char *SpawnSfx, *Thankiesfx;
} kVoices[] = {{SfxName::BoySpawn, SfxName::BoyTanks},
               {SfxName::GirlOneSpawn, SfxName::GirlOneThanks},
               {SfxName::GirlTwoSpawn, SfxName::GirlTwoThanks}};  // by GenderAndNum

Routine ItemMessageBox_FruitJuice::Show(Fruits demandedFruits) {
  constexpr float spacing = 1.65f;
  for (auto& picture : demandedFruitSprites) picture->SetActive(false);
  float x = -spacing * static_cast<float>(demandedFruits.size() - 1) / 2;
  for (size_t i = 0; i < demandedFruits.size(); ++i, x += spacing) {
    auto& picture = demandedFruitSprites.at(i);
    picture->sprite = demandedFruits[i]->SR_Body->sprite;
    picture->color = Color::White;
    picture->transform->SetLocalPosition(Vec2{x, 0});
    picture->SetActive(true);
  }
  _cloud->SetLocalScale(0);
  SetActive(true);
  PopUp(_dot, 0.1f);
  co_await Seconds(0.1f);
  ManagerSounds::PlayEffect(SfxName::MessageBoxShow);
  co_await Tween::Scale(_cloud, 1.0f, 0.2f);
  _floating->Init();
  _floating->StartFloatingInTheAir();
}

Routine ItemMessageBox_FruitJuice::ReadAloud() {
  for (auto& picture : demandedFruitSprites) {
    co_await Speech::Silence();
    co_await Seconds(0.2f);
    if (!picture->object->IsActiveInHierarchy() || picture->Alpha() < 1) continue;
    MiniGameBase::SayNameOf(picture->sprite->name);
    Tween::Scale(picture, picture->transform->LocalScale() * 1.3f, 0.25f).SetLoops(2, LoopType::Yoyo);
  }
}

void ItemMessageBox_FruitJuice::RecieveFruit(const Ref<ItemFruit_FruitJuice>& fruit) {
  for (auto& picture : demandedFruitSprites)
    if (picture->sprite == fruit->SR_Body->sprite) picture->color = Color::Black.WithAlpha(0.4f);
}

void ItemMessageBox_FruitJuice::Hide() {
  _floating->StopFloatingInTheAir(true);
  PopAway(this, 0.1f);
}

Routine ItemChild_FruitJuice::Spawn() {
  Vec3 standingPos = Position();
  SetPosition(Vec2{Utils::ScreenBorders2D().x + 3, standingPos.y});
  SetActive(true);
  body->Loop("walk");
  ManagerSounds::PlayEffect(SfxName::ChildSpawn);
  co_await Tween::Move(this, standingPos, 0.5f);
  body->Play("wave");
  body->Say(ManagerSounds::PlayEffect(kVoices[static_cast<size_t>(_genderAndNum)].SpawnSfx));
  GlobalBehaviours::PopupTalkBox(_talkBox, 0.5f);
}

void ItemChild_FruitJuice::MakeHappy() {
  body->Play("happy");
  body->Say(ManagerSounds::PlayEffect(kVoices[static_cast<size_t>(_genderAndNum)].Thankiesfx));
}

void ItemChild_FruitJuice::Vanish() {
  ManagerSounds::PlayEffect(SfxName::ChildHide);
  SetActive(false);
}

Routine ItemGlass_FruitJuice::Spawn() {
  juiceRenderer->transform->SetLocalScale(Vec3{0.85f, 0, 1});
  _tube->SetActive(false);
  SetActive(true);
  return DropOntoTable(_visual, _shadow, SfxName::GlassSpawn, SfxName::GlassDrop);
}

Routine ItemGlass_FruitJuice::Fill(Color juice) {
  juiceRenderer->color = _stream->color = juice;
  ManagerSounds::PlayEffect(SfxName::GlassFillProccess);
  PopUp(_stream, 0.15f);
  co_await Tween::Scale(juiceRenderer, 1.0f, kFillTime).SetEase(Ease::InSine);
  _stream->SetActive(false);
  ManagerSounds::StopSound(SfxName::GlassFillProccess, 0.3f);
  ManagerSounds::PlayEffect(SfxName::GlassFillCompleted);
  co_await Seconds(1.8f);
  co_await ShowTube();
}

Routine ItemGlass_FruitJuice::BeDrunkBy(Ref<ItemChild_FruitJuice> child) {
  constexpr float fromStrawToMiddle = 1;
  const Vec3 onTable = Position();
  co_await Tween::MoveX(this, child->body->Bone("mouth")->Position().x - fromStrawToMiddle, 0.35f);
  ManagerSounds::PlayEffect("fx_drink1", 0, 0.1f);
  co_await Tween::Scale(juiceRenderer, Vec3{0.85f, 0.05f, 1}, 1.2f).SetDelay(0.1f);
  co_await Until([this] { return !object->IsActive(); });
  SetPosition(onTable);
}

Routine ItemGlass_FruitJuice::ShowTube() {
  Vec3 inGlass = _tube->LocalPosition();
  _tube->SetLocalPosition(Vec2{2.2f, 1.7f});
  PopUp(_tube, 0.25f);
  co_await Seconds(0.1f);
  ManagerSounds::PlayEffect(SfxName::TubeSpawn);
  co_await Tween::JumpLocal(_tube, inGlass, {.power = 3, .duration = 0.5f}).SetDelay(0.45f);
}

}  // namespace lumo::Care
