#pragma once

#include "engine/engine.h"

namespace lumo {

// The saved pictures in the data folder. A picture and its thumbnail have the same file name; nothing else ties them.
class GalleryFiles {
 public:
  static constexpr size_t kVersionsKept = 12;  // of pictures that are saved as new ones

  static std::string ImagePath(const std::string& file = "") { return "artboard_gallery/Image/" + file; }
  static std::string ThumbnailPath(const std::string& file = "") { return "artboard_gallery/Thumbnails/" + file; }
  static std::vector<std::string> NewestFirst(const std::string& folder);
  static void Delete(const std::string& file);  // both

  static std::string NewFileName(const std::string& name);  // name_<GUID>.png
  static bool IsVersionOf(const std::string& name, const std::string& file);
  static std::string NewestVersionOf(const std::string& name);  // a file name, or empty
  static std::string NameFromTyped(const std::string& typed);   // what a file may be called on any device

  // A draft waits here, unseen, for the finished picture. If the app is killed meanwhile, the next start puts it into
  // the gallery.
  static std::string DraftImagePath(const std::string& file = "") { return "artboard_gallery/Drafts/Image/" + file; }
  static std::string DraftThumbnailPath(const std::string& file = "") {
    return "artboard_gallery/Drafts/Thumbnails/" + file;
  }
  static void DropDraft(const std::string& file);

  // `write` puts both files where it is told, on a worker, and tells whether it could. Then they come to their places
  // together. `done` gets the picture's path, or an empty text.
  using Write = std::function<bool(const std::string& imageFilePath, const std::string& thumbnailFilePath)>;
  static void Save(const std::string& imageFilePath, const std::string& thumbnailFilePath, Write write,
                   Callback<std::string> done);
};

}  // namespace lumo
