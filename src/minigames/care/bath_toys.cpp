#include "minigames/care/bath_toys.h"

#include "framework/ui/audio/speech.h"
#include "toolkit/effects/any_of.h"
#include "toolkit/effects/refuse.h"

namespace lumo::Care {

REGISTER_TYPE(ItemBubble_NumberBalloons)
REGISTER_TYPE(ItemTub_Tub)
REGISTER_TYPE(MiniGame_Tub)

static constexpr int kLevels = 4, kToysInALevel = 5;
static constexpr int kInTheAirOrder = 20, kInTheWaterOrder = 8;

// ---- the game

void MiniGame_Tub::OnFirstFrame() {
  for (size_t i = 0; i < kToysInALevel; ++i) _arrayDefaultBubblePositions.push_back(arrayBubblesLib.at(i)->Position());
  SC_ChildHelper->CallBackHelpNeeded.Set(this, &MiniGame_Tub::ShowHint);
  SC_ProgressIndicator->SetActive(false);
  ManagerSounds::PlayBackground("music_party");
  StartRoutine(Open());
}

Routine MiniGame_Tub::Open() {
  co_await Pause(0.3f);
  ManagerSounds::PlayEffect("fx_tx_bath_time");
  SC_Title->Show("", true);
  co_await Pause(1.8f);
  ManagerSounds::PlayEffect("fx_show2");
  SC_Title->Hide(true);
  co_await Seconds(0.2f);
  co_await CreateLevel();
}

Routine MiniGame_Tub::CreateLevel() {
  Shuffle(arrayBubblesLib);
  Shuffle(_arrayChearing);
  arrayBubblesActive.assign(arrayBubblesLib.begin(), arrayBubblesLib.begin() + kToysInALevel);
  arrayBubblesFinished.clear();
  SC_ItemTub->Waiting();
  return DelayPlay();
}

Routine MiniGame_Tub::DelayPlay() {
  co_await Pause(0.5f);
  for (size_t i = 0; i < kToysInALevel; ++i) {
    arrayBubblesActive[i]->Activate(_arrayDefaultBubblePositions[i]);
    co_await Seconds(0.1f);
  }
  co_await Seconds(1);
  if (std::exchange(_isFirst, false)) {
    SC_ProgressIndicator->SetTotalCount(kLevels, true);
    After(this, 0.3f, [] { SayOnce("fx_tx_collect_toys"); });
  }
  NeedToy();
}

void MiniGame_Tub::NeedToy() {
  if (arrayBubblesActive.empty()) return;
  SC_ItemTub->Show(RandomElement(arrayBubblesActive)->SR_Toy->sprite);
  childHelper->Playing();
  StartRoutine(NameWish(SC_ItemTub->wishedToy));
}

// The first wish is shown while the game is explained.
Routine MiniGame_Tub::NameWish(Ref<Sprite> toy) {
  co_await Seconds(0.4f);
  co_await Speech::Silence();
  if (SC_ItemTub->wishedToy == toy) SayNameOf(toy->name);
}

void MiniGame_Tub::OnUpdate() {
  if (_isFirst) return;
  for (const Touch& touch : Input::Touches())
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) _Clicked = false;
  std::vector<Vec2> taps = NewTaps();
  Ref<Collider> hit = taps.empty() ? nullptr : Query::At(taps.front());
  Ref<ItemBubble_NumberBalloons> bubble = hit ? hit->Get<ItemBubble_NumberBalloons>() : nullptr;
  if (!bubble) return;
  if (bubble->SR_Toy->sprite == SC_ItemTub->wishedToy) return Found(bubble);
  Missed(bubble);
}

void MiniGame_Tub::Found(Ref<ItemBubble_NumberBalloons> bubble) {
  std::erase(arrayBubblesActive, bubble);
  arrayBubblesFinished.push_back(bubble);
  Speech::ForgetMistakes();
  ManagerSounds::PlayEffect(AnyOf("fx_balloons", 3));
  SayWhatIsRight(bubble->SR_Toy->sprite->name);
  bubble->Pop(SC_ItemTub->GetRandPoint());
  childHelper->Playing();
  _nextToy.Stop();
  if (!arrayBubblesActive.empty()) {
    _nextToy = StartRoutine(NextToy());
    return;
  }
  PlayGoodJob();
  SC_ProgressIndicator->AddPoint();
  SC_ItemTub->Finish();
  StartRoutine(NextGame());
}

void MiniGame_Tub::Missed(const Ref<ItemBubble_NumberBalloons>& bubble) {
  if (std::exchange(_Clicked, true)) return;
  bubble->Wrong();
  SayTryAgain(_wrongTaps, 0.2f);
}

Routine MiniGame_Tub::NextToy() {
  SC_ParticleDone->Play();
  ManagerSounds::PlayEffect("fx_successhigh7_aqua");
  co_await Seconds(0.3f);
  ManagerSounds::PlayEffect(_arrayChearing.at(arrayBubblesFinished.size()));
  co_await Pause(0.3f);
  SC_ItemTub->Finish();
  co_await Seconds(0.8f);
  NeedToy();
}

Routine MiniGame_Tub::NextGame() {
  co_await Seconds(0.5f);
  if (SC_ProgressIndicator->Win()) {
    CelebrateWin(SC_ProgressIndicator, SC_ParticleFinish);
    co_return;
  }
  co_await Seconds(0.5f);
  for (auto& bubble : arrayBubblesFinished) bubble->SinkToy();
  ManagerSounds::PlayEffect("fx_sink");
  co_await Pause(1);
  SC_ParticleFinish->Play();
  ManagerSounds::PlayEffect("fx_successhigh2");
  co_await Seconds(0.8f);
  co_await CreateLevel();
}

void MiniGame_Tub::ShowHint() {
  for (auto& bubble : arrayBubblesActive)
    if (bubble->SR_Toy->sprite == SC_ItemTub->wishedToy) return childHelper->Activate(bubble->Position());
}

// ---- the child

void ItemTub_Tub::Waiting() {
  AN_Kid->Play("wash");
  _freePoints = _landingPoints;
}

void ItemTub_Tub::Show(const Ref<Sprite>& toy) {
  wishedToy = SR_IconToy->sprite = toy;
  ManagerSounds::PlayEffect("fx_page11");
  PopUp(TR_MessageBox, 0.2f);
  AN_Kid->Play("smile");
  AN_Kid->LookAt(TR_MessageBox);
}

void ItemTub_Tub::Finish() {
  AN_Kid->Play(Utils::GetRandomBoolean() ? "happy" : "clap");
  wishedToy = nullptr;
  PopAway(TR_MessageBox, 0.1f);
}

Vec3 ItemTub_Tub::GetRandPoint() { return Utils::GetRandomElementAndRemove(_freePoints)->Position(); }

// ---- a bubble

void ItemBubble_NumberBalloons::Activate(Vec3 to) {
  ManagerSounds::PlayEffect("fx_page17");
  SetPosition(to);
  TR_Content->SetLocalPosition(Vec3{});
  TR_Content->SetLocalScale(1);
  SR_Toy->transform->SetLocalPosition(Vec3{});
  SR_Toy->transform->SetAngle(0);
  SR_Toy->order = kInTheAirOrder;
  TR_Bubble->SetActive(true);
  colliderBalloon->SetEnabled(true);
  PopUp(this, 0.25f);
  Tween::MoveLocalY(TR_Content, 0.4f, 0.55f)
      .SetEase(Ease::Linear)
      .SetDelay(Random::Range(0.25f, 1.25f))
      .SetLoops(-1, LoopType::Yoyo);
}

void ItemBubble_NumberBalloons::Pop(Vec3 p) {
  TR_Bubble->SetActive(false);
  colliderBalloon->SetEnabled(false);
  if (PS_Blow) PS_Blow->Play();
  ManagerSounds::PlayEffect(audioClip);
  Tween::KillTarget(TR_Content);
  Tween::Scale(TR_Content, 1.0f, 0.1f);
  Tween::RotateLocal(SR_Toy, {0, 0, Random::Range(-12.0f, 12.0f)}, 0.35f);
  Tween::Jump(TR_Content, p, {.power = 3, .duration = 0.55f});
  After(this, 0.28f, [this] {
    ManagerSounds::PlayEffect(AnyOf("fx_splash", 3));
    PS_Splash->Play();
  });
  After(this, 0.35f, [this] {
    SR_Toy->order = kInTheWaterOrder;
    GO_Water->SetActive(true);
    Tween::MoveLocalY(SR_Toy, 0.2f, 0.42f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  });
}

void ItemBubble_NumberBalloons::Wrong() {
  TR_Content->SetLocalScale(1);
  Tween::Scale(TR_Content, 1.2f, 0.1f).SetEase(Ease::OutSine).SetLoops(2, LoopType::Yoyo);
  ManagerSounds::PlayEffect("fx_wrong7");
}

void ItemBubble_NumberBalloons::SinkToy() {
  Tween::KillTarget(SR_Toy->transform);
  GO_Water->SetActive(false);
  Tween::MoveY(TR_Content, TR_Content->Position().y - 1.2f, 0.1f).OnComplete(this, [this] { SetActive(false); });
}

}  // namespace lumo::Care
