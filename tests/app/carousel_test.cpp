#include <gtest/gtest.h>

#include "app/grid_lobby/grid_carousels.h"
#include "app/grid_lobby/grid_lobby_controller.h"
#include "bench/visit.h"
#include "engine/player/player.h"
#include "test_catalogue.h"

namespace lumo {

TEST(Carousel, WhatLeavesTheStripComesBackOnTheOtherSide) {
  Player player;
  ScrollElements::List elements;
  for (float width : {100.0f, 200.0f, 300.0f}) {
    Ref<RectTransform> rect = CreateUi("Page", nullptr);
    rect->SetSize({width, 10});
    elements.push_back(rect->object->Add<ScrollElement>());
  }
  ScrollElements::Measure(elements, 0);
  Ref<ScrollElement> middle = elements[1];
  struct Case {
    float at, tolerance, expected;
  } cases[] = {
      {520, 0, -80},   {500, 0, 500},    {-100, 0, -100}, {-130, 0, 470},  // -100 to 500 is its way
      {495, 10, -105}, {-105, 10, -105}, {-112, 10, 488},
  };
  for (auto& each : cases) {
    middle->SetPosition({each.at, 0, 0});
    ScrollElements::Wrap({middle}, each.tolerance);
    EXPECT_FLOAT_EQ(middle->position().x, each.expected) << "from " << each.at;
  }
}

class CarouselsTest : public testing::Test {
 protected:
  CarouselsTest() {
    player.LoadScene("Stage");
    player.LoadScene("Carousels");
    player.Wait(2);
  }
  template <class Carousel>
  static int InFront(const Ref<Carousel>& carousel) {
    return carousel->FindCloseItem()->transform->SiblingIndex();
  }
  Player player;
};

TEST_F(CarouselsTest, AnElementComesToTheLeftEdgeAfterADrag) {
  Ref<CarouselScrollAdvanced> carousel = FindFirst<CarouselScrollAdvanced>();
  carousel->MoveTo(carousel->Elements()[2]);
  struct Case {
    float drag;
    int inFront;
  } cases[] = {{-2, 3}, {2, 3}, {5, 2}, {-0.9f, 2}, {-12, 3}, {-2, 4}, {-2, 5}, {-2, 0}, {5, 5}};
  for (auto& each : cases) {
    player.Drag(Vec2{0, 5.2f}, Vec2{each.drag, 5.2f});
    player.Wait(1);
    EXPECT_EQ(InFront(carousel), each.inFront) << "after a drag by " << each.drag;
    EXPECT_NEAR(carousel->FindCloseItem()->LeftEdge(), carousel->viewPortRect->WorldRect().x + 0.1f, 0.01f);
  }
}

TEST_F(CarouselsTest, ALongDragTurnsThePageWhateverItsDirection) {
  Ref<GridScrollNew> carousel = FindFirst<GridScrollNew>();
  struct Case {
    float drag;
    int inFront;
  } cases[] = {{-2, 1}, {2, 2}, {0.5f, 2}, {-3, 3}, {-3, 4}, {-3, 5}, {-3, 0}};
  for (auto& each : cases) {
    player.Drag(Vec2{0, -5.2f}, Vec2{each.drag, -5.2f});
    player.Wait(1);
    EXPECT_EQ(InFront(carousel), each.inFront) << "after a drag by " << each.drag;
  }
  player.Drag(Vec2{0, -5.2f}, Vec2{-2, -5.2f});
  carousel->MoveTo(carousel->GetNextElement());
  player.Wait(1);
  EXPECT_EQ(InFront(carousel), 2) << "a move under way takes the new aim";
  player.Press({0, -5.2f}, 0);
  player.MoveTo({-1, -5.2f}, 0);
  Vec3 held = carousel->FindCloseItem()->position();
  player.Drag(Vec2{5, -5.2f}, Vec2{-5, -5.2f}, 0.2f, 1);
  EXPECT_EQ(carousel->FindCloseItem()->position(), held) << "a second finger moves nothing";
}

class GridCarouselTest : public testing::Test {
 protected:
  GridCarouselTest() {
    UseTestCatalogue();
    player.LoadScene("Stage");
    player.LoadScene("GridLobby");
    player.Wait(1);
    lobby = FindFirst<GridLobby>();
  }
  std::string ShownName() const { return FindObject("ModuleName")->Get<Label>()->text; }
  static std::string TitleOf(std::string module) {
    std::ranges::transform(module, module.begin(), ::toupper);
    const std::string text = Texts::Get("TEXT_LOBBY_" + module);  // "Animals - Meet friends big and small"
    return text.substr(0, text.find(" - "));
  }
  // The module whose panel stands in the middle.
  std::string InTheMiddle() const {
    for (auto& panel : lobby->GridItemList())
      if (std::abs(panel->ScrollElement()->position().x) < 0.01f)
        return panel->ModuleIdentifier()->ModuleData()->ModuleName();
    return "none";
  }
  Player player;
  Ref<GridLobby> lobby;
};

TEST_F(GridCarouselTest, AModuleComesToTheMiddleWithItsName) {
  struct Case {
    float drag, seconds;
    const char* module;
  } cases[] = {
      {0, 0.1f, "Colours"}, {-0.8f, 0.3f, "Colours"}, {-1.5f, 0.1f, "Numbers"}, {-2, 2, "Animals"},
      {3, 0.3f, "Numbers"}, {3, 0.3f, "Colours"},     {6, 0.5f, "Helpers"},
  };
  for (auto& each : cases) {
    player.Drag(Vec2{0, 2.5f}, Vec2{each.drag, 2.5f}, each.seconds);
    player.Wait(1.5f);
    EXPECT_EQ(InTheMiddle(), each.module) << "after a drag by " << each.drag;
    EXPECT_EQ(ShownName(), TitleOf(each.module));
  }
}

TEST_F(GridCarouselTest, ASecondFingerOnThePageKeepsTheFirstFromNothing) {
  const Ref<RectTransform> strip = FindFirst<CarouselScroll>()->Content();
  player.Press({3, 2.5f});
  for (int i = 1; i <= 10; ++i) player.MoveTo({3 - 0.3f * static_cast<float>(i), 2.5f});
  const Vec3 held = strip->Position();
  player.Drag(Vec2{-6, 2.5f}, Vec2{-5, 2.5f}, 0.1f, 1);
  player.Wait(0.2f);
  EXPECT_EQ(strip->Position(), held) << "the first one has it";
  player.Release();
  player.Wait(1.5f);
  EXPECT_EQ(InTheMiddle(), "Numbers") << "and turns the page";
}

TEST_F(GridCarouselTest, AThumbThatHasSlidOnThePageAndRestsKeepsNobodyFromTurningIt) {
  player.Press({-9, 2.5f}, 1);
  for (float x : {-8.5f, -8.0f, -7.5f}) player.MoveTo({x, 2.5f}, 1);
  player.Wait(2);
  player.Drag(Vec2{3, 2.5f}, Vec2{0, 2.5f});
  player.Wait(1.5f);
  EXPECT_EQ(InTheMiddle(), "Numbers");
}

TEST_F(GridCarouselTest, ATapOnASmallPictureLeadsToItsModuleAndASwipeOverItTurnsThePage) {
  auto dots = FindObject("Dots")->GetAllInChildren<ModuleDot>();
  auto nameOf = [&](size_t i) { return lobby->GridItemList()[i]->ModuleIdentifier()->ModuleData()->ModuleName(); };
  for (size_t i : {3, 0, 1}) {
    player.Tap(Vec2(dots.at(i)->Position()));
    player.Wait(1);
    EXPECT_EQ(InTheMiddle(), nameOf(i));
    EXPECT_EQ(ShownName(), TitleOf(nameOf(i)));
  }
  const Vec2 there = dots[2]->Position();
  player.Drag(there, there - Vec2{4, 0}, 0.3f);
  player.Wait(1.5f);
  EXPECT_EQ(InTheMiddle(), nameOf(2));
}

TEST_F(GridCarouselTest, AnEmptiedStripMayStillGlide) {
  lobby->SetEnabled(false);  // it counts on its pages
  FindFirst<CenterSnapBehaviour>()->Clear();
  FindFirst<CarouselScroll>()->ScrollRect()->velocity.x = 30;
  player.Wait(0.1f);
  EXPECT_THAT(player.errors, testing::IsEmpty());
}

TEST(GridCarousel, ALoneModuleStaysInTheMiddle) {
  Player player;
  UseTestCatalogue();
  KeepOnlyModule(GamesOfCatalogue().at(0).module);
  player.LoadScene("Stage");
  player.LoadScene("GridLobby");
  for (float drag : {0, -4, 4, -12, 12}) {
    player.Drag(Vec2{0, 2.5f}, Vec2{drag, 2.5f}, 0.3f);
    player.Wait(1.5f);
    EXPECT_NEAR(FindFirst<ScrollElement>()->position().x, 0, 0.01f) << "after a drag by " << drag;
  }
}

TEST_F(GridCarouselTest, TheChosenModuleStaysInView) {
  auto& panels = lobby->GridItemList();
  for (size_t i : {5, 2, 0, 3}) {
    Ref<GridLobbyController> controller = FindFirst<GridLobbyController>();
    controller->Deactivate();
    controller->SetSelectedModule(panels[i]->ModuleIdentifier());
    controller->Activate();
    player.Wait(1.5f);
    App::SetPaused(true);
    App::SetPaused(false);
    player.Wait(1.5f);
    EXPECT_EQ(InTheMiddle(), panels[i]->ModuleIdentifier()->ModuleData()->ModuleName());
    // The view is full on both sides.
    float left = 0, right = 0;
    for (auto& panel : panels) {
      left = std::min(left, panel->ScrollElement()->LeftEdge());
      right = std::max(right, panel->ScrollElement()->RightEdge());
    }
    EXPECT_LE(left, lobby->Carousel()->viewRect().x);
    EXPECT_GE(right, lobby->Carousel()->viewRect().Max().x);
  }
  EXPECT_TRUE(player.errors.empty()) << player.errors[0];
}

TEST_F(GridCarouselTest, TheDescriptionIsSplitAtTheDash) {
  Ref<GridElementDescriptionBehaviour> description = FindFirst<GridElementDescriptionBehaviour>();
  Ref<Label> name = FindObject("ModuleName")->Get<Label>(), text = FindObject("ModuleText")->Get<Label>();
  struct Case {
    const char *term, *name, *text;
  } cases[] = {
      {"TEXT_LOBBY_KITCHEN", "Kitchen", "Hungry animals are waiting"},
      {"TEXT_PLAY", "Play", ""},
      {"no such text", "\"## UNSET ##\"", "\"********** UNSET **********\""},
  };
  for (auto& each : cases) {
    description->UpdateTextHeader(each.term);
    EXPECT_EQ(name->text, each.name);
    EXPECT_EQ(text->text, each.text);
    EXPECT_EQ(text->object->IsActive(), *each.text != 0);
  }
}

TEST_F(GridCarouselTest, TheDescriptionBeginsWhereItsLanguageDoes) {
  Ref<Transform> picture = FindObject("ModulePicture")->transform, name = FindObject("ModuleName")->transform;
  for (const char* language : {"ar", "en", "ar"}) {
    Texts::SetLanguage(language);
    FindFirst<GridElementDescriptionBehaviour>()->UpdateTextHeader("TEXT_LOBBY_KITCHEN");
    bool isRight = picture->Position().x > name->Position().x;
    EXPECT_EQ(isRight, Texts::IsRightToLeft(language)) << language;
    EXPECT_EQ(name->Get<Label>()->align, isRight ? TextAlign::Right : TextAlign::Left);
  }
}

TEST(GridPanel, TilesComeInOrderAndTellOnce) {
  Player player;
  player.LoadScene("Stage");
  auto tile = [](const char* name, bool isComingSoon) {
    auto game = std::make_unique<ModuleViewGameData>();
    game->name = name;
    Assets::Add(std::move(game));
    Ref<ModuleViewGameData> added = Assets::Find<ModuleViewGameData>(name);
    auto record = std::make_unique<ModuleGameData>();
    record->name = std::string(name) + "Record";
    record->SetIsComingSoon(isComingSoon);
    Ref<ModuleGameData> recordRef = record.get();
    Assets::Add(std::move(record));
    added->SetModuleGameData(recordRef);
    return added;
  };
  auto module = std::make_unique<ModuleViewData>();
  module->name = "PetsView";
  Ref<ModuleViewData> view = module.get();
  Assets::Add(std::move(module));
  view->ModuleViewGameDataList() = {tile("FeedDog", true), tile("WashCat", false), tile("Train", false),
                                    tile("WalkDog", false)};

  Ref<ModuleGridPanelBase> panel = Copy(FindTemplate("TestPanelOf4"))->Get<ModuleGridPanelBase>();
  panel->SetModuleIdentifier(view);
  panel->UpdateGridElements(false);
  panel->UpdateGridElements(false);
  auto names = [&] {
    std::string all;
    for (auto& icon : panel->Icons()) all += icon->ModuleGameViewData()->Name() + " ";
    return all;
  };
  EXPECT_EQ(names(), "WashCat Train WalkDog FeedDog ") << "what is still to come stands last";

  int starts = 0;
  std::shared_ptr<IModuleStartData> told;
  panel->StartModuleGameEvent.Add(
      [&](std::shared_ptr<IModuleViewStartData>, std::shared_ptr<IModuleStartData> start) { ++starts, told = start; });
  panel->Icons()[2]->Trigger_ButtonClick_LoadGame();
  EXPECT_EQ(starts, 1);
  EXPECT_EQ(told->ModuleGame(), panel->Icons()[2]->ModuleGameViewData()->ModuleGameData());
  EXPECT_EQ(told->ClickPosition(), panel->Icons()[2]->Position());

  panel->DoAnimation();
  player.Wait(0.1f);
  panel->ResetElements();
  player.Wait(0.5f);
  EXPECT_EQ(panel->Icons()[0]->transform->LocalScale().x, 0);

  Ref<PetsGridSortBehaviour> sort = panel->object->Add<PetsGridSortBehaviour>();
  std::string order;
  for (auto& game : sort->SortElements(view->ModuleViewGameDataList())) order += game->Name() + " ";
  EXPECT_EQ(order, "WashCat FeedDog WalkDog ");
}

TEST(GridLobbyScale, FollowsHeightOnTabletsAndWidthOnLongPhones) {
  for (auto [aspect, match] : {std::pair{2.0f, 0.475f}, {1.0f, 1.0f}, {2.3f, 0.4f}})
    EXPECT_FLOAT_EQ(GridLobby::HeightMatch(aspect), match);
}

}  // namespace lumo
