#include "minigames/dragplace/numbers_game.h"

#include "framework/core/localization_manager.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_Numbers)
REGISTER_TYPE(ItemShape_Numbers)
REGISTER_TYPE(MiniGame_Numbers_KW2)
REGISTER_TYPE(MiniGame_Numbers)

static constexpr int kLargestNumber = 4;
static constexpr float kContentScale = 1.504118f;

// ---- both games

void AppleSums::CreateLevel() {
  static const Color silhouette{27 / 255.0f, 51 / 255.0f, 45 / 255.0f, 1};
  if (_levelIndex == 0) Shuffle(fruits);
  const auto round = static_cast<size_t>(_levelIndex);
  for (Part part : {kFirst, kSecond}) arrayPlaces[part]->SetFruit(fruits.at(round));
  arrayCollected.at(round)->GetAllInChildren<SpriteRenderer>(true).back()->sprite = fruits[round];
  Shuffle(arrayColors);
  Shuffle(arraySprites);
  int a = Random::Range(1, kLargestNumber + 1), b = Random::Range(1, kLargestNumber + 1), sum = a + b;
  arrayPlaces[kFirst]->SetData(arraySprites[0], arrayColors[0], std::to_string(a));
  arrayPlaces[kSecond]->SetData(arraySprites[1], arrayColors[1], std::to_string(b));
  arrayPlaces[kAnswer]->SetData(arraySprites[2], silhouette, std::to_string(sum));
  Shuffle(arrayItemProducts);
  for (size_t k = 0; k < arrayItemProducts.size(); ++k)
    arrayItemProducts[k]->SetPlant(arraySprites.at(k + 2), arrayColors.at(k + 2),
                                   std::to_string(sum - static_cast<int>(k)));
}

Routine AppleSums::GrowCards() {
  for (auto& card : arrayItemProducts) {
    if (arrayPlaces[kAnswer]->currentItemProduct) co_return;  // answered before the last card came
    card->Appear();
    co_await Pause(0.2f);
  }
}

void AppleSums::PlaceFinished(const Ref<ItemPlaceBase>&) {
  for (auto& card : arrayItemProducts) card->SetState(ItemDrag::kHidden);
  ManagerSounds::StopSound("fx_sparklesdrag");  // of a card that another finger holds
  SC_ProgressIndicator->AddPoint();
  bool isLastRound = ++_levelIndex == kRounds;
  Reward(isLastRound);
  StartRoutine(AddTheApples());
  if (!isLastRound) {
    StartRoutine(DelayTryNext());
    return;
  }
  for (auto& card : arrayItemProducts)  // the wrong ones have no part in the party
    if (card != arrayPlaces[kAnswer]->currentItemProduct) card->Hide(true);
}

// The two heaps hop into one row below the answer, an apple at a time: it can be counted. Then somebody gets them all.
Routine AppleSums::AddTheApples() {
  constexpr float step = 0.68f, shrink = 0.8f;  // the most there can be fit between the signs and the board's edge
  constexpr float beat = 0.1f, timeToCount = 1.45f;
  std::vector<Ref<Transform>> apples;
  for (Part part : {kFirst, kSecond})
    for (auto& apple : arrayPlaces[part]->arrayApples)
      if (apple->object->IsActive()) apples.push_back(apple);
  float x = arrayPlaces[kAnswer]->Position().x - step * static_cast<float>(apples.size() - 1) / 2;
  for (auto& apple : apples) {
    Tween::Scale(apple, apple->LocalScale().x * shrink, 0.25f);
    Tween::Jump(apple, {x, apple->Position().y}, {.power = 0.8f, .duration = 0.25f});
    ManagerSounds::PlayEffect("fx_pop1");
    x += step;
    co_await Seconds(beat);
  }
  co_await Seconds(timeToCount - beat * static_cast<float>(apples.size()));
  for (auto& apple : apples) {
    Tween::Jump(apple, TR_ApplesGo->Position(), {.power = 1.5f, .duration = 0.3f}).OnComplete(this, [apple] {
      apple->SetActive(false);
    });
    co_await Seconds(beat / 4);
  }
}

Routine AppleSums::DelayTryNext() {
  co_await Pause(1.8f);
  ManagerSounds::PlayEffect(_wipeSound);
  ManagerSounds::StopSound("fx_sparklesdrag");
  for (auto& place : arrayPlaces) place->Hide(true);
  for (auto& card : arrayItemProducts) card->Hide(true);
  co_await Pause(1);
  CreateLevel();
  co_await DelayGrow(0.5f);
}

// "Three", "plus", "four", "equals what?"
std::vector<std::string> AppleSums::SumInWords() const {
  return {NumberWord(kFirst), "fx_tx_plus", NumberWord(kSecond), "fx_tx_equals_to_what"};
}

// In a Georgian sum, the first number and the answer have endings of their own.
std::string AppleSums::NumberWord(Part part) const {
  std::string word = "fx_tx_" + arrayPlaces[part]->placeID;
  if (part == kSecond || LocalizationManager::ActiveLanguage() != LocalizationManager::Georgian()) return word;
  return word + (part == kFirst ? "s_1" : "s_2");
}

// A tap on a wrong card doesn't give the answer away.
void AppleSums::ShowHint() {
  auto& answer = arrayPlaces[kAnswer];
  auto& rightCard = arrayItemProducts.front();
  Ref<ItemDrag> tapped = std::exchange(_itemDragForHelp, nullptr);
  bool isDue = tapped ? tapped->objectID == answer->placeID : rightCard->state == ItemDrag::kReady;
  if (!isDue) return childHelper->Playing();
  childHelper->Activate(rightCard->Position(), answer->Position());
}

// ---- the sum alone

void MiniGame_Numbers_KW2::OnFirstFrame() {
  StartUp(arrayItemProducts, arrayPlaces);
  CreateLevel();
  StartRoutine(DelayGrow(1));
}

Routine MiniGame_Numbers_KW2::DelayGrow(float delay) {
  co_await Pause(delay);
  if (_levelIndex == 0) {
    ManagerSounds::PlayEffect("fx_tx_lets_start");
    SC_ProgressIndicator->SetTotalCount(kRounds, true);
  }
  for (auto& place : arrayPlaces) {
    place->Show(true);
    co_await Seconds(0.2f);
  }
  co_await Pause(1);
  ManagerSounds::PlayEffect("fx_start1");
  _reading = StartRoutine(ReadTheSum());
  co_await GrowCards();
}

// For those who can't read the signs yet.
Routine MiniGame_Numbers_KW2::ReadTheSum() {
  if (_levelIndex == 0) co_await RoundGame::Say(childHelper->question);
  for (auto& line : SumInWords()) {
    if (arrayPlaces[kAnswer]->currentItemProduct) co_return;  // answered meanwhile
    co_await RoundGame::Say(line);
  }
}

void MiniGame_Numbers_KW2::Reward(bool isLastRound) {
  _reading.Stop();
  SC_Owl->Play("happy");
  if (!isLastRound) return After(0.5f, [] { PlayGoodJob(); });
  PlayGoodJob();
  After(0.6f, [this] { Win(); });
}

// ---- the sum with a teacher

void MiniGame_Numbers::OnWake() {
  constexpr float narrow = 1.7f, room = 1.7f;  // width over height; units
  AppleSums::OnWake();
  if (TR_TopPanel && Screen::Aspect() < narrow) TR_TopPanel->SetPosition(TR_TopPanel->Position() + Vec3{room, 0});
}

void MiniGame_Numbers::OnFirstFrame() {
  StartUp(arrayItemProducts, arrayPlaces);
  SC_Teacher->SetActive(false);
  CreateLevel();
  StartRoutine(Introduce());
}

Routine MiniGame_Numbers::Introduce() {
  constexpr float offStage = 24;
  co_await ShowTitle();
  co_await Pause(1);
  ManagerSounds::PlayEffect("fx_page15");
  SC_Teacher->SetActive(true);
  Tween::MoveX(SC_Teacher, SC_Teacher->Position().x, 0.2f).SetFrom(offStage);
  Tween::MoveX(TR_Content, 0, 0.2f);
  co_await Pause(0.65f);
  RoutineHandle greeting = StartRoutine(PlayHi());
  co_await Pause(2.9f);
  SC_ProgressIndicator->SetTotalCount(kRounds, true);
  co_await Pause(2.7f);
  co_await greeting;  // it is longer in some languages
  co_await ReadTheSum();
  Tween::MoveY(TR_Content, 0, 0.2f);
  co_await Pause(0.5f);
  co_await GrowCards();
  childHelper->question = "fx_tx_sum_find_the_answer";  // told earlier, it would be asked while the sum is read out
  if (_levelIndex == 0 && !arrayPlaces[kAnswer]->currentItemProduct) Say(childHelper->question);
}

Routine MiniGame_Numbers::PlayHi() {
  SC_Teacher->Play("wave");
  for (std::string line : {"fx_tx_hello_im_your_teacher", "fx_tx_lets_start_the_class"}) {
    Ref<ItemAudioSource> voice = Say(line);
    co_await Seconds(voice ? voice->SecondsLeft() : 0);
  }
}

Routine MiniGame_Numbers::ReadTheSum() {
  const std::vector<std::string> lines = SumInWords();
  for (size_t part = kFirst; part < kAnswer; ++part) {
    arrayPlaces[part]->Show(true);
    ManagerSounds::PlayEffect("fx_cartoonjump1");
    SC_Teacher->LookAt(arrayPlaces[part]->transform);
    Say(lines[part]);
    co_await Pause(part == kSecond ? 1.05f : 0.9f);
  }
  arrayPlaces[kAnswer]->Show(true);
  SC_Teacher->Play("point");
  co_await Pause(0.9f);
}

Routine MiniGame_Numbers::DelayGrow(float delay) {
  co_await Pause(delay);
  co_await ReadTheSum();
  co_await Pause(1);
  co_await GrowCards();
}

void MiniGame_Numbers::Reward(bool isLastRound) {
  Say(NumberWord(kAnswer));
  After(0.65f, [this] { SC_Teacher->Play("clap"); });
  After(0.75f, [] { PlayGoodJob(); });
  if (isLastRound) After(1.05f, [this] { Win(); });
}

Ref<ItemAudioSource> MiniGame_Numbers::Say(const std::string& line) {
  Ref<ItemAudioSource> voice = ManagerSounds::PlayEffect(line);
  SC_Teacher->Say(voice);
  return voice;
}

// ---- a number card

void ItemProduct_Numbers::Init() {
  Product::Init();
  _manner = {.pickUpSound = pickUpSound,
             .restOrder = 32,
             .heldOrder = 33,
             .shake = 0.2f,
             .jumpAfterShake = 0.2f,
             .plainJump = 0.3f};
}

void ItemProduct_Numbers::SetPlant(const Ref<Sprite>& sprite, Color color, const std::string& text) {
  transform->SetAngle(0);
  SR_Body->sprite = sprite;
  SR_Body->color = color;
  Text->text = objectID = text;
  ShowDots(std::stoi(text));
}

// In one row, or in two like those of a domino.
void ItemProduct_Numbers::ShowDots(int number) {
  constexpr int mostInARow = 4;
  constexpr float step = 0.25f;
  const int rows = number > mostInARow ? 2 : 1;
  for (int i = 0; i < std::ssize(dots); ++i) {
    const int row = i * rows / std::max(number, 1), first = (row * number + rows - 1) / rows;
    const int inRow = ((row + 1) * number + rows - 1) / rows - first;
    const float x = static_cast<float>(i - first) - static_cast<float>(inRow - 1) / 2;
    dots[static_cast<size_t>(i)]->SetActive(i < number);
    dots[static_cast<size_t>(i)]->SetLocalPosition(Vec3{step * x, -step * static_cast<float>(row)});
  }
}

void ItemProduct_Numbers::Appear() {
  ManagerSounds::PlayEffect("fx_pop1");
  Grow(0.1f, Ease::OutQuad);
}

void ItemProduct_Numbers::Hide(bool anim) {
  SetState(kHidden);
  Tween::KillTarget(this);
  if (!anim) return SetActive(false);
  PopAway(this);
}

// ---- a place of the sum

void ItemShape_Numbers::Init() {
  _restScale = transform->LocalScale().x;
  if (!arrayApples.empty()) {
    _applesY = arrayApples[0]->LocalPosition().y;
    _appleScale = arrayApples[0]->LocalScale().x;
  }
  Hide(false);
}

void ItemShape_Numbers::SetData(const Ref<Sprite>& sprite, Color color, const std::string& text) {
  placeID = text;
  if (Text) Text->text = text;
  if (!arrayApples.empty()) ShowApples(std::stoi(text));
  if (!SR_Main) return;
  SR_Main->sprite = sprite;
  SR_Main->color = color;
}

void ItemShape_Numbers::SetFruit(const Ref<Sprite>& fruit) {
  for (auto& apple : arrayApples) apple->Get<SpriteRenderer>()->sprite = fruit;
}

void ItemShape_Numbers::ShowApples(int number) {
  constexpr float step = 0.34f;
  for (int i = 0; i < std::ssize(arrayApples); ++i) {
    Ref<Transform> apple = arrayApples[static_cast<size_t>(i)];
    apple->SetActive(i < number);
    apple->SetLocalScale(_appleScale);
    apple->SetLocalPosition(Vec3{step * (static_cast<float>(i) - static_cast<float>(number - 1) / 2), _applesY});
  }
}

void ItemShape_Numbers::Show(bool) {
  ManagerSounds::PlayEffect(PS_ParticleSmoke ? "fx_smoke1" : "fx_take1");
  if (PS_ParticleSmoke) PS_ParticleSmoke->Play();
  if (SR_Main) SR_Main->SetEnabled(true);
  TouchingOut(false);
  TR_Content->SetActive(true);
  TR_Content->SetLocalScale(0);
  Tween::Scale(TR_Content, kContentScale, 0.2f).SetEase(Ease::OutBounce).OnComplete(this, [this] { canTake = true; });
}

void ItemShape_Numbers::Hide(bool anim) {
  canTake = false;
  currentItemProduct = nullptr;
  if (!anim) return TR_Content->SetActive(false);
  PopAway(TR_Content);
}

void ItemShape_Numbers::Touching() {
  if (std::exchange(_touching, true)) return;
  ManagerSounds::PlayEffect("fx_page17");
  Tween::KillTarget(transform);
  Tween::Scale(this, _restScale * hoverScale, 0.1f);
}

void ItemShape_Numbers::TouchingOut(bool anim) {
  _touching = false;
  Tween::KillTarget(transform);
  if (!anim) return transform->SetLocalScale(_restScale);
  Tween::Scale(this, _restScale, 0.1f);
}

void ItemShape_Numbers::Take(const Ref<ItemDrag>& product) {
  if (!std::exchange(canTake, false)) return;
  currentItemProduct = product;
  product->SetState(ItemDrag::kTaken);
  if (PS_Win) {
    PS_Win->Play();
    ManagerSounds::PlayEffect("fx_successhigh3");
  }
  if (SC_ParticleSmoke) {
    SC_ParticleSmoke->Play();
    ManagerSounds::PlayEffect("fx_smoke1");
  }
  if (SR_Main) SR_Main->SetEnabled(false);
  Tween::KillTarget(product);
  Tween::Scale(product, _restScale, 0.2f);
  Tween::Jump(product, Position(), {.power = 2, .duration = 0.2f}).OnComplete(this, [this] {
    CallBack.Raise(Told::kFinished, this);
  });
}

}  // namespace lumo::DragPlace
