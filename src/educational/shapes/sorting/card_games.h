#pragma once

#include "educational/framework/items/keepsakes.h"
#include "educational/shapes/one_right_card.h"
#include "engine/puppet/puppet.h"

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
class PreviewCard : public Component {
  FIELDS(Component, _shapeImage, _shapeStrokeImage)
  Ref<SpriteRenderer> _shapeImage, _shapeStrokeImage;

  void SetData(const ShapeData& shapeData, const ColorsSharedData& colorData);
};

// Its shape is drawn by a PreviewCard on the same object.
class AnswerCard : public OneRightCard {
  FIELDS(OneRightCard)
  void SetData(const ShapeData& shapeData, const ColorsSharedData& colorData, bool isCorrect);
  void ShowCorrect() override;
  void ShowWrong() override;  // it says what it shows
  void OnWake() override { _initialLocalPosition = transform->LocalPosition(); }
};

class ShapeCardsGame : public OneRightCardGame {
  FIELDS(OneRightCardGame, _tweaker, _shapeDatasList, _colorDataList, _nearColorDataList, _friend, _keepsakes)

 protected:
  // Both lists are shuffled. The cards grow in when it has ended.
  virtual Routine Deal(Ref<OneRightCard> answer) = 0;
  virtual void HidePreview() {}
  virtual void Keep() { _keepsakes->Add(); }
  void ScaleCard(const Mover& card, float scale);

  ClassifyAndSortingCardsTD _tweaker;
  std::vector<ShapeData> _shapeDatasList;
  std::vector<ColorsSharedData> _colorDatasList;
  Ref<Keepsakes> _keepsakes;

 private:
  Routine RoundStartSequence() override;
  Routine RoundEndSequence() override;

  Ref<ColorDataContainer> _colorDataList, _nearColorDataList;
  Ref<Puppet> _friend;  // gets the right card
};

// All cards are alike but one.
class Game_Different : public ShapeCardsGame {
  FIELDS(ShapeCardsGame)

 private:
  Routine Deal(Ref<OneRightCard> answer) override;
  void Keep() override;
};

// All cards differ; one is like the card above them.
class Game_Same : public ShapeCardsGame {
  FIELDS(ShapeCardsGame, _previewCard)

 private:
  Routine Deal(Ref<OneRightCard> answer) override;
  void HidePreview() override { ScaleCard(_previewCard, 0); }

  Ref<PreviewCard> _previewCard;
};

}  // namespace lumo::Educational::Shapes::Sorting
