#include "minigames/care/bees_and_flowers.h"

#include "framework/ui/audio/speech.h"
#include "minigames/care/care_pieces.h"

namespace lumo::Care {

REGISTER_TYPE(Minigame_BeesAndFlowers)
REGISTER_TYPE(ItemFlower_BeesAndFlowers)
REGISTER_TYPE(ItemBee_BeesAndFlowers)
REGISTER_TYPE(ItemHive_BeesAndFlowers)
REGISTER_TYPE(MessageBox_BeesAndFlowers)

static constexpr int kFlowersToColor = 8;
static constexpr float kMaskLift = 5;

namespace SFxName {
constexpr const char* BgMusic = "music_slow";
constexpr const char* Title = "fx_tx_title_bees_and_flowers";
constexpr const char* FlowerSpawn = "fx_pop1";
constexpr const char* BeeSpawn = "fx_bee1";
constexpr const char* LetsCollectHoneyTalk = "fx_tx_bugs_bees_honey";
constexpr const char* HiveDemand = "fx_bee1";
constexpr const char* MessageBoxShow = "fx_page17";
constexpr const char* FlowerAcceptClick = "fx_cartoonsuccess1";
constexpr const char* Wrong = "fx_wrong7";
constexpr const char* TryAgain = "fx_tx_try_again";
constexpr const char* BeeStartGoingToFlower = "fx_bee2";
constexpr const char* BeeFlowerTouch = "fx_cartoonjump1";
constexpr const char* BeeFlyFromFlower = "fx_rubber6";
constexpr const char* BeeLanding = "fx_successhigh6";
constexpr const char* BeeCelebrate = "fx_correct1";
constexpr const char* FinalCelebrate = "fx_chearing2";
constexpr std::array FlowersColoredSounds{"fx_tx_bugs_bees_beautiful", "fx_tx_bugs_bees_pretty"};
}  // namespace SFxName

// ---- the game

void Minigame_BeesAndFlowers::OnFirstFrame() {
  Init();
  StartRoutine(RunStartUp());
}

void Minigame_BeesAndFlowers::Init() {
  MiniGameBase::Init();
  SC_CloudsContainer->Init();
  _sun->Init();
  _bear->Init();
  _bee->Init(_hive->_visual->Position());
  _hive->_messageBox->Init();
  for (auto& flower : _flowers) {
    flower->Init();
    flower->onClick.Add(this, [this, flower] { OnFlowerClick(flower); });
  }
  _uncoloredFlowers = _flowers;
  SC_ProgressIndicator->SetTotalCount(kFlowersToColor, true);
  PlayMusic(SFxName::BgMusic);
}

Routine Minigame_BeesAndFlowers::RunStartUp() {
  SC_CloudsContainer->Move();
  _hive->StartShaking();
  SC_TextTitle->Announce(SFxName::Title);
  co_await Pause(3.1f);
  SC_TextTitle->Burst();
  co_await Seconds(1);
  _bear->JumpFromScreen();
  co_await Until([this] { return _bear->HasJumped(); });
  co_await Seconds(1);
  for (auto& flower : _flowers) {
    co_await Seconds(0.1f);
    flower->Spawn();
  }
  co_await Seconds(1.5f);
  co_await _bee->Spawn();
  ManagerSounds::PlayEffect(SFxName::LetsCollectHoneyTalk);
  co_await Pause(2);
  ManagerSounds::PlayEffect("fx_tx_bees_find_this_flower");
  _wishing = StartRoutine(Wish());
  InitHelperHandCallback();
}

Routine Minigame_BeesAndFlowers::Wish() {
  childHelper->Playing();
  _demandedFlower = Utils::GetRandomElementAndRemove(_uncoloredFlowers);
  _demandedFlower->SetClickable(true);
  co_await _hive->DemandFlower(_demandedFlower);
  for (auto& flower : _uncoloredFlowers) flower->SetClickable(true);
}

void Minigame_BeesAndFlowers::OnFlowerClick(const Ref<ItemFlower_BeesAndFlowers>& flower) {
  if (flower == _demandedFlower) return void(StartRoutine(ManageLevel(flower)));
  StartRoutine(flower->RejectClick());
}

Routine Minigame_BeesAndFlowers::ManageLevel(Ref<ItemFlower_BeesAndFlowers> selectedFlower) {
  Speech::ForgetMistakes();
  _wishing.Stop();  // a quick child taps before the bubble is whole
  _demandedFlower = nullptr;
  for (auto& flower : _flowers) flower->SetClickable(false);
  selectedFlower->AcceptClick(_onFlowerSelectedParticles);
  childHelper->Playing();
  _hive->_messageBox->Hide();
  StartRoutine(_bee->LandOnFlower(selectedFlower));
  co_await Until([this] { return _bee->IsLanded; });
  SC_ProgressIndicator->AddPoint();
  co_await selectedFlower->Colorize(1.5f);
  co_await Pause(0.5f);
  _bee->FlyFromFlower(selectedFlower, _onFlowerColoredParticles);
  if (++_flowersColoredCount == kFlowersToColor) co_return co_await FinishGame();
  co_await Pause(2.5f);
  _wishing = StartRoutine(Wish());
}

Routine Minigame_BeesAndFlowers::FinishGame() {
  childHelper->Kill();
  co_await Until([this] { return !_bee->IsLanded; });
  PopAway(SC_ProgressIndicator);
  _bee->MakeCircleInAir(1);
  ManagerSounds::PlayEffect(SFxName::BeeCelebrate);
  _finishGameParticles->Play();
  co_await Seconds(0.5f);
  ManagerSounds::PlayEffect(SFxName::FinalCelebrate);
  End();
  co_await PopAway(_bear);  // he may just be looking in
  PopUp(_feast);
}

void Minigame_BeesAndFlowers::OnHelperNeeded(const Ref<ItemDrag>&) {
  if (_demandedFlower) childHelper->Activate(_demandedFlower->HelpPoint());
}

// ---- a flower

void ItemFlower_BeesAndFlowers::Init() {
  SetClickable(false);
  for (auto& look : {_uncolored, _colored}) look->SetAttachment("flower", _messageBoxIcon->Name());
  _uncolored->transform->SetLocalScale(0);
  _recolorMask->SetPosition(_recolorMask->Position() + Vec3{0, kMaskLift});
}

void ItemFlower_BeesAndFlowers::Spawn() {
  Tween::Scale(_uncolored, 1.0f, 0.2f).SetEase(Ease::Linear).OnComplete(this, [] {
    ManagerSounds::PlayEffect(SFxName::FlowerSpawn);
  });
}

void ItemFlower_BeesAndFlowers::AcceptClick(const Ref<ItemParticleSystem>& onSelectParticles) {
  ManagerSounds::PlayEffect(SFxName::FlowerAcceptClick);
  onSelectParticles->SetPosition(_visual->Position());
  onSelectParticles->Play();
  _uncolored->Loop("still");  // so that the coloured picture covers it exactly
}

Routine ItemFlower_BeesAndFlowers::RejectClick() {
  buttonEnabled = false;
  ManagerSounds::PlayEffect(SFxName::TryAgain, 0, 0.3f);  // asked for now, so that a right tap takes it back
  _uncolored->SetTrigger("reject");
  _uncolored->color = Color::Red;
  co_await Seconds(0.15f);
  ManagerSounds::PlayEffect(SFxName::Wrong);
  co_await Seconds(0.15f);
  _uncolored->color = Color::White;
  co_await Seconds(0.9f);
  buttonEnabled = _isClickable;
}

Routine ItemFlower_BeesAndFlowers::Colorize(float duration) {
  SetButtonEnabled(false);
  ManagerSounds::PlayEffect("fx_tx_color_" + _color);  // also after a hint that is still spoken
  _colored->SetActive(true);
  _colored->Loop("still");
  _recolorMask->SetActive(true);
  co_await Tween::MoveLocalY(_recolorMask, -kMaskLift, duration).SetRelative();
  _colored->mask = MaskInteraction::None;
  Destroy(_recolorMask->object);
  _uncolored->SetActive(false);
}

void ItemFlower_BeesAndFlowers::ReturnToNormalScale(Callback<> halfWay) {
  Sequence spring;
  spring.Append(Tween::ScaleY(this, 1, _shrinkParams._tweekTime).SetEase(Ease::OutBack));
  spring.InsertCallback(_shrinkParams._tweekTime / 2, std::move(halfWay));
}

void ItemFlower_BeesAndFlowers::StartColoredAnimation() { _colored->SetTrigger("colorize"); }

// ---- the bee

void ItemBee_BeesAndFlowers::Init(Vec3 startPos) {
  _spawnPos = Position();
  SetPosition(startPos);
  transform->SetLocalScale(Vec3{-0.2f, 0.2f, 0.2f});
  _floating->Init();
}

Routine ItemBee_BeesAndFlowers::Spawn() {
  ManagerSounds::PlayEffect(SFxName::BeeSpawn);
  Tween::Scale(this, Vec3{-1, 1, 1}, 1);
  co_await Tween::Jump(this, _spawnPos, {});
  co_await Tween::Scale(this, 1.0f, 0.2f);
  _floating->StartFloatingInTheAir();
}

Routine ItemBee_BeesAndFlowers::LandOnFlower(Ref<ItemFlower_BeesAndFlowers> flower) {
  _floating->StopFloatingInTheAir(true);
  co_await MakeCircleInAir(0.7f);
  ManagerSounds::PlayEffect(SFxName::BeeStartGoingToFlower);
  Tween::Jump(this, flower->BeePoint(), {}).OnComplete(this, [this] { _animator->SetTrigger("nectar"); });
  co_await Seconds(flower->_shrinkParams._callBackTime);
  flower->ShrinkYScale();
  ManagerSounds::PlayEffect(SFxName::BeeFlowerTouch);
  IsLanded = true;
}

void ItemBee_BeesAndFlowers::FlyFromFlower(const Ref<ItemFlower_BeesAndFlowers>& flower,
                                           const Ref<ItemParticleSystem>& onColorizeParticles) {
  _animator->SetTrigger("idle");
  _floating->StartFloatingInTheAir();
  flower->ReturnToNormalScale({this, [this, flower, onColorizeParticles] {
                                 onColorizeParticles->SetPosition(flower->HelpPoint());
                                 onColorizeParticles->Play();
                                 StartRoutine(Praise());
                               }});
  ManagerSounds::PlayEffect(SFxName::BeeFlyFromFlower);
  Sequence flight;
  flight.Append(Tween::Jump(this, _spawnPos, {}));
  flight.InsertCallback(0.75f, this, [flower] { flower->StartColoredAnimation(); });
  flight.OnComplete(this, [this] { IsLanded = false; });
}

Routine ItemBee_BeesAndFlowers::Praise() {
  ManagerSounds::PlayEffect(SFxName::BeeLanding);
  co_await Seconds(0.7f);
  MiniGameBase::PlayGoodJob(Utils::GetRandomBoolean() ? Utils::GetRandomElement(SFxName::FlowersColoredSounds) : "");
}

// ---- the hive and its wish

void ItemHive_BeesAndFlowers::StartShaking() {
  SwingForEver(_shakingPivot, 1, Ease::InOutSine, [this](float side, float seconds) {
    return Tween::Rotate(_shakingPivot, {0, 0, _shakeAmount * side}, seconds);
  });
}

Routine ItemHive_BeesAndFlowers::DemandFlower(Ref<ItemFlower_BeesAndFlowers> flower) {
  ManagerSounds::PlayEffect(SFxName::HiveDemand);
  Tween::ShakePosition(_visual, {.duration = 0.5f, .strength = 0.1f, .vibrato = 50, .randomness = 5});
  Tween::ShakeScale(_visual, {.duration = 0.5f, .strength = 0.1f, .vibrato = 50, .randomness = 7});
  co_await Seconds(0.15f);
  co_await _messageBox->Show(flower->_messageBoxIcon);
}

void MessageBox_BeesAndFlowers::Init() {
  for (auto& part : {_cloud, _dot1, _dot2}) part->Init();
}

Routine MessageBox_BeesAndFlowers::Show(Ref<Sprite> flowerSprite) {
  for (auto& part : {_cloud, _dot1, _dot2}) part->transform->SetLocalScale(0);
  SetActive(true);
  _demandedFlower->sprite = flowerSprite;
  co_await Tween::Scale(_dot1, 1.0f, 0.1f);
  ManagerSounds::PlayEffect(SFxName::MessageBoxShow);
  co_await Tween::Scale(_dot2, 1.0f, 0.1f);
  co_await Tween::Scale(_cloud, 1.0f, 0.2f);
  for (auto& part : {_cloud, _dot1, _dot2}) part->StartFloatingInTheAir();
}

void MessageBox_BeesAndFlowers::Hide() {
  for (auto& part : {_cloud, _dot1, _dot2}) part->StopFloatingInTheAir(false);
  PopAway(this, 0.1f);
}

}  // namespace lumo::Care
