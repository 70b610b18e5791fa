#include "hand.h"

#include "aim.h"
#include "engine/input/hit.h"

namespace lumo {

static constexpr int kThumb = 40, kSecondTap = 41;  // fingers
static constexpr float kMillimetre = 0.13f;         // units, on a tablet

static Vec2 InWorld(Vec2 pixels) { return Camera::Main()->ScreenToWorld(pixels); }
static Vec2 OnScreen(Vec2 world) {
  const Vec2 pixels = Camera::Main()->WorldToScreen(Vec3(world));
  return {std::clamp(pixels.x, 0.0f, Screen::Size().x), std::clamp(pixels.y, 0.0f, Screen::Size().y)};
}

Hand::Hand(Habit habit, uint64_t seed, UseFinger use) : habit_(habit), chance_(seed), use_(std::move(use)) {
  isLeft_ = chance_.Range(0, 2) == 0;
  trembles_ = chance_.Range(0, 2) == 0;
}

std::string Hand::Name() const {
  if (habit_ == kTapsTwice) return "a hand that taps twice";
  if (habit_ == kThumbRests)
    return std::string("a hand with its thumb at the ") + (isLeft_ ? "left" : "right") + " edge" +
           (trembles_ ? ", trembling" : "");
  return "a hand";
}

Vec2 Hand::Press(int finger, Vec2 meant) {
  const Aim aim = AimAt(InWorld(meant), chance_);
  deaf_ = aim.deaf;
  const Vec2 at = OnScreen(aim.point);
  fingers_[finger] = {meant, meant, at - meant, aim.thing, aim.thing ? Vec2(aim.thing->Position()) : Vec2()};
  return at;
}

Vec2 Hand::Move(int finger, Vec2 meant) {
  Finger& its = fingers_[finger];
  its.now = meant;
  return OnScreen(InWorld(meant + its.away));
}

std::vector<Vec2> Hand::BeforeRelease(int finger) {
  constexpr int kFrames = 6;
  constexpr float kTap = 1;  // units
  const Finger& its = fingers_[finger];
  const bool isCarried = its.thing && Distance(its.thing->Position(), its.thingStood) > kTap;
  const Vec2 way = isCarried ? ChooseDrop(InWorld(its.now), its.thing, chance_) : Vec2();
  std::vector<Vec2> places;
  for (int i = 1; i <= kFrames && way != Vec2(); ++i)
    places.push_back(OnScreen(InWorld(its.now + its.away) + way * static_cast<float>(i) / kFrames));
  return places;
}

void Hand::Release(int finger, bool mayTapAgain) {
  constexpr float kTap = 0.5f, kSlip = 3 * kMillimetre;
  constexpr double kPause = 0.2, kLasts = 0.08;
  const auto its = fingers_.extract(finger);
  if (!its || habit_ != kTapsTwice || !mayTapAgain || secondTap_) return;
  const auto& [pressed, now, away, thing, thingStood] = its.mapped();
  if (Distance(InWorld(pressed), InWorld(now)) > kTap) return;
  const Vec2 slip = Rotated({chance_.Range(0.0f, kSlip), 0}, chance_.Range(0.0f, 360.0f));
  const double begins = Time::Real() + kPause;
  secondTap_ = {begins, begins + kLasts, OnScreen(InWorld(now + away) + slip)};
}

void Hand::PassFrame() {
  if (!Camera::Main()) return;
  if (secondTap_) TapAgain();
  if (habit_ == kThumbRests) RestThumb();
}

void Hand::TapAgain() {
  if (!secondTap_->isDown && Time::Real() >= secondTap_->begins) {
    use_(kSecondTap, TouchPhase::Began, secondTap_->at);
    secondTap_->isDown = true;
  } else if (secondTap_->isDown && Time::Real() >= secondTap_->ends) {
    use_(kSecondTap, TouchPhase::Ended, {});
    secondTap_.reset();
  }
}

// Where a hand holds a tablet, but on nothing that a child would touch.
static std::optional<Vec2> FreePlaceAtEdge(bool isLeft) {
  constexpr float kFromEdge = 0.4f;
  const Rect view = Camera::Main()->View();
  const float x = isLeft ? view.x + kFromEdge : view.Max().x - kFromEdge;
  for (float height : {0.4f, 0.3f, 0.5f, 0.2f, 0.6f})
    if (const Vec2 at{x, view.y + height * view.height}; !FindHit(at).object && !Query::At(at)) return at;
  return {};
}

void Hand::RestThumb() {
  constexpr float kTremble = 0.3f * kMillimetre;
  if (!Input::Find(kThumb)) {  // at first, and when a pause of the app has cancelled it
    const auto place = FreePlaceAtEdge(isLeft_);
    if (place) use_(kThumb, TouchPhase::Began, thumb_ = OnScreen(*place));
  } else if (trembles_) {
    const Vec2 away{chance_.Range(-kTremble, kTremble), chance_.Range(-kTremble, kTremble)};
    use_(kThumb, TouchPhase::Moved, OnScreen(InWorld(thumb_) + away));
  }
}

void Hand::LetGo() {
  secondTap_.reset();
  for (int finger : {kThumb, kSecondTap}) use_(finger, TouchPhase::Ended, {});
}

}  // namespace lumo
