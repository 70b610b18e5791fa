#include "toolkit/education/lobby_data.h"

#include "framework/core/manager_time.h"

namespace lumo {

REGISTER_TYPE(EducationalGamesStartData)
REGISTER_TYPE(ColorDataContainer)
REGISTER_TYPE(DataLocalItem)
REGISTER_TYPE(DataLocalPack)

Routine LobbyData::Load(std::shared_ptr<LobbyData> data, Ref<Object> actionReceiver, LoadComplete OnLoadComplete) {
  using Status = lumo::DataLoadStatus;
  Status& status = data->DataLoadStatus;
  if (status == Status::Started) {
    co_await WaitForDone(5, [&status] { return status != Status::Started; });
  } else if (status != Status::Successfull) {
    status = Status::Started;
    data->OperationHandler = Assets::Load<EducationalGamesStartData>(data->AssetReference);
    // Not left to this routine: a game's end stops all that run on the shared timers.
    data->OperationHandler.OnDone([weak = data->weak_from_this()] {
      if (auto alive = weak.lock()) alive->TakeResult();
    });
    co_await data->OperationHandler;
    if (!actionReceiver) co_return;
  }
  OnLoadComplete(data);
}

void LobbyData::TakeResult() {
  bool succeeded = OperationHandler.Succeeded();
  if (succeeded) RuntimeAsset = OperationHandler.Result();
  DataLoadStatus = succeeded ? lumo::DataLoadStatus::Successfull : lumo::DataLoadStatus::Failed;
}

void LobbyData::UnloadLoadedAssets(bool unloadPreloadedAssets) {
  using Status = lumo::DataLoadStatus;
  if (PreloadAssets && !unloadPreloadedAssets) return;
  if (DataLoadStatus == Status::Started || DataLoadStatus == Status::None) return;
  OperationHandler.Release();
  RuntimeAsset = nullptr;
  DataLoadStatus = Status::None;
}

}  // namespace lumo
