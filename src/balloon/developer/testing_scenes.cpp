// Scenes in which a developer tries one piece of the ride alone: `make inspect SCENE=TryVehicles`. Their commands are
// bound to the buttons of a menu. A release has none of this.
#ifndef NDEBUG

#include "balloon/minigames/child_helper.h"
#include "balloon/ride/game_controller.h"
#include "balloon/ride/indicator_memory.h"
#include "balloon/ride/module.h"
#include "balloon/ride/splash.h"
#include "balloon/utils.h"
#include "framework/core/scene_loader.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::BalloonAdventure {

using Action = VehicleBase::VehicleAction;
using Balloons = ModifiedBalloonSystem::State;

// The names double as text: EnumName turns them into the names of templates, and TryParseEnum
// reads them back from a menu's choice. Whoever renames one must rename its template too.
enum class VehicleName {
  Jeep_Green,
  Jeep_Blue,
  Jeep_Yellow,
  Jeep_Purple,
  Traktor,
  Submarine,
  AirPlane,
  Helicopter,
  ShipSmall_Yellow
};

static Ref<SceneObject> GetVehicleByName(VehicleName name) {
  // An empty name means that the value is none of the enum's, so there is no template to look for.
  if (EnumName(name).empty()) throw std::invalid_argument("vehicleName not specified");
  return FindTemplate(EnumName(name));
}

static Ref<SceneObject> GetVehicle(const std::string& levelName) {
  using enum VehicleName;
  static const std::map<std::string, VehicleName> kVehicles{
      {"jungle", Jeep_Green}, {"dino", Jeep_Blue},    {"safari", Jeep_Yellow},
      {"yard", Jeep_Purple},  {"farm", Traktor},      {"underwater", Submarine},
      {"air", AirPlane},      {"arctic", Helicopter}, {"sea", ShipSmall_Yellow}};
  if (auto found = kVehicles.find(levelName); found != kVehicles.end()) return GetVehicleByName(found->second);
  // The classic level has no vehicle and gets null without an error. PlaceVehicle takes null and
  // places nothing.
  if (levelName != "classic") Log::Error("vehicle not defined");
  return nullptr;
}

static void SetCaption(const Ref<SceneObject>& button, std::string text) {
  // The label is expected on the button's first child. An empty reference is passed over, as when
  // no button is selected.
  if (button) button->transform->Children().at(0)->Get<Label>()->text = std::move(text);
}

// ---- what the scenes share

// A list to choose from, a button that brings what was chosen and one that takes it away.
class TestingMenu : public Component {
  FIELDS(Component, _menu, _spawnBtn, _hideBtn, _menuName, _choice)
  METHODS(Component, Trigger_ShowOrHideMenu)

  void Trigger_ShowOrHideMenu() {
    bool opens = !_menu->IsActive();
    _menu->SetActive(opens);
    _spawnBtn->SetActive(!opens);
    // The new caption goes to the button that was just pressed, so this has to be called from a
    // button.
    SetCaption(Utils::SelectedUiObject(), (opens ? "Close " : "Open ") + _menuName);
    if (!opens) OnMenuClosed();
  }

 protected:
  virtual void OnMenuClosed() {}
  void Choose(std::string choice) {
    _choice = std::move(choice);
    // Goes through all images of the menu, so that the earlier choice turns white again when the
    // pressed button turns green.
    for (auto& image : Utils::GetAllChildOfType<Image>(_menu->transform))
      image->color = Utils::SelectedUiObject() == image->object ? Color{0, 1, 0, 1} : Color::White;
  }
  void ShowHideButton(bool isSpawned) {
    _spawnBtn->SetActive(!isSpawned);
    _hideBtn->SetActive(isSpawned);
  }

  Ref<SceneObject> _spawnBtn, _hideBtn;
  std::string _choice;

 private:
  Ref<SceneObject> _menu;
  std::string _menuName;
};

// What is brought can start and stop, and has more buttons while it moves.
class DrivingMenu : public TestingMenu {
  FIELDS(TestingMenu, _actionsMenu, _vehicleSubActions, _startMovingBtn, _stopMovingBtn)
  METHODS(TestingMenu, Trigger_StartMoving, Trigger_StopMoving, Trigger_PerformFlip, Trigger_PerformDance,
          Trigger_GoBoost)

  void Trigger_StartMoving() {
    ShowStopButton(true);
    StartMoving();
  }
  void Trigger_StopMoving() {
    ShowStopButton(false);
    StopMoving();
  }
  void Trigger_PerformFlip() { TryMakeAction(Action::Flip); }
  void Trigger_PerformDance() { TryMakeAction(Action::Dance); }
  void Trigger_GoBoost() {
    // The vehicle decides first: if there is none or it refuses the boost, OnBoost isn't called
    // and the level gets none either.
    if (TryMakeAction(Action::Boost)) OnBoost();
  }

 protected:
  virtual void StartMoving() {
    if (!_spawnedVehicle) return;
    _spawnedVehicle->StartVehicle();
    _vehicleSubActions->SetActive(true);
  }
  virtual void StopMoving() {
    if (_spawnedVehicle) _spawnedVehicle->StopVehicle(true);
    _vehicleSubActions->SetActive(false);
  }
  virtual void OnBoost() {}

  // Used when something has come and when it has gone. Both ways lead back to standing, with the
  // start button shown and the actions for driving hidden.
  void ShowActions(bool isSpawned) {
    SetCaption(_hideBtn, "Hide " + _spawnedName);
    ShowHideButton(isSpawned);
    _actionsMenu->SetActive(isSpawned);
    ShowStanding();
  }
  void ShowStanding() {
    ShowStopButton(false);
    _vehicleSubActions->SetActive(false);
  }
  void PlaceVehicle(const Ref<SceneObject>& original, const Ref<Transform>& parent, Vec3 point, Callback<> onThere) {
    // Without an original onThere is never called, so a caller can't count on it to bring up the
    // buttons.
    if (!original) return;
    _spawnedVehicle = CopyAt(original, point, parent)->Get<VehicleBase>();
    _spawnedVehicle->Init(point);
    _spawnedVehicle->Activate(std::move(onThere));
  }
  void RemoveVehicle() {
    // Returns early without a vehicle, so UnloadLevel can call this for a level that was shown
    // alone.
    if (!_spawnedVehicle) return;
    _spawnedVehicle->Deactivate();
    ManagerSounds::StopSound(VehicleBase::SfxName::engineSfx);
  }

  Ref<SceneObject> _vehicleSubActions;
  Ref<VehicleBase> _spawnedVehicle;
  std::string _spawnedName;  // the choice may change while it is there

 private:
  // The spawn button was hidden while the menu was open; it comes back with the name of the latest
  // choice.
  void OnMenuClosed() override { SetCaption(_spawnBtn, "Spawn " + _choice); }
  bool TryMakeAction(Action action) { return _spawnedVehicle && _spawnedVehicle->TryMakeAction(action); }
  void ShowStopButton(bool isMoving) {
    _startMovingBtn->SetActive(!isMoving);
    _stopMovingBtn->SetActive(isMoving);
  }

  Ref<SceneObject> _actionsMenu, _startMovingBtn, _stopMovingBtn;
};

// ---- a vehicle

class VehiclesTestingScene : public DrivingMenu {
  FIELDS(DrivingMenu, _vehicleLandPos)
  METHODS(DrivingMenu, Trigger_ChooseVehicle, Trigger_SpawnVehicle, Trigger_HideVehicle)

  void Trigger_ChooseVehicle(VehicleName name) { Choose(std::string(EnumName(name))); }
  void Trigger_SpawnVehicle() {
    VehicleName name{};
    // A choice that is empty or no vehicle's name ends here, and so does a second press while a
    // vehicle is there.
    if (_spawnedVehicle || !TryParseEnum(_choice, name)) return;
    _spawnedName = _choice;
    // The buttons change when the vehicle reports that it is there, not at the press. Until then
    // _spawnedVehicle already keeps a second one away.
    PlaceVehicle(GetVehicleByName(name), _vehicleLandPos, _vehicleLandPos->Position(),
                 {this, [this] { ShowActions(true); }});
  }
  void Trigger_HideVehicle() {
    RemoveVehicle();
    ShowActions(false);
  }

 private:
  Ref<Transform> _vehicleLandPos;
};
REGISTER_TYPE(VehiclesTestingScene)

// ---- a level: alone, with its vehicle, with balloons too

class LevelTestingScene : public DrivingMenu {
  FIELDS(DrivingMenu)
  METHODS(DrivingMenu, Trigger_ChooseLevel, Trigger_SpawnLevel, Trigger_HideLevel, Trigger_PerformBoost)

  void Trigger_ChooseLevel() { Choose(Utils::SelectedUiObject()->name); }
  void Trigger_SpawnLevel() {
    // LoadLevel sets the name first and UnloadLevel clears it last, so a press while a level is
    // coming, there or going does nothing.
    if (_spawnedName.empty()) StartRoutine(LoadLevel());
  }
  void Trigger_HideLevel() {
    // Ends a routine that is still under way, such as a load, which could otherwise go on while
    // the level is taken down. It must come before the unloading starts, or it would stop that
    // too.
    StopRoutines();
    StartRoutine(UnloadLevel());
  }
  // Boosts the level without asking a vehicle, unlike Trigger_GoBoost, which does nothing where
  // there is none.
  void Trigger_PerformBoost() { OnBoost(); }

 protected:
  virtual void OnLevelLoaded() {}
  virtual void OnLevelGone() {}
  // A level alone has no vehicle to start, so only the buttons change.
  void StartMoving() override { _vehicleSubActions->SetActive(true); }

  Ref<LevelManager> _currentSpawnedLevel;

 private:
  void OnBoost() override {
    if (_currentSpawnedLevel) _currentSpawnedLevel->PerformBoost();
  }
  Routine LoadLevel() {
    _spawnedName = _choice;
    co_await SceneLoader::LoadSceneAsync(_spawnedName, LoadSceneMode::Additive, {});
    // Shown before the level's manager is looked for, so a scene that has none can still be taken
    // away.
    ShowActions(true);
    _currentSpawnedLevel = FindFirst<LevelManager>();
    if (!_currentSpawnedLevel) co_return;
    _currentSpawnedLevel->Init();
    OnLevelLoaded();
  }
  Routine UnloadLevel() {
    // The vehicle is dealt with while the level still exists, since it was placed under the
    // level's transform. The name goes last because the scene is unloaded by it and ShowActions
    // still writes it on the button.
    RemoveVehicle();
    OnLevelGone();
    if (Scenes::IsLoaded(_spawnedName)) co_await Scenes::Unload(_spawnedName);
    ShowActions(false);
    _spawnedName.clear();
  }
};
REGISTER_TYPE(LevelTestingScene)

class LevelAndVehicleTestScene : public LevelTestingScene {
  FIELDS(LevelTestingScene)

 protected:
  // Goes back to DrivingMenu's version, past that of LevelTestingScene, as here there is a vehicle
  // to start.
  void StartMoving() override { DrivingMenu::StartMoving(); }

 private:
  void OnLevelLoaded() override {
    // Only a level run by a SimpleLevelManager gets a vehicle; with another manager it stays as it
    // was loaded.
    if (!_currentSpawnedLevel.As<SimpleLevelManager>()) return;
    // LoadLevel has already shown the actions, so the arrival only sets them back to standing.
    PlaceVehicle(GetVehicle(_spawnedName), _currentSpawnedLevel->transform, _currentSpawnedLevel->VehiclePoint(),
                 {this, [this] { ShowStanding(); }});
  }
};
REGISTER_TYPE(LevelAndVehicleTestScene)

class LevelBalloonsAndVehicleTest : public LevelAndVehicleTestScene {
  FIELDS(LevelAndVehicleTestScene, _balloonSystem)
  METHODS(LevelAndVehicleTestScene, StartBalloons, ContinueBalloons, StopBalloons)

  void StartBalloons() { StartRoutine(_balloonSystem->Activate("numbers", "air", BalloonMode::ANGLE)); }
  void ContinueBalloons() { _balloonSystem->SetState(Balloons::Running); }
  void StopBalloons() {
    // A system that is stopped must not become paused: StartMoving tells by that state whether to
    // activate the balloons or to let them go on.
    if (_balloonSystem->GetState() == Balloons::Running) _balloonSystem->SetState(Balloons::Paused);
  }

 private:
  // The time that the vehicle still drives after the balloons were paused.
  static constexpr float kFlyOffSeconds = 7.5f;

  void StartMoving() override {
    if (!_spawnedVehicle) return;
    // For example, stop at 0 seconds and start at 3: the old routine would still halt the vehicle
    // at 7.5. This stands before StartBalloons, whose own routine would be stopped with it
    // otherwise.
    StopRoutines();  // a stop that is still to come
    _balloonSystem->GetState() == Balloons::Stopped ? StartBalloons() : ContinueBalloons();
    LevelAndVehicleTestScene::StartMoving();
  }
  void StopMoving() override {
    // The stop button changes at once, but the vehicle and its actions follow only when the
    // routine has waited.
    if (_spawnedVehicle) StartRoutine(StopAfterBalloons());
  }
  Routine StopAfterBalloons() {
    StopBalloons();
    co_await Seconds(kFlyOffSeconds);
    LevelAndVehicleTestScene::StopMoving();
  }
  void OnLevelGone() override { StopBalloons(); }

  Ref<ModifiedBalloonSystem> _balloonSystem;
};
REGISTER_TYPE(LevelBalloonsAndVehicleTest)

// The menus only give commands. This makes the ride's step of each frame, or nothing would roll or fly.
class TestingTreadmill : public Component {
  FIELDS(Component, _whileShown)

  void OnUpdate() override {
    // The way covered in this frame: at 60 frames a second, a sixtieth of RegularSpeed. While the
    // object is hidden it is 0, but the updates below still run.
    float way = _whileShown->IsActiveInHierarchy() ? GameController::RegularSpeed * Time::Delta() : 0;
    // The three are looked up in each frame, since the menus bring and remove them. They get the
    // same way, which keeps them in step.
    if (auto level = FindFirst<LevelManager>()) level->UpdateFrame(way);
    if (auto vehicle = FindFirst<VehicleBase>()) vehicle->UpdateFrame(way);
    if (auto balloons = FindFirst<ModifiedBalloonSystem>()) balloons->UpdateFrame(way);
  }

 private:
  Ref<SceneObject> _whileShown;
};
REGISTER_TYPE(TestingTreadmill)

// Shows the popped balloons that a little game would be made of, whenever one is due.
class MemoryRow : public Component {
  FIELDS(Component, _balloonSystem, _memory, _slots)

  void OnFirstFrame() override { _balloonSystem->CallBack_Status = {this, &MemoryRow::Show}; }

 private:
  void Show(Elements popped, BS_Status) {
    // Emptied first, so that the row shows this batch and not the earlier ones as well.
    _memory->ClearMemory(0);
    for (auto& element : popped)
      _memory->AddInMemory(nullptr, element.sprite, IndicatorMemory::GetFromColorType(element.colorSprite),
                           element.sound);
    auto& blown = _memory->BlownBalloons();
    // The shorter of the two lists sets the end; a slot beyond it keeps the picture it had.
    for (size_t i = 0; i < std::min(blown.size(), _slots.size()); ++i) {
      ShowFitted(_slots[i], blown[i].sprite, {1, 1});
      _slots[i]->color = blown[i].color;
    }
  }

  Ref<ModifiedBalloonSystem> _balloonSystem;
  Ref<IndicatorMemory> _memory;
  std::vector<Ref<SpriteRenderer>> _slots;
};
REGISTER_TYPE(MemoryRow)

// ---- a little game

class MinigamesTestingScene : public TestingMenu {
  FIELDS(TestingMenu, _dataGuid, _floor, _balloonSprite, _balloonSpriteLittle, _balloonSfx)
  METHODS(TestingMenu, Trigger_ChooseMinigame, Trigger_SpawnMinigame, Trigger_HideMinigame)

  void Trigger_ChooseMinigame(std::string minigameName) { Choose(std::move(minigameName)); }
  void Trigger_SpawnMinigame() {
    ShowHideButton(true);
    Ref<SceneObject> original = FindTemplate(_choice);
    // One game at a time, and none for a choice without a template.
    if (_spawnedMinigame || !original) return;
    _spawnedMinigame = Copy(original, _floor)->Get<MinigameManager>();
    // The game gets its data before Init and is activated after that. Its bounds lie around the
    // floor's position and reach as far to the sides as the screen, with no height.
    _spawnedMinigame->dataGuid = _dataGuid;
    _spawnedMinigame->SetData(GetBalloonsData());
    _spawnedMinigame->Init(false);
    _spawnedMinigame->Activate({_floor->Position(), {Utils::ScreenBounds2D().extents.x, 0, 0}}, {});
    // A finished game leaves by the same way as one that is hidden by the button.
    _spawnedMinigame->callback_finish = {this, &MinigamesTestingScene::Trigger_HideMinigame};
  }
  void Trigger_HideMinigame() {
    ShowHideButton(false);
    ChildHelper::Stop();
    // Both the button and the game's own end lead here, so there may be no game left to destroy.
    if (_spawnedMinigame) Destroy(Ref<SceneObject>(_spawnedMinigame->object));
  }

 private:
  Elements GetBalloonsData() const {
    using enum ColorType;
    auto balloon = [this](std::string id, ColorType color) {
      // The values stand in the order of DataElement's fields, so a field added in between there
      // must be added here too.
      return DataElement{std::move(id), _balloonSprite, _balloonSpriteLittle, _balloonSfx, color, {green, blue, red}};
    };
    // Three balloons with the same pictures and sound, told apart by id and colour only.
    return {balloon("id1", green), balloon("id2", red), balloon("id3", blue)};
  }

  Ref<DataGuid> _dataGuid;
  Ref<Transform> _floor;
  Ref<Sprite> _balloonSprite, _balloonSpriteLittle;
  std::string _balloonSfx;
  Ref<MinigameManager> _spawnedMinigame;
};
REGISTER_TYPE(MinigamesTestingScene)

// ---- the title screen

// When it has played, a balloon is let go.
class SplashTestingScene : public Component {
  FIELDS(Component, _splash, _balloon, _icon, _slider)

  void OnWake() override {
    _splash->CallBack = {this, [this] { LetGo(); }};
    _slider->Show();
  }

 private:
  void LetGo() {
    // Chance picks only the hue. The fixed saturation and full brightness keep the balloon from
    // turning out grey or dark.
    _balloon->SetBodyData(Color::FromHsv(Random::Value(), 0.7f, 1));
    _balloon->SetBalloonIcon(_icon);
    _balloon->Activate({0, -4, 0}, 3, 10, 30, 3);
  }

  Ref<SceneSplash> _splash;
  Ref<ItemBalloonFake> _balloon;
  Ref<Sprite> _icon;
  Ref<ExitSystem> _slider;
};
REGISTER_TYPE(SplashTestingScene)

// ---- a whole ride, without lobby, analytics or a way out

class BalloonEditorStarter : public Component {
  FIELDS(Component, dataBalloon, gamePlayType, _startBtn)
  METHODS(Component, StartGame)

  void StartGame() {
    // Hidden before the routine starts, so a second press can't load the ride twice.
    _startBtn->SetActive(false);
    StartRoutine(LoadRide());
  }

 private:
  Routine LoadRide() {
    co_await NextFrame();
    Ref<GameController> ride = FindFirst<GameController>();
    // The controller is given the balloon system before it loads the level.
    ride->Init(FindFirst<ModifiedBalloonSystem>());
    Log::Info("Start Loading ");
    // The kind of ride is passed as text, by its name in the enum: GamePlayType::letters goes as
    // "letters".
    ride->LoadLevel(dataBalloon->SceneName(), dataBalloon->LoadVehicle(), std::string(EnumName(gamePlayType)));
  }

  Ref<DataBallonGames> dataBalloon;
  GamePlayType gamePlayType = GamePlayType::letters;
  Ref<SceneObject> _startBtn;
};
REGISTER_TYPE(BalloonEditorStarter)

}  // namespace lumo::BalloonAdventure

#endif
