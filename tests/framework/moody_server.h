#pragma once

#include <httplib.h>

#include <atomic>
#include <thread>

#include "engine/engine.h"

namespace lumo {

// A server on this machine that answers well, too late, with an error, with broken JSON, or not at all.
class MoodyServer {
 public:
  enum Mood { kWell, kSlow, kError, kBroken, kAway };

  MoodyServer() {
    auto answer = [this](const httplib::Request& request, httplib::Response& response) { Answer(request, response); };
    server_.Get(".*", answer);
    server_.Post(".*", answer);
    port_ = server_.bind_to_any_port("127.0.0.1");
    thread_ = std::thread([this] { server_.listen_after_bind(); });
    while (!server_.is_running()) std::this_thread::yield();
  }
  ~MoodyServer() { Stop(); }

  void Stop() {
    LetAnswersGo();
    isOver_ = true;
    isOver_.notify_all();
    server_.stop();
    if (thread_.joinable()) thread_.join();
  }
  // Until then none leaves: a server that takes its time.
  void HoldAnswers() { isHeld_ = true; }
  void LetAnswersGo() {
    isHeld_ = false;
    isHeld_.notify_all();
  }
  std::string Url(const std::string& path = "") const { return "http://127.0.0.1:" + std::to_string(port_) + path; }
  std::string Header(const char* name) const { return requests.back().get_header_value(name); }
  std::vector<std::string> Paths() const {
    std::vector<std::string> paths;
    for (auto& request : requests) paths.push_back(request.path);
    return paths;
  }

  struct Page {
    std::string text;
    Mood mood = kWell;
    int status = 200;
    const char* type = "application/json";
    std::string movedTo = {};  // another address
  };
  std::map<std::string, Page> pages;  // change them only while nobody asks
  std::vector<httplib::Request> requests;

 private:
  void Answer(const httplib::Request& request, httplib::Response& response) {
    requests.push_back(request);
    isHeld_.wait(true);
    auto page = pages.find(request.path);
    if (page == pages.end()) {
      response.status = 404;
      return;
    }
    auto& [text, mood, status, type, movedTo] = page->second;
    if (!movedTo.empty()) return response.set_redirect(movedTo);
    if (mood == kSlow) isOver_.wait(false);  // longer than anybody waits for it
    response.status = mood == kError ? 503 : status;
    response.set_content(mood == kBroken ? text.substr(0, text.size() / 2) : text, type);
  }

  httplib::Server server_;
  std::thread thread_;
  int port_ = 0;
  std::atomic<bool> isOver_ = false, isHeld_ = false;
};

// Sets fields of a component or asset as content does.
template <class T>
void Set(const Ref<T>& target, const std::string& fields) {
  const TypeInfo* type = TypeInfo::Of(*target);
  ReadContext context;
  Data data = Data::Parse(fields);
  ReadRecord(type->fromObject(&*target), *type, data, context);
}

template <class T>
Ref<T> MakeAsset(const std::string& text) {
  return dynamic_cast<T*>(Assets::Make(Data::Parse(text), "test"));
}

}  // namespace lumo
