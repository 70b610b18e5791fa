#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/draw/picture.h"
#include "engine/draw/seen_parts.h"

namespace lumo {

// Reads one picture of a file, once. Whoever needs it first does it, a worker ahead of time or the main thread within a
// frame, and the other waits for the end.
class PictureReader {
 public:
  struct Source {
    std::string file;
    int x = 0, y = 0, width = 0, height = 0;  // the part of the file that holds the picture
  };
  explicit PictureReader(Source source) : source_(std::move(source)) {}
  void Read();
  bool IsDone() const { return isDone_; }
  const Source& From() const { return source_; }

  // Afterwards the picture or the error:
  std::unique_ptr<Picture> picture;
  std::string error;
  std::vector<SeenPart> parts;  // of a large one

 private:
  void Decode();

  const Source source_;
  std::once_flag once_;
  std::atomic<bool> isDone_ = false;
};

}  // namespace lumo
