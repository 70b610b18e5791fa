#include <gtest/gtest.h>

#include "engine/draw/draw_list.h"
#include "engine/engine.h"
#include "engine/player/player.h"
#include "test_folder.h"

namespace lumo {

// Notes at its wake where something else is.
class PlaceWitness : public Component {
  FIELDS(Component, target)
  Ref<RectTransform> target;
  void OnWake() override { seen = target->Position(); }
  static inline Vec3 seen;
};
REGISTER_TYPE(PlaceWitness)

namespace {

TEST(UiScenes, HiddenUiIsInPlaceBeforeAnythingWakes) {
  TestFolder folder;
  folder.Write("content/scenes/popup.json", R"({"objects": [
    {"name": "Witness", "PlaceWitness": {"target": "Corner"}},
    {"name": "Popup", "active": false, "Canvas": {}, "children": [{"name": "Corner", "rect": {"anchor": "top right"}}]}]})");
  Player player(folder.Quiet());
  ASSERT_TRUE(player.LoadScene("popup"));
  EXPECT_NEAR(PlaceWitness::seen.x, 7.68f * Screen::Aspect(), 1e-3f);
  EXPECT_NEAR(PlaceWitness::seen.y, 7.68f, 1e-3f);
}

class UiTest : public testing::Test {
 protected:
  UiTest() {
    Ref<SceneObject> camera = SceneObject::Create("Camera");
    camera->tag = "MainCamera";
    view = camera->Add<Camera>();
    SceneObject::Create("Events")->Add<EventSystem>();
    canvas = CreateUi("Canvas", nullptr);
    canvas->object->Add<Canvas>();
  }

  // As a scene would describe it.
  Ref<RectTransform> Box(const std::string& rect, const Ref<Transform>& parent = nullptr) {
    Ref<RectTransform> box = CreateUi("Box", parent ? parent : Ref<Transform>(canvas));
    ReadRect(*box, Data::Parse(rect), "");
    return box;
  }
  Ref<RectTransform> Picture(Vec2 at, Vec2 size, const Ref<Transform>& parent = nullptr) {
    Ref<RectTransform> picture = CreateUi("Picture", parent ? parent : Ref<Transform>(canvas));
    picture->SetSize(size);
    picture->SetAnchoredPosition(at);
    picture->object->Add<Image>();
    return picture;
  }

  Player player;
  Ref<Camera> view;
  Ref<RectTransform> canvas;
};

void ExpectRect(const Rect& rect, const Rect& expected, const std::string& what) {
  EXPECT_NEAR(rect.x, expected.x, 1e-3f) << what;
  EXPECT_NEAR(rect.y, expected.y, 1e-3f) << what;
  EXPECT_NEAR(rect.width, expected.width, 1e-3f) << what;
  EXPECT_NEAR(rect.height, expected.height, 1e-3f) << what;
}

TEST_F(UiTest, AnchorsHoldOnEveryScreen) {
  Ref<RectTransform> exit = Box(R"({"anchor": "top left", "at": [1, -1], "size": [1, 1]})");
  Ref<RectTransform> next = Box(R"({"anchor": "right", "pivot": [1, 0.5], "size": [2, 4]})");
  Ref<RectTransform> bar = Box(R"({"anchor": "bottom stretch", "pivot": [0.5, 0], "size": [-2, 3]})");
  Ref<RectTransform> half = Box(R"({"anchor": {"min": [0.5, 0], "max": [1, 1]}})");
  Ref<RectTransform> inBar = Box(R"({"anchor": [1, 1], "at": [-0.5, -0.5]})", bar);
  struct {
    int width, height;
  } screens[] = {{1024, 768}, {1280, 720}, {2400, 1080}};
  for (auto screen : screens) {
    Screen::SetSize(screen.width, screen.height);
    player.Step();
    float w = 7.68f * Screen::Aspect(), h = 7.68f;  // half the view
    std::string what = std::to_string(screen.width);
    ExpectRect(exit->WorldRect(), {-w + 0.5f, h - 1.5f, 1, 1}, what);
    ExpectRect(next->WorldRect(), {w - 2, -2, 2, 4}, what);
    ExpectRect(bar->WorldRect(), {-w + 1, -h, 2 * w - 2, 3}, what);
    ExpectRect(half->WorldRect(), {0, -h, w, 2 * h}, what);
    ExpectRect(inBar->WorldRect(), {w - 2, -h + 2, 1, 1}, what);
  }
}

TEST_F(UiTest, CanvasFollowsTheCamera) {
  Ref<RectTransform> corner = Box(R"({"anchor": [0, 0]})");
  view->SetPosition(Vec2{100, 50});
  view->halfHeight = 3.84f;
  player.Step();
  ExpectRect(corner->WorldRect(), {100 - 3.84f * Screen::Aspect() - 0.25f, 50 - 3.84f - 0.25f, 0.5f, 0.5f},
             "half as large");
}

TEST_F(UiTest, WrongRectsAreNamed) {
  for (const char* text : {R"({"anchor": "top lefft"})", R"({"anchor": [1]})", R"({"sise": [1, 2]})", R"([1, 2])"}) {
    try {
      ReadRect(*canvas, Data::Parse(std::string("\n") + text), "scenes/x.json");
      ADD_FAILURE() << text;
    } catch (const DataError& error) {
      std::string line = error.what();
      EXPECT_NE(line.find("scenes/x.json"), std::string::npos) << line;
      EXPECT_NE(line.find("2"), std::string::npos) << line;
      EXPECT_NE(line.find("Canvas"), std::string::npos) << line;
    }
  }
}

TEST_F(UiTest, RectsKeepTheirPlaceInCopiesAndNewParents) {
  Ref<RectTransform> panel = Box(R"({"size": [4, 4], "at": [3, 0]})");
  Ref<RectTransform> corner = Box(R"({"anchor": "top right", "at": [-1, -1], "size": [1, 1]})", panel);
  EXPECT_EQ(corner->Position(), (Vec3{4, 1}));

  Ref<RectTransform> copy = Copy(panel, canvas);
  EXPECT_EQ(copy->Child(0)->Position(), (Vec3{4, 1}));
  copy->SetSize({8, 8});
  EXPECT_EQ(copy->Child(0)->Position(), (Vec3{6, 3})) << "its child hangs on it";
  EXPECT_EQ(corner->Position(), (Vec3{4, 1}));

  corner->SetParent(canvas);
  EXPECT_EQ(corner->Position(), (Vec3{4, 1}));
  Vec2 anchored = corner->AnchoredPosition();
  corner->SetParent(panel, false);
  EXPECT_EQ(corner->AnchoredPosition(), anchored) << "its local place counts from the new parent";
}

TEST_F(UiTest, LayoutGroupsPlaceTheirChildren) {
  struct {
    const char* what;
    std::function<void(LayoutGroup&)> set;
    std::vector<Vec2> places;  // centres of children of 1x1, 2x1 and 1x3 units in a rectangle of 8x6
  } cases[] = {
      {"a row", [](LayoutGroup& group) { group.spacing = {0.5f, 9}; }, {{-2, 0}, {0, 0}, {2, 0}}},
      {"a column from the top left",
       [](LayoutGroup& group) {
         group.kind = LayoutKind::Column;
         group.childAlign = {0, 1};
         group.paddingTop = 0.5f;
       },
       {{-3.5f, 2}, {-3, 1}, {-3.5f, -1}}},
      {"a stretched column",
       [](LayoutGroup& group) {
         group.kind = LayoutKind::Column;
         group.stretchChildren = true;
       },
       {{0, 2}, {0, 1}, {0, -1}}},
      {"a grid of two columns",
       [](LayoutGroup& group) {
         group.kind = LayoutKind::Grid;
         group.columns = 2;
       },
       {{-1, 1.5f}, {1, 1.5f}, {-1, -1.5f}}},
      {"a grid of as many as fit",
       [](LayoutGroup& group) {
         group.kind = LayoutKind::Grid;
         group.cell = {3, 2};
         group.childAlign = {0, 0.5f};
       },
       {{-2.5f, 1}, {0.5f, 1}, {-2.5f, -1}}},
  };
  for (auto& test : cases) {
    Ref<RectTransform> parent = Box(R"({"size": [8, 6]})");
    for (const char* size : {"[1, 1]", "[2, 1]", "[1, 3]"}) Box(std::string(R"({"size": )") + size + "}", parent);
    Box(R"({"size": [5, 5]})", parent)->SetActive(false);
    Ref<LayoutGroup> group = parent->object->Add<LayoutGroup>();
    test.set(*group);
    group->Rebuild();
    for (int i = 0; i < 3; ++i) {
      Vec2 place = parent->Child(i)->LocalPosition(), expected = test.places.at(static_cast<size_t>(i));
      EXPECT_NEAR(place.x, expected.x, 1e-4f) << test.what << i;
      EXPECT_NEAR(place.y, expected.y, 1e-4f) << test.what << i;
    }
  }
}

TEST_F(UiTest, LayoutFollowsChangesAndLeavesMovedChildren) {
  Ref<RectTransform> outer = Box(R"({"size": [20, 5]})");
  outer->object->Add<LayoutGroup>();
  Ref<RectTransform> inner = Box(R"({"size": [1, 1]})", outer), after = Box(R"({"size": [2, 2]})", outer);
  Ref<LayoutGroup> innerGroup = inner->object->Add<LayoutGroup>();
  innerGroup->fitSelf = true;
  Box(R"({"size": [3, 1]})", inner);
  Box(R"({"size": [3, 1]})", inner);
  player.Step();
  EXPECT_EQ(inner->Size(), (Vec2{6, 1}));
  EXPECT_FLOAT_EQ(after->LocalPosition().x, 3) << "the outer one sees what the inner one needs";

  after->SetLocalPosition(Vec2{0, 2});
  player.Step();
  EXPECT_EQ(after->LocalPosition(), (Vec3{0, 2})) << "a tween may move a child";
  for (bool keepsPlace : {true, false}) {
    after->keepsPlace = keepsPlace;
    player.Step();
    EXPECT_FLOAT_EQ(after->LocalPosition().x, keepsPlace ? 0 : 3) << "which leaves a place of its own for the row";
  }
  Box(R"({"size": [2, 2]})", outer);
  player.Step();
  EXPECT_FLOAT_EQ(after->LocalPosition().x, 2) << "until something changes";

  inner->Child(0).As<RectTransform>()->SetSize({5, 1});
  RebuildLayout(outer);
  EXPECT_EQ(inner->Size(), (Vec2{8, 1})) << "at once on request";
  EXPECT_FLOAT_EQ(after->LocalPosition().x, 3);

  outer->Get<LayoutGroup>()->SetEnabled(false);
  after->SetSize({4, 4});
  player.Step();
  EXPECT_FLOAT_EQ(after->LocalPosition().x, 3) << "switched off, all stays in place";
}

class ScrollTest : public UiTest {
 protected:
  ScrollTest() {
    Ref<RectTransform> box = Picture({0, 0}, {6, 4});
    scroll = box->object->Add<ScrollView>();
    scroll->content = CreateUi("Content", box);
    scroll->content->SetSize({20, 4});
    scroll->SetNormalizedPosition({0, 0});
    button = Picture({0, 0}, {2, 2}, scroll->content)->object->Add<Button>();
    button->onClick.Add([this] { ++clicks; });
  }
  float Place() { return scroll->content->LocalPosition().x; }

  Ref<ScrollView> scroll;
  Ref<Button> button;
  int clicks = 0;
};

TEST_F(ScrollTest, FollowsTheFingerAndGlides) {
  EXPECT_FLOAT_EQ(Place(), 7);
  player.Drag({2, 0}, {-2, 0}, 0.2f);
  float dropped = Place();
  EXPECT_LT(dropped, 4);
  EXPECT_LT(scroll->velocity.x, -5);
  player.Wait(3);
  EXPECT_LT(Place(), dropped - 0.5f) << "thrown";
  EXPECT_EQ(scroll->velocity, Vec2{});
  EXPECT_FLOAT_EQ(scroll->content->LocalPosition().y, 0);

  player.Drag({2, 0}, {-2, 0}, 0.1f);
  player.Press({0, 0});
  EXPECT_EQ(scroll->velocity, Vec2{}) << "a finger stops it";
  player.Release();

  const float place = Place();
  player.Press({-2, 0});
  player.MoveTo({2, 0});
  EXPECT_NEAR(Place(), place + 4, 0.1f) << "a flick may have but one move";
}

TEST_F(ScrollTest, ComesBackFromBeyondItsEdges) {
  player.Press({-2, 0});
  for (float x = -2; x < 2.5f; x += 0.5f) player.MoveTo({x, 0});
  EXPECT_GT(Place(), 7.5f);
  EXPECT_LT(Place(), 10) << "it follows less and less";
  player.Release();
  player.Wait(2);
  EXPECT_NEAR(Place(), 7, 0.01f);

  scroll->endless = true;
  player.Drag({-2, 0}, {2, 0}, 0.5f);
  player.Wait(3);
  EXPECT_GT(Place(), 10);
}

TEST_F(ScrollTest, SmallContentRestsAtItsPivot) {
  scroll->content->SetSize({2, 4});
  scroll->content->SetPivot({0, 0.5f});
  player.Wait(2);
  EXPECT_NEAR(Place(), -3, 0.01f);
}

TEST_F(ScrollTest, DragOnAButtonScrollsAndTapClicks) {
  scroll->SetNormalizedPosition({0.5f, 0});
  player.Tap(Vec2{0, 0});
  EXPECT_EQ(clicks, 1);
  player.Drag({0, 0}, {-0.8f, 0});
  EXPECT_EQ(clicks, 2) << "a small finger slips";
  EXPECT_EQ(Place(), 0);
  player.Drag({0, 0}, {-2, 0});
  EXPECT_EQ(clicks, 2);
  EXPECT_LT(Place(), -0.5f);
}

TEST_F(ScrollTest, OneFingerAtATime) {
  player.Press({-2, 0}, 0);
  player.MoveTo({-3, 0}, 0);
  float place = Place();
  player.Press({0, 1.5f}, 1);
  player.MoveTo({2, 1.5f}, 1);
  player.Release(1);
  EXPECT_FLOAT_EQ(Place(), place);
  EXPECT_TRUE(scroll->IsDragged());
}

TEST_F(ScrollTest, WhatScrolledOutOfViewIsNotTouched) {
  scroll->SetNormalizedPosition({0.5f, 0});
  button->transform->SetPosition(Vec2{3, 0});
  player.Tap(Vec2{2.5f, 0});
  EXPECT_EQ(clicks, 1);
  player.Tap(Vec2{3.5f, 0});
  EXPECT_EQ(clicks, 1);
  scroll->clips = false;
  player.Tap(Vec2{3.5f, 0});
  EXPECT_EQ(clicks, 2);
}

TEST_F(UiTest, ButtonsShowTheirStateAndObeyTheirGroups) {
  Ref<Button> button = Picture({0, 0}, {2, 2})->object->Add<Button>();
  Ref<Image> image = button->Get<Image>();
  Ref<CanvasGroup> group = canvas->object->Add<CanvasGroup>();
  int clicks = 0;
  button->onClick.Add([&] { ++clicks; });
  player.Press({0, 0});
  EXPECT_EQ(image->tint, button->pressedColor);
  player.Release();
  EXPECT_EQ(image->tint, Color());
  EXPECT_EQ(clicks, 1);
  group->interactable = false;
  player.Tap(Vec2{0, 0});
  EXPECT_EQ(image->tint, button->disabledColor);
  EXPECT_EQ(clicks, 1);
}

TEST_F(UiTest, ToggleAndSlider) {
  Ref<Toggle> toggle = Picture({-5, 0}, {2, 2})->object->Add<Toggle>();
  toggle->check = Picture({0, 0}, {1, 1}, toggle->transform)->Get<Image>();
  toggle->SetOn(false);
  std::vector<std::string> told;
  toggle->onChanged.Add([&](bool on) { told.push_back(on ? "on" : "off"); });
  player.Tap(toggle);
  EXPECT_TRUE(toggle->check->Enabled());
  player.Tap(toggle);
  EXPECT_FALSE(toggle->check->Enabled());

  Ref<Slider> slider = Picture({3, 0}, {8, 1})->object->Add<Slider>();
  slider->knob = Picture({0, 0}, {1, 1}, slider->transform);
  slider->max = 4;
  slider->wholeNumbers = true;
  slider->onChanged.Add([&](float value) { told.push_back(std::to_string(static_cast<int>(value))); });
  player.Drag({5.2f, 0}, {30, 0});
  EXPECT_FLOAT_EQ(slider->knob->Position().x, 7);
  EXPECT_EQ(told, (std::vector<std::string>{"on", "off", "3", "4"}));
}

TEST_F(UiTest, InputFieldTakesWhatIsTyped) {
  Ref<InputField> field = Picture({0, 0}, {6, 1})->object->Add<InputField>();
  field->label = CreateUi("Label", field->transform)->object->Add<Label>();
  field->label->wrap = false;  // one line, so that Return ends it
  field->characterLimit = 4;
  std::string submitted;
  field->onSubmitted.Add([&](const std::string& text) { submitted = text; });
  TypeText("nobody listens");
  player.Tap(field);
  TypeText("კa\n<b>tu");
  EXPECT_EQ(field->text, "კa<b");
  EraseTyped();
  EraseTyped();
  EraseTyped();
  EXPECT_EQ(field->text, "კ") << "whole characters go";
  field->password = true;
  TypeText("b");
  EXPECT_EQ(field->label->text.substr(0, 2), "**");
  SubmitTyped();
  EXPECT_EQ(submitted, "კb");
  EXPECT_FALSE(field->IsFocused());

  player.Tap(field);
  EXPECT_EQ(InputField::Focused(), field);
  player.Tap(Vec2{0, 5});
  EXPECT_FALSE(InputField::Focused()) << "a tap elsewhere ends it";
}

TEST_F(UiTest, DropdownOpensItsListInFront) {
  Ref<Dropdown> dropdown = Picture({0, 5}, {4, 1})->object->Add<Dropdown>();
  dropdown->options = {"red", "green", "blue"};
  dropdown->caption = CreateUi("Caption", dropdown->transform)->object->Add<Label>();
  Ref<RectTransform> list = Picture({0, -2.5f}, {4, 3}, dropdown->transform);
  list->SetActive(false);
  Ref<LayoutGroup> column = list->object->Add<LayoutGroup>();
  column->kind = LayoutKind::Column;
  CreateUi("Text", Picture({0, 0}, {4, 1}, list))->object->Add<Label>();
  dropdown->listTemplate = list->object;
  Ref<Button> behind = Picture({0, 2}, {9, 9})->object->Add<Button>();
  dropdown->transform->SetAsLastSibling();

  player.Tap(dropdown);
  ASSERT_TRUE(dropdown->IsOpen());
  player.Step();
  player.Tap(Vec2{0, 1.5f});
  EXPECT_FALSE(dropdown->IsOpen());
  EXPECT_EQ(dropdown->value, 2);
  EXPECT_EQ(dropdown->caption->text, "blue");

  player.Tap(dropdown);
  player.Tap(Vec2{-4, 0});
  EXPECT_FALSE(dropdown->IsOpen()) << "a tap elsewhere closes it";
  EXPECT_EQ(dropdown->value, 2);
}

// Adds up what is drawn.
class Area : public DrawList {
 public:
  void Triangles(const Texture*, const Vertex* vertices, size_t, const uint16_t* indices, size_t count) override {
    for (size_t i = 0; i < count; i += 3) {
      Vec2 a = vertices[indices[i]].position, b = vertices[indices[i + 1]].position,
           c = vertices[indices[i + 2]].position;
      float size = std::abs(Cross(b - a, c - a)) / 2;
      all += size;
      center += (a + b + c) / 3 * size;
    }
  }
  float all = 0;
  Vec2 center;
};

TEST_F(UiTest, FilledImagesDrawTheirShare) {
  Ref<Image> image = Picture({0, 0}, {4, 2})->Get<Image>();
  using enum FillMethod;
  using enum FillOrigin;
  struct {
    FillMethod method;
    FillOrigin origin;
    bool clockwise;
    float amount, area;
    Vec2 towards;  // on which side of the middle it lies
  } cases[] = {
      {None, Bottom, true, 0.5f, 8, {0, 0}},          {Horizontal, Left, true, 0.25f, 2, {-1, 0}},
      {Horizontal, Right, true, 0.25f, 2, {1, 0}},    {Vertical, Bottom, true, 0.25f, 2, {0, -1}},
      {Vertical, Top, true, 0.25f, 2, {0, 1}},        {Vertical, Top, true, 0, 0, {0, 0}},
      {Radial360, Top, true, 0.25f, 2, {1, 1}},       {Radial360, Top, false, 0.25f, 2, {-1, 1}},
      {Radial360, Bottom, true, 0.5f, 4, {-1, 0}},    {Radial360, Right, true, 0.75f, 6, {-1, -1}},
      {Radial180, Bottom, true, 0.5f, 4, {-1, 0}},    {Radial180, Left, false, 0.5f, 4, {0, -1}},
      {Radial90, BottomLeft, true, 0.5f, 4, {-1, 1}}, {Radial90, TopRight, true, 0.5f, 4, {1, -1}},
  };
  for (auto& test : cases) {
    image->fillMethod = test.method;
    image->fillOrigin = test.origin;
    image->fillClockwise = test.clockwise;
    image->fillAmount = test.amount;
    Area drawn;
    image->Draw(drawn);
    std::string what = std::string(EnumName(test.method)) + " " + std::string(EnumName(test.origin));
    EXPECT_NEAR(drawn.all, test.area, 1e-3f) << what;
    auto side = [](float value) { return std::abs(value) < 1e-3f ? 0.0f : std::copysign(1.0f, value); };
    EXPECT_EQ(side(drawn.center.x), test.towards.x) << what;
    EXPECT_EQ(side(drawn.center.y), test.towards.y) << what;
  }
}

}  // namespace
}  // namespace lumo
