#include "colouring/painting/on_the_sheet.h"

#include "colouring/painting/finger.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Colouring {

REGISTER_TYPE(PrintedPicture)
REGISTER_TYPE(WaxPicture)
REGISTER_TYPE(Firefly)

constexpr int kGalleryLayer = 8;  // of objects that are saved with the picture

void PrintedPicture::OnWake() { Draw(); }

void PrintedPicture::Print(const Ref<Sprite>& lines, float wax) {
  const Ref<ItemArtboard> artboard = GetInParents<ItemArtboard>();
  const Ref<SpriteRenderer> print = SceneObject::Create("Print", transform)->Add<SpriteRenderer>();
  const Rect sheet = artboard->Bounds();
  print->object->layer = kGalleryLayer;
  print->sprite = lines;
  print->color = _ink;
  print->mask = MaskInteraction::InsideMask;
  print->material = Material::Create("colouring_sheet_lines");
  print->material->textures["_PaintTex"] = artboard->backGround->currentTexture;
  print->material->vectors["_Sheet"] = {sheet.x, sheet.y, sheet.width, sheet.height};
  print->material->numbers["_Wax"] = wax;
}

void WaxPicture::Draw() {
  constexpr float kFrame = 0.5f;
  const Ref<DataColoringCategory> theme = Random::Element(_themes);
  const std::string name = Random::Element(theme->arrayArtboards);
  const Ref<LayeredPicture> picture = Assets::Find<LayeredPicture>(name);
  _spokenName = theme->SpokenNameOf(name);
  transform->SetLocalScale(GetInParents<ItemArtboard>()->Bounds().height / (picture->size.y - kFrame));
  Print(picture->outline, 1);
  const Ref<SpriteRenderer> eyes = SceneObject::Create("Eyes", transform)->Add<SpriteRenderer>();
  eyes->object->layer = kGalleryLayer;
  eyes->sprite = picture->details;
  eyes->order = 1;
  eyes->mask = MaskInteraction::InsideMask;
}

void WaxPicture::Greet() {
  Tween::PunchScale(this, transform->LocalScale() * 0.08f, {.duration = 1.5f, .vibrato = 4, .elasticity = 0.5f});
  if (!_spokenName.empty()) ManagerSounds::PlayEffect(_spokenName);
}

void Firefly::OnUpdate() {
  constexpr float kPatience = 12, kHaste = 8;
  constexpr Vec2 kBesideFinger{1, 1.3f};
  if (!Finger::IsUp() && !Finger::IsOverUi()) {
    _company = Finger::Place() + kBesideFinger;
    _alone = 0;
  }
  _alone += Time::Delta();
  const bool draws = _alone > kPatience;
  if (draws) _flown += Time::Delta();
  const Vec2 from = Position(), goal = draws ? OnTheHeart() : _company + Vec2{0, 0.25f * std::sin(3 * _alone)};
  SetPosition(Lerp(from, goal, 1 - std::exp(-Time::Delta() * kHaste)));
  if (std::abs(goal.x - from.x) > 0.05f) SR_Body->flipX = goal.x < from.x;
  if (draws && !PS_Trail->IsEmitting() && Distance(from, goal) < 1) PS_Trail->Play();
  if (!draws) PS_Trail->StopEmitting();
}

Vec2 Firefly::OnTheHeart() const {
  constexpr float kSpeed = 1.2f, kSize = 0.3f;
  const float t = _flown * kSpeed;
  const Vec2 heart{16 * std::pow(std::sin(t), 3.0f),
                   13 * std::cos(t) - 5 * std::cos(2 * t) - 2 * std::cos(3 * t) - std::cos(4 * t)};
  return _home + heart * kSize;
}

}  // namespace lumo::Colouring
