#include "modules/tales/network_assets_manager.h"

#include <numeric>

#include "engine/draw/picture.h"
#include "framework/core/server/base_request_handler.h"

namespace lumo::LumoTV {

REGISTER_TYPE(NetworkAssetsManager)

static std::string InFolder(const std::string& name) { return NetworkAssetsManager::FOLDER_NAME + ("/" + name); }

// Two FNV-1a hashes, one from each end of the text.
static std::string FileOf(const std::string& uri) {
  auto mix = [](unsigned long long hash, unsigned char byte) { return (hash ^ byte) * 0x100000001b3; };
  constexpr unsigned long long seed = 0xcbf29ce484222325;
  char name[40];
  std::snprintf(name, sizeof name, "%016llx%016llx.png", std::accumulate(uri.begin(), uri.end(), seed, mix),
                std::accumulate(uri.rbegin(), uri.rend(), seed, mix));
  return InFolder(name);
}

static void Keep(const std::string& file, std::string bytes) {
  Files::WriteLater(file, std::move(bytes), [](bool) {});
}

void NetworkAssetsManager::GetTexture2D(const std::string& uri, Callback<Ref<Texture>> onDownloaded) {
  CreateInstanceIfNotCreated();
  const std::string file = FileOf(uri);
  if (std::string bytes; Files::Read(file, bytes)) {
    if (Ref<Texture> kept = Texture::FromFile(bytes)) {
      Keep(file, std::move(bytes));  // a file's age is that of its last use
      return onDownloaded(kept);
    }
    Files::Delete(file);
  }
  Instance->StartRoutine(Download(uri, std::move(onDownloaded)));
}

Routine NetworkAssetsManager::Download(std::string uri, Callback<Ref<Texture>> onDownloaded) {
  RoutineRequest sent({.url = uri, .maxBytes = HttpRequest::kMediaBytes});
  co_await sent.Call();
  const HttpResponse& answer = sent.Response();
  Ref<Texture> texture = answer.Ok() ? Texture::FromFile(answer.body) : nullptr;
  if (!texture) {
    Log::Error(answer.status ? "no picture in the server's answer " + std::to_string(answer.status) : answer.error);
    co_return;
  }
  onDownloaded(texture);
  if (!Files::Exists(FileOf(uri))) Keep(FileOf(uri), Pixels::Decode(answer.body).ToJpeg());
}

void NetworkAssetsManager::CreateInstanceIfNotCreated() {
  if (Instance) return;
  Instance = SceneObject::Create("~NetworkAssetsManager")->Add<NetworkAssetsManager>();
  DeleteUnusedFiles();
}

void NetworkAssetsManager::DeleteUnusedFiles() {
  constexpr double week = 7 * 24 * 60 * 60;
  for (auto& name : Files::List(FOLDER_NAME))
    if (Time::Unix() - Files::ModifiedAt(InFolder(name)) > week) Files::Delete(InFolder(name));
}

}  // namespace lumo::LumoTV
