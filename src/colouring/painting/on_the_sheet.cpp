#include "colouring/painting/on_the_sheet.h"

#include "colouring/painting/finger.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"

namespace lumo::Colouring {

REGISTER_TYPE(PrintedPicture)
REGISTER_TYPE(StarPicture)
REGISTER_TYPE(WaxPicture)
REGISTER_TYPE(Firefly)

constexpr int kGalleryLayer = 8;  // of objects that are saved with the picture
constexpr int kLinesOrder = 100;  // in front of the regions' colours

void PrintedPicture::OnWake() {
  Utils::Shuffle(_drawings);
  DrawAnother();
}

void PrintedPicture::DrawAnother() {
  StopRoutines();
  Utils::DestroyChildren(transform);
  StartRoutine(ShowWhenRead(Draw()));
}

Ref<SceneObject> PrintedPicture::Draw() {
  std::ranges::rotate(_drawings, _drawings.begin() + 1);
  return Print(_drawings.back(), 0);
}

Ref<SpriteRenderer> PrintedPicture::Lay(const Ref<Sprite>& picture, const std::string& shader, int order) {
  const Ref<ItemArtboard> artboard = GetInParents<ItemArtboard>();
  const Ref<SpriteRenderer> print = SceneObject::Create("Print", transform)->Add<SpriteRenderer>();
  const Rect sheet = artboard->Bounds();
  print->object->layer = kGalleryLayer;
  print->sprite = picture;
  print->order = order;
  print->mask = MaskInteraction::InsideMask;
  print->material = Material::Create(shader);
  print->material->textures["_PaintTex"] = artboard->backGround->currentTexture;
  print->material->vectors["_Sheet"] = {sheet.x, sheet.y, sheet.width, sheet.height};
  return print;
}

Ref<SceneObject> PrintedPicture::Print(const Ref<Sprite>& lines, float wax) {
  const Ref<SpriteRenderer> print = Lay(lines, "colouring_sheet_lines", kLinesOrder);
  print->color = _ink;
  print->material->numbers["_Wax"] = wax;
  return print->object;
}

Routine PrintedPicture::ShowWhenRead(Ref<SceneObject> drawing) {
  drawing->SetActive(false);
  co_await Until(ArePicturesThere);
  drawing->SetActive(true);
}

const StarTrail& StarPicture::Trail() const {
  return *std::ranges::find(_trails, _drawings.back(), &StarTrail::drawing);
}

Ref<SceneObject> StarPicture::Draw() {
  constexpr float kSize = 0.42f;
  const Ref<SceneObject> lines = PrintedPicture::Draw();
  _stars.clear();
  for (const Vec2 place : Trail().stars) {
    const Ref<SpriteRenderer>& star =
        _stars.emplace_back(SceneObject::Create("Star", lines->transform)->Add<SpriteRenderer>());
    star->sprite = _star;
    star->order = kLinesOrder + 1;
    star->transform->SetLocalPosition(place);
    star->transform->SetLocalScale(kSize);
  }
  return lines;
}

void StarPicture::OnUpdate() {
  constexpr float kNear = 0.8f;
  if (Finger::IsUp() || Finger::IsOverUi()) return;
  const Vec2 finger = Finger::Place();
  std::erase_if(_stars, [&](const Ref<SpriteRenderer>& star) {
    const bool isReached = Distance(star->Position(), finger) < kNear;
    if (isReached) Collect(star);
    return isReached;
  });
}

// Each sounds a step higher.
void StarPicture::Collect(const Ref<SpriteRenderer>& star) {
  constexpr size_t kTunes = 8;
  const size_t found = Trail().stars.size() - _stars.size();
  ManagerSounds::PlayEffect("fx_colortune" + std::to_string(found % kTunes + 1));
  Sequence()
      .Append(Tween::Scale(star, 0.9f, 0.15f).SetEase(Ease::OutQuad))
      .Append(Tween::Scale(star, 0, 0.2f))
      .SetTarget(star);
}

void StarPicture::ShowLine(ChildHelper& hand) {
  constexpr float kSpeed = 3, kLongest = 4;  // units: further away another line begins
  const Ref<SceneObject> way = SceneObject::Create("Way", transform);
  way->transform->SetPosition(_stars.front()->Position());
  Sequence walk;
  for (size_t next = 1; next < _stars.size(); ++next) {
    const float length = Distance(_stars[next - 1]->Position(), _stars[next]->Position());
    if (length > kLongest) break;
    walk.Append(Tween::Move(way, _stars[next]->Position(), length / kSpeed).SetEase(Ease::Linear));
  }
  walk.SetTarget(way);
  hand.Activate(way->transform);
}

void StarPicture::BringGuest() {
  const StarTrail& trail = Trail();
  Utils::DestroyChildren(transform);  // the dots
  Tween::Fade(Lay(trail.done, "colouring_sheet_colors", kLinesOrder + 1), 1, 0.6f).SetFrom(0.0f);
  const Ref<SpriteRenderer> guest = SceneObject::Create("Guest", transform)->Add<SpriteRenderer>();
  guest->object->layer = kGalleryLayer;
  guest->sprite = trail.guest;
  guest->order = kLinesOrder + 2;
  guest->mask = MaskInteraction::InsideMask;
  guest->transform->SetLocalPosition(trail.guestAt);
  Tween::Scale(guest, 1.3f, 0.5f).SetFrom(0.0f).SetEase(Ease::OutBack);
  ManagerSounds::PlayEffect(trail.guestName);
}

Ref<SceneObject> WaxPicture::Draw() {
  constexpr float kFrame = 0.5f;
  const Ref<DataColoringCategory> theme = Random::Element(_themes);
  const std::string name = Random::Element(theme->arrayArtboards);
  const Ref<LayeredPicture> picture = Assets::Find<LayeredPicture>(name);
  _spokenName = theme->SpokenNameOf(name);
  const Vec2 sheet = GetInParents<ItemArtboard>()->Bounds().Size(), scenery = picture->size - Vec2{kFrame, kFrame};
  transform->SetLocalScale(std::max(sheet.x / scenery.x, sheet.y / scenery.y));
  const Ref<SceneObject> lines = Print(picture->outline, 1);
  const Ref<SpriteRenderer> eyes = SceneObject::Create("Eyes", lines->transform)->Add<SpriteRenderer>();
  eyes->object->layer = kGalleryLayer;
  eyes->sprite = picture->details;
  eyes->order = kLinesOrder + 1;
  eyes->mask = MaskInteraction::InsideMask;
  return lines;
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

void Firefly::FlyTo(Vec2 place) {
  _company = place;
  _alone = 0;
}

Vec2 Firefly::OnTheHeart() const {
  constexpr float kSpeed = 1.2f, kSize = 0.3f;
  const float t = _flown * kSpeed;
  const Vec2 heart{16 * std::pow(std::sin(t), 3.0f),
                   13 * std::cos(t) - 5 * std::cos(2 * t) - 2 * std::cos(3 * t) - std::cos(4 * t)};
  return _home + heart * kSize;
}

}  // namespace lumo::Colouring
