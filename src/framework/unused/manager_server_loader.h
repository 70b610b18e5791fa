#pragma once

#include "framework/core/server/base_request_handler.h"
#include "framework/unused/data_cache.h"

namespace lumo {

// Pictures of the maker's server, kept on the device until they are unused for three days.
class ManagerServerLoader : public Component {
  FIELDS(Component, rootUrl, timeOutInSeconds)
  static constexpr const char* dataCacheID = "imageDataCache";
  static inline Ref<ManagerServerLoader> Instance;  // the first that woke
  std::string rootUrl;
  int timeOutInSeconds = 15;

  using OnTextureLoad = Callback<RequestStatus, Ref<Texture>>;
  static void LoadImage(const std::string& imageName, bool forceLoadFromServer, OnTextureLoad CallBack_OnTextureLoad);
  static void RemoveImage(const std::string& imageName);
  static void CleanUpUnusedTextures();
  // The callback is for a good end only.
  static void SaveTextureToStorageAsync(const std::string& data, const std::string& filename,
                                        Callback<> CallBack_ImageSaved = {});
  static const DataCache& dataCache() { return Instance->_dataCache; }

  void OnWake() override;
  void OnDisable() override { StopRoutines(); }

 private:
  Routine Download(std::string imageName, OnTextureLoad callback);
  static inline PerRun<DateTime> lastFetchedDataTime;
  DataCache _dataCache{dataCacheID};
};

}  // namespace lumo
