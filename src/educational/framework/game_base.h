#pragma once

#include "educational/framework/count_aloud.h"
#include "educational/framework/hint_hand.h"
#include "educational/framework/sounds.h"
#include "framework/ui/item_particle_system.h"
#include "framework/ui/utils.h"
#include "toolkit/education/education_data.h"

namespace lumo::Educational {

// The family of a lobby. Games that serve several have a `_gameType` of their own.
enum class GameType {
  ABC,
  MATH,
  SHAPES,
  COMPARING,
  SIZES,
  FRACTIONS,
  NUMBERS_COUNTING,
  TIME,
  ADDITIONS,
  SUBTRACTIONS,
  CLASSIFYINGANDSORTING,
  BLENDING,
  THREEDIMENSIONALSHAPES,
  PHONICS,
  SIGHTWORDS
};

enum class LUMO_QUESTION_TYPE { Text, Sprite, Audio, Shape };

// What the guide shows in its bubble: onQuestionUpdated(LumoQuestion::OfText("3")).
struct LumoQuestion {
  LUMO_QUESTION_TYPE type = LUMO_QUESTION_TYPE::Text;
  std::string textValue;
  Ref<Sprite> spriteValue;
  Ref<AudioClip> audioClip;
  ShapePropertiesData shapePropertiesData;

  static LumoQuestion OfText(std::string text) { return {.textValue = std::move(text)}; }
  // A word for those who can read, below a picture that says the same: "TEXT_ASK_MORE" has the sprite "ask_more".
  static LumoQuestion OfWord(const std::string& textKey);
  static LumoQuestion OfSprite(Ref<Sprite> sprite) {
    return {.type = LUMO_QUESTION_TYPE::Sprite, .spriteValue = std::move(sprite)};
  }
  static LumoQuestion OfAudio(Ref<AudioClip> clip = nullptr) {
    return {.type = LUMO_QUESTION_TYPE::Audio, .audioClip = std::move(clip)};
  }
  static LumoQuestion OfShape(ShapePropertiesData shape) {
    return {.type = LUMO_QUESTION_TYPE::Shape, .shapePropertiesData = std::move(shape)};
  }
};

using StartData = Ref<EducationalGamesStartData>;

// The start data as the kind that a game needs; another kind is broken content.
template <class T>
const T& StartDataAs(const StartData& startData) {
  Ref<T> data = startData.As<T>();
  if (!data) throw DataError("the start data \"" + startData->name + "\" is not of the kind that its game needs");
  return *data;
}

// A colour moved that share of the way to black: for outlines.
inline Color Darker(Color color, float share) { return Lerp(color, Color::Black, share); }

// The front-most thing of that kind under a point.
template <class T>
Ref<T> ItemAt(Vec2 point) {
  for (auto& collider : Query::AllAt(point))
    if (Ref<T> item = collider->Get<T>()) return item;
  return nullptr;
}

// Root of every educational game, and all that a game and its lobby know of each other. The lobby copies the game's
// template onto ground that is still scrolling in and calls Warmup; Activate follows when the game has come to rest at
// the world's origin. An object is played once.
class EducationalGames_GameBase : public Component {
  FIELDS(Component, _gameIntroductionAudio)

  virtual void Warmup(const StartData& startData) {}    // nothing can be touched yet, and there is no hint hand
  virtual void Activate(const StartData& startData) {}  // the first round begins
  virtual void Cleanup() {}                             // the child leaves; the object is destroyed next

  // Points the hand at the next right move. It may be asked at any time after Activate, and then shows nothing when
  // there is nothing to do.
  virtual void CallHelper(bool isForced) {}
  virtual void ShowHelper() { CallHelper(false); }
  virtual void ForceHelper() { CallHelper(true); }
  virtual void RepeatQuestion() { PlayerTapEvent(); }  // the child is idle or at a loss
  virtual void ShowIdleHint() {}                       // where no hand will come
  void CountForTheChild();                             // what is asked for, unless the child goes on by itself

  // The game raises these.
  Event<int, int> onProgressUpdate;  // the round now played, from 1, and how many there are
  Event<> onCorrectAction, onWrongAction;
  Event<LumoQuestion> onQuestionUpdated;
  Event<> onQuestionHide, ShapeResetEvent;
  Event<> BubbleTapAnimationEvent;  // pulses the loudspeaker of a spoken question
  Event<> onParty;                  // what was won celebrates, where the guide joins in only later
  Event<> onCelebrate, onComplete;  // once each, in this order
  // The game may listen to these: a tap on the guide, and on its bubble.
  Event<> PlayerTapEvent, onWishBubbleTap;

  // The lobby sets these before Activate.
  Ref<Transform> questionPosition;  // in the bubble; answers may fly there
  float questionFontSize = 1;
  bool startedFromLobby = false;  // else the guide walked on to it
  void SetHelper(const Ref<EducationalGamesHelper>& helper);
  void ForceStopHelper();
  void NotePartyBegins() {
    if (!_partyBegan) _partyBegan = Time::Now();
  }
  int GetMistakeCount() const { return _totalMistakesCount; }

  Ref<AudioClip> gameIntroductionAudio() const;
  void SetGameIntroductionAudio(const Ref<AudioClip>& clip);

 protected:
  // Each does nothing without a hand.
  void ArmHelper();  // ShowHelper comes when the child is idle
  void ResetHelper();
  void DisableHelper() { ForceStopHelper(); }
  bool CanHint() const { return _initialized && _helper && !_helper->IsHelperDisabled(); }

  virtual void PlayQuestionAudio();  // the introduction, while the round is open
  void ListenToTheGuide();           // a tap on the guide plays it

  // Counts it, and tells whether it is a second, fourth, sixth ... one: those get help. After the kind word what is to
  // be counted is counted, the question comes once more, and the hand shows the answer.
  bool CountMistake();
  void AnswerMistakeWith(const std::string& tryAgainLine);  // every second one gets that kind word and the hint

  virtual std::vector<Mover> ThingsToCount() const { return {}; }  // where their number is the question
  virtual Routine CountWhatIsAsked() { return CountAloud(ThingsToCount()); }
  void BeginParty();
  // Waits until it has lasted four seconds, from here on unless it has begun. Of these the game itself waits the last.
  Routine Party(float lastSeconds = 0);

  Ref<EducationalGamesHelper> _helper;
  int _totalMistakesCount = 0;
  bool _initialized = false;  // the round is open

 private:
  Routine HelpUntilTouched(Routine help);
  void StopHelp();
  Routine ExplainMistake(int hintsShown);
  void ShowTheWay(int hintsShown);
  std::string ClassName() const;
  RoutineHandle _helping, _watching;
  std::optional<double> _partyBegan;
  Ref<AudioClip> _gameIntroductionAudio;
};

}  // namespace lumo::Educational
