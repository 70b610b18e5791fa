#pragma once

#include "educational/maths/numbers/identify_numbers.h"

namespace lumo::Educational::Maths {

// The pale digit that a card is dropped on.
class ItemNumberTarget : public Component {
  FIELDS(Component, Text_Number)
  Ref<Label> Text_Number;
  bool targetEnabled = true;

  void SetHighlighted(bool on);

 private:
  bool _isTargetHighlighted = false;
};

// The number flies off its outline and comes back at the side: drag each digit onto its outline.
class Game_PlaceNumbersV1 : public MathGames_MiniGameBase {
  FIELDS(MathGames_MiniGameBase, SC_ArrayItemDrags, SC_ArrayItemTargets, _restingPlaces, _fontSize, _restingFontSize,
         startedFromLobby)
  std::optional<Move> NextMove() const override;

 protected:
  virtual Routine ClearSequence();
  void ClearCards();

 private:
  Routine IntroSequence() override;
  Routine FinishSequence();
  void LayOut();
  void OnDragStart(const DragItem& card) override;
  void OnDrag(const DragItem& card) override;
  void OnDragEnd(const DragItem& card) override;
  void SendToRest(const DragItem& card);
  float Fitting(float fontSize) const { return _current.number < 10 ? fontSize : 0.53f * fontSize; }
  static bool Fits(const DragItem& card, const Ref<ItemNumberTarget>& target);

  // Two of each for every time the number is shown. A target's parent stands in the middle of the number.
  std::vector<DragItem> SC_ArrayItemDrags;
  std::vector<Ref<ItemNumberTarget>> SC_ArrayItemTargets;
  std::vector<Ref<Transform>> _restingPlaces;    // one for every time
  float _fontSize = 8.5f, _restingFontSize = 5;  // of a single digit; two are smaller
  std::vector<DragItem> _cards;                  // in this round
};

// Shows the number twice, and clears the things before the cards.
class Game_PlaceTheNumbersV2 : public Game_PlaceNumbersV1 {
  Routine ClearSequence() override;
};

}  // namespace lumo::Educational::Maths
