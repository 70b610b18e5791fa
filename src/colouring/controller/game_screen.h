#pragma once

#include "colouring/controller/gallery_renderer.h"
#include "colouring/lobbies/artboard_lobby.h"
#include "colouring/painting/painting_base.h"
#include "framework/core/module_data.h"
#include "toolkit/minigame/child_helper.h"

namespace lumo::Colouring {

// The controls that each mode has.
class GameUIContoller : public Component {
  FIELDS(Component, Go_ColorintUI, Go_GlowUI, Go_ShareButton, Go_DeleteButton, GO_UndoButton, GO_Gallery)
  Ref<SceneObject> Go_ColorintUI, Go_GlowUI, Go_ShareButton, Go_DeleteButton, GO_UndoButton, GO_Gallery;
  void SetGamePlayViewFrom(GamePlayMode mode);
  void ShowGameUI() { SetActive(true); }
  void HideGameUI() { SetActive(false); }
};

// The child chooses a page or gets a blank sheet, and paints. Leaving a picture saves it; after a page comes the choice
// again, after a blank sheet the end.
class ColoringController : public Component {
  FIELDS(Component, arrayPaintingSystem, SC_CategoryLobby, SC_CommandInvoker, SC_renderArtboard, SC_GameUIContoller,
         SC_ChildHelper, backMusic, _confetti)
  METHODS(Component, Trigger_ButtonClick_Clear, Trigger_ButtonClick_Undo, Trigger_ButtonClick_Share)
  Event<> GameEndEvent;
  Ref<PaintingBase> SC_ActiveColorSystem;

  void Initialize(const Ref<ModuleGameData>& game, const Ref<ModuleData>& module);
  void StartGame(GamePlayMode mode, const Ref<DataColoringCategory>& category,
                 const Ref<AbstractExitButton>& exitButton);
  void StartGameFromLobby(const Ref<LayeredPicture>& page, bool isLeftHand = false);  // no page: a blank sheet
  void SetHand(bool isLeftHand);                                                      // mirrors the screen
  const Ref<DataColoringCategory>& Category() const { return dataColoringCategory; }
  static std::string ProcessGameID(const std::string& gameID, const std::string& moduleGameName);

  void Trigger_ButtonClick_Hide();
  void Trigger_ButtonClick_Clear();
  void Trigger_ButtonClick_Undo();
  void Trigger_ButtonClick_Share();

  void OnUpdate() override;
  void OnAppPause(bool paused) override;
  void OnAppFocus(bool focused) override;

 private:
  bool HasPages() const;
  Routine OpenPage(Ref<LayeredPicture> page);
  bool IsWorthSaving() const;
  void KeepNowAndThen();
  void ForgetWhenBlank();
  void KeepNews();
  Ref<PaintingBase> InitActivePaintSystem(GamePlayMode mode) const;
  void SaveAndLeave();
  void AfterPicture();
  void ShowPages();
  void EndGame();
  void ClearColoringSystem();
  void ApplaudWhenFinished();
  void LetThemePlay(const DataColoringCategory& theme);
  void NoticeFirstStroke();
  void ShowHint();

  std::vector<Ref<PaintingBase>> arrayPaintingSystem;
  Ref<ColoringElementsLobby> SC_CategoryLobby;
  Ref<CommandInvoker> SC_CommandInvoker;
  Ref<GalleryRenderer> SC_renderArtboard;
  Ref<GameUIContoller> SC_GameUIContoller;
  Ref<ChildHelper> SC_ChildHelper;
  std::string backMusic;
  Ref<ParticleSystem> _confetti;

  Ref<ModuleData> _moduleData;
  Ref<ModuleGameData> _moduleGameData;
  GamePlayMode activeGamePlayMode = GamePlayMode::SIMPLE_PAINTING;
  Ref<DataColoringCategory> dataColoringCategory;
  Ref<AbstractExitButton> ExitButton;
  Ref<ItemArtboard> _activeArtboard;
  bool _hasTouchedPicture = false, _isApplauded = false, _isLeaving = false;
  double _lastTouch = 0;
  std::optional<double> _firstNewsAt;  // since the picture was last saved
};

}  // namespace lumo::Colouring
