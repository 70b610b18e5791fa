#pragma once

#include "engine/draw/picture.h"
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
  static std::string NameFromTyped(const std::string& typed);  // what a file may be called on any device

  static Ref<Sprite> LoadSprite(const std::string& path);  // none when it is missing or damaged

  // On a worker. A draft waits unseen for the finished picture and replaces nothing; if the app is killed meanwhile,
  // the next start puts it into the gallery. `done` gets the picture's path, or an empty text when it couldn't be
  // written. A note lies behind the picture in its file, where no viewer looks.
  enum class Stage { Draft, Finished };
  static void Save(const std::string& file, Pixels image, Pixels thumbnail, Stage stage,
                   Callback<std::string> done = {}, const std::string& note = "");
  static std::string NoteIn(const std::string& png);
  static void DropDraft(const std::string& file);
};

}  // namespace lumo
