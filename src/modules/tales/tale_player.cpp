#include "modules/tales/tale_player.h"

#include <filesystem>

#include "engine/audio/clip_download.h"
#include "engine/core/strings.h"
#include "framework/core/localization_manager.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/loader.h"

namespace lumo::Tales {

REGISTER_TYPE(BuiltInModuleConfig)
REGISTER_TYPE(MiniGame_VideoPlayer)
REGISTER_TYPE(MiniGame_VideoPlayerAnalytics)
REGISTER_TYPE(MiniGame_VideoPlayerSuggestionBox)

// A time span, of which a bare number counts days.
static double PageTime(const std::string& text) {
  constexpr double day = 24 * 60 * 60;
  if (auto days = ParseNumber<int>(text)) return *days * day;
  return STimeSpan::FromString(text).timeSpanInSeconds();
}

static std::string InAppLanguage(std::string path) {
  constexpr std::string_view gap = "{language}";
  size_t at = path.find(gap);
  return at == path.npos ? path : path.replace(at, gap.size(), LocalizationManager::ActiveLanguageUniversalID());
}

void MiniGame_VideoPlayer::OnFirstFrame() {
  VP_VideoPlayer->onEnded.Add(this, &MiniGame_VideoPlayer::OnVideoEndReached);
  VP_VideoPlayer->onError.Add(this, &MiniGame_VideoPlayer::OnErrorReceived);
}

void MiniGame_VideoPlayer::Initialize(FairyTaleCustomData tale) {
  if (hasLeft_) return;
  _initialized = _videoStarted = false;
  VP_VideoPlayer->Pause();
  StopNarration();
  _currentVideoPlayerData = tale;
  SC_Analytics->VideoStarted(tale.name);
  _arrayVideoTimestampsList.clear();
  for (auto& text : tale.subtitles) _arrayVideoTimestampsList.push_back(PageTime(text));
  MakeSuggestions();
  Loader::Show("TEXT_LOADING");
  _myClip = nullptr;
  Assets::FreeUnused();
  StopRoutines();
  StartRoutine(StartGame());
}

void MiniGame_VideoPlayer::MakeSuggestions() {
  for (auto& box : Panel_Suggestions->GetAllInChildren<MiniGame_VideoPlayerSuggestionBox>(true))
    Destroy(Ref<SceneObject>(box->object));
  for (auto& other : _moduleConfig->fairyTales) {
    if (other.video == _currentVideoPlayerData.video) continue;
    Copy(GO_ItemSuggestionBox, Panel_Suggestions->transform)
        ->SetData(other, IsBuiltIn(), {this, &MiniGame_VideoPlayer::Initialize});
  }
}

Routine MiniGame_VideoPlayer::StartGame() {
  co_await GetAudioClip();
  const std::string& video = _currentVideoPlayerData.video;
  IsBuiltIn() ? VP_VideoPlayer->OpenFile(Assets::FullPath(video)) : VP_VideoPlayer->Open(video);
  StopGame(false);
  Loader::Hide();
  _initialized = true;
}

Routine MiniGame_VideoPlayer::GetAudioClip() {
  if (IsBuiltIn()) {
    _myClip = AudioClip::FromBytes(Assets::ReadFile(InAppLanguage(_currentVideoPlayerData.audio)), "narration");
    co_return;
  }
  ClipDownload download(_currentVideoPlayerData.audio);
  co_await download;
  _myClip = download.Clip();
  if (!_myClip) Log::Error(download.Error());
}

// After the film has moved on, so that the voice stops and goes in the same frame as the picture.
void MiniGame_VideoPlayer::OnLateUpdate() {
  if (!_initialized || !VP_VideoPlayer->IsPrepared()) return;
  if (!std::exchange(_videoStarted, true)) NarrateFrom(VP_VideoPlayer->Time());
  Slider_ProgressFill->UpdateProgress(static_cast<float>(VP_VideoPlayer->Time() / VP_VideoPlayer->Length()));
  UpdateSound();
  FadeIdleControls();
}

// They lie over the actors' feet.
void MiniGame_VideoPlayer::FadeIdleControls() {
  constexpr float stay = 4, fade = 0.5f, faint = 0.25f;
  _untouched = Input::IsChildBusy() ? 0 : _untouched + Time::Delta();
  _pageControls->alpha = std::lerp(1.0f, faint, std::clamp((_untouched - stay) / fade, 0.0f, 1.0f));
}

// How dark the film becomes. Its end is to be seen.
static constexpr float kPaused = 0.69f, kHappyEnd = 0.12f;

void MiniGame_VideoPlayer::Dim(float strength) {
  _panelDimPanelGO->SetActive(strength > 0);
  _panelDimPanelGO->Get<Image>()->SetAlpha(strength);
}

void MiniGame_VideoPlayer::StopGame(bool val) {
  _gamePaused = val;
  if (!val)
    for (auto& button : arraySeekButtons) button->SetActive(!_seekButtonsHidden);
  Panel_VideoFinished->SetActive(false);
  Panel_Suggestions->SetActive(false);
  Panel_VideoPaused->SetActive(val);
  Dim(val ? kPaused : 0);
  Panel_VideoPlaying->SetActive(!val);
  val ? VP_VideoPlayer->Pause() : VP_VideoPlayer->Play();
  if (!val && _videoStarted) NarrateFrom(VP_VideoPlayer->Time());  // paused at its very end, the film begins anew
  UpdateSound();
}

void MiniGame_VideoPlayer::OnVideoEndReached() {
  ShowFinishedPanel();
  ManagerSounds::PlayEffect("fx_children_cheer");
  Log::Info("Loop point reached");
}

void MiniGame_VideoPlayer::ShowFinishedPanel() {
  Panel_VideoPaused->SetActive(false);
  Panel_VideoPlaying->SetActive(false);
  Panel_VideoFinished->SetActive(true);
  Panel_Suggestions->SetActive(true);
  Dim(kHappyEnd);
}

bool MiniGame_VideoPlayer::CanTurnPages(size_t fewestPages) const {
  if (!_myClip) Log::Warning("No audio clip loaded");
  return _myClip && _arrayVideoTimestampsList.size() >= fewestPages;
}

void MiniGame_VideoPlayer::Trigger_ButtonClick_PreviousSubtitleClicked() {
  constexpr double justBegun = 1;  // seconds into a page in which "back" means the one before
  if (!CanTurnPages(2)) return;
  SC_Analytics->RewindClicked(false);
  const double now = VP_VideoPlayer->Time();
  auto& pages = _arrayVideoTimestampsList;
  if (pages[1] > now) return GoTo(0);
  auto page = std::find_if(pages.rbegin(), pages.rend(), [=](double start) { return start < now - justBegun; });
  if (page != pages.rend()) GoTo(*page);
}

void MiniGame_VideoPlayer::Trigger_ButtonClick_NextSubtitleClicked() {
  const double now = VP_VideoPlayer->Time();
  auto& pages = _arrayVideoTimestampsList;
  if (!CanTurnPages(1) || pages.back() < now) return;
  SC_Analytics->RewindClicked(true);
  auto page = std::ranges::find_if(pages, [=](double start) { return start > now; });
  if (page != pages.end()) GoTo(*page);
}

void MiniGame_VideoPlayer::Trigger_Slider_OnPageSliderChanged(float value) { GoTo(VP_VideoPlayer->Length() * value); }

void MiniGame_VideoPlayer::GoTo(double seconds) {
  VP_VideoPlayer->SetTime(seconds);
  if (_videoStarted) NarrateFrom(VP_VideoPlayer->Time());
}

void MiniGame_VideoPlayer::NarrateFrom(double seconds) {
  constexpr float lastMoment = 0.01f;
  if (!_myClip || _myClip->length <= seconds) return;
  if (!AS_ReadingModeAudioSource || AS_ReadingModeAudioSource->Time() >= _myClip->length)
    AS_ReadingModeAudioSource = Audio::Play(_myClip, {.volume = 0});
  AS_ReadingModeAudioSource->SetTime(std::min(static_cast<float>(seconds), _myClip->length - lastMoment));
  UpdateSound();
}

void MiniGame_VideoPlayer::StopNarration() {
  if (AS_ReadingModeAudioSource) AS_ReadingModeAudioSource->Stop();
  AS_ReadingModeAudioSource = nullptr;
}

// The voice waits whenever the film does, for the child or for the network.
void MiniGame_VideoPlayer::UpdateSound() {
  const float loud = ManagerSounds::SoundsOn() && ManagerSounds::SoundOnEffects() ? 1 : 0;
  VP_VideoPlayer->volume = _isReadingMode ? 0 : loud;
  if (!AS_ReadingModeAudioSource) return;
  AS_ReadingModeAudioSource->SetVolume(_isReadingMode ? loud : 0);
  const bool runs = VP_VideoPlayer->IsPlaying() && !VP_VideoPlayer->IsWaiting();
  runs ? AS_ReadingModeAudioSource->Resume() : AS_ReadingModeAudioSource->Pause();
}

void MiniGame_VideoPlayer::Trigger_ButtonClick_PauseGame(bool val) {
  ManagerSounds::PlayEffect("fx_page17");
  if (val && !_gamePaused) ++SC_Analytics->_pauseCount;
  StopGame(val);
}

void MiniGame_VideoPlayer::Trigger_ButtonClick_ToggleReadingMode() {
  SC_Analytics->ReadingModeToggleClicked();
  ManagerSounds::PlayEffect("fx_page14");
  _isReadingMode = !_isReadingMode;
  UpdateSound();
}

void MiniGame_VideoPlayer::Trigger_ButtonClick_ToggleSeekButtons() {
  SC_Analytics->SeekButtonsToggleClicked();
  ManagerSounds::PlayEffect("fx_page14");
  _seekButtonsHidden = !_seekButtonsHidden;
}

void MiniGame_VideoPlayer::Trigger_ButtonClick_ExitGame() {
  if (!_moduleConfig) return;  // nobody listens yet
  ManagerSounds::PlayEffect("fx_page16");
  Leave(RequestStatus::Success);
}

void MiniGame_VideoPlayer::OnErrorReceived(const std::string& message) {
  Log::Warning("The tale can't be played: " + message);
  _moduleConfig->MarkAsDirty();       // the next tap plays the app's own tale,
  _moduleConfig->SaveDataToMemory();  // after a new start without a server, too
  Leave(RequestStatus::Failed);
}

void MiniGame_VideoPlayer::Leave(RequestStatus status) {
  if (hasLeft_) return;
  CleanUp();
  CallBack_GameExit.Raise(SC_Analytics->GetAnalyticsData(), status);
}

void MiniGame_VideoPlayer::CleanUp() {
  if (std::exchange(hasLeft_, true)) return;
  _initialized = _videoStarted = false;
  StopRoutines();
  if (VP_VideoPlayer) VP_VideoPlayer->SetActive(false);
  StopNarration();
  Log::Info("VideoPlayer Cleaned Up");
}

GameParameterBuilder MiniGame_VideoPlayerAnalytics::GetAnalyticsData() const {
  std::string watched;
  for (auto& name : _watchHistory) watched += (&name == _watchHistory.data() ? "" : ";") + name;
  return GameParameterBuilder()
      .Add("pause_count", _pauseCount)
      .Add("back_count", _backCount)
      .Add("next_count", _nextCount)
      .Add("watch_history", watched)
      .Add("settings", 10 * _seekStatus + _narratorStatus);  // a digit for each switch
}

void MiniGame_VideoPlayerSuggestionBox::SetData(const FairyTaleCustomData& tale, bool isBuiltIn,
                                                Callback<FairyTaleCustomData> action) {
  _dataVideoPlayer = tale;
  _onClick = std::move(action);
  Text_Name->text = isBuiltIn ? Texts::Get(tale.name) : tale.name;
  if (tale.thumb.empty()) return Log::Info("Data thumb is null or empty");
  if (isBuiltIn) {
    Image_Thumbnail->sprite = Assets::Find<Sprite>(std::filesystem::path(tale.thumb).stem().string());
    return;
  }
  download_ = Http::Send({.url = tale.thumb, .maxBytes = HttpRequest::kMediaBytes});
  download_.OnDone({this, &MiniGame_VideoPlayerSuggestionBox::OnDownloaded});
}

void MiniGame_VideoPlayerSuggestionBox::OnDownloaded(const HttpResponse& answer) {
  if (answer.Ok()) return ShowThumbnail(answer.body);
  Log::Warning(answer.status ? "the server answers " + std::to_string(answer.status) : answer.error);
}

void MiniGame_VideoPlayerSuggestionBox::ShowThumbnail(const std::string& bytes) {
  Ref<Texture> texture = Texture::FromFile(bytes);
  if (!texture) return Log::Warning("the picture of " + _dataVideoPlayer.name + " can't be read");
  Image_Thumbnail->sprite =
      Sprite::Create(texture, {0, 0, static_cast<float>(texture->width), static_cast<float>(texture->height)});
}

void MiniGame_VideoPlayerSuggestionBox::Trigger_ButtonClick_OnThumbnailClicked() {
  ManagerSounds::PlayEffect("fx_successhigh1");
  Callback<FairyTaleCustomData>{_onClick}(_dataVideoPlayer);  // a copy, for this box goes meanwhile
}

}  // namespace lumo::Tales
