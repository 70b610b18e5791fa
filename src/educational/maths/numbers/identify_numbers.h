#pragma once

#include "educational/framework/items/keepsakes.h"
#include "educational/maths/classic/classic_drag_game.h"
#include "educational/maths/classic/picture_group.h"

namespace lumo::Educational::Maths {

struct NumberSpriteVisuals {
  int number = 0;
  std::vector<Ref<Sprite>> arrayVisuals;
  RECORD(number, arrayVisuals)
};

// A game about one number. Its host is to it what a lobby is to other games, but starts it again for every number.
class MathGames_MiniGameBase : public ClassicDragGame {
  FIELDS(ClassicDragGame, SC_NumberVisuals)
  MathGames_MiniGameBase() { _help = {.idle = Help::Idle::Each, .until = Help::Until::Round}; }
  void Begin(const NumberSpriteVisuals& number, bool playIntroduction);
  void RepeatQuestion() override { Sounds::Play(gameIntroductionAudio()); }
  void ShowThingsIn(PictureGroup& other) const;  // the same, and as many

  Event<> onGreeting;   // before the guide's hello
  Event<Vec3> onAlive;  // the number leaves its figure, from there

 protected:
  virtual Routine IntroSequence() = 0;
  void ShowVisuals();
  void HideVisuals();
  bool IsOver(const DragItem& item, Vec3 place) const;
  void Accept(const DragItem& item, Vec3 place, float duration);
  Routine SayTheNumber();  // and praise; its things hop one after the other

  std::vector<Ref<PictureGroup>> SC_NumberVisuals;  // each shows the number as so many things
  NumberSpriteVisuals _current;

 private:
  Routine Introduce(bool withInstruction);
};

// Plays all its games with the first number, then all with the second, and so on.
class Game_IdentifyNumbers : public EducationalGames_GameBase {
  FIELDS(EducationalGames_GameBase, arrayMinigames, SC_ArrayNumberVisuals, _dancers)
  void Activate(const StartData& startData) override;
  bool IsRoundOpen() const override { return _currentGame && _currentGame->IsRoundOpen(); }
  std::optional<Move> NextMove() const override { return _currentGame->NextMove(); }
  void ForceHelper() override { _currentGame->ForceHelper(); }

 private:
  void LaunchGame();
  void JoinDancers(Vec3 from);
  Routine LoadNextGame();
  size_t GameCount() const { return _currentNumbers.size() * arrayMinigames.size(); }

  std::vector<Ref<MathGames_MiniGameBase>> arrayMinigames;
  std::vector<NumberSpriteVisuals> SC_ArrayNumberVisuals;
  Ref<Keepsakes> _dancers;  // numbers that have come alive watch from the board's edge; at the end they dance on it
                            // with their things
  Ref<MathGames_MiniGameBase> _currentGame;
  std::vector<int> _currentNumbers;
  size_t _playedGameCount = 0;
};

}  // namespace lumo::Educational::Maths
