#pragma once

#include "engine/engine.h"

namespace lumo {

// The saved pictures in the data folder. A picture and its thumbnail have the same file name; nothing else ties them.
class GalleryFiles {
 public:
  static std::string ImagePath(const std::string& file = "") { return "artboard_gallery/Image/" + file; }
  static std::string ThumbnailPath(const std::string& file = "") { return "artboard_gallery/Thumbnails/" + file; }
  static std::vector<std::string> NewestFirst(const std::string& folder);
  static void Delete(const std::string& file);  // both

  static std::string NewFileName(const std::string& name);  // name_<GUID>.png
  static bool IsVersionOf(const std::string& name, const std::string& file);
  static std::string NameFromTyped(const std::string& typed);  // what a file may be called on any device

  static Ref<Sprite> LoadSprite(const std::string& path);  // none when it is missing or damaged
};

}  // namespace lumo
