#pragma once

#include "engine/video/video.h"
#include "framework/core/analytics/game_parameters.h"
#include "framework/core/server/server_answers.h"
#include "framework/ui/screen/screen_utils.h"

namespace lumo::Tales {

// The app's own tales, made by tools/content/films.js. Its addresses are files of the content, "{language}" in them is
// the app's; those of any other catalogue are only ever asked of the web.
class BuiltInModuleConfig : public ModuleConfig {
  FIELDS(ModuleConfig, fairyTales)
};

// What the child did, for the analytics.
class MiniGame_VideoPlayerAnalytics : public Component {
  FIELDS(Component)
  METHODS(Component, ReadingModeToggleClicked, SeekButtonsToggleClicked, RewindClicked)
  int _pauseCount = 0, _backCount = 0, _nextCount = 0;
  std::vector<std::string> _watchHistory;
  int _seekStatus = 1, _narratorStatus = 1;

  void VideoStarted(const std::string& name) { _watchHistory.push_back(name); }
  void ReadingModeToggleClicked() { _narratorStatus ^= 1; }
  void SeekButtonsToggleClicked() { _seekStatus ^= 1; }
  void RewindClicked(bool isForward) { ++(isForward ? _nextCount : _backCount); }
  GameParameterBuilder GetAnalyticsData() const;
};

// Another tale to watch: its picture and its name.
class MiniGame_VideoPlayerSuggestionBox : public Component {
  FIELDS(Component, Image_Thumbnail, Text_Name)
  METHODS(Component, Trigger_ButtonClick_OnThumbnailClicked)
  Ref<Image> Image_Thumbnail;
  Ref<Label> Text_Name;

  void SetData(const FairyTaleCustomData& tale, bool isBuiltIn, Callback<FairyTaleCustomData> action);
  void Trigger_ButtonClick_OnThumbnailClicked();
  void OnDestroy() override { download_.Cancel(); }

 private:
  void OnDownloaded(const HttpResponse& answer);
  void ShowThumbnail(const std::string& bytes);

  FairyTaleCustomData _dataVideoPlayer;
  Callback<FairyTaleCustomData> _onClick;
  HttpCall download_;
};

// Shows a tale's film like a book: a voice reads it, or keeps quiet for a parent; pages turn; others follow at its end.
class MiniGame_VideoPlayer : public Component {
  FIELDS(Component, _isReadingMode, SC_Analytics, VP_VideoPlayer, Slider_ProgressFill, arraySeekButtons, _pageControls,
         _panelDimPanelGO, Panel_VideoPaused, Panel_VideoPlaying, Panel_VideoFinished, Panel_Suggestions,
         GO_ItemSuggestionBox)
  METHODS(Component, Trigger_ButtonClick_ToggleReadingMode, Trigger_ButtonClick_ToggleSeekButtons,
          Trigger_Slider_OnPageSliderChanged, Trigger_ButtonClick_PreviousSubtitleClicked,
          Trigger_ButtonClick_NextSubtitleClicked, Trigger_ButtonClick_RestartVideo, Trigger_ButtonClick_ExitGame,
          Trigger_ButtonClick_PauseGame, DebugSkipVideo)
  Event<GameParameterBuilder, RequestStatus> CallBack_GameExit;
  Ref<ModuleConfig> _moduleConfig;  // where its tales come from

  void Initialize(FairyTaleCustomData tale);

  void Trigger_ButtonClick_PreviousSubtitleClicked();
  void Trigger_ButtonClick_NextSubtitleClicked();
  void Trigger_Slider_OnPageSliderChanged(float value);
  void Trigger_ButtonClick_PauseGame(bool val);
  void Trigger_ButtonClick_ToggleReadingMode();
  void Trigger_ButtonClick_ToggleSeekButtons();
  void Trigger_ButtonClick_RestartVideo() { Initialize(_currentVideoPlayerData); }
  void Trigger_ButtonClick_ExitGame();
  void DebugSkipVideo() { GoTo(VP_VideoPlayer->Length() - 1); }

  void OnFirstFrame() override;
  void OnLateUpdate() override;
  void OnDisable() override { CleanUp(); }

 private:
  bool IsBuiltIn() const { return dynamic_cast<BuiltInModuleConfig*>(_moduleConfig.Get()); }
  void MakeSuggestions();
  Routine StartGame();
  Routine GetAudioClip();
  void Dim(float strength);
  void StopGame(bool val);
  void OnVideoEndReached();
  void ShowFinishedPanel();
  void OnErrorReceived(const std::string& message);
  bool CanTurnPages(size_t fewestPages) const;
  void GoTo(double seconds);
  void NarrateFrom(double seconds);
  void StopNarration();
  void UpdateSound();
  void FadeIdleControls();
  void Leave(RequestStatus status);
  void CleanUp();

  bool _isReadingMode = true;  // the narration is heard in place of the film's own sound
  Ref<VideoPlayer> VP_VideoPlayer;
  Ref<UIProgressSlider> Slider_ProgressFill;
  std::vector<Ref<SceneObject>> arraySeekButtons;
  Ref<CanvasGroup> _pageControls;
  float _untouched = 0;
  Ref<SceneObject> _panelDimPanelGO, Panel_VideoPaused, Panel_VideoPlaying, Panel_VideoFinished, Panel_Suggestions;
  Ref<MiniGame_VideoPlayerSuggestionBox> GO_ItemSuggestionBox;

  Ref<MiniGame_VideoPlayerAnalytics> SC_Analytics;
  FairyTaleCustomData _currentVideoPlayerData;
  std::vector<double> _arrayVideoTimestampsList;  // where the pages begin
  Ref<AudioClip> _myClip;
  Ref<Voice> AS_ReadingModeAudioSource;
  bool _gamePaused = false, _initialized = false, _seekButtonsHidden = false, _videoStarted = false;
  bool hasLeft_ = false;
};

}  // namespace lumo::Tales
