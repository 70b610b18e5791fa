#pragma once

#include "engine/audio/audio.h"
#include "engine/net/http.h"

namespace lumo {

// A sound from the web (http or https), MPEG audio for instance. Wait for it with co_await. The download ends with the
// last copy of this, and the clip may be freed once nothing refers to it.
class ClipDownload {
 public:
  explicit ClipDownload(const std::string& url);

  bool KeepWaiting() const;
  Ref<AudioClip> Clip() const;  // none when it failed
  const std::string& Error() const;

 private:
  struct State;
  std::shared_ptr<State> state_;
};

}  // namespace lumo
