#include "engine/net/http.h"

#include <algorithm>
#include <future>

#include "engine/app.h"
#include "engine/net/transfer.h"

namespace lumo {

struct HttpCall::State {
  HttpResponse response;
  bool done = false;
  std::vector<Callback<const HttpResponse&>> onDone;
  std::shared_ptr<Transfer> transfer;
};

namespace {

void Finish(const std::shared_ptr<HttpCall::State>& state) {
  if (state->done) return;  // cancelled meanwhile
  state->response = std::move(state->transfer->response);
  state->transfer = nullptr;
  state->done = true;
  auto waiting = std::move(state->onDone);
  for (auto& callback : waiting) Guarded([&] { callback(state->response); });
}

// In a stepped run the answer is there by the next frame, however long it took, and only servers of the test answer.
void WaitForAnswer(const std::shared_ptr<Transfer>& transfer) {
  if (!IsLocalUrl(transfer->request.url)) {
    transfer->response.error = "no network in a stepped run";
    return;
  }
  auto arrived = std::make_shared<std::promise<void>>();
  transfer->done = [arrived] { arrived->set_value(); };
  StartTransfer(transfer);
  arrived->get_future().wait();
}

bool IsPlain(char letter) {
  return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') || (letter >= '0' && letter <= '9') ||
         letter == '-' || letter == '_' || letter == '.' || letter == '~';
}

int HexValue(char letter) {
  if (letter >= '0' && letter <= '9') return letter - '0';
  letter |= 0x20;
  return letter >= 'a' && letter <= 'f' ? letter - 'a' + 10 : -1;
}

}  // namespace

bool HttpRequest::MayBeInHeader(std::string_view text) {
  return text.find_first_of(std::string_view("\r\n\0", 3)) == text.npos;
}

std::string HttpResponse::Header(std::string_view name) const {
  std::string lower = InLowerCase(name);
  for (auto& [key, value] : headers)
    if (key == lower) return value;
  return {};
}

bool HttpCall::IsDone() const { return !state_ || state_->done; }

const HttpResponse& HttpCall::Response() const {
  static const HttpResponse none;
  return state_ ? state_->response : none;
}

void HttpCall::OnDone(Callback<const HttpResponse&> callback) {
  if (!state_) return;
  if (state_->done) return callback(state_->response);
  state_->onDone.push_back(std::move(callback));
}

void HttpCall::Cancel() {
  if (!state_ || state_->done) return;
  CancelTransfer(*state_->transfer);
  state_->transfer = nullptr;
  state_->response.error = "cancelled";
  state_->done = true;
  state_->onDone.clear();
}

HttpCall Http::Send(HttpRequest request) {
  auto state = std::make_shared<HttpCall::State>();
  state->transfer = std::make_shared<Transfer>();
  state->transfer->request = std::move(request);
  if (App::Options().stepped) {
    WaitForAnswer(state->transfer);
    App::OnMainThread([state] { Finish(state); });
  } else {
    // Passed on whole: the last to hold it must be the main thread, where its callbacks count their references.
    state->transfer->done = [state]() mutable { App::OnMainThread([state = std::move(state)] { Finish(state); }); };
    StartTransfer(state->transfer);
  }
  return HttpCall(state);
}

bool Http::IsPrivateWay(const std::string& url) { return OriginOf(url).starts_with("https:") || IsLocalUrl(url); }

std::string Http::Encode(std::string_view text) {
  constexpr char kHex[] = "0123456789ABCDEF";
  std::string encoded;
  for (char letter : text) {
    if (IsPlain(letter)) {
      encoded += letter;
    } else {
      auto byte = static_cast<unsigned char>(letter);
      encoded += {'%', kHex[byte >> 4], kHex[byte & 15]};
    }
  }
  return encoded;
}

std::string Http::Decode(std::string_view text) {
  std::string decoded;
  for (size_t i = 0; i < text.size(); ++i) {
    bool isCode = text[i] == '%' && i + 2 < text.size() && HexValue(text[i + 1]) >= 0 && HexValue(text[i + 2]) >= 0;
    if (isCode) {
      decoded += static_cast<char>(HexValue(text[i + 1]) * 16 + HexValue(text[i + 2]));
      i += 2;
    } else {
      decoded += text[i] == '+' ? ' ' : text[i];
    }
  }
  return decoded;
}

}  // namespace lumo
