#include "bench/visit.h"
#include "painter.h"

namespace lumo::Colouring {
namespace {

// A wavy line down the sheet, which must show.
void Scribble(Child& child, float x, const std::string& tool) {
  const bool draws = App::Options().draws;
  const Pixels before = draws ? Look(child) : Pixels();
  child.Trace({OnSheet(x, 0.8f), OnSheet(x + 0.03f, 0.6f), OnSheet(x - 0.02f, 0.4f), OnSheet(x + 0.02f, 0.2f)}, 40);
  if (System()->gamePlayMode == GamePlayMode::SPLASH_PAINTING) child.Idle(0.6f);
  EXPECT_TRUE(draws ? Differences(before, Look(child)) > 0 : System()->hasBeenDrawn) << tool;
}

void TryEveryTool(Child& child) {
  const std::vector<Ref<ItemBrush>> tools = FindFirst<PanelBrush>()->arrayBrushes;
  for (size_t i = 0; i < tools.size(); ++i) {
    child.Tap(tools[i]);
    bool skipsWhite = false;  // neither white shows, nor the colour that the bucket has just poured
    for (size_t place = 0; place <= i % 6; ++place)
      skipsWhite |= CircleInView(place)->Image_Content->color == Color::White;
    child.Tap(CircleInView(i % 6 + skipsWhite));
    Scribble(child, 0.08f + 0.84f * static_cast<float>(i) / static_cast<float>(tools.size() - 1), tools[i]->Name());
    if (i % 3 == 0) child.Show();
  }
}

// The large regions first, until the page comes alive. Then it is on its card.
void FinishThePage(Child& child) {
  const Ref<ItemMultiLayer> page = FindFirst<ItemMultiLayer>();
  FindFirst<ColoringController>()->Trigger_ButtonClick_Clear();
  child.Tap(FindObject("Bucket"));
  std::map<const Layer*, Vec2> places;
  for (float y = 0.03f; y < 1; y += 0.08f)
    for (float x = 0.03f; x < 1; x += 0.05f) places.emplace(page->OverlapPoint(OnSheet(x, y)), OnSheet(x, y));
  size_t color = 0;
  for (const Layer& layer : page->arrayLayers) {
    if (!places.contains(&layer) || System()->IsFinished()) continue;
    if (color < 6) child.Tap(CircleInView(std::array{5, 4, 2, 0, 3, 6}.at(color++)));
    child.Tap(places.at(&layer));
  }
  EXPECT_TRUE(System()->IsFinished());
  child.Idle(3.7f);
  child.Show();
  const Ref<DataColoringCategory> theme = FindFirst<ColoringController>()->Category();
  const std::string artboard = FindFirst<ItemArtboard>()->Name(), name = theme->SpokenNameOf(artboard);
  EXPECT_TRUE(name.empty() || child.Heard(name)) << name;
  LeavePicture(child);
  child.Show();
  const auto index =
      static_cast<size_t>(std::ranges::find(theme->arrayArtboards, artboard) - theme->arrayArtboards.begin());
  EXPECT_TRUE(FindObject("OwnPicture")) << "on its card";
  OpenPage(child, index);
  EXPECT_FALSE(System()->IsFinished()) << "it is blank again";
  TakeWayOut(child);
}

void TryEveryLight(Child& child) {
  for (size_t i = 0; i < 7; ++i) {
    child.Tap(CircleInView(i));
    Scribble(child, 0.1f + 0.13f * static_cast<float>(i), "light " + std::to_string(i));
    child.Show();
  }
}

void Paint(Child& child) {
  child.Idle(1);
  if (FindFirst<ColoringElementsLobby>()) {
    child.Show();
    OpenPage(child, 0);
  }
  child.Tap(OnSheet(0.02f, 0.02f));  // sends the hint hand away
  FindFirst<ColoringController>()->Trigger_ButtonClick_Clear();
  if (FindFirst<PanelBrush>()) {
    TryEveryTool(child);
  } else if (FindFirst<PanelBrushGlow>()) {
    TryEveryLight(child);
  } else {
    for (float x : {0.2f, 0.5f, 0.8f}) Scribble(child, x, "finger"), child.Show();
  }
  child.Show();
  if (FindFirst<ItemMultiLayer>()) FinishThePage(child);
}

std::vector<Ref<SceneObject>> ButtonsForParents() { return {FindObject("ShareButton"), FindObject("GalleryButton")}; }

}  // namespace

HOW_TO_PLAY(ColoringGameController, {.play = Paint, .waysOut = ButtonsForParents})

// One game of each mode is judged by its pixels; the others differ in their pages alone.
HOW_TO_PLAY_GAME("ColouringToy", {.needsDrawing = true})
HOW_TO_PLAY_GAME("ColouringFarm", {.needsDrawing = true})
HOW_TO_PLAY_GAME("ColouringSheet", {.needsDrawing = true})
HOW_TO_PLAY_GAME("ColouringGlow", {.needsDrawing = true})
HOW_TO_PLAY_GAME("ColouringSplash", {.needsDrawing = true})
HOW_TO_PLAY_GAME("ColouringFun", {.needsDrawing = true})

}  // namespace lumo::Colouring
