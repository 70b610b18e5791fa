#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/callback.h"

namespace lumo {

// One with headers or a body is private: it is only sent where nobody can read along.
struct HttpRequest {
  static constexpr size_t kMediaBytes = 64 << 20;  // enough for a picture or a whole tale

  std::string method = "GET";
  std::string url;
  std::vector<std::pair<std::string, std::string>> headers;
  std::string body;
  float timeOut = 30;         // seconds
  size_t maxBytes = 1 << 20;  // of the answer, unpacked; a larger one is broken off
  bool isPublic = false;      // though it has headers or a body
  bool staysHome = false;     // no redirection to another server is followed; none ever is with a body

  static bool MayBeInHeader(std::string_view text);  // a request whose headers hold a line break isn't sent
};

struct HttpResponse {
  int status = 0;     // 0 when no answer came
  std::string body;   // with error answers too
  std::string error;  // why no answer came
  // Names in lower case.
  std::vector<std::pair<std::string, std::string>> headers;

  bool Ok() const { return status >= 200 && status < 300; }
  std::string Header(std::string_view name) const;
};

// Never blocks a frame. Wait with co_await, or give a callback; both are served on the main thread.
class HttpCall {
 public:
  struct State;
  HttpCall() = default;
  explicit HttpCall(std::shared_ptr<State> state) : state_(std::move(state)) {}
  bool IsDone() const;
  const HttpResponse& Response() const;
  void OnDone(Callback<const HttpResponse&> callback);
  void Cancel();  // no callback runs afterwards
  bool KeepWaiting() const { return !IsDone(); }

 private:
  std::shared_ptr<State> state_;
};

class Http {
 public:
  static HttpCall Send(HttpRequest request);
  static HttpCall Get(std::string url) {
    HttpRequest request;
    request.url = std::move(url);
    return Send(std::move(request));
  }
  // By TLS, or because the server runs on this very machine.
  static bool IsPrivateWay(const std::string& url);
  static std::string Encode(std::string_view text);  // as a query value
  static std::string Decode(std::string_view text);
};

}  // namespace lumo
