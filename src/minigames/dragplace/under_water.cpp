#include "minigames/dragplace/under_water.h"

#include "toolkit/effects/any_of.h"
#include "toolkit/effects/dancing.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_UnderWater)
REGISTER_TYPE(ItemShape_UnderWater)
REGISTER_TYPE(MiniGame_UnderWater)

static constexpr Vec3 kAboveTheSea{0, 8};
static constexpr float kFarAway = 29, kPatrolReach = 10;
static constexpr int kSwimming = 5;  // drawing order: behind the silhouettes of the next level

static void PlayOneOfThree(const std::string& sound) { ManagerSounds::PlayEffect(AnyOf(sound, 3)); }

// ---- the game

void MiniGame_UnderWater::OnFirstFrame() {
  DataLevelFish all;
  for (auto& level : arrayDataLevelFish) {
    std::ranges::copy(level.arrayProducts, std::back_inserter(all.arrayProducts));
    std::ranges::copy(level.arrayShapes, std::back_inserter(all.arrayShapes));
  }
  _hintOrder = HintOrder::LastProduct;
  StartUp(all.arrayProducts, all.arrayShapes);
  Tween::ScaleY(TR_Sky, 0.7f, 2).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  StartRoutine(Introduce());
}

Routine MiniGame_UnderWater::Introduce() {
  co_await Seconds(0.2f);
  co_await ShowTitle(1.8f);
  co_await CreateLevel();
  co_await Pause(0.7f);
  SC_ProgressIndicator->SetTotalCount(static_cast<int>(arrayDataLevelFish.size()), true);
  ManagerSounds::PlayEffect("fx_tx_help_sea_creatures");
}

Routine MiniGame_UnderWater::CreateLevel() {
  const DataLevelFish& level = arrayDataLevelFish[_levelIndex];
  co_await Pause(1);
  for (auto& shape : level.arrayShapes) {
    shape->Show(true);
    co_await Pause(0.23f);
  }
  co_await Pause(1);
  for (auto& creature : level.arrayProducts) {
    creature->DiveIn();
    co_await Pause(0.07f);
  }
}

void MiniGame_UnderWater::PlaceFinished(const Ref<ItemPlaceBase>&) {
  if (++_itemCount < arrayDataLevelFish[_levelIndex].arrayProducts.size()) return;
  _itemCount = 0;
  if (++_levelIndex < arrayDataLevelFish.size()) return After(0.8f, [this] { NextLevel(); });
  SC_ProgressIndicator->AddPoint();
  After(0.8f, [this] { Win(); });
  StartRoutine(ComeBack());
}

// All whom the child has helped come back and swim in a ring around the submarine.
Routine MiniGame_UnderWater::ComeBack() {
  std::vector<Ref<ItemProduct_UnderWater>> ring;
  for (auto& level : arrayDataLevelFish) std::ranges::copy(level.arrayProducts, std::back_inserter(ring));
  const auto submarine = std::ranges::find(ring, "submarine", [](auto& each) { return each->objectID; });
  if (submarine != ring.end()) {
    (*submarine)->WaitAt({0, -1});
    ring.erase(submarine);
  }
  for (size_t i = 0; i < ring.size(); ++i) {
    co_await Seconds(0.07f);
    ring[i]->SwimRound(360 * static_cast<float>(i) / static_cast<float>(ring.size()));
  }
}

void MiniGame_UnderWater::NextLevel() {
  PraiseRound();
  ManagerSounds::PlayEffect("fx_successhigh4");
  SC_ParticleDone->Play();
  childHelper->Kill();  // from now on it comes only to a thing that is tapped
  StartRoutine(CreateLevel());
}

// ---- a creature

ItemProduct_UnderWater::ItemProduct_UnderWater() {
  _manner.restOrder = 40;
  _manner.heldOrder = 41;
  _manner.flashesRed = false;
}

void ItemProduct_UnderWater::DiveIn() {
  PlayOneOfThree("fx_swoosh");
  SetActive(true);
  SetPosition(kAboveTheSea);
  Tween::Jump(this, Vec3(_defaultPosition), {.power = 4, .duration = 0.5f}).OnComplete(this, [this] {
    PlayOneOfThree("fx_impact");
    ArrivedHome();
  });
}

void ItemProduct_UnderWater::ActivateSwim() {
  AN_Product->SetTrigger("Play");
  colliderProduct->SetEnabled(false);
  SetSortingOrder(kSwimming);
  _swimOff = ManagerTime::Delay(0.5f, {this, [this] {
                                         if (objectID == "submarine") return Patrol(-kPatrolReach, 3);
                                         float x = kFarAway * static_cast<float>(moveDidrection);
                                         SwimTo(x, kSwimTime, {this, [this] { SetActive(false); }});
                                       }});
}

void ItemProduct_UnderWater::WaitAt(Vec2 place) {
  constexpr float soon = 1.5f;
  Tween::KillTarget(transform);
  SR_Body->flipX = place.x > Position().x;
  Tween::Move(this, place, soon).SetEase(Ease::OutSine);
}

void ItemProduct_UnderWater::SwimRound(float degrees) {
  constexpr float margin = 2.2f, widest = 10;
  _swimOff.Stop();
  Tween::KillTarget(transform);
  SetActive(true);
  AN_Product->SetTrigger("Play");
  const float width = std::min(Utils::ScreenBorders2D().x - margin, widest);
  JoinRing(transform, SR_Body, degrees, {.middle = {0, -1}, .reach = {width, 4.3f}});
}

void ItemProduct_UnderWater::Patrol(float x, float seconds) {
  SwimTo(x, seconds, {this, [this, x] { Patrol(-x, kSwimTime); }});
}

void ItemProduct_UnderWater::SwimTo(float x, float seconds, Callback<> arrived) {
  SR_Body->flipX = x > Position().x;
  Tween::MoveX(this, x, seconds).OnComplete(std::move(arrived));
}

// ---- a silhouette

void ItemShape_UnderWater::Show(bool) {
  SetActive(true);
  SC_Smoke->Play();
  PlayOneOfThree("fx_splash");
  PopUp(TR_Content, 0.2f, Ease::OutBounce).OnComplete(this, [this] {
    state = kOpen;
    Tween::MoveLocalY(SR_Main, 0.2f, 0.6f).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
  });
}

void ItemShape_UnderWater::Touching() {
  if (std::exchange(_touching, true)) return;
  ManagerSounds::PlayEffect("fx_page17");
  Glow({1, 235 / 255.0f, 4 / 255.0f, 1}, 1.1f);
}

void ItemShape_UnderWater::TouchingOut(bool) {
  if (std::exchange(_touching, false)) Glow(Color::White, 1);
}

void ItemShape_UnderWater::Glow(Color color, float scale) {
  Tween::Color(SR_Main, color.WithAlpha(SR_Main->color.a), 0.1f);
  Tween::Scale(SR_Main, scale, 0.1f);
}

void ItemShape_UnderWater::Take(const Ref<ItemDrag>& product) {
  if (state != kOpen) return;
  state = kTaken;
  product->SetState(ItemDrag::kTaken);
  Tween::KillTarget(SR_Main->transform);
  SR_Main->SetEnabled(false);
  colliderBox->SetEnabled(false);
  SC_ParticleBubbles->Play();
  ManagerSounds::PlayEffect("fx_successhigh7_aqua");
  auto creature = product->Get<ItemProduct_UnderWater>();
  ManagerTime::Delay(0.3f, {this, [creature] { ManagerSounds::PlayEffect(creature->soundEffect); }});
  Tween::Jump(creature, Position(), {.power = 2, .duration = 0.4f}).OnComplete(this, [this, creature] {
    creature->ActivateSwim();
    CallBack.Raise(Told::kFinished, this);
  });
}

}  // namespace lumo::DragPlace
