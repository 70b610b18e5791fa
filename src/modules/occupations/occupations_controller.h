#pragma once

#include "framework/core/game_controller_base.h"
#include "modules/occupations/trade.h"

namespace lumo::Occupations {

inline constexpr const char *kLobbyScene = "Pw_Occupations_Lobby", *kCharacterScene = "Pw_Occupations_Character_Scene",
                            *kPlayScene = "Pw_Occupations_Game_Play";

// Changes between the module's scenes behind a loading panel. A change is refused while one runs.
class OccupationsSceneLoader : public Component {
  FIELDS(Component, _fadeImage, _iconTransform, _panel)
 public:
  static bool IsChanging() { return _instance->_change.IsRunning(); }
  // Unloads those of the list that are there, then loads the other unless it is.
  static void ChangeScene(std::vector<std::string> scenesToUnload, std::string sceneToLoad, Callback<> onLoaded = {});
  static void GoToLobby();  // with a farewell
  static Routine Load(std::string sceneName);
  static void UnloadAll();  // one that is on its way, too

  void OnWake() override { _instance = this; }
  void OnUpdate() override;

 private:
  Routine Change(std::vector<std::string> scenesToUnload, std::string sceneToLoad, Callback<> onLoaded);
  Routine Fade(float alpha);

  static inline Ref<OccupationsSceneLoader> _instance;
  Ref<Image> _fadeImage;
  Ref<Transform> _iconTransform;
  Ref<CanvasGroup> _panel;
  std::string currentSceneName;
  SceneOperation _load;
  RoutineHandle _change;
};

// Each game of the module is one trade: it opens that character's scene, and takes over again when the child leaves.
class OccupationsController : public GameControllerBaseOf<ModuleStartData> {
 public:
  struct OccupationsData {
    Ref<ModuleGameData> dataGames;
    CharacterType characterType = CharacterType::Undifined;
    RECORD(dataGames, characterType)
  };
  FIELDS(GameControllerBase, _occupationsDataList)

  void StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) override;
  void OnGameExit();
  const Ref<AbstractExitButton>& ExitButton() const { return _exitButtonInstance; }

 private:
  Routine LoadOccupationsGame();

  std::vector<OccupationsData> _occupationsDataList;
  bool _isLeaving = false;
};

}  // namespace lumo::Occupations
