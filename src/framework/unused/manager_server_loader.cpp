/*
 * Serves pictures from the device if it can and from the server otherwise, and deletes those long
 * unused. LoadImage notes the time of use in the cache, which CleanUpUnusedTextures later
 * compares. The static methods work through Instance, so a component must have woken first.
 */
#include "framework/unused/manager_server_loader.h"

namespace lumo {

REGISTER_TYPE(ManagerServerLoader)

void ManagerServerLoader::OnWake() {
  if (!Instance) {
    Instance = this;
    lastFetchedDataTime = DateTime::Now();
  }
  _dataCache.UpdateLoadData();
}

static std::string FileOf(const std::string& imageName) { return imageName + ".png"; }

void ManagerServerLoader::LoadImage(const std::string& imageName, bool forceLoadFromServer,
                                    OnTextureLoad CallBack_OnTextureLoad) {
  lastFetchedDataTime = DateTime::Now();
  std::string bytes;
  bool isKept = !forceLoadFromServer && Files::Read(FileOf(imageName), bytes);
  // A file that can't be turned into a texture leaves this null, and the picture is downloaded as
  // if there were none.
  Ref<Texture> kept = isKept ? Texture::FromFile(bytes, imageName) : nullptr;
  // Noted before the outcome is known, so a failed download counts as use too.
  Instance->_dataCache.UpdateTime(imageName, lastFetchedDataTime);
  if (kept) {
    // Here the callback runs before LoadImage returns.
    CallBack_OnTextureLoad(RequestStatus::Success, kept);
  } else {
    Instance->StartRoutine(Instance->Download(imageName, CallBack_OnTextureLoad));
  }
}

Routine ManagerServerLoader::Download(std::string imageName, OnTextureLoad callback) {
  HttpRequest request;
  request.url = rootUrl + "/" + FileOf(imageName);
  request.timeOut = static_cast<float>(timeOutInSeconds);
  request.maxBytes = HttpRequest::kMediaBytes;
  RoutineRequest sent(request);
  co_await sent.Call();
  const HttpResponse& response = sent.Response();
  Ref<Texture> texture = response.Ok() ? Texture::FromFile(response.body, imageName) : nullptr;
  // The callback below doesn't wait for the file to be written.
  if (texture) SaveTextureToStorageAsync(response.body, imageName);
  callback(texture ? RequestStatus::Success : RequestStatus::Failed, texture);
}

void ManagerServerLoader::SaveTextureToStorageAsync(const std::string& data, const std::string& filename,
                                                    Callback<> CallBack_ImageSaved) {
  Files::WriteLater(FileOf(filename), data, [CallBack_ImageSaved](bool isWritten) {
    if (isWritten) CallBack_ImageSaved();
  });
}

void ManagerServerLoader::RemoveImage(const std::string& imageName) {
  Instance->_dataCache.RemoveImage(imageName);
  Files::Delete(FileOf(imageName));
}

void ManagerServerLoader::CleanUpUnusedTextures() {
  constexpr double threeDays = 3 * 24 * 60 * 60;
  // Goes backwards, so that a removal doesn't shift entries still to be looked at.
  for (size_t i = dataCache().Count(); i-- > 0;) {
    const TextureCacheInfo& image = dataCache()[i];
    // Age is counted up to the latest LoadImage, or the first waking, rather than to the present
    // moment.
    if (lastFetchedDataTime.SecondsSince(image.dateTime().value_or(DateTime())) > threeDays)
      RemoveImage(std::string(image.fileName));
  }
}

}  // namespace lumo
