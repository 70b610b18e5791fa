#pragma once

#include "educational/framework/game_base.h"
#include "toolkit/education/click_detector.h"

// Odd one out, and find the same: one card of a row is the answer.
namespace lumo::Educational::Shapes::Sorting {

struct ShapeData {
  Ref<Sprite> ShapeType, ShapeStroke;
  RECORD(ShapeType, ShapeStroke)
};

struct ClassifyAndSortingCardsTD {
  float SGCardAnimationDuration = 0, SGCardAnimationDelay = 0, RFDelay = 0;
  Ref<AudioClip> SGCardAnimationSound;
  RECORD(SGCardAnimationDuration, SGCardAnimationSound, SGCardAnimationDelay, RFDelay)
};

// Shows a shape in a colour.
class PreviewCard : public Clickable {
  FIELDS(Clickable, _shapeImage, _shapeStrokeImage)
  Ref<SpriteRenderer> _shapeImage, _shapeStrokeImage;

  void SetData(const ShapeData& shapeData, const ColorsSharedData& colorData);
};

class AnswerCard : public PreviewCard {
  FIELDS(PreviewCard, _confettiParticle, _backgroundImage, _normalBackgroundSprite, _wrongBackgroundSprite,
         _correctBackgroundSprite, _helperGlow)
  bool IsCorrect = false;
  Ref<HelperGlow> _helperGlow;

  void SetData(const ShapeData& shapeData, const ColorsSharedData& colorData, bool isCorrect);
  void SetNormal() { _backgroundImage->sprite = _normalBackgroundSprite; }
  void SetCorrect();
  void SetWrong();
  void OnWake() override { _initialLocalPosition = transform->LocalPosition(); }

 private:
  Ref<ItemParticleSystem> _confettiParticle;
  Ref<SpriteRenderer> _backgroundImage;
  Ref<Sprite> _normalBackgroundSprite, _wrongBackgroundSprite, _correctBackgroundSprite;
  Vec3 _initialLocalPosition;
};

class ShapeCardsGame : public EducationalGames_GameBase {
  FIELDS(EducationalGames_GameBase, _tweaker, _clickDetector, _shapeDatasList, _answerCardsList, _colorDataList)
  void Activate(const StartData& startData) override;
  void CallHelper(bool isForced) override;

 protected:
  // Both lists are shuffled. The cards grow in when it has ended.
  virtual Routine Deal(Ref<AnswerCard> answer) = 0;
  virtual void HidePreview() {}
  void ScaleCard(const Ref<PreviewCard>& card, float scale);

  ClassifyAndSortingCardsTD _tweaker;
  std::vector<ShapeData> _shapeDatasList;
  std::vector<ColorsSharedData> _colorDatasList;
  std::vector<Ref<AnswerCard>> _answerCardsList;

 private:
  Routine StartSequence();
  Routine RoundFinishedSequence();
  Routine ResetCard(Ref<AnswerCard> answerCard, bool saysTryAgain);
  void CheckCardHit(Ref<Clickable> clickable);
  void SetRoundOpen(bool open);

  Ref<ClickDetector> _clickDetector;
  Ref<ColorDataContainer> _colorDataList;
  static constexpr int _roundsToPlay = 6;
  int _playedRoundCount = 0;
};

// All cards are alike but one.
class Game_Different : public ShapeCardsGame {
  FIELDS(ShapeCardsGame)

 private:
  Routine Deal(Ref<AnswerCard> answer) override;
};

// All cards differ; one is like the card above them.
class Game_Same : public ShapeCardsGame {
  FIELDS(ShapeCardsGame, _previewCard)

 private:
  Routine Deal(Ref<AnswerCard> answer) override;
  void HidePreview() override { ScaleCard(_previewCard, 0); }

  Ref<PreviewCard> _previewCard;
};

}  // namespace lumo::Educational::Shapes::Sorting
