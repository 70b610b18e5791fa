#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/player/player.h"

namespace lumo {

class Runner : public Component {
 public:
  std::vector<std::string> said;

  void Say(std::string what) { said.push_back(std::move(what)); }

  Routine Steps(std::string name, float seconds) {
    Say(name + "1");
    co_await Seconds(seconds);
    Say(name + "2");
  }
  Routine Outer() {
    co_await Steps("inner", 0.1f);
    Say("outer");
  }
  Routine HidesItself() {
    co_await NextFrame();
    SetActive(false);
    Say("still here");
    SetActive(true);
    StartRoutine(Steps("next", 0.1f));
    co_await NextFrame();
    Say("never");
  }
  Routine DestroysItself() {
    co_await NextFrame();
    Destroy(object);
    Say("gone, but readable");
    reached = said.back();
    CallLater(0, [] { reached = "never"; });
    co_await NextFrame();
    reached = "never";
  }
  static inline std::string reached;
};

class FirstFrameStarter : public Component {
 public:
  std::vector<int64_t> frames;
  template <class Wait>
  Routine Count(Wait wait) {
    int64_t start = Time::Frame();
    co_await wait;
    frames.push_back(Time::Frame() - start);
  }
  void OnFirstFrame() override {
    StartRoutine(Count(NextFrame()));
    StartRoutine(Count(Seconds(0)));
    StartRoutine(Count(Until([] { return true; })));
    StartRoutine(Count(EndOfFrame()));
  }
};

using Said = std::vector<std::string>;

class RoutineTest : public testing::Test {
 protected:
  Player player;
  Ref<Runner> runner = SceneObject::Create("runner")->Add<Runner>();
};

TEST_F(RoutineTest, StartsInsideTheCallAndGoesOnInOrder) {
  runner->StartRoutine(runner->Steps("a", 0.1f));
  EXPECT_EQ(runner->said, (Said{"a1"}));
  runner->StartRoutine(runner->Steps("b", 0.1f));
  runner->StartRoutine(runner->Steps("c", 0));
  player.Step();
  EXPECT_EQ(runner->said, (Said{"a1", "b1", "c1", "c2"})) << "a wait of nothing lasts a frame";
  player.Step(4);
  EXPECT_EQ(runner->said.size(), 4u);
  player.Step();
  EXPECT_EQ(runner->said, (Said{"a1", "b1", "c1", "c2", "a2", "b2"}));
}

TEST_F(RoutineTest, WaitsEndByFramesClocksAndConditions) {
  struct Case {
    const char* name;
    std::function<Routine(int*)> make;
    int frames;  // after which it has ended
  } cases[] = {
      {"next frame",
       [](int* done) -> Routine {
         co_await NextFrame();
         ++*done;
       },
       1},
      {"end of frame",
       [](int* done) -> Routine {
         co_await EndOfFrame();
         ++*done;
       },
       1},
      {"half a second of game time at half speed",
       [](int* done) -> Routine {
         co_await Seconds(0.5f);
         ++*done;
       },
       60},
      {"half a second of real time",
       [](int* done) -> Routine {
         co_await RealSeconds(0.5f);
         ++*done;
       },
       30},
      {"a condition",
       [](int* done) -> Routine {
         co_await Until([] { return Time::Frame() >= 20; });
         ++*done;
       },
       20},
      {"a time-out",
       [](int* done) -> Routine {
         co_await Until([] { return false; }, 0.25f);
         ++*done;
       },
       30},
  };
  Time::SetScale(0.5f);
  std::vector<int> done(std::size(cases)), ended(std::size(cases));
  for (size_t i = 0; i < std::size(cases); ++i) runner->StartRoutine(cases[i].make(&done[i]));
  for (int frame = 1; frame <= 70; ++frame) {
    player.Step();
    for (size_t i = 0; i < std::size(cases); ++i)
      if (done[i] && !ended[i]) ended[i] = frame;
  }
  for (size_t i = 0; i < std::size(cases); ++i) EXPECT_EQ(ended[i], cases[i].frames) << cases[i].name;
}

TEST_F(RoutineTest, AWaitThatBeginsInAnUpdateLastsAFrame) {
  auto starter = SceneObject::Create("starter")->Add<FirstFrameStarter>();
  player.Step(3);
  EXPECT_EQ(starter->frames, (std::vector<int64_t>{0, 1, 1, 1}));
}

TEST_F(RoutineTest, ConditionsAreAskedOneByOneAndMayStopTheirRoutine) {
  bool isBusy = false;
  auto enter = [&]() -> Routine {
    co_await Until([&] { return !isBusy; });
    isBusy = true;
    runner->Say("in");
  };
  runner->StartRoutine(enter);
  runner->StartRoutine(enter);
  player.Step(3);
  EXPECT_EQ(runner->said, (Said{"in"})) << "the first one keeps the second out";

  runner->StartRoutine([&]() -> Routine {
    co_await Until([this, last = std::string("the condition runs on to its end")] {
      runner->SetActive(false);
      runner->Say(last);
      return true;
    });
    runner->Say("never");
  });
  player.Step(3);
  EXPECT_EQ(runner->said.back(), "the condition runs on to its end");
}

TEST_F(RoutineTest, AnInnerRoutineAddsNoFrameAndStopsWithTheOuterOne) {
  runner->StartRoutine(runner->Outer());
  player.Step(6);
  EXPECT_EQ(runner->said, (Said{"inner1", "inner2", "outer"}));
  RoutineHandle second = runner->StartRoutine(runner->Outer());
  second.Stop();
  player.Step(10);
  EXPECT_EQ(runner->said.size(), 4u);
}

TEST_F(RoutineTest, WhoWaitsForAStoppedOneNeverGoesOn) {
  RoutineHandle waited = runner->StartRoutine(runner->Steps("a", 0.1f));
  auto waiting = [](Ref<Runner> self, RoutineHandle other) -> Routine {
    co_await other;
    self->Say("went on");
  };
  runner->StartRoutine(waiting(runner, waited));
  player.Step(6);
  EXPECT_EQ(runner->said.back(), "went on");
  waited = runner->StartRoutine(runner->Steps("b", 0.1f));
  runner->StartRoutine(waiting(runner, waited));
  waited.Stop();
  player.Step(10);
  EXPECT_EQ(runner->said.back(), "b1");
}

TEST_F(RoutineTest, OneThatHidesOrDestroysItsOwnerRunsOnToItsNextWait) {
  runner->StartRoutine(runner->HidesItself());
  player.Step(10);
  EXPECT_EQ(runner->said, (Said{"still here", "next1", "next2"}));
  runner->StartRoutine(runner->DestroysItself());
  player.Step(5);
  EXPECT_EQ(Runner::reached, "gone, but readable");
  EXPECT_TRUE(player.errors.empty());
}

TEST_F(RoutineTest, HidingStopsRoutinesButNotTimedCalls) {
  int calls = 0;
  runner->StartRoutine(runner->Steps("a", 0.1f));
  runner->CallRepeating(0.1f, 0.05f, [&calls, count = 0]() mutable { calls = ++count; });
  CallId cancelled = runner->CallLater(0.1f, [&] { calls += 100; });
  runner->CancelCall(cancelled);
  runner->SetActive(false);
  player.Step(6);
  EXPECT_EQ(calls, 1);
  player.Running().Step(0.1);
  EXPECT_EQ(calls, 3) << "they catch up";
  EXPECT_EQ(runner->said, (Said{"a1"}));
  runner->StartRoutine(runner->Steps("b", 0.1f));
  EXPECT_EQ(player.errors.size(), 1u) << "a hidden object starts none";
}

TEST_F(RoutineTest, AnExceptionEndsThatRoutineAlone) {
  auto failing = []() -> Routine {
    co_await NextFrame();
    throw std::runtime_error("broken");
  };
  runner->StartRoutine(failing());
  runner->StartRoutine(runner->Steps("a", 0.05f));
  player.Step(5);
  EXPECT_EQ(runner->said.back(), "a2");
  EXPECT_EQ(player.errors, (Said{"exception in routine of a component on \"runner\": broken"}));
}

TEST_F(RoutineTest, ALoopAroundOneThatFailsAtOnceEndsAndWhoWaitsForItGoesOn) {
  auto failing = []() -> Routine {
    throw std::runtime_error("broken");
    co_await NextFrame();
  };
  auto waiting = [&]() -> Routine {
    while (true) co_await failing();
  };
  auto starting = [&]() -> Routine {
    while (true) co_await runner->StartRoutine(failing());
  };
  auto game = [&]() -> Routine {
    co_await failing();
    runner->Say("one does no harm");
    co_await waiting();
    co_await starting();
    runner->Say("on");
  };
  runner->StartRoutine(game());
  EXPECT_EQ(runner->said, (Said{"one does no harm", "on"}));
}

}  // namespace lumo
