#include "educational/shapes/sizes/size_game.h"

#include "educational/shapes/spoken_names.h"
#include "framework/ui/audio/speech.h"

namespace lumo::Educational::Shapes::Sizes {

REGISTER_TYPE(SizeGamesHeightData)

// ---- a round

void Game_SizesBase::Activate(const StartData&) {
  PlayerTapEvent.Set(this, &Game_SizesBase::TryPlayQuestionAudio);
  for (auto& item : GetAllInChildren<ItemSizesComparable>(true))
    item->SizeComparableClickEvent.Set(this, &Game_SizesBase::OnObjectClicked);
  PrepareRound();
}

void Game_SizesBase::PrepareRound() {
  onProgressUpdate(_roundsPlayed + 1, _roundsToPlay);
  _comparableCount = _roundsPlayed < RoundsWithTwo() ? 2 : 3;
  SetData();
  ChooseQuestion();
  StartRoutine(StartGameSequence());
}

void Game_SizesBase::SetQuestionValues(const std::string& biggerValue, const std::string& smallerValue) {
  _BiggerQuestion = biggerValue;
  _smallerQuestion = smallerValue;
}

void Game_SizesBase::ChooseQuestion() {
  _rightItem.Next([this] {
    DrawQuestion();
    return CorrectItem();
  });
}

void Game_SizesBase::DrawQuestion() {
  bool ofTwo = _comparableCount == 2, asksSmaller = Utils::GetRandomBoolean();
  if (asksSmaller) {
    _correctAnswer = kSmall;
    _sfxToPlay = ofTwo ? _smallerQuestionSfx : _smallestQuestionSfx;
  } else {
    _correctAnswer = ofTwo && _includeMedium ? kMedium : kBig;
    _sfxToPlay = ofTwo ? _biggerQuestionSfx : _biggestQuestionSfx;
  }
  _questionText = "TEXT_SIZE_" + (asksSmaller ? _smallerQuestion : _BiggerQuestion);
  if (_useSuffix) _questionText += ofTwo ? "ER" : "EST";
}

Routine Game_SizesBase::AskQuestion() {
  onQuestionUpdated(LumoQuestion::OfWord(_questionText));
  co_await Sounds::Say(_sfxToPlay);
}

void Game_SizesBase::TryPlayQuestionAudio() {
  if (_initialized) Sounds::Play(_sfxToPlay);
}

void Game_SizesBase::SetRoundOpen(bool open) {
  EducationalGames_CommonActionsBase::SetRoundOpen(open);
  for (auto& item : _activeList) item->EnableCollider(open);
}

void Game_SizesBase::OnObjectClicked(Ref<ItemSizesComparable> item) {
  ResetHelper();
  if (item->GetID() == _correctAnswer) return CorrectAction(item);
  WrongAction();
  item->ShakeRotateObject(_shakesContent, {this, [this, item] { item->EnableCollider(_initialized); }});
}

void Game_SizesBase::CorrectAction(const Ref<ItemSizesComparable>& item) {
  SetRoundOpen(false);
  item->ShowCorrect();
  _correctParticle->SetPosition(item->GetContentTransform()->Position());
  _correctParticle->Play();
  onCorrectAction();
  Sounds::Play("fx_successhigh2");
  Sounds::Play(SpokenAnswerTo(_questionText));
  Sounds::Play(Sounds::Praise());
  StartRoutine(RoundEndSequence());
}

std::optional<Move> Game_SizesBase::NextMove() const {
  return Move{.from = CorrectItem()->GetContentTransform()->Position()};
}

Routine Game_SizesBase::LeaveRound(float pause) {
  onQuestionHide();
  co_await Seconds(pause);
  CheckForGameCompletion();
}

void Game_SizesBase::CheckForGameCompletion() {
  if (++_roundsPlayed < _roundsToPlay) return PrepareRound();
  StartRoutine(GameFinish());
}

// ---- its things

Ref<ItemSizesComparable> Game_SizesBase::CorrectItem() const {
  auto found = std::ranges::find_if(_activeList, [this](auto& item) { return item->GetID() == _correctAnswer; });
  return found == _activeList.end() ? nullptr : *found;
}

const std::vector<Ref<Transform>>& Game_SizesBase::Places() const {
  return _comparableCount == 2 ? _twoObjectTransformsList : _threeObjectTransformsList;
}

Routine Game_SizesBase::SpawnAll(Ref<AudioClip> sound, float time, Ease ease, float delay, bool spawnWithGO,
                                 bool resizeCollider) {
  for (auto& item : _activeList) {
    Sounds::Play(sound);
    item->Spawn(spawnWithGO, resizeCollider, time, ease);
    co_await Seconds(delay);
  }
}

Routine Game_SizesBase::HideAll(Ref<AudioClip> sound, float time, Ease ease, float delay) {
  if (CorrectItem()) co_await Speech::Silence();  // "bigger" is said while it is there; what was eaten has gone
  for (auto& item : _activeList) {
    Sounds::Play(sound);
    item->Hide(time, ease);
    co_await Seconds(delay);
  }
}

}  // namespace lumo::Educational::Shapes::Sizes
