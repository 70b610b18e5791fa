#include "balloon/ride/progress_row.h"

#include "balloon/ride/item_balloon.h"
#include "balloon/utils.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(BalloonAdventure::IndicatorElement)
REGISTER_TYPE(BalloonAdventure::ProgressIndicator)

constexpr float kGap = 0.06f;    // between two pictures, at least
constexpr float kWidest = 1.2f;  // of a picture's height

void IndicatorElement::SetData(const Ref<Sprite>& sp, Vec2 box) {
  ShowFitted(SR, sp, box);
  SR->color = Color::White.WithAlpha(0.5f);
  active = false;
}

void IndicatorElement::Activate(Color color) {
  if (!std::exchange(active, true)) SR->color = color;
}

// A long alphabet is squeezed on a tablet.
float ProgressIndicator::ElementSize() const {
  constexpr size_t kFitting = 26;
  return Screen::Aspect() < 1.4f && _count > kFitting ? static_cast<float>(_count) / kFitting : 1;
}

// All pictures are equally high, so that a W doesn't look like a small letter; a wide one gets more room.
static std::vector<float> PlacesInRow(const std::vector<float>& widths, float diffX) {
  std::vector<float> places{0};
  for (size_t i = 1; i < widths.size(); ++i)
    places.push_back(places.back() + std::max((widths[i - 1] + widths[i]) / 2 + kGap, diffX));
  return places;
}

// As large as the screen lets them be beside the way out: a child wants to follow its letters.
float ProgressIndicator::PictureHeight(const Elements& arrayData, float diffX) const {
  constexpr float kLargest = 0.72f, kWayOut = 3.4f;
  float share = 0;  // of their height that the pictures are wide, all together
  for (auto& element : arrayData) {
    Vec2 size = element.sprite ? element.sprite->Size() : Vec2{1, 1};
    share += std::min(kWidest, size.x / size.y);
  }
  float room = 2 * (Utils::ScreenBounds2D().extents.x - kWayOut) - kGap * static_cast<float>(_count);
  return std::clamp(room / share, std::min(diffX - kGap, kLargest), kLargest);
}

void ProgressIndicator::SetData(const Elements& arrayData, float diffX, size_t lastIndexValue, bool fromRight) {
  constexpr float kAbove = 9.35f;
  SetActive(true);
  _count = arrayData.size();
  for (auto& slot : arrayElements) slot->SetActive(false);
  float height = PictureHeight(arrayData, diffX);
  std::vector<float> widths;
  for (size_t i = 0; i < _count; ++i) {
    IndicatorElement& slot = *arrayElements.at(i);
    slot.SetActive(true);
    slot.transform->SetLocalScale(1);
    slot.SetData(arrayData[i].sprite ? arrayData[i].sprite : spBalloon, {kWidest * height, height});
    widths.push_back(slot.SR->WorldBounds().width);
    slot.transform->SetLocalScale(0);
    if (i < lastIndexValue) slot.Activate(Color::White);
  }
  std::vector<float> places = PlacesInRow(widths, diffX);
  _aspectScale = ElementSize();
  float length = places.back() / _aspectScale;
  for (size_t i = 0; i < _count; ++i) {
    float place = places[i] / _aspectScale;
    arrayElements[i]->transform->SetLocalPosition(Vec3{fromRight ? length - place : place, 0, 0});
  }
  SR_Back->size = {length + 1.51f, 1.14f};
  SR_Back->transform->SetLocalPosition(Vec3{length / 2, 0, 0});
  SetPosition(Vec3{-length / 2, kAbove, 0});
}

Routine ProgressIndicator::SlideIn() {
  constexpr float kInView = 6.61f;
  Tween::MoveY(this, kInView, 0.2f);
  co_await Seconds(0.5f);
  for (size_t i = 0; i < _count; ++i) {
    Tween::Scale(arrayElements[i], 1 / _aspectScale, 0.09f);
    co_await Seconds(0.05f);
  }
}

void ProgressIndicator::Activate(size_t index, Color color) {
  Ref<IndicatorElement> slot = arrayElements.at(index);
  float size = 1 / _aspectScale;
  ManagerSounds::PlayEffect("fx_cartoonjump1");
  Sequence()
      .Append(Tween::Scale(slot, size * 0.7f, 0.08f))
      .Append(Tween::Scale(slot, size * 1.25f, 0.08f))
      .Append(Tween::Scale(slot, size, 0.04f));
  slot->Activate(color);
}

std::vector<Ref<SpriteRenderer>> ProgressIndicator::LetGo(const Ref<Transform>& to) {
  std::vector<Ref<SpriteRenderer>> pictures;
  for (size_t i = 0; i < _count; ++i) {
    pictures.push_back(arrayElements[i]->SR);
    pictures.back()->transform->SetParent(to);
    pictures.back()->layer = "Foreground";
  }
  return pictures;
}

}  // namespace lumo::BalloonAdventure
