/*
 * Declares a counting game with two answer panels and the timings that pace it. The game picks a
 * number and hands each panel its count, which the panel turns into its id, its visible ducks and
 * its width; the question then decides which id is right. The row and both panels keep a full list
 * of ducks and an active list, which is the front part of the full one and is rebuilt each round.
 * A panel's Init must run before its first SetCountable.
 */
#pragma once

#include "educational/counting/counting_game.h"
#include "educational/framework/fair_draw.h"

// A row of ducks, and two panels with one duck more and one less: the child taps the one that is asked for.
namespace lumo::Educational::Counting {

// A panel that is as wide as its ducks need. It stands where its first duck is, and turns about its middle.
class ItemAnswerContainer : public ItemCountingClickable {
  FIELDS(ItemCountingClickable, _panelRenderer, _panelShade, _countableList, _panelContentTR, _spriteSizeX)

  void Init();
  void SetCountable(int countableAmount);  // as its id too; they are hidden at first
  // The reference shows the current round's ducks; the next SetCountable empties and refills the
  // same list.
  const std::vector<Ref<ItemCountable>>& GetCountableList() const { return _countableActiveList; }
  void Spawn(float time, float scale, Ease ease) override;
  void Hide(float time, float scale, Ease ease, Callback<> AfterHideAction = {}) override;
  void CorrectAction() override;
  void ShakeObject(Callback<> afterRotatingAction) override;
  // The pivot at the panel's middle, not the panel's own transform, which stands at the first
  // duck.
  Ref<Transform> GetContentTransform() override { return _contentTr; }

 private:
  void ScaleSpriteBasedOnCountable();
  Ref<SpriteRenderer> _panelRenderer;
  Ref<SpriteRenderer> _panelShade;  // pale, within the panel's rim
  // _countableList must hold at least as many ducks as the highest count asked of it, as
  // SetCountable reads it with a checked index.
  std::vector<Ref<ItemCountable>> _countableList, _countableActiveList;
  Ref<Transform> _panelContentTR;  // the ducks, below _contentTr
  float _spriteSizeX = 2.5f;       // for each duck beyond the first
  // The widths for a single duck. Each new width is worked out from these and not from the last
  // one, so the panel doesn't grow from round to round.
  float _defSpriteSizeX = 0, _defShadeSizeX = 0;
};

// Times are in seconds. A delay starts together with the movement it follows, not when that has
// ended: a panel that takes 0.4 to grow with a delay of 0.4 is done just as the next step begins.
struct OneMoreOneLessTD {
  float DelayBeforeRoundStart = 0.1f, DucksPromptSpawnTime = 0.1f, DelayAfterSingleDucksPromptSpawn = 0.1f;
  float DelayAfterAllDucksPromptSpawn = 0.1f, AnswerSpawnTime = 0.4f, DelayAfterAnswerSpawn = 0.4f;
  float DelayAfterAllAnswersSpawn = 0.1f, DuckSpawnTime = 0.1f, DelayAfterSingleDuckSpawn = 0.1f;
  float DelayAfterAllDuckSpawn = 0.1f, DelayAfterQuestionBubbleSpawn = 0.5f, DelayBeforeRoundEnd = 1;
  float DucksPromptHideTime = 0.1f, DelayAfterSingleDucksPromptHide = 0.1f, DelayAfterAllDucksPromptHide = 0.1f;
  float AnswerHideTime = 0.4f, DelayAfterAnswerHide = 0.4f, DelayAfterQuestionBubbleHide = 0.5f;
  Ease DucksPromptSpawnEase = Ease::InQuad, AnswerSpawnEase = Ease::InSine, DuckSpawnEase = Ease::InQuad;
  Ease DucksPromptHideEase = Ease::InQuad, AnswerHideEase = Ease::OutSine;
  Ref<AudioClip> DucksPromptSpawnSound, AnswerSpawnSound, DuckSpawnSound, DucksPromptHideSound, AnswerHideSound;
  RECORD(DelayBeforeRoundStart, DucksPromptSpawnTime, DelayAfterSingleDucksPromptSpawn, DelayAfterAllDucksPromptSpawn,
         AnswerSpawnTime, DelayAfterAnswerSpawn, DelayAfterAllAnswersSpawn, DuckSpawnTime, DelayAfterSingleDuckSpawn,
         DelayAfterAllDuckSpawn, DelayAfterQuestionBubbleSpawn, DelayBeforeRoundEnd, DucksPromptHideTime,
         DelayAfterSingleDucksPromptHide, DelayAfterAllDucksPromptHide, AnswerHideTime, DelayAfterAnswerHide,
         DelayAfterQuestionBubbleHide, DucksPromptSpawnEase, AnswerSpawnEase, DuckSpawnEase, DucksPromptHideEase,
         AnswerHideEase, DucksPromptSpawnSound, AnswerSpawnSound, DuckSpawnSound, DucksPromptHideSound, AnswerHideSound)
};

class Game_OneMoreOneLess : public CountingGamesBase {
  FIELDS(CountingGamesBase, _tweaker, _answerContainerFirst, _answerContainerSecond, _duckCountableList,
         _introMoreSound, _introLessSound)
  void Activate(const StartData& startData) override;
  void Cleanup() override;

 private:
  using Ducks = std::vector<Ref<ItemCountable>>;
  void Init() override;
  void PrepareRound() override;
  void ChooseNumber();
  // Call it once a round, since each call tosses a coin and adds to the tallies.
  bool DrawWhetherMore();
  void AssignCorrectAnswer(bool isMore, int number);
  void SetColors();
  Routine RoundStartSequence() override;
  Routine RoundEndSequence() override;
  void RepeatQuestion() override;
  std::vector<Mover> ThingsToCount() const override;  // the row; the child chooses between the others
  // Changes the active row, so whatever relies on the round's starting number has to come before
  // it.
  void ShowOneMoreOrLess();
  const std::string& SpokenQuestion() const { return _asksForMore ? _introMoreSound : _introLessSound; }
  // The ducks are taken by value because the routine outlives the call; its copy stays whole
  // across the waits even if the row's list changes.
  Routine ScaleOneByOne(Ducks ducks, float scale, float time, Ease ease, float delay, Ref<AudioClip> sound);
  std::vector<Ref<ItemAnswerContainer>> Panels() const { return {_answerContainerFirst, _answerContainerSecond}; }

  OneMoreOneLessTD _tweaker;
  Ref<ItemAnswerContainer> _answerContainerFirst, _answerContainerSecond;
  Ducks _duckCountableList, _duckCountableActiveList;
  // Runs parallel to _duckCountableList, with one place for each duck by index.
  std::vector<Vec3> _duckPlaces;
  std::string _introMoreSound, _introLessSound;
  // Set before the round's sequence starts and kept to its end, as the spoken question, its
  // repeats and the final change of the row must agree.
  bool _asksForMore = false;
  // These run on from round to round; the balance from the fifth round on depends on it.
  int _moreDrawn = 0, _lessDrawn = 0;
  FairDraw<Ref<ItemAnswerContainer>> _rightPanel;
};

}  // namespace lumo::Educational::Counting
