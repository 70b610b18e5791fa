#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <latch>
#include <thread>

#include "engine/draw/texture_store.h"
#include "engine/engine.h"
#include "engine/reload.h"
#include "engine/time/worker_result.h"
#include "test_folder.h"

// The app as a child has it: workers, a network thread and a sound card beside the frames. `make races` runs these with
// a check for what two threads change at once.

namespace lumo {

class Waiting : public Component {
  FIELDS(Component)

 public:
  void OnUpdate() override { steps.push_back(Time::UnscaledDelta()); }

  std::vector<float> steps;
};

class RealTimeAlone : public testing::Test {
 protected:
  RealTimeAlone() { setenv("SDL_AUDIODRIVER", "dummy", 1); }
  AppOptions Options() const {
    AppOptions options = folder.Quiet();
    options.stepped = options.headless = false;
    return options;
  }

  TestFolder folder;
};

TEST_F(RealTimeAlone, ThreadsShareNothingButResults) {
  App app(Options());
  Ref<Waiting> owner = SceneObject::Create("Owner")->Add<Waiting>();
  const uint32_t before = owner.Handle()->refs;
  int asked = 0, answered = 0;
  auto answer = [&] { return ++asked, Callback<>(owner.Get(), [&answered] { ++answered; }); };
  for (int i = 0; i < 120; ++i) {
    if (i % 5 == 0) Audio::Play(i % 2 ? "fx_pop1" : "fx_drag2");
    if (i % 7 == 0) Files::WriteLater("a" + std::to_string(i), "text", [done = answer()](bool) { done(); });
    if (i % 11 == 0) Preferences::SetInt("n", i), Preferences::Save();
    if (i % 20 == 0) Http::Get("http://127.0.0.1:9/").OnDone([done = answer()](const HttpResponse&) { done(); });
    if (i == 60) Audio::Spectrum(16);
    for (int call = 0; call < 50; ++call) App::OnWorker([] {}, [done = answer()] { done(); });
    for (int copies = 0; copies < 10'000; ++copies) Ref<Waiting> another = owner;  // as any frame does
    app.Step();
  }
  for (int i = 0; i < 1000 && answered < asked; ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    app.Step();
  }
  EXPECT_EQ(answered, asked);
  EXPECT_EQ(owner.Handle()->refs, before);
}

TEST_F(RealTimeAlone, PicturesComeAndGoWhileTheyAreRead) {
  AppOptions options = Options();
  options.draws = options.headless = true;
  options.width = options.height = 64;
  App app(options);
  SceneObject::Create("Camera")->Add<Camera>();
  const std::vector<std::string> names = Assets::NamesWithLabel("animals", typeid(Sprite));
  RandomGenerator random(7);
  auto anyOf = [&](auto& list) -> auto& {
    return list[static_cast<size_t>(random.Range(0, static_cast<int>(list.size())))];
  };
  std::vector<Ref<SpriteRenderer>> shown;
  for (int i = 0; i < 600; ++i) {
    const int act = random.Range(0, 5);
    if (act < 2 || shown.empty()) {
      shown.push_back(SceneObject::Create("Animal")->Add<SpriteRenderer>());
      shown.back()->sprite = Assets::Find<Sprite>(anyOf(names));
    } else if (act == 2) {
      const auto gone = shown.begin() + random.Range(0, static_cast<int>(shown.size()));
      Destroy(Ref<SceneObject>((*gone)->object));
      shown.erase(gone);
      Assets::FreeUnused();
    } else {
      Ref<SceneObject> hidden = anyOf(shown)->object;
      hidden->SetActive(!hidden->IsActive());
    }
    if (i % 3 == 0) app.Step();
    if (i % 200 == 100) ReloadContent();
  }
  for (int i = 0; i < 1000 && !ArePicturesThere(); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    app.Step();
  }
  for (auto& animal : shown) EXPECT_TRUE(animal->sprite->texture->backend->place.array) << animal->sprite->name;
}

TEST_F(RealTimeAlone, FramesAreEven) {
  App app(Options());
  Ref<Waiting> owner = SceneObject::Create("Owner")->Add<Waiting>();
  owner->CallLater(1, App::Quit);
  app.Run();
  const auto even = std::ranges::count_if(owner->steps, [](float step) { return std::abs(step - 1.0f / 60) < 1e-6f; });
  EXPECT_GT(even, std::ssize(owner->steps) / 10) << "a busy machine puts off many, but not all";
}

// What its workers wait for may never come then.
TEST_F(RealTimeAlone, ALibraryThatEndsTheProcessLosesNothing) {
  std::fflush(nullptr);
  const pid_t process = fork();
  if (process == 0) {
    alarm(30);
    App app(Options());
    std::latch busy(3);
    for (int i = 0; i < 3; ++i) App::OnWorker([&] { busy.count_down(), pause(); }, {});
    busy.wait();
    Preferences::SetInt("stars", 3);
    Files::WriteLater("painting", "a cat", {});
    std::exit(0);
  }
  int status = 0;
  waitpid(process, &status, 0);
  EXPECT_TRUE(WIFEXITED(status));
  EXPECT_THAT(folder.Read("data/preferences.json"), testing::HasSubstr("\"stars\": 3"));
  EXPECT_EQ(folder.Read("data/painting"), "a cat");
}

}  // namespace lumo
