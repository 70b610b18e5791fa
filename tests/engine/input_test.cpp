#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/input/finger.h"
#include "engine/phases.h"
#include "engine/player/player.h"

namespace lumo {
namespace {

const char* const kPhaseLetters = "BMSEC";

// What each frame shows of the fingers: "0B" is finger 0 that began.
std::string Shown() {
  std::string shown;
  for (const Touch& touch : Input::Touches())
    shown += std::to_string(touch.fingerId) + kPhaseLetters[static_cast<int>(touch.phase)];
  return shown;
}

// Plays a script: "D0" presses finger 0, "M0" moves it, "U0" lifts it, "C0" cancels it, "F" takes the focus away,
// "|" ends the frame, and "-" does so while a scene opens.
std::vector<std::string> Play(const std::string& script) {
  std::vector<std::string> frames;
  float place = 100;
  for (size_t i = 0; i < script.size(); ++i) {
    int finger = i + 1 < script.size() ? script[i + 1] - '0' : 0;
    switch (script[i]) {
      case 'D': Input::Press(finger, {place, 100}); break;
      case 'M': Input::MoveTo(finger, {place += 10, 100}); break;
      case 'U': Input::Release(finger); break;
      case 'C': Input::Cancel(finger); break;
      case 'F': CancelAllTouches(); break;
      case '|':
      case '-': FixTouches(script[i] == '-'); frames.push_back(Shown());
    }
  }
  return frames;
}

using Frames = std::vector<std::string>;

TEST(Touches, OnePhaseForEachFingerAndFrame) {
  struct {
    const char* what;
    const char* script;
    Frames frames;
  } cases[] = {
      {"a tap", "D0| |U0| |", {"0B", "0S", "0E", ""}},
      {"a tap within a frame", "D0U0| | |", {"0B", "0E", ""}},
      {"lifted and pressed again within a frame", "D0| U0D0| | |", {"0B", "0E", "0B", "0S"}},
      {"two taps within a frame", "D0U0D0U0| | | | |", {"0B", "0E", "0B", "0E", ""}},
      {"moves of one frame are one", "D0| M0M0M0| |", {"0B", "0M", "0S"}},
      {"pressed and moved within a frame", "D0M0| | |", {"0B", "0M", "0S"}},
      {"moved and lifted within a frame", "D0| M0M0U0| | |", {"0B", "0M", "0E", ""}},
      {"many fingers", "D0| D1| U0M1| U1|", {"0B", "0S1B", "0E1M", "1E"}},
      {"cancelled", "D0| C0| |", {"0B", "0C", ""}},
      {"focus lost with a lift and a press on their way", "D0D1| U0D2F| |", {"0B1B", "0C1C", ""}},
      {"a finger that nobody pressed", "M0U0C0| |", {"", ""}},
      {"pressed while a scene opens", "D0- U0- | |", {"", "", "0B", "0E"}},
      {"lifted and pressed again while a scene opens", "D0| U0- D0- |", {"0B", "0E", "", "0B"}},
      {"pressed twice", "D0D0| | U0|", {"0B", "0S", "0E"}},
  };
  for (auto& test : cases) {
    Frames frames = Play(test.script);
    frames.resize(std::max(frames.size(), test.frames.size()));
    test.frames.resize(frames.size());
    EXPECT_EQ(frames, test.frames) << test.what;
    Play("F| |");
  }
}

TEST(Touches, FastSwipeKeepsItsWay) {
  Input::Press(0, {10, 10});
  Input::MoveTo(0, {60, 10});
  Input::Release(0);
  FixTouches();
  EXPECT_EQ(Input::Find(0)->position, (Vec2{10, 10}));
  FixTouches();
  EXPECT_EQ(Input::Find(0)->phase, TouchPhase::Moved);
  EXPECT_EQ(Input::Find(0)->delta, (Vec2{50, 0}));
  FixTouches();
  EXPECT_EQ(Input::Find(0)->phase, TouchPhase::Ended);
  EXPECT_EQ(Input::Find(0)->delta, Vec2{});
}

struct Toy : Component {
  Grip grip{this};
};

TEST(Touches, AChildIsBusyWithWhatItDragsAndNotWithAThumbAtRest) {
  struct Case {
    const char* hand;
    float goes, secondsOnTheWay, thenRests;
    bool isBusy, hasToy = false;
  };
  for (auto& [hand, goes, secondsOnTheWay, thenRests, isBusy, hasToy] :
       {Case{"touches something", 0, 0, 1, true},
        {"only holds the tablet", 0, 0, 4, false},
        {"slips a little", 0.1f, 1, 4, false},
        {"has slid, and lies", 1, 1, 4, false},
        {"lies on a toy", 0, 0, 4, false, true},
        {"holds still what it has dragged", 1, 1, 60, true, true},
        {"traces slowly", 1, 9, 0, true}}) {
    Player player;
    const float way = goes * Screen::DotsPerInch();
    player.UseFinger(0, TouchPhase::Began, {100, 100});
    player.Step();
    const Ref<Toy> toy = SceneObject::Create("Toy")->Add<Toy>();
    if (hasToy) toy->grip.Take(0);
    for (float time = 0; time < secondsOnTheWay; time += 0.1f) {
      player.UseFinger(0, TouchPhase::Moved, {100 + way * time / secondsOnTheWay, 100});
      player.Wait(0.1f);
    }
    player.Wait(thenRests);
    EXPECT_EQ(Input::IsChildBusy(), isBusy) << "a finger that " << hand;
    player.UseFinger(0, TouchPhase::Ended);
    player.Wait(0.1f);
    EXPECT_FALSE(Input::IsChildBusy());
  }
}

// Plays a script: "D0" presses finger 0, "M0" draws an inch with it, "M01" with two at once, "S0" slides a little, "U0"
// lifts it, "R0" also presses it again within the frame, "-" waits, and "." for a moment. Tells who began, one after
// the other.
std::string WhoDraws(const std::string& script) {
  Player player;
  std::map<int, Vec2> places;
  std::string began;
  auto pass = [&](int frames) {
    for (; frames > 0; --frames) {
      player.Step();
      if (Finger::Began()) began += std::to_string(Finger::Now().fingerId);
    }
  };
  auto use = [&](char finger, TouchPhase phase) { player.UseFinger(finger - '0', phase, places[finger]); };
  std::istringstream steps(script);
  for (std::string step; steps >> step; pass(step == "-" ? 120 : step == "." ? 20 : 2)) {
    const std::string who = step.substr(1);
    const float inches = step[0] == 'M' ? 1 : step[0] == 'S' ? 0.15f : 0;
    for (char finger : who) {
      if (step[0] == 'D') places[finger] = {100, 100 + 50.0f * static_cast<float>(finger - '0')};
      if (inches == 0 && step[0] != 'D') use(finger, TouchPhase::Ended);
      if (step[0] == 'D' || step[0] == 'R') use(finger, TouchPhase::Began);
    }
    for (int part = 0; inches > 0 && part < 10; ++part) {
      for (char finger : who) places[finger].x += inches * Screen::DotsPerInch() / 10, use(finger, TouchPhase::Moved);
      pass(1);
    }
  }
  return began;
}

TEST(Touches, OneFingerDrawsAndATapBesideItEndsNothing) {
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {"one finger", "D0 M0 - M0 U0", "0"},
      {"a tap beside one that has just landed", "D0 D1 U1 M0", "010"},
      {"a tap beside one that thinks for a moment", "D0 . D1 U1 M0", "010"},
      {"a tap beside one that has drawn and thinks", "D0 M0 - D1 U1 M0", "010"},
      {"a tap beside one that draws", "D0 M0 D1 U1 M0", "0"},
      {"the other hand draws beside one that has drawn and thinks", "D0 M0 - D1 M1 U1 M0", "010"},
      {"a tap again and again beside one that draws", "D0 M0 - D1 U1 M0 D1 U1 M0", "010"},
      {"a tap beside one that stays where it is", "D0 D1 U1 - U0", "01"},
      {"one lands before the other hand's stroke ends", "D0 M0 D1 U0 M1", "01"},
      {"two fingers swipe, and one lifts first", "D0 D1 M01 U1 M0", "01"},
      {"a palm slides a little between taps", "D0 - D1 U1 S0 - D1 U1 S0", "011"},
      {"a palm slides far with its hand from tap to tap", "D0 - D1 U1 M0 D1 U1 M0 D1 U1", "0111"},
      {"a palm that slid a little as it came does so", "D0 S0 S0 - D1 U1 M0 D1 U1 M0 D1 U1", "0111"},
      {"a palm that slid as it came back at once does so", "D0 M0 R0 S0 S0 - D1 U1 M0 D1", "0011"},
      {"a palm that came with the finger does so", "D0 D1 U1 M0 D1 U1 M0 D1 U1", "01011"},
      {"a palm that came with the finger slides from stroke to stroke", "D0 D1 M1 U1 M0 D1 M1 U1 M0 D1 M1", "01011"},
      {"a palm that slides a little as its hand draws does so", "D0 - D1 M1 S0 U1 M0 D1", "011"},
      {"a palm that comes right after its finger does so", "D1 D0 M1", "1"},
      {"a palm slides after its hand to the next stroke", "D0 - D1 M1 U1 M0 D1 M1", "011"},
  };
  for (auto& [what, script, began] : cases) EXPECT_EQ(WhoDraws(script), began) << what;
}

TEST(Touches, AFingerThatCameWhileNobodyAskedBeginsOnlyAsItMoves) {
  Player player;
  std::string began;
  auto ask = [&](int frames) {
    for (; frames > 0; --frames) {
      player.Step();
      if (Finger::Began()) began += std::to_string(Finger::Now().fingerId);
    }
  };
  player.UseFinger(1, TouchPhase::Began, {100, 100});
  ask(3);
  player.Release(1);
  ask(3);
  player.UseFinger(1, TouchPhase::Began, {400, 300});
  player.Step(5);
  ask(10);
  EXPECT_EQ(began, "1");
}

// ---- pointer events

std::vector<std::string> heard;

struct Ear : Component {
  void Hear(const char* what) { heard.push_back(Name() + " " + what); }
  std::function<void()> atClick, atUp;
};
struct PressEar : Ear, PointerDownHandler, PointerUpHandler, PointerClickHandler {
  void OnPointerDown(PointerEvent&) override { Hear("down"); }
  void OnPointerUp(PointerEvent&) override {
    Hear("up");
    if (atUp) atUp();
  }
  void OnPointerClick(PointerEvent&) override {
    Hear("click");
    if (atClick) atClick();
  }
};
struct HoverEar : Ear, PointerEnterHandler, PointerExitHandler {
  void OnPointerEnter(PointerEvent&) override { Hear("enter"); }
  void OnPointerExit(PointerEvent&) override { Hear("exit"); }
};
struct DragEar : Ear, BeginDragHandler, DragHandler, EndDragHandler {
  void OnBeginDrag(PointerEvent&) override { Hear("begin"); }
  void OnDrag(PointerEvent&) override {
    if (heard.back() != Name() + " drag") Hear("drag");
  }
  void OnEndDrag(PointerEvent&) override { Hear("end"); }
};

struct Grumbler : Selectable {
  void OnPressedElsewhere() override { throw std::runtime_error("not again"); }
  void ShowState() override { throw std::runtime_error("no colour suits me"); }
};

class PointerTest : public testing::Test {
 protected:
  PointerTest() {
    heard.clear();
    Ref<SceneObject> camera = SceneObject::Create("Camera");
    camera->tag = "MainCamera";
    camera->Add<Camera>();
    system = SceneObject::Create("Events")->Add<EventSystem>();
    world = system->object->Add<WorldRaycaster>();
    Ref<RectTransform> root = CreateUi("Canvas", nullptr);
    canvas = root->object->Add<Canvas>();
  }

  // Two units square.
  Ref<RectTransform> Picture(const std::string& name, Vec2 at, const Ref<Transform>& parent = nullptr) {
    Ref<RectTransform> rect = CreateUi(name, parent ? parent : Ref<Transform>(canvas->transform));
    rect->SetSize({2, 2});
    rect->SetPosition(at);
    rect->object->Add<Image>();
    return rect;
  }
  Ref<SceneObject> Thing(const std::string& name, Vec2 at) {
    Ref<SceneObject> thing = SceneObject::Create(name);
    thing->transform->SetPosition(at);
    thing->Add<BoxCollider>()->size = {2, 2};
    return thing;
  }
  Frames Heard() { return std::exchange(heard, {}); }

  Player player;
  Ref<EventSystem> system;
  Ref<WorldRaycaster> world;
  Ref<Canvas> canvas;
};

TEST_F(PointerTest, PressGoesToTheNearestThatWantsIt) {
  Ref<RectTransform> button = Picture("button", {0, 0});
  button->object->Add<PressEar>();
  button->object->Add<HoverEar>();
  Picture("icon", {0, 0}, button);
  player.Tap(Vec2{0, 0});
  EXPECT_EQ(Heard(), (Frames{"button enter", "button down", "button up", "button click", "button exit"}));

  player.Press({0, 0});
  player.MoveTo({5, 0});
  EXPECT_EQ(Heard(), (Frames{"button enter", "button down", "button exit"}));
  player.Release();
  EXPECT_EQ(Heard(), (Frames{"button up"})) << "lifted elsewhere: no click";

  player.Press({5, 0});
  player.MoveTo({0, 0});
  player.Release();
  EXPECT_EQ(Heard(), (Frames{"button enter", "button exit"})) << "slid onto it";
}

TEST_F(PointerTest, FrontMostAsDrawnWins) {
  Ref<RectTransform> back = Picture("back", {0, 0}), front = Picture("front", {1, 0});
  back->object->Add<PressEar>();
  front->object->Add<PressEar>();
  Thing("thing", {1, 0})->Add<PressEar>();
  auto first = [&](Vec2 at) {
    player.Tap(at);
    Frames all = Heard();
    return all.empty() ? "" : all[0];
  };
  EXPECT_EQ(first({0.5f, 0}), "front down");
  EXPECT_EQ(first({-0.5f, 0}), "back down");
  back->Get<Image>()->order = 1;
  EXPECT_EQ(first({0.5f, 0}), "back down") << "a higher order number";
  back->Get<Image>()->touchTarget = false;
  EXPECT_EQ(first({0.5f, 0}), "front down");
  front->Get<Image>()->SetAlpha(0);
  EXPECT_EQ(first({0.5f, 0}), "front down") << "at alpha 0 too";
  front->SetLocalScale(0);
  EXPECT_EQ(first({1, 0}), "thing down") << "squeezed to nothing it lets through";
  front->SetLocalScale(1);
  Ref<CanvasGroup> group = canvas->object->Add<CanvasGroup>();
  group->blocksTouches = false;
  EXPECT_EQ(first({1, 0}), "thing down");
  group->SetEnabled(false);
  EXPECT_EQ(first({1, 0}), "front down");
  canvas->takesTouches = false;
  EXPECT_EQ(first({1, 0}), "thing down");
  world->SetEnabled(false);
  EXPECT_EQ(first({1, 0}), "") << "colliders count only while the raycaster is on";
}

TEST_F(PointerTest, DragTakenByAnotherEndsThePress) {
  Ref<RectTransform> list = Picture("list", {0, 0});
  list->object->Add<DragEar>();
  Picture("button", {0, 0}, list)->object->Add<PressEar>();
  player.Drag({0, 0}, {0.5f, 0});
  EXPECT_EQ(Heard(), (Frames{"button down", "button up", "list begin", "list drag", "list end"}));
  player.Drag({0, 0}, {0.05f, 0});
  EXPECT_EQ(Heard(), (Frames{"button down", "button up", "button click"})) << "a finger that trembles still taps";
}

TEST_F(PointerTest, OwnDragKeepsThePress) {
  Ref<SceneObject> item = Thing("item", {0, 0});
  item->Add<PressEar>();
  item->Add<DragEar>();
  player.Drag({0, 0}, {6, 0});
  EXPECT_EQ(Heard(), (Frames{"item down", "item begin", "item drag", "item up", "item end"}));
}

TEST_F(PointerTest, WhatWasBegunIsEnded) {
  Ref<SceneObject> item = Thing("item", {0, 0}), shelf = Thing("shelf", {5, 0});
  item->Add<PressEar>();
  item->Add<DragEar>();
  item->Add<HoverEar>();
  shelf->Add<PressEar>();
  struct {
    const char* what;
    std::function<void()> happens;
    Frames ending;
  } cases[] = {
      {"cancelled", [] { Input::Cancel(0); }, {"item up", "item end", "item exit"}},
      {"focus lost", [&] { player.Running().SetFocused(false); }, {"item up", "item end", "item exit"}},
      {"events off", [&] { system->SetEnabled(false); }, {"item up", "item end", "item exit"}},
      {"put elsewhere and lifted",
       [&] {
         item->transform->SetParent(shelf->transform);
         Input::Release(0);
       },
       {"item up", "item click", "item end", "item exit"}},
      {"hidden", [&] { item->SetActive(false); }, {}},
      {"destroyed", [&] { Destroy(item); }, {}},
  };
  for (auto& test : cases) {
    player.Press({0, 0});
    player.MoveTo({0.5f, 0});
    EXPECT_EQ(Heard(), (Frames{"item enter", "item down", "item begin", "item drag"})) << test.what;
    test.happens();
    player.Step();
    EXPECT_EQ(Heard(), test.ending) << test.what;
    player.Release();
    player.Running().SetFocused(true);
    system->SetEnabled(true);
    if (item) item->SetActive(true);
    EXPECT_EQ(Heard(), Frames()) << test.what;
  }
}

TEST_F(PointerTest, AThumbThatOnlyRestsOnAThingSoonLetsItGo) {
  Thing("item", {0, 0})->Add<DragEar>();
  for (const auto& [way, ending] : {std::pair(0.5f, Frames{"item end"}), {1.5f, {}}}) {
    player.Press({0, 0});
    player.MoveTo({way, 0});
    Heard();
    player.Wait(11);
    EXPECT_EQ(Heard(), ending) << "who has carried it goes on holding it";
    player.Release();
    Heard();
  }
  player.Press({0, 0});
  player.Wait(11);
  for (float x : {0.3f, 0.4f, 0.5f, 1.0f}) player.MoveTo({x, 0});
  EXPECT_EQ(Heard(), (Frames{"item begin", "item drag"})) << "who has thought for long drags it all the same";
}

TEST_F(PointerTest, WhoDragsInLittleJerksWithLongRestsKeepsTheThing) {
  Thing("item", {0, 0})->Add<DragEar>();
  player.Press({0, 0});
  for (float x : {0.45f, 0.9f, 1.35f}) {  // two millimetres each
    player.MoveTo({x, 0});
    player.Wait(8);
  }
  EXPECT_EQ(Heard(), (Frames{"item begin", "item drag"}));
}

TEST_F(PointerTest, HidingEndsThePressForGood) {
  Ref<SceneObject> item = Thing("item", {0, 0});
  item->Add<PressEar>();
  item->Add<DragEar>();
  player.Press({0, 0});
  player.MoveTo({0.5f, 0});
  item->SetActive(false);
  player.Step();
  item->SetActive(true);
  Heard();
  player.MoveTo({0.2f, 0});
  player.Release();
  EXPECT_EQ(Heard(), Frames()) << "shown again under the same finger";
}

TEST_F(PointerTest, ManyFingersAtOnce) {
  Thing("a", {-3, 0})->Add<HoverEar>();
  Thing("b", {3, 0})->Add<HoverEar>();
  player.Press({-3, 0}, 0);
  player.Press({3, 0}, 1);
  EXPECT_EQ(Heard(), (Frames{"a enter", "b enter"}));
  player.MoveTo({3, 0}, 0);
  player.Release(1);
  EXPECT_EQ(Heard(), (Frames{"a exit", "b enter", "b exit"}));
}

TEST_F(PointerTest, AFlatHandClicksOnceAndBothHandsInTurnTwice) {
  Picture("button", {0, 0})->object->Add<PressEar>();
  for (const auto& [between, slips, clicks] : {std::tuple(0.0f, 0.0f, 1), {0.0f, 1.8f, 1}, {0.1f, 0.0f, 2}}) {
    for (int finger : {0, 1}) {
      player.Press({-0.9f, 0}, finger);
      player.Wait(between);
    }
    for (int finger : {0, 1}) player.MoveTo({slips - 0.9f, 0}, finger);
    for (int finger : {0, 1}) player.Release(finger);
    EXPECT_EQ(std::ranges::count(Heard(), "button click"), clicks) << "slips by " << slips;
  }
}

TEST_F(PointerTest, OverUiNeverMeansTheWorld) {
  Picture("panel", {0, 0});
  Thing("thing", {5, 0});
  player.Press({0, 0}, 0);
  player.Press({5, 0}, 1);
  EXPECT_TRUE(Input::IsOverUi(0));
  EXPECT_FALSE(Input::IsOverUi(1));
  EXPECT_FALSE(Input::IsOverUi(7)) << "no such finger";
  player.Release(0);
  EXPECT_TRUE(Input::IsOverUi(0)) << "in the frame in which it lifts, too";
  player.Press({0, 0}, 0);
  system->SetEnabled(false);
  EXPECT_FALSE(Input::IsOverUi(0)) << "not without an event system";
}

TEST_F(PointerTest, TheSecondOfTwoQuickTapsIsNotForWhatTheFirstBrought) {
  const Ref<PressEar> button = Picture("button", {0, 0})->object->Add<PressEar>();
  const Ref<SceneObject> page = Picture("page", {0, 0})->object;
  page->Add<PressEar>();
  Picture("elsewhere", {3, 0})->object->Add<PressEar>();
  page->SetActive(false);
  button->atClick = [page] { page->SetActive(true); };
  for (int taps = 0; taps < 3; ++taps) {  // a child may drum
    player.Tap(Vec2{0, 0});
    player.Wait(0.2f);
  }
  player.Tap(Vec2{3, 0});
  EXPECT_EQ(Heard(), (Frames{"button down", "button up", "button click", "page down", "page up", "page down", "page up",
                             "elsewhere down", "elsewhere up", "elsewhere click"}));
  player.Wait(0.4f);
  player.Tap(Vec2{0, 0});
  EXPECT_EQ(Heard(), (Frames{"page down", "page up", "page click"}));
  Picture("neighbour", {2, 0})->object->Add<PressEar>();
  player.Tap(Vec2{0.95f, 0});
  player.Tap(Vec2{1.05f, 0});
  EXPECT_EQ(Heard().back(), "neighbour click") << "as near as it is";

  const Ref<SceneObject> message = Picture("message", {-3, 0})->object;
  message->Add<PressEar>()->atClick = [message] { message->SetActive(false); };
  Thing("island", {-3, 0})->Add<PressEar>();
  player.Tap(Vec2{-3, 0});
  player.Tap(Vec2{-3, 0});
  EXPECT_EQ(Heard().back(), "island up") << "nor for what lies in the world behind it";

  player.Wait(1);
  message->SetActive(true);
  message->Get<PressEar>()->atClick = [message] {
    message->SetActive(false);
    Input::IgnorePresses();
  };
  for (int taps = 0; taps < 8; ++taps) {
    player.Tap(Vec2{-3, 0});
    player.Wait(0.2f);
  }
  EXPECT_EQ(Heard().back(), "island up") << "nor once presses reach it again";

  const Ref<SceneObject> lid = Thing("lid", {-7, 0}), gem = Thing("gem", {-7, 0});
  gem->Add<PressEar>();
  gem->SetActive(false);
  lid->Add<PressEar>()->atClick = [&] { lid->SetActive(false), gem->SetActive(true); };
  player.Tap(Vec2{-7, 0});
  player.Tap(Vec2{-7, 0});
  EXPECT_EQ(Heard().back(), "gem up") << "in the world, too";
}

TEST_F(PointerTest, AThingThatCannotBeTouchedForAMomentLeavesItsNeighboursAlone) {
  const Ref<SceneObject> apple = Thing("apple", {0, 0}), pear = Thing("pear", {2, 0});
  apple->Add<PressEar>()->atClick = [apple] { apple->Get<Collider>()->SetEnabled(false); };  // it shakes
  pear->Add<PressEar>();
  player.Tap(Vec2{0.9f, 0});
  player.Tap(Vec2{1.1f, 0});
  EXPECT_EQ(Heard().back(), "pear click") << "who counts taps quickly";
}

TEST_F(PointerTest, WhoJustMissesAButtonMayTapAgainAtOnce) {
  const Ref<RectTransform> page = Picture("page", {0, 0});
  page->SetSize({10, 10});
  page->object->Add<PressEar>();
  Picture("button", {0, 0})->object->Add<PressEar>();
  player.Tap(Vec2{1.05f, 0});
  player.Tap(Vec2{0.95f, 0});
  EXPECT_EQ(Heard().back(), "button click");
}

TEST_F(PointerTest, NorAreThoseThatFollowWhileNothingIsThereYet) {
  const Ref<SceneObject> wayOut = Picture("way out", {0, 0})->object, lobby = Picture("lobby", {0, 0})->object;
  wayOut->Add<PressEar>()->atClick = [wayOut] { Destroy(wayOut); };
  lobby->Add<PressEar>();
  lobby->SetActive(false);
  for (int taps = 0; taps < 5; ++taps) {
    if (taps == 2) player.PassFrame(1);  // it loads slowly
    if (taps == 3) lobby->SetActive(true);
    player.Tap(Vec2{0, 0});
    player.Wait(0.15f);
  }
  EXPECT_EQ(Heard(), (Frames{"way out down", "way out up", "way out click", "lobby down", "lobby up", "lobby down",
                             "lobby up"}));
}

TEST_F(PointerTest, ThatHoldsAlsoWhereTheNextSceneHasAnotherCamera) {
  const Ref<PressEar> wayOut = Picture("way out", {4, 0})->object->Add<PressEar>();
  const Ref<RectTransform> lobby = Picture("lobby", {0, 0});
  lobby->SetSize({20, 10});
  lobby->object->Add<PressEar>();
  lobby->SetActive(false);
  wayOut->atClick = [lobby] {
    lobby->SetActive(true);
    Camera::Main()->transform->SetPosition(Vec2{10, 0});
  };
  const Vec2 place = Camera::Main()->WorldToScreen(Vec2{4, 0});
  for (int taps = 0; taps < 2; ++taps) {
    player.UseFinger(0, TouchPhase::Began, place);
    player.Step(4);
    player.UseFinger(0, TouchPhase::Ended);
    player.Step(4);
  }
  EXPECT_EQ(Heard(), (Frames{"way out down", "way out up", "way out click", "lobby down", "lobby up"}));
}

TEST_F(PointerTest, HandlersMaySwitchAnythingOff) {
  Ref<SceneObject> a = Thing("a", {-3, 0}), b = Thing("b", {3, 0});
  Ref<PressEar> first = a->Add<PressEar>();
  b->Add<PressEar>();
  a->Add<DragEar>();
  first->atClick = [&] { system->SetActive(false); };
  player.Press({-3, 0}, 0);
  player.Press({3, 0}, 1);
  Heard();
  Input::Release(0);
  Input::Release(1);
  player.Step();
  EXPECT_EQ(Heard(), (Frames{"a up", "a click", "b up"})) << "nobody else clicks in that frame";
  system->SetActive(true);
  first->atUp = [&] { a->SetActive(false); };
  player.Tap(Vec2{-3, 0});
  EXPECT_EQ(Heard(), (Frames{"a down", "a up"}));
}

TEST_F(PointerTest, WhatFailsInOneLeavesTheOthers) {
  Picture("grumbler", {-3, 0})->object->Add<Grumbler>();
  Ref<Button> button = Picture("button", {3, 0})->object->Add<Button>();
  button->object->Add<PressEar>();
  player.Tap(Vec2{-3, 0});
  player.Press({3, 0});
  EXPECT_EQ(Heard(), (Frames{"button down"}));
  EXPECT_EQ(button->Get<Image>()->tint, button->pressedColor);
}

}  // namespace
}  // namespace lumo
