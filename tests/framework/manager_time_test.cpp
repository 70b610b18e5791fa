/*
 * Tests delayed actions: when they run, which clock they follow, how they stop and what happens if
 * their host can't run them. The fixture's Say makes callbacks that note a word, so the order in
 * said is the order in which they ran. Time passes only when a test steps the player or waits.
 * Errors and warnings are compared too, because a refused action shows up there and not in said.
 */
#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/core/manager_time.h"
#include "framework/unused/auto_delay_action.h"

namespace lumo {

using testing::ElementsAre;

class Timers : public testing::Test {
 protected:
  Callback<> Say(const std::string& word) {
    // The word is copied, since the callback runs long after the caller's string may be gone.
    return [this, word] { said.push_back(word); };
  }
  Player player;
  std::vector<std::string> said;
};

TEST_F(Timers, RunInTheirFrames) {
  int frame = 0;
  std::map<std::string, int> ran;
  auto note = [&](const std::string& name) { return Callback<>([&, name] { ran[name] = frame; }); };
  // A delay of no frames runs within the call, while frame is still 0; a delay of no seconds waits
  // for the first step. Half a second ends in frame 30, at 60 frames a second.
  ManagerTime::DelayFrame(0, note("no frame"));
  ManagerTime::DelayFrame(2, note("two frames"));
  ManagerTime::Delay(0, note("no time"));
  ManagerTime::Delay(0.5f, note("half a second"));
  ManagerTime::CallOnMainThread([&] { return frame == 7; }, note("seven"));
  Ref<Component> own = SceneObject::Create("Own")->Add<ManagerTime>();  // a second one goes, silently
  EXPECT_FALSE(own);
  for (frame = 1; frame <= 60; ++frame) player.Step();
  EXPECT_EQ(ran, (std::map<std::string, int>{
                     {"no frame", 0}, {"two frames", 2}, {"no time", 1}, {"half a second", 30}, {"seven", 7}}));
  EXPECT_TRUE(player.warnings.empty() && player.errors.empty());
}

static Routine WaitInGame(std::vector<std::string>& said) {
  // The condition never comes true, so the wait lasts its full half second, counted in game time.
  co_await WaitForDone(0.5f, [] { return false; });
  said.push_back("game");
}
static Routine WaitReally(std::vector<std::string>& said) {
  co_await WaitForDoneRealtime(0.5f, [] { return false; });
  said.push_back("real");
}

TEST_F(Timers, StandStillWithTheGameButNotInRealTime) {
  // With the scale at 0 game time stands still, and only the real-time wait can end.
  Time::SetScale(0);
  ManagerTime::Delay(0.5f, Say("delay"));
  ManagerTime::Delay(WaitInGame(said));
  ManagerTime::Delay(WaitReally(said));
  player.Wait(1);
  EXPECT_THAT(said, ElementsAre("real"));
  Time::SetScale(1);
  player.Wait(1);
  // Both waits have the same half second left and may end in either order.
  EXPECT_THAT(said, testing::UnorderedElementsAre("real", "delay", "game"));
}

TEST_F(Timers, AllStopAtOnce) {
  for (int i = 0; i < 10; ++i) ManagerTime::Delay(0.1f, Say("old"));
  // Stops what has been started but doesn't shut the manager: the delay begun right after it still
  // runs.
  ManagerTime::StopRoutines();
  ManagerTime::Delay(0.1f, Say("new"));
  player.Wait(1);
  EXPECT_THAT(said, ElementsAre("new"));
}

static Routine SayLater(std::vector<std::string>& said, std::string word) {
  co_await Seconds(2);
  said.push_back(word);
}

TEST_F(Timers, OnAComponentOfTheCaller) {
  Ref<SceneObject> parent = SceneObject::Create("Parent"), child = SceneObject::Create("Child");
  child->transform->SetParent(parent->transform);
  Ref<Component> host = child->Add<AutoDelayAction>();
  // A condition already met runs the action without the 5 seconds; one never met runs it when its
  // time is up.
  ManagerTime::DelayUntil(host, 5, [] { return true; }, Say("done"));
  ManagerTime::DelayUntil(host, 0.5f, [] { return false; }, Say("time out"));
  player.Wait(1);
  EXPECT_THAT(said, ElementsAre("done", "time out"));

  std::vector<Routine> inTurn;
  for (auto word : {"first", "second"}) inTurn.push_back(SayLater(said, word));
  // The first routine ends after 2 seconds, then comes 1 second of pause, then the second takes 2
  // more and ends at 5. The checks stand at 2.1, 4.9 and 5.1 seconds.
  ManagerTime::StartRoutines(host, std::move(inTurn), 1);
  player.Wait(2.1f);
  EXPECT_EQ(said.back(), "first");
  player.Wait(2.8f);
  EXPECT_EQ(said.back(), "first") << "a second lies between them";
  player.Wait(0.2f);
  EXPECT_EQ(said.back(), "second");

  // Hiding the parent hides the child as well, so its component can't run routines.
  parent->SetActive(false);
  ManagerTime::DelayUntil(host, 1, [] { return true; }, Say("never"));
  ManagerTime::DelayUntil(nullptr, 1, [] { return true; }, Say("never"));
  player.Wait(1);
  EXPECT_EQ(said.back(), "second");
  EXPECT_THAT(player.errors,
              ElementsAre("Unable To Run action on gameobject Child which is not enabled", "Passed component is null"));
}

TEST_F(Timers, AnActionAfterEachTimeItIsShown) {
  Ref<AutoDelayAction> action = SceneObject::Create("Action")->Add<AutoDelayAction>();
  action->delayActivator = AutoDelayAction::DelayActivator::WhenEnabled;
  action->OnDelayEnd.Add(Say("end"));
  // Shown twice before a frame has passed, it still tells its end only once.
  for (bool enabled : {false, true, false, true}) action->SetEnabled(enabled);
  player.Wait(1);
  EXPECT_THAT(said, ElementsAre("end"));
}

TEST_F(Timers, OtherThreadsGetOneActionAFrame) {
  // With no runner in the scene the action is dropped with an error, yet marked as executed, so
  // nobody waits for it forever.
  EXPECT_TRUE(MainThreadRunner::ExecuteOnMainThread(Say("too early"))->isExecuted);
  EXPECT_EQ(player.errors.size(), 1);
  SceneObject::Create("Runner")->Add<MainThreadRunner>();
  std::thread([&] {
    for (auto word : {"a", "b", "c"}) MainThreadRunner::ExecuteOnMainThread(Say(word));
  }).join();
  for (size_t frame = 1; frame <= 3; ++frame) {
    player.Step();
    EXPECT_EQ(said.size(), frame);
  }
  EXPECT_THAT(said, ElementsAre("a", "b", "c"));
}

}  // namespace lumo
