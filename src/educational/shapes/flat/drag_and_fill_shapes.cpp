#include "educational/shapes/flat/drag_and_fill_shapes.h"

#include "framework/ui/audio/speech.h"
#include "toolkit/effects/effects.h"

namespace lumo::Educational::Shapes::Flat {

REGISTER_TYPE(Game_DragAndFillShapes)
REGISTER_TYPE(ShapesGamesStartData)

static std::string NameOf(Shape_Type type) {
  constexpr std::array kNames = {"square", "triangle", "rectangle", "circle", "hexagon", "pentagon"};
  return kNames.at(static_cast<size_t>(type));
}

std::vector<float> ColumnCenters(const std::vector<float>& heights, float padding) {
  constexpr float kScreenHeight = 15.36f;
  std::vector<float> centers;
  float top = (kScreenHeight - padding) / 2;
  for (float height : heights) {
    float slot = height + padding / 2;
    centers.push_back(top - slot / 2);
    top -= slot;
  }
  return centers;
}

void Game_DragAndFillShapes::Activate(const StartData& startData) {
  auto& data = StartDataAs<ShapesGamesStartData>(startData);
  _kind = NameOf(data.Shape_Type);
  _question = QuestionAbout(_questionPrefix, _kind);
  ListenToTheGuide();
  _shapeText->SetKey(TextKeyOf(_kind));
  ChooseAnchors(data.Shape_Type);
  SetContent(data);
  StartRoutine(StartSequence());
}

void Game_DragAndFillShapes::ChooseAnchors(Shape_Type kind) {
  for (auto& set : _shapePlaceContainerList) {
    set.ActivateContainer(set._shapeType == kind);
    if (set._shapeType == kind) _anchors = set._shapePlaceTRList;
  }
}

void Game_DragAndFillShapes::SetContent(const ShapesGamesStartData& data) {
  constexpr float kColumnX = 0.18f;
  std::vector<float> heights;
  for (size_t i = 0; i < data.GameShapesList.size(); ++i) {
    const ShapeType& entry = data.GameShapesList[i];
    const Ref<Transform>& anchor = _anchors.at(i);
    const Place& place = _freePlaces.emplace_back(_shapePlaceList.at(i));
    place->SetData(entry.ShapeRotation, entry.ShapeData);
    place->transform->SetParent(anchor, false);
    anchor->SetActive(false);  // else apples would hang in the air until their treetop comes
    const Piece& piece = _shapeDraggableList.at(i);
    piece->SetData(entry.ShapeRotation, entry.ShapeData);
    piece->ResizeCollider();
    piece->_scaleUpValue = anchor->LocalScale().y;
    Listen(piece);
    heights.push_back(piece->GetSpriteSize().y);
  }
  _shapeDraggableList.resize(heights.size());
  std::vector<float> centers = ColumnCenters(heights, _innerPadding);
  for (size_t i = 0; i < centers.size(); ++i) _shapeDraggableList[i]->SetHome({kColumnX, centers[i], 0});
}

Routine Game_DragAndFillShapes::StartSequence() {
  const DragAndFillShapesTD& td = _tweaker;
  co_await Seconds(td.GSStartDelay);
  PopUp(_shapePanel, td.PanelSpawnTime, td.PanelSpawnEase);
  Sounds::Play(td.PanelSpawnSound);
  co_await Seconds(td.DelayAfterPanelSpawn);
  for (auto& place : _freePlaces) {
    place->Spawn(td.ShapePlaceSpawnTime, td.ShapePlaceSpawnEase);
    Sounds::Play(td.ShapePlaceSpawnAudio);
    co_await Seconds(td.DelayAfterShapePlaceSpawn);
  }
  co_await Seconds(td.DelayAfterAllShapePlaceSpawned);
  for (auto& piece : _shapeDraggableList) {
    piece->Spawn(false, td.ShapeDraggableSpawnTime, td.ShapeDraggableSpawnEase);
    Sounds::Play(td.ShapeDraggableSpawnAudio);
    co_await Seconds(td.DelayAfterShapeDraggableSpawn);
  }
  Sounds::Play(_question);
  co_await NextFrame();
  _loosePieces = _shapeDraggableList;
  for (auto& piece : _loosePieces) piece->EnableCollider(true);
  SetRoundOpen(true);
}

void Game_DragAndFillShapes::PlayQuestionAudio() {
  if (_initialized) Sounds::Play(_question);
}

void Game_DragAndFillShapes::Accepted(const Piece&) {
  Sounds::Stop(_question);
  onCorrectAction();
  Sounds::Play(_placing.ShapeJumpingToPlaceSound);
}

void Game_DragAndFillShapes::Landed(const Place& place) {
  ForceStopHelper();  // the child has understood; two mistakes bring the hand back
  const auto anchor = std::ranges::find(_anchors, place->transform->Parent());
  _shapePanel->Play((*anchor)->Name());
  if (++_correctlyAssignedItemCount == _shapeDraggableList.size()) {
    StartRoutine(FinishGameSequence());
    return;
  }
  // The closing line isn't to wait for it.
  if (!Speech::IsSpeaking()) Sounds::Play(_sentences.at(static_cast<size_t>(anchor - _anchors.begin())));
  CorrectAction();
}

Routine Game_DragAndFillShapes::FinishGameSequence() {
  const DragAndFillShapesTD& td = _tweaker;
  SetRoundOpen(false);
  _shapePanel->Play("finale");
  Sounds::Play(td.FinaleSound);
  co_await Seconds(td.DelayAfterGameFinished);
  Sounds::Play("fx_tx_lumo_well_done");
  onCelebrate();
  co_await Seconds(td.DelayAfterGameFinishSound + td.DelayAfterPanelHide);
  onComplete();
}

}  // namespace lumo::Educational::Shapes::Flat
