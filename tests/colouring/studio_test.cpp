#include "colouring/lobbies/studio.h"

#include "bench/visit.h"
#include "painter.h"

namespace lumo::Colouring {
namespace {

void Enter(Child& child, const std::string& scene) {
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene(scene));
  child.Idle(4);
}

TEST(ColouringStudio, TheCarouselsTurnSpringBackAndLeadToAPage) {
  Child child;
  Enter(child, "ColouringStudio");
  auto dragBy = [&](float way) {
    child.Drag({0, -2}, {way, -2});
    child.Idle(1.2f);
    return FindFirst<Carousel>()->currentIndex;
  };
  EXPECT_EQ(dragBy(3.9f), 0);
  EXPECT_EQ(dragBy(9), 9);
  child.Tap(Vec2{7.6f, -2});
  child.Idle(1);
  ASSERT_TRUE(FindFirst<PanelThumbs>());
  EXPECT_EQ(dragBy(-3), 0);
  EXPECT_EQ(dragBy(-5), 1);
  const Ref<PanelThumbs> pages = FindFirst<PanelThumbs>();
  for (const auto& [category, index] : {std::pair(Category::FLOWERS, 8), {Category::VEHICLES, 1}}) {
    pages->MoveLeftWithCategory(category);
    child.Idle(0.3f);
    EXPECT_NE(pages->currentIndex, index) << "it slides there";
    child.Idle(0.9f);
    EXPECT_EQ(pages->currentIndex, index);
  }
  Tap(child, "Next");
  child.Idle(1);
  child.Tap(Vec2{-6, 2.5f});
  EXPECT_GT(FindObject("Stars")->Get<ParticleSystem>()->Count(), 0) << "where it was tapped";
  child.Idle(1);
  EXPECT_EQ(FindFirst<ItemArtboard>()->Name(), "colouring_cake");
  for (int exit = 0; exit < 2; ++exit) TakeWayOut(child), child.Idle(1.5f);
  Tap(child, "Sheet 2");
  EXPECT_EQ(System()->gamePlayMode, GamePlayMode::GLOW_PAINTING);
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

TEST(ColouringStudio, ASecondFingerTurnsNoCarousel) {
  Child child;
  Enter(child, "ColouringStudio");
  auto dragBoth = [&](float way) {
    for (int finger : {0, 1}) child.Press({6.0f * static_cast<float>(finger) - 3, -2}, finger);
    for (float x = 0; x <= way; x += 0.5f)
      for (int finger : {0, 1}) child.MoveTo({6.0f * static_cast<float>(finger) - 3 + x, -2}, finger);
    for (int finger : {0, 1}) child.Release(finger);
    child.Idle(1.2f);
    return FindFirst<Carousel>()->currentIndex;
  };
  EXPECT_EQ(dragBoth(1.5f), 0) << "they lie further apart than a page is dragged";
  EXPECT_EQ(dragBoth(5), 9);
}

TEST(ColouringStudio, TheBigThumbBouncesAndOpensItsCategoryOnlyWithinItsCircle) {
  Child child;
  Enter(child, "ColouringStudio");
  const Ref<ItemBigThumb> thumb = FindFirst<ItemBigThumb>();
  child.Tap(Vec2(thumb->Position()) + Vec2{1.8f, 1.8f});
  EXPECT_FALSE(FindFirst<PanelThumbs>());
  child.Tap(thumb);
  child.Idle(1);
  ASSERT_TRUE(FindFirst<PanelThumbs>());
  EXPECT_FALSE(FindFirst<ItemArtboard>()) << "the same touch opens no page";
  const auto dots = FindFirst<PanelPager>()->GetAllInChildren<ItemPage>();
  for (size_t i = 0; i < dots.size(); ++i) EXPECT_EQ(dots[i]->Get<Image>()->sprite->name == "icon_star", i == 7) << i;
  FindFirst<LobbyMain>()->Show();
  EXPECT_TRUE(child.WaitUntil([&] { return thumb->transform->LocalScale().x > 1.1f; }, 0.2f));
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

TEST(ColouringStudio, ThePickerChangesTheToolsAndIsLeftByHolding) {
  Child child;
  Enter(child, "ColouringPicker");
  auto countTools = [&] {
    Tap(child, "Sea");
    OpenPage(child, 0);
    const size_t count = FindAll<ItemBrush>().size();
    for (int exit = 0; exit < 2; ++exit) TakeWayOut(child), child.Idle(0.5f);
    return count;
  };
  EXPECT_EQ(countTools(), 5u);
  Tap(child, "Level");
  EXPECT_EQ(FindObject("Level")->transform->Find("Ring")->Get<Image>()->color, Color::White);
  EXPECT_EQ(countTools(), 11u);
  child.Drag({0, 6.5f}, {3.9f, 6.5f});
  child.Drag({0, 6.5f}, {4.2f, 6.5f});
  EXPECT_EQ(countTools(), 5u);

  int exits = 0;
  ColoringCategoryLobby::GameExitEvent.Add(FindFirst<ColoringCategoryLobby>().Get(), [&] { ++exits; });
  for (auto [seconds, expected] : {std::pair{2.9f, 0}, {3.2f, 1}}) {
    child.Press(FindObject("Leave")->transform->Position());
    child.Wait(seconds);
    child.Release();
    EXPECT_EQ(exits, expected);
  }
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

TEST(ColouringStudio, OnATabletEveryToolHasRoomForAFingerAndNoneLiesOnTheSheet) {
  AppOptions tablet = Player::Quiet();
  tablet.width = 1024, tablet.height = 768;
  Child child{tablet};
  Enter(child, "ColouringPicker");
  for (const char* button : {"Level", "Sea"}) Tap(child, button);
  OpenPage(child, 0);
  ASSERT_EQ(FindAll<ItemBrush>().size(), 11u);
  for (const auto& tool : FindAll<ItemBrush>()) {
    const Rect place = RectOf(*tool)->WorldRect();
    EXPECT_GE(std::min(place.width, place.height), 2) << tool->Name();
    EXPECT_LE(place.Max().y, Sheet().Min().y) << tool->Name();
  }
}

}  // namespace
}  // namespace lumo::Colouring
