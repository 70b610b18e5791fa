#pragma once

#include "educational/framework/click_game.h"
#include "educational/framework/fair_draw.h"
#include "educational/shapes/sizes/size_item.h"

// Two or three things of different size, and the guide asks for the bigger or the smaller one.
namespace lumo::Educational::Shapes::Sizes {

struct SizeGamesPairsData {
  Ref<Sprite> AnimalSprite, AnimalOutlineSprite;
  float AnimalScaleMultiplier = 1;
  bool RotateSprite = false;  // mirrored
  Vec2 SpriteOffset;
  std::string AnimalHeightValue;  // its size id
  RECORD(AnimalSprite, AnimalOutlineSprite, AnimalScaleMultiplier, RotateSprite, SpriteOffset, AnimalHeightValue)
};

// Things that are compared with each other.
struct SizeGamesPairs {
  int Round = 1;
  std::string PairType;
  std::vector<SizeGamesPairsData> SizePairsDataList;
  RECORD(Round, PairType, SizePairsDataList)
};

class SizeGamesHeightData : public EducationalGamesStartData {
  FIELDS(EducationalGamesStartData, SizeGamesPairsList)
  std::vector<SizeGamesPairs> SizeGamesPairsList;
};

// A game fills `_activeList` in PrepareRound, brings the things in and asks in StartGameSequence, and takes them out in
// RoundEndSequence, which ends with LeaveRound.
class Game_SizesBase : public EducationalGames_CommonActionsBase {
  FIELDS(EducationalGames_CommonActionsBase, _correctParticle, _twoObjectTransformsList, _threeObjectTransformsList,
         _roundsToPlay, _BiggerQuestion, _smallerQuestion, _useSuffix, _includeMedium, _biggerQuestionSfx,
         _smallerQuestionSfx, _biggestQuestionSfx, _smallestQuestionSfx)
  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;

 protected:
  virtual void SetData() = 0;  // this round's things and their places
  virtual Routine StartGameSequence() = 0;
  virtual Routine RoundEndSequence() = 0;
  bool IsLastRound() const { return _roundsPlayed + 1 == _roundsToPlay; }
  virtual int RoundsWithTwo() const { return _roundsToPlay; }  // the later ones have three things

  void ChooseQuestion();
  void SetQuestionValues(const std::string& biggerValue, const std::string& smallerValue);
  Routine AskQuestion();  // ends with the voice
  void SetRoundOpen(bool open) override;
  Routine LeaveRound(float pause);  // the question goes; after the pause comes the next round, or the end
  Ref<ItemSizesComparable> CorrectItem() const;
  const std::vector<Ref<Transform>>& Places() const;
  // One after the other, each with the sound.
  Routine SpawnAll(Ref<AudioClip> sound, float time, Ease ease, float delay, bool spawnWithGO, bool resizeCollider);
  Routine HideAll(Ref<AudioClip> sound, float time, Ease ease, float delay);
  template <class Item>
  void UseFirst(const std::vector<Ref<Item>>& items) {
    _activeList.clear();
    for (int i = 0; i < _comparableCount; ++i) _activeList.push_back(items.at(i));
  }

  std::vector<Ref<Transform>> _twoObjectTransformsList, _threeObjectTransformsList;
  int _roundsToPlay = 8, _roundsPlayed = 0, _comparableCount = 2;
  bool _useSuffix = true;
  bool _shakesContent = true;  // else the whole of a wrong thing
  std::string _biggerQuestionSfx, _smallerQuestionSfx, _biggestQuestionSfx, _smallestQuestionSfx, _sfxToPlay;
  SizeItems _activeList;

 private:
  void PrepareRound();
  void CheckForGameCompletion();
  void DrawQuestion();
  void TryPlayQuestionAudio();
  void OnObjectClicked(Ref<ItemSizesComparable> item);
  void CorrectAction(const Ref<ItemSizesComparable>& item);

  Ref<ItemParticleSystem> _correctParticle;
  // Stems of text keys: "LONG" with its suffix shows TEXT_SIZE_LONGER or TEXT_SIZE_LONGEST.
  std::string _BiggerQuestion, _smallerQuestion;
  bool _includeMedium = false;  // the bigger of two things is the medium one
  std::string _correctAnswer, _questionText;
  FairDraw<Ref<ItemSizesComparable>> _rightItem;
};

}  // namespace lumo::Educational::Shapes::Sizes
