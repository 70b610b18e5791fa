#include "minigames/rocket/alphabet/alphabet_cars.h"

#include <array>

#include "framework/core/manager_time.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/audio/speech.h"
#include "toolkit/effects/refuse.h"
#include "toolkit/layout/stand_upright.h"

namespace lumo::AlphabetCars {

REGISTER_TYPE(MiniGame_AlphabetCars)

static constexpr std::array kCorrectSounds{"fx_tx_nice", "fx_tx_good_job", "fx_tx_well_done", "fx_tx_great",
                                           "fx_tx_good_one"};

Routine MiniGame_AlphabetCars::StartGame() {
  WireUp();
  co_await LoadCurrentDataLocalPack();
  co_await Seconds(0.1f);
  if (dataLocalItems.empty()) {
    Log::Error("The alphabet cars have no letters in any language");
    Trigger_ButtonClick_Back();
    co_return;
  }
  ManagerSounds::PlayBackground("back_forest2");
  ManagerSounds::PlayEffect("fx_tx_busy_road");
  SC_Title->Show("BUSY ROAD", true);
  co_await Seconds(1.8f);
  ManagerSounds::PlayEffect("fx_show2");
  SC_Title->Hide(true);
  co_await Seconds(0.2f);
  NextLevel();
}

Routine MiniGame_AlphabetCars::LoadCurrentDataLocalPack() {
  std::ranges::stable_partition(_arrayLanguageData, [](auto& language) {
    return language.LanguageIdentifier == LocalizationManager::ActiveLanguage();
  });
  for (auto& language : _arrayLanguageData) {
    _localItemPackLoadHandler = Assets::Load<DataLocalPack>(language.LocalItemReference);
    co_await _localItemPackLoadHandler;
    Ref<DataLocalPack> pack = _localItemPackLoadHandler.Result();
    if (!pack || pack->arrayItems.size() < kAnswers) continue;
    dataLocalItems = pack->arrayItems;
    for (auto& item : dataLocalItems) arrayLocalizedLetters.push_back(item->id);
    _isGeorgian = language.LanguageIdentifier == LocalizationManager::Georgian();
    co_return;
  }
}

void MiniGame_AlphabetCars::WireUp() {
  SC_ChildHelper->CallBackHelpNeeded.Set(this, [this] { ShowHint(); });
  SC_PanelQuestions->Solved.Add(this, [this] { SayTheWord(); });
  SC_PanelQuestions->CallBack.Add(this, [this] { StartRoutine(FinishGround()); });
  SC_PanelAnswers->Init();
  SC_PanelAnswers->CallBack.Add(this, &MiniGame_AlphabetCars::Answer);
  for (auto& group : arrayBalloons) {
    group->Popped.Add(this, [this] { SayTheWord(); });
    group->CallBackFall.Add(this, [this] { FinishFalling(); });
  }
  for (auto& car : arrayVehicles) {
    car->Init({this, [this](std::string event) {
                 if (event == ItemCar_AlphabetCars::kIsIn) return CarArrived();
                 if (_levelIndex < kLevels) NextLevel();
               }});
  }
  SC_ProgressIndicator->SetActive(false);
}

void MiniGame_AlphabetCars::NextLevel() {
  childHelper->Playing();
  if (_vehicleItem) _vehicleItem->Hide();
  SR_Passenger->SetActive(false);
  _vehicleItem = RandomElement(arrayVehicles);
  Shuffle(arrayBalloonColors);
  _text = TextOf(++_levelIndex, arrayLocalizedLetters, _isGeorgian);
  ModeOf(_levelIndex) == GameMode::Ground ? CreateLevelGround(_text) : CreateLevelFalling(_text);
}

void MiniGame_AlphabetCars::CreateLevelGround(const Letters& text) {
  SC_PanelQuestions->SetData(text);
  SC_PanelAnswers->SetData(ItemsOf(AnswersFor(text, arrayLocalizedLetters)), arrayBalloonColors);
  ManagerTime::Delay(0.5f, {this, [this] {
                              ManagerSounds::PlayEffect(_vehicleItem->inSound);
                              _vehicleItem->MoveIn(static_cast<float>(Utils::RandomDirection()));
                            }});
}

void MiniGame_AlphabetCars::CreateLevelFalling(const Letters& text) {
  Ref<ItemFalling_AlphabetCars> group = arrayBalloons.at(text.size() - 1);
  group->AddVehicle(_vehicleItem);
  group->SetData(ItemsOf(text), arrayBalloonColors);
  group->Activate(ManagerPoints::Point_BallonSpawn());
}

void MiniGame_AlphabetCars::CarArrived() {
  childHelper->Playing();
  _vehicleItem->Jump();
  SC_PanelAnswers->Activate();
  SC_PanelQuestions->Activate();
  if (_levelIndex > 1) return;
  SC_ProgressIndicator->SetTotalCount(kLevels, true);
  ManagerSounds::PlayEffect("fx_tx_match_letters", 0, 0.9f);
}

void MiniGame_AlphabetCars::Answer(Ref<ButtonAnswerNew_AlphabetCars> balloon) {
  childHelper->Playing();
  if (auto circle = SC_PanelQuestions->CheckEqual(balloon->answerID)) {
    Speech::ForgetMistakes();
    return balloon->PlayCorrect(circle);
  }
  Speech::NoteMistake();
  balloon->PlayWrong();
  SayTryAgain(_tryAgainCounter, 0.2f);
}

Routine MiniGame_AlphabetCars::FinishGround() {
  SC_PanelAnswers->Hide();
  SC_PanelQuestions->Hide();
  childHelper->Playing();
  SC_ProgressIndicator->AddPoint();
  BringPassenger();
  ManagerSounds::PlayEffect(RandomElement(kCorrectSounds));
  co_await Seconds(0.2f);
  if (_levelIndex == kLevels) {
    StartRoutine(Parade());
    CelebrateWin(SC_ProgressIndicator, SC_ParticleDone);
    co_return;
  }
  ManagerSounds::PlayEffect("fx_successhigh2");
  SC_ParticleDone->Play();
  co_await Seconds(0.35f);
  _vehicleItem->MoveOut(false);
}

void MiniGame_AlphabetCars::FinishFalling() {
  childHelper->Playing();
  BringPassenger();
  SC_ProgressIndicator->AddPoint();
  ManagerTime::Delay(0.3f, {this, [this] { _vehicleItem->MoveOut(false); }});
}

// While the car is still there. Letters that are no word bring something that begins with one of them.
void MiniGame_AlphabetCars::SayTheWord() {
  constexpr float afterItsLastLetter = 0.25f;
  const std::string word = LocalizationManager::IsEnglish() ? EnglishWord(_text) : "";
  if (!word.empty()) ManagerSounds::PlayEffect("fx_tx_word_" + word, 0, afterItsLastLetter);
  if (!word.empty() || PictureOfWord()) return;
  if (Ref<Sprite> picture = PictureOfLetter())
    ManagerSounds::PlayEffect("fx_tx_" + picture->name, 0, afterItsLastLetter);
}

Ref<Sprite> MiniGame_AlphabetCars::PictureOfWord() const {
  if (!_isGeorgian && !LocalizationManager::IsEnglish()) return nullptr;  // "PIN" is no German word
  std::string written;
  for (auto& letter : _text) written += letter;
  auto known = wordPictures.find(written);
  return known == wordPictures.end() ? nullptr : known->second;
}

Ref<Sprite> MiniGame_AlphabetCars::PictureOfLetter() const {
  for (auto& letter : _text)
    if (auto known = letterPictures.find(letter); known != letterPictures.end()) return known->second;
  return nullptr;
}

void MiniGame_AlphabetCars::BringPassenger() {
  Ref<Sprite> picture = PictureOfWord();
  if (!picture) picture = PictureOfLetter();
  if (!picture) return;
  SR_Passenger->sprite = picture;
  if (!Utils::Contains(_pictures, picture)) _pictures.push_back(picture);
  LetRide(SR_Passenger, _vehicleItem);
}

void MiniGame_AlphabetCars::LetRide(const Ref<SpriteRenderer>& passenger, const Ref<ItemCar_AlphabetCars>& car) {
  constexpr float size = 0.5f;
  passenger->SetActive(true);
  passenger->transform->SetParent(car->TR_Roof);
  passenger->transform->SetLocalScale(size);
  StandUpright(passenger);
  passenger->flipX = car->transform->WorldScale().x < 0;  // numbers aren't mirrored
  Tween::Scale(passenger, size, 0.25f).SetFrom(0.0f).SetEase(Ease::OutBack);
}

// The other cars come again with what has had a ride, and park to both sides of the last one.
Routine MiniGame_AlphabetCars::Parade() {
  constexpr float kLength = 4.8f, kBesideTheEdge = 0.3f;
  auto cars = arrayVehicles;
  std::erase(cars, _vehicleItem);
  std::erase(_pictures, SR_Passenger->sprite);
  const float edge = Utils::ScreenBounds2D().extents.x - kBesideTheEdge,
              room = (2 * edge - kLength) / static_cast<float>(cars.size());
  for (size_t i = 0; i < cars.size(); ++i) {
    co_await Seconds(0.25f);
    const float place = edge - room * (static_cast<float>(i / 2) + 0.5f);
    cars[i]->ParkAt(i % 2 == 0 ? -place : place, std::min(1.0f, room / kLength));
    if (i >= _pictures.size()) continue;
    Ref<SpriteRenderer> passenger = Copy(SR_Passenger, transform);
    passenger->sprite = _pictures[i];
    LetRide(passenger, cars[i]);
  }
}

void MiniGame_AlphabetCars::ShowHint() {
  Speech::ForgetQuestion();  // it is said once, and the last one may have been to pop balloons
  Ref<ItemQuestion_AlphabetCars> circle = SC_PanelQuestions->GetFirstFree();
  Ref<ButtonAnswerNew_AlphabetCars> balloon = circle ? SC_PanelAnswers->GetButton(circle->letter) : nullptr;
  balloon ? childHelper->Activate(balloon->Position()) : childHelper->Playing();
}

std::vector<Ref<DataLocalItem>> MiniGame_AlphabetCars::ItemsOf(const Letters& letters) const {
  std::vector<Ref<DataLocalItem>> items;
  for (auto& letter : letters) {
    auto place = std::ranges::find(arrayLocalizedLetters, letter) - arrayLocalizedLetters.begin();
    items.push_back(dataLocalItems.at(static_cast<size_t>(place)));
  }
  return items;
}

void MiniGame_AlphabetCars::RemoveGame() {
  MiniGameBase::RemoveGame();
  ManagerSounds::StopSound("fx_car_idle", 0.1f);
}

}  // namespace lumo::AlphabetCars
