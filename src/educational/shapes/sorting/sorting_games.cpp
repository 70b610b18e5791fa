#include "educational/shapes/sorting/sorting_games.h"

namespace lumo::Educational::Shapes::Sorting {

REGISTER_TYPE(Game_Colors)
REGISTER_TYPE(Game_DragButtons)

void SortingGame::CloseAndEmptyContainers() {
  OnRoundStartSequenceStarted();
  RestoreLayout();
  for (auto& container : _dragTargetItemsBasesList) container->ResetTheCurrentPlacementIndex();
}

void SortingGame::DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> dragItem) {
  ShapeDragGame::DragItemPlacedOnCorrectLocation(dragItem);
  dragItem->SortingBehaviour->SetRestingSort();  // behind the container's front
}

// ---- by colour

static constexpr float kPopTime = 0.15f;

Routine Game_Colors::RoundStartSequence() {
  constexpr size_t kPoppedInTurn = 4;
  CloseAndEmptyContainers();
  SetPaintColorData();
  SetDataDraggables();
  _dragItemsPanel->SetData(_draggableItemBasesList);
  _dragItemsPanel->ReturnAllItemsToInitialLocations();
  RefreshDraggables();
  co_await Seconds(_tweaker.RFDelay);
  for (auto& splash : _paintShapeSRs) co_await Pop(splash, 1);
  for (size_t i = 0; i < _draggableItemBasesList.size(); ++i) {
    if (i < kPoppedInTurn) {
      co_await Pop(_draggableItemBasesList[i], 1);
    } else {
      Tween::Scale(_draggableItemBasesList[i], 1, kPopTime);
    }
  }
  co_await ShapeDragGame::RoundStartSequence();
}

void Game_Colors::SetPaintColorData() {
  std::vector<SpritesData>& colors = Colors();
  Utils::Shuffle(colors);
  for (size_t i = 0; i < colors.size(); ++i) {
    _dragTargetItemsBasesList.at(i)->SetData(colors[i].SpriteID, colors[i]);
    _paintShapeSRs.at(i)->color = colors[i].MainColor;
  }
}

// After the first piece come runs of three different colours and of five different shapes.
void Game_Colors::SetDataDraggables() {
  std::vector<SpritesData> colors = Colors();
  std::vector<ShapeAndOutline_Colors> shapes = _shapeSprites;
  for (size_t i = 0; i < _draggableItemBasesList.size(); ++i) {
    SpritesData color = Utils::GetRandomElementAndRemove(colors);
    ShapeAndOutline_Colors shape = Utils::GetRandomElementAndRemove(shapes);
    _draggableItemBasesList[i]->SetData(color, color.SpriteID, shape.Shape, shape.Outline);
    if (i % 3 == 0) colors = Colors();
    if (i % 5 == 0) shapes = _shapeSprites;
  }
}

// Each piece paints its colour's band further, and the last one to its end.
void Game_Colors::PaintRainbow(const std::string& color) {
  constexpr float kStroke = 0.8f;
  float all = 0, painted = 0;
  for (auto& piece : _draggableItemBasesList) {
    if (piece->ItemID != color) continue;
    ++all;
    if (piece->IsOnCorrectLocation) ++painted;
  }
  Ref<LineRenderer> band = _rainbow->Find(color)->Get<LineRenderer>();
  auto paintTo = [band](float share) {
    constexpr int kSteps = 60;
    band->points.clear();
    for (int i = 0; i <= kSteps; ++i) {
      float angle = kPi * (1 - share * static_cast<float>(i) / kSteps);
      band->points.push_back({std::cos(angle), std::sin(angle)});
    }
  };
  Tween::Value((painted - 1) / all, painted / all, kStroke, paintTo).SetTarget(band);
}

// It plops into the paint.
void Game_Colors::DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> dragItem) {
  constexpr float kFlight = 0.3f;
  SortingGame::DragItemPlacedOnCorrectLocation(dragItem);
  CallLater(kFlight,
            {this, [this, dragItem] {
               _drops->colors = {std::ranges::find(Colors(), dragItem->ItemID, &SpritesData::SpriteID)->MainColor};
               _drops->SetPosition(dragItem->Position());
               _drops->Play();
               Sounds::Play("fx_splash");
               PaintRainbow(dragItem->ItemID);
             }});
}

Routine Game_Colors::RoundFinishSequence() {
  OnRoundFinishedSequenceStarted();
  co_await Seconds(_tweaker.RFDelay);
  Sounds::Play(Sounds::Praise());
  for (auto& splash : _paintShapeSRs) co_await Pop(splash, 0);
  for (auto& piece : _draggableItemBasesList) co_await Pop(piece, 0);
  if (_roundsPlayed + 1 == _roundsToPlay)  // nothing stands before the rainbow at the party
    for (auto& pot : _dragTargetItemsBasesList) co_await Pop(pot, 0);
  co_await Seconds(_tweaker.RFDelay);
  co_await ShapeDragGame::RoundFinishSequence();
}

Routine Game_Colors::Pop(Mover thing, float scale) {
  Tween::Scale(thing, scale, kPopTime);
  Sounds::Play(_tweaker.SGCardAnimationSound);
  co_await Seconds(_tweaker.SGCardAnimationDelay);
}

// ---- by kind

template <class T>
Routine Game_DragButtons::GrowInTurn(std::vector<Ref<T>> things) {
  SceneObjectsAnimator::AnimateObjects(this, things, {1, 1, 1}, _tweaker.SGCardAnimationDuration,
                                       _tweaker.SGCardAnimationSound, true, true, _tweaker.SGCardAnimationDelay);
  co_await Seconds(_tweaker.SGCardAnimationDelay * static_cast<float>(things.size()));
}

Routine Game_DragButtons::RoundStartSequence() {
  CloseAndEmptyContainers();
  Deal();
  RefreshDraggables();
  co_await GrowInTurn(_draggableItemBasesList);
  co_await GrowInTurn(_dragTargetItemsBasesList);
  co_await ShapeDragGame::RoundStartSequence();
}

void Game_DragButtons::Deal() {
  constexpr int kMostOfAKind = 3;
  std::vector<SpritesData> kinds;
  for (auto& kind : _spritesDatasList) {
    if (_roundsPlayed + 1 < kind.MinPlayableRound || _roundsPlayed + 1 > kind.MaxPlayableRound) continue;
    kinds.push_back(kind);
    kind.Capacity = 0;  // what the scene gave it counts in its first round only
  }
  std::vector<ColorsData> colors = _colorDataList->ColorsDatasList;
  for (auto& button : _draggableItemBasesList) {
    Utils::Shuffle(kinds);
    auto kind = std::ranges::find_if(kinds, [](auto& each) { return each.Capacity < kMostOfAKind; });
    if (kind == kinds.end()) throw DataError("there are too few kinds for so many buttons");
    ++kind->Capacity;
    button->SetData(*kind, kind->SpriteID, Utils::GetRandomElementAndRemove(colors));
  }
  for (size_t i = 0; i < std::min(kinds.size(), _dragTargetItemsBasesList.size()); ++i)
    _dragTargetItemsBasesList[i]->SetData(kinds[i].SpriteID, kinds[i]);
}

Routine Game_DragButtons::ThreadButtons() {
  constexpr float kBetween = 0.07f;
  std::vector<Ref<DraggableItemBase>> buttons = _draggableItemBasesList;
  std::ranges::sort(buttons, {}, &DraggableItemBase::ItemID);
  for (auto& button : buttons) {
    _garland->Add(button->_mainSpriteImage);
    co_await Seconds(kBetween);
  }
}

Routine Game_DragButtons::RoundFinishSequence() {
  const ClassifyAndSortingDragTD& td = _tweaker;
  OnRoundFinishedSequenceStarted();
  co_await Seconds(td.RFDelay);
  Sounds::Play(Sounds::Praise());
  StartRoutine(ThreadButtons());
  SceneObjectsAnimator::AnimateObjects(this, _dragTargetItemsBasesList, {}, td.SGCardAnimationDuration,
                                       td.SGCardAnimationSound);
  for (auto& button : _draggableItemBasesList) Tween::Scale(button, 0.0f, td.SGCardAnimationDuration);
  co_await Seconds(td.SGCardAnimationDuration + td.RFDelay);
  co_await ShapeDragGame::RoundFinishSequence();
}

}  // namespace lumo::Educational::Shapes::Sorting
