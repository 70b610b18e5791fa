/*
 * Splits an MP4 film into pictures and stereo sound. Read takes one packet at a time: sound is
 * decoded at once into the shared stream, while pictures are queued packed and leave the queue
 * through Decode, NextFrame and Paint. The library gets its bytes through ReadBytes and SeekBytes,
 * and its failures come out as exceptions through Check. Seek empties all that was held, so both
 * tracks start anew from one place.
 */
#include "engine/video/film_reader.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

namespace lumo {

static constexpr int kBufferSize = 32 << 10;
// That makes 2,457,600 pixels, so a film may be 2048 wide or high, but not both.
static constexpr int kLongestSide = 2048, kMostPixels = kLongestSide * 1200;
static constexpr size_t kMostPacked = 16 << 20;  // bytes
static constexpr double kMostMissing = 1;        // seconds at the end; beyond that the film was cut off

FilmReader::FilmReader(FilmSource& source) : source_(source), size_(source.Size()) {
  OpenFile();
  video_ = OpenTrack(AVMEDIA_TYPE_VIDEO, {AV_CODEC_ID_H264});
  audio_ = OpenTrack(AVMEDIA_TYPE_AUDIO, {AV_CODEC_ID_AAC, AV_CODEC_ID_MP3});
  if (!video_.stream || length_ <= 0) throw std::runtime_error("it has no pictures");
  if (audio_.stream) sound_ = std::make_shared<SoundStream>();
}

int FilmReader::ReadBytes(void* reader, uint8_t* to, int count) {
  auto& self = *static_cast<FilmReader*>(reader);
  if (self.at_ >= self.size_) return AVERROR_EOF;
  try {
    count = static_cast<int>(self.source_.Read(self.at_, {to, static_cast<size_t>(count)}));
  } catch (const std::exception&) {
    self.sourceError_ = std::current_exception();
    // The library sees a plain failure; Check later throws the kept exception itself.
    return AVERROR(EIO);
  }
  self.at_ += count;
  return count;
}

int64_t FilmReader::SeekBytes(void* reader, int64_t offset, int from) {
  auto& self = *static_cast<FilmReader*>(reader);
  if (from == AVSEEK_SIZE) return self.size_;
  return from == SEEK_SET && offset >= 0 ? self.at_ = offset : AVERROR(EINVAL);
}

void FilmReader::Check(int result) const {
  // Comes first, even when the result is good: the source's error tells more than the library's.
  // It is never cleared, so the reader stays failed.
  if (sourceError_) std::rethrow_exception(sourceError_);
  if (result >= 0) return;
  char reason[AV_ERROR_MAX_STRING_SIZE] = "";
  Av().av_strerror(result, reason, sizeof reason);
  throw std::runtime_error(std::string("it is damaged: ") + reason);
}

// Nothing is guessed from the bytes, and the library opens nothing by itself: a film can't lead to another file.
void FilmReader::OpenFile() {
  auto* buffer = static_cast<uint8_t*>(Av().av_malloc(kBufferSize));
  bytes_.reset(Av().avio_alloc_context(buffer, kBufferSize, 0, this, ReadBytes, nullptr, SeekBytes));
  AVFormatContext* file = Av().avformat_alloc_context();
  file->pb = bytes_.get();
  file->protocol_whitelist = Av().av_strdup("none");
  // On failure this frees the context and sets it to null, so file_ can take it before Check
  // throws.
  const int result = Av().avformat_open_input(&file, "", Av().av_find_input_format("mp4"), nullptr);
  file_.reset(file);
  Check(result);
  for (AVStream* stream : std::span(file->streams, file->nb_streams)) stream->discard = AVDISCARD_ALL;
}

FilmReader::Track FilmReader::OpenTrack(AVMediaType type, std::initializer_list<AVCodecID> allowed) {
  const std::span streams(file_->streams, file_->nb_streams);
  const auto found = std::ranges::find(streams, type, [](AVStream* stream) { return stream->codecpar->codec_type; });
  // An empty track is no error here: the constructor insists on pictures only, so a film may be
  // silent.
  if (found == streams.end()) return {};
  const AVCodecParameters* form = (*found)->codecpar;
  if (std::ranges::count(allowed, form->codec_id) == 0) throw std::runtime_error("its codec is none of ours");
  Track track{*found, Own<AVCodecContext>(Av().avcodec_alloc_context3(Av().avcodec_find_decoder(form->codec_id)))};
  Check(Av().avcodec_parameters_to_context(track.codec.get(), form));
  track.codec->pkt_timebase = track.stream->time_base;
  track.codec->max_pixels = kMostPixels;
  track.codec->err_recognition = AV_EF_EXPLODE;
  Check(Av().avcodec_open2(track.codec.get(), nullptr, nullptr));
  track.stream->discard = AVDISCARD_DEFAULT;
  // The longer track counts; a missing duration is a hugely negative stamp, which the maximum
  // drops.
  length_ = std::max(length_, track.Seconds(track.stream->duration));
  return track;
}

void FilmReader::Seek(double time) {
  // At a time base of 1/90000, 2 seconds are stamp 180000. The library goes back to a key picture,
  // and Decode passes over the pictures between.
  const auto stamp = static_cast<int64_t>(std::min(time, length_) / av_q2d(video_.stream->time_base));
  Check(Av().av_seek_frame(file_.get(), video_.stream->index, stamp, AVSEEK_FLAG_BACKWARD));
  Av().avcodec_flush_buffers(video_.codec.get());
  if (sound_) Av().avcodec_flush_buffers(audio_.codec.get());
  if (sound_) sound_->Clear(time);
  // It may hold samples from before the jump; Hear makes a new one.
  resampler_ = nullptr;
  passed_ = nullptr;
  packed_.clear();
  packedSize_ = 0;
  readUntil_ = 0;
  isRead_ = isDecoded_ = false;
}

// Endless, so that the decoder stops reading; decoding shrinks the queue to the limit again and
// the true time returns.
double FilmReader::ReadUntil() const { return isRead_ || packedSize_ > kMostPacked ? INFINITY : readUntil_; }

void FilmReader::Read() {
  Own<AVPacket> packet(Av().av_packet_alloc());
  const int result = Av().av_read_frame(file_.get(), packet.get());
  isRead_ = result == AVERROR_EOF;
  Check(isRead_ ? 0 : result);
  // The end may come up to a second early: a film of 60 seconds read until 59.2 is whole, one read
  // until 58.5 is cut off.
  const bool isCutOff = isRead_ ? readUntil_ < length_ - kMostMissing : packet->flags & AV_PKT_FLAG_CORRUPT;
  if (isCutOff) throw std::runtime_error("it is cut off");
  // A packet without bytes could tell the codec that the film is over.
  if (isRead_ || packet->size == 0 || !(video_.Owns(*packet) || audio_.Owns(*packet))) return;
  const Track& track = video_.Owns(*packet) ? video_ : audio_;
  // Pictures are stored in decoding order, so a later packet may be shown earlier.
  readUntil_ = std::max(readUntil_, track.Seconds(packet->pts) + track.Seconds(packet->duration));
  if (&track == &audio_) return Hear(*packet);
  packedSize_ += static_cast<size_t>(packet->size);
  packed_.push_back(std::move(packet));
}

FilmReader::Own<AVFrame> FilmReader::Receive(const Track& track) {
  Own<AVFrame> frame(Av().av_frame_alloc());
  const int result = Av().avcodec_receive_frame(track.codec.get(), frame.get());
  // Only the pictures' codec gets here, as Hear never sends the closing null packet.
  if (result == AVERROR_EOF) isDecoded_ = true;
  if (result == AVERROR_EOF || result == AVERROR(EAGAIN)) return nullptr;
  Check(result);
  return frame;
}

void FilmReader::Hear(const AVPacket& packet) {
  Check(Av().avcodec_send_packet(audio_.codec.get(), &packet));
  if (!resampler_) resampler_.reset(Av().swr_alloc());
  while (const Own<AVFrame> frame = Receive(audio_)) {
    const Own<AVFrame> stereo(Av().av_frame_alloc());
    stereo->ch_layout = {.order = AV_CHANNEL_ORDER_NATIVE, .nb_channels = 2, .u = {.mask = AV_CH_LAYOUT_STEREO}};
    stereo->format = AV_SAMPLE_FMT_FLT;
    stereo->sample_rate = SoundStream::kRate;
    Check(Av().swr_convert_frame(resampler_.get(), stereo.get(), frame.get()));
    sound_->Add(audio_.Seconds(frame->best_effort_timestamp),
                {reinterpret_cast<const float*>(stereo->data[0]), 2 * static_cast<size_t>(stereo->nb_samples)});
  }
}

FilmReader::Own<AVFrame> FilmReader::NextFrame() {
  // Frames the codec already holds come out first, as it may refuse packets until they are taken.
  if (Own<AVFrame> frame = Receive(video_)) return frame;
  if (!CanDecode()) return nullptr;
  Own<AVPacket> packet;  // none tells the codec that the film is over
  if (!packed_.empty()) {
    packet = std::move(packed_.front());
    packed_.pop_front();
    packedSize_ -= static_cast<size_t>(packet->size);
  }
  Check(Av().avcodec_send_packet(video_.codec.get(), packet.get()));
  return Receive(video_);
}

std::vector<FilmPicture> FilmReader::Decode(double from, bool withPixels) {
  std::vector<FilmPicture> pictures;
  Own<AVFrame> frame = NextFrame();
  // Looking for 2.0 with frames at 1.92, 1.96 and 2.04: 1.92 waits here, 1.96 replaces it
  // unpainted, and 2.04 brings out both 1.96 and itself. At the film's end the waiting one comes
  // out alone.
  if (frame && TimeOf(*frame) <= from) passed_ = std::move(frame);
  if (passed_ && (frame || isDecoded_)) pictures.push_back(Paint(*std::exchange(passed_, nullptr), withPixels));
  if (frame) pictures.push_back(Paint(*frame, withPixels));
  return pictures;
}

FilmPicture FilmReader::Paint(const AVFrame& frame, bool withPixels) {
  // 720 by 576 with pixels of 16:15 gives an aspect of 1.33.
  const double stretch = frame.sample_aspect_ratio.num > 0 ? av_q2d(frame.sample_aspect_ratio) : 1;
  FilmPicture picture{.time = TimeOf(frame),
                      .width = frame.width,
                      .height = frame.height,
                      .rowPixels = FFALIGN(frame.width, 16),  // the painter writes that many at a time
                      .aspect = static_cast<float>(stretch * frame.width / frame.height)};
  // This also keeps the byte count below within an int: 4 * 2048 * 2048 is about 16.8 million.
  if (std::max(frame.width, frame.height) > kLongestSide) throw std::runtime_error("its pictures are too large");
  if (!withPixels) return picture;
  // The call reuses or frees the old painter itself, so it is handed over, not lent.
  painter_.reset(Av().sws_getCachedContext(painter_.release(), frame.width, frame.height,
                                           static_cast<AVPixelFormat>(frame.format), frame.width, frame.height,
                                           AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
  if (!painter_) throw std::runtime_error("its colours can't be shown");
  const int* colors = Av().sws_getCoefficients(frame.colorspace);
  constexpr int kUnchanged = 1 << 16;
  Av().sws_setColorspaceDetails(painter_.get(), colors, frame.color_range == AVCOL_RANGE_JPEG, colors, 1, 0, kUnchanged,
                                kUnchanged);
  const int rowBytes[4] = {4 * picture.rowPixels};
  picture.rgba = std::make_unique_for_overwrite<uint8_t[]>(static_cast<size_t>(rowBytes[0] * frame.height));
  uint8_t* const planes[4] = {picture.rgba.get()};
  Check(Av().sws_scale(painter_.get(), frame.data, frame.linesize, 0, frame.height, planes, rowBytes));
  return picture;
}

}  // namespace lumo
