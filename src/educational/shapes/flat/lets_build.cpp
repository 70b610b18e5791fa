#include "educational/shapes/flat/lets_build.h"

#include <ranges>

#include "educational/framework/items/motions.h"
#include "educational/framework/symbol_start_data.h"
#include "framework/ui/audio/speech.h"

namespace lumo::Educational::Shapes::Flat {

REGISTER_TYPE(Game_LetsBuild)

void Game_LetsBuild::Activate(const StartData& startData) {
  ListenToTheGuide();
  auto& allowed = StartDataAs<ShapeGamesIDStartedData>(startData).RequiredShapesList;
  std::erase_if(_itemBuildableShapeList,
                [&](auto& picture) { return !Utils::Contains(allowed, picture._buildableShapeID); });
  onProgressUpdate(1, _roundsToPlay);
  StartRoutine(RoundStartSequence());
}

Routine Game_LetsBuild::RoundStartSequence() {
  const LetsBuildDragAndFillTD& td = _tweaker;
  SetRandomBuildableShape();
  co_await Seconds(td.DelayBeforeRoundStart);
  if (_roundPlayed == 0) {
    Sounds::Play(gameIntroductionAudio());
    Tween::Scale(_shapePanelTR, 1, td.PanelSpawnTime).SetEase(td.PanelSpawnEase);
    co_await Seconds(td.DelayAfterPanelSpawn);
  }
  PopUp(_pictureTR, td.BuildableShapeSpawnTime, td.BuildableShapeSpawnEase);
  Sounds::Play(td.BuildableShapeSpawnSound);
  co_await Seconds(td.DelayAfterBuildableShapeSpawn);
  for (auto& place : _freePlaces) place->ActivateContent(true);
  for (auto& piece : _waitingPieces) piece->Hide(false, td.DraggablePlacesHideTime, td.DraggablePlacesHideEase);
  Sounds::Play(td.DraggablePlacesHideSound);
  co_await Seconds(td.DelayAfterDraggablePlacesHide);
  constexpr int kOnOffer = 4;
  for (auto& spot : ShapePositionTransformsList | std::views::take(kOnOffer))
    ShowNewShape(spot->Position(), td.ShapeDraggableSpawnTime, td.ShapeDraggableSpawnEase);
  Sounds::Play(td.ShapeDraggableSpawnAudio);
  SetRoundOpen(true);
}

void Game_LetsBuild::SetRandomBuildableShape() {
  ItemBuildableShape picture = Utils::GetRandomElementAndRemove(_itemBuildableShapeList);
  _buildableShapeID = picture._buildableShapeID;
  _ground->sprite = picture.Ground;
  _face = picture.FaceSize > 0 ? Copy(_faceModel, _things->transform) : nullptr;
  if (_face) {
    _face->SetLocalPosition(picture.Face);
    _face->SetLocalScale(picture.FaceSize);
  }
  _filledPlaces.clear();
  std::vector<std::pair<Piece, Place>> pairs;
  for (auto& data : picture.BuildableShapePairList) pairs.push_back(MakePair(data, static_cast<int>(pairs.size())));
  Utils::Shuffle(pairs);
  _missingCount = pairs.size() - static_cast<size_t>(Random::Range(picture.MinimalCorrect, picture.MaximalCorrect));
  pairs.resize(_missingCount);
  for (auto& [piece, place] : pairs) {
    Listen(piece);
    _waitingPieces.push_back(piece);
    _freePlaces.push_back(place);
  }
}

// An outline grows with its shape: around a whole house it would be a thick frame.
static void OutlineFinely(ShapePropertiesData& shape) {
  Ref<Sprite>& outline = shape.ShapeOutlineData.ShapeSprite;
  outline = Assets::Find<Sprite>(outline->name + "_fine");
}

// A piece that lies on its place.
std::pair<Game_LetsBuild::Piece, Game_LetsBuild::Place> Game_LetsBuild::MakePair(const BuildableShapePairs& data,
                                                                                 int order) {
  constexpr float kRoomOnThePanel = 2.8f, kLarge = 1.5f;
  ShapePropertiesData shape = Painted(*_shapeObjectHelper->GetShape(data.Shape), data.Fill);
  shape.ShapeData.ShapeSize = {data.Size, data.Size};
  if (data.Size > kLarge) OutlineFinely(shape);
  Place place = Copy(_placeModel, _things->transform);
  Piece piece = Copy(_pieceModel, _things->transform);
  place->SetData(data.Turn, shape);
  piece->SetData(data.Turn, shape);
  for (float number : {data.Size, data.Turn.y, data.Turn.z}) piece->_contentID += " " + std::to_string(number);
  place->_shapePlaceID = piece->_contentID;
  place->transform->SetLocalPosition(data.At);
  place->SetLayerInPicture(order);
  place->SetActive(true);
  piece->_defScale = std::min(1.0f, kRoomOnThePanel / std::max(piece->GetSpriteSize().x, piece->GetSpriteSize().y));
  piece->ResizeCollider();
  piece->transform->SetLocalPosition(data.At);
  piece->SetActive(true);
  piece->RestOn(*place);
  return {piece, place};
}

void Game_LetsBuild::ShowNewShape(Vec3 spot, float time, Ease ease) {
  if (_waitingPieces.empty()) return;
  const Piece& piece = _loosePieces.emplace_back(Utils::GetRandomElementAndRemove(_waitingPieces));
  piece->SetSpot(spot);
  piece->Spawn(true, time, ease);
}

void Game_LetsBuild::Accepted(const Piece& piece) {
  PlayAtVolume(_placing.ShapeJumpingToPlaceSound, 0.3f);
  if (!IsAnyHeld()) Sounds::Play(SpokenName(piece->Kind()));
  if (!_waitingPieces.empty()) Sounds::Play(_tweaker.DraggablePlacesHideSound);
  ShowNewShape(piece->SpotInWorld(), _tweaker.DraggablePlacesHideTime, _tweaker.BuildableShapeHideEase);
}

void Game_LetsBuild::Landed(const Place&) {
  CorrectAction();
  if (--_missingCount > 0) return;
  onProgressUpdate(++_roundPlayed + 1, _roundsToPlay);
  StartRoutine(RoundEndSequence());
}

Routine Game_LetsBuild::RoundEndSequence() {
  const LetsBuildDragAndFillTD& td = _tweaker;
  SetRoundOpen(false);
  _things->Play(_buildableShapeID);
  if (_face) PopUp(_face);
  Sounds::Play("fx_tx_" + _buildableShapeID);
  co_await Seconds(td.DelayBeforeRoundEnd);
  Sounds::Play(td.CorrectSound);
  co_await Seconds(td.DelayAfterCorrectSoundPLayed);
  co_await Speech::Silence();  // its name is heard while it is there
  if (_roundPlayed == _roundsToPlay) {
    StartRoutine(FinishGameSequence());
    co_return;
  }
  PopAway(_pictureTR, td.BuildableShapeHideTime).SetEase(td.BuildableShapeHideEase);
  Sounds::Play(td.BuildableShapeHideSound);
  co_await Seconds(td.DelayAfterBuildableShapeHide);
  KeepPicture();
  _things->transform->SetLocalPosition(Vec3());  // it may have gone in the middle of what it did
  _things->transform->SetAngle(0);
  _things->transform->SetLocalScale(1);
  StartRoutine(RoundStartSequence());
}

// The last picture makes room for the others, but never leaves.
Routine Game_LetsBuild::FinishGameSequence() {
  const LetsBuildDragAndFillTD& td = _tweaker;
  const Ref<Transform> last = KeepPicture();
  _pictureTR->SetActive(false);
  last->SetActive(true);
  Tween::MoveLocal(last, last->LocalPosition(), td.BuildableShapeHideTime).SetFrom(Vec3());
  Tween::Scale(last, last->LocalScale(), td.BuildableShapeHideTime).SetFrom(1.0f);
  for (auto& page : _album)
    if (page->transform != last) PopUp(page->transform);
  Sounds::Play(td.BuildableShapeHideSound);
  co_await Seconds(td.DelayAfterBuildableShapeHide);
  Tween::Scale(_shapePanelTR, 0.0f, td.PanelHideTime).SetEase(td.PanelHideEase);
  Sounds::Play(td.PanelHideSound);
  co_await Seconds(td.DelayAfterPanelHide);
  onComplete();
}

Ref<Transform> Game_LetsBuild::KeepPicture() {
  const Ref<SpriteRenderer>& page = _album.at(static_cast<size_t>(_roundPlayed - 1));
  page->sprite = _ground->sprite;
  for (auto& part : _things->transform->Children()) part->SetParent(page->transform, false);
  return page->transform;
}

}  // namespace lumo::Educational::Shapes::Flat
