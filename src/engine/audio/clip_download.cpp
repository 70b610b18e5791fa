/*
 * Fetches a sound over HTTP and makes a clip of the answer's body; all copies of a download share
 * one state, which the answer fills with either a clip or an error text.
 */
#include "engine/audio/clip_download.h"

namespace lumo {

static constexpr float kTimeOut = 90;  // seconds: a whole tale over a slow line

struct ClipDownload::State {
  HttpCall call;
  Ref<AudioClip> clip;
  std::string error;

  ~State() { call.Cancel(); }
  void Take(const HttpResponse& answer, const std::string& name) {
    if (answer.Ok()) clip = AudioClip::FromBytes(answer.body, name);
    if (clip) return;
    if (answer.status == 0)
      error = answer.error;
    else
      error = answer.Ok() ? "it is no sound" : "the server answers " + std::to_string(answer.status);
  }
};

ClipDownload::ClipDownload(const std::string& url) : state_(std::make_shared<State>()) {
  state_->call = Http::Send({.url = url, .timeOut = kTimeOut, .maxBytes = HttpRequest::kMediaBytes});
  const std::string name = url.substr(0, url.find('?'));  // a query may hold a key, and names are logged
  // The callback holds a bare pointer, since a shared one could make the state and its call keep
  // each other alive; the state's destructor cancels the call.
  state_->call.OnDone([state = state_.get(), name](const HttpResponse& answer) { state->Take(answer, name); });
}

bool ClipDownload::KeepWaiting() const { return state_->call.KeepWaiting(); }
Ref<AudioClip> ClipDownload::Clip() const { return state_->clip; }
const std::string& ClipDownload::Error() const { return state_->error; }

}  // namespace lumo
