#pragma once

#include <set>

#include "framework/ui/buttons/button_physics.h"
#include "puzzles/scene/picture_round.h"

namespace lumo::Puzzles {

// A tap fills all parts of one colour slot; the round is done when each slot has been filled.
class FillRound : public PictureRound {
 public:
  void OnUpdate() override;
  const Layer* FirstUnfilled() const;

 protected:
  void Blank(Color color);
  void Activate() override;
  virtual Color ColorFor(const Layer& layer) const = 0;
  virtual bool GivesUp() const { return false; }
  virtual bool CanBeRubbed() const { return false; }  // a finger fills what it comes to, too

  int _currentClickCount = 0;

 private:
  void CheckScore();
  Routine StartTutorial();
  Tween AnimationTutorialHand(Vec2 part);

  std::set<int> _filledLayers;
  bool _isTouched = false;  // since the last look at the hint's clock
};

// The item is grey, and each part that is tapped or rubbed gets its own colour back.
class Puzzle_ColorFillSimple : public FillRound {
  FIELDS(PictureRound, minClickCount)

 private:
  void PrepareElement() override { Blank({0.5f, 0.5f, 0.5f, 1}); }
  Color ColorFor(const Layer& layer) const override;
  bool GivesUp() const override { return _currentClickCount > minClickCount + 1; }
  bool CanBeRubbed() const override { return true; }

  int minClickCount = 12;  // a child who only taps on and on is done, too
};

// The item is white, and the child picks any of its colours for any part.
class Puzzle_ColorFill : public FillRound {
  FIELDS(PictureRound, arrayPickers)
  void Init() override;

 private:
  void PrepareElement() override { Blank(Color::White); }
  void Activate() override;
  void Deactivate() override;
  Color ColorFor(const Layer&) const override { return _selectedColor; }
  void GenerateColorPicker();
  void Select(const Ref<SpriteRenderer>& picker);

  std::vector<Ref<SpriteRenderer>> arrayPickers;  // each with a ButtonPhysics and a "Ring"
  Color _selectedColor;
};

}  // namespace lumo::Puzzles
