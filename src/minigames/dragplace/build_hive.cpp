#include "minigames/dragplace/build_hive.h"

#include "toolkit/effects/any_of.h"
#include "toolkit/effects/dancing.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_BuildHive)
REGISTER_TYPE(ItemShape_BuildHive)
REGISTER_TYPE(ItemBee_BuildHive)
REGISTER_TYPE(MiniGame_BuildHive)

static constexpr int kHoneyIsToldAt = 5;  // pieces
static constexpr Vec3 kPerch{-8.48f, 0, 0};

// ---- the game

void MiniGame_BuildHive::OnFirstFrame() {
  StartUp(arrayItemProducts, arrayPlaces);
  DealColors();
  StartRoutine(Introduce());
}

void MiniGame_BuildHive::DealColors() {
  std::vector<Color> arrayColors;
  for (auto& piece : arrayItemProducts) arrayColors.push_back(piece->SR_Body->color);
  for (auto& piece : arrayItemProducts)
    piece->Get<ItemProduct_BuildHive>()->SetColor(Utils::GetRandomElementAndRemove(arrayColors));
}

Routine MiniGame_BuildHive::Introduce() {
  SC_ItemBee->Bob();
  ManagerSounds::PlayBackground("fx_beehive");
  co_await ShowTitle();
  SC_ItemBee->Rise();
  co_await Pause(1.2f);
  Tween::Rotate(TR_Tree, {}, 0.5f);
  ManagerSounds::PlayEffect("fx_swoosh3");
  co_await Pause(0.24f);
  ManagerSounds::PlayEffect("fx_cartoonjump1");
  SC_ItemBee->FlyToPerch();
  co_await Pause(0.1f);
  ManagerSounds::PlayEffect("fx_bee2");
  co_await Pause(1);
  ManagerSounds::PlayEffect("fx_tx_hive_this_is_bees_home");
  co_await Pause(1.5f);
  co_await CreateLevel();
}

Routine MiniGame_BuildHive::CreateLevel() {
  co_await Pause(1);
  co_await ShowSilhouettes();
  co_await Pause(0.8f);
  ManagerSounds::PlayEffect("fx_drag1");
  Tween::MoveLocalX(TR_WoodBack, 0, 0.2f);
  co_await Pause(1);
  StartFeeder(0);
  co_await Seconds(0.5f);
  ManagerSounds::PlayEffect("fx_tx_match_the_pieces");
}

void MiniGame_BuildHive::Deliver(const Ref<FeederPiece>& piece, Vec3 slot) {
  piece->transform->SetParent(TR_WoodBack);
  ManagerSounds::PlayEffect("fx_swoosh3");
  piece->JumpToShelf(piece->Position(), slot);
  After(0.5f, [] { ManagerSounds::PlayEffect("fx_drop3"); });
}

void MiniGame_BuildHive::Filled(bool isLast) {
  SC_ItemBee->Spin();
  DripHoney();
  if (_levelIndex == kHoneyIsToldAt) After(1.5f, [] { ManagerSounds::PlayEffect("fx_tx_hive_hive_gives_us_honey"); });
  if (!isLast) return;
  constexpr float offScreen = 13;
  ManagerSounds::PlayEffect("fx_drag1");
  Tween::MoveLocalX(TR_WoodBack, offScreen, 0.4f);
  After(0.8f, [this] {
    ManagerSounds::StopSound("fx_beehive");
    PopUp(honeyLover);
    honeyLover->Loop("eat");
    Win();
    LetBeesOut();
  });
}

// They dance where the shelf was.
void MiniGame_BuildHive::LetBeesOut() {
  constexpr float besideHive = 3.7f, margin = 1, height = 3.4f, size = 1.8f;
  const float width = (Utils::ScreenBorders2D().x - besideHive) / 2;
  const Ring ring{
      .middle = {besideHive + width, 0.8f}, .reach = {width - margin, height}, .lap = 9, .looksRight = true};
  for (size_t i = 0; i < arrayPlaces.size(); ++i) {
    const Ref<SpriteRenderer> bee = arrayPlaces[i]->Get<ItemShape_BuildHive>()->resident;
    bee->transform->SetParent(transform);
    bee->order = 24;
    Tween::Scale(bee, bee->transform->LocalScale() * size, 0.6f);
    JoinRing(bee->transform, bee, 360 * static_cast<float>(i) / static_cast<float>(arrayPlaces.size()), ring);
  }
}

void MiniGame_BuildHive::DripHoney() {
  constexpr float doorOfHive = 1.9f;  // over the jar
  const float full = static_cast<float>(_levelIndex) / static_cast<float>(arrayPlaces.size());
  TR_HoneyDrop->SetActive(true);
  Tween::MoveLocalY(TR_HoneyDrop, 0, 0.4f).SetFrom(doorOfHive).OnComplete(this, [this, full] {
    TR_HoneyDrop->SetActive(false);
    Tween::ScaleY(TR_Honey, full, 0.3f);
    ManagerSounds::PlayEffect("fx_hive_honey");
  });
}

void MiniGame_BuildHive::Bounce(Sequence& steps) {
  for (float height : {0.85f, 1.1f, 1.0f}) steps.Append(Tween::ScaleY(TR_Tree, height, 0.1f));
}

// ---- a hole

void ItemShape_BuildHive::Open() {
  ManagerSounds::PlayEffect("fx_page15");
  canTake = true;
}

void ItemShape_BuildHive::Take(const Ref<ItemDrag>& piece) {
  if (Accept(piece)) StartRoutine(Merge(piece));
}

Routine ItemShape_BuildHive::Merge(Ref<ItemDrag> piece) {
  Tween::KillTarget(piece);
  piece->transform->SetParent(transform->Parent());
  piece->transform->SetAngle(0);  // the hive may be in mid-swing
  ManagerSounds::PlayEffect("fx_fill");
  Tween::Scale(piece, 0.2f, 0.2f);
  co_await Tween::MoveLocal(piece, transform->LocalPosition(), 0.2f);
  co_await Tween::Scale(piece, 1.0f, 0.24f).SetDelay(0.25f);
  ManagerSounds::PlayEffect("fx_page14");
  resident->SetActive(true);
  SR_Main->SetActive(false);
  co_await Tween::Fade(piece->SR_Body, 0, 0.4f).SetDelay(0.5f);
  piece->SetActive(false);
  ManagerSounds::PlayEffect(AnyOf("fx_cartoonwink", 4));
  Win();
}

// ---- the bee

void ItemBee_BuildHive::HoldStill() {
  Tween::KillTarget(TR_Content);
  transform->SetAngle(0);
  TR_Content->SetLocalPosition(Vec3{});
}

void ItemBee_BuildHive::Bob() {
  HoldStill();
  Tween::MoveLocalY(TR_Content, 0.8f, 0.3f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
}

void ItemBee_BuildHive::Rise() {
  HoldStill();
  Tween::MoveY(this, 1, 0.18f).SetEase(Ease::OutSine).OnComplete(this, [this] { Bob(); });
}

void ItemBee_BuildHive::FlyToPerch() {
  HoldStill();
  Tween::MoveY(this, -7.42f, 0.14f).SetEase(Ease::OutSine).OnComplete(this, [this] {
    Tween::Move(this, kPerch, 0.3f).OnComplete(this, [this] { Bob(); });
  });
}

void ItemBee_BuildHive::Spin() {
  Tween::KillTarget(this);
  transform->SetAngle(0);
  Tween::Rotate(this, {0, 0, -360}, 0.8f, TurnMode::Add);
}

}  // namespace lumo::DragPlace
