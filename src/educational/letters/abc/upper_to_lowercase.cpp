#include "educational/letters/abc/alphabet_game.h"

namespace lumo::Educational::Letters {

struct UpperToLowerCaseTD {
  Ref<AudioClip> GSBoardAnimationSound, GSBoardTextAnimationSound, GSBalloonSpawnSound;
  float GSStartDelay, GSBoardAnimationDuration, GSDelayAfterBoardAnimation;
  float GSBoardTextAnimationDuration, GSDelayAfterBoardTextAnimation, GSBalloonSpawnDelay, GSDelayAfterBalloonsSpawn;

  // The capital flies to the board, and then leaves it (2).
  Ref<AudioClip> RGMovingTextAnimatonSound, RGMovingTextAnimationSound2, RGBoardTextAnimationSound;
  float RGStartDelay, RGMovingTextAnimationDuration, RGDelayAfterMovingTextAnimation, RGDelayAfterBalloonsFlyAway;
  float RGMovingTextAnimationDuration2, RGDelayAfterMovingTextAnimation2;
  float RGBoardTextAnimationDuration, RGDelayAfterBoardTextAnimation;

  Ref<AudioClip> FGBoardAnimationSound;
  float FGBoardAnimationDuration, FGDelayAfterBoardAnimation, FGDelayAfterCelebrate;
  RECORD(GSBoardAnimationSound, GSBoardTextAnimationSound, GSBalloonSpawnSound, GSStartDelay, GSBoardAnimationDuration,
         GSDelayAfterBoardAnimation, GSBoardTextAnimationDuration, GSDelayAfterBoardTextAnimation, GSBalloonSpawnDelay,
         GSDelayAfterBalloonsSpawn, RGMovingTextAnimatonSound, RGMovingTextAnimationSound2, RGBoardTextAnimationSound,
         RGStartDelay, RGMovingTextAnimationDuration, RGDelayAfterMovingTextAnimation, RGDelayAfterBalloonsFlyAway,
         RGMovingTextAnimationDuration2, RGDelayAfterMovingTextAnimation2, RGBoardTextAnimationDuration,
         RGDelayAfterBoardTextAnimation, FGBoardAnimationSound, FGBoardAnimationDuration, FGDelayAfterBoardAnimation,
         FGDelayAfterCelebrate)
};

class ItemHangingBoard : public Component {};

// A board shows a small letter: pop the balloon with its capital, which then flies up beside it.
class Game_UpperToLowercase : public LetterBalloonGame {
  FIELDS(LetterBalloonGame, _tweaker, _boardAnimStartLocationTR, _boardAnimEndLocationTR, _boardTR, _boardText,
         _movingText)
  UpperToLowerCaseTD _tweaker{};
  Ref<Transform> _boardAnimStartLocationTR, _boardAnimEndLocationTR, _boardTR;
  Ref<Label> _boardText, _movingText;

 private:
  Routine ShowQuestion() override {
    const UpperToLowerCaseTD& td = _tweaker;
    co_await Seconds(td.GSStartDelay);
    if (_playedRoundCount == 0) {
      MoveBoard(_boardAnimEndLocationTR, td.GSBoardAnimationDuration, Ease::OutBack, td.GSBoardAnimationSound);
      co_await Seconds(td.GSDelayAfterBoardAnimation);
    }
    _boardText->text = Alphabet::Of(_currentAnswer).lower;
    PopIn(_boardText, td.GSBoardTextAnimationDuration, td.GSBoardTextAnimationSound);
    co_await Seconds(td.GSDelayAfterBoardTextAnimation);
    co_await DealBalloons(td.GSBalloonSpawnSound, td.GSBalloonSpawnDelay);
    if (_playedRoundCount == 0) Sounds::Play(gameIntroductionAudio());
    co_await Seconds(td.GSDelayAfterBalloonsSpawn);
  }

  Routine ShowAnswer(Vec3 poppedAt) override {
    const UpperToLowerCaseTD& td = _tweaker;
    const bool last = IsLastRound();
    _movingText->text = _currentAnswer;
    _movingText->SetPosition(poppedAt);
    _movingText->transform->SetLocalScale(1);
    Sounds::Play(AskedLine());
    const Word& word = Alphabet::Of(_currentAnswer).words[0];  // "E, egg!"
    Sounds::Play(word.Line());
    onQuestionUpdated(LumoQuestion::OfSprite(word.Picture()));
    co_await Seconds(td.RGStartDelay);
    Tween::MoveLocal(_movingText, Vec3(), td.RGMovingTextAnimationDuration);
    Sounds::Play(td.RGMovingTextAnimatonSound);
    co_await Seconds(td.RGDelayAfterMovingTextAnimation);
    LetBalloonsGo();
    _keepsakes->Add()->Find("Text")->Get<Label>()->text = _currentAnswer + Alphabet::Of(_currentAnswer).lower;
    co_await Seconds(td.RGDelayAfterBalloonsFlyAway);
    PopOut(_movingText, td.RGMovingTextAnimationDuration2, td.RGMovingTextAnimationSound2);
    co_await Seconds(td.RGDelayAfterMovingTextAnimation2);
    PopOut(_boardText, td.RGBoardTextAnimationDuration, td.RGBoardTextAnimationSound);
    co_await Seconds(td.RGDelayAfterBoardTextAnimation);
    onQuestionHide();
    if (!last) co_return;
    MoveBoard(_boardAnimStartLocationTR, td.FGBoardAnimationDuration, Ease::InBack, td.FGBoardAnimationSound);
    co_await Seconds(td.FGDelayAfterBoardAnimation);
  }

  Routine TakeLeave() override {
    co_await Seconds(_tweaker.FGDelayAfterCelebrate);
    Sounds::Play("fx_tx_tessa_well_done");
  }

  void MoveBoard(const Ref<Transform>& to, float duration, Ease ease, const Ref<AudioClip>& sound) {
    Sounds::Play(sound);
    Tween::MoveLocal(_boardTR, to->LocalPosition(), duration).SetEase(ease);
  }

  void Touched(const Ref<Collider>& collider) override {
    if (collider->Get<ItemHangingBoard>()) Sounds::Play(AskedLine());
  }

  std::string AskedLine() const override { return Alphabet::Of(_currentAnswer).NameLine(); }
};

REGISTER_TYPE(Game_UpperToLowercase)
REGISTER_TYPE(ItemHangingBoard)

}  // namespace lumo::Educational::Letters
