#include "educational/shapes/sorting/card_games.h"

namespace lumo::Educational::Shapes::Sorting {

REGISTER_TYPE(Game_Different)
REGISTER_TYPE(Game_Same)
REGISTER_TYPE(PreviewCard)
REGISTER_TYPE(AnswerCard)

// ---- the rules

void ShapeCardsGame::Activate(const StartData&) {
  _colorDatasList = _colorDataList->ColorsDatasList;
  _clickDetector->ClickDetectedEvent.Set(this, &ShapeCardsGame::CheckCardHit);
  ListenToTheGuide();
  StartRoutine(StartSequence());
}

Routine ShapeCardsGame::StartSequence() {
  onProgressUpdate(_playedRoundCount + 1, _roundsToPlay);
  Utils::Shuffle(_shapeDatasList);
  Utils::Shuffle(_colorDatasList);
  co_await Deal(Utils::GetRandomElement(_answerCardsList));
  for (auto& card : _answerCardsList) {
    ScaleCard(card, 1);
    co_await Seconds(_tweaker.SGCardAnimationDuration);
  }
  SetRoundOpen(true);
  ArmHelper();
  if (_playedRoundCount == 0) PlayQuestionAudio();
}

Routine Game_Different::Deal(Ref<AnswerCard> answer) {
  for (auto& card : _answerCardsList) {
    size_t look = card == answer ? 0 : 1;
    card->SetData(_shapeDatasList.at(look), _colorDatasList.at(look), card == answer);
  }
  co_await Seconds(_tweaker.SGCardAnimationDuration);
}

Routine Game_Same::Deal(Ref<AnswerCard> answer) {
  for (size_t i = 0; i < _answerCardsList.size(); ++i) {
    bool isAnswer = _answerCardsList[i] == answer;
    _answerCardsList[i]->SetData(_shapeDatasList.at(i), _colorDatasList.at(i), isAnswer);
    if (isAnswer) _previewCard->SetData(_shapeDatasList[i], _colorDatasList[i]);
  }
  ScaleCard(_previewCard, 1);
  co_await Seconds(2 * _tweaker.SGCardAnimationDuration);
}

void ShapeCardsGame::CheckCardHit(Ref<Clickable> clickable) {
  Ref<AnswerCard> card = _initialized ? clickable.As<AnswerCard>() : nullptr;
  if (!card) return;
  if (card->IsCorrect) {
    DisableHelper();
    SetRoundOpen(false);
    card->SetCorrect();
    Sounds::Play("fx_successhigh1");
    Sounds::Play("fx_tx_lumo_well_done");
    StartRoutine(RoundFinishedSequence());
    return;
  }
  ResetHelper();
  card->SetWrong();
  Sounds::Play("fx_wrong7");
  bool getsHelp = CountMistake();
  StartRoutine(ResetCard(card, getsHelp));
  if (getsHelp) ForceHelper();
}

Routine ShapeCardsGame::ResetCard(Ref<AnswerCard> answerCard, bool saysTryAgain) {
  co_await Seconds(0.5f);
  if (saysTryAgain && _initialized) Sounds::PlayUnlessPlaying("fx_tx_try_again");
  answerCard->SetNormal();
}

Routine ShapeCardsGame::RoundFinishedSequence() {
  co_await Seconds(_tweaker.RFDelay);
  for (auto& card : _answerCardsList) {
    ScaleCard(card, 0);
    co_await Seconds(_tweaker.SGCardAnimationDelay);
  }
  HidePreview();
  co_await Seconds(_tweaker.RFDelay);
  if (++_playedRoundCount < _roundsToPlay) {
    StartRoutine(StartSequence());
    co_return;
  }
  onProgressUpdate(_roundsToPlay + 1, _roundsToPlay);
  co_await Seconds(0.5f);
  onComplete();
}

void ShapeCardsGame::SetRoundOpen(bool open) {
  _initialized = open;
  _clickDetector->SetClickEnabled(open);
}

void ShapeCardsGame::CallHelper(bool isForced) {
  if (!CanHint()) return;
  const Ref<AnswerCard>& answer = *std::ranges::find_if(_answerCardsList, [](auto& card) { return card->IsCorrect; });
  answer->_helperGlow->Animate(2);
  _helper->ShowTapHelper(answer->Position(), isForced);
}

void ShapeCardsGame::ScaleCard(const Ref<PreviewCard>& card, float scale) {
  Sounds::Play(_tweaker.SGCardAnimationSound);
  Tween::Scale(card, scale, _tweaker.SGCardAnimationDuration);
}

// ---- the cards

void PreviewCard::SetData(const ShapeData& shapeData, const ColorsSharedData& colorData) {
  _shapeImage->sprite = shapeData.ShapeType;
  _shapeImage->color = colorData.MainColor;
  _shapeStrokeImage->sprite = shapeData.ShapeStroke;
  _shapeStrokeImage->color = colorData.OutlineColor;
}

void AnswerCard::SetData(const ShapeData& shapeData, const ColorsSharedData& colorData, bool isCorrect) {
  PreviewCard::SetData(shapeData, colorData);
  SetNormal();
  IsCorrect = isCorrect;
}

void AnswerCard::SetCorrect() {
  Tween::Scale(this, transform->LocalScale() * 1.2f, 0.2f);
  _backgroundImage->sprite = _correctBackgroundSprite;
  _confettiParticle->Play();
}

void AnswerCard::SetWrong() {
  _backgroundImage->sprite = _wrongBackgroundSprite;
  Tween::KillTarget(transform);
  Tween::Move(this, Position() + Vec3(-0.1f, -0.1f), 0.1f)
      .SetEase(Ease::InOutBounce)
      .SetLoops(2, LoopType::Yoyo)
      .OnEndedOrKilled(this, [this] { transform->SetLocalPosition(_initialLocalPosition); });
}

}  // namespace lumo::Educational::Shapes::Sorting
