#include "minigames/care/bear_family/bear_family.h"

#include "framework/ui/audio/speech.h"

namespace lumo::Care {

REGISTER_TYPE(Minigame_BearFamily)

void Minigame_BearFamily::Init() {
  MiniGameBase::Init();
  table->Init();
  SC_ProgressIndicator->SetActive(false);
  InitHelperHandCallback();
  for (auto& item : GetAllInChildren<ItemDragable_BearFamily>(true)) {
    item->objectID = item->transform->Parent()->Get<ItemPlaceBase>()->placeID;
    item->Init();
    _items[item->kind].push_back(item);
  }
  for (auto& place : GetAllInChildren<ItemPlaceBase>(true)) place->CallBack.Add(this, &Minigame_BearFamily::Reported);
  std::vector<std::string> sitSounds = {"fx_rubber6", "fx_rubber4", "fx_rubber5"};
  for (auto& bear : arrayBears) bear->sitSound = Utils::GetRandomElementAndRemove(sitSounds);
}

void Minigame_BearFamily::OnFirstFrame() {
  Init();
  PlayMusic("back_forest2");
  StartRoutine(RunTheDay());
}

Routine Minigame_BearFamily::RunTheDay() {
  co_await Welcome();
  co_await WashHands();
  co_await SitDown();
  co_await Dine();
  co_await ChangeRoom();
  co_await GoToBed();
}

Routine Minigame_BearFamily::Welcome() {
  SC_TextTitle->Announce("fx_tx_title_bear_family");
  co_await Pause(1.5f);
  SC_TextTitle->Burst();
  co_await Pause(1);
  co_await SpawnPlaces({arrayBears.begin(), arrayBears.end()}, bearSpawnBoundsX, _spawnMiddleOnZeroX, 2);
  co_await Pause(1.5f);
  ManagerSounds::PlayEffect("fx_tx_welcome_to_bearhouse");
  co_await Pause(2.5f);
  SC_ProgressIndicator->SetTotalCount(_indicatorCount, _useAnimation);
}

Routine Minigame_BearFamily::WashHands() {
  StartRoutine(SpawnDragables(Kind::Water));
  co_await AllReport(ItemBear_BearFamily::kHasWater);
  co_await Seconds(0.5f);
  Cheer();
  PlayGoodJob();
  co_await Seconds(2.1f);
  ManagerSounds::PlayEffect("fx_tx_we_need_soap");
  co_await Seconds(1.2f);
  StartRoutine(SpawnDragables(Kind::Soap));
  co_await AllReport(ItemBear_BearFamily::kHasSoap);
  co_await Pause(2.5f);
  for (auto& bear : arrayBears) bear->EndWashingAnimation();
  for (auto& soap : _items[Kind::Soap]) soap->StopFinalParticles();
  ManagerSounds::StopSound("fx_bubbling");
  co_await Seconds(0.1f);
  PutAwayBuckets();
  co_await Seconds(0.1f);
  SC_BubblesBigParticles->Play();
  PlayGoodJob();
  std::vector<std::string> jumps = {"fx_rubber3", "fx_rubber4", "fx_rubber6"};
  for (auto& bear : arrayBears) bear->JumpAfterHandWash(Utils::GetRandomElementAndRemove(jumps));
  ManagerSounds::PlayEffect("fx_cartoonsuccess2");
  co_await Pause(2.3f);
}

void Minigame_BearFamily::PutAwayBuckets() {
  for (auto& soap : _items[Kind::Soap]) soap->SetActive(false);
  for (auto& bucket : _items[Kind::Water]) {
    CopyAt(_dissapearSmokeParticles, bucket->Position(), transform)->Play();
    bucket->SetActive(false);
  }
  ManagerSounds::PlayEffect("fx_smoke1");
}

Routine Minigame_BearFamily::SitDown() {
  StartRoutine(SpawnDragables(Kind::Chair));
  co_await AllReport(ItemBear_BearFamily::kSits);
  Cheer();
  co_await Seconds(0.8f);
  PlayGoodJob();
  co_await Pause(1.2f);
  co_await table->MoveTable();
  co_await Pause(1);
  ManagerSounds::PlayEffect("fx_tx_lets_eat");
  co_await Seconds(1.6f);
  RandomElement(arrayBears)->PlayIAmSoHungry(2.5f);
  co_await Seconds(3);
}

Routine Minigame_BearFamily::Dine() {
  for (auto& bear : arrayBears) bear->DemandFoodAnimation();
  StartRoutine(SpawnDragables(Kind::Soup));
  co_await AllReport(ItemBear_BearFamily::kHasSoup);
  co_await Eat();
  co_await EndDinning();
}

Routine Minigame_BearFamily::EndDinning() {
  table->GoFromScene();
  for (auto& bear : arrayBears) bear->EatHappyAnimation();
  for (auto& soup : _items[Kind::Soup]) Tween::Scale(soup, 0.0f, 0.15f);
  co_await Seconds(0.5f);
  RandomElement(arrayBears)->PlayYummySfx();
  co_await Pause(2.5f);
  Cheer();
  PlayGoodJob();
  co_await Seconds(3.5f);
  co_await _clock->RingTheClock();
  co_await Seconds(1);
  ManagerSounds::PlayEffect("fx_tx_time_to_sleep");
  for (auto& bear : arrayBears) bear->body->Play("wake");  // a yawn
  co_await Seconds(1.5f);
}

Routine Minigame_BearFamily::Eat() {
  static const std::vector<std::string> bites = {"fx_bite", "fx_bite2", "fx_bite3"};
  constexpr int biteCount = 8;
  co_await Pause(0.85f);
  for (auto& bear : arrayBears) bear->EatAnimation();
  for (auto& soup : _items[Kind::Soup]) soup->BeEaten(5);
  co_await Seconds(1);
  for (int i = 0; i < biteCount; ++i) {
    ManagerSounds::PlayEffect(RandomElement(bites));
    co_await Seconds(0.5f);
  }
  std::string munching = RandomElement(bites);
  ManagerSounds::PlayBackground(munching);
  co_await Pause(1.15f);
  ManagerSounds::StopSound(munching);
}

Routine Minigame_BearFamily::ChangeRoom() {
  _fadingObj->SetActive(true);
  Tween::Fade(_fadingObj, 1, 1);
  co_await Seconds(0.4f);
  ManagerSounds::PlayBackground("fx_nightambient", 2, 0, 0.35f);
  co_await Seconds(0.75f);
  for (auto& bear : arrayBears) bear->SetActive(false);
  dinningRoom->SetActive(false);
  bedRoom->SetActive(true);
  Tween::Fade(_fadingObj, 0, 1).OnComplete(this, [this] { _fadingObj->SetActive(false); });
  co_await Seconds(1.35f);
  co_await SpawnPlaces({arrayBeds.begin(), arrayBeds.end()}, bedSpawnBoundsX, false, 1);
  co_await Seconds(0.5f);
}

Routine Minigame_BearFamily::GoToBed() {
  StartRoutine(SpawnDragables(Kind::Pillow));
  co_await AllReport(ItemBed_BearFamily::kHasPillow);
  co_await Until([this] { return _reports[ItemBed_BearFamily::kSleeps] == arrayBeds.size(); });
  Cheer();
  co_await Seconds(0.3f);
  PlayGoodJob();
  co_await Seconds(1.2f);
  _fadingObj->layer = "Environment";  // the room grows dark; the moon still shines on the beds
  _fadingObj->SetActive(true);
  Tween::Color(_fadingObj, Color::Black.WithAlpha(120 / 255.0f), 1);
  co_await Seconds(0.3f);
  SC_ConfettiExplosion->Play();
  End(SC_ProgressIndicator);
  co_await Seconds(0.75f);
  ManagerSounds::StopSound("fx_children_chear2", 0.4f);  // the module's cheer would wake them
  co_await Seconds(0.2f);
  ManagerSounds::PlayEffect("fx_tx_bears_are_sleeping");
  for (auto& bed : arrayBeds) {
    bed->ShowDream();
    co_await Seconds(0.3f);
  }
}

// In any order, from edge to edge of the band, with equal gaps.
Routine Minigame_BearFamily::SpawnPlaces(std::vector<Ref<ItemPlace_BearFamily>> places, Vec2 band, bool middleOnZero,
                                         float delay) {
  Shuffle(places);
  _spawnedPlaces = places;
  float gaps = band.y - band.x, edge = band.x;
  for (auto& place : places) gaps -= 2 * place->halfWidth;
  if (middleOnZero) edge = -places.at(1)->halfWidth - gaps / 2 - 2 * places[0]->halfWidth;
  for (auto& place : places) {
    place->Spawn(edge + place->halfWidth);
    edge += 2 * place->halfWidth + gaps / static_cast<float>(places.size() - 1);
    co_await Pause(delay);
  }
}

Routine Minigame_BearFamily::SpawnDragables(Kind kind) {
  constexpr float spacing = 5;
  Shuffle(_items[kind]);
  _spawnedDragablesForHelper = _items[kind];
  for (auto& bear : arrayBears) bear->SetStateToOne();
  Vec2 spot{_spawnedPlaces.at(1)->Position().x - spacing, tempParentForDragables->Position().y};
  for (auto& item : _items[kind]) {
    item->Spawn(spot, tempParentForDragables);
    spot.x += spacing;
    co_await Pause(0.7f);
  }
  if (kind != Kind::Water) co_return;
  co_await Seconds(0.5f);
  const bool isWanted = std::ranges::any_of(_items[kind], [](auto& item) { return item->state == ItemDrag::kReady; });
  if (isWanted) ManagerSounds::PlayEffect("fx_tx_lets_wash_hands");  // a quick child has given all three
}

// A stage is over, and earns its star, when all three have their item.
Routine Minigame_BearFamily::AllReport(std::string message) {
  co_await Until([&] { return _reports[message] == _spawnedPlaces.size(); });
  SC_ProgressIndicator->AddPoint();
  Speech::ForgetQuestion();  // the hand doesn't repeat it at the next stage
}

void Minigame_BearFamily::Reported(std::string message, Ref<ItemPlaceBase>) {
  ++_reports[message];
  if (message == ItemBear_BearFamily::kHasSoap) ManagerSounds::PlayBackground("fx_bubbling");
  if (message != ItemBear_BearFamily::kHasSoup) return;
  auto hungry = std::ranges::find_if(arrayBears, [](auto& bear) { return !bear->IsFed; });
  if (hungry != arrayBears.end()) (*hungry)->isKnockingOnTable = true;
}

void Minigame_BearFamily::Cheer() {
  SC_ConfettiExplosion->Play();
  ManagerSounds::PlayEffect("fx_correct2");
}

void Minigame_BearFamily::OnHelperNeeded(const Ref<ItemDrag>& tapped) {
  Ref<ItemDrag> item = tapped;
  for (auto& other : _spawnedDragablesForHelper)
    if (!item && other->state == ItemDrag::kReady) item = other;
  for (auto& place : _spawnedPlaces)
    if (item && place->placeID == item->objectID && place->state == CarePlace::kOpen)
      return childHelper->Activate(item->Position(), Vec3(place->HelpPoint()));
}

}  // namespace lumo::Care
