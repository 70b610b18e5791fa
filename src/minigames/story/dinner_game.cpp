#include "minigames/story/dinner_game.h"

namespace lumo::Story {

REGISTER_TYPE(ItemKid_Dinner)
REGISTER_TYPE(ItemProduct_Dinner)
REGISTER_TYPE(ItemTable_Dinner)
REGISTER_TYPE(MiniGame_Dinner)

static constexpr int kLevels = 5;
static constexpr struct {
  const char *hello, *thanks;
} kVoices[] = {{"fx_txnew_hello1_boy", "fx_tx_thanks1_boy"},
               {"fx_txnew_hello4_boy", "fx_tx_thanks3_boy"},
               {"fx_txnew_hello1_girl", "fx_tx_thanks1_girl"},
               {"fx_txnew_hello5_boy", "fx_tx_thanks4_boy"},
               {"fx_txnew_hello2_boy", "fx_tx_thanks2_boy"}};

// ---- the game

void MiniGame_Dinner::OnFirstFrame() {
  StartUp(arrayProducts, arrayTables);
  for (auto& table : arrayTables)
    table->CallBack.Add(this, [this, table](std::string message, Ref<ItemPlaceBase>) {
      if (message == Told::kDone) _served.push_back(table);
      childHelper->Playing();
    });
  StartRoutine(Intro());
}

Routine MiniGame_Dinner::Intro() {
  co_await Seconds(0.1f);
  co_await ShowTitle(1.8f);
  co_await PlayLevel();
}

Routine MiniGame_Dinner::PlayLevel() {
  _served.clear();
  _finishedTableCount = 0;
  co_await SeatAndServe();
  if (_levelIndex == 0) {
    SC_ProgressIndicator->SetTotalCount(kLevels, true);
    ManagerSounds::PlayEffect("fx_tx_food_for_everyone");
    After(1.7f, [this] {
      if (_served.empty()) ManagerSounds::PlayEffect("fx_tx_dinner_one_for_each");
    });
  }
  co_await EatInTurn();
  co_await DelayFinishTables();
}

Routine MiniGame_Dinner::DelayFinishTables() {
  co_await Pause(1.6f);
  for (auto& table : arrayTables) table->HideKids(true);
  if (_levelIndex == 0) ManagerSounds::PlayEffect("fx_tx_dinner_tap_the_coins");
}

Routine MiniGame_Dinner::SeatAndServe() {
  std::vector<size_t> kids{0, 1, 2, 3, 4}, counts{1, 2, 3};
  Shuffle(counts);
  counts.pop_back();
  for (size_t i = 0; i < counts.size(); ++i) arrayProducts.at(i)->SetData(RandomElement(arrayFoodSprites), counts[i]);
  Shuffle(counts);
  co_await Pause(0.9f);
  for (size_t i = 0; i < counts.size(); ++i) {
    std::vector<size_t> guests;
    while (guests.size() < counts[i]) guests.push_back(Utils::GetRandomElementAndRemove(kids));
    arrayTables.at(i)->Activate(guests);
    co_await Seconds(0.4f);
    for (auto& kid : arrayTables[i]->Kids()) kid->SayHello();
    co_await Seconds(0.8f);
  }
  co_await Pause(0.6f);
  ManagerSounds::PlayEffect("fx_page16");
  for (auto& dish : arrayProducts) dish->Grow();
}

// One table after the other, so that their numbers don't mix.
Routine MiniGame_Dinner::EatInTurn() {
  for (size_t i = 0; i < arrayTables.size(); ++i) {
    bool hasWaited = _served.size() > i;
    while (_served.size() <= i) co_await NextFrame();
    co_await Seconds(hasWaited ? 0.9f : 1.7f);
    co_await _served[i]->currentItemProduct->Get<ItemProduct_Dinner>()->DelayEatFood(_served[i]->Kids());
  }
}

void MiniGame_Dinner::PlaceFinished(const Ref<ItemPlaceBase>&) {
  if (++_finishedTableCount < arrayTables.size()) return;
  After(0.28f, [this] {
    PraiseRound();
    if (++_levelIndex == kLevels) {
      After(0.4f, [this] { InviteAll(); });
      return After(0.7f, [this] { Win(); });
    }
    After(1.5f, [this] { StartRoutine(PlayLevel()); });
  });
}

void MiniGame_Dinner::InviteAll() {
  arrayTables.at(0)->Seat({0, 1, 2});
  arrayTables.at(1)->Seat({3, std::nullopt, 4});  // the dog sits between them
}

void MiniGame_Dinner::ShowHint() {
  childHelper->question = "fx_tx_dinner_tap_the_coins";
  for (auto& table : arrayTables)
    if (table->state == ItemTable_Dinner::kCoinShown) return childHelper->Activate(Vec3(table->HelpPoint()));
  childHelper->question = "fx_tx_dinner_one_for_each";
  RoundGame::ShowHint();
}

// ---- a table

void ItemTable_Dinner::Activate(const std::vector<size_t>& kidIndexes) {
  auto seats = arrayKids;
  for (size_t index : kidIndexes) Utils::GetRandomElementAndRemove(seats)->Activate(index);
  SP_Smoke->Play();
  ManagerSounds::PlayEffect("fx_smoke1");
  state = kHungry;
  placeID = std::to_string(kidIndexes.size());
}

void ItemTable_Dinner::Seat(const std::vector<std::optional<size_t>>& kidIndexes) {
  for (size_t i = 0; i < kidIndexes.size(); ++i)
    if (kidIndexes[i]) arrayKids.at(i)->Activate(*kidIndexes[i]);
  SP_Smoke->Play();
}

std::vector<Ref<ItemKid_Dinner>> ItemTable_Dinner::Kids() const {
  auto kids = arrayKids;
  std::erase_if(kids, [](auto& kid) { return !kid->object->IsActive(); });
  return kids;
}

void ItemTable_Dinner::Touching() { HighlightPlace(_touching, this, 1.2f, 0.1f); }

void ItemTable_Dinner::Take(const Ref<ItemDrag>& dish) {
  if (state != kHungry) return;
  state = kServed;
  currentItemProduct = dish;
  dish->Get<Cargo>()->JumpInto(transform, TR_Point->LocalPosition(), 1, 0.3f).OnComplete(this, [this, dish] {
    dish->SetSortingOrder(20);  // below the other one in the child's hand
    ManagerSounds::PlayEffect("fx_successhigh2");
    SC_ParticleDinnerServed->Play();
    ManagerTime::Delay(0.5f, {this, [this] {
                                for (auto& kid : Kids()) kid->SayThanks();
                              }});
    CallBack.Raise(Told::kDone, this);
  });
}

Tween ItemTable_Dinner::Hop() { return Tween::JumpLocal(TR_Table, {}, {.power = 2, .duration = 0.2f}); }

void ItemTable_Dinner::HideKids(bool anim) {
  state = kIdle;
  if (auto dish = std::exchange(currentItemProduct, nullptr)) dish->ToBack(false);
  if (!anim) return;
  SC_ParticleBlast->Play();
  ManagerTime::Delay(0.1f, {this, [this] {
                              for (auto& kid : arrayKids) kid->Hide(false);
                            }});
  Hop().OnComplete(this, [this] {
    ManagerSounds::PlayEffect("fx_cashregister1");
    PopUp(TR_Money, 0.1f);
    state = kCoinShown;
  });
}

void ItemTable_Dinner::OnUpdate() {
  if (state != kCoinShown) return;
  for (Vec2 point : NewTaps())
    if (colliderBox->Contains(point)) return MoneyTake();
}

void ItemTable_Dinner::MoneyTake() {
  state = kIdle;
  TR_Money->SetActive(false);
  PS_Money->Play();
  ManagerSounds::PlayEffect("fx_coins1");
  Hop();
  CallBack.Raise(Told::kFinished, this);
}

// ---- a dish

void ItemProduct_Dinner::SetData(const DataSpriteSound& food, size_t count) {
  constexpr float spacing = 1.5f;
  objectID = std::to_string(count);
  _eatingSound = food.sound;
  for (size_t i = 0; i < arrayFood.size(); ++i) {
    arrayFood[i]->SetActive(i < count);
    arrayFood[i]->sprite = food.sprite;
    arrayFood[i]->transform->SetLocalScale(1);
    float place = static_cast<float>(i) - static_cast<float>(count - 1) / 2;
    arrayFood[i]->transform->SetLocalPosition(
        Vec3{place * spacing / arrayFood[i]->transform->Parent()->LocalScale().x, 0});
  }
}

Routine ItemProduct_Dinner::DelayEatFood(std::vector<Ref<ItemKid_Dinner>> kids) {
  for (size_t i = 0; i < kids.size(); ++i) {
    if (i > 0) co_await Seconds(0.85f);
    Ref<SpriteRenderer> portion = arrayFood.at(i);
    ManagerSounds::PlayEffect("fx_tx_" + std::to_string(i + 1));
    Tween::Scale(portion, 1.1f, 0.1f);
    kids[i]->AN_Kid->LookAt(portion->transform);
    co_await Seconds(0.35f);
    kids[i]->AN_Kid->Play("eat");
    Tween::Jump(portion, kids[i]->AN_Kid->Bone("mouth")->Position(), {.power = 1.4f, .duration = 0.2f});
    co_await Tween::Scale(portion, 0.3f, 0.2f);
    ManagerSounds::PlayEffect(_eatingSound);
    portion->SetActive(false);
  }
}

// ---- a child

void ItemKid_Dinner::Activate(size_t index, bool anim) {
  indexKid = index;
  AN_Kid->design = arrayKids.at(index);
  if (position == 0) {
    const auto side = static_cast<float>(Utils::RandomDirection());
    AN_Kid->transform->SetLocalScale(AN_Kid->transform->LocalScale() * Vec3{side, 1, 1});
  }
  AN_Kid->SetActive(true);
  SetActive(true);
  transform->SetLocalScale(anim ? 0 : 1);
  if (anim) Tween::Scale(this, 1.0f, 0.2f);
  StartRoutine(DelayAnims());
}

void ItemKid_Dinner::Hide(bool anim) {
  if (!anim) return SetActive(false);
  if (PS_Smoke) PS_Smoke->Play();
  AN_Kid->SetActive(false);
  ManagerTime::Delay(0.5f, {this, [this] { SetActive(AN_Kid->object->IsActive()); }});  // the next one may sit there
}

void ItemKid_Dinner::SayHello() {
  AN_Kid->Play("wave");
  AN_Kid->Say(ManagerSounds::PlayEffect(kVoices[indexKid].hello));
}

void ItemKid_Dinner::SayThanks() {
  AN_Kid->Play("clap");
  AN_Kid->Say(ManagerSounds::PlayEffect(kVoices[indexKid].thanks));
}

Routine ItemKid_Dinner::DelayAnims() {
  for (;;) {
    co_await Seconds(Random::Range(2.0f, 5.0f));
    if (AN_Kid->IsResting()) AN_Kid->Play(Utils::GetRandomBoolean() ? "smile" : "nod");
  }
}

}  // namespace lumo::Story
