#include "minigames/rocket/alphabet/alphabet_items.h"

#include <cmath>

#include "framework/core/manager_time.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"
#include "toolkit/effects/any_of.h"
#include "toolkit/effects/effects.h"
#include "toolkit/minigame/taps.h"

namespace lumo::AlphabetCars {

REGISTER_TYPE(ManagerPoints)
REGISTER_TYPE(ItemCar_AlphabetCars)
REGISTER_TYPE(ItemQuestion_AlphabetCars)
REGISTER_TYPE(PanelQuestions_AlphabetCars)
REGISTER_TYPE(ButtonAnswerNew_AlphabetCars)
REGISTER_TYPE(PanelAnswers_AlphabetCars)
REGISTER_TYPE(ItemBalloon_AlphabetCars)
REGISTER_TYPE(ItemFalling_AlphabetCars)

// By its name, because only then a line is heard in the app's language.
static void SayLetter(const Ref<DataLocalItem>& item, float delay = 0) {
  if (!item->sound) return Log::Warning("There Is No Audio");
  ManagerSounds::PlayEffect(item->sound->Name(), 0, delay);
}

static void PlayBurst() { ManagerSounds::PlayEffect(AnyOf("fx_balloons", 3)); }

static float PlaceInRow(size_t index, size_t count, float spacing) {
  return (static_cast<float>(index) - (static_cast<float>(count) - 1) / 2) * spacing;
}

float ManagerPoints::Edge_X() { return Utils::ScreenBorders2D().x; }

// ---- a car

void ItemCar_AlphabetCars::Init(Callback<std::string> report) {
  SetActive(false);
  _parentReff = transform->Parent();
  callBack = std::move(report);
  _bodyY = TR_Body->LocalPosition().y;
}

void ItemCar_AlphabetCars::MoveIn(float direction) {
  SetActive(true);
  StartIdle();
  Face(direction);
  SetPosition(Vec3{ManagerPoints::Edge_X_OUT() * direction, ManagerPoints::GROUND_Y()});
  ManagerSounds::PlayBackground("fx_car_idle", 0.1f);
  Tween::MoveX(this, 0, 1).SetEase(Ease::OutBack).OnComplete(this, [this] {
    ManagerSounds::StopSound("fx_car_idle", 0.2f);
    ManagerTime::Delay(0.36f, {this, [this] { callBack(kIsIn); }});
  });
}

void ItemCar_AlphabetCars::StartIdle() {
  Tween::MoveLocalY(TR_Body, _bodyY + 0.05f, 0.3f).OnComplete(this, [this] {
    Tween::MoveLocalY(TR_Body, _bodyY - 0.05f, 0.6f).SetLoops(-1, LoopType::Yoyo);
  });
}

void ItemCar_AlphabetCars::Jump() {
  Tween::KillTarget(TR_Body);
  Tween::JumpLocal(TR_Body, {0, _bodyY}, {.power = 1, .duration = 0.16f}).OnComplete(this, [this] { StartIdle(); });
}

void ItemCar_AlphabetCars::MoveOut(bool lastOne) {
  ManagerSounds::PlayEffect("fx_carpass");
  float edge = -ManagerPoints::Edge_X_OUT() * transform->LocalScale().x;
  Tween drive = lastOne ? Tween::MoveX(this, 1.5f * edge, 1.3f) : Tween::MoveX(this, edge, 1);
  if (!lastOne) drive.OnComplete(this, [this] { callBack(kIsOut); });
}

void ItemCar_AlphabetCars::ParkAt(float x, float size) {
  Hide();
  SetActive(true);
  StartIdle();
  const float side = x < 0 ? -1.0f : 1.0f;
  Face(side);
  transform->SetLocalScale(transform->LocalScale() * size);
  SetPosition(Vec3{side * ManagerPoints::Edge_X_OUT(), ManagerPoints::GROUND_Y()});
  ManagerSounds::PlayEffect(inSound);
  Tween::MoveX(this, x, 1.6f).SetEase(Ease::OutQuad);
}

void ItemCar_AlphabetCars::HangUnder(const Ref<Transform>& balloons) {
  transform->SetParent(balloons, false);
  transform->SetLocalPosition(Vec3{} - TR_Point->LocalPosition());
  SetActive(true);
  GO_Shadow->SetActive(false);
}

void ItemCar_AlphabetCars::ParentBack() {
  float x = Position().x;
  transform->SetParent(_parentReff, false);
  SetPosition(Vec3{x, ManagerPoints::GROUND_Y()});
  GO_Shadow->SetActive(true);
}

void ItemCar_AlphabetCars::Hide() {
  Tween::KillTarget(TR_Body);
  Tween::KillTarget(this);
  TR_Body->SetLocalPosition(Vec3{0, _bodyY});
  SetActive(false);
}

// ---- the question

void ItemQuestion_AlphabetCars::SetData(const std::string& text) {
  Text_Value->text = letter = text;
  isUsed = false;
  SetActive(false);
  PS_Blow->Hide();
  SR_FrontCircle->color = Color::White;
}

void ItemQuestion_AlphabetCars::Activate() {
  PopUp(this, 0.2f);
  ManagerSounds::PlayEffect("fx_horn2");
}

Routine ItemQuestion_AlphabetCars::Done(Ref<DataLocalItem> spoken, Color color) {
  co_await Seconds(0.1f);
  Tween::Scale(this, 1.3f, 0.1f);
  SayLetter(spoken);
  SR_FrontCircle->color = color;
  co_await Seconds(0.3f);
  ManagerSounds::PlayEffect("fx_correct9");
  PS_Blow->Play();
  Tween::Scale(this, 1.0f, 0.1f);
  co_await Seconds(0.5f);
  letter.clear();
  GetInParents<PanelQuestions_AlphabetCars>()->CheckFinish();
}

void PanelQuestions_AlphabetCars::SetData(const Letters& letters) {
  for (size_t i = 0; i < arrayQuestions.size(); ++i) {
    arrayQuestions[i]->SetData(i < letters.size() ? letters[i] : "");
    arrayQuestions[i]->transform->SetLocalPosition(Vec3{PlaceInRow(i, letters.size(), 2.3f), 0});
  }
}

Routine PanelQuestions_AlphabetCars::DeplayShow() {
  for (auto& circle : arrayQuestions) {
    if (circle->letter.empty()) co_return;
    circle->Activate();
    co_await Seconds(0.2f);
  }
}

Ref<ItemQuestion_AlphabetCars> PanelQuestions_AlphabetCars::CheckEqual(const std::string& text) {
  for (auto& circle : arrayQuestions)
    if (circle->letter == text && !std::exchange(circle->isUsed, true)) return circle;
  return nullptr;
}

Ref<ItemQuestion_AlphabetCars> PanelQuestions_AlphabetCars::GetFirstFree() const {
  for (auto& circle : arrayQuestions)
    if (!circle->letter.empty() && !circle->isUsed) return circle;
  return nullptr;
}

bool PanelQuestions_AlphabetCars::AllPoped() const {
  return std::ranges::all_of(arrayQuestions, [](auto& circle) { return circle->letter.empty(); });
}

void PanelQuestions_AlphabetCars::CheckFinish() {
  if (!AllPoped()) return;
  Solved.Raise();
  ManagerTime::Delay(0.6f, {this, [this] { CallBack.Raise(); }});
}

void PanelQuestions_AlphabetCars::Hide() {
  for (auto& circle : arrayQuestions) PopAway(circle);
}

// ---- the answers

void AnswerButton::Hide() {
  buttonEnabled = false;
  _isPressed = false;
  Utils::DOKillChildren(transform);
  SetActive(false);
}

bool AnswerButton::IsUnder(const Touch& finger) const {
  return (freeOfUI || !Input::IsOverUi(finger.fingerId)) &&
         buttonCollider2D->Contains(Camera::Main()->ScreenToWorld(finger.position));
}

void AnswerButton::OnUpdate() {
  if (!buttonEnabled) return;
  for (const Touch& touch : Input::Touches()) {
    if (_isPressed && _finger.IsHeldFast()) break;
    if (touch.phase != TouchPhase::Began || !IsUnder(touch)) continue;
    _finger.Take(touch.fingerId);
    return ShowPressed(_isPressed = true);
  }
  if (!_isPressed) return;
  const Touch& finger = _finger.Follow();
  if (!IsOver(finger)) return;
  ShowPressed(_isPressed = false);
  if (finger.phase == TouchPhase::Ended && IsUnder(finger)) onClick();
}

void ButtonAnswerNew_AlphabetCars::SetData(const Ref<DataLocalItem>& item, Color color) {
  _item = item;
  Text_Value->text = answerID = item->id;
  SR_Body->color = color;
  Tr_BalloonContent->SetAngle(0);
  Tr_Balloon->SetLocalPosition(Vec3{0, -1.14f});
  Tr_Balloon->SetLocalScale(0);
  Particle->Hide();
}

void ButtonAnswerNew_AlphabetCars::Activate() {
  SetActive(true);
  Tween::Scale(Tr_Balloon, 1.0f, 0.1f).OnComplete(this, [this] {
    buttonEnabled = true;
    Swing();
  });
}

void ButtonAnswerNew_AlphabetCars::Swing() {
  Tween::RotateLocal(Tr_BalloonContent, {0, 0, 3}, 0.2f).SetEase(Ease::Linear).OnComplete(this, [this] {
    Tween::RotateLocal(Tr_BalloonContent, {0, 0, -3}, 0.4f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  });
}

void ButtonAnswerNew_AlphabetCars::ShowPressed(bool pressed) {
  Tween::KillTarget(Tr_Balloon);
  Tween::ScaleY(Tr_Balloon, pressed ? 1.2f : 1, 0.1f).SetEase(Ease::Linear);
}

Routine ButtonAnswerNew_AlphabetCars::FlyInto(Ref<ItemQuestion_AlphabetCars> circle) {
  buttonEnabled = false;
  Particle->Play();
  co_await Seconds(0.12f);
  ManagerSounds::PlayEffect("fx_rubber" + std::to_string(Random::Range(3, 6)));
  ManagerSounds::PlayEffect("fx_coins2");
  Particle->Play();
  co_await Tween::Move(Tr_Balloon, circle->Position() - Vec3{0, 1}, 1);
  circle->StartRoutine(circle->Done(_item, SR_Body->color));
  PlayBurst();
  Hide();
}

void ButtonAnswerNew_AlphabetCars::PlayWrong() {
  ManagerSounds::PlayEffect("fx_squeaky2");
  SayLetter(_item);
  Tween::KillTarget(Tr_Balloon);
  Tween::ScaleY(Tr_Balloon, 0.7f, 0.1f).SetFrom(1.0f).SetDelay(0.06f).SetEase(Ease::Linear).SetLoops(2, LoopType::Yoyo);
}

void PanelAnswers_AlphabetCars::Init() {
  for (auto& button : arrayButtonAnswers) button->onClick = {this, [this, button] { CallBack.Raise(button); }};
}

void PanelAnswers_AlphabetCars::SetData(const std::vector<Ref<DataLocalItem>>& letters,
                                        const std::vector<Color>& colors) {
  _count = letters.size();
  float spacing = 2.8f + 2.2f * (1 - static_cast<float>(_count) / 7);
  for (size_t i = 0; i < _count; ++i) {
    arrayButtonAnswers.at(i)->SetData(letters[i], colors.at(i));
    arrayButtonAnswers[i]->transform->SetLocalPosition(Vec3{PlaceInRow(i, _count, spacing), 0.27f});
  }
}

void PanelAnswers_AlphabetCars::Activate() {
  ManagerTime::Delay(1.3f, {this, [this] {
                              ManagerSounds::PlayEffect("fx_page16");
                              for (size_t i = 0; i < _count; ++i) arrayButtonAnswers[i]->Activate();
                            }});
}

Ref<ButtonAnswerNew_AlphabetCars> PanelAnswers_AlphabetCars::GetButton(const std::string& text) const {
  for (auto& button : arrayButtonAnswers)
    if (button->buttonEnabled && button->answerID == text) return button;
  return nullptr;
}

void PanelAnswers_AlphabetCars::Hide() {
  for (auto& button : arrayButtonAnswers) {
    button->buttonEnabled = false;
    PopAway(button).OnComplete(button, &AnswerButton::Hide);
  }
}

// ---- the balloons that carry a car

void ItemBalloon_AlphabetCars::SetData(const Ref<DataLocalItem>& item, Color color) {
  letter = item;
  Text_Value->text = item->id;
  SR_Balloon->color = color;
  GO_Content->SetActive(true);
  PS_Blow->Hide();
}

void ItemBalloon_AlphabetCars::PopBalloon() {
  GO_Content->SetActive(false);
  PS_Blow->Play();
  PlayBurst();
  SayLetter(std::exchange(letter, nullptr), 0.2f);
}

void ItemBalloon_AlphabetCars::OnFirstFrame() { _time = Random::Range(0.0f, 6.12f); }

void ItemBalloon_AlphabetCars::OnUpdate() {
  if (balloonType == 0) return;
  _time += Time::Delta() * amplitudeSpeed;
  Ref<Transform> content = GO_Content->transform;
  content->SetLocalPosition(Vec3{content->LocalPosition().x, std::sin(_time) * amplitudeY});
}

void ItemFalling_AlphabetCars::SetData(const std::vector<Ref<DataLocalItem>>& letters,
                                       const std::vector<Color>& colors) {
  for (size_t i = 0; i < letters.size(); ++i) arrayBalloons.at(i)->SetData(letters[i], colors.at(i));
}

void ItemFalling_AlphabetCars::AddVehicle(const Ref<ItemCar_AlphabetCars>& vehicle) {
  vehicleItem = vehicle;
  vehicle->HangUnder(transform);
}

void ItemFalling_AlphabetCars::Activate(Vec2 from) {
  SetPosition(Vec3(from));
  SetActive(true);
  _yValue = from.y;
  _time = _fallSpeed = 0;
  ManagerSounds::PlayEffect("fx_tx_pop_the_balloons", 0, 3.5f);
}

void ItemFalling_AlphabetCars::OnUpdate() {
  PopTouched();
  AllPoped() ? Fall() : Drift();
}

bool ItemFalling_AlphabetCars::AllPoped() const {
  return std::ranges::none_of(arrayBalloons, [](auto& balloon) { return static_cast<bool>(balloon->letter); });
}

bool ItemFalling_AlphabetCars::TryPop(const std::string& letter) {
  auto found =
      std::ranges::find_if(arrayBalloons, [&](auto& each) { return each->letter && each->letter->id == letter; });
  if (found != arrayBalloons.end()) (*found)->PopBalloon();
  return found != arrayBalloons.end();
}

void ItemFalling_AlphabetCars::PopTouched() {
  for (Vec2 point : NewTaps()) {
    for (auto& balloon : arrayBalloons)
      if (balloon->letter && balloon->colliderBalloon->Contains(point)) balloon->PopBalloon();
  }
}

// Only the car turns round at the edges: the word stays as it is read.
void ItemFalling_AlphabetCars::Drift() {
  float x = Position().x - speedX * Time::Delta() * _direction;
  if (std::abs(x) >= ManagerPoints::Edge_X()) _direction = x < 0 ? -1 : 1;
  vehicleItem->Face(_direction);
  _time += Time::Delta() * amplitudeSpeed;
  transform->SetAngle(std::sin(_time) * rotationForce);
  SetPosition(Vec3{x, _yValue + std::sin(_time) * amplitudeY});
}

void ItemFalling_AlphabetCars::Fall() {
  if (_fallSpeed == 0) Popped.Raise();
  _fallSpeed += gravity * Time::Delta();
  SetPosition(Position() - Vec3{0, _fallSpeed * Time::Delta()});
  if (vehicleItem->Position().y > ManagerPoints::GROUND_Y()) return;
  ManagerSounds::PlayEffect("fx_rubber6");
  vehicleItem->ParentBack();
  SetActive(false);
  CallBackFall.Raise();
}

}  // namespace lumo::AlphabetCars
