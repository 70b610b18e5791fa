#include "educational/letters/abc/alphabet_game.h"

namespace lumo::Educational::Letters {

struct UpperToLowerCaseTD {
  float GSStartDelay = 0.3f, BoardAnimationDuration = 0.7f, TextAnimationDuration = 0.3f;
  float RGStartDelay = 0.4f, RGMovingTextAnimationDuration = 0.6f, RGDelayAfterBalloonsFlyAway = 1.4f;
  RECORD(GSStartDelay, BoardAnimationDuration, TextAnimationDuration, RGStartDelay, RGMovingTextAnimationDuration,
         RGDelayAfterBalloonsFlyAway)
};

class ItemHangingBoard : public Component {};

// A board shows a small letter: pop the balloon with its capital, which then flies up beside it.
class Game_UpperToLowercase : public LetterBalloonGame {
  FIELDS(LetterBalloonGame, _tweaker, _boardAnimStartLocationTR, _boardAnimEndLocationTR, _boardTR, _boardText,
         _movingText)
  UpperToLowerCaseTD _tweaker;
  Ref<Transform> _boardAnimStartLocationTR, _boardAnimEndLocationTR, _boardTR;
  Ref<Label> _boardText, _movingText;

 private:
  Routine ShowQuestion() override {
    co_await Seconds(_tweaker.GSStartDelay);
    if (_playedRoundCount == 0) co_await MoveBoard(_boardAnimEndLocationTR, Ease::OutBack);
    _boardText->text = Alphabet::Of(_currentAnswer).lower;
    PopIn(_boardText, _tweaker.TextAnimationDuration, "fx_pop1");
    if (_playedRoundCount == 0) co_await Sounds::Say(gameIntroductionAudio());
    co_await Sounds::Say(AskedLine());
  }

  Routine ShowAnswer(Vec3 poppedAt) override {
    _movingText->text = _currentAnswer;
    _movingText->SetPosition(poppedAt);
    _movingText->transform->SetLocalScale(1);
    Sounds::Play(AskedLine());
    co_await Seconds(_tweaker.RGStartDelay);
    Tween::MoveLocal(_movingText, Vec3(), _tweaker.RGMovingTextAnimationDuration);
    Sounds::Play("fx_swoosh1");
    co_await Seconds(_tweaker.RGMovingTextAnimationDuration);
    LetBalloonsGo();
    co_await Seconds(_tweaker.RGDelayAfterBalloonsFlyAway);
    PopOut(_movingText, _tweaker.TextAnimationDuration, "fx_page15");
    co_await Seconds(_tweaker.TextAnimationDuration);
    PopOut(_boardText, _tweaker.TextAnimationDuration, "fx_page15");
    co_await Seconds(_tweaker.TextAnimationDuration);
    if (IsLastRound()) co_await MoveBoard(_boardAnimStartLocationTR, Ease::InBack);
  }

  Routine MoveBoard(Ref<Transform> to, Ease ease) {
    Sounds::Play("fx_swoosh2");
    Tween::MoveLocal(_boardTR, to->LocalPosition(), _tweaker.BoardAnimationDuration).SetEase(ease);
    co_await Seconds(_tweaker.BoardAnimationDuration);
  }

  void Touched(const Ref<Collider>& collider) override {
    if (collider->Get<ItemHangingBoard>()) Sounds::Play(AskedLine());
  }

  std::string AskedLine() const override { return Alphabet::Of(_currentAnswer).NameLine(); }
};

REGISTER_TYPE(Game_UpperToLowercase)
REGISTER_TYPE(ItemHangingBoard)

}  // namespace lumo::Educational::Letters
