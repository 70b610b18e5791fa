#include "engine/video/video.h"

#include <algorithm>

#include "engine/app.h"
#include "engine/audio/backend.h"
#include "engine/draw/draw_list.h"
#include "engine/time/time.h"
#include "engine/ui/rect_transform.h"
#include "engine/video/film_decoder.h"

namespace lumo {

REGISTER_TYPE(VideoPlayer)

VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::Open(const std::string& url) { Start(FilmSource::AtUrl(url, timeOut)); }
void VideoPlayer::OpenFile(const std::string& path) { Start(FilmSource::InFile(path)); }

void VideoPlayer::Start(std::unique_ptr<FilmSource> source) {
  Close();
  decoder_ = std::make_unique<FilmDecoder>(std::move(source), App::Options().draws);
  isWaiting_ = true;
}

void VideoPlayer::Close() {
  if (voice_) voice_->Stop();
  voice_ = nullptr;
  decoder_ = nullptr;
  if (texture_) texture_->Destroy();
  time_ = length_ = 0;
  picturesShown_ = 0;
  isPlaying_ = isWaiting_ = false;
}

void VideoPlayer::Play() {
  if (!decoder_ || isPlaying_) return;
  if (IsPrepared() && time_ >= length_) SetTime(0);
  isPlaying_ = true;
}

void VideoPlayer::SetTime(double seconds) {
  if (!decoder_) return;
  time_ = seconds > 0 ? seconds : 0;
  if (IsPrepared()) time_ = std::min(time_, length_);
  decoder_->Seek(time_);
  isWaiting_ = true;
}

void VideoPlayer::OnUpdate() {
  if (!decoder_ || isAppPaused_) return;
  const bool runs = isPlaying_ && !isWaiting_;
  const double wanted = runs ? std::min(time_ + lumo::Time::UnscaledDelta(), length_) : time_;
  FilmDecoder::Answer answer = decoder_->At(wanted, App::Options().stepped);
  if (!answer.error.empty()) {
    Close();
    return onError(answer.error);
  }
  time_ = wanted;
  isWaiting_ = !answer.picture;
  if (answer.picture && !IsPrepared()) Prepare();
  if (answer.picture) Show(*answer.picture);
  const bool hasEnded = isPlaying_ && !isWaiting_ && time_ >= length_;
  if (hasEnded) isPlaying_ = false;
  FollowWithSound();
  if (hasEnded) onEnded();
}

void VideoPlayer::OnDisable() {
  Pause();
  FollowWithSound();
}

void VideoPlayer::Prepare() {
  length_ = decoder_->Length();
  time_ = std::min(time_, length_);
  if (!decoder_->Sound()) return;
  auto clip = std::make_unique<AudioClip>();
  const Ref<AudioClip> sound = clip.get();
  sound->name = "film";
  sound->length = static_cast<float>(length_);
  sound->backend->file = std::make_shared<SoundFile>(SoundFile{.stream = decoder_->Sound()});
  Assets::Add(std::move(clip));
  voice_ = Audio::Play(sound, {.loop = true});  // it is the film that says when it is over
}

void VideoPlayer::Show(const FilmPicture& picture) {
  if (picturesShown_ > 0 && picture.time == shownTime_) return;
  ++picturesShown_;
  shownTime_ = picture.time;
  aspect_ = picture.aspect;
  if (!picture.rgba) return;
  if (texture_ && (texture_->width != picture.width || texture_->height != picture.height)) texture_->Destroy();
  if (!texture_) texture_ = RenderTexture::Create(this, picture.width, picture.height);
  texture_->SetPixels(picture.rgba.get(), 4 * static_cast<size_t>(picture.rowPixels));
}

void VideoPlayer::FollowWithSound() {
  if (!voice_) return;
  voice_->SetTime(static_cast<float>(time_));
  voice_->SetVolume(volume);
  isPlaying_ && !isWaiting_ ? voice_->Resume() : voice_->Pause();
}

Rect VideoPlayer::LocalBounds() const {
  const Rect room = RectOf(*this) ? LocalRectOf(*this) : Rect{-size.x / 2, -size.y / 2, size.x, size.y};
  if (!IsPrepared()) return room;
  const float width = std::min(room.width, room.height * aspect_), height = width / aspect_;
  return {room.x + (room.width - width) / 2, room.y + (room.height - height) / 2, width, height};
}

void VideoPlayer::Draw(DrawList& list) {
  if (!texture_) return;
  list.Quad(&*texture_, CornersOf(transform->World(), LocalBounds()).data(), {0, 1, 1, -1}, color);
}

}  // namespace lumo
