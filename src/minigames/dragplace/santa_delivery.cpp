#include "minigames/dragplace/santa_delivery.h"

#include <array>
#include <cmath>

#include "framework/ui/audio/speech.h"
#include "toolkit/layout/stand_upright.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_Santa1)
REGISTER_TYPE(ItemChar_Santa1)
REGISTER_TYPE(ItemSanta_Santa1)
REGISTER_TYPE(MiniGame_Santa1)

static constexpr int kRounds = 4, kChildren = 3;
static constexpr std::array<Vec3, kChildren> kRollsFrom{{{-5, 1.8f, 0}, {10, 1.8f, 0}, {5, 1.8f, 0}}};
static constexpr Vec3 kBallRests{0, 1.6f, 0};
static constexpr float kRollTime = 1.2f;
static constexpr int kBehindChildren = 2, kGiven = 30;  // drawing order of a gift
static constexpr float kThanksTime = 1.1f;              // until the last child has thanked
static constexpr const char *kTapTheBalls = "fx_tx_tap_the_snowballs", *kInstruction = "fx_tx_match_colors";

// ---- the game

void MiniGame_Santa1::OnFirstFrame() {
  for (size_t i = 0; i < kChildren; ++i) {
    arrayCharPoints.push_back(arrayChars.at(i)->Position());
    SC_Santa->arrayProductPoints.push_back(arrayItemProducts.at(i)->Position());
  }
  StartUp(arrayItemProducts, arrayChars);
  CreateLevel();
  StartRoutine(DelayMove(0.9f));
}

void MiniGame_Santa1::CreateLevel() {
  ++_levelIndex;
  for (auto& child : arrayLiveChars) child->Init();
  for (auto& gift : arrayItemProducts) gift->ToBack(false);
  Shuffle(arrayChars);
  arrayLiveChars.assign(arrayChars.begin(), arrayChars.begin() + kChildren);
  for (auto& child : arrayLiveChars)
    for (auto& gift : arrayItemProducts)
      if (gift->objectID == child->placeID) SC_Santa->AddProducts(gift);
}

Routine MiniGame_Santa1::DelayMove(float delay) {
  co_await Pause(delay);
  if (_levelIndex == 1) {
    ManagerSounds::PlayEffect("fx_tx_lets_start");
    SC_ProgressIndicator->SetTotalCount(kRounds, true);
  }
  ManagerSounds::PlayEffect("fx_roll");
  StartRoutine(SnowBallJump());
  for (size_t i = 0; i < kChildren; ++i) {
    arrayLiveChars[i]->RollIn(arrayCharPoints[i] + kRollsFrom[i], arrayCharPoints[i]);
    co_await Pause(0.3f);
  }
  _catchCount = 0;
  _cHelp = ManagerTime::Delay(0.5f, {this, [this] {
                                       childHelper->question = kTapTheBalls;
                                       if (_levelIndex == 1) ManagerSounds::PlayEffect(childHelper->question);
                                       childHelper->Activate(Vec3(arrayLiveChars[0]->HelpPoint()));
                                     }});
}

Routine MiniGame_Santa1::SnowBallJump() {
  constexpr float kBeat = 0.42f;
  co_await Seconds(kRollTime + kBeat);
  while (_catchCount) {
    if (!Speech::IsNobodyThere()) ManagerSounds::PlayEffect("fx_pop1");
    co_await Seconds(kBeat);
  }
}

void MiniGame_Santa1::OnUpdate() {
  for (const Touch& touch : Input::Touches()) {
    if (!_catchCount || touch.phase != TouchPhase::Began) continue;
    childHelper->Playing();
    Vec3 point = gameCamera->ScreenToWorld(touch.position);
    for (auto& child : arrayLiveChars)
      if (child->state == ItemChar_Santa1::kSnowball && child->colliderBox->Contains(point)) Catch(child);
  }
}

void MiniGame_Santa1::Catch(const Ref<ItemChar_Santa1>& snowball) {
  _cHelp.Stop();
  childHelper->Stop();
  snowball->Hatch(++*_catchCount);
  if (*_catchCount < kChildren) return;
  _catchCount.reset();
  childHelper->question = kInstruction;
  After(0.4f, [this] { SC_Santa->MoveIn(std::exchange(_directionSanta, -_directionSanta)); });
  constexpr float greeted = 1;
  if (_levelIndex == 1) After(greeted, [] { ManagerSounds::PlayEffect(kInstruction); });
}

void MiniGame_Santa1::PlaceFinished(const Ref<ItemPlaceBase>&) {
  if (++_addedGift < kChildren) return;
  _addedGift = 0;
  SC_ProgressIndicator->AddPoint();
  if (_levelIndex == kRounds)
    return After(kThanksTime, [this] {
      WinWithPraise();
      SC_Santa->ComeToTheParty(_directionSanta);
    });
  StartRoutine(DelayTryNext());
}

Routine MiniGame_Santa1::DelayTryNext() {
  co_await Pause(kThanksTime);
  PlayGoodJob();
  co_await Pause(0.2f);
  SC_ParticleDone->Play();
  ManagerSounds::PlayEffect("fx_correct2");
  co_await Pause(0.5f);
  const double due = Time::Now();
  co_await Speech::Silence();                               // the children thank first
  const auto late = static_cast<float>(Time::Now() - due);  // the pauses make up for it
  float side = -1;
  for (auto& child : arrayLiveChars) {
    child->MoveOut(side++);
    co_await Pause(0.45f);
  }
  co_await Pause(std::max(0.1f, 0.7f - late));
  CreateLevel();
  co_await DelayMove(std::max(0.4f, 0.9f - late));
}

void MiniGame_Santa1::ShowHint() {
  if (!_catchCount) return RoundGame::ShowHint();
  Speech::AskAgain(kTapTheBalls);  // the hand comes only with the balls
  childHelper->Playing();
}

// ---- a child

void ItemChar_Santa1::Init() {
  state = kAway;
  Tween::KillTarget(TR_Char);
  SetActive(false);
  transform->SetLocalScale(1);
}

void ItemChar_Santa1::RollIn(Vec3 from, Vec3 to) {
  SetActive(true);
  TouchingOut(false);
  SetPosition(from);
  TR_Char->SetActive(false);
  TR_Char->SetLocalScale(1);
  TR_Ball->SetActive(true);
  TR_Ball->SetLocalPosition(kBallRests);
  Tween::Rotate(TR_Ball, {0, 0, from.x < to.x ? -359.0f : 359.0f}, kRollTime, TurnMode::Add);
  Tween::Scale(TR_Ball, 1.0f, kRollTime).SetFrom(0.4f);
  Tween::Scale(TR_Shadow, 1.0f, kRollTime).SetFrom(0.4f);
  Tween::Move(this, to, kRollTime).OnComplete(this, [this] { Bounce(); });
}

void ItemChar_Santa1::Bounce() {
  state = kSnowball;
  Tween::Scale(TR_Shadow, 0.4f, 0.4f).SetLoops(-1, LoopType::Yoyo);
  Tween::Scale(TR_Char, 1.05f, 0.4f).SetLoops(-1, LoopType::Yoyo);
  Tween::JumpLocal(TR_Ball, kBallRests, {.power = 2, .duration = 0.8f}).SetLoops(-1);
}

void ItemChar_Santa1::Hatch(int number) {
  state = kHatched;
  ManagerSounds::PlayEffect("fx_smoke1");
  Tween::KillTarget(TR_Shadow);
  Tween::KillTarget(TR_Ball);
  Tween::MoveLocal(TR_Ball, kBallRests, 0.1f);  // into the cloud
  PopAway(TR_Ball, 0.1f);
  PS_SnowBallBlow->Play();
  StartRoutine(HopOut(number));
}

Routine ItemChar_Santa1::HopOut(int number) {
  co_await Seconds(0.23f);
  ManagerSounds::PlayEffect("fx_swoosh" + std::to_string(number));
  canTake = true;
  TR_Char->SetActive(true);
  Tween::JumpLocal(TR_Char, {}, {.power = 1.7f, .duration = 0.22f});
  Tween::Scale(TR_Shadow, 0.84343f, 0.1f);
  co_await Seconds(0.3f);
  Greet(voiceHello, "wave");
}

void ItemChar_Santa1::Greet(const std::string& voice, const char* clip) {
  Ref<Puppet> puppet = TR_Char->GetInChildren<Puppet>();
  puppet->Play(clip);
  puppet->Say(ManagerSounds::PlayEffect(voice));
}

void ItemChar_Santa1::Take(const Ref<ItemDrag>& gift) {
  if (Accept(gift)) StartRoutine(Receive(gift->Get<ItemProduct_Santa1>()));
}

Routine ItemChar_Santa1::Receive(Ref<ItemProduct_Santa1> gift) {
  ManagerSounds::StopSound(kInstruction);  // it has been understood, and the colour is to be heard
  ManagerSounds::PlayEffect("fx_successhigh1");
  ManagerSounds::PlayEffect("fx_tx_color_" + gift->objectID);
  Particle_Splash->Play();
  ManagerTime::Delay(0.4f, {this, [this] { CallBack.Raise(Told::kAdded, this); }});
  gift->SetSortingOrder(kBehindChildren);  // not across a face
  co_await Tween::Jump(gift, TR_Point->Position() + Vec3{0, 0.8f}, {.power = 4, .duration = 0.6f});
  gift->SetSortingOrder(kGiven);
  gift->GO_Shadow->SetActive(true);
  gift->transform->SetParent(transform);
  co_await Seconds(0.3f);
  StartRoutine(Thank());
  Tween::JumpLocal(TR_Char, {}, {.power = 1.7f, .duration = 0.29f});
  co_await Seconds(0.2f);
  gift->Unpack();
}

// Not before the colours that a quick child has still to hear.
Routine ItemChar_Santa1::Thank() {
  co_await Speech::Silence();
  Greet(voiceThanks, "happy");
}

void ItemChar_Santa1::MoveOut(float side) {
  ManagerSounds::PlayEffect("fx_trampoline2");
  ManagerSounds::PlayEffect("fx_swoosh2");
  Tween::Jump(this, {9 * side, -16}, {.power = 4, .duration = 0.5f});
  Tween::Scale(this, 1.2f, 0.3f);
}

// ---- Santa

void ItemSanta_Santa1::AddProducts(const Ref<ItemProduct_Santa1>& gift) {
  gift->transform->SetParent(transform->Parent(), false);
  arrayProducts.push_back(gift);
}

void ItemSanta_Santa1::MoveIn(int direction) {
  _direction = direction;
  _indexPoint = direction < 0 ? kChildren - 1 : 0;
  _indexProductSounds = 0;
  swinging = true;
  TR_Content->SetLocalScale(Vec3{static_cast<float>(-direction), 1, 1});
  PS_ParticleTrail->Play();
  ManagerSounds::PlayEffect("fx_spaceship");
  StartRoutine(Laugh());
  TR_Content->GetInChildren<Puppet>()->PlayFor("wave", 3);
  Tween::MoveX(this, xEdge * static_cast<float>(direction), 5).OnComplete(this, [this] {
    PS_ParticleTrail->Stop(false);
    swinging = false;
  });
}

// Not over what the children are told.
Routine ItemSanta_Santa1::Laugh() {
  co_await Seconds(1.2f);
  co_await Speech::Silence();
  ManagerSounds::PlayEffect("fx_voice_hohoho");
}

void ItemSanta_Santa1::ComeToTheParty(int direction) {
  Tween::KillTarget(this);  // a quick child is done before he is out of sight
  swinging = true;
  TR_Content->SetLocalScale(Vec3{static_cast<float>(-direction), 1, 1});
  PS_ParticleTrail->Play();
  ManagerSounds::PlayEffect("fx_voice_hohoho", 0, 1.2f);
  Tween::MoveX(this, 0, 2).SetEase(Ease::OutQuad).OnComplete(this, [this] {
    PS_ParticleTrail->Stop(false);
    TR_Content->GetInChildren<Puppet>()->Play("wave");
  });
}

void ItemSanta_Santa1::OnUpdate() {
  while (HasPassedNextPoint()) DropGift();  // a long frame may take him past several
  if (!swinging) return;
  _timeLine += 3 * Time::Delta();
  TR_Content->SetLocalPosition(Vec3{0, 0.5f * std::sin(_timeLine)});
}

bool ItemSanta_Santa1::HasPassedNextPoint() const {
  if (_indexPoint < 0 || _indexPoint >= kChildren) return false;
  float beyond = TR_Point->Position().x - arrayProductPoints[static_cast<size_t>(_indexPoint)].x;
  return beyond * static_cast<float>(_direction) >= 0;
}

void ItemSanta_Santa1::DropGift() {
  ManagerSounds::PlayEffect("fx_colortune" + std::to_string(++_indexProductSounds));
  Vec2 point{arrayProductPoints[static_cast<size_t>(_indexPoint)].x, TR_Point->Position().y};
  Utils::GetRandomElementAndRemove(arrayProducts)->ShowAt(point);
  _indexPoint += _direction;
}

// ---- a gift

void ItemProduct_Santa1::ShowAt(Vec2 point) {
  SR_Body->SetActive(true);
  SR_Toy->SetActive(false);
  SetDefaultPosition(point);
  GO_Shadow->SetActive(false);
  TR_Glow->SetLocalScale(0);
  Grow();
  Particle_Splash->Play();
}

void ItemProduct_Santa1::Unpack() {
  SR_Body->SetActive(false);
  SR_Toy->SetActive(true);
  SR_Toy->sprite = MiniGameBase::RandomElement(toys);
  StandUpright(SR_Toy);
  Tween::Scale(SR_Toy->transform->Parent(), 1.0f, 0.3f).SetFrom(0.0f).SetEase(Ease::OutBack);
  Particle_Splash->Play();
  ManagerSounds::PlayEffect("fx_pop1");
}

void ItemProduct_Santa1::StartIdling() {
  Tween::KillTarget(TR_Glow);
  Tween::Scale(TR_Glow, 1.0f, 0.1f);
  Tween::Rotate(TR_Glow, {0, 0, 359}, 8.3f, TurnMode::Add).SetEase(Ease::Linear).SetLoops(-1);
  Tween::MoveY(this, _defaultPosition.y + 0.6f, 0.8f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
}

void ItemProduct_Santa1::StopIdling() {
  Tween::KillTarget(TR_Glow);
  Tween::Scale(TR_Glow, 0.0f, 0.1f);
}

void ItemProduct_Santa1::ToBack(bool anim) {
  Product::ToBack(anim);
  if (anim) ManagerTime::Delay(0.08f, {this, [this] { Particle_Splash->Play(); }});
}

}  // namespace lumo::DragPlace
