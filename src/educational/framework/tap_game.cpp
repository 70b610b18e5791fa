/*
 * Runs the rounds of a tapping game and the reactions of its items. Activate starts the first
 * round; the click detector hands taps to CheckClick, which answers the item and lets CheckWin
 * close the round once no correct item is active. FinishRoundSequence then starts the next round
 * or ends the game. It reads the count that FinishRoundStartActions raises, so a game's override
 * must call that first.
 */
#include "educational/framework/tap_game.h"

#include "educational/framework/items/motions.h"

namespace lumo::Educational {

REGISTER_TYPE(EducationalTapItemBase)

// ---- the game

void EducationalTapGameBase::Activate(const StartData&) {
  if (_useNewAudioSystem) {  // nothing is heard but its tracks
    _help.words = 0;
    _help.sound.clear();
  }
  if (!_clickDetector) _clickDetector = SceneObject::Create("ClickDetector", transform)->Add<ClickDetector>();
  ListenToTheGuide();
  _clickDetector->ClickDetectedEvent.Set(this, &EducationalTapGameBase::CheckClick);
  StartRoutine(StartRoundSequence());
}

void EducationalTapGameBase::SetRoundOpen(bool open) {
  EducationalGames_GameBase::SetRoundOpen(open);
  // The detector follows the round, so taps are off between rounds. It may be missing before
  // Activate has run.
  if (_clickDetector) _clickDetector->SetClickEnabled(open);
}

void EducationalTapGameBase::StartRoundStartActions() {
  SetRoundOpen(false);
  // Counted from one: with none played, the first of three rounds is reported as 1 of 3.
  onProgressUpdate(_roundsPlayed + 1, _roundsToPlay);
}

Routine EducationalTapGameBase::StartRoundSequence() {
  _correctClickedCount = 0;
  SetRoundOpen(true);
  // Unless it is wanted each round, the question is heard in the first one only.
  if (_playQuestionEachRound || _roundsPlayed == 0) PlayQuestionAudio();
  co_await NextFrame();
}

void EducationalTapGameBase::PlayQuestionAudio() {
  if (_initialized && !_useNewAudioSystem) Sounds::Play(gameIntroductionAudio());
}

void EducationalTapGameBase::CheckClick(Ref<Clickable> clickable) {
  Ref<EducationalTapItemBase> item = _initialized && clickable ? clickable->Get<EducationalTapItemBase>() : nullptr;
  if (!item) return;
  ResetHelper();
  if (!item->IsCorrect) {
    item->SetWrong();
    SayWhatItIs(item);
    Mistake();
    // Heard when the total is even: at 2 and 4 mistakes, not at 3.
    if (_useNewAudioSystem && _tryAgainSound && _totalMistakesCount % 2 == 0) _tryAgainSound->Play();
    return;
  }
  // A second tap on a correct item that is already answered neither counts nor is a mistake.
  if (!item->IsActive) return;
  ForgetMistakes();
  ++_correctClickedCount;
  // The base reaction clears IsActive, which CheckWin looks at, so it has to come before the
  // check.
  item->SetCorrect(true);
  CheckWin();
}

Ref<EducationalTapItemBase> EducationalTapGameBase::NextCorrectItem() const {
  auto found = std::ranges::find_if(_tapItemsList, [](auto& item) { return item->IsActive && item->IsCorrect; });
  return found == _tapItemsList.end() ? nullptr : *found;
}

void EducationalTapGameBase::CheckWin() {
  if (NextCorrectItem()) return;
  SetRoundOpen(false);
  StartRoutine(FinishRoundSequence());
}

void EducationalTapGameBase::FinishRoundStartActions() {
  onCorrectAction();
  if (_useNewAudioSystem) {
    // The count is raised further down, so in the last of three rounds this reads 2 + 1 >= 3.
    bool isLast = _roundsPlayed + 1 >= _roundsToPlay;
    if (isLast && _gameFinishedSound) _gameFinishedSound->Play();
    if (!isLast && !_roundFinishedSoundsList.empty()) Random::Element(_roundFinishedSoundsList)->Play();
  }
  SetRoundOpen(false);
  ++_roundsPlayed;
}

Routine EducationalTapGameBase::FinishRoundSequence() {
  co_await Seconds(_roundFinishDelay);
  if (_roundsPlayed < _roundsToPlay) {
    StartRoutine(StartRoundSequence());
    co_return;
  }
  onCelebrate();
  co_await Seconds(_roundFinishDelay);
  onComplete();
}

std::optional<Move> EducationalTapGameBase::NextMove() const {
  Ref<EducationalTapItemBase> item = NextCorrectItem();
  if (!item) return {};
  return Move{.from = item->Position(), .glow = item->_helperGlow};
}

// ---- an item

void EducationalTapItemBase::SetData(const TapItemBaseParameters& parameters) {
  IsActive = true;
  IsCorrect = parameters.IsCorrect;
  SetInitialPosition();
  if (_mainText) _mainText->text = parameters.MainText;
  if (_objectImage) {
    _objectImage->sprite = parameters.Sprite;
    if (parameters.ColorSharedData) _objectImage->color = parameters.ColorSharedData->MainColor;
    // Written last, so ColorData wins when both colors are given.
    if (parameters.ColorData) _objectImage->color = parameters.ColorData->ShapeColor;
  }
  if (_itemSpriteSizer) _itemSpriteSizer->SetSprite(parameters.Sprite);
  if (_backgroundImage && parameters.Background) _backgroundImage->sprite = parameters.Background;
  if (_additionalSpriteImage && parameters.AdditionalSprite)
    _additionalSpriteImage->sprite = parameters.AdditionalSprite;
  // Without a new stroke picture the outline keeps its old picture and its old color.
  if (!_strokeImage || !parameters.Stroke) return;
  _strokeImage->sprite = parameters.Stroke;
  if (parameters.ColorSharedData) _strokeImage->color = parameters.ColorSharedData->OutlineColor;
}

void EducationalTapItemBase::SetCorrect(bool doesScale) {
  IsActive = false;
  // The clip replaces the growing, the sound and the particles below.
  if (_useAnimationSystem) return PlayAnimation("CorrectAnimation");
  // Measured from the present scale, so 1 grows to 1.15; nothing here shrinks it again.
  if (doesScale) Tween::Scale(this, transform->LocalScale() * 1.15f, 0.15f);
  if (!_useNewAudioSystem) {
    Sounds::Play("fx_successhigh1");
  } else if (_correctSound) {
    _correctSound->Play();
  }
  if (_correctPaticles) _correctPaticles->Play();
}

void EducationalTapItemBase::SetWrong() {
  if (_useAnimationSystem) return PlayAnimation("WrongAnimation");
  Shake();
}

// The home is kept in world coordinates but the twitch gets it in the parent's, so an item needs a
// parent.
void EducationalTapItemBase::Shake() { TwitchTwice(transform, transform->Parent()->ToLocal(InitialPosition)); }

void EducationalTapItemBase::PlayAnimation(const std::string& animationID) {
  if (_lumoAnimator && object->IsActiveInHierarchy()) _lumoAnimator->Play(animationID);
}

}  // namespace lumo::Educational
