/*
 * Makes a six-second film with ffmpeg, serves it from a web server on this machine in several
 * ways, and checks what a VideoPlayer shows, sounds and reports. Make leaves the film both on disk
 * and in bytes; after Start, a test opens an address or the file and steps the player. The
 * server's handlers read bytes on their own threads when a request comes, so a test chooses what
 * is served by setting bytes before it opens an address. Results come back as the colour at one
 * point, the loudest tone and the texts gathered in events.
 */
#include "engine/video/video.h"

#include <gmock/gmock.h>
#include <httplib.h>

#include <thread>

#include "engine/audio/clip_download.h"
#include "engine/draw/picture.h"
#include "engine/engine.h"
#include "test_folder.h"

namespace lumo {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;

// Six seconds: two each of red, green and blue above a band of noise, which makes the file several pieces long. A tone
// of 1000 Hz turns to 3000 Hz after three.
static const std::string kPictures =
    "-f lavfi -i \"color=red:s=200x100:r=25:d=6,drawbox=c=lime:t=fill:enable='gte(t,2)',"
    "drawbox=c=blue:t=fill:enable='gte(t,4)'[a];color=gray:s=200x50:r=25:d=6,noise=alls=99:allf=t[b];[a][b]vstack\" ";
static const std::string kTones = "-f lavfi -i \"aevalsrc='0.5*sin(2*PI*t*if(lt(t,3),1000,3000))':s=48000:d=6\" ";
// -g 70 puts key pictures at most 70 apart, which is 2.8 seconds at 25 a second, so a jump can
// land between two of them.
static const std::string kFilm = kPictures + kTones + "-preset veryfast -crf 10 -g 70 -pix_fmt yuv420p ";
// Moves the index from the end of the mp4 to its start, where it can still be read if the rest is
// cut off, damaged or held back.
static const std::string kIndexFirst = "-movflags faststart ";

class VideoTest : public testing::Test {
 protected:
  VideoTest() {
    server.Get("/film", [this](auto&, auto& answer) { answer.set_content(bytes, "video/mp4"); });
    // With its ranges cleared the request is answered with the whole file, as by a server that
    // doesn't know ranges.
    server.Get("/whole", [this](auto& request, auto& answer) {
      const_cast<httplib::Request&>(request).ranges.clear();
      answer.set_content(bytes, "video/mp4");
    });
    // Holds back a request that begins after byte 600,000 until isStalled is false. It needs a
    // range in the request, as at(0) throws without one.
    server.Get("/stalls", [this](auto& request, auto& answer) {
      while (request.ranges.at(0).first > 600'000 && isStalled) std::this_thread::sleep_for(5ms);
      answer.set_content(bytes, "video/mp4");
    });
    server.Get("/breaks", [this](auto&, auto& answer) {
      // Hands out 1024 bytes at a time; from 600,000 on it returns false, which ends the answer
      // before its promised length.
      answer.set_content_provider(bytes.size(), "video/mp4", [this](size_t at, size_t, auto& sink) {
        return at < 600'000 && sink.write(bytes.data() + at, 1024);
      });
    });
    server.Get("/moved", [this](auto&, auto& answer) { answer.set_redirect("file://" + File()); });
    url = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
    thread = std::thread([this] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::sleep_for(1ms);
  }
  // The order matters: a handler held in /stalls has to get free first, or the server couldn't
  // finish and join would hang. The thread must be joined before its member is destroyed.
  ~VideoTest() override {
    isStalled = false;
    player = nullptr;
    server.stop();
    thread.join();
  }

  std::string File() const { return folder.path / "film"; }
  // The file's name has no ending from which ffmpeg could tell the container, so form names it.
  // Each call replaces both the file and bytes.
  std::string Make(const std::string& recipe, const std::string& form = "mp4") {
    EXPECT_EQ(std::system(("ffmpeg -v error -y " + recipe + " -threads 1 -f " + form + " " + File()).c_str()), 0);
    return bytes = folder.Read("film");
  }
  void Start(bool draws = false, bool stepped = true) {
    AppOptions options = folder.Quiet();
    options.draws = draws;
    options.stepped = stepped;
    // The film is 200x150, so at the window's full height it is 160 * 4 / 3 = 213 wide and covers
    // columns 53 to 267 or so.
    options.width = 320;
    options.height = 160;
    player = std::make_unique<Player>(options);
    Ref<Camera> camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->object->tag = "MainCamera";
    camera->halfHeight = 4.5f;
    camera->background = Color::Black;
    video = SceneObject::Create("Film")->Add<VideoPlayer>();
    video->onEnded.Add([this] { events.push_back("end"); });
    video->onError.Add([this](const std::string& why) { events.push_back(why); });
  }

  // Steps once and names the channels that are fully lit at a point: green gives "-G-", and a
  // middling value gives '?', so a blend of two colours is noticed. The default point lies in the
  // upper two thirds of the film, rows 0 to 106; below them is noise.
  std::string Seen(int x = 160, int y = 40) {
    player->Step();
    player->Running().SavePicture(folder.path / "seen.png");
    const Pixels seen = Pixels::Decode(folder.Read("seen.png"));
    std::string lit;
    for (int i = 0; i < 3; ++i) lit += seen.At(x, y)[i] > 245 ? "RGB"[i] : seen.At(x, y)[i] < 10 ? '-' : '?';
    return lit;
  }
  // Judges the spectrum after six steps. 3000 Hz is band 30, and (30 + 5) / 10 is 3; the
  // neighbouring band 29 still gives 3. A peak below 0.05 counts as silence.
  int HeardKilohertz() {
    std::vector<float> bands;
    for (int i = 0; i < 6; ++i) player->Step(), bands = Audio::Spectrum(220);  // of 100 Hz
    const auto loudest = std::ranges::max_element(bands);
    return *loudest < 0.05f ? 0 : static_cast<int>(loudest - bands.begin() + 5) / 10;
  }

  TestFolder folder;
  httplib::Server server;
  std::thread thread;
  std::string url, bytes;
  std::atomic<bool> isStalled = true;
  std::unique_ptr<Player> player;
  Ref<VideoPlayer> video;
  std::vector<std::string> events;
};

TEST_F(VideoTest, PlaysEveryPictureAndEndsOnce) {
  Make(kFilm);
  Start();
  for (const char* way : {"/film", "/whole", ""}) {
    SCOPED_TRACE(way);
    events.clear();
    *way ? video->Open(url + way) : video->OpenFile(File());
    video->Play();
    EXPECT_FALSE(video->IsPrepared());
    player->Step();
    ASSERT_TRUE(video->IsPrepared());
    EXPECT_NEAR(video->Length(), 6, 0.05);
    player->Wait(5.9f);
    EXPECT_NEAR(video->Time(), 5.9, 0.02);
    EXPECT_THAT(events, ElementsAre());
    player->Wait(1);
    EXPECT_THAT(events, ElementsAre("end"));
    // 6 seconds of 25 pictures each; the count starts anew with each opening.
    EXPECT_EQ(video->PicturesShown(), 150);
    EXPECT_TRUE(Audio::Playing().empty());
  }
  video->Play();
  player->Wait(1);
  EXPECT_NEAR(video->Time(), 1, 0.05);
}

TEST_F(VideoTest, AJumpShowsTheVeryPictureAndItsSound) {
  Make(kFilm);
  Start(true);
  video->Open(url + "/film");
  video->SetTime(3);  // before it is prepared
  player->Step();     // while its texture gets its memory
  EXPECT_EQ(Seen(), "-G-");
  EXPECT_EQ(Seen(45), "---") << "4:3 leaves the sides free";
  // The colour changes at 2 and 4, and a picture lasts 0.04 seconds: 3.99 belongs to the one from
  // 3.96, still green, and 4.01 to the one from 4.00. Times outside the film are held to 0 and 6.
  const std::pair<double, std::string> jumps[] = {{4.01, "--B"}, {3.99, "-G-"}, {1.99, "R--"},
                                                  {2.01, "-G-"}, {99, "--B"},   {-1, "R--"}};
  for (auto& [time, color] : jumps) {
    video->SetTime(time);
    EXPECT_EQ(Seen(), color) << time;
    EXPECT_NEAR(video->Time(), std::clamp(time, 0.0, 6.0), 0.001);
  }
  video->Play();
  // 2.8 comes right after a jump to the higher tone, so sound left over from there would be heard
  // as 3.
  for (auto [time, tone] : {std::pair{3.0, 3}, {2.8, 1}, {5.0, 3}, {0.0, 1}}) {
    video->SetTime(time);
    EXPECT_EQ(HeardKilohertz(), tone) << time;
  }
  while (video->Time() < 2.7) EXPECT_EQ(HeardKilohertz(), 1);
  player->Wait(0.3f);
  EXPECT_EQ(HeardKilohertz(), 3);
  EXPECT_EQ(Seen(), "-G-");
  EXPECT_THAT(events, ElementsAre());
}

TEST_F(VideoTest, IsSilentWhenPausedTurnedDownHiddenOrGone) {
  Make(kFilm);
  Start();
  video->OpenFile(File());
  const std::function<void()> ways[] = {[&] { video->Pause(); }, [&] { video->volume = 0; },
                                        [&] { video->object->SetActive(false); },
                                        [&] { Destroy(Ref<SceneObject>(video->object)); }};
  // Each round first undoes the silence of the one before. Destroy has to be the last way, as
  // another round would need video->object.
  for (auto& silence : ways) {
    video->object->SetActive(true);
    video->volume = 1;
    video->Play();
    EXPECT_EQ(HeardKilohertz(), 1);
    silence();
    EXPECT_EQ(HeardKilohertz(), 0);
  }
  EXPECT_TRUE(Audio::Playing().empty());
}

TEST_F(VideoTest, WhatCannotBePlayedIsOneError) {
  // Each Make overwrites the file, so the good film comes last: the addresses that point to the
  // disk then name a film that could be played, and the address alone is the reason to refuse it.
  const std::string otherCodec = Make(kPictures + "-t 1 -c:v mpeg4"), otherContainer = Make(kFilm + "-t 1", "matroska");
  const std::string good = Make(kFilm + kIndexFirst);
  std::string garbled = good;
  for (size_t at = good.size() / 2; at < good.size(); at += 7) garbled[at] = static_cast<char>(at);
  struct Case {
    std::string address, bytes, reason;
  };
  const Case cases[] = {
      {url + "/missing", good, "404"},
      {"file://" + File(), good, "no web address"},
      {File(), good, "no web address"},
      {url + "/moved", good, "file"},
      {url + "/film", "<html>Please log in</html>", ""},
      {url + "/film", "ffconcat version 1.0\nfile " + File() + "\n", ""},
      {url + "/whole", "", ""},
      {url + "/film", otherCodec, "codec"},
      {url + "/film", otherContainer, "damaged"},
      {url + "/film", good.substr(0, good.size() / 2), "cut off"},
      {url + "/film", garbled, "damaged"},
      {url + "/breaks", good, "transfer closed"},
      {url + "/stalls", good, "timed out"},
  };
  Start();
  for (auto& [address, served, reason] : cases) {
    SCOPED_TRACE(address + " " + reason);
    events.clear();
    bytes = served;
    video->timeOut = address.ends_with("stalls") ? 1 : 20;
    video->Open(address);
    video->Play();
    // Longer than the film, so that one which played on in spite of its fault would add an "end".
    player->Wait(7);
    EXPECT_THAT(events, ElementsAre(testing::AllOf(HasSubstr("can't be played"), HasSubstr(reason))));
    EXPECT_FALSE(video->IsPrepared());
    EXPECT_TRUE(Audio::Playing().empty());
  }
}

TEST_F(VideoTest, ASlowServerHoldsTheFilmButNoFrame) {
  Make(kFilm + kIndexFirst);
  Start(false, false);
  auto stepUntil = [&](auto isSo) {
    // Gives up after 20,000 steps, at least 20 seconds. isSo is asked once more for the result, so
    // it must bear an extra call.
    for (int i = 0; i < 20'000 && !isSo(); ++i) player->Step(), std::this_thread::sleep_for(1ms);
    return isSo();
  };
  video->timeOut = 600;
  video->Open(url + "/stalls");
  video->Play();
  ASSERT_TRUE(stepUntil([&] { return video->IsPrepared(); }));
  // The film could be prepared from the index at its start, but the data for this time lies behind
  // byte 600,000 and is held back.
  video->SetTime(5);
  int frames = 0;
  stepUntil([&] { return ++frames > 100; });
  EXPECT_TRUE(video->IsWaiting());
  EXPECT_EQ(video->Time(), 5);
  EXPECT_TRUE(Audio::Playing().empty());

  video->Open(url + "/stalls");  // closing doesn't wait for the server either
  video->SetTime(5);
  video->Play();
  isStalled = false;
  ASSERT_TRUE(stepUntil([&] { return !events.empty(); }));
  EXPECT_THAT(events, ElementsAre("end"));
}

TEST_F(VideoTest, MpegAudioIsDownloadedAsAClip) {
  Make(kTones, "mp3");
  Start();
  // The server calls these bytes video/mp4, so the content and not the type must decide whether
  // they are sound.
  const ClipDownload narration(url + "/film"), missing(url + "/missing");
  bytes = "no sound";
  const ClipDownload garbled(url + "/film");
  {
    const ClipDownload dropped(url + "/film");
  }
  ASSERT_TRUE(player->WaitUntil([&] { return !narration.KeepWaiting(); }));
  ASSERT_TRUE(narration.Clip());
  EXPECT_NEAR(narration.Clip()->length, 6, 0.1);
  Audio::Play(narration.Clip())->SetTime(4);
  EXPECT_EQ(HeardKilohertz(), 3);
  EXPECT_FALSE(missing.Clip() || garbled.Clip());
  EXPECT_THAT(missing.Error(), HasSubstr("404"));
  EXPECT_EQ(garbled.Error(), "it is no sound");
}

}  // namespace lumo
