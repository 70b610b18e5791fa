#pragma once

#include "educational/framework/game_base.h"
#include "educational/framework/items/scene_objects_animator.h"
#include "toolkit/education/click_detector.h"
#include "toolkit/layout/item_sprite_sizer.h"
#include "toolkit/sequencing/lumo_animator.h"

// Games in which the child taps the right things among several.
namespace lumo::Educational {

// item->SetData({.Sprite = apple, .IsCorrect = true}). Picture and text are always taken, the rest when it is given.
struct TapItemBaseParameters {
  Ref<lumo::Sprite> Sprite;
  bool IsCorrect = false;
  std::string MainText;
  std::optional<ColorsSharedData> ColorSharedData;
  std::optional<lumo::ColorData> ColorData;
  Ref<lumo::Sprite> Background, AdditionalSprite, Stroke;
};

// Templates "TapItem" and "TapCard". Every part but the collider may be missing.
class EducationalTapItemBase : public Clickable {
  FIELDS(Clickable, IsCorrect, IsActive, _useAnimationSystem, _lumoAnimator, _useNewAudioSystem, _correctSound,
         _strokeImage, _itemSpriteSizer, _correctPaticles, _backgroundImage, _objectImage, _additionalSpriteImage,
         _mainText, _helperGlow)
  bool IsCorrect = false;
  bool IsActive = false;  // not answered yet
  Vec3 InitialPosition;   // in the world

  virtual void SetData(const TapItemBaseParameters& parameters);  // where it stands now is its home
  virtual void ResetPosition() { SetPosition(InitialPosition); }
  virtual void SetCorrect(bool doesScale = true);
  virtual void SetWrong();
  virtual void SetInitialPosition() { InitialPosition = Position(); }
  virtual void SetInitialPosition(Vec3 position) { InitialPosition = position; }
  void PlayAnimation(const std::string& animationID);

  bool _useAnimationSystem = false;  // it reacts with the clips "CorrectAnimation" and "WrongAnimation"
  Ref<LumoAnimator> _lumoAnimator;
  bool _useNewAudioSystem = false;
  Ref<AudioTrackBaseSO> _correctSound;
  Ref<SpriteRenderer> _strokeImage, _backgroundImage, _objectImage, _additionalSpriteImage;
  Ref<ItemSpriteSizer> _itemSpriteSizer;
  Ref<ItemParticleSystem> _correctPaticles;
  Ref<Label> _mainText;
  Ref<HelperGlow> _helperGlow;

 protected:
  void Shake();
};

// A game overrides the two sequences:
//
//   StartRoundStartActions();   fill the items, bring them in;
//   co_await EducationalTapGameBase::StartRoundSequence();
//
//   FinishRoundStartActions();  praise, take them out;
//   co_await EducationalTapGameBase::FinishRoundSequence();
class EducationalTapGameBase : public EducationalGames_GameBase {
  FIELDS(EducationalGames_GameBase, _tapItemsList, _clickDetector, _useNewAudioSystem, _tryAgainSound,
         _roundFinishedSoundsList, _gameFinishedSound, _playQuestionEachRound, _roundFinishDelay, _roundsToPlay)
  std::vector<Ref<EducationalTapItemBase>> _tapItemsList;

  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;

 protected:
  EducationalTapGameBase() {
    _help = {.until = Help::Until::Game, .hand = 0, .word = "fx_tx_try_again", .guideIsSad = false};
  }
  void PlayQuestionAudio() override;
  virtual Routine StartRoundSequence();   // opens the round
  virtual Routine FinishRoundSequence();  // goes on to the next one, or ends the game
  virtual void CheckWin();
  void StartRoundStartActions();
  void FinishRoundStartActions();
  void CheckClick(Ref<Clickable> clickable);
  virtual void SayWhatItIs(const Ref<EducationalTapItemBase>& wrongItem) {}
  void SetRoundOpen(bool open) override;
  // One after the other, with the sound and the timings of a game's tweaker.
  template <class Tweaker>
  void ScaleItems(float scale, const Tweaker& td) {
    SceneObjectsAnimator::AnimateObjects(this, _tapItemsList, {scale, scale, scale}, td.SGShapeAnimationTime,
                                         td.SGShapeAnimationSound, true, true, td.SGShapeAnimationDelay);
  }

  Ref<ClickDetector> _clickDetector;  // made when missing
  bool _useNewAudioSystem = false;    // the tracks below instead of sounds by name
  Ref<AudioTrackBaseSO> _tryAgainSound, _gameFinishedSound;
  std::vector<Ref<AudioTrackBaseSO>> _roundFinishedSoundsList;
  bool _playQuestionEachRound = false;
  float _roundFinishDelay = 0.5f;
  int _roundsToPlay = 3, _roundsPlayed = 0, _correctClickedCount = 0;

 private:
  Ref<EducationalTapItemBase> NextCorrectItem() const;
};

}  // namespace lumo::Educational
