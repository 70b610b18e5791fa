#include "minigames/dragplace/feed_everyone.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemAnimal_FeedEveryone)
REGISTER_TYPE(ItemProduct_FeedEveryone)
REGISTER_TYPE(ItemGroup_FeedEveryone)
REGISTER_TYPE(MiniGame_FeedEveryone)

static constexpr int kMostAnimals = 3;

// ---- the game

void MiniGame_FeedEveryone::OnFirstFrame() {
  StartUp(GetAllInChildren<ItemProduct_FeedEveryone>(true), arrayGroups);
  Shuffle(arrayGroups);
  StartRoutine(Open());
}

Routine MiniGame_FeedEveryone::Open() {
  co_await Seconds(0.1f);
  co_await ShowTitle(1.7f);
  SC_ProgressIndicator->SetTotalCount(static_cast<int>(arrayGroups.size()), true);
  co_await Pause(0.4f);
  arrayGroups[0]->Enter(kMostAnimals);
}

void MiniGame_FeedEveryone::PlaceFinished(const Ref<ItemPlaceBase>&) {
  After(0.28f, [this] { SC_ProgressIndicator->AddPoint(); });
  if (_levelIndex + 1 < arrayGroups.size()) {
    StartRoutine(DelayTryNext());
    return;
  }
  arrayGroups.back()->HideProducts();
  After(0.9f, [this] { Win(); });
  StartRoutine(WelcomeFriends());
}

Routine MiniGame_FeedEveryone::WelcomeFriends() {
  co_await Seconds(0.9f);
  for (size_t i = 0; i < arraySeats.size(); ++i) {
    arrayGroups.at(i)->SendOne(arraySeats[i]);
    co_await Seconds(0.15f);
  }
}

Routine MiniGame_FeedEveryone::DelayTryNext() {
  co_await Pause(1.2f);
  SC_ParticleDone->Play();
  ManagerSounds::PlayEffect("fx_successhigh2");
  StartRoutine(arrayGroups[_levelIndex]->Leave());
  co_await Pause(1.2f);
  arrayGroups[++_levelIndex]->Enter(Random::Range(1, kMostAnimals + 1));
}

// Whichever plate was tapped, the hand shows the right one.
void MiniGame_FeedEveryone::ShowHint() {
  if (_itemDragForHelp && !PlaceOf(_itemDragForHelp)) _itemDragForHelp = nullptr;
  RoundGame::ShowHint();
}

// ---- a group

void ItemGroup_FeedEveryone::Enter(int count) {
  SetActive(true);
  placeID = std::to_string(count);
  if (count > 1) _arrayItemAnimalsFinal = {arrayItemAnimals[0], arrayItemAnimals[2]};
  if (count != 2) _arrayItemAnimalsFinal.push_back(arrayItemAnimals[1]);
  StartRoutine(DelayShow());
}

Routine ItemGroup_FeedEveryone::DelayShow() {
  for (auto& one : _arrayItemAnimalsFinal) {
    one->Show(animal);
    ManagerSounds::PlayEffect("fx_smoke1");
    co_await Seconds(0.2f);
  }
  co_await Seconds(0.1f);
  ManagerSounds::PlayEffect(soundAnimalName);
  co_await Seconds(0.4f);
  Call();
  if (_isFirst) {
    co_await Seconds(0.79f);
    MiniGameBase::SayOnce("fx_tx_feed_everyone");
    co_await Seconds(0.8f);
    _isFirst = false;
  }
  co_await Seconds(1.1f);

  std::vector<Vec2> homes;
  for (auto& plate : arrayItemProducts) homes.push_back(plate->DefaultPosition());
  MiniGameBase::Shuffle(homes);
  for (size_t i = 0; i < homes.size(); ++i) {
    co_await arrayItemProducts[i]->DropIn(homes[i], food);
    ManagerSounds::PlayEffect("fx_tx_" + arrayItemProducts[i]->objectID);
    co_await Pause(0.5f);
  }
}

void ItemGroup_FeedEveryone::Touching() {
  if (std::exchange(_touching, true)) return;
  for (auto& one : _arrayItemAnimalsFinal) one->Swell(1.2f);
}

void ItemGroup_FeedEveryone::TouchingOut(bool) {
  if (!std::exchange(_touching, false)) return;
  for (auto& one : _arrayItemAnimalsFinal) one->Swell(1);
}

void ItemGroup_FeedEveryone::Take(const Ref<ItemDrag>& product) {
  StopRoutines();
  colliderBox->SetEnabled(false);
  product->SetState(ItemDrag::kTaken);
  const auto& pieces = product->Get<ItemProduct_FeedEveryone>()->arrayItems;
  for (size_t i = 0; i < pieces.size(); ++i) _arrayItemAnimalsFinal[i]->TakeFood(pieces[i]);
  // The empty plate would hang in the air in front of them, and fly across their faces.
  product->SetSortingOrder(-1);
  Tween::Move(product, Vec3(product->DefaultPosition()), 0.3f).SetDelay(0.2f);
  ManagerSounds::PlayEffect("fx_tx_" + placeID);
  ManagerSounds::PlayEffect("fx_successhigh2");
  StartRoutine(Eat());
}

Routine ItemGroup_FeedEveryone::Eat() {
  co_await Seconds(0.7f);
  Call();
  CallBack.Raise(Told::kFinished, this);
}

void ItemGroup_FeedEveryone::Call() {
  ManagerSounds::PlayEffect(soundAnimalVoice);
  for (auto& one : _arrayItemAnimalsFinal) one->AN_Animal->Play("call");
}

void ItemGroup_FeedEveryone::HideProducts() {
  for (auto& plate : arrayItemProducts) Tween::Scale(plate, 0.0f, 0.2f);
  ManagerTime::Delay(0.2f, {this, [this] {
                              for (auto& plate : arrayItemProducts) plate->ToBack(false);
                            }});
}

Routine ItemGroup_FeedEveryone::Leave() {
  ManagerSounds::PlayEffect("fx_piu1");
  for (auto& one : _arrayItemAnimalsFinal) one->JumpOut();
  HideProducts();
  co_await Seconds(0.4f);
  ManagerSounds::PlayEffect("fx_drop2");
  co_await Seconds(0.4f);
  SetActive(false);
}

void ItemGroup_FeedEveryone::SendOne(const Ref<Transform>& seat) {
  SetActive(true);
  for (auto& one : arrayItemAnimals) one->SetActive(false);
  arrayItemAnimals[1]->SitDown(animal, *seat);
}

// ---- an animal

void ItemAnimal_FeedEveryone::Show(const std::string& kind) {
  SetActive(true);
  AN_Animal->SetSkin(kind);
  Particle_Smoke->Play();
  ManagerSounds::PlayEffect("fx_page14");
  PopUp(AN_Animal, 0.2f).OnComplete(this, [this] { AN_Animal->Play("happy"); });
}

void ItemAnimal_FeedEveryone::SitDown(const std::string& kind, const Transform& seat) {
  SetPosition(seat.Position());
  transform->SetLocalScale(seat.LocalScale());
  Show(kind);
}

void ItemAnimal_FeedEveryone::Swell(float scale) {
  Tween::KillTarget(AN_Animal->transform);
  Tween::Scale(AN_Animal, scale, 0.1f);
}

void ItemAnimal_FeedEveryone::TakeFood(const Ref<SpriteRenderer>& piece) {
  SR_Food->sprite = piece->sprite;
  piece->transform->SetParent(transform);
  Tween::Scale(piece, SR_Food->transform->LocalScale(), 0.14f);
  Tween::Move(piece, SR_Food->Position(), 0.14f).OnComplete(this, [this, piece] {
    piece->SetActive(false);
    SR_Food->SetActive(true);
    EatUp(SR_Food->transform);
    PS_Stars->Play();
    AN_Animal->Play("eat");
  });
}

void ItemAnimal_FeedEveryone::JumpOut() {
  Tween::Jump(this, {9.0f * jumpSide, -16, 0}, {.power = 6, .duration = 0.5f});
  Tween::Scale(this, 1.1f, 0.3f);
}

// ---- a plate

void ItemProduct_FeedEveryone::Init() {
  Product::Init();
  objectID = std::to_string(arrayItems.size());
  SetActive(false);
}

Tween ItemProduct_FeedEveryone::DropIn(Vec2 point, const Ref<Sprite>& food) {
  for (auto& piece : arrayItems) piece->sprite = food;
  SetDefaultPosition(point);
  SetPosition(Vec3{point.x, point.y + 7});
  PopUp(this, 0.15f);
  ManagerSounds::PlayEffect("fx_page16");
  return Tween::MoveY(this, point.y, 0.3f).SetEase(Ease::OutBounce).OnComplete(this, [this] { ArrivedHome(); });
}

void ItemProduct_FeedEveryone::StartIdling() { Wobble(transform, 4); }

}  // namespace lumo::DragPlace
