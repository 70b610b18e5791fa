/*
 * Loads the media libraries on first use and fills a table with the addresses of their functions,
 * to be called through Av().
 */
#include "engine/video/codecs.h"

#include <dlfcn.h>

#include <stdexcept>
#include <string>

namespace lumo {

static void* Find(const char* function) {
  // The major versions come from the headers, so the types compiled in match the library that is
  // opened.
  for (const char* file : {"libavformat.so." AV_STRINGIFY(LIBAVFORMAT_VERSION_MAJOR),  // with the codecs
                           "libswresample.so." AV_STRINGIFY(LIBSWRESAMPLE_VERSION_MAJOR),
                           "libswscale.so." AV_STRINGIFY(LIBSWSCALE_VERSION_MAJOR)}) {
    void* library = dlopen(file, RTLD_LAZY);
    if (!library) throw std::runtime_error(dlerror());
    if (void* found = dlsym(library, function)) return found;
  }
  throw std::runtime_error(std::string("the codecs lack ") + function);
}

static Codecs Load() {
  Codecs codecs;
#define FIND(name) codecs.name = reinterpret_cast<decltype(codecs.name)>(Find(#name));
  CODEC_FUNCTIONS(FIND)
#undef FIND
  codecs.av_log_set_level(AV_LOG_QUIET);
  return codecs;
}

const Codecs& Av() {
  // Load runs once, even with several threads asking; if it throws, the next call tries again.
  static const Codecs codecs = Load();
  return codecs;
}

}  // namespace lumo
