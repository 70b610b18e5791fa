#pragma once

#include <deque>
#include <exception>
#include <memory>
#include <vector>

#include "engine/audio/sound_stream.h"
#include "engine/video/codecs.h"
#include "engine/video/film_picture.h"
#include "engine/video/film_source.h"

namespace lumo {

// Takes a film apart, step by step, on one thread. Whatever is wrong with it throws std::runtime_error.
class FilmReader {
 public:
  struct Free {
    void operator()(AVIOContext* bytes) const { Av().av_freep(&bytes->buffer), Av().avio_context_free(&bytes); }
    void operator()(AVFormatContext* file) const { Av().avformat_close_input(&file); }
    void operator()(AVCodecContext* codec) const { Av().avcodec_free_context(&codec); }
    void operator()(AVPacket* packet) const { Av().av_packet_free(&packet); }
    void operator()(AVFrame* frame) const { Av().av_frame_free(&frame); }
    void operator()(SwsContext* painter) const { Av().sws_freeContext(painter); }
    void operator()(SwrContext* resampler) const { Av().swr_free(&resampler); }
  };
  template <class T>
  using Own = std::unique_ptr<T, Free>;

  explicit FilmReader(FilmSource& source);

  double Length() const { return length_; }
  std::shared_ptr<SoundStream> Sound() const { return sound_; }  // none in a silent film
  void Seek(double time);                                        // to a picture at or before it

  // Sound goes to its stream as it is read; pictures wait, still packed, until they are asked for.
  void Read();
  double ReadUntil() const;  // without end when it can read no more for now
  bool NeedsMore() const { return packed_.empty() && !isRead_; }

  bool CanDecode() const { return !isDecoded_ && (!packed_.empty() || isRead_); }
  // The next pictures, often none. Of those up to that time, only the last is painted.
  std::vector<FilmPicture> Decode(double from, bool withPixels);
  bool IsDecoded() const { return isDecoded_; }

 private:
  struct Track {
    AVStream* stream = nullptr;
    Own<AVCodecContext> codec;
    double Seconds(int64_t stamp) const { return static_cast<double>(stamp) * av_q2d(stream->time_base); }
    bool Owns(const AVPacket& packet) const { return stream && stream->index == packet.stream_index; }
  };

  static int ReadBytes(void* reader, uint8_t* to, int count);
  static int64_t SeekBytes(void* reader, int64_t offset, int from);
  void Check(int result) const;
  void OpenFile();
  Track OpenTrack(AVMediaType type, std::initializer_list<AVCodecID> allowed);
  Own<AVFrame> Receive(const Track& track);
  void Hear(const AVPacket& packet);
  Own<AVFrame> NextFrame();
  double TimeOf(const AVFrame& picture) const { return video_.Seconds(picture.best_effort_timestamp); }
  FilmPicture Paint(const AVFrame& frame, bool withPixels);

  FilmSource& source_;
  const int64_t size_;
  int64_t at_ = 0;
  std::exception_ptr sourceError_;  // it can't be thrown through the library

  Own<AVIOContext> bytes_;
  Own<AVFormatContext> file_;
  Track video_, audio_;
  Own<SwsContext> painter_;
  Own<SwrContext> resampler_;
  std::shared_ptr<SoundStream> sound_;
  std::deque<Own<AVPacket>> packed_;
  Own<AVFrame> passed_;
  size_t packedSize_ = 0;
  double length_ = 0, readUntil_ = 0;
  bool isRead_ = false, isDecoded_ = false;
};

}  // namespace lumo
