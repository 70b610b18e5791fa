/*
 * Moves the start screen: a throbbing arrow, balloons that can be burst, a turning wheel and
 * jumping animals, with a button that reports the start through a callback. StartBalloons drives
 * its balloons by calling EnterFrame on each and sends an idle one up again with SetData. A
 * balloon goes from waiting to rising, then to idle either directly or by way of bursting.
 */
#include "app/mini_games_lobby/start_screen.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"
#include "toolkit/effects/any_of.h"

namespace lumo {

REGISTER_TYPE(SceneStart)
REGISTER_TYPE(ButtonScaleLovely)
REGISTER_TYPE(StartArrowShaker)
REGISTER_TYPE(ItemBalloonStart)
REGISTER_TYPE(StartBalloons)
REGISTER_TYPE(ItemFun)
REGISTER_TYPE(ItemTrampoline)
REGISTER_TYPE(FakeCoverSizer)

void SceneStart::StartGame() {
  ManagerSounds::PlayEffect("fx_cartoonsuccess1");
  OnStartButtonClick();
}

bool ButtonScaleLovely::IsPointClick(Callback<>) {
  // The base gets an empty callback, so the caller has to act on the returned value.
  if (!ButtonScale::IsPointClick({})) return false;
  Tween::KillTarget(transform);
  return true;
}

void StartArrowShaker::OnEnable() {
  constexpr float tilt = 8;
  // Scale and angle are set afresh because a disable can stop the endless tweens midway, and the
  // next swing would start from there.
  transform->Parent()->SetLocalScale(1);
  _pulse = Tween::Scale(transform->Parent(), 1.13f, 0.7f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  transform->SetAngle(tilt);
  _swing = Tween::RotateLocal(this, {0, 0, -tilt}, 0.4f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
}

void StartArrowShaker::OnDisable() {
  _swing.Kill();
  _pulse.Kill();
}

static std::optional<Color> BurstColorOf(const std::string& spriteName) {
  constexpr float colors[][3] = {{31, 184, 182}, {235, 42, 124}, {247, 173, 68}, {239, 94, 65}, {31, 184, 184}};
  // "name_3" yields 3 and so the third colour. Without an underscore, find returns npos, which
  // wraps to 0 with the 1 added, and the whole name is parsed; letters give 0 and no colour.
  int number = std::atoi(spriteName.c_str() + spriteName.find('_') + 1);
  if (number < 1 || number > std::ssize(colors)) return std::nullopt;
  auto [red, green, blue] = colors[number - 1];
  return Color{red / 255, green / 255, blue / 255, 1};
}

void ItemBalloonStart::SetData(const Ref<Sprite>& sprite, Vec2 position, float speed, float delay, float swingStart) {
  speedY = speed;
  _defaultX = position.x;
  _v = position;
  // A name without a usable number keeps the colour the balloon had before.
  _color = BurstColorOf(sprite->Name()).value_or(_color);
  state = delay > 0 ? State::Waiting : State::Rising;
  // The swing start counts only without a delay: a countdown leaves 0 behind, and the swing begins
  // from there.
  _t = delay > 0 ? delay : swingStart;
  SR_Main->sprite = sprite;
  SR_Main->SetActive(true);
  SetActive(true);
  transform->SetPosition(Vec3(position));
}

void ItemBalloonStart::EnterFrame() {
  if (state == State::Rising) return Rise();
  if (state == State::Waiting && CountDown()) state = State::Rising;
  if (state == State::Bursting && CountDown()) Hide();
}

bool ItemBalloonStart::CountDown() {
  _t = std::max(0.0f, _t - Time::Delta());
  // The clamp above lands on exactly 0, which makes this comparison of floats reliable.
  return _t == 0;
}

void ItemBalloonStart::Rise() {
  constexpr float outOfSight = 12;
  // The sway is measured from the fixed starting x, so it can't drift, while the height adds up
  // frame by frame.
  _v = {_defaultX + swingPower * std::sin(swingSpeed * _t), _v.y + speedY * Time::Delta()};
  transform->SetPosition(Vec3(_v));
  transform->SetAngle(std::sin(1.3f * _t) * 10);
  _t += Time::Delta() * swingSpeed;
  if (_v.y > outOfSight) Hide();
}

void ItemBalloonStart::OnPointerDown(PointerEvent&) {
  if (state == State::Rising) Blow();
}

void ItemBalloonStart::Blow() {
  state = State::Bursting;
  // The object stays active for two seconds with its sprite hidden, so the particles have time to
  // play before Hide.
  _t = 2;
  SR_Main->SetActive(false);
  PS_Blow->colors = {_color};
  PS_Blow->Play();
  ManagerSounds::PlayEffect(AnyOf("fx_balloons", 3));
}

void ItemBalloonStart::Hide() {
  state = State::Idle;
  SetActive(false);
}

void StartBalloons::OnUpdate() {
  constexpr float besideButton = 4.5f, belowScreen = -10;
  float side = 1;
  for (auto& balloon : _balloons) {
    // Flips before the idle check, so each balloon keeps its side by its place in the list: the
    // first goes left, the second right.
    side = -side;
    balloon->EnterFrame();
    if (!balloon->IsIdle()) continue;
    // On a narrow screen with its border at 5, the outer bound would be 4, below the inner 4.5.
    // The maximum keeps the range from turning round.
    float x = side * Random::Range(besideButton, std::max(besideButton, Utils::ScreenBorders2D().x - 1));
    balloon->SetData(Random::Element(_sprites), {x, belowScreen}, Random::Range(1.4f, 2.4f), Random::Range(0.0f, 6.0f),
                     0);
  }
}

void ItemFun::OnUpdate() {
  TR_Rotate->SetAngles(_rotation);
  _rotation.z += speed * Time::Delta();
  // Comes after the wheel has turned, or the carriers would tilt along with it.
  for (auto& carrier : arrayItems) carrier->SetAngles({});
}

Routine ItemTrampoline::DelayChangeAnim(float delay) {
  co_await Seconds(delay);
  // The upper bound is exclusive, so the triggers are "1", "2" and "3".
  animTrampoline->SetTrigger(std::to_string(Random::Range(1, 4)));
}

void FakeCoverSizer::OnFirstFrame() {
  constexpr float canvasHeight = 15.36f, start = 5.2f;
  // At an aspect of 2 the canvas is 30.72 wide, which leaves 25.52 for the line.
  RT_Line2->SetSize({Screen::Aspect() * canvasHeight - start, RT_Line2->Size().y});
  RT_Line2->SetAnchoredPosition({start, 0});
}

}  // namespace lumo
