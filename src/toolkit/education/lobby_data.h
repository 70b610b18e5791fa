#pragma once

#include "engine/core/shared_record.h"
#include "framework/core/load_status.h"
#include "toolkit/education/education_data.h"

namespace lumo {

using DataLoadStatus = LoadStatus;

// One game in the educational lobby, and its start data while that is loaded. Lobbies hold shared pointers: a load may
// outlast them.
class LobbyData : public std::enable_shared_from_this<LobbyData> {
 public:
  std::string GameName;
  Ref<Sprite> ThumbnailSprite;
  bool HasCustomBackgroundMusic = false;
  std::string AssetReference;
  bool PreloadAssets = false;  // loaded when the lobby opens, and kept
  std::string ReportedType;    // its GameType in reports, if that isn't its lobby's
  RECORD(GameName, ThumbnailSprite, HasCustomBackgroundMusic, AssetReference, PreloadAssets, ReportedType)

  Ref<EducationalGamesStartData> RuntimeAsset;
  AssetLoad<EducationalGamesStartData> OperationHandler;
  lumo::DataLoadStatus DataLoadStatus = lumo::DataLoadStatus::None;

  // Run it on the shared timers. A failed load is reported, too: look at the status.
  using LoadComplete = Callback<std::shared_ptr<LobbyData>>;
  Routine LoadEducationGameStartData(Ref<Object> actionReceiver, LoadComplete OnLoadComplete) {
    return Load(shared_from_this(), std::move(actionReceiver), std::move(OnLoadComplete));
  }
  void UnloadLoadedAssets(bool unloadPreloadedAssets);

 private:
  static Routine Load(std::shared_ptr<LobbyData> data, Ref<Object> actionReceiver, LoadComplete OnLoadComplete);
  void TakeResult();
};

}  // namespace lumo
