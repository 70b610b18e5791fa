#include <gtest/gtest.h>

#include "engine/player/looking.h"
#include "minigames/rocket/builder/rocket_builder.h"
#include "minigames/rocket/builder/screen_space_quad.h"
#include "minigames/rocket/gems/gem_hunt.h"
#include "play/child.h"

namespace lumo::RocketAdventure {

static std::optional<ChildHelper::Hint> ShownHint() {
  return MiniGameBase::childHelper ? MiniGameBase::childHelper->ShownHint() : std::nullopt;
}

static bool IsReady(const Ref<ItemDrag>& item) { return item && item->state == ItemDrag::kReady; }

// The hand shows the start button only once.
static void LoadAndStart(Child& child) {
  auto button = FindFirst<ItemStartButton_RocketAdventurePart2>();
  if (button && button->IsWaiting()) return child.Tap(button);
  if (auto hint = ShownHint()) child.Drag(Vec2(hint->from), Vec2(hint->to));
}
HOW_TO_PLAY(Minigame_RocketAdventurePart2, {.move = LoadAndStart})
HOW_TO_PLAY(Minigame_RocketAdventurePart1, {.patience = 900})  // a hint for each of some forty moves

class RocketBuilderTest : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("RocketBuilder"));
    child.Idle(6);
    puzzle = FindFirst<Puzzle_ShapePiecesNew>();
    ASSERT_GE(puzzle->LoosePieces().size(), 5u);
  }
  void TearDown() override { EXPECT_EQ(child.errors, std::vector<std::string>{}); }
  void Build() {
    for (auto& piece : puzzle->LoosePieces()) child.Drag(piece, piece->place);
  }

  Child child;
  Ref<Puzzle_ShapePiecesNew> puzzle;
};

TEST_F(RocketBuilderTest, ATapAsksForTheWayButACancelledTouchDoesNot) {
  Ref<SliceItemDrag> piece = puzzle->LoosePieces().at(2);
  child.Press(piece->Position());
  child.Step(2);
  ASSERT_EQ(piece->state, ItemDrag::kDragged);
  child.UseFinger(0, TouchPhase::Cancelled);
  child.Wait(1);
  EXPECT_TRUE(IsReady(piece));
  EXPECT_FALSE(ShownHint());
  child.Tap(piece);
  ASSERT_TRUE(ShownHint());
  EXPECT_EQ(ShownHint()->to, piece->place->Position());
}

TEST(RocketBuilder, APieceIsDrawnWhenItPopsUpOnASlowPhoneToo) {
  Child child{WithDrawing()};
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("RocketBuilder"));
  auto puzzle = FindFirst<Puzzle_ShapePiecesNew>();
  ASSERT_TRUE(child.IdleUntil([&] { return !puzzle->LoosePieces().empty(); }));
  child.Idle(0.3f);
  auto piece = puzzle->LoosePieces().front();
  const Color withPiece = SeenAt(piece->Position());
  piece->Get<MeshRenderer>()->SetEnabled(false);
  child.Step();
  EXPECT_NE(SeenAt(piece->Position()), withPiece);
}

TEST(RocketBuilder, ARocketIsBuiltWithoutEffectsToo) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("RocketBuilder"));
  for (auto& effect : FindAll<ItemParticleSystem>(true))
    if (effect->Name() == "Filled" || effect->Name() == "Trail") Destroy(Ref<SceneObject>(effect->object));
  child.Idle(6);
  for (auto& piece : FindFirst<Puzzle_ShapePiecesNew>()->LoosePieces()) child.Drag(piece, piece->place);
  child.Idle(1);
  EXPECT_TRUE(FindFirst<ItemRocket_RocketAdventurePart1>());
  EXPECT_EQ(child.errors, std::vector<std::string>{});
}

TEST_F(RocketBuilderTest, EachPieceLiesOnAShelfThatLeavesWithTheLast) {
  auto shelves = FindObject("Shelves")->transform;
  for (auto& piece : puzzle->LoosePieces()) {
    Rect shape = piece->colliderProduct->WorldBounds();
    EXPECT_TRUE(std::ranges::any_of(
        shelves->Children(),
        [&](auto& shelf) {
          Rect bounds = shelf->object->IsActive() ? shelf->template Get<SpriteRenderer>()->WorldBounds() : Rect{};
          return std::abs(bounds.Max().y - shape.y) < 0.4f && bounds.x < shape.x && shape.Max().x < bounds.Max().x;
        }))
        << piece->Position().x << " " << piece->Position().y;
  }
  Build();
  child.Wait(1);
  for (auto& shelf : shelves->Children()) EXPECT_FALSE(shelf->object->IsActive());
}

TEST_F(RocketBuilderTest, APieceOnAnotherPlaceIsRefused) {
  std::vector<Ref<SliceItemDrag>> pieces = puzzle->LoosePieces();
  std::ranges::sort(pieces, {}, [](auto& piece) { return piece->startPosition.y; });
  child.Drag(pieces.back(), pieces.front()->place);
  child.Wait(1);
  EXPECT_TRUE(child.Heard("fx_wrong7"));
  EXPECT_EQ(puzzle->LoosePieces().size(), pieces.size());
  EXPECT_LT(Distance(pieces.back()->Position(), pieces.back()->DefaultPosition()), 0.01f);
}

TEST_F(RocketBuilderTest, WithNoLoosePieceThereIsNoHintAndTheWaitBeginsAgain) {
  Build();
  MiniGameBase::childHelper->Trigger_Help();
  EXPECT_FALSE(ShownHint());
  EXPECT_GT(MiniGameBase::childHelper->timeWaitValue, 0);
}

TEST_F(RocketBuilderTest, TheTutorialBlinksAWaitingPieceUntilOneIsHeld) {
  Ref<SliceItemDrag> piece = puzzle->LoosePieces().front();
  Ref<MeshRenderer> picture = piece->Get<MeshRenderer>();
  puzzle->StartTuitorial();
  child.Wait(9.9f);
  EXPECT_EQ(picture->color, Color::White);
  child.Wait(0.37f);
  EXPECT_NE(picture->color, Color::White);
  child.Press(piece->Position());
  child.Wait(0.15f);
  for (int step = 0; step < 5; ++step, child.Wait(0.07f)) EXPECT_EQ(picture->color, Color::White);
}

TEST_F(RocketBuilderTest, AScreenSpaceQuadCoversTheView) {
  Rect covered = ScreenSpaceQuad::CreateQuad("Veil", puzzle->transform, nullptr)->WorldBounds();
  EXPECT_LT(Distance(covered.Min(), Camera::Main()->View().Min()), 0.01f);
  EXPECT_LT(Distance(covered.Max(), Camera::Main()->View().Max()), 0.01f);
}

TEST_F(RocketBuilderTest, StarsPressedTogetherAreCountedOneByOne) {
  Build();
  auto starter = FindFirst<RocketStarter_RocketAdventurePart1>();
  ASSERT_TRUE(child.IdleUntil([&] { return !FindAll<ItemBear_RocketadventurePart1>().empty(); }));
  child.Idle(2);
  auto rocket = FindFirst<ItemRocket_RocketAdventurePart1>();
  for (auto& bear : FindAll<ItemBear_RocketadventurePart1>())
    if (bear->objectID == rocket->placeID) child.Drag(bear, rocket);
  ASSERT_TRUE(child.IdleUntil([&] { return static_cast<bool>(starter->NextButton()); }));
  child.Step();
  child.sounds.clear();
  int finger = 0;
  for (auto& star : FindAll<ItemStarButton_RocketAdventurePart1>())
    child.UseFinger(finger++, TouchPhase::Began, Camera::Main()->WorldToScreen(star->Position()));
  child.Wait(0.5f);
  for (const char* number : {"fx_tx_1", "fx_tx_2", "fx_tx_3"}) EXPECT_TRUE(child.Heard(number)) << number;
}

// Wherever a bear comes from, there is one seat; and a thing that is no bear stays outside.
TEST_F(RocketBuilderTest, BearsFromBothSidesSitInTheSamePlace) {
  Build();
  child.Idle(4);
  auto rocket = FindFirst<ItemRocket_RocketAdventurePart1>();
  auto bears = FindAll<ItemBear_RocketadventurePart1>();
  const Ref<ItemDrag> stranger = SceneObject::Create("Stranger")->Add<ItemDrag>();
  stranger->SetState(ItemDrag::kReleased);
  rocket->Take(stranger);
  EXPECT_FALSE(rocket->PickedBear());
  EXPECT_EQ(stranger->state, ItemDrag::kHidden);
  FindObject("Seat")->transform->SetPosition(rocket->Position() + Vec3{0.5f, 3});
  std::vector<float> seats;
  for (float side : {-3.0f, 3.0f}) {
    bears.back()->SetPosition(rocket->Position() + Vec3{side, 0});
    rocket->Take(bears.back());
    child.Wait(2.1f);
    seats.push_back(bears.back()->Position().x);
  }
  EXPECT_NEAR(seats[0], seats[1], 0.01f);
}

TEST_F(RocketBuilderTest, OnlyTheBearThatIsCalledGetsIn) {
  Build();
  child.Idle(4);
  auto rocket = FindFirst<ItemRocket_RocketAdventurePart1>();
  auto bears = FindAll<ItemBear_RocketadventurePart1>();
  ASSERT_EQ(bears.size(), 4u);
  std::ranges::sort(bears, {}, [&](auto& bear) { return child.Heard("fx_tx_rocket_" + bear->objectID + "_bear"); });
  for (auto& bear : bears) {
    EXPECT_FALSE(rocket->PickedBear());
    child.Drag(Vec2(bear->Position()), rocket->HelpPoint());
    child.Idle(1);
  }
  EXPECT_EQ(rocket->PickedBear(), bears.back());
}

// Whatever pattern is drawn, a finger can take each piece and none hides another.
TEST(RocketPatterns, EveryShapeWaitsLargeEnoughAndApart) {
  Player player;
  for (const char* name : {"RocketCuts", "RocketCutsOfSix"}) {
    for (const Pattern& pattern : Assets::Find<ElementData>(name)->arrayPatterns) {
      for (const Shape& shape : pattern.arrayShapes) {
        Vec2 size = BoundsOf({shape.arrayPoints.begin(), shape.arrayPoints.end()}).Size() * shape.defaultSize;
        EXPECT_GE(std::min(size.x, size.y), 1.9f) << name;
        EXPECT_LE(size.y, 3.5f) << name;
      }
    }
  }
}

TEST(GemHunt, TheCloudShowsTheGemThatFitsAndTheHoodComesOnce) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("GemHunt"));
  child.Idle(1);
  MiniGameBase::childHelper->Trigger_Help();
  EXPECT_FALSE(ShownHint());
  for (int round = 0; round < 5; ++round) {
    ASSERT_TRUE(child.IdleUntil([] { return bool(FindObject("Wished gem")); }));
    for (auto& gem : FindAll<ItemGem_RocketAdventurePart2>())
      if (IsReady(gem) && gem->Visual() == FindObject("Wished gem")->Get<SpriteRenderer>()->sprite)
        child.Drag(Vec2(gem->Position()), FindFirst<ItemGemCart_RocketAdventurePart2>()->HelpPoint());
    child.Idle(0.2f);  // it shrinks
    ASSERT_FALSE(FindObject("Wished gem"));
  }
  Ref<ItemDrag> cart = FindFirst<CartAsDragable_RocketAdventurePart2>();
  Ref<ItemDrag> bear = FindFirst<ItemCharacter_RocketAdventurePart2>();
  ASSERT_TRUE(child.IdleUntil([&] { return IsReady(cart); }));
  for (auto& cargo : {cart, bear})  // the second is let go while the first is still in the air
    child.Drag(cargo->HelpPoint(), FindFirst<ItemRocker_RocketAdventurePart2>()->HelpPoint(), 0.2f);
  child.Idle(5);
  EXPECT_EQ(std::ranges::count(child.sounds, "fx_piu1"), 1);
  EXPECT_FALSE(child.Heard("fx_tx_rocket")) << "a bear is none";

  child.sounds.clear();
  Ref<ItemRocker_RocketAdventurePart2> rocket = FindFirst<ItemRocker_RocketAdventurePart2>();
  child.Drag(rocket->hood->HelpPoint(), rocket->HelpPoint());
  ASSERT_TRUE(child.IdleUntil([] { return bool(FindFirst<ItemStartButton_RocketAdventurePart2>()); }));
  child.Idle(3);
  for (auto& sound : child.sounds)
    EXPECT_TRUE(!sound.starts_with("fx_tx_") || sound.starts_with("fx_tx_bear_letsgo")) << sound;
  EXPECT_EQ(child.errors, std::vector<std::string>{});
}

TEST(GemHunt, AGemRefusedJustBeforeTheRightOneDoesNotStayRed) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("GemHunt"));
  ASSERT_TRUE(child.IdleUntil([] { return bool(FindObject("Wished gem")); }));
  Ref<ItemGem_RocketAdventurePart2> right, wrong;
  for (auto& gem : FindAll<ItemGem_RocketAdventurePart2>())
    if (IsReady(gem)) (gem->Visual() == FindObject("Wished gem")->Get<SpriteRenderer>()->sprite ? right : wrong) = gem;
  ASSERT_TRUE(right && wrong);
  auto isRed = [&] {
    return std::ranges::any_of(FindAll<SpriteRenderer>(true), [&](auto& picture) {
      return picture->transform->IsChildOf(wrong->transform) && picture->color == Color::Red;
    });
  };
  Vec2 cart = FindFirst<ItemGemCart_RocketAdventurePart2>()->HelpPoint();
  child.Drag(Vec2(wrong->Position()), cart);
  ASSERT_TRUE(isRed());
  child.Drag(Vec2(right->Position()), cart, 0.05f);
  child.Idle(0.2f);  // it shrinks
  ASSERT_FALSE(FindObject("Wished gem"));
  ASSERT_TRUE(child.IdleUntil([] { return bool(FindObject("Wished gem")); }));
  EXPECT_FALSE(isRed());
}

TEST(GemHunt, WhoPressesStartAtOnceHearsTheCountdownAlone) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("GemHunt"));
  auto button = [] { return FindFirst<ItemStartButton_RocketAdventurePart2>(); };
  for (int moves = 0; moves < 4000 && !button(); ++moves) child.MoveHelpfully();
  ASSERT_TRUE(button());
  ASSERT_TRUE(button()->IsWaiting());
  child.sounds.clear();
  child.Wait(0.5f);
  child.Tap(Vec2(button()->Position()));
  child.Wait(4);
  std::vector<std::string> lines;
  for (auto& sound : child.sounds)
    if (sound.starts_with("fx_tx_")) lines.push_back(sound);
  EXPECT_EQ(lines, (std::vector<std::string>{"fx_tx_3", "fx_tx_2", "fx_tx_1", "fx_tx_talk_go"}));
}

TEST(GemHunt, TheRocketFliesBehindTheEarth) {
  Child child(WithDrawing());
  child.drawsEveryFrame = false;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("GemHunt"));
  for (int moves = 0; moves < 4000 && !FindObject("Earth mask"); ++moves) child.MoveHelpfully();
  FindObject("Fireworks")->SetActive(false);
  const Vec2 earth(FindObject("Earth")->transform->Position());
  ASSERT_TRUE(child.IdleUntil([&] { return Distance(Vec2(FindObject("Hull")->transform->Position()), earth) < 0.4f; }));
  child.drawsEveryFrame = true;
  child.Step();
  EXPECT_LT(SeenAt(earth).r, 0.5f) << "blue or green, and nothing of white and red";
}

}  // namespace lumo::RocketAdventure
