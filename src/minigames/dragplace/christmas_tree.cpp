#include "minigames/dragplace/christmas_tree.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_ChristmasTree)
REGISTER_TYPE(ItemShape_ChristmasTree)
REGISTER_TYPE(ItemBox_ChristmasTree)
REGISTER_TYPE(ItemSantaCard)
REGISTER_TYPE(MiniGame_ChristmasTree)

static constexpr int kSantaEvery = 3;  // decorations
static constexpr int kOnTree = 12;     // drawing order
static constexpr float kSantaFrom = 22, kSantaFlight = 1.8f;

// ---- the game

void MiniGame_ChristmasTree::OnFirstFrame() {
  ChooseDecorations();
  StartUp(arrayItemProducts, arrayPlaces);
  SC_Box->SetActive(false);
  TR_TreeShadow->SetLocalScale(0);
  _positionTreeDefault = TR_Tree->Position();
  TR_Tree->SetPosition(_positionTreeDefault + Vec3{0, 20});
  StartRoutine(CreateLevel());
}

void MiniGame_ChristmasTree::ChooseDecorations() {
  std::vector<std::pair<std::string, Ref<Sprite>>> chosen(pictures.begin(), pictures.end());
  Shuffle(chosen);
  for (size_t i = 1; i < arrayPlaces.size(); ++i) {
    const auto& [name, picture] = chosen.at(i);
    arrayPlaces[i]->placeID = arrayItemProducts[i]->objectID = name;
    arrayPlaces[i]->SR_Main->sprite = arrayItemProducts[i]->SR_Body->sprite = picture;
  }
}

Routine MiniGame_ChristmasTree::CreateLevel() {
  co_await Pause(0.2f);
  Tween::MoveY(TR_Tree, _positionTreeDefault.y, 0.5f).SetEase(Ease::OutBounce).OnComplete(this, [this] {
    TreeLanded();
  });
  co_await Pause(0.4f);
  ManagerSounds::PlayEffect("fx_tx_lets_start");
  co_await Pause(1.5f);
  SC_ItemSantaCard->MoveIn(true);
  co_await ShowSilhouettes();
  co_await Pause(1);
  ManagerSounds::PlayEffect("fx_tx_decorate_the_tree");
  StartFeeder(0);
}

void MiniGame_ChristmasTree::TreeLanded() {
  ManagerSounds::PlayEffect("fx_drop2");
  Tween::Scale(TR_TreeShadow, 1.0f, 0.2f).SetEase(Ease::OutBounce);
  PopUp(SC_Box, 0.2f);
}

void MiniGame_ChristmasTree::Deliver(const Ref<FeederPiece>& piece, Vec3 slot) {
  ManagerSounds::PlayEffect("fx_successhigh2");
  piece->JumpToShelf(SC_Box->Position(), slot);
  SC_Box->Push();
  if (++_correctCount % kSantaEvery == 0) SC_ItemSantaCard->MoveIn(false);
}

void MiniGame_ChristmasTree::Filled(bool isLast) {
  if (!isLast) return;
  Tween::MoveX(TR_Rack, 20, 0.5f).SetEase(Ease::InBack);
  After(0.2f, [this] { SC_ItemSantaCard->ComeToTheParty(); });
  After(0.8f, [this] {
    for (auto& decoration : TR_Tree->GetAllInChildren<ItemProduct_ChristmasTree>()) decoration->WinAnim();
    Win();
  });
}

void MiniGame_ChristmasTree::Bounce(Sequence& steps) {
  steps.Append(Tween::Jump(TR_Tree, _positionTreeDefault, {.power = 1.4f, .duration = 0.4f}));
}

// ---- a decoration

void ItemProduct_ChristmasTree::StopIdling() {
  Tween::KillTarget(SR_Body->transform);
  SR_Body->transform->SetLocalPosition(Vec3{});
}

void ItemProduct_ChristmasTree::AnimConent() {
  StopIdling();
  Tween::MoveLocalY(SR_Body, 0.22f, 0.2f).SetLoops(-1, LoopType::Yoyo);
}

void ItemProduct_ChristmasTree::WinAnim() {
  Tween::Color(SR_Body, Color{1.2f, 1.2f, 1.2f, 1}, 0.2f).SetLoops(6, LoopType::Yoyo);
  Tween::RotateLocal(this, {0, 0, -10}, 0.3f).OnComplete(this, [this] {
    Tween::RotateLocal(this, {0, 0, 10}, 0.3f).SetLoops(-1, LoopType::Yoyo);
  });
}

// ---- a silhouette

void ItemShape_ChristmasTree::Take(const Ref<ItemDrag>& product) {
  if (!Accept(product)) return;
  SR_Main->SetActive(false);
  Tween::Jump(product, Position(), {.power = 2, .duration = 0.2f}).OnComplete(this, [this, product] {
    product->transform->SetParent(transform, false);  // it hangs right even when the tree is in mid-hop
    product->transform->SetLocalPosition(Vec3{});
    product->Get<ItemProduct_ChristmasTree>()->AnimConent();
    product->SetSortingOrder(kOnTree);
    ManagerSounds::PlayEffect("fx_successhigh1");
    LightUp();
    Win();
  });
}

void ItemShape_ChristmasTree::LightUp() {
  PopUp(SR_Light, 0.3f);
  Tween::Fade(SR_Light, 0.55f, Random::Range(0.7f, 1.1f)).SetLoops(-1, LoopType::Yoyo);
}

// ---- the gift box, and Santa

void ItemBox_ChristmasTree::Push() {
  Tween::JumpLocal(TR_Box, {}, {.power = 1, .duration = 0.2f});
  PS_Sparks->Play();
}

void ItemSantaCard::MoveIn(bool always) {
  const auto direction = static_cast<float>(Utils::RandomDirection());
  FlyIn(direction, always || Utils::GetRandomBoolean());
  Tween::MoveX(this, kSantaFrom * direction, kSantaFlight).OnComplete(this, [this] { SetActive(false); });
  ManagerTime::Delay(0.8f, {this, [this] { animator->SetTrigger("Wave1"); }});
}

// On a tablet he is smaller: else the tree would hide his first reindeer.
void ItemSantaCard::ComeToTheParty() {
  constexpr float waving = 10, length = 9.6f, besideTheTree = 3.4f;
  const float edge = Utils::ScreenBorders2D().x, size = std::min(1.0f, (edge - besideTheTree) / length);
  FlyIn(-1, true);
  transform->SetLocalScale(transform->LocalScale() * size);
  animator->PlayFor("wave", waving);
  Vec3 place = TR_AtTheParty->Position();
  place.x = std::min(place.x, edge - size * length / 2);
  Tween::Move(this, place, 0.9f).SetEase(Ease::OutQuad);
}

void ItemSantaCard::FlyIn(float direction, bool laughs) {
  Tween::KillTarget(this);
  SetActive(true);
  transform->SetLocalScale(Vec3{direction, 1, 1});
  SetPosition(Vec3{-kSantaFrom * direction, Position().y});
  ManagerSounds::PlayEffect("fx_spaceship", 0, 0.1f);
  ManagerSounds::PlayEffect("fx_roll", 0, 0.1f);
  if (laughs) ManagerSounds::PlayEffect("fx_voice_hohoho", 0, 0.4f);
}

}  // namespace lumo::DragPlace
