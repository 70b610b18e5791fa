/*
 * Describes games as data assets, groups them into modules and carries one chosen game, with its
 * module and the place of the tap, to the code that starts it. A module refers to its games, and
 * Init writes the module's name into each. The analytics ID is built from that copy, so Init has
 * to run before the ID is read if the game's own name may differ.
 */
#pragma once

#include "framework/core/analytics/game_parameters.h"
#include "framework/core/scene_reference.h"

namespace lumo {

// One game of a module.
class ModuleGameData : public DataAsset {
  FIELDS(DataAsset, _moduleName, _displayName, _sceneReference, _isComingSoon, _playAudioOnGameStart)

  std::string AnalyticsID() const { return _moduleName + "_" + _displayName; }
  const std::string& SceneName() const { return _sceneReference.SceneName(); }
  const std::string& ModuleName() const { return _moduleName; }
  // Init calls this for each listed game, so a game listed in two modules carries the name of the
  // one initialized last.
  void SetModuleName(std::string name) { _moduleName = std::move(name); }
  const std::string& DisplayName() const { return _displayName; }
  bool IsComingSoon() const { return _isComingSoon; }
  void SetIsComingSoon(bool value) { _isComingSoon = value; }
  bool PlayAudioOnGameStart() const { return _playAudioOnGameStart; }  // it speaks its own first line
  void SetPlayAudioOnGameStart(bool value) { _playAudioOnGameStart = value; }
  // The base adds no parameters and returns false; the cast to void only keeps the unused argument
  // from raising a warning.
  virtual bool GetExtraAnalyticsParameters(GameParameterBuilder& parameters) const { return (void)parameters, false; }

 private:
  std::string _moduleName, _displayName;
  SceneReference _sceneReference;
  bool _isComingSoon = false, _playAudioOnGameStart = false;
};

// A collection of games on one theme, and the scene that holds its controller.
class ModuleData : public DataAsset {
  FIELDS(DataAsset, _moduleName, _sharedScene, _moduleGameDataList)

  const std::string& ModuleName() const { return _moduleName; }
  const std::string& SharedScene() const { return _sharedScene.SceneName(); }
  // Refers to the asset's own list, so it must not be kept longer than the asset.
  const std::vector<Ref<ModuleGameData>>& ModuleGameDataList() const { return _moduleGameDataList; }
  // Compares references, not names.
  bool Contains(const Ref<ModuleGameData>& moduleGame) const;
  void Init();  // tells its games which module they belong to

 private:
  std::string _moduleName;
  SceneReference _sharedScene;
  std::vector<Ref<ModuleGameData>> _moduleGameDataList;
};

// What a lobby asks of a module: this game, tapped there.
class IModuleStartData {
 public:
  virtual ~IModuleStartData() = default;
  virtual Ref<ModuleGameData> ModuleGame() const = 0;
  virtual Ref<ModuleData> ModuleIdentifier() const = 0;
  virtual Vec3 ClickPosition() const = 0;
  // Hands out a reference that can be written to: what one caller adds is there for the next one
  // that reads the same start data.
  virtual GameParameterBuilder& GetExtraAnalyticsParameters() = 0;
};

class ModuleStartData : public IModuleStartData {
 public:
  ModuleStartData(Ref<ModuleGameData> moduleGameData, Ref<ModuleData> moduleIdentifier, Vec3 clickPosition)
      : _moduleGameData(std::move(moduleGameData)),
        _moduleIdentifier(std::move(moduleIdentifier)),
        _clickPosition(clickPosition) {}
  Ref<ModuleGameData> ModuleGame() const override { return _moduleGameData; }
  Ref<ModuleData> ModuleIdentifier() const override { return _moduleIdentifier; }
  Vec3 ClickPosition() const override { return _clickPosition; }
  GameParameterBuilder& GetExtraAnalyticsParameters() override { return _gameParameters; }

 private:
  Ref<ModuleGameData> _moduleGameData;
  Ref<ModuleData> _moduleIdentifier;
  Vec3 _clickPosition;
  GameParameterBuilder _gameParameters;
};

}  // namespace lumo
