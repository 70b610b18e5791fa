/*
 * Gives a film's bytes from a file or from the web, at whatever place the reader asks. The web
 * source cuts the film into pieces of 256 KB, asks for each with a transfer and keeps them in a
 * map; Read waits for the one it needs and orders the next two. Size must come first, as it makes
 * the first request and finds out whether the server knows pieces. One shared signal wakes the
 * waiting reader when a piece is done or another thread calls Abort.
 */
#include "engine/video/film_source.h"

#include <algorithm>
#include <cinttypes>
#include <condition_variable>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>

#include "engine/app.h"
#include "engine/net/transfer.h"

namespace lumo {

namespace {

class FileSource : public FilmSource {
 public:
  explicit FileSource(std::string path) : path_(std::move(path)), file_(path_, std::ios::binary) {}

  int64_t Size() override { return static_cast<int64_t>(std::filesystem::file_size(path_)); }
  size_t Read(int64_t at, std::span<uint8_t> to) override {
    // A read that met the end leaves the stream failed, and reading after the seek would fail too.
    file_.clear();
    file_.seekg(at).read(reinterpret_cast<char*>(to.data()), std::ssize(to));
    if (file_.gcount() == 0) throw std::runtime_error(path_ + " can't be read");
    return static_cast<size_t>(file_.gcount());
  }

 private:
  std::string path_;
  std::ifstream file_;
};

// Asks for the film piece by piece, a few ahead: a jump costs one request, and a long pause holds no connection open.
class WebSource : public FilmSource {
 public:
  WebSource(std::string url, float timeOut) : url_(std::move(url)), timeOut_(timeOut) {}
  ~WebSource() override {
    for (auto& [index, piece] : pieces_) CancelTransfer(*piece.transfer);
  }

  int64_t Size() override {
    if (size_ < 0) Begin();
    return size_;
  }

  size_t Read(int64_t at, std::span<uint8_t> to) override {
    // Gives at most the rest of one piece, so fewer bytes than asked are normal; ReadBytes goes on
    // from there.
    const std::string_view rest = whole_.empty() ? RestOfPiece(at) : std::string_view(whole_).substr(at);
    return rest.copy(reinterpret_cast<char*>(to.data()), to.size());
  }

  void Abort() override { signal_->Set(signal_->isAborted); }

 private:
  static constexpr int64_t kPiece = 256 << 10;
  static constexpr int64_t kAhead = 2, kKept = 8;  // pieces, around the one being read

  struct Signal {
    std::mutex mutex;
    std::condition_variable changed;
    bool isAborted = false;

    // Flags change under the mutex, or a wait between its check and its sleep would miss the
    // wake-up.
    void Set(bool& flag) {
      std::lock_guard lock(mutex);
      flag = true;
      changed.notify_all();
    }
  };
  struct Piece {
    std::shared_ptr<Transfer> transfer;
    std::shared_ptr<bool> isThere;
  };

  void Begin() {
    const std::string url = InLowerCase(url_);
    if (!url.starts_with("http://") && !url.starts_with("https://")) throw std::runtime_error("it is no web address");
    if (App::Options().stepped && !IsLocalUrl(url_)) throw std::runtime_error("no network in a stepped run");
    Ask(0);
    HttpResponse& first = Await(0);
    if (first.status == 200) {  // this server knows no pieces
      whole_ = std::move(first.body);
      size_ = std::ssize(whole_);
    } else if (std::sscanf(first.Header("Content-Range").c_str(), "bytes 0-%*d/%15" SCNd64, &size_) != 1 || size_ < 0) {
      // Of bytes 0-262143/1000000 the 1000000 is taken; a size given as * ends here.
      throw std::runtime_error("the server doesn't tell its size");
    }
  }

  std::string_view RestOfPiece(int64_t at) {
    // Byte 300000 lies in piece 1, which starts at 262144, so 37856 bytes of it are skipped.
    const int64_t index = at / kPiece, start = index * kPiece;
    ForgetFarFrom(index);
    Ask(index);
    const HttpResponse& answer = Await(index);
    // The last piece is shorter: of 600000 bytes, piece 2 must bring 75712.
    const bool isRight = answer.Header("Content-Range").starts_with("bytes " + std::to_string(start) + "-") &&
                         std::ssize(answer.body) == std::min(kPiece, size_ - start);
    if (!isRight) throw std::runtime_error("the server sends another piece than it was asked for");
    for (int64_t next = index + 1; next <= index + kAhead && next * kPiece < size_; ++next) Ask(next);
    return std::string_view(answer.body).substr(at - start);
  }

  void Ask(int64_t index) {
    // A piece on its way or still held costs no second request.
    if (pieces_.contains(index)) return;
    const Piece& piece = pieces_[index] = {std::make_shared<Transfer>(), std::make_shared<bool>()};
    // While the size is unknown only piece 0 is asked for; the end of a range is inclusive, so
    // that is bytes 0-262143.
    const int64_t start = index * kPiece, end = size_ < 0 ? kPiece : std::min(start + kPiece, size_);
    const std::string range = "bytes=" + std::to_string(start) + "-" + std::to_string(end - 1);
    piece.transfer->request = {.url = url_,
                               .headers = {{"Range", range}, {"Accept-Encoding", "identity"}},
                               .timeOut = timeOut_,
                               .maxBytes = HttpRequest::kMediaBytes,
                               .isPublic = true};
    // Holds the signal and the flag, not this, so a transfer that ends late touches nothing
    // destroyed.
    piece.transfer->done = [signal = signal_, isThere = piece.isThere] { signal->Set(*isThere); };
    StartTransfer(piece.transfer);
  }

  HttpResponse& Await(int64_t index) {
    const Piece& piece = pieces_.at(index);
    std::unique_lock lock(signal_->mutex);
    signal_->changed.wait(lock, [&] { return *piece.isThere || signal_->isAborted; });
    // Closing wins even when the piece has come.
    if (signal_->isAborted) throw std::runtime_error("it was closed");
    HttpResponse& answer = piece.transfer->response;
    if (answer.status == 0) throw std::runtime_error(answer.error);
    if (!answer.Ok()) throw std::runtime_error("the server answers " + std::to_string(answer.status));
    return answer;
  }

  void ForgetFarFrom(int64_t index) {
    std::erase_if(pieces_, [index](auto& entry) {
      // With 8 on either side, at most 17 pieces stay in memory, and a short jump back needs no
      // request.
      if (std::abs(entry.first - index) <= kKept) return false;
      CancelTransfer(*entry.second.transfer);
      return true;
    });
  }

  std::string url_;
  float timeOut_;
  int64_t size_ = -1;
  std::map<int64_t, Piece> pieces_;
  std::string whole_;
  std::shared_ptr<Signal> signal_ = std::make_shared<Signal>();
};

}  // namespace

std::unique_ptr<FilmSource> FilmSource::AtUrl(std::string url, float timeOut) {
  return std::make_unique<WebSource>(std::move(url), timeOut);
}

std::unique_ptr<FilmSource> FilmSource::InFile(std::string path) {
  return std::make_unique<FileSource>(std::move(path));
}

}  // namespace lumo
