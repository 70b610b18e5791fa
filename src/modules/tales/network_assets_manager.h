#pragma once

#include "engine/engine.h"

namespace lumo::LumoTV {

// Pictures from the web, kept on the device until they are unused for a week. Nothing asks for one yet.
class NetworkAssetsManager : public Component {
 public:
  static constexpr const char* FOLDER_NAME = "LumoTV";
  static inline Ref<NetworkAssetsManager> Instance;

  // The callback is for a good end only.
  static void GetTexture2D(const std::string& uri, Callback<Ref<Texture>> onDownloaded);
  static void CreateInstanceIfNotCreated();
  static void DeleteUnusedFiles();

  void OnDisable() override { StopRoutines(); }

 private:
  static Routine Download(std::string uri, Callback<Ref<Texture>> onDownloaded);
};

}  // namespace lumo::LumoTV
