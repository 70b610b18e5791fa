#include "minigames/dragplace/magic_box.h"

#include "framework/core/manager_time.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/audio/speech.h"
#include "framework/ui/utils.h"
#include "toolkit/minigame/taps.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemBox_Magicbox)
REGISTER_TYPE(ItemProduct_Magicbox)
REGISTER_TYPE(ItemWand_MagicBox)
REGISTER_TYPE(MiniGame_Magicbox)

static constexpr int kRounds = 10;
static constexpr float kInside = -0.3f, kEarsOut = 0.8f, kLookingOut = 1.35f;  // the rabbit, above its box's floor
static const std::vector<std::string> _arraySounds = {"fx_tx_check_boxes", "fx_tx_something_is_moving", "fx_tx_hmm"};

// ---- the game

void MiniGame_Magicbox::OnFirstFrame() {
  for (auto& toy : arrayItemProducts) toy->Init();
  for (auto& box : arrayBoxes) box->Init();
  itemProductBunny->Init();
  SC_ProgressIndicator->SetActive(false);
  SC_ItemWand->Hide();
  childHelper->Playing();
  ManagerSounds::PlayBackground("back_forest2");
  ManagerTime::Delay(0.1f, {this, [this] {
                              ManagerSounds::PlayEffect("fx_tx_the_hiding_rabbit");
                              SC_Title->Show("Toy Boxes", true);
                              ManagerTime::Delay(0.8f, {this, [this] { AN_Bunny->SetTrigger("Play1"); }});
                              ManagerTime::Delay(1.8f, {this, [this] {
                                                          childHelper->Playing();
                                                          ManagerSounds::PlayEffect("fx_show2");
                                                          SC_Title->Hide(true);
                                                          StartRoutine(StartGame());
                                                        }});
                            }});
}

void MiniGame_Magicbox::SetBoxes(int state) {
  for (auto& box : arrayBoxes) box->SetState(state);
}

Routine MiniGame_Magicbox::StartGame() {
  co_await Seconds(1.3f);
  for (size_t i = 0; i < arrayBoxes.size(); ++i) {
    Ref<ItemBox_Magicbox> box = arrayBoxes[i];
    SC_ItemWand->PlayMagic_2(box->Position(), {this, [box, i] {
                                                 ManagerSounds::PlayEffect("fx_tx_" + std::to_string(i + 1));
                                                 box->Show();
                                               }});
    co_await Seconds(1.05f);
  }
  SC_ItemWand->Hide();
  co_await Seconds(0.3f);
  AN_Bunny->SetTrigger("Play2");
  SC_ProgressIndicator->SetTotalCount(kRounds, true);
  Shuffle(arrayItemProducts);
  co_await Seconds(3.2f);
  StartRoutine(DelayShuffle(6, 0.5f, 0.4f));
  childHelper->Playing();
}

Routine MiniGame_Magicbox::DelayShuffle(int count, float time, float delay) {
  if (_firstOne) itemMagicBox->ShowEars();  // to show how it goes; then the eye must follow its box
  for (int i = 0; i < count; ++i) {
    std::vector<size_t> pair = GetRandValues();
    Shuffle(pair);
    SwitchBoxes(pair[0], pair[1], time);
    if (_firstOne && i == 2) ManagerSounds::PlayEffect("fx_tx_find_the_rabbit");
    co_await Seconds(time + delay);
  }
  SetBoxes(ItemBox_Magicbox::kTappable);
  if (!_firstOne && _whatsNextCounter++ % 2 == 0) ManagerSounds::PlayEffect("fx_tx_whats_next");
  _firstOne = false;
  _c.Stop();
  _c = StartRoutine(DelayHint());
}

std::vector<size_t> MiniGame_Magicbox::GetRandValues() {
  std::vector<size_t> places{0, 1, 2};
  places.erase(places.begin() + Random::Range(0, 3));
  return places;
}

void MiniGame_Magicbox::SwitchBoxes(size_t boxIndex1, size_t boxIndex2, float time) {
  Ref<ItemBox_Magicbox> first = arrayBoxes[boxIndex1], second = arrayBoxes[boxIndex2];
  Vec3 firstPlace = first->Position(), secondPlace = second->Position();
  bool areNeighbours = boxIndex1 == 1 || boxIndex2 == 1;
  ManagerSounds::PlayEffect("fx_drag2");
  Sequence swap;
  swap.Insert(0, Tween::Jump(first, secondPlace, {.power = areNeighbours ? 6.0f : 9.0f, .jumps = 1, .duration = time}));
  if (areNeighbours) {
    swap.Insert(0, Tween::MoveX(second, firstPlace.x, time * 0.8f).SetEase(Ease::Linear));
  } else {
    swap.Insert(0, Tween::Jump(second, firstPlace, {.power = 4.5f, .jumps = 1, .duration = time}));
  }
  swap.OnComplete(this, [this, boxIndex1, boxIndex2] { std::swap(arrayBoxes[boxIndex1], arrayBoxes[boxIndex2]); });
}

void MiniGame_Magicbox::OnUpdate() {
  for (Vec2 tap : NewTaps()) TapAt(tap);
}

void MiniGame_Magicbox::TapAt(Vec2 point) {
  for (Ref<ItemBox_Magicbox> box : arrayBoxes) {
    if (box->state <= ItemBox_Magicbox::kShown || !box->colliderBox->Contains(point)) continue;
    if (box == itemMagicBox) return FoundAt(box);
    return box->WrongBox();
  }
}

void MiniGame_Magicbox::FoundAt(Ref<ItemBox_Magicbox> box) {
  _c.Stop();
  Speech::ForgetMistakes();
  for (auto& hint : _arraySounds) ManagerSounds::StopSound(hint);  // the toy will be named
  SetBoxes(ItemBox_Magicbox::kShown);
  SC_ItemWand->PlayMagic(box, {this, [this, box] {
                                 SC_ProgressIndicator->AddPoint();
                                 PopObject(box);
                                 StartRoutine(NextOne());
                               }});
}

Routine MiniGame_Magicbox::DelayHint() {
  std::string said;
  while (true) {
    co_await Seconds(Random::Range(3.0f, 5.0f));
    if (Speech::IsNobodyThere()) continue;
    itemMagicBox->ShakeBox();
    if (_hmCounter++ % 2 == 0) ManagerSounds::PlayEffect(said = Utils::GetRandomUniqueFromLists(_arraySounds, {said}));
  }
}

void MiniGame_Magicbox::PopObject(const Ref<ItemBox_Magicbox>& itemBox) {
  bool isLast = SC_ProgressIndicator->Count() == _levelIndex + 1;
  Ref<ItemProduct_Magicbox> toy = isLast ? itemProductBunny : Utils::GetRandomElementAndRemove(arrayItemProducts);
  toy->Show(itemBox->Position());
  _found.push_back(toy);
  itemBox->HideEars();
  if (!isLast) itemBox->PeekOut();
}

Routine MiniGame_Magicbox::NextOne() {
  childHelper->Playing();
  ++_levelIndex;
  if (_levelIndex < SC_ProgressIndicator->Count()) {
    co_await Seconds(3.4f);
    SetBoxes(ItemBox_Magicbox::kShown);
    StartRoutine(DelayShuffle(3, 0.42f, 0.3f));
    childHelper->Playing();
    co_return;
  }
  StartRoutine(GrandFinale());
  co_await Seconds(1.8f);
  ManagerSounds::PlayEffect("fx_children_chear2", 0, 0.2f);
  CelebrateWin(SC_ProgressIndicator, SC_ParticleDone);
}

// Doves fly out of all boxes. Then the stage belongs to the rabbit and to what was found: they dance there.
Routine MiniGame_Magicbox::GrandFinale() {
  constexpr Vec3 overTheStage{0, 3.4f, 0};
  co_await Seconds(0.8f);
  for (size_t i = 0; i < arrayDoves.size(); ++i) {
    arrayBoxes[i]->AN_Box->SetTrigger("Jump");
    Ref<Transform> dove = arrayDoves[i];
    Vec3 box = arrayBoxes[i]->Position();
    dove->SetPosition(box + Vec3{0, 1});
    PopUp(dove);
    Tween::Path(dove, {box + Vec3{1, 4}, box + Vec3{-1.5f, 7}, overTheStage + Vec3{box.x * 0.8f, 0}}, 2);
    ManagerSounds::PlayEffect("fx_piu1");
    co_await Seconds(0.2f);
  }
  co_await Seconds(0.4f);
  for (auto& box : arrayBoxes) box->Vanish();
  for (size_t i = 0; i < _found.size(); ++i) {
    _found[i]->JumpOnStage(_found[i] == itemProductBunny ? std::nullopt : std::optional(i));
    co_await Seconds(0.06f);
  }
}

// ---- a box

void ItemBox_Magicbox::Init() {
  state = kHidden;
  SetActive(false);
}

void ItemBox_Magicbox::Show() {
  state = kShown;
  ManagerSounds::PlayEffect("fx_smoke1");
  SetActive(true);
  PS_Smoke->Play();
  TR_Content->SetLocalScale(0);
  Tween::Scale(TR_Content, 1.12246f, 0.2f).SetEase(Ease::OutBounce);
}

void ItemBox_Magicbox::Vanish() {
  PS_Smoke->Play();
  Tween::Scale(TR_Content, 0, 0.2f).SetEase(Ease::InBack);
}

void ItemBox_Magicbox::ShakeBox() {
  state = kShaking;
  ManagerSounds::PlayEffect("fx_page11");
  AN_Box->SetTrigger("Play2");
}

void ItemBox_Magicbox::WrongBox() {
  ManagerSounds::PlayEffect("fx_wrong7");
  SC_ParticleCorrect->Play();
  AN_Box->SetTrigger("Play1");
  ManagerSounds::PlayEffect("fx_tx_try_again");
}

Sequence ItemBox_Magicbox::ShineFor(float hold, Callback<> whenLit) {
  Tween::KillId(Ref<Object>(this));
  SR_Light->SetActive(true);
  SR_Light->color = Color::White.WithAlpha(0);
  Sequence shine;
  shine.SetId(Ref<Object>(this));
  shine.Append(Tween::Fade(SR_Light, 1, 0.2f));
  shine.AppendCallback(std::move(whenLit));
  shine.AppendInterval(hold);
  shine.Append(Tween::Fade(SR_Light, 0, 0.1f));
  return shine;
}

void ItemBox_Magicbox::TouchJump() {
  ShineFor(1.5f, {});
  ManagerSounds::PlayEffect("fx_piu1");
  AN_Box->SetTrigger("Jump");
  SC_ParticleCorrect->Play();
}

void ItemBox_Magicbox::LightBlink() {
  ShineFor(0.3f, {this,
                  [this] {
                    ManagerSounds::PlayEffect("fx_successhigh1");
                    SC_ParticleCorrect->Play();
                  }})
      .OnComplete(this, [this] { SR_Light->SetActive(false); });
}

void ItemBox_Magicbox::ShowEars() {
  rabbit->SetActive(true);
  Tween::MoveLocalY(rabbit, kEarsOut, 0.25f).SetFrom(kInside).SetEase(Ease::OutBack);
}

void ItemBox_Magicbox::HideEars() {
  Tween::KillTarget(rabbit->transform);
  rabbit->SetActive(false);
}

void ItemBox_Magicbox::PeekOut() {
  Sequence peek;
  peek.SetId(rabbit);
  peek.AppendInterval(1.35f).AppendCallback(this, [this] {
    rabbit->SetActive(true);
    rabbit->Play("call");
  });
  peek.Append(Tween::MoveLocalY(rabbit, kLookingOut, 0.25f).SetFrom(kInside).SetEase(Ease::OutBack));
  peek.AppendInterval(0.7f).Append(Tween::MoveLocalY(rabbit, kInside, 0.2f));
  peek.OnComplete(this, [this] { rabbit->SetActive(false); });
}

// ---- a toy

void ItemProduct_Magicbox::Init() {
  _scaleFinal = transform->LocalScale().y;
  _zIndexFinal = SG->order;
  _pFinal = Position();
  Hide();
}

void ItemProduct_Magicbox::Show(Vec3 p) {
  constexpr int inFrontOfBoxes = 12;
  SetActive(true);
  if (GO_Shadow) GO_Shadow->SetActive(false);
  ManagerSounds::PlayEffect("fx_pop1");
  SetPosition(p + Vec3{0, 1});
  transform->SetLocalScale(0);
  SG->order = inFrontOfBoxes;
  Sequence steps;
  steps.SetTarget(this);
  steps.Append(Tween::Scale(this, scaleFrom, 0.3f).SetEase(Ease::Linear));
  steps.Join(Tween::MoveY(this, p.y + 2, 0.3f).SetEase(Ease::Linear));
  steps.InsertCallback(0.2f, this, [this] { ManagerSounds::PlayEffect(objectNameSound); });
  steps.InsertCallback(1.3f, this, [this] { ManagerSounds::PlayEffect(objectExtraSound); });
  steps.Insert(1.3f, Tween::Scale(this, _scaleFinal, 0.2f).SetEase(Ease::Linear));
  steps.Insert(1.3f, Tween::Jump(this, _pFinal, {.power = 4, .jumps = 1, .duration = 0.4f}));
  steps.OnComplete(this, [this] {
    MiniGameBase::PlayGoodJob();
    SG->order = _zIndexFinal;
    if (GO_Shadow) GO_Shadow->SetActive(true);
  });
}

// The toys stand in two rows to both sides of the rabbit, which is in the middle.
void ItemProduct_Magicbox::JumpOnStage(std::optional<size_t> toy) {
  constexpr float beside = 1.9f, apart = 1.3f, flight = 0.5f;
  constexpr int frontRow = 13;
  Vec3 place{0, -2.9f};
  if (toy) {
    const bool isBehind = *toy / 2 % 2 == 1;
    const float x = beside + apart * static_cast<float>(*toy / 2);
    place = {*toy % 2 == 0 ? -x : x, isBehind ? -2.2f : -3.4f};
    SG->order = isBehind ? frontRow - 1 : frontRow;
  } else {
    SG->order = frontRow + 1;
  }
  Tween::Jump(this, place, {.power = 3, .duration = flight}).OnComplete(this, [this] {
    constexpr float hop = 0.45f;
    Tween::Jump(this, Position(), {.power = 0.7f, .duration = hop}).SetDelay(Random::Range(0.1f, 0.4f)).SetLoops(-1);
  });
}

// ---- the wand

Sequence ItemWand_MagicBox::Strike(Vec3 p, Callback<> downStroke) {
  SetActive(true);
  SR->color = Color::White.WithAlpha(0);
  Tween::Fade(SR, 1, 0.2f);
  SetPosition(p);
  float rest = TR_Content->LocalAngles().z;
  Sequence strike;
  strike.SetId(Ref<Object>(this));
  strike.Append(Tween::RotateLocal(TR_Content, {0, 0, rest - 24}, 0.1f));
  strike.AppendCallback(this, [this, downStroke] {
    ManagerSounds::PlayEffect("fx_successhigh2");
    PS_Sparks->Play();
    downStroke();
  });
  strike.AppendInterval(0.2f);
  strike.Append(Tween::RotateLocal(TR_Content, {0, 0, rest}, 0.2f));
  strike.AppendInterval(0.25f);
  return strike;
}

void ItemWand_MagicBox::PlayMagic(const Ref<ItemBox_Magicbox>& box, Callback<> callBack) {
  Strike(box->Position(), {this,
                           [box, callBack] {
                             box->TouchJump();
                             callBack();
                           }})
      .Append(Tween::Fade(SR, 0, 0.2f));
}

void ItemWand_MagicBox::PlayMagic_2(Vec3 p, Callback<> callBack) {
  Tween::KillTarget(SR);
  Tween::KillId(Ref<Object>(this));
  Tween::KillTarget(TR_Content);
  Strike(p, std::move(callBack));
}

}  // namespace lumo::DragPlace
