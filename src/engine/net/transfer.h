#pragma once

#include <atomic>
#include <functional>
#include <memory>

#include "engine/net/http.h"

namespace lumo {

// One request on its way. Until `done` is called, its fields belong to the network's thread, but for the flag.
struct Transfer {
  HttpRequest request;
  HttpResponse response;
  std::function<void()> done;  // called on the network's thread
  std::atomic<bool> isCancelled{false};
};

void StartTransfer(std::shared_ptr<Transfer> transfer);
void CancelTransfer(Transfer& transfer);  // its end is not reported any more

std::string InLowerCase(std::string_view text);  // of the letters A to Z

std::string OriginOf(const std::string& url);  // "https://example.com:443"; empty when it is no web address

// Whether the server runs on this very machine, as those of tests do.
bool IsLocalUrl(const std::string& url);

}  // namespace lumo
