#include "minigames/care/fruit_juice/blender.h"

#include "framework/ui/audio/speech.h"
#include "minigames/care/fruit_juice/sfx_name.h"

namespace lumo::Care {

REGISTER_TYPE(BlenderButton_FruitGame)
REGISTER_TYPE(ItemBlender_FruitJuice)

static constexpr float kLidHeight = 9.2f, kJarLift = 0.65f;

Routine DropOntoTable(Ref<Transform> body, Ref<Transform> shadow, std::string sound, std::string dropSound) {
  Vec3 rest = body->LocalPosition();
  body->SetLocalPosition(rest + Vec3{0, 20});
  ManagerSounds::PlayEffect(sound);
  Tween::Scale(shadow, shadow->LocalScale(), 0.25f).SetDelay(0.25f);
  shadow->SetLocalScale(0);
  co_await Tween::MoveLocal(body, rest, 0.5f).SetEase(Ease::Linear);
  ManagerSounds::PlayEffect(dropSound);
  co_await Tween::ShakeScale(body, {.duration = 0.2f, .strength = 0.1f, .vibrato = 1, .randomness = 5});
}

void BlenderButton_FruitGame::StartBlinking() {
  if (!_doBlink) {
    Tween::Scale(this, 1.2f, 0.5f).SetEase(Ease::Linear).OnComplete(this, [this] {
      Tween::Scale(this, 1.0f, 1).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
    });
    return;
  }
  _renderer->color = _blinkGradient.at(0);
  float step = 1.0f / static_cast<float>(_blinkGradient.size() - 1);
  Sequence blink;
  for (size_t i = 1; i < _blinkGradient.size(); ++i)
    blink.Append(Tween::Color(_renderer, _blinkGradient[i], step).SetEase(Ease::Linear));
  blink.SetLoops(-1).SetTarget(this);
}

void BlenderButton_FruitGame::StopBlink() {
  Tween::KillTarget(this);
  Tween::Scale(this, 1.0f, 0.1f);
  _renderer->color = Color::White;
}

void ItemBlender_FruitJuice::Init() {
  _roofStartLocalPos = _roof->LocalPosition();
  _idleEmotionsTimer = Random::Range(7.0f, 10.0f);
  startButton->buttonEnabled = false;
  startButton->onClick.Add(this, &ItemBlender_FruitJuice::ButtonPressed);
  SetActive(false);
}

Routine ItemBlender_FruitJuice::Spawn() {
  SetActive(true);
  co_await DropOntoTable(_visual, _shadow, SfxName::BlenderSpawn, SfxName::BlenderDrop);
  _isIdle = true;
}

void ItemBlender_FruitJuice::StartTakingFruits() {
  state = kOpen;
  colliderBox->SetEnabled(true);
}

void ItemBlender_FruitJuice::StopTakingFruits() {
  state = kClosed;
  colliderBox->SetEnabled(false);
}

void ItemBlender_FruitJuice::Take(const Ref<ItemDrag>& product) {
  product->SetState(ItemDrag::kHidden);
  product->colliderProduct->SetEnabled(false);
  Vec3 slot = _slots.at(_recievedFruits.size());
  StartRoutine(Swallow(_recievedFruits.emplace_back(product->Get<ItemFruit_FruitJuice>()), slot));
}

Routine ItemBlender_FruitJuice::Swallow(Ref<ItemFruit_FruitJuice> fruit, Vec3 slot) {
  bool isFarBelow =
      _topPart->Position().y > fruit->Position().y && Distance(_topPart->Position(), fruit->Position()) > 2;
  fruit->transform->SetParent(_topPart);
  Tween::JumpLocal(fruit, slot, {.power = isFarBelow ? 5.5f : 4, .duration = 0.5f});
  Tween::Scale(fruit, 0.5f, 0.3f).SetDelay(0.3f);
  co_await Seconds(0.25f);
  lastRecivedFruit = fruit;
  CallBack.Raise(kFruitEnters, this);
  fruit->OnBlenderEnter();
  _isIdle = false;
  ManagerSounds::PlayEffect(SfxName::BlenderFruitTake);
  co_await Seconds(0.2f);
  ManagerSounds::PlayEffect(SfxName::BlenderFruitTakeSecondary);
  co_await Seconds(0.15f);
  Tween::KillTarget(_visual, true);
  Tween::ShakeScale(_visual, {.duration = 0.15f, .strength = 0.09f, .vibrato = 1, .randomness = 10});
  _fruitTakeparticles->Play();
  ManagerSounds::StopSound(Product::kDragSfx);
  _isIdle = true;
  CallBack.Raise(kFruitIsIn, this);
}

Routine ItemBlender_FruitJuice::DemandStartButtonClick() {
  _isIdle = false;
  StopTakingFruits();
  ManagerSounds::PlayEffect(SfxName::AllFruitsRecieved);
  co_await Pause(0.4f);
  MiniGameBase::PlayGoodJob();
  co_await Seconds(0.5f);
  StopTopAnimation(0.5f);
  co_await Tween::Scale(this, 1.25f, 0.7f);
  startButton->buttonEnabled = true;
  StartTopAnimation(1.5f, 0.5f);
  startButton->StartBlinking();
  ShowFace(true);
  ManagerSounds::PlayEffect("fx_tx_juice_press");
  _reminder = StartRoutine(RemindOfButton());
}

Routine ItemBlender_FruitJuice::RemindOfButton() {
  for (float wait = 10;; wait = 9.4f) {  // later 5 s after the hand is done
    ShowButtonHint();
    MiniGameBase::childHelper->StopHelperHandCountDown();
    co_await Seconds(wait);
  }
}

void ItemBlender_FruitJuice::ShowButtonHint() {
  MiniGameBase::childHelper->question = "fx_tx_juice_press";
  MiniGameBase::childHelper->Activate(startButton->Position());
}

void ItemBlender_FruitJuice::ButtonPressed() {
  startButton->buttonEnabled = false;
  Speech::CutQuestion();  // it may have waited for the praise to end
  ManagerSounds::PlayEffect(SfxName::BlenderButtonClick);
  _reminder.Stop();
  MiniGameBase::childHelper->Stop();
  startButton->StopBlink();
  StopTopAnimation(0.5f);
}

Routine ItemBlender_FruitJuice::MakeJuice() {
  co_await CloseTop();
  co_await Whirl();
  ManagerSounds::PlayEffect(SfxName::BlenderWorkDone);
  _workDoneParticles->Play();
  co_await Seconds(0.1f);
  co_await OpenTop();
  Tween::Scale(this, 1.0f, 1).SetEase(Ease::Linear);
  _recievedFruits.clear();
}

Routine ItemBlender_FruitJuice::CloseTop() {
  _roof->SetLocalPosition(Vec3{_roofStartLocalPos.x, kLidHeight});
  PopUp(_roof, 0.1f);
  co_await Tween::MoveLocal(_roof, _roofStartLocalPos, 0.6f).SetEase(Ease::InCubic).SetDelay(0.1f);
}

Routine ItemBlender_FruitJuice::OpenTop() {
  Tween::JumpLocal(_roof, {_roofStartLocalPos.x, kLidHeight}, {.power = 4, .duration = 0.7f});
  co_await Tween::Scale(_roof, 0.0f, 0.7f);
  _roof->SetActive(false);
}

Color ItemBlender_FruitJuice::Mixture() const {
  Color mixture;
  float fruits = 0;
  for (auto& fruit : _recievedFruits) mixture = Lerp(mixture, fruit->juiceColor, 1 / ++fruits);
  return mixture;
}

Routine ItemBlender_FruitJuice::Whirl() {
  float rest = _topPart->LocalPosition().y;
  _juice->color = Mixture();
  _juiceParticles->SetColor(_juice->color);
  _juiceParticles->Play();
  ManagerSounds::PlayBackground(SfxName::BlenderWork, 0, 0.3f);
  co_await Tween::MoveLocalY(_topPart, rest + kJarLift, 0.35f).SetEase(Ease::Linear);
  for (auto& fruit : _recievedFruits) {
    Tween::Scale(fruit, 0.0f, 0.8f).SetEase(Ease::InQuad);
    Tween::RotateLocal(fruit, {0, 0, 720}, 0.8f, TurnMode::Add);
  }
  Tween::Scale(_juice, 1.0f, 1.2f);
  PopUp(_whirl, 1.2f, Ease::OutQuad);
  Tween::RotateLocal(_whirl, {0, 0, -3600}, 3, TurnMode::Add).SetEase(Ease::InOutSine);
  StartTopAnimation(7, 0.24f);
  co_await Seconds(2.65f);
  StopTopAnimation(0.15f);
  Tween::Scale(_whirl, 0.0f, 0.35f);
  co_await Tween::MoveLocalY(_topPart, rest, 0.35f);
  ShowFace(false);
  ManagerSounds::StopSound(SfxName::BlenderWork, 0.3f);
  After(this, 2, [this] { _juiceParticles->Stop(true); });
  co_await Seconds(0.35f);
}

Routine ItemBlender_FruitJuice::Pour(float seconds) {
  float rest = _topPart->LocalPosition().y;
  Tween::MoveLocalY(_topPart, rest + 2.3f, kTipTime);
  Tween::ScaleY(_juice, 1.3f, kTipTime);  // up to the spout
  co_await Tween::RotateLocal(_topPart, {0, 0, -80}, kTipTime);
  Tween::MoveLocalX(_juice, 1.4f, seconds).SetEase(Ease::Linear);  // it runs out along the lower wall
  co_await Tween::ScaleX(_juice, 0, seconds).SetEase(Ease::Linear);
  StopTopAnimation(kTipTime);
  co_await Tween::MoveLocalY(_topPart, rest, kTipTime);
  _juice->transform->SetLocalPosition(Vec2{0, _juice->transform->LocalPosition().y});
  _juice->transform->SetLocalScale(Vec3{0.8f, 0, 1});
  _isIdle = true;
}

void ItemBlender_FruitJuice::StartTopAnimation(float degrees, float seconds) {
  SwingForEver(_topPart, seconds, Ease::Linear, [jar = _topPart, degrees](float side, float time) {
    return Tween::RotateLocal(jar, {0, 0, degrees * side}, time);
  });
}

void ItemBlender_FruitJuice::StopTopAnimation(float seconds) {
  Tween::KillTarget(_topPart);
  Tween::RotateLocal(_topPart, {}, seconds).SetEase(Ease::Linear);
}

void ItemBlender_FruitJuice::ShowFace(bool happy) {
  _happyFace->SetActive(happy);
  _normalFace->SetActive(!happy);
}

void ItemBlender_FruitJuice::OnUpdate() {
  if (!_isIdle || (_idleEmotionsTimer -= Time::Delta()) > 0) return;
  _idleEmotionsTimer = Random::Range(7.0f, 10.0f);
  PlayIdleEmotion();
}

void ItemBlender_FruitJuice::PlayIdleEmotion() {
  ShowFace(Utils::GetRandomBoolean());
  Sequence()
      .Append(Tween::RotateLocal(_topPart, {0, 0, 7}, 0.25f).SetEase(Ease::InSine))
      .Append(Tween::RotateLocal(_topPart, {0, 0, -7}, 0.5f).SetEase(Ease::InSine).SetLoops(4, LoopType::Yoyo))
      .Append(Tween::RotateLocal(_topPart, {}, 0.25f).SetEase(Ease::InSine))
      .SetTarget(_topPart)
      .OnComplete(this, [this] { ShowFace(false); });
}

}  // namespace lumo::Care
