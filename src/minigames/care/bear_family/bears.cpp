#include "minigames/care/bear_family/bears.h"

#include "framework/ui/audio/speech.h"
#include "toolkit/effects/any_of.h"

namespace lumo::Care {

REGISTER_TYPE(ItemBear_BearFamily)
REGISTER_TYPE(ItemBed_BearFamily)

static constexpr int kChairOrder = 4, kSoupOrder = 16, kBucketOrder = 20, kSoapOrder = 21;
static constexpr int kPillowOrder = 24, kUnderBlanketOrder = 25, kOverBedsOrder = 28;

Sequence ItemPlace_BearFamily::FallIn(float x) {
  SetPosition(Vec2{x, Position().y});
  SetActive(true);
  Vec3 rest = _picture->LocalPosition();
  _picture->SetLocalPosition(rest + Vec3{0, 16});
  Sequence fall;
  fall.Append(Tween::MoveLocal(_picture, rest, 1).SetEase(Ease::InQuint));
  fall.InsertCallback(0.85f, this, [this] { ManagerSounds::PlayEffect(_dropSound); });
  return fall;
}

void ItemPlace_BearFamily::Take(const Ref<ItemDrag>& item) {
  if (state != kOpen) return item->ToBack(true);
  state = kBusy;
  TouchingOut(true);
  StartRoutine(Receive(item->Get<ItemDragable_BearFamily>()));
}

// ---- a bear

void ItemBear_BearFamily::Spawn(float x) {
  body->SetAttachment("shadow", "none");
  _hoverScale = 1.2f;
  Sequence fall = FallIn(x);
  fall.Insert(0.9f, Tween::ShakeScale(_picture, {.duration = 0.2f, .strength = 0.3f, .vibrato = 3, .randomness = 35}));
  fall.OnComplete(this, [this] {
    SetStateToOne();
    body->SetAttachment("shadow", "");
    _isIdle = true;
    PlayHappyAnimation();
    Say(_helloSfx, 1);
  });
}

void ItemBear_BearFamily::OnUpdate() {
  if (_isIdle && (_untilEmotion -= Time::Delta()) <= 0) PlayHappyAnimation();
}

void ItemBear_BearFamily::PlayHappyAnimation() {
  _untilEmotion = Random::Range(2.0f, 8.0f);
  body->Play(Utils::GetRandomBoolean() ? "dance" : "happy");
}

void ItemBear_BearFamily::Say(const std::string& line, float speakLength) {
  body->Say(ManagerSounds::PlayEffect(line));
  GlobalBehaviours::PopupTalkBox(_messageBox, speakLength);
}

Routine ItemBear_BearFamily::Receive(Ref<ItemDragable_BearFamily> item) {
  using enum ItemDragable_BearFamily::Kind;
  if (item->kind == Water) return TakeBucket(item);
  if (item->kind == Soap) return TakeSoap(item);
  return item->kind == Chair ? TakeChair(item) : TakeSoup(item);
}

Routine ItemBear_BearFamily::TakeBucket(Ref<ItemDragable_BearFamily> bucket) {
  Tween jump = bucket->JumpToOwner({.power = 4, .duration = 0.6f});
  co_await Seconds(0.5f);
  bucket->PlayActionSound();
  co_await jump;
  Tween::ShakeScale(bucket, {.duration = 0.15f, .strength = 0.1f, .vibrato = 3, .randomness = 30});
  Tween::JumpLocal(bucket, bucket->transform->LocalPosition(), {.power = 0.1f, .duration = 0.35f})
      .SetEase(Ease::OutBounce);
  co_await Seconds(0.1f);
  bucket->Land(kBucketOrder);
  body->Play("happy");
  CallBack.Raise(kHasWater, this);
}

Routine ItemBear_BearFamily::TakeSoap(Ref<ItemDragable_BearFamily> soap) {
  soap->JumpToOwner({.power = 4, .duration = 0.5f});
  co_await Seconds(0.4f);
  soap->PlayActionSound();
  _isIdle = false;
  body->Loop("wash");
  PopUp(_foam, 0.6f);
  co_await Seconds(0.23f);
  soap->Land(kSoapOrder);
  CallBack.Raise(kHasSoap, this);
}

void ItemBear_BearFamily::EndWashingAnimation() {
  body->Rest();
  Tween::Scale(_foam, 0.0f, 0.2f);
  _isIdle = true;
  _untilEmotion = Random::Range(2.0f, 8.0f);
}

void ItemBear_BearFamily::JumpAfterHandWash(const std::string& sound) {
  ManagerSounds::PlayEffect(sound);
  body->Play("jump");
}

Routine ItemBear_BearFamily::TakeChair(Ref<ItemDragable_BearFamily> chair) {
  chair->JumpToOwner({.power = 4, .duration = 0.4f}).SetEase(Ease::OutSine);
  _isIdle = false;
  body->Rest();
  body->SetAttachment("shadow", "none");
  co_await Seconds(0.15f);
  chair->SetSortingOrder(kChairOrder);
  co_await Seconds(0.2f);
  chair->PlayActionSound();
  Tween::JumpLocal(body, {0, _seatHeight}, {.power = 2, .duration = 0.25f});
  ManagerSounds::PlayEffect(sitSound);
  body->SetPose("seated");
  co_await Seconds(0.65f);
  chair->Land(kChairOrder);
  body->Play("smile");
  co_await Seconds(1.5f);
  _hoverScale = 1.1f;  // seated, it swells with its chair
  CallBack.Raise(kSits, this);
}

void ItemBear_BearFamily::DemandFoodAnimation() {
  body->SetAttachment("heldR", "spoon");
  body->Loop("hungry");
  StartRoutine(Knock());
}

Routine ItemBear_BearFamily::Knock() {
  while (!IsFed) {
    if (isKnockingOnTable && !Speech::IsNobodyThere())
      ManagerSounds::PlayEffect(Utils::GetRandomElement(_foodBearSounds), 0, 0, false, {}, _volume);
    co_await Seconds(body->LengthOf("hungry"));
  }
}

Routine ItemBear_BearFamily::TakeSoup(Ref<ItemDragable_BearFamily> soup) {
  IsFed = true;
  body->Rest();
  co_await soup->JumpToOwner({.power = 1, .duration = 0.35f});
  soup->Land(kSoupOrder);
  CallBack.Raise(kHasSoup, this);
  Say(_foodRecievedSfx, 1);
}

void ItemBear_BearFamily::EatAnimation() { body->Loop("eat"); }

void ItemBear_BearFamily::EatHappyAnimation() {
  body->SetAttachment("heldR", "");
  body->Play("clap");
}

void ItemBear_BearFamily::PlayYummySfx() { body->Say(ManagerSounds::PlayEffect(AnyOf("fx_tx_bear_yummy", 3))); }

void ItemBear_BearFamily::DressForBed() {
  body->SetPose("");
  body->SetSkin("pyjamas");
}

// ---- a bed

void ItemBed_BearFamily::Spawn(float x) {
  Sequence fall = FallIn(x);
  AddLanding(fall, TR_Shadow, TR_Shadow->LocalScale(), 0.8f, _picture, 0.95f);
  fall.OnComplete(this, [this] { SetStateToOne(); });
}

// Beyond the edge on the bed's side.
Vec2 ItemBed_BearFamily::BearScenePosition() const {
  float x = Utils::ScreenBorders2D().x + 2 * bear->halfWidth;
  return {Position().x >= 0 ? x : -x, Position().y};
}

Routine ItemBed_BearFamily::Receive(Ref<ItemDragable_BearFamily> pillow) {
  pillow->JumpToOwner({.power = 4, .duration = 0.6f});
  co_await Seconds(0.8f);
  pillow->Land(kPillowOrder);
  co_await Seconds(0.15f);
  CallBack.Raise(kHasPillow, this);
  co_await TakeBearToBed();
}

Routine ItemBed_BearFamily::TakeBearToBed() {
  Ref<Puppet> sleeper = bear->body;
  bear->DressForBed();
  sleeper->transform->SetParent(_bearContainer);
  sleeper->SetPosition(BearScenePosition());
  sleeper->order = kOverBedsOrder;
  co_await Seconds(0.3f);
  ManagerSounds::PlayEffect("fx_bounce1");
  co_await Seconds(0.2f);
  Tween::JumpLocal(sleeper, {}, {.power = 3, .jumps = 2, .duration = 1});
  co_await Seconds(0.9f);
  ManagerSounds::PlayEffect("fx_smoke1");
  co_await Seconds(0.1f);
  sleeper->order = kUnderBlanketOrder;
  OnBearEnterParticles->Play();
  co_await Seconds(0.2f);
  bear->PlayGoodNight();
  co_await Seconds(0.3f);
  sleeper->Loop("sleep");
  co_await Seconds(1);
  ManagerSounds::PlayBackground("fx_snoring");
  co_await Pause(1);
  CallBack.Raise(kSleeps, this);
}

void ItemBed_BearFamily::ShowDream() {
  ManagerSounds::PlayEffect("fx_pop1");
  PopUp(_dream, 0.6f);
}

}  // namespace lumo::Care
