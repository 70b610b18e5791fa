/*
 * Checks reusable pieces in the scene "SharedPieces": the reading of fingers, draggable toys,
 * clouds, candies, balloons, a speech bubble, dirt on a pig, effects and letter packs. Most tests
 * share a fixture that loads the yard, lets it run for three frames and refuses logged errors at
 * the end. Objects are looked up by name, acted on by simulated fingers or direct calls, and
 * checked after frames or seconds have passed. Two tests stand outside the fixture with a player
 * of their own, one for another scene and one because it expects errors.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/player/player.h"
#include "framework/unused/cross_platform_input.h"
#include "toolkit/education/letter_packs.h"
#include "toolkit/education/tracing_lobby_controller.h"
#include "toolkit/effects/floating_item.h"
#include "toolkit/effects/vfx_object.h"
#include "toolkit/interaction/shared_touch_manager.h"
#include "toolkit/pieces/pet_pieces.h"
#include "toolkit/scenery/bees_and_flowers_scenery.h"
#include "toolkit/scenery/candy_rain.h"
#include "toolkit/scenery/clouds.h"

// Plays with what stands about in one yard: toys, clouds, a pig, a bear ...

namespace lumo {

class YardTest : public testing::Test {
 protected:
  YardTest() {
    EXPECT_TRUE(player.LoadScene("SharedPieces"));
    player.Step(3);
  }
  // Runs after each yard test, while the player is still alive.
  ~YardTest() override { EXPECT_THAT(player.errors, testing::IsEmpty()); }
  template <class T>
  static Ref<T> Find(std::string_view name) {
    // The argument true includes objects that are switched off, such as a bubble that isn't
    // showing.
    return FindObject(name, true)->Get<T>();
  }

  Player player;
};

TEST_F(YardTest, OneFingerIsFollowedAtATime) {
  using In = CrossPlatformInput;
  auto nothing = [&] { player.Step(); };
  // Each row goes on from the fingers of the row before, so the order is part of the test. A
  // finger of -1 means that nobody is followed.
  struct Step {
    const char* name;
    std::function<void()> act;
    bool click, up, hold;
    float x;
    int finger;
  } steps[] = {
      {"down", [&] { player.Press({-3, 0}); }, true, false, false, -3, 0},
      {"at rest", nothing, false, false, false, -3, 0},
      {"moved", [&] { player.MoveTo({-2, 0}); }, false, false, true, -2, 0},
      {"at rest on its way", nothing, false, false, true, -2, 0},
      {"a second finger comes", [&] { player.Press({5, 0}, 1); }, false, false, true, -2, 0},
      {"so the first one lets go", nothing, false, true, false, -2, -1},
      {"the second one never takes over", [&] { player.MoveTo({6, 0}, 1); }, false, false, false, -2, -1},
      {"a third one may", [&] { player.Press({1, 0}, 2); }, true, false, false, 1, 2},
      {"and lifts elsewhere", [&] { player.MoveTo({2, 0}, 2), player.Release(2); }, false, true, false, 2, -1},
      {"down again", [&] { player.Release(0), player.Release(1), nothing(), player.Press({4, 0}); }, true, false, false,
       4, 0},
      {"cancelled: nobody is told", [&] { Input::Cancel(0), player.Step(2); }, false, false, false, 4, -1},
  };
  for (auto& step : steps) {
    // When the second finger lands, finger 0 is still reported for that frame; one frame later it
    // counts as lifted, although it is down until the row "down again". Finger 1 isn't taken up by
    // moving, but a new finger 2 is, even with the other two still on the screen.
    step.act();
    // The three flags are compared together, so a failure shows them all. The outer parentheses
    // keep the commas in the braces from splitting the macro's arguments.
    EXPECT_EQ((std::array<bool, 3>{In::InputClick, In::InputUp, In::InputHold}),
              (std::array{step.click, step.up, step.hold}))
        << step.name;
    EXPECT_NEAR(In::InputWorldPosition.x, step.x, 0.01f) << step.name;
    EXPECT_EQ(In::ActiveFingerID(), step.finger) << step.name;
  }
}

TEST_F(YardTest, AGameMayBringItsOwnFingerReader) {
  // Now two readers run in the same scene and share the static state. If each of them read the
  // finger in a frame, the second could wipe out the click of the first.
  SceneObject::Create("Of the game")->Add<CrossPlatformInput>();
  player.Press({-3, 0});
  EXPECT_TRUE(CrossPlatformInput::InputClick) << "read once a frame";
  player.Release();
  // The lifted finger has to be seen before the next press can count as a click.
  player.Step();
  // Takes one of the two readers away; the click below must then come from the one added here.
  Destroy(FindObject("Touches"));
  player.Press({-3, 0});
  EXPECT_TRUE(CrossPlatformInput::InputClick) << "the other one goes on";
}

TEST_F(YardTest, TheTopmostToyIsTakenWhereItIsTouched) {
  auto car = Find<DraggableBase>("Car"), ball = Find<DraggableBase>("Ball");
  // The last point lies on both toys, so the layer decides, and on a tie the toy that came later.
  Vec2 carHome(car->Position()), ballHome(ball->Position()), both{-0.5f, -5.4f};
  struct Case {
    const char* name;
    int carLayer;
    bool takesCar;
  } cases[] = {{"higher", 1, true}, {"equal, but it came later", 0, true}, {"lower", -1, false}};
  for (auto& each : cases) {
    car->interactableLayer = each.carLayer;
    player.Drag(both, both + Vec2{3, 4});
    // How far each toy has come from home: the taken one moves 3 to the right with the finger, the
    // other not at all.
    Vec2 carWay = Vec2(car->Position()) - carHome, ballWay = Vec2(ball->Position()) - ballHome;
    EXPECT_NEAR((each.takesCar ? carWay : ballWay).x, 3, 0.01f) << each.name;
    EXPECT_EQ(each.takesCar ? ballWay : carWay, Vec2()) << each.name;
    // The next case touches the same point, so both toys must lie there again.
    car->SetPosition(carHome);
    ball->SetPosition(ballHome);
  }
}

TEST_F(YardTest, OneToyIsHeldAtATimeUnlessManyMay) {
  auto duck = Find<DraggableBase>("Duck"), ball = Find<DraggableBase>("Ball");
  Vec2 home(ball->Position()), left = home - Vec2{0.5f, 0};
  // Tries to push the ball up by 2 with finger 1 and tells whether it rose by more than 1. Finger
  // 0 stays free to hold the duck meanwhile.
  auto pushBallWithSecondFinger = [&] {
    player.Press(left, 1);
    player.MoveTo(left + Vec2{0, 2}, 1);
    player.Release(1);
    return ball->Position().y > home.y + 1;
  };
  ball->SetInteractableCondition(false);
  EXPECT_FALSE(pushBallWithSecondFinger()) << "it may not be taken";
  ball->SetInteractableCondition(true);

  player.Press(duck->Position());
  EXPECT_FALSE(pushBallWithSecondFinger()) << "the duck is held";
  EXPECT_TRUE(duck->isInteracted);
  player.Release();
  EXPECT_TRUE(pushBallWithSecondFinger());

  // The push before has lifted the ball, while the lambda presses and measures from its home.
  ball->SetPosition(home);
  ManagerInteractions::instance->allowMultiTouch = true;
  player.Press(duck->Position());
  EXPECT_TRUE(pushBallWithSecondFinger());
  EXPECT_TRUE(duck->isInteracted);

  // The toy moves away by itself while the finger rests. After the 0.2 seconds of the tween it
  // must have been let go, without a release.
  Tween::MoveX(duck, 8, 0.2f);
  player.Wait(0.3f);
  EXPECT_FALSE(duck->isInteracted) << "it went away from under the finger";
  player.Release();
}

TEST_F(YardTest, TouchOutlivesWhoeverCameFirst) {
  auto duck = Find<DraggableBase>("Duck");
  // The manager lives in the scene of the toys, but must not hang on any one of them: below, one
  // is switched off and another destroyed, and the duck can still be dragged.
  EXPECT_EQ(ManagerInteractions::instance->object->scene(), duck->object->scene());
  FindObject("Ball")->SetActive(false);
  Destroy(FindObject("Car"));
  player.Drag(Vec2(duck->Position()), {0, 0});
  EXPECT_NEAR(duck->Position().x, 0, 0.01f);
  // Switches touch off as a whole; a drag that still worked would carry the duck to 3.
  ManagerInteractions::SetState(false);
  player.Drag({0, 0}, {3, 0});
  EXPECT_NEAR(duck->Position().x, 0, 0.01f);
}

TEST_F(YardTest, AToyComesAlongWithAFlick) {
  auto duck = Find<DraggableBase>("Duck");
  player.Press(duck->Position());
  // Goes past the player straight to Input, which wants screen points, so that no frame passes
  // between the move and the release.
  Input::MoveTo(0, Camera::Main()->WorldToScreen({3, 0}));
  player.Release();  // in the same frame
  EXPECT_NEAR(duck->Position().x, 3, 0.01f);
}

TEST_F(YardTest, TheBearPeeksInFromItsSide) {
  auto bear = Find<Bear_BeesAndFlowers>("PeekingBear");
  ASSERT_TRUE(player.WaitUntil([&] { return bear->HasJumped(); }, 3));
  EXPECT_TRUE(player.Heard(GlobalSfx::BearJump));
  // Each side comes twice in a row, so both staying and changing sides are covered.
  for (int side : {-1, -1, 1, 1}) {
    bear->side = side;
    // Cleared so that the look of the round before isn't taken for this one.
    player.sounds.clear();
    ASSERT_TRUE(player.WaitUntil([&] { return player.Heard(GlobalSfx::BearLook); }, 8));
    // Multiplying by the side serves both: on the left x must be below -13.6, on the right above
    // 13.6.
    EXPECT_GT(bear->Position().x * static_cast<float>(side), 13.6f) << "it stands outside";
    // Angles are read from 0 to 360, so a lean of -68 on the left shows up as 292.
    EXPECT_NEAR(bear->transform->Angles().z, side > 0 ? 68 : 360 - 68, 0.5f) << "and leans in";
  }
}

TEST_F(YardTest, CloudsComeBackOnTheOtherSide) {
  Ref<ItemCloud> cloud = FindObject("DriftingClouds")->GetInChildren<ItemCloud>();
  float height = cloud->Position().y;
  // Far out on the left and at height 0. One frame later it must be on the right, and at the
  // height it had before.
  cloud->SetPosition(Vec2{-30, 0});
  player.Step();
  EXPECT_GT(cloud->Position().x, 13.6f);
  EXPECT_EQ(cloud->Position().y, height);

  auto mist = Find<CloudSystem>("Mist");
  Ref<ItemCloudV> puff = mist->arrayClouds[0];
  mist->Init();  // again
  mist->Activate();
  float usual = puff->speed;
  // Factors build on each other, 2 and 2 giving 4, while a factor of 1 leads back to the usual
  // speed.
  for (auto [times, expected] : {std::pair{2.0f, 2.0f}, {2.0f, 4.0f}, {1.0f, 1.0f}}) {
    mist->ChangeSpeed(times);
    EXPECT_FLOAT_EQ(puff->speed, usual * expected);
  }
}

TEST_F(YardTest, CandiesFallToTheLastOne) {
  auto rain = Find<CandyRain>("CandyRain");
  player.Wait(0.6f);
  rain->candyTime = 2;
  rain->Play();
  auto falling = [&] { return std::ranges::count_if(rain->arrayItemCandy, [](auto& candy) { return candy->active; }); };
  // Just short of the 2 seconds of candyTime, when candies must still be falling; the next wait
  // goes just past it.
  player.Wait(1.9f);
  EXPECT_GT(falling(), 5);
  player.Wait(0.2f);
  long last = falling();
  // From here the count may only sink. The loop also ends if the rain switches itself off, and the
  // check after it makes sure that no candy was still in the air then.
  while (rain->object->IsActive() && last > 0) {
    player.Step();
    EXPECT_LE(falling(), last) << "the time is over: none is to follow";
    last = falling();
  }
  EXPECT_EQ(last, 0);
  player.Step(2);
  EXPECT_FALSE(rain->object->IsActive());
}

TEST_F(YardTest, BalloonsFloatAboutTheirPlaceAndComeToRest) {
  auto balloons = Find<FloatingItemsContainer>("Balloons");
  std::vector<Ref<Transform>> pictures;
  // The picture inside each item does the floating, so its local position is the distance from its
  // place.
  for (auto& item : balloons->Items()) pictures.push_back(item->transform->Child(0));
  Vec2 reach;
  for (int i = 0; i < 400; ++i) {
    player.Step();
    for (auto& picture : pictures) {
      Vec3 at = picture->LocalPosition();
      // The widest swing of any balloon in any of the 400 frames; a single one that strays too far
      // would show.
      reach = {std::max(reach.x, std::abs(at.x)), std::max(reach.y, std::abs(at.y))};
    }
  }
  EXPECT_NEAR(reach.x, 0.3f, 0.01f);
  EXPECT_NEAR(reach.y, 0.5f, 0.01f);
  balloons->StartFloating();
  balloons->StopFloating();  // before the last ones have started
  player.Wait(1);
  for (auto& picture : pictures) EXPECT_LT(picture->LocalPosition().Length(), 0.001f);
}

TEST_F(YardTest, ASpeechBubbleStaysAsLongAsTheLine) {
  auto bubble = Find<Transform>("Bubble");
  float began = 0;
  auto sizeAt = [&](float seconds) {
    // Takes moments counted from the second popup and waits only for the difference: after 0.1,
    // asking for 0.4 waits 0.3. A hidden bubble gives -1.
    player.Wait(seconds - std::exchange(began, seconds));
    return bubble->object->IsActive() ? bubble->LocalScale().x : -1;
  };
  GlobalBehaviours::PopupTalkBox(bubble, 5);
  player.Wait(0.1f);
  // The second call replaces the first: the bubble begins to shrink between 2.3 and 2.5 seconds
  // and is gone at 2.75, not after 5.
  GlobalBehaviours::PopupTalkBox(bubble, 2);  // another line begins while it still grows
  EXPECT_LT(sizeAt(0.1f), 0.9f);
  EXPECT_EQ(sizeAt(0.4f), 1);
  EXPECT_EQ(sizeAt(2.3f), 1);
  EXPECT_LT(sizeAt(2.5f), 0.9f);
  EXPECT_EQ(sizeAt(2.75f), -1);
  EXPECT_EQ(bubble->LocalScale().x, 1) << "ready for the next line";
}

TEST_F(YardTest, ThePigGetsDirtyAndIsWashed) {
  auto dirt = Find<ManagerDirt>("Pig");
  player.Wait(1.2f);  // the yard has its own plans for the pig
  std::vector<bool> told;
  dirt->OnDirtyAction = [&](bool dirty) { told.push_back(dirty); };
  auto seen = [&] {
    return std::ranges::count_if(dirt->ID_arrayDirt, [](auto& layer) { return layer->Alpha() > 0.5f; });
  };
  // Starts from a clean pig, whatever the scene has given it, so that the loop can count layers
  // from 1.
  dirt->UnsetDirt(0, 0.2f);
  player.Wait(0.3f);
  for (int layers = 1; layers <= 4; ++layers) {
    dirt->SetDirt(0.2f);
    // Asked while the new layer is still fading in. Even the fourth one isn't reported yet; that
    // takes the check after the loop, once it is fully there.
    dirt->Check();
    EXPECT_TRUE(told.empty());
    player.Wait(0.3f);
    EXPECT_EQ(std::pair(dirt->GetIndex(), seen()), std::pair(layers, long{layers}));
  }
  dirt->Check();
  EXPECT_EQ(told, std::vector<bool>{true});

  // What is restored from a saved index and alpha. Index 2 with a faint top layer stays 2, though
  // only one layer is clearly seen. Index 4 at 0.1 comes back as 0 and reports a clean pig, and 9
  // is cut down to the 4 layers there are.
  struct Saved {
    int index;
    float alpha;
    int restored;
    std::vector<bool> told;
    long seen;
  } cases[] = {
      {0, 0.05f, 0, {false}, 0}, {3, 1, 3, {}, 3}, {2, 0.05f, 2, {}, 1}, {4, 0.1f, 0, {false}, 0}, {9, 1, 4, {}, 4}};
  for (auto& each : cases) {
    // Cleared before the call, as restoring may itself report.
    told.clear();
    dirt->SetDirtNewScene(each.index, each.alpha);
    player.Wait(0.1f);
    EXPECT_EQ(std::tuple(dirt->GetIndex(), told, seen()), std::tuple(each.restored, each.told, each.seen))
        << each.index << ", " << each.alpha;
  }
}

TEST(Templates, ADerivedComponentReplacesItsBaseBelowTheRootToo) {
  Player player;
  ASSERT_TRUE(player.LoadScene("DerivedBelow"));
  // Exactly one: had the base stayed beside the derived component, there would be two.
  ASSERT_EQ(FindAll<ItemCloud>().size(), 1u);
  FindFirst<ItemCloudV>()->SetColor(false, Color::Red);  // through the field that the base was given
  EXPECT_EQ(FindFirst<SpriteRenderer>()->color, Color::Red);
}

TEST_F(YardTest, AnEffectGivesItsPlaceInTheDrawingBack) {
  auto star = Find<VfxObject>("Star");
  auto pieces = star->GetInChildren<ParticleSystem>(true);
  // The second round shows whether the first one left a shifted order behind.
  for (int round = 0; round < 2; ++round) {
    star->initLocalPos = {2, 1, 0};
    star->Initialize(40, false, 1, "UI");
    star->Initialize(10, false, 1, "UI");  // asked for again before it is over
    player.Wait(0.5f);
    // The pieces' own order of 3 plus the 10 of the latest call. Adding up both calls would give
    // 53.
    EXPECT_EQ(pieces->order, 13);
    EXPECT_GT(pieces->Count(), 0);
    player.Wait(0.6f);
    EXPECT_FALSE(star->object->IsActive());
    star->Activate(true);
    star->Activate(false);
    EXPECT_EQ(pieces->order, 3);
    EXPECT_EQ(pieces->layer.Name(), "Default");
  }
}

TEST_F(YardTest, TheTracingLobbyShowsThePanelOfTheDevice) {
  Ref<SceneObject> phone = SceneObject::Create("Phone"), tablet = SceneObject::Create("Tablet");
  // Both panels start out the wrong way round, so the result has to be the controller's work. It
  // is given them before its first frame.
  phone->SetActive(false);
  auto lobby = SceneObject::Create("Tracing")->Add<TracingLobbyController>();
  lobby->GO_Lobby_iPhone = phone;
  lobby->GO_Lobby_iPad = tablet;
  player.Step(2);
  EXPECT_TRUE(phone->IsActive());
  // A reference turns false once its object is destroyed, so the tablet panel is not merely
  // hidden.
  EXPECT_FALSE(tablet);
  EXPECT_TRUE(player.Heard("music_tropic"));
}

TEST(LetterPacks, OneLanguageAtATime) {
  Player player;
  ASSERT_TRUE(player.LoadScene("SharedPieces"));
  auto letters = Assets::Find<DataLocalPackCollection>("TestLetters");
  Ref<SceneObject> reader = SceneObject::Create("Reader");
  // Loading is a routine and needs a component to run on, so each call adds one to the reader.
  auto load = [&](const char* language) {
    reader->Add<FloatingItemsContainer>()->StartRoutine(letters->LoadDataLocal(language));
  };
  // Gives the loading 0.2 seconds, then names the current pack, or "none" if there isn't any.
  auto loaded = [&] {
    player.Wait(0.2f);
    return letters->dataLocalPack() ? letters->dataLocalPack()->packID : "none";
  };
  load("en");
  EXPECT_EQ(loaded(), "english");
  EXPECT_EQ(letters->dataLocalPack()->arrayItems.at(0)->id, "a");
  // A language that isn't in the collection logs an error and leaves the current pack in place. A
  // failed load, as with "xx" below, leaves none.
  load("??");
  EXPECT_EQ(loaded(), "english");
  EXPECT_EQ(player.errors, std::vector<std::string>{"DatLocal with local: \"??\" Is Null"});
  // Two requests without a pause: the later one wins, and the overtaken one adds no error.
  load("en");
  load("ka");
  EXPECT_EQ(loaded(), "georgian");
  EXPECT_EQ(player.errors.size(), 1u);
  load("xx");
  EXPECT_EQ(loaded(), "none");
  EXPECT_EQ(player.errors.back(), "Error Loading DataLocalPack for lang xx");
  load("ka");
  EXPECT_EQ(loaded(), "georgian");
  letters->Release();
  EXPECT_EQ(loaded(), "georgian") << "who still shows its letters can read them";
}

}  // namespace lumo
