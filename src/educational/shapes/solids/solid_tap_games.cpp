#include "educational/shapes/solids/solid_tap_games.h"

#include "educational/framework/items/motions.h"
#include "educational/shapes/spoken_names.h"

namespace lumo::Educational::Shapes::Solids {

REGISTER_TYPE(Game_Sphere)
REGISTER_TYPE(Game_ShapesInLife)

static void Praise(bool isLastRound, const Ref<AudioClip>& successSound) {
  Sounds::Play(isLastRound ? "fx_tx_lumo_well_done" : Sounds::Praise());
  if (!isLastRound) Sounds::Play(successSound);
}

// ---- the sphere

Routine Game_Sphere::StartRoundSequence() {
  co_await Seconds(_tweaker.RFDelayAfterAnswer);
  StartRoundStartActions();
  Deal();
  ScaleItems(1, _tweaker);
  onQuestionUpdated(LumoQuestion::OfSprite(_questionSprite));
  co_await EducationalTapGameBase::StartRoundSequence();
}

void Game_Sphere::Deal() {
  Utils::Shuffle(_tapItemsList);
  const std::vector<ColorsSharedData>& colors = _colorDataList->ColorsDatasList;
  const size_t round = 2 * static_cast<size_t>(_roundsPlayed), ofSphere = Random::Range(0, 2) ? 1 : 0;
  Ref<EducationalTapItemBase> sphere = Random::Element(_tapItemsList);
  for (auto& item : _tapItemsList) {
    bool isSphere = item == sphere;
    item->SetData({.Sprite = isSphere ? _correctSprite : Random::Element(_availableSprites),
                   .IsCorrect = isSphere,
                   .ColorSharedData = colors.at(round + (isSphere ? ofSphere : 1 - ofSphere))});
  }
}

Routine Game_Sphere::FinishRoundSequence() {
  FinishRoundStartActions();
  Sounds::Play(SpokenNameOf(_correctSprite));
  for (auto& item : _tapItemsList)
    if (item->IsCorrect) StartRoutine(Bowl(item));
  co_await Seconds(_tweaker.RFDelayAfterAnswer);
  for (auto& item : _tapItemsList)
    if (item->IsCorrect) _balls->Add(nullptr, item->InitialPosition);
  Praise(_roundsPlayed >= _roundsToPlay, _tweaker.RFSuccessSound);
  ScaleItems(0, _tweaker);
  co_await EducationalTapGameBase::FinishRoundSequence();
}

// The others make room, and it rolls to the farther end of the counter and back. None of them could do that.
Routine Game_Sphere::Bowl(Ref<EducationalTapItemBase> sphere) {
  constexpr float kTurnPerUnit = -27, kMakeRoom = 0.25f;
  const float time = (_tweaker.RFDelayAfterAnswer - kMakeRoom) / 2, home = sphere->InitialPosition.x;
  auto others = _tapItemsList;
  std::erase(others, sphere);
  SceneObjectsAnimator::AnimateObjects(this, others, Vec3(), kMakeRoom, "", false);  // also those yet to come
  Tween::Scale(sphere, 1.15f, kMakeRoom);  // a quick child taps it while it still grows
  co_await Seconds(kMakeRoom);
  auto distance = [home](auto& item) { return std::abs(item->InitialPosition.x - home); };
  const float end = (*std::ranges::max_element(_tapItemsList, {}, distance))->InitialPosition.x;
  Tween::MoveX(sphere, end, time).SetLoops(2, LoopType::Yoyo);
  Tween::RotateLocal(sphere->_objectImage, {0, 0, kTurnPerUnit * (end - home)}, time, TurnMode::FullTurn)
      .SetLoops(2, LoopType::Yoyo);
}

void Game_Sphere::SayWhatItIs(const Ref<EducationalTapItemBase>& wrongItem) {
  Sounds::Play(SpokenNameOf(wrongItem->_objectImage->sprite));
}

// ---- shapes in life

void Game_ShapesInLife::Activate(const StartData& startData) {
  for (auto& thing : _shapeDataList) thing.ItemShape->SetData({.Sprite = thing.ShapeInGame});
  SceneObjectsAnimator::AnimateObjects(this, _tapItemsList, {1, 1, 1}, _tweaker.SGShapeAnimationDuration,
                                       _tweaker.SGShapeAnimationSound, true, true, _tweaker.SGShapeAnimationDelay);
  EducationalTapGameBase::Activate(startData);
}

Routine Game_ShapesInLife::StartRoundSequence() {
  co_await Seconds(_tweaker.SGDelay);
  if (_roundsPlayed == 0) ShowDecoration();
  co_await Seconds(_tweaker.RFDelayAfterAnswer);
  StartRoundStartActions();
  co_await Seconds(_tweaker.SGDelay);
  _asked = Utils::GetRandomElementAndRemove(_shapeDataList);
  _asked.ItemShape->_strokeImage->SetActive(true);
  _asked.ItemShape->IsCorrect = true;
  onQuestionUpdated(LumoQuestion::OfSprite(_asked.ShapeInQuestion));
  SetGameIntroductionAudio(_asked.Question);
  co_await EducationalTapGameBase::StartRoundSequence();
}

Routine Game_ShapesInLife::FinishRoundSequence() {
  FinishRoundStartActions();
  const bool isLastRound = _roundsPlayed >= _roundsToPlay;
  onQuestionHide();
  Sounds::Play(_asked.Sound);
  Tween::Jump(_asked.ItemShape, _asked.ItemShape->Position(),
              {.power = 1.2f, .jumps = 2, .duration = _tweaker.RFDelayAfterAnswer});
  co_await Seconds(_tweaker.RFDelayAfterAnswer);
  Praise(isLastRound, _tweaker.RFSuccessSound);
  Sounds::Play(_asked.Sentence);
  WelcomeGuest(_asked);
  if (isLastRound) {
    for (auto& unasked : _shapeDataList) WelcomeGuest(unasked);
    for (auto& guest : _guests) guest->Loop("happy");
  }
  co_await EducationalTapGameBase::FinishRoundSequence();
}

// In place of the thing, and playing with it.
void Game_ShapesInLife::WelcomeGuest(const ShapesData& thing) {
  Tween::Scale(thing.ItemShape, 0.0f, _tweaker.SGShapeAnimationDuration);
  PopUp(thing.Guest->transform, _tweaker.SGShapeAnimationDuration);
  thing.Guest->Play("happy");
  _guests.push_back(thing.Guest);
}

void Game_ShapesInLife::ShowDecoration() {
  for (auto& decoration : _spriteNotToUse) {
    Tween::Scale(decoration, 1, _tweaker.SGShapeAnimationDuration);
    Sounds::Play(_tweaker.SGShapeAnimationSound);
  }
}

}  // namespace lumo::Educational::Shapes::Solids
