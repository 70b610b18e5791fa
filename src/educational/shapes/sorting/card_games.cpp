#include "educational/shapes/sorting/card_games.h"

#include "educational/framework/items/guests.h"
#include "educational/shapes/spoken_names.h"

namespace lumo::Educational::Shapes::Sorting {

REGISTER_TYPE(Game_Different)
REGISTER_TYPE(Game_Same)
REGISTER_TYPE(PreviewCard)
REGISTER_TYPE(AnswerCard)

// ---- the rules

Routine ShapeCardsGame::RoundStartSequence() {
  constexpr int kEasyRounds = 3;  // in which the colour helps
  _colorDatasList = (_roundsPlayed < kEasyRounds ? _colorDataList : _nearColorDataList)->ColorsDatasList;
  Utils::Shuffle(_shapeDatasList);
  Utils::Shuffle(_colorDatasList);
  co_await Deal(DrawRightCard());
  for (auto& card : _itemCardsList) {
    ScaleCard(card, 1);
    co_await Seconds(_tweaker.SGCardAnimationDuration);
  }
  SetRoundOpen(true);
  if (_roundsPlayed == 0) PlayQuestionAudio();
}

Routine Game_Different::Deal(Ref<OneRightCard> answer) {
  for (auto& card : _itemCardsList) {
    size_t look = card == answer ? 0 : 1;
    card.As<AnswerCard>()->SetData(_shapeDatasList.at(look), _colorDatasList.at(look), card == answer);
  }
  co_await Seconds(_tweaker.SGCardAnimationDuration);
}

Routine Game_Same::Deal(Ref<OneRightCard> answer) {
  for (size_t i = 0; i < _itemCardsList.size(); ++i) {
    bool isAnswer = _itemCardsList[i] == answer;
    _itemCardsList[i].As<AnswerCard>()->SetData(_shapeDatasList.at(i), _colorDatasList.at(i), isAnswer);
    if (isAnswer) _previewCard->SetData(_shapeDatasList[i], _colorDatasList[i]);
  }
  ScaleCard(_previewCard, 1);
  co_await Seconds(2 * _tweaker.SGCardAnimationDuration);
}

Routine ShapeCardsGame::RoundEndSequence() {
  Sounds::Play("fx_tx_lumo_well_done");
  const float named = Sounds::Play(SpokenNameOf(CorrectCard()->Get<PreviewCard>()->_shapeImage->sprite));
  CallLater(0.5f, {this, [this] {
                     CorrectCard()->Get<SortingGroup>()->SetEnabled(true);  // it flies in front of the others
                     HandOver(_friend, CorrectCard());
                   }});
  co_await Seconds(std::max(_tweaker.RFDelay, named));
  Keep();
  for (auto& card : _itemCardsList) {
    ScaleCard(card, 0);
    co_await Seconds(_tweaker.SGCardAnimationDelay);
  }
  HidePreview();
  co_await Seconds(_tweaker.RFDelay);
  co_await NextRoundOrFinish();
}

// It is hung up, and no longer on its card.
void Game_Different::Keep() {
  _keepsakes->Add(CorrectCard()->Get<PreviewCard>()->_shapeImage);
  Tween::Scale(CorrectCard(), 0.0f, _tweaker.SGCardAnimationDuration);
}

void ShapeCardsGame::ScaleCard(const Mover& card, float scale) {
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
  Get<PreviewCard>()->SetData(shapeData, colorData);
  SetNormal();
  Get<SortingGroup>()->SetEnabled(false);
  transform->SetLocalPosition(_initialLocalPosition);
  IsCorrect = isCorrect;
}

void AnswerCard::ShowWrong() {
  OneRightCard::ShowWrong();
  Sounds::Play(SpokenNameOf(Get<PreviewCard>()->_shapeImage->sprite));
}

void AnswerCard::ShowCorrect() {
  OneRightCard::ShowCorrect();
  Tween::Scale(this, transform->LocalScale() * 1.2f, 0.2f);
}

}  // namespace lumo::Educational::Shapes::Sorting
