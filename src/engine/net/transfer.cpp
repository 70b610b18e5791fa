#include "engine/net/transfer.h"

#include <arpa/inet.h>
#include <curl/curl.h>

#include <algorithm>
#include <map>
#include <mutex>
#include <thread>

#include "engine/core/strings.h"
#include "engine/phases.h"

namespace lumo {

namespace {

struct CurlDeleter {
  void operator()(CURL* handle) const { curl_easy_cleanup(handle); }
  void operator()(curl_slist* list) const { curl_slist_free_all(list); }
  void operator()(CURLU* url) const { curl_url_cleanup(url); }
};
using Handle = std::unique_ptr<CURL, CurlDeleter>;
using HeaderList = std::unique_ptr<curl_slist, CurlDeleter>;

struct Running {
  std::shared_ptr<Transfer> transfer;
  HeaderList headers;
  Handle handle;
  size_t received = 0;            // unpacked, with the headers
  const char* refusal = nullptr;  // why this side ended it
  char error[CURL_ERROR_SIZE] = "";

  bool Refuse(const char* why) {
    refusal = why;
    return false;
  }
  bool HasRoomFor(size_t bytes) { return bytes <= transfer->request.maxBytes || Refuse("the answer is too large"); }
};

size_t TakeBody(char* bytes, size_t size, size_t count, void* context) {
  auto& running = *static_cast<Running*>(context);
  if (!running.HasRoomFor(running.received += size * count)) return 0;
  running.transfer->response.body.append(bytes, size * count);
  return size * count;
}

size_t TakeHeader(char* bytes, size_t size, size_t count, void* context) {
  auto& running = *static_cast<Running*>(context);
  if (!running.HasRoomFor(running.received += size * count)) return 0;
  auto& headers = running.transfer->response.headers;
  std::string_view line(bytes, size * count);
  size_t colon = line.find(':');
  if (line.starts_with("HTTP/")) {
    headers.clear();  // an earlier answer was a redirection
  } else if (colon != std::string_view::npos) {
    headers.emplace_back(InLowerCase(line.substr(0, colon)), Trimmed(line.substr(colon + 1)));
  }
  return size * count;
}

// What is packed may stand for nothing, and so never reach the above.
int WatchPacked(void* context, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
  return !static_cast<Running*>(context)->HasRoomFor(static_cast<size_t>(std::max(total, now)));
}

// Asked before anything is sent, to the first server and to each that a redirection names. Headers tell who asks: they
// are for the first alone.
int JudgeWay(void* context, char*, char*, int, int) {
  auto& running = *static_cast<Running*>(context);
  const HttpRequest& request = running.transfer->request;
  char* at = nullptr;
  curl_easy_getinfo(running.handle.get(), CURLINFO_EFFECTIVE_URL, &at);
  const std::string url = at ? at : "";
  bool isAllowed = true;
  if (!request.isPublic && !(request.headers.empty() && request.body.empty()) && !Http::IsPrivateWay(url))
    isAllowed = running.Refuse("private data is sent by https only");
  const bool isSameServer = OriginOf(url) == OriginOf(request.url);
  if ((request.staysHome || !request.body.empty()) && !isSameServer)
    isAllowed = running.Refuse("a redirection leads to another server");
  curl_easy_setopt(running.handle.get(), CURLOPT_HTTPHEADER, isSameServer ? running.headers.get() : nullptr);
  return isAllowed ? CURL_PREREQFUNC_OK : CURL_PREREQFUNC_ABORT;
}

bool HoldsLineBreak(const HttpRequest& request) {
  return !std::ranges::all_of(request.headers,
                              [](auto& header) { return HttpRequest::MayBeInHeader(header.first + header.second); });
}

void SetMethod(CURL* handle, const HttpRequest& request) {
  if (!request.body.empty() || request.method == "POST") {
    curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
    curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.data());
    if (request.method != "POST") curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.method.c_str());
  } else if (request.method == "HEAD") {
    curl_easy_setopt(handle, CURLOPT_NOBODY, 1L);
  } else if (request.method != "GET") {
    curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.method.c_str());
  }
}

void SetHeaders(Running& running) {
  for (auto& [name, value] : running.transfer->request.headers) {
    std::string line = value.empty() ? name + ";" : name + ": " + value;  // the library's way to send an empty one
    running.headers.reset(curl_slist_append(running.headers.release(), line.c_str()));
  }
  curl_easy_setopt(running.handle.get(), CURLOPT_HTTPHEADER, running.headers.get());
}

// Certificates are checked: that is the library's default, and nothing here changes it.
void Prepare(Running& running) {
  CURL* handle = running.handle.get();
  Transfer& transfer = *running.transfer;
  curl_easy_setopt(handle, CURLOPT_URL, transfer.request.url.c_str());
  curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 10L);
  curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");
  curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);  // else its end waits for a name server that doesn't answer
  if (IsLocalUrl(transfer.request.url)) curl_easy_setopt(handle, CURLOPT_PROXY, "");
  curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, static_cast<long>(transfer.request.timeOut * 1000));
  curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, running.error);
  curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, TakeBody);
  curl_easy_setopt(handle, CURLOPT_WRITEDATA, &running);
  curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, TakeHeader);
  curl_easy_setopt(handle, CURLOPT_HEADERDATA, &running);
  curl_easy_setopt(handle, CURLOPT_NOPROGRESS, 0L);
  curl_easy_setopt(handle, CURLOPT_XFERINFOFUNCTION, WatchPacked);
  curl_easy_setopt(handle, CURLOPT_XFERINFODATA, &running);
  curl_easy_setopt(handle, CURLOPT_PREREQFUNCTION, JudgeWay);
  curl_easy_setopt(handle, CURLOPT_PREREQDATA, &running);
  SetMethod(handle, transfer.request);
  SetHeaders(running);
}

void Tell(Transfer& transfer) {
  auto done = std::exchange(transfer.done, nullptr);  // it may hold the transfer itself
  if (done && !transfer.isCancelled) done();
}

// One thread carries all transfers.
class Network {
 public:
  void Add(std::shared_ptr<Transfer> transfer) {
    std::lock_guard lock(mutex_);
    if (!thread_.joinable()) {
      // Not at the start: without a server nobody needs its megabytes.
      [[maybe_unused]] static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
      multi_ = curl_multi_init();
      ending_ = false;
      thread_ = std::thread([this] { Run(); });
    }
    added_.push_back(std::move(transfer));
    curl_multi_wakeup(multi_);
  }

  void Wake() {
    std::lock_guard lock(mutex_);
    if (multi_) curl_multi_wakeup(multi_);
  }

  void End() {
    if (!thread_.joinable()) return;
    ending_ = true;
    Wake();
    thread_.join();
    for (auto& transfer : added_) transfer->done = nullptr;
    added_.clear();
    curl_multi_cleanup(std::exchange(multi_, nullptr));
  }

 private:
  void Run() {
    while (!ending_) {
      StartAdded();
      DropCancelled();
      int stillRunning = 0;
      curl_multi_perform(multi_, &stillRunning);
      FinishDone();
      curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
    }
    while (!running_.empty()) Drop(running_.begin()->first);
  }

  void StartAdded() {
    std::vector<std::shared_ptr<Transfer>> added;
    {
      std::lock_guard lock(mutex_);
      added.swap(added_);
    }
    for (auto& transfer : added) {
      if (HoldsLineBreak(transfer->request)) {
        transfer->response.error = "a header holds a line break";
        Tell(*transfer);
        continue;
      }
      Handle handle(curl_easy_init());
      CURL* key = handle.get();
      Running& running = running_[key];
      running.transfer = std::move(transfer);
      running.handle = std::move(handle);
      Prepare(running);
      curl_multi_add_handle(multi_, key);
    }
  }

  void DropCancelled() {
    std::vector<CURL*> cancelled;
    for (auto& [handle, running] : running_)
      if (running.transfer->isCancelled) cancelled.push_back(handle);
    for (CURL* handle : cancelled) Drop(handle);
  }

  void Drop(CURL* handle) {
    running_[handle].transfer->done = nullptr;
    Remove(handle);
  }

  void FinishDone() {
    int left = 0;
    while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
      if (message->msg != CURLMSG_DONE) continue;
      CURL* handle = message->easy_handle;
      CURLcode result = message->data.result;
      Running& running = running_[handle];
      Report(running, result);
      std::shared_ptr<Transfer> transfer = running.transfer;
      Remove(handle);
      Tell(*transfer);
    }
  }

  static void Report(Running& running, CURLcode result) {
    HttpResponse& response = running.transfer->response;
    long status = 0;
    curl_easy_getinfo(running.handle.get(), CURLINFO_RESPONSE_CODE, &status);
    if (result == CURLE_OK) {
      response.status = static_cast<int>(status);
      return;
    }
    // Half an answer is none.
    response = {};
    response.error = running.refusal ? running.refusal : *running.error ? running.error : curl_easy_strerror(result);
  }

  void Remove(CURL* handle) {
    curl_multi_remove_handle(multi_, handle);
    running_.erase(handle);
  }

  std::mutex mutex_;
  std::thread thread_;
  CURLM* multi_ = nullptr;
  std::atomic<bool> ending_{false};
  std::vector<std::shared_ptr<Transfer>> added_;
  std::map<CURL*, Running> running_;  // only the thread's own
};

Network& TheNetwork() {
  static Network network;
  return network;
}

}  // namespace

void StopNetwork() { TheNetwork().End(); }

void StartTransfer(std::shared_ptr<Transfer> transfer) { TheNetwork().Add(std::move(transfer)); }

void CancelTransfer(Transfer& transfer) {
  transfer.isCancelled = true;
  TheNetwork().Wake();
}

std::string InLowerCase(std::string_view text) {
  std::string lower(text);
  for (char& letter : lower)
    if (letter >= 'A' && letter <= 'Z') letter |= 0x20;
  return lower;
}

// One part of an address, with the port that its scheme stands for. Empty when it has none.
static std::string PartOf(const std::string& url, CURLUPart part) {
  std::unique_ptr<CURLU, CurlDeleter> parsed(curl_url());
  char* text = nullptr;
  if (curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK) return {};
  if (curl_url_get(parsed.get(), part, &text, CURLU_DEFAULT_PORT) != CURLUE_OK) return {};
  std::string found(text);
  curl_free(text);
  return found;
}

std::string OriginOf(const std::string& url) {
  std::string scheme = PartOf(url, CURLUPART_SCHEME);
  if (scheme != "http" && scheme != "https") return {};
  return scheme + "://" + InLowerCase(PartOf(url, CURLUPART_HOST)) + ":" + PartOf(url, CURLUPART_PORT);
}

// A name such as "127.0.0.1.example.com" is somebody else's.
bool IsLocalUrl(const std::string& url) {
  std::string host = InLowerCase(PartOf(url, CURLUPART_HOST));
  in_addr address{};
  bool isLoop = inet_pton(AF_INET, host.c_str(), &address) == 1 && ntohl(address.s_addr) >> 24 == 127;
  return isLoop || host == "localhost" || host == "[::1]";
}

}  // namespace lumo
