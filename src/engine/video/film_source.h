#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace lumo {

// The bytes of a film. Reading may wait, so it is for the decoder's thread; what fails throws std::runtime_error.
class FilmSource {
 public:
  static std::unique_ptr<FilmSource> AtUrl(std::string url, float timeOut);
  static std::unique_ptr<FilmSource> InFile(std::string path);
  virtual ~FilmSource() = default;

  virtual int64_t Size() = 0;
  virtual size_t Read(int64_t at, std::span<uint8_t> to) = 0;  // one byte at least, from a place below the size
  virtual void Abort() {}                                      // any thread: nobody waits any more
};

}  // namespace lumo
