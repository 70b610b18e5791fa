/*
 * Checks that puppets play clips, bend, change clothes, look about and talk, and that mistakes in
 * their use are reported. Make puts a puppet into the scene, the tests ask it for clips, triggers,
 * skins or attachments, and the player's steps carry them out. Results are read from the clip's
 * name, from transforms that follow bones, or from Drawn, which records what a puppet would draw.
 * Errors gather in the player, so several tests end by looking there.
 */
#include "engine/puppet/puppet.h"

#include <gmock/gmock.h>

#include "engine/draw/draw_list.h"
#include "engine/engine.h"
#include "engine/player/player.h"

namespace lumo {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// Counts how often clips call Tick on the puppet's object.
class PuppetTicks : public Component {
  FIELDS(Component)
  METHODS(Component, Tick)
  int count = 0;
  void Tick() { ++count; }
};
REGISTER_TYPE(PuppetTicks)

namespace {

// Takes the puppet's picture as soon as it is constructed. Drawing from the constructor's body
// works because both lists exist by then and the call already reaches this Triangles. The vertices
// are copied, so two pictures of different moments can be compared.
struct Drawn : DrawList {
  explicit Drawn(const Ref<Puppet>& puppet) { puppet->Draw(*this); }
  void Triangles(const Texture* texture, const Vertex* first, size_t count, const uint16_t*, size_t) override {
    textures.push_back(texture);
    vertices.insert(vertices.end(), first, first + count);
  }
  std::vector<const Texture*> textures;
  std::vector<Vertex> vertices;
};

class PuppetTest : public testing::Test {
 protected:
  Ref<Puppet> Make(const std::string& design) {
    Ref<SceneObject> object = SceneObject::Create(design);
    // Kept inactive until the design is set, so the puppet doesn't come to life without one.
    object->SetActive(false);
    object->Add<PuppetTicks>();
    Ref<Puppet> made = object->Add<Puppet>();
    made->design = Assets::Find<PuppetDesign>(design);
    object->SetActive(true);
    return made;
  }
  Player player;
};

TEST_F(PuppetTest, AClipEndsOnceAndOnTimeUnlessItIsCutShort) {
  Ref<Puppet> stick = Make("TestStick");
  std::vector<std::string> told;
  stick->onClip.Add([&](const std::string& clip) { told.push_back(clip); });
  // Cut short by the next Play in the same frame. Its callback must never run, though its start is
  // still told.
  stick->Play("bow", [&] { told.push_back("cut short"); });
  EXPECT_FLOAT_EQ(stick->Play("bow", [&] { told.push_back("end"); }), 0.5f);
  // The clip's 0.5 seconds are 30 frames: after 29 it still plays, and the next step ends it.
  player.Step(29);
  EXPECT_EQ(stick->ClipName(), "bow");
  player.Step();
  EXPECT_TRUE(stick->IsResting());
  player.Wait(2);
  // The return to idle is told before the end callback runs, so a clip started in that callback
  // isn't replaced by idle.
  EXPECT_THAT(told, ElementsAre("bow", "bow", "idle", "end"));

  stick->Play("bow", [&] { stick->Loop("tick"); });
  player.Wait(2);
  EXPECT_EQ(stick->ClipName(), "tick");
  // A callback may even destroy the puppet that is calling it, after which the reference tests
  // false.
  stick->Play("bow", [&] { Destroy(Ref<SceneObject>(stick->object)); });
  player.Wait(1);
  EXPECT_FALSE(stick);
  EXPECT_THAT(player.errors, IsEmpty());
}

// The tip rests at (0, 2) and is at (1, 1) when bowed. "Stay" keeps the clip going, while "Own"
// returns to idle with the bowed pose kept, so both the clip and the tip have to be checked.
TEST_F(PuppetTest, TriggersPlayWhatTheyAreGiven) {
  struct Case {
    const char *trigger, *later;
    Vec2 tip;
    int ticks;
  } cases[] = {
      {"Bow", "idle", {0, 2}, 0},      {"Stay", "bow", {1, 1}, 0}, {"tick", "tick", {0, 2}, 5},
      {"TickOnce", "idle", {0, 2}, 2}, {"Own", "idle", {1, 1}, 0},
  };
  for (auto& [trigger, later, tip, ticks] : cases) {
    SCOPED_TRACE(trigger);
    Ref<Puppet> stick = Make("TestStick");
    // Triggers can also be added to a single puppet, beside those of its design.
    stick->triggers["Own"] = "pose bow";
    Ref<Transform> follower = stick->Bone("tip");
    stick->SetTrigger(trigger);
    player.Wait(1.1f);
    EXPECT_EQ(stick->ClipName(), later);
    EXPECT_LT(Distance(follower->Position(), tip), 0.01f);
    EXPECT_EQ(stick->Get<PuppetTicks>()->count, ticks);
  }
}

TEST_F(PuppetTest, HidingForgetsTheClipButWhatIsAskedMeanwhileWaits) {
  Ref<Puppet> stick = Make("TestStick");
  // Hiding drops the callback along with the clip, so it fails the test if it is ever called.
  stick->Play("bow", [] { ADD_FAILURE(); });
  stick->SetActive(false);
  stick->SetActive(true);
  EXPECT_TRUE(stick->IsResting());
  player.Wait(1);
  stick->SetActive(false);
  stick->SetTrigger("Bow");
  // Longer than the bow itself. Finding it still playing after the puppet is shown proves that it
  // waited.
  player.Wait(1);
  stick->SetActive(true);
  player.Step();
  EXPECT_EQ(stick->ClipName(), "bow");
}

// Sixty frames cover the bow and the way back to rest. Between the two poses the tip travels about
// 1.41, so a sudden change would go far over the limit of 0.25 a frame.
TEST_F(PuppetTest, ItGoesFromPoseToPoseWithoutAJump) {
  Ref<Puppet> stick = Make("TestStick");
  Ref<Transform> tip = stick->Bone("tip");
  stick->Play("bow");
  for (int frame = 0; frame < 60; ++frame) {
    const Vec2 before = tip->Position();
    player.Step();
    EXPECT_LT(Distance(before, tip->Position()), 0.25f) << frame;
  }
}

// Blending a mirrored scale from 1 to -1 would pass through 0 and make the picture vanish halfway,
// so the width is measured in each frame of the turn.
TEST_F(PuppetTest, WhatTurnsRoundIsNeverALine) {
  Ref<Puppet> stick = Make("TestStick");
  stick->SetAttachment("stick", "apple");
  auto width = [&] {
    // For a whole range minmax returns copies, so both vertices outlive the temporary Drawn.
    auto [left, right] = std::ranges::minmax(Drawn(stick).vertices, {}, [](const Vertex& it) { return it.position.x; });
    return right.position.x - left.position.x;
  };
  const float whole = width();
  stick->PlayAndHold("turn round");
  for (int frame = 0; frame < 20; ++frame) {
    player.Step();
    EXPECT_NEAR(width(), whole, 0.01f) << frame;
  }
}

TEST_F(PuppetTest, BonesBendAPictureAndOneTintColoursAllOfIt) {
  Ref<Puppet> stick = Make("TestStick");
  stick->SetAttachment("stick", "apple");
  stick->color = {1, 0, 0, 0.5f};
  const Drawn straight(stick);
  stick->PlayAndHold("bow");
  player.Wait(1);
  const Drawn bent(stick);
  for (size_t i = 0; i < bent.vertices.size(); ++i) {
    const Vec2 from = straight.vertices[i].position, to = bent.vertices[i].position;
    if (from.y < 0.5f) EXPECT_LT(Distance(to, from), 0.001f);
    // Above the bend the picture is turned a quarter clockwise about (0, 1): a point at (0, 2)
    // lands on (1, 1). Heights between 0.5 and 1.5 are blended and not checked for place.
    if (from.y > 1.5f) EXPECT_LT(Distance(to, {from.y - 1, 1 - from.x}), 0.001f);
    EXPECT_EQ(bent.vertices[i].color, PackColor(stick->color));
  }
  // Four corners alone couldn't bend, so the picture has to be a finer mesh. This also fails if
  // nothing was drawn and the loop had nothing to check.
  EXPECT_GT(bent.vertices.size(), 50u);
}

TEST_F(PuppetTest, WhatIsAttachedSurvivesAChangeOfSkin) {
  Ref<Puppet> leo = Make("Leo");
  // Textures are compared by address, which tells a skin's picture from the plain one for the same
  // part.
  const auto picture = [&](const char* key) { return leo->design->pictures.at(key).texture.Get(); };
  const Texture* apple = Assets::Find<Sprite>("apple")->texture.Get();
  leo->SetAttachment("hat", "apple");
  leo->SetSkin("cook");
  EXPECT_THAT(Drawn(leo).textures, AllOf(Contains(apple), Contains(picture("cook:body")),
                                         Contains(picture("cook:armL")), Not(Contains(picture("cook:hat"))),
                                         Not(Contains(picture("body"))), Not(Contains(picture("topknot")))));
  leo->SetAttachment("hat", "");
  EXPECT_THAT(Drawn(leo).textures, AllOf(Contains(picture("cook:hat")), Not(Contains(apple))));
  leo->SetAttachment("hat", "none");
  EXPECT_THAT(Drawn(leo).textures, Not(Contains(picture("cook:hat"))));
  EXPECT_THAT(player.errors, IsEmpty());
}

TEST_F(PuppetTest, ItBlinksLooksAndSpeaksAsLongAsItsVoice) {
  Ref<Puppet> leo = Make("Leo");
  EXPECT_TRUE(player.WaitUntil([&] { return leo->Shown("eyes") == "closed"; }, 6));

  // Mirrored, so a look that ignored the puppet's own scale would send the pupils the wrong way.
  leo->transform->SetLocalScale({-1, 1, 1});
  leo->LookAt(Vec2{8, 4}, 1);
  player.Wait(0.9f);
  EXPECT_GT(leo->Bone("pupils")->Position().x, 0.15f);
  // By now 1.9 seconds have passed, so the look of one second is over and the pupils are back in
  // the middle.
  player.Wait(1);
  EXPECT_NEAR(leo->Bone("pupils")->Position().x, 0, 0.1f);

  for (std::string doing : {"idle", "walk"}) {
    leo->Loop(doing);
    Ref<Voice> voice = Audio::Play("fx_tx_try_again");
    leo->Say(voice);
    player.Step(2);
    // Only an idle puppet changes to the talking clip; a walking one goes on walking and just
    // moves its mouth.
    EXPECT_EQ(leo->ClipName(), doing == "idle" ? "talk" : doing);
    EXPECT_TRUE(player.WaitUntil([&] { return leo->Shown("mouth") == "o"; }, 1));
    player.WaitUntil([&] { return !voice || !voice->IsPlaying(); });
    player.Step(2);
    EXPECT_EQ(leo->ClipName(), doing);
    EXPECT_EQ(leo->Shown("mouth"), "");
  }
}

TEST_F(PuppetTest, MistakesAreToldAndNobodyWaitsForThem) {
  Ref<Puppet> stick = Make("TestStick");
  bool hasEnded = false;
  // An unknown clip lasts 0 seconds and calls back at once, so whoever waits for its end isn't
  // stuck.
  EXPECT_EQ(stick->Play("fly", [&] { hasEnded = true; }), 0);
  EXPECT_TRUE(hasEnded);
  stick->SetSkin("gold");
  stick->SetAttachment("nose", "apple");
  stick->SetAttachment("stick", "no_such");
  EXPECT_THAT(player.errors, ElementsAre(HasSubstr("fly"), HasSubstr("gold"), HasSubstr("nose"), HasSubstr("no_such")));
  EXPECT_THAT([] { Assets::Find<PuppetDesign>("TestBadBone"); },
              testing::ThrowsMessage<DataError>(HasSubstr("TestBadBone.json:3: there is no bone \"neck\"")));
}

// Games' own puppets, too: a face that a clip asks for and that isn't drawn would leave a hole.
TEST_F(PuppetTest, AllOfTheContentHaveWhatTheirClipsAndTriggersName) {
  const auto files = Assets::FilesIn("cutouts", ".json");
  ASSERT_THAT(files, Contains("cutouts/Cat.json"));
  for (auto& file : files) {
    // Cuts the design's name out of the path: "cutouts/Cat.json" gives "Cat".
    const size_t start = file.rfind('/') + 1;
    Ref<Puppet> puppet = Make(file.substr(start, file.rfind('.') - start));
    // Attaches each picture directly instead of playing the clips up to the moments that show
    // them; a missing one is reported by the call itself.
    for (auto& [name, clip] : puppet->design->clips)
      for (auto& change : clip.changes)
        for (auto& [time, shown] : change.steps)
          puppet->SetAttachment(puppet->design->slots[change.slot].name, shown.AsText());
    for (auto& [trigger, clip] : puppet->design->triggers) puppet->SetTrigger(trigger);
    // Puppets with a cast template must also know the common clips below.
    if (!Assets::FileExists("templates/Cast" + puppet->Name() + ".json")) continue;
    for (auto clip : {"talk", "happy", "sad", "wave", "walk", "jump", "eat", "sleep", "wake", "dance", "think"})
      puppet->Play(clip);
  }
  EXPECT_THAT(player.errors, IsEmpty());
}

}  // namespace
}  // namespace lumo
