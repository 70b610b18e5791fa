#pragma once

#include "educational/framework/game_base.h"

// The usual reactions to answers, and on them the games in which one tap on the right answer ends a round.
namespace lumo::Educational {

class EducationalGames_CommonActionsBase : public EducationalGames_GameBase {
 protected:
  void CorrectAction();  // the guide is happy and praises
  void WrongAction() { Mistake(); }
  Routine GameFinish();
};

// An answer that tells when it is tapped.
class ItemClickableBase : public Component, public PointerClickHandler {
  FIELDS(Component, _answerCollider, _answerID)
  Event<Ref<ItemClickableBase>> ClickableClickedEvent;
  Ref<Collider> _answerCollider;
  std::string _answerID;

  virtual void CorrectAction() {}
  virtual void ShakeObject(Callback<> afterRotatingAction) {}
  virtual Ref<Transform> GetContentTransform() { return transform; }  // where the effect plays and the hand points
  void OnPointerClick(PointerEvent& event) override { ClickableClickedEvent(this); }

  void SetID(std::string answerID) { _answerID = std::move(answerID); }
  const std::string& GetID() const { return _answerID; }
  void EnableCollider(bool enable) { _answerCollider->SetEnabled(enable); }
};

// A game's Activate calls Init and PrepareRound. Its PrepareRound calls this one, writes _correctAnswer and the items'
// ids and starts RoundStartSequence, which opens the round. The right tap closes it and starts RoundEndSequence, which
// ends with CheckForGameCompletion.
class EducationalGamesCommonMethodsBase : public EducationalGames_CommonActionsBase {
  FIELDS(EducationalGames_CommonActionsBase, _roundsToPlay, _correctParticle)

 protected:
  virtual void Init() {}
  virtual void PrepareRound() { onProgressUpdate(_roundsPlayed + 1, _roundsToPlay); }
  virtual Routine RoundStartSequence() { co_await NextFrame(); }
  virtual Routine RoundEndSequence() { co_await NextFrame(); }
  virtual void OnClickableClicked(Ref<ItemClickableBase> clickable);
  virtual void CheckForGameCompletion();
  void PlayParticle(const Ref<Transform>& particleTransform);

  int _roundsToPlay = 5, _roundsPlayed = 0;
  Ref<ItemParticleSystem> _correctParticle;
  std::string _correctAnswer;
  bool _isFirstRound = true;
};

// Lets the answers appear, with the sound and the timings of a game's tweaker.
template <class Answer, class Tweaker>
Routine SpawnOneByOne(std::vector<Ref<Answer>> answers, Tweaker td) {
  for (auto& answer : answers) {
    Sounds::Play(td.AnswerSpawnSound);
    answer->Spawn(td.AnswerSpawnTime, 1, td.AnswerSpawnEase);
    co_await Seconds(td.DelayAfterAnswerSpawn);
  }
}

}  // namespace lumo::Educational
