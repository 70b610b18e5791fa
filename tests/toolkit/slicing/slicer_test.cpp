/*
 * Renders a two-coloured element into a slicer, cuts it with rings and reads single screen colours
 * back to see what got drawn. The fixture hands the element over, then each test calls Cut,
 * DrawPieces and FinishDrawing in that order before it looks. The element itself is left inactive,
 * so red or blue on screen comes from the slicer.
 */
#include "toolkit/slicing/slicer.h"

#include <gtest/gtest.h>

#include "engine/player/looking.h"

namespace lumo {

// A square from -2 to 2 about (3, 0), red below and blue above, with a line in green.
class SlicerTest : public testing::Test {
 protected:
  SlicerTest() {
    Ref<SceneObject> eye = SceneObject::Create("Eye");
    eye->tag = "MainCamera";
    eye->Add<Camera>()->background = Color::Black;
    element->SetPosition(Vec2{3, 0});
    element->SetLocalScale(2);
    Paint({0, -0.5f}, Color::Red);
    Paint({0, 0.5f}, Color::Blue);
    element->SetActive(false);
    slicer->size = 0.3f;
    slicer->outlineColor = Color::Green;
    slicer->RenderItemElement(element);
  }
  void Paint(Vec2 at, Color color) {
    auto half = SceneObject::Create("Half", element)->Add<SpriteRenderer>();
    half->transform->SetLocalPosition(at);
    // Eight bytes of 255 make two white RGBA pixels, so the tint below shows as the pure colour.
    half->sprite =
        Sprite::Create(Texture::FromPixels(2, 1, std::vector<uint8_t>(8, 255)), {0, 0, 2, 1}, {0.5f, 0.5f}, 1);
    half->color = color;
  }
  // Corners run from 0 to 2 across the element and one unit spans 2 in the world, so Box(1, 0, 2,
  // 2) covers x from 3 to 5.
  Slicer::Ring Box(float left, float bottom, float right, float top) {
    return Slicer::RingOn(element, {{left, bottom}, {right, bottom}, {right, top}, {left, top}}, {1, 1});
  }
  bool Shows(Vec2 at, Color color) {
    player.Step();
    Color seen = SeenAt(at);
    return std::abs(seen.r - color.r) + std::abs(seen.g - color.g) + std::abs(seen.b - color.b) < 0.2f;
  }

  // Declared first, so the player exists before the objects below are created.
  Player player{WithDrawing()};
  Ref<Transform> element = SceneObject::Create("Element")->transform;
  Ref<Slicer> slicer = SceneObject::Create("Slicer")->Add<Slicer>();
};

TEST_F(SlicerTest, APieceShowsItsPartWithALineAroundIt) {
  slicer->Cut({Box(0, 0, 1, 2)});
  slicer->Cut({Box(1, 0, 2, 2)});
  Ref<SlicePiece> right = slicer->DrawPieces<SlicePiece>().at(1);
  EXPECT_LT(Distance(right->startPosition, {4, 0}), 0.01f);
  slicer->FinishDrawing();
  right->SetPosition(Vec2{-5, 0});
  right->SetActive(true);
  EXPECT_TRUE(Shows({-5, -1}, Color::Red));
  EXPECT_TRUE(Shows({-5, 1}, Color::Blue));
  // The piece is 2 wide, so its left edge is now at -6 and the 0.3 line reaches -6.3, past this
  // point but short of -6.45.
  EXPECT_TRUE(Shows({-6.15f, 1}, Color::Green));
  EXPECT_TRUE(Shows({-6.45f, 1}, Color::Black));
  EXPECT_TRUE(Shows({4, 1}, Color::Black));
}

TEST_F(SlicerTest, AFilledPlaceKeepsItsHoleAndIsOutlined) {
  slicer->Cut({Box(0, 0, 2, 2), Box(0.5f, 0.5f, 1.5f, 1.5f)})->Fill();
  slicer->DrawPieces<SlicePiece>();
  slicer->FinishDrawing();
  slicer->RenderOutline();
  EXPECT_TRUE(Shows({3, 1.5f}, Color::Blue));
  // The hole's top edge is at y 1, so 0.85 falls within the line and 0.2 beyond it.
  EXPECT_TRUE(Shows({3, 0.85f}, Color::Green));
  EXPECT_TRUE(Shows({3, 0.2f}, Color::Black));
  slicer->Release();
  EXPECT_TRUE(Shows({3, 1.5f}, Color::Black));
}

}  // namespace lumo
