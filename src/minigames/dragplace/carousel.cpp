#include "minigames/dragplace/carousel.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_Karucele)
REGISTER_TYPE(ItemCup_Karucele)
REGISTER_TYPE(MiniGame_Karucele)
REGISTER_TYPE(ItemProduct_Karucele_KW2)
REGISTER_TYPE(ItemCup_Karucele_KW2)
REGISTER_TYPE(MiniGame_Karucele_KW2)

static constexpr int kRounds = 5;
static constexpr int kInPod = 19, kInCup = 13;  // drawing orders

// ---- both games

void CarouselGame::CreateLevel() {
  Shuffle(arrayColors);
  _charCount = 0;
  for (size_t i = 0; i < arrayPlaces.size(); ++i) {
    arrayItemProducts.at(arrayPlaces.size() - 1 - i)->SetData(arrayColors.at(i));
    arrayPlaces[i]->SetData(arrayColors[i]);
  }
}

Routine CarouselGame::ShowSeats() {
  for (auto& seat : arrayPlaces) {
    seat->Show(true);
    co_await Pause(0.4f);
  }
}

void CarouselGame::Turn() {
  if (!_karuceleIsOn) return;
  _angle += speed * Time::Delta();
  TR_Circle->SetAngle(_angle);
  for (auto& seat : arrayPlaces) seat->transform->SetAngles({});
}

// ---- the game in space

void MiniGame_Karucele::OnFirstFrame() {
  StartUp(arrayItemProducts, arrayPlaces);
  _positionChar = arrayItemProducts.back()->Position();
  TR_ItemKaruseli->SetActive(false);
  SC_Earth->StartRotating();
  SC_UFO->Init();
  SC_UFO->Spawn();
  CreateLevel();
  StartRoutine(Introduce());
}

// The wheel waits while the hand points at a seat.
void MiniGame_Karucele::OnUpdate() {
  if (SC_ChildHelper->timeWaitValue > 0) Turn();
}

Routine MiniGame_Karucele::Introduce() {
  co_await ShowTitle();
  co_await DropBears();
  co_await Pause(2);
  TR_ItemKaruseli->SetActive(true);
  Vec3 place = TR_ItemKaruseli->Position();
  constexpr float halfWheel = 5.4f;
  TR_ItemKaruseli->SetPosition(Vec3{-Utils::ScreenBounds2D().extents.x - halfWheel, place.y});
  Tween::Jump(TR_ItemKaruseli, place, {.power = 2, .duration = 0.7f});
  _karuceleIsOn = true;
  ManagerSounds::PlayEffect("fx_cartoonslip");
  co_await Seconds(0.3f);

  for (auto& bear : arrayItemProducts)
    Tween::Jump(bear, bear == arrayItemProducts[0] ? _positionChar : bear->Position() + Vec3{26, 0},
                {.duration = 0.7f});
  ManagerSounds::PlayEffect("fx_turbo");
  co_await Pause(0.9f);
  Bear()->SetDefaultPosition(_positionChar);
  Bear()->Message_Hello();
  co_await Pause(1.05f);

  ManagerSounds::PlayBackground("fx_jetfire");
  co_await ShowSeats();
  co_await Pause(0.8f);
  ManagerSounds::PlayEffect("fx_tx_every_bear_is_in_pod");
  SC_ProgressIndicator->SetTotalCount(kRounds, true);
  Bear()->SetState(ItemDrag::kReady);
}

Routine MiniGame_Karucele::DropBears() {
  for (auto& bear : arrayItemProducts) {
    Vec3 place = bear->Position();
    bear->SetActive(true);
    bear->SetPosition(place + Vec3{0, 14});
    Tween::Move(bear, place, 0.42f);
    ManagerSounds::PlayEffect("fx_cartoonjump1");
    co_await Seconds(0.25f);
  }
}

Routine MiniGame_Karucele::DelayGrow(float delay) {
  co_await Pause(delay);
  Bear()->ComeTo(_positionChar);
}

void MiniGame_Karucele::PlaceFinished(const Ref<ItemPlaceBase>&) {
  ManagerSounds::PlayEffect("fx_correctnew7", 0, 0.15f);
  if (!IsRoundOver()) {
    StartRoutine(DelayGrow(1.7f));
    return;
  }
  After(1.1f, [this] { PraiseRound(); });
  if (++_levelIndex < kRounds) {
    StartRoutine(DelayTryNext());
    return;
  }
  childHelper->Kill();
  After(0.7f, [this] { Win(); });
}

Routine MiniGame_Karucele::DelayTryNext() {
  co_await Pause(3);
  FlyOff();
  co_await Pause(0.5f);
  ManagerSounds::StopSound("fx_jetfire", 0.2f);
  co_await Pause(1.9f);
  CreateLevel();
  co_await ShowSeats();
  co_await DelayGrow(1);
}

void MiniGame_Karucele::FlyOff() {
  ManagerSounds::PlayEffect("fx_rocketlaunch");
  _karuceleIsOn = false;
  for (auto& pod : arrayPlaces) pod->Hide(true);
  After(0.8f, [this] { _karuceleIsOn = true; });
}

// ---- the game at the fair

void MiniGame_Karucele_KW2::OnFirstFrame() {
  StartUp(arrayItemProducts, arrayPlaces);
  StartRoutine(DelayStart());
}

Routine MiniGame_Karucele_KW2::DelayStart() {
  Vec3 place = TR_ItemKaruseli->LocalPosition();
  TR_ItemKaruseli->SetLocalPosition(Vec3{0, place.y});
  co_await Seconds(0.1f);
  co_await ShowTitle(1.8f);
  co_await Pause(0.2f);
  speed = -90;
  _karuceleIsOn = true;
  ManagerSounds::PlayEffect("fx_successhigh4");
  SC_ParticleDone->Play();
  co_await Pause(2);
  speed = -30;
  _karuceleIsOn = false;
  SC_ProgressIndicator->SetTotalCount(kRounds, true);
  co_await Pause(0.5f);

  GO_ItemKaruseliShadow->SetActive(false);
  ManagerSounds::PlayEffect("fx_piu1");
  Tween::ScaleY(TR_ItemKaruseli, 0.78f, 0.2f).SetLoops(2, LoopType::Yoyo);
  Tween::JumpLocal(TR_ItemKaruseli, place, {.power = 4, .duration = 0.4f}).OnComplete(this, [this] {
    GO_ItemKaruseliShadow->SetActive(true);
  });
  co_await Pause(0.2f);
  StartRoutine(DelayTryNext(true));
  co_await Seconds(2.6f);
  ManagerSounds::PlayEffect("fx_tx_help_kids_to_the_ride");
}

Routine MiniGame_Karucele_KW2::DelayTryNext(bool isFirst) {
  co_await Pause(isFirst ? 0.4f : 1.35f);
  if (!isFirst) {
    ManagerSounds::PlayEffect("fx_stop");
    for (auto& cup : arrayPlaces) cup->Hide(true);
    co_await Pause(1.5f);
  }
  Shuffle(arrayItemProducts);
  CreateLevel();
  co_await ShowSeats();
  _karuceleIsOn = true;
  co_await DelayGrow();
}

Routine MiniGame_Karucele_KW2::DelayGrow() {
  co_await Pause(1);
  ManagerSounds::PlayEffect("fx_smoke1");
  SC_ParticleSmoke->Play();
  arrayItemProducts[_charCount]->Grow();
}

void MiniGame_Karucele_KW2::PlaceFinished(const Ref<ItemPlaceBase>&) {
  if (!IsRoundOver()) {
    StartRoutine(DelayGrow());
    return;
  }
  SC_ProgressIndicator->AddPoint();
  After(1.6f, [] { PlayGoodJob(); });
  if (++_levelIndex == kRounds) return Win();
  StartRoutine(DelayTryNext(false));
}

// ---- riders

void Rider::Init() {
  Product::Init();
  _mainParent = transform->Parent();
  SetActive(false);
}

void Rider::SetData(const DataColor& data) {
  transform->SetParent(_mainParent, false);
  transform->SetLocalScale(1);
  transform->SetAngle(0);
  ToBack(false);
  SetSortingOrder(_manner.restOrder);
  objectID = data.colorID;
  AN_Char->SetSkin(data.colorID);
  AN_Char->SetAttachment("shadow", "");
}

void Rider::TouchDown() {
  Product::TouchDown();
  AN_Char->SetAttachment("shadow", "none");
}

void Rider::ArrivedHome() {
  Product::ArrivedHome();
  AN_Char->SetAttachment("shadow", "");
}

Routine Rider::JumpInto(Ref<Transform> seat, int order) {
  SetState(kTaken);
  Tween::KillTarget(this);
  transform->SetParent(seat);
  Tween::Scale(this, 0.8f, 0.2f);
  Tween jump = Tween::JumpLocal(this, {}, {.power = 4, .duration = 0.4f});
  co_await Seconds(0.2f);
  SetSortingOrder(order);
  co_await jump;
}

void ItemProduct_Karucele::ComeTo(Vec3 point) {
  SetActive(true);
  ManagerSounds::PlayEffect("fx_cartoonslip");
  SetDefaultPosition(point);
  SetPosition(point + Vec3{14, -2});
  Tween::Jump(this, point, {.power = 2.6f, .duration = 0.3f}).OnComplete(this, [this] {
    ArrivedHome();
    ManagerTime::Delay(0.2f, {this, [this] { Message_Hello(); }});
  });
}

void ItemProduct_Karucele::Message_Hello() {
  AN_Char->Play("wave");
  if (_indexHi++ % 2 == 0) return Say("fx_tx_bear_hello3", 1);
  Say("fx_tx_bear_hello4", 0.65f);
}

void ItemProduct_Karucele::Message_TimeToFly() {
  AN_Char->Play("clap");
  if (_indexFly == 0) {
    Say("fx_tx_bear_timetofly3", 1.3f);
  } else if (_indexFly % 2 == 0) {
    Say("fx_tx_bear_letsgo1", 1);
  }
  ++_indexFly;
}

void ItemProduct_Karucele::Say(const char* line, float seconds) {
  AN_Char->Say(ManagerSounds::PlayEffect(line));
  TR_MessageBox->SetActive(true);
  Tween::Scale(TR_MessageBox, 0.62f, 0.1f).SetFrom(0.0f);
  Tween::Scale(TR_MessageBox, 0.0f, 0.05f).SetDelay(seconds);
}

ItemProduct_Karucele_KW2::ItemProduct_Karucele_KW2() {
  _manner = {
      .restOrder = 34, .heldOrder = 35, .jumpAfterShake = 0.2f, .plainJump = 0.22f, .saysTryAgain = TryAgain::Never};
}

void ItemProduct_Karucele_KW2::TouchDown() {
  Rider::TouchDown();
  AN_Char->Play("clap");
}

Routine ItemProduct_Karucele_KW2::DelayAnim() {
  static constexpr std::array moods{"wave", "smile", "clap", "nod"};
  while (true) {
    co_await Seconds(Random::Range(4.5f, 8.0f));
    if (state != kDragged) AN_Char->Play(Random::Element(moods));
  }
}

// ---- seats

void CarouselSeat::SetData(const DataColor& data) {
  SP_Part1->color = SP_Part2->color = data.color;
  placeID = data.colorID;
  TR_Content->SetActive(false);
  SC_ParticleDone->Stop(false);
}

void CarouselSeat::PopUp(const char* sound, float scale) {
  ManagerSounds::PlayEffect(sound);
  TR_Content->SetActive(true);
  Tween::Scale(TR_Content, scale, 0.2f).SetFrom(0.0f).SetEase(Ease::OutBounce);
}

void CarouselSeat::Take(const Ref<ItemDrag>& product) { StartRoutine(Seat(product->Get<Rider>())); }

void ItemCup_Karucele::Show(bool) {
  transform->SetLocalPosition(_localPosition);
  PopUp("fx_page15", 1.1f);
  SC_ParticleJet->Play();
}

void ItemCup_Karucele::Hide(bool) {
  Tween::MoveY(this, Position().y + 18, 0.8f).SetEase(Ease::InSine).OnComplete(this, [this] {
    SC_ParticleJet->Stop(false);
    TR_Content->SetActive(false);
  });
}

Routine ItemCup_Karucele::Seat(Ref<Rider> rider) {
  co_await rider->JumpInto(TR_Seat, kInPod);
  SC_ParticleDone->Play();
  ManagerSounds::PlayEffect("fx_cartoonsuccess1");
  CallBack.Raise(Told::kFinished, this);
  co_await Seconds(0.2f);
  ManagerSounds::PlayEffect("fx_spaceenter");
  Tween::ScaleX(TR_Pod, 0.7f, 0.51f).SetLoops(2, LoopType::Yoyo);
  rider->Get<ItemProduct_Karucele>()->Message_TimeToFly();
}

void ItemCup_Karucele_KW2::Hide(bool) { PopAway(TR_Content).SetEase(Ease::Linear); }

void ItemCup_Karucele_KW2::Touching() {
  if (std::exchange(_touching, true)) return;
  ManagerSounds::PlayEffect("fx_pop1");
  Tween::Scale(TR_Content, 1.2f, 0.1f);
}

void ItemCup_Karucele_KW2::TouchingOut(bool) {
  if (std::exchange(_touching, false)) Tween::Scale(TR_Content, 1.0f, 0.1f);
}

Routine ItemCup_Karucele_KW2::Seat(Ref<Rider> rider) {
  ManagerSounds::PlayEffect("fx_show2", 0, 0.2f);
  co_await rider->JumpInto(TR_Seat, kInCup);
  rider->AN_Char->Play("wave");
  ManagerSounds::PlayEffect("fx_successhigh2");
  ManagerSounds::PlayEffect("fx_tx_" + placeID, 0, 0.3f);
  SC_ParticleDone->Play();
  CallBack.Raise(Told::kFinished, this);
}

}  // namespace lumo::DragPlace
