#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/player/player.h"

namespace lumo {

class Speaker : public Component {
  FIELDS(Component, count)
  METHODS(Component, Say, Step)
  int count = 0, steps = 0;
  std::vector<std::string> said;
  static inline PerRun<std::string> speakers;
  void Say(std::string what) {
    said.push_back(what);
    speakers += Name() + " ";
  }
  void Step() { ++steps; }
};
REGISTER_TYPE(Speaker)

class AnimationTest : public testing::Test {
 protected:
  AnimationTest() {
    Ref<SceneObject> object = SceneObject::Create("figure");
    speaker = object->Add<Speaker>();
    body = SceneObject::Create("Body", object->transform)->transform;
    eyes = SceneObject::Create("Eyes", body);
    animator = object->Add<Animator>();
    animator->controller = Assets::Find<AnimatorController>("figure");
  }
  int FramesUntil(const std::function<bool()>& condition) {
    int frames = 0;
    while (!condition() && frames < 600) player.Step(), ++frames;
    return frames;
  }

  Player player;
  Ref<Speaker> speaker;
  Ref<Transform> body;
  Ref<SceneObject> eyes;
  Ref<Animator> animator;
};

TEST_F(AnimationTest, StatesFollowTheirConditions) {
  struct Case {
    const char* name;
    std::function<void(Animator&)> act;
    std::string state;
  } cases[] = {
      {"begins with the first", [](Animator&) {}, "idle"},
      {"a trigger is used once", [](Animator& a) { a.SetTrigger("Jump"); }, "jump"},
      {"nothing new", [](Animator&) {}, "jump"},
      {"a bool from any state", [](Animator& a) { a.SetBool("asleep", true); }, "nap"},
      {"stays while it holds", [](Animator&) {}, "nap"},
      {"and back", [](Animator& a) { a.SetBool("asleep", false); }, "idle"},
      {"taken back in time", [](Animator& a) { a.SetTrigger("Jump"), a.ResetTrigger("Jump"); }, "idle"},
      {"played by name", [](Animator& a) { a.Play("run"); }, "run"},
      {"only one of two conditions", [](Animator& a) { a.SetNumber("mood", -1); }, "run"},
      {"the other way out", [](Animator& a) { a.SetTrigger("Stop"); }, "idle"},
      {"a trigger that no state waits for is kept", [](Animator& a) { a.SetTrigger("Stop"); }, "idle"},
      {"until one does", [](Animator& a) { a.Play("run"); }, "idle"},
  };
  for (auto& each : cases) {
    each.act(*animator);
    player.Step(2);
    EXPECT_TRUE(animator->IsInState(each.state)) << each.name << ": " << animator->StateName();
  }
  EXPECT_TRUE(player.errors.empty()) << player.errors[0];
  EXPECT_TRUE(player.warnings.empty()) << player.warnings[0];
  animator->SetTrigger("Jmup");
  EXPECT_EQ(player.warnings.size(), 1u);
}

TEST_F(AnimationTest, ClipsRunInStepWithTheClockAndMakeTheirCalls) {
  animator->SetTrigger("Jump");
  player.Step();
  EXPECT_EQ(speaker->said, (std::vector<std::string>{"hop"}));
  EXPECT_EQ(animator->ClipName(), "jump");
  EXPECT_EQ(animator->ClipLength(), 0.5f);
  player.Step(15);
  EXPECT_NEAR(speaker->Position().y, 3, 1e-4);
  EXPECT_NEAR(animator->StateTime(), 0.5f, 1e-4);
  EXPECT_EQ(FramesUntil([&] { return animator->IsInState("idle"); }), 15)
      << "a wait of the clip's length ends here too";
  EXPECT_EQ(speaker->said, (std::vector<std::string>{"hop", "landed"}));
  EXPECT_NEAR(speaker->Position().y, 0, 1e-4);
  EXPECT_NEAR(body->Angles().z, 90, 1e-3) << "idle doesn't hold the angle, so it stays";

  animator->Play("run");  // half a second at double speed: four rounds
  player.Step(60);
  EXPECT_EQ(speaker->steps, 4);
  animator->speed = 0;
  player.Step(60);
  EXPECT_EQ(speaker->steps, 4);
}

TEST_F(AnimationTest, WritesOnlyWhatItsClipHolds) {
  speaker->SetPosition(Vec2{4, 1});
  body->SetLocalScale(0.5f);
  animator->SetTrigger("Jump");
  player.Step(2);
  speaker->SetPosition(Vec2{5, 0});
  player.Step(14);
  EXPECT_NEAR(speaker->Position().x, 5, 1e-5);
  EXPECT_NEAR(speaker->Position().y, 1 + 3, 1e-4) << "added to where it stood at first";
  EXPECT_NEAR(body->LocalScale().y, 0.5f, 1e-5);
  player.Step(15 + 30);
  EXPECT_NEAR(body->LocalScale().y, 1, 1e-4) << "doubled in the middle of idle";
  animator->Play("vanish");
  player.Step();
  speaker->SetPosition(Vec2{5, 9});
  player.Step(2);
  EXPECT_EQ(speaker->Position().y, 9);
}

TEST_F(AnimationTest, HidingForgetsSwitchingOffPauses) {
  animator->SetTrigger("Jump");
  animator->SetBool("asleep", false);
  player.Step(10);
  animator->SetEnabled(false);
  Vec3 pose = speaker->Position();
  player.Step(30);
  EXPECT_EQ(speaker->Position(), pose);
  animator->SetTrigger("Blink");
  animator->SetEnabled(true);
  player.Step();
  EXPECT_TRUE(animator->IsInState("blink", 1)) << "a trigger is kept while switched off";
  EXPECT_EQ(FramesUntil([&] { return animator->IsInState("idle"); }), 20) << "went on from there";

  animator->SetTrigger("Jump");
  speaker->SetActive(false);
  player.Step(5);
  speaker->SetActive(true);
  player.Step(2);
  EXPECT_TRUE(animator->IsInState("idle")) << "shown again it starts afresh";
  speaker->SetActive(false);
  animator->SetTrigger("Jump");
  speaker->SetActive(true);
  player.Step();
  EXPECT_TRUE(animator->IsInState("jump")) << "what is set while hidden counts";

  animator->SetEnabled(false);
  speaker->SetActive(false);
  player.Step();
  speaker->SetActive(true);
  animator->SetEnabled(true);
  player.Step();
  EXPECT_TRUE(animator->IsInState("idle")) << "switched off before it was hidden";
}

TEST_F(AnimationTest, OlderOnesRunFirstWhateverWentMeanwhile) {
  for (const char* name : {"second", "third", "fourth"}) Copy(speaker->object)->name = name;
  Destroy(speaker->object);
  player.Step();
  for (auto& each : FindAll<Animator>()) each->SetTrigger("Jump");
  player.Step();
  EXPECT_EQ(Speaker::speakers, "second third fourth ");
}

TEST_F(AnimationTest, LayersRunSideBySideAndStepsAreWrittenOnce) {
  animator->SetTrigger("Jump");
  animator->SetTrigger("Blink");
  player.Step();
  EXPECT_EQ(animator->StateName(0) + " " + animator->StateName(1), "jump blink");
  EXPECT_FALSE(eyes->IsActive());
  EXPECT_EQ(speaker->count, 7);
  speaker->count = 1;
  player.Step(13);
  EXPECT_TRUE(eyes->IsActive());
  EXPECT_EQ(speaker->count, 1);
  EXPECT_EQ(animator->StateName(0) + " " + animator->StateName(1), "jump still");

  Destroy(Ref<Component>(speaker));
  Destroy(eyes);
  player.Step();
  animator->SetTrigger("Blink");
  player.Step(20);
  EXPECT_TRUE(player.errors.empty()) << "what is gone is left out: " << player.errors[0];
}

TEST_F(AnimationTest, WhoComesLaterStaysHiddenUntilThen) {
  eyes->SetActive(false);
  animator->SetTrigger("Wake");
  EXPECT_EQ(FramesUntil([&] { return eyes->IsActive(); }), 7);
}

TEST_F(AnimationTest, BlendsFromThePoseThatWas) {
  Ref<Transform> hat = SceneObject::Create("Hat", speaker->transform)->transform;
  hat->SetAngle(355);
  body->SetLocalScale(4);
  animator->SetTrigger("Melt");
  player.Step();
  EXPECT_EQ(body->LocalScale().x, 4);
  player.Step(15);
  EXPECT_NEAR(body->LocalScale().x, 2, 1e-4);
  EXPECT_NEAR(DeltaAngle(0, hat->Angles().z), 0, 1e-3) << "the short way round";
  player.Step(15);
  EXPECT_EQ(body->LocalScale().x, 0);
  body->SetLocalScale(4);
  animator->Play("melt");
  player.Step();
  EXPECT_EQ(body->LocalScale().x, 0) << "Play shows the state at once";
}

TEST_F(AnimationTest, AClipMayHideItsOwnObject) {
  animator->SetTrigger("Vanish");
  EXPECT_EQ(FramesUntil([&] { return !speaker->object->IsActive(); }), 7);
  EXPECT_EQ(speaker->steps, 1) << "calls of the same moment come first";
  speaker->SetActive(true);
  player.Step(3);
  EXPECT_TRUE(animator->IsInState("idle"));
}

TEST_F(AnimationTest, MistakesInContentAreNamed) {
  struct Case {
    const char* text;
    const char* message;
  } cases[] = {
      {"{}", "needs \"states\""},
      {"{\"states\": {\"a\": {\"then\": \"b\"}}}", "no state \"b\""},
      {"{\"states\": {\"a\": {\"clip\": \"b\"}}}", "no clip \"b\""},
      {"{\"states\": {\"a\": {\"on\": \"pace > 1\"}}}", "\"pace\" must stand under \"parameters\""},
      {"{\"states\": {\"a\": {\"loops\": true}}}", "loops"},
      {"{\"states\": {\"a\": {}},\n\"clips\": {\"a\": {\"tracks\": {\"angle\": [[1, 0], [0, 0]]}}}}",
       "test.json:2: keys must be in order"},
      {"{\"states\": {\"a\": {}}, \"clips\": {\"a\": {\"tracks\": {\"angle\": {\"0\": 1}}}}}", "a track needs keys"},
      {"{\"states\": {\"a\": {}}, \"layers\": [{}]}", "a layer needs states"},
      {"{\"states\": {\"a\": {\"next\": \"a\"}}}", "names with their values are wanted"},
      {"{\"states\": {\"a\": {\"on\": [1]}}}", "conditions are a text"},
      {"{\"states\": {\"a\": {}}, \"clips\": {\"a\": {\"tracks\": {\"angle\": [[0, 0], [1, 5, \"Quick\"]]}}}}",
       "Quick"},
  };
  for (auto& each : cases) {
    try {
      AnimatorController::Read(Data::Parse(each.text, "test.json"), "test.json");
      ADD_FAILURE() << each.text;
    } catch (const DataError& error) {
      EXPECT_NE(std::string(error.what()).find(each.message), std::string::npos) << error.what();
    }
  }
  AnimationClip clip{
      .name = "wag", .length = 1, .tracks = {{.target = "Tail", .property = "angle"}}, .calls = {{0, "Bark", {}}}};
  auto controller = std::make_unique<AnimatorController>();
  controller->clips.push_back(clip);
  controller->layers.emplace_back().states.emplace_back();
  animator->controller = controller.get();
  player.Step(3);
  ASSERT_EQ(player.errors.size(), 2u) << "once, not in each frame";
  EXPECT_NE(player.errors[0].find("Tail"), std::string::npos) << player.errors[0];
  EXPECT_NE(player.errors[1].find("Bark"), std::string::npos) << player.errors[1];
}

}  // namespace lumo
