/*
 * Replaces voice lines with recordings in the active language. Libraries and language changes put
 * base clips into one static list; a routine then loads their recordings into the language's data,
 * from which GetDataSound answers once a load has ended. The state is static, and the single
 * component serves to run the routines.
 */
#include "framework/ui/audio/addressable_audio_manager.h"

#include <unordered_set>

namespace lumo {

REGISTER_TYPE(AddressableAudioManager)

static const bool hooked = Scenes::AddStartHook([] { AddressableAudioManager::Instance(); });

Ref<AddressableAudioManager> AddressableAudioManager::Instance() {
  // Counts on OnWake having set _Instance by the time Add returns.
  if (!_Instance) SceneObject::Create("Manager Audio Addressable Instance")->Add<AddressableAudioManager>();
  return _Instance;
}

void AddressableAudioManager::OnWake() {
  // A second component removes its own object and leaves the first in charge.
  if (_Instance) return Destroy(Ref<SceneObject>(object));
  _Instance = this;
  object->OutliveScene();
  Initialize();
}

void AddressableAudioManager::Initialize() {
  if (_LoadState != LoadState::NONE) return;
  // Must be set before the language is loaded: LoadLanguageAudioData calls back here while the
  // state is NONE, and the two would call each other without end.
  _LoadState = LoadState::STARTED;
  LocalizationManager::OnLanguageChangeEvent.Add(Callback<Ref<LanguageIdentifier>>(LoadLanguageAudioData));
  LoadLanguageAudioData(LocalizationManager::ActiveLanguage());
}

static void AddNew(std::vector<Ref<AudioClip>>& clips, const std::vector<Ref<AudioClip>>& more) {
  // The set takes in new clips as well, so repeats within the added list are dropped too. The
  // order is kept.
  std::unordered_set<Ref<AudioClip>> known(clips.begin(), clips.end());
  for (auto& clip : more)
    if (known.insert(clip).second) clips.push_back(clip);
}

void AddressableAudioManager::LoadLanguageAudioData(Ref<LanguageIdentifier> languageIdentifier) {
  if (_LoadState == LoadState::NONE) {
    // Initialize loads the language that is active by then, so the argument isn't needed.
    Initialize();
    return Log::Info("Unable To Change Localization Sound, Manager Audio Is Not Initialized");
  }
  if (languageIdentifier == _ActiveLanguage) return;
  _ActiveLanguage = languageIdentifier;
  // The old recordings are released before the new language is looked up; for English it stays at
  // none.
  if (_ActiveLocalLanguage) _ActiveLocalLanguage->UnloadResources();
  _ActiveLocalLanguage = nullptr;
  if (LocalizationManager::IsEnglish()) return;
  Ref<AddressableAudioConfig> config = AddressableAudioConfig::DefaultInstance();
  _ActiveLocalLanguage = config->GetAllLocalByIdentifier(languageIdentifier);
  AddNew(_RuntimeAudioFilesList, config->AssetsToPreload());
  // The list outlasts a change of language, so all lines gathered so far are loaded again in the
  // new one.
  LoadAudioClips(_RuntimeAudioFilesList, false);
}

void AddressableAudioManager::UpdateLocalizationData(const DataSoundsLib& dataSoundsLib, bool isTemp) {
  Initialize();
  std::vector<Ref<AudioClip>> lines = dataSoundsLib.GetAllAudioName();
  AddNew(_RuntimeAudioFilesList, lines);
  // Only this library's lines are loaded now; the list remembers them for the next change of
  // language.
  LoadAudioClips(lines, isTemp);
}

void AddressableAudioManager::LoadAudioClips(const std::vector<Ref<AudioClip>>& audioClipsToLocalize, bool isTemp) {
  if (LocalizationManager::IsEnglish()) return;
  if (!_ActiveLocalLanguage)
    return Log::Error("#AddressableAudioManager.LoadAudioClips: Error - sourceData is not loaded");
  // The routine holds its own share of the language data, which therefore outlives a change of
  // language during the load.
  Instance()->StartRoutine(
      Load(_ActiveLocalLanguage, _ActiveLocalLanguage->StartLoading(audioClipsToLocalize), isTemp));
}

Routine AddressableAudioManager::Load(std::shared_ptr<LocalAudioData> localAudio, std::vector<std::string> addresses,
                                      bool isTemp) {
  AssetLoad<AudioClip> load = Assets::Load<AudioClip>(std::move(addresses));
  co_await load;
  localAudio->AddLoadedAudioClip(load, isTemp);
  // Later loads don't set this back, so lookups go on while more lines arrive.
  _LoadState = LoadState::FINISHED;
  OnAudioAddressableAssetLoadEndEvent.Raise();
}

bool AddressableAudioManager::GetDataSound(const std::string& soundName, std::shared_ptr<DataSound>& dataSound) {
  Initialize();
  dataSound = nullptr;
  if (LocalizationManager::IsEnglish() || _LoadState != LoadState::FINISHED || !soundName.starts_with("fx_tx"))
    return false;
  // Compared by name, as the caller has no clip at hand; false sends it to the base recording.
  if (std::ranges::any_of(_IgnoreAudioList, [&](auto& clip) { return clip && clip->name == soundName; })) return false;
  if (_ActiveLocalLanguage) dataSound = _ActiveLocalLanguage->GetDataSound(soundName);
  // Second choice, for lines that the active language has no recording of.
  if (!dataSound) dataSound = AddressableAudioConfig::DefaultInstance()->FindNonLocalizedSound(soundName);
  return true;
}

void AddressableAudioManager::SetIgnoreAudioList(const std::vector<Ref<AudioClip>>& values) {
  _IgnoreAudioList.insert(_IgnoreAudioList.end(), values.begin(), values.end());
}

void AddressableAudioManager::RemoveFromIgnoreAudioList(const std::vector<Ref<AudioClip>>& values) {
  for (auto& clip : values) {
    // Removes one entry per given clip, so a line ignored by two callers stays ignored until both
    // have let go.
    auto found = std::ranges::find(_IgnoreAudioList, clip);
    if (found != _IgnoreAudioList.end()) _IgnoreAudioList.erase(found);
  }
}

}  // namespace lumo
