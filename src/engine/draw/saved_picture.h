#pragma once

#include "engine/draw/picture.h"
#include "engine/draw/sprite.h"
#include "engine/time/worker_result.h"

namespace lumo {

// A picture file in the data folder, such as a painting. A worker reads it:
//
//   const SavedPicture painting(path);
//   co_await painting;
//   image->sprite = painting.MakeSprite();
class SavedPicture {
 public:
  explicit SavedPicture(const std::string& path);
  bool KeepWaiting() const { return read_.KeepWaiting(); }
  Ref<Sprite> MakeSprite(float rim = 0) const;  // once; without that many pixels all around; none of a damaged file

 private:
  WorkerResult<std::unique_ptr<Picture>> read_;
};

}  // namespace lumo
