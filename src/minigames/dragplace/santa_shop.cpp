#include "minigames/dragplace/santa_shop.h"

#include "framework/ui/audio/speech.h"
#include "toolkit/minigame/taps.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_SantaShop)
REGISTER_TYPE(ItemBox_SantaShop)
REGISTER_TYPE(MiniGame_SantaShop)

static constexpr int kRounds = 4;
static constexpr int kOnBelt = 10, kPacked = 13, kInHand = 18;  // drawing orders
static constexpr Vec3 kBackAtStart{-13.78f, 0, 0}, kFirstTap{0, -3, 0};
static constexpr float kLaugh = 1.5f;              // seconds
static constexpr float kNarrowestForSanta = 1.7f;  // width over height

// ---- the game

void MiniGame_SantaShop::OnFirstFrame() {
  for (size_t i = 0; i <= arrayLiveBoxes.size(); ++i) _arrayPositions.push_back(arrayLibProducts.at(i)->Position());
  StartUp(arrayLibProducts, arrayLiveBoxes);
  for (auto& box : arrayLiveBoxes) box->correctObjsPlacedCallBack = {this, [this] { CorrectlyplacedObjs(); }};
  TR_Back->SetLocalPosition(kBackAtStart);
  AN_Content->SetActive(false);
  After(0.2f, [this] { ShowHint(); });
  _c = StartRoutine(DelayHoho());
}

Routine MiniGame_SantaShop::DelayHoho() {
  Ref<Puppet> santa = TR_Santa->GetInChildren<Puppet>();
  for (float patience = 1; !Speech::IsNobodyThere(); patience *= 1.3f) {
    santa->Play("wave");
    santa->Say(ManagerSounds::PlayEffect("fx_voice_hohoho"));
    co_await Seconds(kLaugh);
    if (childHelper->question.empty()) ManagerSounds::PlayEffect(childHelper->question = "fx_tx_tap_to_start");
    co_await Seconds(patience * Random::Range(3.5f, 5.5f) - kLaugh);
  }
}

void MiniGame_SantaShop::OnUpdate() {
  if (_isStarted || NewTaps().empty()) return;
  _isStarted = true;
  StartRoutine(DelayStart());
}

Routine MiniGame_SantaShop::DelayStart() {
  childHelper->Kill();
  childHelper->Init();
  ManagerSounds::PlayEffect("fx_successhigh4");
  _c.Stop();
  childHelper->question.clear();
  Tween::MoveX(TR_Back, 0, 0.5f);
  co_await Pause(0.7f);
  Vec2 view = Utils::ScreenBorders2D();
  TR_Santa->SetActive(view.x / view.y >= kNarrowestForSanta);
  ManagerSounds::PlayEffect("fx_show1");
  AN_Content->SetActive(true);
  AN_Content->SetTrigger("Show");
  CreateLevel();
  After(5, [] { SayOnce("fx_tx_match_sillhouetes"); });
  co_await DelayMoveIn(1.4f);
}

void MiniGame_SantaShop::CreateLevel() {
  ++_levelIndex;
  for (auto& toy : arrayLiveProducts) {
    toy->transform->SetParent(transform, false);
    toy->ToBack(false);
  }
  Shuffle(arrayLibProducts);
  arrayLiveProducts.assign(arrayLibProducts.begin(), arrayLibProducts.begin() + std::ssize(_arrayPositions));
  std::vector<int> designs{1, 2, 3, 4, 5, 6};
  for (size_t i = 0; i < arrayLiveBoxes.size(); ++i)
    arrayLiveBoxes[i]->SetData(Utils::GetRandomElementAndRemove(designs), arrayLiveProducts[i]->objectID);
  _extraToy = arrayLiveProducts.back();
  Shuffle(arrayLiveProducts);
}

Routine MiniGame_SantaShop::DelayMoveIn(float delay) {
  co_await Pause(delay);
  if (_levelIndex == 1) {
    ManagerSounds::PlayEffect("fx_tx_lets_start");
    SC_ProgressIndicator->SetTotalCount(kRounds, true);
  }
  Vec3 from{-4, -8};
  for (auto& box : arrayLiveBoxes) {
    box->JumpIn(from);
    from.x += 4;
    co_await Pause(0.3f);
  }
  co_await Pause(0.2f);
  SC_ConveyorSystem->Play();
  co_await Pause(1);
  for (size_t i = 0; i < arrayLiveProducts.size(); ++i) arrayLiveProducts[i]->RideIn(_arrayPositions[i]);
  co_await Pause(1);
  SC_ConveyorSystem->Pause();
}

void MiniGame_SantaShop::CorrectlyplacedObjs() {
  if (++objCount < arrayLiveBoxes.size()) return;
  objCount = 0;
  _extraToy->Freeze();
}

void MiniGame_SantaShop::PlaceFinished(const Ref<ItemPlaceBase>&) {
  if (++_addedGift < arrayLiveBoxes.size()) return;
  _addedGift = 0;
  if (Ref<Puppet> santa = TR_Santa->GetInChildren<Puppet>()) santa->Play("clap");
  if (_levelIndex == kRounds) {
    SC_ProgressIndicator->AddPoint();
    return After(1.4f, [this] {
      WinWithPraise();
      CelebrateWithSanta();
    });
  }
  PraiseRound();
  StartRoutine(DelayTryNext());
  After(0.7f, [this] {
    SC_ParticleDone->Play();
    ManagerSounds::PlayEffect("fx_correct2");
  });
}

// He comes to the middle, and the presents move aside, so that the children have room. A narrow screen had none for him
// until now.
void MiniGame_SantaShop::CelebrateWithSanta() {
  constexpr float time = 0.8f;
  TR_Santa->SetActive(true);
  Tween::MoveX(TR_Santa, 0, time);
  TR_Santa->GetInChildren<Puppet>()->Play("dance");
  for (size_t i = 0; i < arrayLiveBoxes.size(); ++i) {
    Tween::Move(arrayLiveBoxes[i], arrayPartySpots.at(i)->Position(), time);
    Tween::Scale(arrayLiveBoxes[i], arrayPartySpots[i]->LocalScale(), time);
  }
}

Routine MiniGame_SantaShop::DelayTryNext() {
  co_await Pause(0.3f);
  SC_ConveyorSystem->Play();
  _extraToy->RideOut();
  co_await Pause(0.3f);
  SC_ConveyorSystem->Pause();
  co_await Pause(0.7f);
  for (size_t i = 1; i <= arrayLiveBoxes.size(); ++i) {
    ManagerSounds::PlayEffect("fx_swoosh" + std::to_string(i));
    arrayLiveBoxes[arrayLiveBoxes.size() - i]->FlyAway();
    co_await Pause(0.5f);
  }
  co_await Pause(0.1f);  // the last box is out of sight
  CreateLevel();
  co_await DelayMoveIn(0.8f);
}

// The extra toy has nowhere to go, so the hand shows one that has.
void MiniGame_SantaShop::ShowHint() {
  if (!_isStarted) return childHelper->Activate(kFirstTap);
  if (_itemDragForHelp && PlaceOf(_itemDragForHelp)) return RoundGame::ShowHint();
  for (auto& toy : arrayLiveProducts)
    if (toy->state == ItemDrag::kReady && toy != _extraToy)
      return childHelper->Activate(toy->Position(), Vec3(PlaceOf(toy)->HelpPoint()));
  childHelper->Playing();
}

// ---- a toy

ItemProduct_SantaShop::ItemProduct_SantaShop() {
  _manner.restOrder = kOnBelt;
  _manner.heldOrder = kInHand;
  _manner.jumpAfterShake = _manner.plainJump = 0.15f;
  _manner.jumpHeight = 0;
}

void ItemProduct_SantaShop::RideIn(Vec3 spot) {
  SetDefaultPosition(spot);
  SetPosition(spot - Vec3{15, 0});
  transform->SetLocalScale(defaultScale);
  SetActive(true);
  StartIdling();
  Tween::Move(this, spot, 1).SetEase(Ease::Linear).OnComplete(this, [this] { ArrivedHome(); });
}

void ItemProduct_SantaShop::RideOut() { Tween::MoveX(this, _defaultPosition.x + 24, 1).SetEase(Ease::Linear); }

void ItemProduct_SantaShop::Freeze() {
  if (state == kDragged) {
    ManagerSounds::StopSound("fx_sparklesdrag");
    MiniGameBase::TouchUpSimpleProduct();
  }
  bool isHome = state == kReady;
  SetState(kHidden);
  if (isHome) return;
  Tween::KillTarget(this);
  transform->SetAngle(0);
  Tween::Scale(this, defaultScale, 0.1f);
  Tween::Jump(this, Vec3(_defaultPosition), {.power = 2, .duration = 0.1f}).OnComplete(this, [this] {
    SetSortingOrder(kOnBelt);
    StartIdling();
  });
}

// ---- a box

void ItemBox_SantaShop::Init() {
  _defaultPosition = Position();
  _defaultPositionTop = SR_BodyTop->transform->LocalPosition();
  _defaultAngle = transform->LocalAngles().z;
  SetActive(false);
}

void ItemBox_SantaShop::SetData(int boxID, const std::string& shapeID) {
  Tween::KillTarget(this);
  SetActive(false);
  transform->SetAngle(_defaultAngle);
  placeID = shapeID;
  std::string design = "present" + std::to_string(boxID);
  SR_Body->sprite = Assets::Find<Sprite>(design + "_part1");
  SR_BodyBack->sprite = Assets::Find<Sprite>(design + "_part2");
  SR_BodyTop->sprite = Assets::Find<Sprite>(design + "_part3");
  SR_Icon->sprite = Assets::Find<Sprite>("toyframe_" + shapeID);
  SR_BodyTop->SetActive(false);
  PS_Splash->Stop(false);
}

void ItemBox_SantaShop::JumpIn(Vec3 offset) {
  ManagerSounds::PlayEffect("fx_successhigh5");
  SetActive(true);
  TouchingOut(false);
  GO_Shadow->SetActive(false);
  SetPosition(_defaultPosition + offset);
  Tween::Jump(this, _defaultPosition, {.power = 4, .duration = 0.3f}).OnComplete(this, [this] {
    GO_Shadow->SetActive(true);
    canTake = true;
  });
}

void ItemBox_SantaShop::FlyAway() {
  GO_Shadow->SetActive(false);
  constexpr float halfRow = 9.8f;
  const float way = Utils::ScreenBounds2D().extents.x + halfRow;  // so that the first box leaves the screen, too
  Tween::Jump(this, Position() + Vec3{way, 9}, {.power = 3, .duration = 0.6f}).OnComplete(this, [this] {
    SetActive(false);
  });
  Tween::Rotate(this, {0, 0, -180}, 0.6f, TurnMode::FullTurn);
}

void ItemBox_SantaShop::Touching() {
  SwellingPlace::Touching();
  Tween::KillTarget(SR_Glow);
  Tween::Fade(SR_Glow, 1, 0.1f);
}

void ItemBox_SantaShop::TouchingOut(bool anim) {
  SwellingPlace::TouchingOut(anim);
  Tween::KillTarget(SR_Glow);
  if (!anim) return SR_Glow->SetAlpha(0);
  Tween::Fade(SR_Glow, 0, 0.1f);
}

void ItemBox_SantaShop::Take(const Ref<ItemDrag>& toy) {
  if (Accept(toy)) StartRoutine(Pack(toy));
}

Routine ItemBox_SantaShop::Pack(Ref<ItemDrag> toy) {
  ManagerTime::Delay(0.12f, {this, [toy] { toy->SetSortingOrder(kPacked); }});
  co_await Tween::Jump(toy, TR_Point->Position(), {.power = 3, .duration = 0.32f});
  toy->transform->SetParent(TR_Point, false);
  toy->transform->SetLocalPosition(Vec3{});
  ManagerSounds::PlayEffect("fx_drop1");
  ManagerSounds::PlayEffect("fx_tx_" + toy->SR_Body->sprite->name);
  co_await Finish();
}

Routine ItemBox_SantaShop::Finish() {
  PS_Splash->Play();
  correctObjsPlacedCallBack();
  ManagerSounds::PlayEffect("fx_successhigh1", 0, 0.1f);
  co_await Seconds(0.8f);
  SR_BodyTop->transform->SetLocalPosition(_defaultPositionTop + Vec3{0, 2.5f});
  co_await PopUp(SR_BodyTop, 0.1f);
  Tween::MoveLocal(SR_BodyTop, _defaultPositionTop, 0.2f);
  ManagerSounds::PlayEffect("fx_page15");
  CallBack.Raise(Told::kAdded, this);
}

}  // namespace lumo::DragPlace
