#include "minigames/dragplace/numbers_game.h"

#include "framework/core/manager_time.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_Numbers_KW2)
REGISTER_TYPE(ItemShape_Numbers_KW2)
REGISTER_TYPE(MiniGame_Numbers_KW2)

static constexpr int kRounds = 6;
static constexpr int kGoingHome = 5;            // state of a card after a miss
static constexpr int kAtRest = 32, kHeld = 33;  // drawing orders
static constexpr float kPlaceScale = 1.69246f, kContentScale = 1.504118f;

// ---- the game

void MiniGame_Numbers_KW2::OnFirstFrame() {
  SC_ChildHelper->CallBackHelpNeeded.Set(this, &MiniGame_Numbers_KW2::ShowHint);
  for (auto& place : arrayPlaces) {
    place->Hide(false);
    place->CallBack.Add(this, &MiniGame_Numbers_KW2::PlaceFinished);
  }
  for (auto& card : arrayItemProducts) card->Init();
  childHelper->Playing();
  SC_ProgressIndicator->SetActive(false);
  CreateLevel();
  StartRoutine(DelayGrow(1));
  ManagerSounds::PlayBackground("music_shop");
}

void MiniGame_Numbers_KW2::CreateLevel() {
  static const Color silhouette{27 / 255.0f, 51 / 255.0f, 45 / 255.0f, 1};
  Shuffle(arrayColors);
  Shuffle(arraySprites);
  int a = Random::Range(1, 5), b = Random::Range(1, 5), sum = a + b;
  arrayPlaces[0]->SetData(arraySprites[0], arrayColors[0], std::to_string(a));
  arrayPlaces[2]->SetData(arraySprites[1], arrayColors[1], std::to_string(b));
  arrayPlaces[4]->SetData(arraySprites[2], silhouette, std::to_string(sum));
  Shuffle(arrayItemProducts);
  for (size_t k = 0; k < arrayItemProducts.size(); ++k) {
    arrayItemProducts[k]->ToBack(false);
    arrayItemProducts[k]->SetPlant(arraySprites.at(k + 2), arrayColors.at(k + 2),
                                   std::to_string(sum - static_cast<int>(k)));
  }
}

Routine MiniGame_Numbers_KW2::DelayGrow(float delay) {
  co_await Seconds(delay);
  childHelper->Playing();
  if (std::exchange(_isFirst, false)) {
    ManagerSounds::PlayEffect("fx_tx_lets_start");
    SC_ProgressIndicator->SetTotalCount(kRounds, true);
  }
  for (auto& place : arrayPlaces) {
    place->Show(true);
    co_await Seconds(0.2f);
  }
  co_await Seconds(1);
  childHelper->Playing();
  ManagerSounds::PlayEffect("fx_start1");
  for (size_t i = 0; i < 3; ++i) {
    arrayItemProducts[i]->Grow();
    co_await Seconds(0.2f);
  }
  childHelper->Playing();
}

void MiniGame_Numbers_KW2::PlaceFinished(std::string message, Ref<ItemPlaceBase>) {
  if (message != "Finished") return;
  ++_levelIndex;
  for (auto& card : arrayItemProducts) card->SetState(ItemDrag::kHidden);
  ManagerSounds::StopSound("fx_sparklesdrag");  // of a card that another finger holds
  SC_ProgressIndicator->AddPoint();
  if (_levelIndex < kRounds) {
    ManagerTime::Delay(0.5f, {this, [] { PlayGoodJob(); }});
    StartRoutine(DelayTryNext());
    return;
  }
  PlayGoodJob();
  ManagerTime::Delay(0.6f, {this, [this] { CelebrateWin(SC_ProgressIndicator, SC_ParticleDone); }});
}

Routine MiniGame_Numbers_KW2::DelayTryNext() {
  co_await Seconds(1.8f);
  ManagerSounds::PlayEffect("fx_page16");
  for (auto& place : arrayPlaces) place->Hide(true);
  for (auto& card : arrayItemProducts) card->Hide();
  co_await Seconds(1);
  childHelper->Playing();
  CreateLevel();
  StartRoutine(DelayGrow(0.5f));
}

void MiniGame_Numbers_KW2::ShowHint() {
  auto& answer = arrayPlaces.back();
  if (_itemDragForHelp && _itemDragForHelp->objectID != answer->placeID) {
    childHelper->Playing();
    _itemDragForHelp = nullptr;
    return;
  }
  Vec3 from;
  for (auto& card : arrayItemProducts)
    if (card->objectID == answer->placeID) from = Vec3(card->HelpPoint());
  childHelper->Activate(from, answer->Position());
}

// ---- a number card

void ItemProduct_Numbers_KW2::Init() {
  SetDefaultPoint();
  defaultScale = transform->LocalScale().y;
  _autoScaleTime = 0.1f;
  _autoScaleValue = 1.3f;
}

void ItemProduct_Numbers_KW2::SetPlant(const Ref<Sprite>& sprite, Color color, const std::string& text) {
  SR_Body->sprite = sprite;
  SR_Body->color = _c = color;
  Text->text = objectID = text;
}

void ItemProduct_Numbers_KW2::SetState(int newState) {
  ItemDrag::SetState(newState);
  if (newState == kReady || newState == kTaken || newState == kHidden) {
    SR_Body->order = kAtRest;
    Text->order = kAtRest;
  }
}

void ItemProduct_Numbers_KW2::Grow() {
  SetActive(true);
  ManagerSounds::PlayEffect("fx_pop1");
  SetPosition(Vec3(_defaultPosition));
  transform->SetLocalScale(0);
  Tween::Scale(this, defaultScale, 0.1f).OnComplete(this, [this] { SetState(kReady); });
}

void ItemProduct_Numbers_KW2::Hide() {
  Tween::Scale(this, 0.0f, 0.2f).OnComplete(this, [this] { SetActive(false); });
}

void ItemProduct_Numbers_KW2::TouchDown() {
  ManagerSounds::PlayBackground("fx_sparklesdrag");
  SR_Body->order = Text->order = kHeld;
  Tween::KillTarget(transform);
  Tween::Scale(this, defaultScale * _autoScaleValue, _autoScaleTime);
}

void ItemProduct_Numbers_KW2::CheckConditions() {
  Tween::KillTarget(transform);
  Tween::Scale(this, defaultScale, _autoScaleTime);
  ManagerSounds::StopSound("fx_sparklesdrag");
  JudgeDrop(kGoingHome);
}

void ItemProduct_Numbers_KW2::ShakeAndBack() {
  PlayTryAgainItem();
  GoHome({.shake = 0.2f, .jump = 0.2f});
}

void ItemProduct_Numbers_KW2::ToBack(bool anim) {
  if (anim) {
    PlayTryAgainItem();
    return GoHome({.shake = 0, .pause = 0, .jump = 0.3f, .tinted = false});
  }
  SetState(kHidden);
  Hide();
}

// ---- a place of the sum

void ItemShape_Numbers_KW2::SetData(const Ref<Sprite>& sprite, Color color, const std::string& text) {
  SR_Main->sprite = sprite;
  SR_Main->color = color;
  if (Text) Text->text = text;
  placeID = text;
}

void ItemShape_Numbers_KW2::Show(bool isFirst) {
  TR_Content->SetActive(true);
  ManagerSounds::PlayEffect("fx_take1");
  if (SR_Main) SR_Main->SetEnabled(true);
  TouchingOut(false);
  Tween shown = Tween::Scale(TR_Content, kContentScale, 0.2f).SetEase(Ease::OutBounce);
  if (isFirst) {
    TR_Content->SetLocalScale(0);
  } else {
    shown.SetLoops(2, LoopType::Yoyo);
  }
  shown.OnComplete(this, [this] { canTake = true; });
}

void ItemShape_Numbers_KW2::Hide(bool anim) {
  canTake = false;
  if (anim) {
    Tween::Scale(TR_Content, 0.0f, 0.2f).OnComplete(this, [this] { TR_Content->SetActive(false); });
  } else {
    TR_Content->SetActive(false);
  }
  if (Ref<ItemDrag> card = std::exchange(currentItemProduct, nullptr)) card->ToBack(false);
}

void ItemShape_Numbers_KW2::Touching() {
  if (std::exchange(_touching, true)) return;
  ManagerSounds::PlayEffect("fx_page17");
  transform->SetLocalScale(kPlaceScale);
  Tween::Scale(this, 1.8f, 0.1f);
}

void ItemShape_Numbers_KW2::TouchingOut(bool anim) {
  _touching = false;
  Tween::KillTarget(transform);
  if (anim) {
    Tween::Scale(this, kPlaceScale, 0.1f);
  } else {
    transform->SetLocalScale(kPlaceScale);
  }
}

void ItemShape_Numbers_KW2::Take(const Ref<ItemDrag>& product) {
  if (!std::exchange(canTake, false)) return;
  currentItemProduct = product;
  product->SetState(ItemDrag::kTaken);
  if (SC_ParticleSmoke) {
    SC_ParticleSmoke->Play();
    ManagerSounds::PlayEffect("fx_smoke1");
  }
  SR_Main->SetEnabled(false);
  Tween::Scale(product, transform->LocalScale().x, 0.2f);
  Tween::Jump(product, Position(), {.power = 2, .jumps = 1, .duration = 0.2f}).OnComplete(this, [this] {
    TouchingOut(true);
    Win();
  });
}

void ItemShape_Numbers_KW2::Win() {
  canTake = false;
  CallBack.Raise("Finished", this);
}

}  // namespace lumo::DragPlace
