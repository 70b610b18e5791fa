/*
 * Decodes a film on its own thread, ahead of the time the caller wants. At and Seek leave that
 * time under the mutex and wake the thread; Serve then takes one step a round: seek, decode, read
 * or sleep. The reader belongs to the thread alone and works with the lock open, so it doesn't
 * hold up callers. An error ends the thread and comes back with later answers.
 */
#include "engine/video/film_decoder.h"

#include <functional>
#include <utility>

#include "engine/app.h"
#include "engine/video/film_reader.h"

namespace lumo {

static constexpr size_t kMostPictures = 4;
// Seconds. In a file, sound may lie a second behind its pictures; and it is needed a little before its time.
static constexpr double kSoundLag = 1.5, kReadAhead = 3;

static void Unlocked(std::unique_lock<std::mutex>& lock, const std::function<void()>& work) {
  lock.unlock();
  work();
  lock.lock();
}

FilmDecoder::FilmDecoder(std::unique_ptr<FilmSource> source, bool withPixels)
    : source_(std::move(source)), withPixels_(withPixels), thread_([this] { Run(); }) {}

FilmDecoder::~FilmDecoder() {
  {
    Lock lock(mutex_);
    isClosing_ = true;
  }
  changed_.notify_all();
  // Wakes a thread that waits for a piece from the web, or join would wait along with it.
  source_->Abort();
  thread_.join();
}

FilmDecoder::Answer FilmDecoder::At(double time, bool waits) {
  Lock lock(mutex_);
  wanted_ = time;
  DropPassedPictures();
  if (IsReady() && sound_) sound_->ForgetBefore(time);
  changed_.notify_all();
  // Waiting for all that the thread will do makes a stepped run the same each time, its errors too.
  isIdle_ = false;
  auto hasDone = [this] { return isIdle_ || !error_.empty(); };
  if (waits) AwaitWithinFrame([&] { changed_.wait(lock, hasDone); });
  return {IsReady() ? pictures_.front() : nullptr, error_};
}

void FilmDecoder::Seek(double time) {
  Lock lock(mutex_);
  wanted_ = time;
  wantsSeek_ = true;
  changed_.notify_all();
}

bool FilmDecoder::IsReady() const {
  if (wantsSeek_ || pictures_.empty() || soundUntil_ < wanted_) return false;
  // The front picture is known to be the right one only once a later one follows: at 2.0, 1.96 is
  // shown when 2.04 is there. At the film's end the last one stays.
  return hasLastPicture_ || pictures_.back()->time > wanted_;
}

void FilmDecoder::DropPassedPictures() {
  while (pictures_.size() > 1 && pictures_[1]->time <= wanted_) pictures_.pop_front();
}

void FilmDecoder::Run() {
  try {
    FilmReader reader(*source_);
    length_ = reader.Length();
    // Written without the lock; At uses it only once there is a picture, which is added later and
    // under the lock.
    sound_ = reader.Sound();
    Serve(reader);
  } catch (const std::exception& error) {
    Lock lock(mutex_);
    error_ = std::string("the film can't be played: ") + error.what();
    changed_.notify_all();
  }
}

void FilmDecoder::Serve(FilmReader& reader) {
  Lock lock(mutex_);
  while (!isClosing_) {
    const double wanted = wanted_;
    // Taken before the lock opens, so a Seek that comes meanwhile sets it again and gets its own
    // round.
    if (std::exchange(wantsSeek_, false)) {
      pictures_.clear();
      hasLastPicture_ = false;
      Unlocked(lock, [&] { reader.Seek(wanted); });
    } else if (pictures_.size() < kMostPictures && reader.CanDecode()) {
      DecodeNext(reader, lock);
    } else if (reader.ReadUntil() < wanted + kReadAhead || (reader.NeedsMore() && !IsReady())) {
      // Three seconds ahead are enough, unless the codec needs more packets before anything can be
      // shown.
      Unlocked(lock, [&] { reader.Read(); });
    } else {
      isIdle_ = true;
      changed_.notify_all();
      changed_.wait(lock);
    }
    soundUntil_ = reader.ReadUntil() - kSoundLag;
  }
}

void FilmDecoder::DecodeNext(FilmReader& reader, Lock& lock) {
  const double wanted = wanted_;
  std::vector<FilmPicture> made;
  Unlocked(lock, [&] { made = reader.Decode(wanted, withPixels_); });
  for (FilmPicture& picture : made) pictures_.push_back(std::make_shared<FilmPicture>(std::move(picture)));
  // The wanted time may have moved on during decoding.
  DropPassedPictures();
  hasLastPicture_ = reader.IsDecoded();
  if (hasLastPicture_ && pictures_.empty()) throw std::runtime_error("it has no pictures");
}

}  // namespace lumo
