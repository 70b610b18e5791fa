#include "balloon/ride/balloon_system.h"

#include "balloon/utils.h"
#include "framework/core/localization_manager.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/audio/speech.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(BalloonAdventure::ModifiedBalloonSystem)

constexpr const char* _indexLettersKey = "index_letters";
constexpr const char* _lettersLanguageKey = "index_letters_language";  // whose alphabet is meant

static Ref<DataLevel> LoadDataLevel(const std::string& id) {
  Ref<DataLevel> level = Assets::Find<DataLevel>("BalloonLevel_" + id);
  if (!level) Log::Error("Balloons: Level loading error - \"" + id + " \"");
  return level;
}

Routine ModifiedBalloonSystem::Activate(std::string balloonsID, std::string balloonsSecondaryID,
                                        BalloonMode balloonMode) {
  _balloonMode = balloonMode;
  _isLetters = balloonsID == "letters";
  _dataLevel = LoadDataLevel(balloonsID);
  if (!_dataLevel) co_return;
  _arrayElements = _dataLevel->arrayElements;
  if (_isLetters) co_await LocalizeLetters();
  if (_arrayElements.empty()) co_return;
  if (balloonMode == BalloonMode::ANGLE) {
    _secondaryDataLevel = LoadDataLevel(balloonsSecondaryID);
    _secondaryElements = _secondaryDataLevel ? _secondaryDataLevel->arrayElements : _arrayElements;
  }
  Start();
}

Routine ModifiedBalloonSystem::LocalizeLetters() {
  co_await localPackColl->LoadDataLocal(LocalizationManager::ActiveLanguageName());
  if (!localPackColl->dataLocalPack()) co_await localPackColl->LoadDataLocal("en");
  if (!localPackColl->dataLocalPack()) co_return Log::Error("Loading Letters Failed");
  for (auto& item : localPackColl->dataLocalPack()->arrayItems) {
    DataElement& letter = _arrayElements.emplace_back();
    letter.elementID = item->id;
    letter.sprite = item->sprite;
    letter.sound = item->sound->name;
  }
}

// An alphabet is long: who got through its first twelve letters goes on from there next time.
static size_t FirstLetter(size_t count) {
  constexpr int kHalfWay = 12;
  std::string language = LocalizationManager::ActiveLanguageName();
  if (Preferences::GetString(_lettersLanguageKey, language) != language) return 0;
  int reached = Preferences::GetInt(_indexLettersKey);
  return reached >= kHalfWay && reached < static_cast<int>(count) ? kHalfWay : 0;
}

static void RememberLetters(size_t count) {
  Preferences::SetInt(_indexLettersKey, static_cast<int>(count));
  Preferences::SetString(_lettersLanguageKey, LocalizationManager::ActiveLanguageName());
}

// What teaches a colour has one, so that balloon, flight and slot agree.
static void SettleColor(DataElement& element) {
  std::vector<ColorType>& colors = element.arrayBalloonColors;
  if (!colors.empty()) element.colorSprite = colors.front();
  colors = {element.colorSprite};
}

void ModifiedBalloonSystem::Start() {
  if (_dataLevel->valueType == ValueType::color) std::ranges::for_each(_arrayElements, SettleColor);
  if (_dataLevel->valueType != ValueType::numchar) Utils::Shuffle(_arrayElements);
  Utils::Shuffle(_secondaryElements);
  _indexValue = _isLetters ? FirstLetter(_arrayElements.size()) : 0;
  pace.tweaker = _gameSpeedTweaker;
  _spawnPlan.Start(_balloonMode, Vec2(Utils::ScreenBounds2D().extents));
  SC_ProgressIndicator->SetData(_arrayElements, _dataLevel->spaceX, _indexValue, IsFromRight());
  SC_ProgressIndicator->Show();
  SetState(State::Running);
}

void ModifiedBalloonSystem::SetState(State state) {
  _state = state;
  if (state != State::Stopped) EnableSparkle();
}

void ModifiedBalloonSystem::DisableSparkle() {
  _canDoSparkle = false;
  _sparkle->DisableSparkle();
}

DataMiniGames ModifiedBalloonSystem::MiniGames() const {
  if (!_secondaryDataLevel) return _dataLevel->dataMiniGames;
  return lumo::Utils::GetMergedArray(_dataLevel->dataMiniGames, _secondaryDataLevel->dataMiniGames);
}

void ModifiedBalloonSystem::UpdateFrame(float speedX) {
  if (_state == State::Stopped) return;
  if (_state == State::Running) {
    RemindToPop();
    pace.EnterFrame(Time::Delta());
  }
  FollowFingers();
  MoveBalloons(speedX);
  if (_state != State::Running) return;
  if (auto spawn = _spawnPlan.EnterFrame(pace.spawnDelayReducer * Sixtieths(), 1 / pace.SpeedScale))
    CreateBalloon(spawn->kind, spawn->point);
}

// "Tap the balloons!" - "red": the one that is to be collected next.
void ModifiedBalloonSystem::RemindToPop() {
  _tutorialTime += Time::Delta();
  if (_tutorialTime < 10) return;
  _tutorialTime = 0;
  if (Speech::IsNobodyThere()) return;
  ManagerSounds::PlayEffect(Utils::FlipCoin() ? "fx_tx_pop_the_balloons" : "fx_tx_tap_the_balloons");
  const std::string wanted = _indexValue < _arrayElements.size() ? _arrayElements[_indexValue].sound : "";
  if (!wanted.empty()) ManagerSounds::PlayEffect(wanted, 0, 0.1f);
}

// A finger that sweeps over balloons pops them all.
void ModifiedBalloonSystem::FollowFingers() {
  if (Input::IsChildBusy()) _tutorialTime = 0;  // a thumb that holds the tablet trembles
  for (const Touch& touch : Input::Touches()) {
    Vec2 point(Camera::Main()->ScreenToWorld(touch.position));
    if (IsSweeping(touch)) HitPoint(point);
    if (_canDoSparkle) _sparkle->Follow(touch, point);
  }
}

void ModifiedBalloonSystem::MoveBalloons(float speedX) {
  for (auto& balloon : _arrayBalloonLive) {
    balloon->EnterFrame(pace.SpeedScale, pace.xModifier * -speedX);
    bool hasEscaped = balloon->GetState() == ItemBalloon::State::Escaped;
    if (hasEscaped) pace.SubTractSpeedScale(0.1f);
    if (hasEscaped || balloon->GetState() == ItemBalloon::State::Popped) BalloonBack(balloon);
  }
  std::erase_if(_arrayBalloonLive, [](auto& balloon) { return balloon->GetState() == ItemBalloon::State::Hidden; });
}

void ModifiedBalloonSystem::Hide(bool anim) {
  _state = State::Stopped;
  DisableSparkle();
  if (!anim) return InstantHide();
  for (auto& balloon : _arrayBalloonLive)
    if (balloon->GetState() == ItemBalloon::State::Flying) balloon->Blow();
  CallLater(1, {this, &ModifiedBalloonSystem::InstantHide});
}

void ModifiedBalloonSystem::InstantHide() {
  for (auto& balloon : std::exchange(_arrayBalloonLive, {})) BalloonBack(balloon);
  SC_ProgressIndicator->Hide();
  for (auto& present : arrayPresents) present->Hide();
  SC_ItemCorrect->Hide();
  SC_ItemCorrectSecond->Hide();
  SC_WeatherSystem->StopAll();
  CancelCalls();
}

void ModifiedBalloonSystem::CreateBalloon(SpawnKind kind, const DataSpawnPoint& point) {
  Balloons& pool = PoolOf(kind);
  if (pool.empty() || (kind == SpawnKind::value && _indexValue == _arrayElements.size())) return;
  Ref<ItemBalloon> balloon = Utils::GetRandomElementAndRemove(pool);
  Dress(*balloon);
  balloon->Activate(point, Random::Range(minScale, maxScale), pace.GetRandomYSpeed(),
                    _balloonMode == BalloonMode::VERTICAL);
  _arrayBalloonLive.push_back(balloon);
}

void ModifiedBalloonSystem::Dress(ItemBalloon& balloon) {
  constexpr size_t kShapeOfValues = 3;
  auto anyOf = [this](auto& colors) { return dataGuid->GetColor(Utils::GetRandomElement(colors)); };
  BalloonType type = balloon.balloonType;
  if (type == BalloonType::value) {
    balloon.SetBalloonValue(_arrayElements[_indexValue]);
    balloon.SetBodyData(dataGuid->arrayShapes.at(kShapeOfValues), anyOf(balloon.dataElement.arrayBalloonColors));
  } else {
    balloon.SetBodyData(GetShape(), anyOf(dataGuid->GetDataBalloon(type)->arrayBalloonColors));
  }
  if (type == BalloonType::secondary)
    balloon.SetBalloonValue(_secondaryElements[_secondaryCount++ % _secondaryElements.size()]);
  if (type == BalloonType::p_smile) balloon.SetBalloonIcon(Utils::GetRandomElement(dataGuid->arraySmileFaces));
  if (type == BalloonType::value || type == BalloonType::secondary || type == BalloonType::p_smile)
    balloon.soundClipTap = Utils::GetRandomElement(dataGuid->arraySimplePopSounds);
}

// One in ten is a heart and one a star.
const DataShape& ModifiedBalloonSystem::GetShape() const {
  int chance = Utils::GetRandomInt(100);
  if (chance < 20) return *dataGuid->GetDataShape(chance < 10 ? ShapeType::heart : ShapeType::star);
  std::vector<const DataShape*> others;
  for (auto& shape : dataGuid->arrayShapes)
    if (shape.shapeType != ShapeType::heart && shape.shapeType != ShapeType::star) others.push_back(&shape);
  return *Utils::GetRandomElement(others);
}

ModifiedBalloonSystem::Balloons& ModifiedBalloonSystem::PoolOf(SpawnKind kind) {
  switch (kind) {
    case SpawnKind::value: return arrayBalloonLibs_Values;
    case SpawnKind::weather: return arrayBalloonLibs_Weathers;
    case SpawnKind::fun: return arrayBalloonLibs_PopFun;
    case SpawnKind::vehicleaction: return arrayBalloonLibs_VehicleAction;
    case SpawnKind::secondary: return arrayBalloonLibs_Secondary;
    default: return arrayBalloonLibs_PopSmile;
  }
}

// Sun and moon come once in a ride.
static std::optional<SpawnKind> HomeOf(BalloonType type) {
  using enum BalloonType;
  switch (type) {
    case value: return SpawnKind::value;
    case secondary: return SpawnKind::secondary;
    case p_smile: return SpawnKind::smile;
    case w_rain:
    case w_snow:
    case w_candy: return SpawnKind::weather;
    case v_boost:
    case v_flip:
    case v_dance: return SpawnKind::vehicleaction;
    case d_sun:
    case d_moon:
    case none: return std::nullopt;
    default: return SpawnKind::fun;
  }
}

void ModifiedBalloonSystem::BalloonBack(const Ref<ItemBalloon>& balloon) {
  balloon->Hide();
  if (auto home = HomeOf(balloon->balloonType)) PoolOf(*home).push_back(balloon);
}

void ModifiedBalloonSystem::HitPoint(Vec2 p) {
  for (auto& collider : Query::AllAt(p, kTouchables)) {
    Ref<ItemBalloon> balloon = collider->Get<ItemBalloon>();
    if (!balloon || balloon->GetState() != ItemBalloon::State::Flying) continue;
    balloon->Blow();
    pace.AccelerationRates();
    return ProcessBalloon(*balloon);
  }
}

static void SayName(const DataElement& element) {
  ManagerSounds::PlayEffect("fx_cartoonwink1");
  if (!element.sound.empty()) return (void)ManagerSounds::PlayEffect(element.sound, 0, 0.1f);
  Log::Warning("sound name is not set or missing is related Datalevel scriptable object in resources folder");
}

void ModifiedBalloonSystem::ProcessBalloon(const ItemBalloon& balloon) {
  using enum BalloonType;
  const Ref<SpriteRenderer>& icon = balloon.SR_Icon;
  switch (BalloonType type = balloon.balloonType) {
    case value: return Collect(balloon);
    case w_rain:
    case w_rainbow:
    case w_snow:
    case w_candy: return ShowWeather(balloon);
    case p_gift: return CreateGift(balloon.Position());
    case p_anim: return CreateAnim(balloon.Position());
    case p_party: ManagerSounds::PlayEffect(balloon.arraySoundClips.at(0)); return;
    case p_music: ManagerSounds::PlayEffect(Utils::GetRandomElement(balloon.arraySoundClips)); return;
    case v_boost:
    case v_flip:
    case v_dance:
      ManagerSounds::PlayEffect(balloon.arraySoundClips.at(0));
      return SC_ItemCorrectSecond->Activate2(icon->Position(), icon->sprite,
                                             {this, [this, type] { ActionBalloonPopEvent(type); }});
    case secondary:
      SC_ItemCorrectSecond->Activate2(icon->Position(), icon->sprite);
      return SayName(balloon.dataElement);
    default: return;
  }
}

// What the pop means is settled at once, so that a second finger can't count an element twice; it is shown and reported
// when the picture has reached its slot.
void ModifiedBalloonSystem::Collect(const ItemBalloon& balloon) {
  const DataElement& element = balloon.dataElement;
  size_t index = GetElementIndex(element.elementID);
  std::optional<BS_Status> due = CountPop(index);
  SayName(element);

  bool isColor = _dataLevel->valueType == ValueType::color;
  Color color = dataGuid->GetColor(element.colorSprite);
  auto arrive = [this, index, due, popped = _arrayLastPopedBalloons, lit = isColor ? color : Color::White] {
    SC_ProgressIndicator->Activate(index, lit);
    CallBack_Collected();
    if (due == BS_Status::FINISH || (due && _state == State::Running)) CallBack_Status(popped, *due);
  };
  SC_ItemCorrect->Activate(balloon.SR_Icon->Position(), SC_ProgressIndicator->GetPosition(index),
                           element.sprite ? element.sprite : balloon.SR_Body->sprite, color,
                           _dataLevel->valueType == ValueType::numchar, {this, arrive});
  if (isColor) SC_ItemCorrect->SetColorBalloonData(color);
  SC_ItemCorrect->ShowCount(std::atoi(element.elementID.c_str()));  // none for what isn't a number
}

size_t ModifiedBalloonSystem::GetElementIndex(const std::string& elementID) const {
  auto found = std::ranges::find(_arrayElements, elementID, &DataElement::elementID);
  return static_cast<size_t>(found - _arrayElements.begin());
}

// An element that is collected already still counts towards the next little game.
std::optional<BS_Status> ModifiedBalloonSystem::CountPop(size_t index) {
  int minigameMax = _dataLevel->minigameCount;
  ++_popCount;
  _arrayLastPopedBalloons.push_back(_arrayElements.at(index));
  if (std::ssize(_arrayLastPopedBalloons) > minigameMax) _arrayLastPopedBalloons.erase(_arrayLastPopedBalloons.begin());
  if (_indexValue == _arrayElements.size()) return std::nullopt;
  if (index == _indexValue) {
    ++_indexValue;
    if (_isLetters) RememberLetters(_indexValue);
  }
  if (_indexValue == _arrayElements.size()) return BS_Status::FINISH;
  if (minigameMax > 0 && _popCount % minigameMax == 0) return BS_Status::KW_TIME;
  return std::nullopt;
}

void ModifiedBalloonSystem::ShowWeather(const ItemBalloon& balloon) {
  SC_ItemCorrectSecond->Activate2(balloon.SR_Icon->Position(), balloon.SR_Icon->sprite);
  SC_WeatherSystem->PlayWeather(balloon.balloonType, balloon.Position());
  auto sayAfter = [this](float seconds, const std::string& line) {
    CallLater(seconds, [line] { ManagerSounds::PlayEffect(line); });
  };
  const std::vector<std::string>& lines = balloon.arraySoundClips;
  if (balloon.balloonType == BalloonType::w_candy) {
    sayAfter(0.5f, lines.at(0));
    sayAfter(1, lines.at(Utils::FlipCoin() ? 1 : 2));
  } else if (balloon.balloonType == BalloonType::w_rainbow) {
    sayAfter(0.1f, lines.at(0));
    sayAfter(0.6f, lines.at(1));
  } else {
    sayAfter(0.5f, Utils::GetRandomElement(lines));
  }
}

void ModifiedBalloonSystem::CreateGift(Vec3 p) {
  auto idle = std::ranges::find_if(arrayPresents, [](auto& present) { return present->IsIdle(); });
  if (idle != arrayPresents.end()) (*idle)->Activate(p, Utils::GetRandomElement(dataGuid->arrayGifts));
}

void ModifiedBalloonSystem::CreateAnim(Vec3 p) { Utils::GetRandomElement(arrayItemAnims)->Activate(p); }

}  // namespace lumo::BalloonAdventure
