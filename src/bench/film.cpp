/*
 * Has ffmpeg make a test film of five seconds, plays it in a Player that draws, and prints four
 * figures. The loop keeps to 60 frames a second by the real clock and adds up apart from that the
 * time spent inside the frames. When ffmpeg fails, nothing is printed.
 */
#include "bench/film.h"

#include <sys/resource.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include "engine/engine.h"
#include "engine/player/player.h"
#include "engine/video/video.h"

namespace lumo {

static constexpr int kSeconds = 5, kPicturesASecond = 30;

static bool MakeFilm(const std::string& file) {
  const std::string length = std::to_string(kSeconds), rate = std::to_string(kPicturesASecond);
  // The path goes through the environment: the shell puts it between the quotes as one word,
  // spaces included.
  setenv("LUMO_FILM", file.c_str(), 1);
  const std::string command = "ffmpeg -v error -f lavfi -i testsrc2=s=1280x720:r=" + rate + " -f lavfi -i sine -t " +
                              length + " -preset veryfast -pix_fmt yuv420p \"$LUMO_FILM\"";
  return std::system(command.c_str()) == 0;
}

void MeasureFilm() {
  using Clock = std::chrono::steady_clock;
  using Span = std::chrono::duration<double>;
  AppOptions options = Player::Quiet();
  options.draws = true;
  options.stepped = false;
  Player player(options);
  const std::string file = Files::DataFolder() + "/film.mp4";
  if (!MakeFilm(file)) return;
  SceneObject::Create("Camera")->Add<Camera>()->object->tag = "MainCamera";
  Ref<VideoPlayer> video = SceneObject::Create("Film")->Add<VideoPlayer>();
  video->size = {100, 15.36f};
  video->OpenFile(file);
  while (video->IsWaiting()) player.Step();

  video->Play();
  const auto start = Clock::now();
  double work = 0;
  int frames = 0;
  for (auto last = start; video->IsPlaying(); ++frames) {
    std::this_thread::sleep_until(last + Span(1.0 / 60));
    const auto now = Clock::now();
    // A step gets the real time since the step before, so a slow frame is made up for by a longer
    // step.
    player.Running().Step(Span(now - std::exchange(last, now)).count());
    work += Span(Clock::now() - now).count();
  }
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  std::printf("film_dropped %d pictures\n", kSeconds * kPicturesASecond - video->PicturesShown());
  std::printf("film_late %.4g seconds\n", Span(Clock::now() - start).count() - kSeconds);
  // Sleep doesn't count: 300 frames with 1.5 seconds of work make 200.
  std::printf("film_fps %.4g frames_a_second\n", frames / work);
  // Linux counts ru_maxrss in kilobytes, and it is the peak of the whole process.
  std::printf("film_mb %.4g megabytes\n", static_cast<double>(usage.ru_maxrss) / 1024);
}

}  // namespace lumo
