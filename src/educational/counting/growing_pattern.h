#pragma once

#include "educational/counting/counting_game.h"
#include "educational/counting/pattern_generators.h"
#include "educational/framework/fair_draw.h"
#include "educational/framework/items/keepsakes.h"

// A row of insects ends in a bubble with a question mark; the child taps the one of two insects that comes next.
namespace lumo::Educational::Counting {

class PatternGamesInsectStarterData : public EducationalGamesStartData {
  FIELDS(EducationalGamesStartData, GameIntroAudio, InsectList, InsectPatternDataList, PatternList)
  Ref<AudioClip> GameIntroAudio;
  std::vector<std::string> InsectList;  // the names that rows are drawn from
  std::vector<InsectPatternData> InsectPatternDataList;
  std::vector<std::string> PatternList;  // a key for each round
};

struct GrowingPatternTD {
  float DelayBeforeGameStart = 0.3f, PatternSpawnTime = 0.2f, DelayAfterPatternSpawn = 0.2f;
  float DelayAfterAllPatternSpawn = 0.4f, AnswerSpawnTime = 0.4f, DelayAfterAnswerSpawn = 0.4f;
  float CorrectAnswerMoveTime = 0.4f, AnswerHideTime = 0.4f, DelayAfterAllAnswerHide = 0.4f;
  float DelayBeforePatternHide = 1.7f, PatternHideTime = 0.1f, DelayAfterPatternHide = 0.1f;
  Ease PatternSpawnEase = Ease::InSine, AnswerSpawnEase = Ease::InSine, CorrectAnswerMoveEase = Ease::InSine;
  Ease AnswerHideEase = Ease::InSine, PatternHideEase = Ease::OutSine;
  Ref<AudioClip> PatternSpawnSound, AnswerSpawnSound, CorrectAnswerMoveSound, PatternHideSound;
  RECORD(DelayBeforeGameStart, PatternSpawnTime, DelayAfterPatternSpawn, DelayAfterAllPatternSpawn, AnswerSpawnTime,
         DelayAfterAnswerSpawn, CorrectAnswerMoveTime, AnswerHideTime, DelayAfterAllAnswerHide, DelayBeforePatternHide,
         PatternHideTime, DelayAfterPatternHide, PatternSpawnEase, AnswerSpawnEase, CorrectAnswerMoveEase,
         AnswerHideEase, PatternHideEase, PatternSpawnSound, AnswerSpawnSound, CorrectAnswerMoveSound, PatternHideSound)
};

// A place of the row.
class ItemInsectPattern : public Component {
  FIELDS(Component, _insectBodyRenderer, _insectHeadRenderer, _BubbleGO, _insectGO, _contentGO, _bubbleParticle)
  Ref<SpriteRenderer> _insectBodyRenderer, _insectHeadRenderer;  // either may be missing
  Ref<SceneObject> _BubbleGO, _insectGO;
  Ref<SceneObject> _contentGO;  // the right answer flies into it
  Ref<ItemParticleSystem> _bubbleParticle;

  void SetData(const InsectPatternData& insectData);
  void SetQuestionMark();
  void PopBubble();
  virtual void Spawn(float time, float scale, Ease ease) { GrowIn(transform, scale, time, ease); }
  virtual void Hide(float time, float scale, Ease ease, Callback<> AfterHideAction = {});
};

// An insect in a bubble.
class ItemInsectAnswer : public ItemCountingClickable {
  FIELDS(ItemCountingClickable, _insectBodyRenderer, _insectHeadRenderer, _bubbleWrongGO, _bubbleRendererGO,
         _bubblePopParticle)
  Ref<SpriteRenderer> _insectBodyRenderer, _insectHeadRenderer;
  Ref<SceneObject> _bubbleWrongGO, _bubbleRendererGO;
  Ref<ItemParticleSystem> _bubblePopParticle;

  void SetData(const InsectPatternData& insectData);
  void ShakeObject(Callback<> afterRotatingAction) override;
  void MoveCorrectAnswer(const ItemInsectPattern& place, float time, Ease ease);  // the bubble pops and stays behind
  void ResetAnswer();
};

class Game_GrowingPattern : public CountingGamesBase {
  FIELDS(CountingGamesBase, _tweaker, _insectPatternList, _insectAnswerList, _placesInRound, _hotel)
  void Activate(const StartData& startData) override;

 private:
  void Init() override;
  void FillPatternHelper();
  void PrepareRound() override;
  void SetPattern();
  std::string NameOf(const InsectPatternData& insect) const;
  void MoveIn(ItemInsectPattern& asked);
  Routine RoundStartSequence() override;
  Routine RoundEndSequence() override;
  Routine ClearRow(Ref<ItemInsectAnswer> placed);

  GrowingPatternTD _tweaker;
  std::vector<Ref<ItemInsectPattern>> _insectPatternList;
  std::vector<Ref<ItemInsectAnswer>> _insectAnswerList;  // two
  std::vector<int> _placesInRound;                       // rounds may end early; empty: all have every place
  Ref<Keepsakes> _hotel;                                 // of those who were asked for; or none
  std::vector<Ref<ItemInsectPattern>> _row;              // the places of this round
  FairDraw<Ref<ItemInsectAnswer>> _rightAnswer;
  InsectPatternData _answer;
  InsectPatternHelper _insectPatternHelper;
  std::vector<InsectPatternData> _insectPatternDataList;
  std::vector<std::string> _patternList, _insectNamesList;
  std::vector<bool> _isFirstKind;  // of each place
};

}  // namespace lumo::Educational::Counting
