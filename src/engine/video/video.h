#pragma once

#include <memory>
#include <string>

#include "engine/audio/audio.h"
#include "engine/draw/render_texture.h"
#include "engine/draw/renderer.h"

namespace lumo {

class FilmDecoder;
class FilmSource;
struct FilmPicture;

// Shows a film (MP4 with H.264, and AAC or MPEG audio) and lets its sound be heard. It runs on unscaled time, and
// stands still while it waits for the network. Whatever goes wrong closes the film and raises onError, in a later
// frame.
class VideoPlayer : public Renderer {
  FIELDS(Renderer, size, volume, timeOut)
 public:
  VideoPlayer();
  ~VideoPlayer() override;

  Vec2 size{16, 9};  // the film is as large as fits into this, or into the object's rectangle if it has one
  float volume = 1;
  float timeOut = 20;  // real seconds that the server may take over a piece of the film
  Event<> onEnded;
  Event<const std::string&> onError;

  // Both begin at time 0, paused.
  void Open(const std::string& url);       // http and https alone
  void OpenFile(const std::string& path);  // on the disk: never for what a server named
  void Close();

  void Play();  // as soon as it is prepared; after the end, from the start
  void Pause() { isPlaying_ = false; }
  bool IsPlaying() const { return isPlaying_; }
  bool IsPrepared() const { return length_ > 0; }  // its first picture is there
  bool IsWaiting() const { return isWaiting_; }    // for the film's next pictures
  double Length() const { return length_; }        // seconds; 0 until prepared
  double Time() const { return time_; }
  void SetTime(double seconds);  // read back at once; the picture follows
  int PicturesShown() const { return picturesShown_; }

  void OnUpdate() override;
  void OnDisable() override;
  void OnDestroy() override { Close(); }
  void OnAppPause(bool paused) override { isAppPaused_ = paused; }
  Rect LocalBounds() const override;
  void Draw(DrawList& list) override;

 private:
  void Start(std::unique_ptr<FilmSource> source);
  void Prepare();
  void Show(const FilmPicture& picture);
  void FollowWithSound();

  std::unique_ptr<FilmDecoder> decoder_;
  Ref<RenderTexture> texture_;
  Ref<Voice> voice_;
  double time_ = 0, length_ = 0, shownTime_ = 0;
  float aspect_ = 1;
  int picturesShown_ = 0;
  bool isPlaying_ = false, isWaiting_ = false, isAppPaused_ = false;
};

}  // namespace lumo
