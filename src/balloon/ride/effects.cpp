#include "balloon/ride/effects.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(BalloonAdventure::ItemCorrect)
REGISTER_TYPE(BalloonAdventure::ItemRainBow)
REGISTER_TYPE(BalloonAdventure::WeatherSystem)
REGISTER_TYPE(BalloonAdventure::ItemPresent)
REGISTER_TYPE(BalloonAdventure::ItemAnim)
REGISTER_TYPE(BalloonAdventure::ItemRotation)

constexpr float kOutOfSight = 12;  // above and below

static bool IsTapped(const Component& thing) {
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase != TouchPhase::Began) continue;
    for (auto& collider : Query::AllAt(Vec2(Camera::Main()->ScreenToWorld(touch.position)), kTouchables))
      if (collider->object == thing.object) return true;
  }
  return false;
}

static float TowardsTheMiddle(Vec3 p) { return p.x < 0 ? 1 : -1; }

void ItemCorrect::Begin(Vec3 from, const Ref<Sprite>& sp, Color color) {
  _flight.Kill();
  ShowFitted(SR_Value, sp, {1.9f, 1.9f});
  SR_Value->color = color;
  SR_Body->SetActive(false);
  ShowCount(0);
  SetPosition(from);
  transform->SetLocalScale(1);
  SetActive(true);
}

void ItemCorrect::Activate(Vec3 from, Vec3 to, const Ref<Sprite>& sp, Color color, bool isSimple, Callback<> callback) {
  Begin(from, sp, isSimple ? Color::White : color);
  _flight = Sequence()
                .Insert(0, Tween::Move(this, {}, 0.5f))
                .Insert(0, Tween::Scale(this, 2.5f, 0.5f))
                .Insert(0, Tween::Rotate(TR_Glow, {0, 0, 150}, 1.1f, TurnMode::Add))
                .Insert(0.7f, Tween::Color(SR_Value, color, 0.5f))
                .Insert(0.7f, Tween::Move(this, to, 0.5f))
                .Insert(0.7f, Tween::Scale(this, 0.3f, 0.4f))
                .OnComplete(this, [this] { SetActive(false); });
  CallLater(1.2f, std::move(callback));
}

void ItemCorrect::Activate2(Vec3 from, const Ref<Sprite>& sp, Callback<> callback) {
  Begin(from, sp, Color::White);
  _flight = Sequence()
                .Insert(0, Tween::Move(this, {0, 2, 0}, 0.3f))
                .Insert(0, Tween::Scale(this, 2.5f, 0.3f))
                .Insert(0, Tween::Rotate(TR_Glow, {0, 0, 150}, 1.1f, TurnMode::Add))
                .Insert(0.87f, Tween::Move(this, {0, 8, 0}, 0.12f).SetEase(Ease::Linear))
                .Insert(0.87f, Tween::Scale(this, 0, 0.12f).SetEase(Ease::Linear))
                .OnComplete(this, [this] { SetActive(false); });
  if (callback) CallLater(1.1f, std::move(callback));
}

void ItemCorrect::SetColorBalloonData(Color colorBody) {
  SR_Body->SetActive(true);
  SR_Body->color = colorBody;
}

void ItemCorrect::ShowCount(int count) {
  constexpr int kInRow = 5;
  constexpr float kSpacing = 0.52f, kBelow = -1.2f;
  for (int i = 0; i < std::ssize(arrayCounted); ++i) {
    const Ref<Transform>& counted = arrayCounted[static_cast<size_t>(i)];
    int row = i / kInRow, inThisRow = std::min(kInRow, count - row * kInRow);
    float fromMiddle = static_cast<float>(i % kInRow) - static_cast<float>(inThisRow - 1) / 2;
    counted->SetLocalPosition(Vec2{kSpacing * fromMiddle, kBelow - kSpacing * static_cast<float>(row)});
    counted->SetActive(i < count);
  }
}

void ItemCorrect::Hide() {
  _flight.Kill();
  CancelCalls();
  SetActive(false);
}

void ItemRainBow::Activate(Vec3 p) {
  Hide();
  SetPosition(p);
  SetActive(true);
  _timeValue = 0;
  Vec3 corner{9 * TowardsTheMiddle(p), kOutOfSight, 0};
  Tween::MoveY(this, p.y - 5, 0.4f).SetEase(Ease::OutSine).OnComplete(this, [this, corner] {
    Tween::Jump(this, corner, {.power = 2, .jumps = 2, .duration = 1.3f}).OnComplete(this, &ItemRainBow::Hide);
  });
}

void ItemRainBow::Hide() {
  Tween::KillTarget(transform);
  TR_Content->SetLocalPosition(Vec3{});
  SetActive(false);
}

void ItemRainBow::OnUpdate() {
  _timeValue += Time::Delta() * swingSpeed;
  TR_Content->SetLocalPosition(Vec3{0, std::sin(_timeValue) * swingPower, 0});
}

void WeatherSystem::PlayWeather(BalloonType balloonType, Vec3 p) {
  switch (balloonType) {
    case BalloonType::w_rain:
      CallLater(0.35f, [this] {
        PlayFor("fx_raining", PS_Weather_Rain->time + 0.2f, 0.3f);
        PS_Weather_Rain->Play();
      });
      return;
    case BalloonType::w_snow: PlayFor("fx_snowing", PS_Weather_Snow->time, 0.3f); return PS_Weather_Snow->Play();
    case BalloonType::w_candy: SC_CandyRain->Play(); return PlayFor("fx_candyrain", 4, 0.6f);
    case BalloonType::w_rainbow: return SC_RainBow->Activate(p);
    default: return;
  }
}

void WeatherSystem::PlayFor(const std::string& sound, float seconds, float fade) {
  ManagerSounds::PlayEffect(sound);
  CallLater(seconds, [sound, fade] { ManagerSounds::StopSound(sound, fade); });
}

void WeatherSystem::StopAll() {
  PS_Weather_Rain->Hide();
  PS_Weather_Snow->Hide();
  SC_RainBow->Hide();
  SC_CandyRain->Hide();
}

void ItemPresent::Activate(Vec3 p, const Ref<Sprite>& sp) {
  _horizontalDirection = TowardsTheMiddle(p);
  _dropPower = 1;
  _time = 0;
  _state = State::Thrown;
  TR_Present->sprite = sp;
  TR_Present->transform->SetAngle(0);
  TR_Parachute->SetActive(true);
  TR_Parachute->SetLocalScale(0);
  SetPosition(p);
  SetActive(true);
  Tween::Jump(this, {0, 3.2f, 0}, {.power = 1.8f, .duration = 0.6f})
      .SetEase(Ease::InSine)
      .OnComplete(this, &ItemPresent::OpenParachute);
}

void ItemPresent::OpenParachute() {
  _state = State::Opening;
  ManagerSounds::PlayEffect("fx_parachute");
  Tween::Scale(TR_Parachute, 1, 0.18f).OnComplete(this, [this] { _state = State::Sailing; });
}

void ItemPresent::CutParachute() {
  _dropPower = 5;
  ManagerSounds::PlayEffect("fx_fall");
  Tween::KillTarget(TR_Parachute);
  TR_Parachute->SetActive(false);
}

void ItemPresent::OnUpdate() {
  if (IsTapped(*this)) CutParachute();
  if (_state == State::Thrown) return;
  if (_state != State::Gone) return Fall();
  _time += Time::Delta();
  if (_time >= 1) Hide();
}

void ItemPresent::Fall() {
  float way = speed * Time::Delta(), share = _state == State::Opening ? 1.5f : 0.8f;
  SetPosition(Position() + Vec3{0.4f * way * _horizontalDirection, -_dropPower * share * way, 0});
  _time += Time::Delta() * swingSpeed;
  TR_Present->transform->SetAngle(swingPower * std::sin(_time));
  if (Position().y > -kOutOfSight) return;
  _state = State::Gone;
  _time = 0;
  TR_Parachute->SetActive(false);
}

void ItemPresent::Hide() {
  Tween::KillTarget(transform);
  Tween::KillTarget(TR_Parachute);
  SetActive(false);
}

void ItemAnim::Activate(Vec3 p) {
  _speedUp = 1;
  _direction = isHorizontal ? TowardsTheMiddle(p) : 1;
  _timeToStart = 0.2f;
  ManagerSounds::PlayEffect(audioClip);
  float size = transform->LocalScale().y;
  transform->SetLocalScale({size * _direction, size, size});
  SetPosition(p);
  SetActive(true);
}

void ItemAnim::OnUpdate() {
  _timeToStart -= Time::Delta();
  if (_timeToStart > 0) return;
  if (IsTapped(*this)) {
    ManagerSounds::PlayEffect("fx_turbo");
    _speedUp = 2.5f;
  }
  Vec3 place = Position();
  (isHorizontal ? place.x : place.y) += _speedUp * speed * Time::Delta() * _direction;
  SetPosition(place);
  if (place.y > kOutOfSight || std::abs(place.x) > PointEdge().x + 10) SetActive(false);
}

void ItemRotation::OnEnable() {
  Tween::RotateLocal(this, {0, 0, 359}, time, TurnMode::Add).SetEase(Ease::Linear).SetLoops(-1);
}

}  // namespace lumo::BalloonAdventure
