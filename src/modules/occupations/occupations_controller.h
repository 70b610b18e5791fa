#pragma once

#include "framework/core/game_controller_base.h"
#include "modules/occupations/trade.h"

namespace lumo::Occupations {

inline constexpr const char *kLobbyScene = "Pw_Occupations_Lobby", *kCharacterScene = "Pw_Occupations_Character_Scene",
                            *kPlayScene = "Pw_Occupations_Game_Play";

// A scene's number. The first is the module's own, which stays below the others and shows its front page.
enum class SceneName { Pw_Main_Scene, Pw_Occupations_Intro, Pw_Occupations_Character, Pw_Occupations_Game_Play };

// Changes between the module's scenes behind a loading panel. A change is refused while one runs.
class OccupationsSceneLoader : public Component {
  FIELDS(Component, _fadeImage, _iconTransform, _panel, _frontPage)
 public:
  static bool IsChanging() { return _instance->_change.IsRunning(); }
  // Unloads those of the list that are there, then loads the other unless it is.
  static void UnloadScene(std::vector<std::string> scenesToUnload, std::string sceneToLoad, Callback<> onLoaded = {});
  static void LoadScene(SceneName sceneName);  // in place of all that were added to the first
  static void GoToLobby();                     // with a farewell
  static Routine Load(std::string sceneName);
  static void UnloadAll();  // one that is on its way, too

  void OnWake() override { BecomeTheOnly(_instance, this); }
  void OnUpdate() override;

 private:
  Routine Change(std::vector<std::string> scenesToUnload, std::string sceneToLoad, Callback<> onLoaded);
  Routine ChangeByNumber(SceneName sceneName);
  Routine BringLoadingUp();
  Routine BringLoadingDown();
  Routine Fade(float alpha);

  static inline Ref<OccupationsSceneLoader> _instance;
  Ref<Image> _fadeImage;
  Ref<Transform> _iconTransform;
  Ref<CanvasGroup> _panel;
  Ref<SceneObject> _frontPage;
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
