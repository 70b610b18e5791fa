#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/audio/sound_stream.h"
#include "engine/video/film_picture.h"
#include "engine/video/film_source.h"

namespace lumo {

class FilmReader;

// A thread that keeps a few pictures and seconds of sound ready, from the time on that was last asked for.
class FilmDecoder {
 public:
  FilmDecoder(std::unique_ptr<FilmSource> source, bool withPixels);
  ~FilmDecoder();

  struct Answer {
    std::shared_ptr<const FilmPicture> picture;  // none while it or its sound isn't there
    std::string error;
  };
  Answer At(double time, bool waits);  // never earlier than before, but after Seek
  void Seek(double time);

  // Known once there has been a picture.
  double Length() const { return length_; }
  std::shared_ptr<SoundStream> Sound() const { return sound_; }

 private:
  using Lock = std::unique_lock<std::mutex>;

  void Run();
  void Serve(FilmReader& reader);
  void DecodeNext(FilmReader& reader, Lock& lock);
  void DropPassedPictures();
  bool IsReady() const;

  const std::unique_ptr<FilmSource> source_;
  const bool withPixels_;
  double length_ = 0;
  std::shared_ptr<SoundStream> sound_;

  std::mutex mutex_;
  std::condition_variable changed_;
  double wanted_ = 0;
  double soundUntil_ = -1;
  std::deque<std::shared_ptr<const FilmPicture>> pictures_;  // the one to show, then those to come
  bool wantsSeek_ = false, hasLastPicture_ = false, isIdle_ = false, isClosing_ = false;
  std::string error_;

  std::thread thread_;
};

}  // namespace lumo
