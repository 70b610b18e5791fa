#pragma once

#include "educational/framework/game_base.h"
#include "toolkit/education/click_detector.h"

namespace lumo::Educational::Addition {

namespace WhichPicture {
// Cards draw from it without putting back.
struct ColorData {
  std::vector<Color> FontColors, FontOutlineColors;
  RECORD(FontColors, FontOutlineColors)
};
}  // namespace WhichPicture

// Template "AnswerCard": a number or a letter. Its game hears the tap from a ClickDetector and judges it.
class AnswerCard : public Clickable {
  FIELDS(Clickable, _backgroundImage, _normalBackgroundSprite, _wrongBackgroundSprite, _correctBackgroundSprite,
         _correctPaticles, AnswerText, _helperGlow, ResetCardScaleAfterWinningWithAnimation)
  bool IsCorrect = false;
  Ref<Label> AnswerText;
  bool ResetCardScaleAfterWinningWithAnimation = false;

  // Where the card stands now is its home; a label that flew away is back.
  void SetData(int number, const lumo::ColorData& colordata, bool isCorrect);
  void SetData(const std::string& letter, WhichPicture::ColorData& colordata, bool isCorrect);
  static void SetRandomBackgroundColor(const Ref<Renderer>& objToColor, std::vector<Color>& colors,
                                       bool backgroundColoringNeeded);

  // Silent. The wrong look stays until SetNormal.
  void SetNormal();
  void SetCorrect();
  void SetWrong();
  // For the game to run: StartRoutine(card->SetWrongSequence()).
  Routine SetCorrectSequence();
  Routine SetWrongSequence();

  void ResetScale() { Tween::Scale(this, 1, 0.15f); }
  void PlayStartAnimation(float cardAnimationDuration, Ref<AudioClip> cardAnimationSound);  // from the next frame on
  // The label flies to the target and stays beside it.
  void StartWinNumberAnimationSequence(float cardAnimationDuration, float delayBeforeAnimation,
                                       Ref<AudioClip> cardAnimationSound, Ref<Transform> targetTR);
  void PlayFinishAnimation() { StartRoutine(FinishAnimationSequence()); }

  void OnWake() override { RememberLabel(); }

  Ref<SpriteRenderer> _backgroundImage;
  Ref<Sprite> _normalBackgroundSprite, _wrongBackgroundSprite, _correctBackgroundSprite;
  Ref<ItemParticleSystem> _correctPaticles;
  Ref<HelperGlow> _helperGlow;

 protected:
  void Fill(std::string text, Color color, Color outline, bool isCorrect);
  void TurnToCorrect();
  Vec3 _initialLocalPosition;

 private:
  void RememberLabel();
  Routine FinishAnimationSequence();
  Vec3 _answerTextInitialPosition;
  Ref<Transform> _initialParentTR;
};

}  // namespace lumo::Educational::Addition
