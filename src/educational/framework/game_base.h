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

using Lines = std::vector<std::string>;  // of which each has a clip
using StartData = Ref<EducationalGamesStartData>;

// The start data as the kind that a game needs; another kind is broken content.
template <class T>
const T& StartDataAs(const StartData& startData) {
  Ref<T> data = startData.As<T>();
  if (!data) throw DataError("the start data \"" + startData->name + "\" is not of the kind that its game needs");
  return *data;
}

// What a game does for a child who is wrong or idle. Its class or its template sets only what differs:
// "_help": { "until": "Game", "hand": 0 }.
struct Help {
  enum class Idle { First, Each, Never };
  enum class Until { None, Round, Game };
  Idle idle = Idle::First;    // the rounds in which an idle child gets the hand
  Until until = Until::None;  // for so long a right answer ends the hand, also the one after mistakes
  int hand = 2, words = 2;    // every so many mistakes bring it; with 0 none does
  std::string sound = "fx_wrong7", word = "fx_tx_lumo_try_again";
  float wordAfter = 0;     // seconds
  bool guideIsSad = true;  // at every second mistake
  RECORD(idle, until, hand, words, sound, word, wordAfter, guideIsSad)
};

// What the hand shows: a drag, or a tap where `to` is missing.
struct Move {
  Vec3 from;
  std::optional<Vec3> to;
  Ref<HelperGlow> glow;  // behind what is touched
  Ease ease = Ease::Linear;
  float seconds = 2;  // of a drag
};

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
  FIELDS(Component, _gameIntroductionAudio, _help)

  virtual void Warmup(const StartData& startData) {}    // nothing can be touched yet, and there is no hint hand
  virtual void Activate(const StartData& startData) {}  // the first round begins
  virtual void Cleanup() {}                             // the child leaves; the object is destroyed next

  // The next right move, or none yet. Asked only while the round is open.
  virtual std::optional<Move> NextMove() const { return {}; }
  virtual void CallHelper(bool isForced);  // the hand shows it
  virtual void ShowHelper() { CallHelper(false); }
  virtual void ForceHelper();  // also to who isn't idle, unless the game's rules are against it
  virtual bool IsRoundOpen() const { return _initialized; }
  virtual void RepeatQuestion() { PlayerTapEvent(); }  // the child is idle or at a loss; a tap may say less
  virtual void ShowIdleHint() {}                       // where no hand will come
  void CountForTheChild();                             // what is asked for, unless the child goes on by itself
  // After a single mistake that cut the question short. Of several clips the rest still comes by itself.
  virtual bool AsksAgainAtOnce() const { return !_speech.IsRunning(); }

  // The game raises these.
  Event<int, int> onProgressUpdate;  // the round now played, from 1, and how many there are
  Event<> onCorrectAction, onWrongAction;
  Event<LumoQuestion> onQuestionUpdated;
  Event<> onQuestionHide, ShapeResetEvent;
  Event<> BubbleTapAnimationEvent;  // pulses the loudspeaker of a spoken question
  Event<> onCelebrate, onComplete;  // once each, in this order; not every game raises the first
  // The lobby raises this, once, at the first of these two: all who celebrate join in.
  Event<> onParty;
  // The game may listen to these: a tap on the guide, and on its bubble.
  Event<> PlayerTapEvent, onWishBubbleTap;

  // The lobby sets these before Activate.
  Ref<Transform> questionPosition;  // in the bubble; answers may fly there
  float questionFontSize = 1;
  bool startedFromLobby = false;  // else the guide walked on to it
  void SetHelper(const Ref<EducationalGamesHelper>& helper);
  void ForceStopHelper();  // after a right answer
  int GetMistakeCount() const { return _totalMistakesCount; }

  Ref<AudioClip> gameIntroductionAudio() const;
  void SetGameIntroductionAudio(const Ref<AudioClip>& clip);

 protected:
  virtual void SetRoundOpen(bool open);               // answers count, and the hand may come
  void Mistake() { Mistake(++_totalMistakesCount); }  // after each wrong answer: all that `_help` says
  void Mistake(int count);                            // where a part of the game counts its own
  void ForgetMistakes();                              // the child is right, but the round goes on
  void StartHelper();                                 // an idle child gets the hand, if this is a round for it
  void ResetHelper();                                 // the child did something

  virtual void PlayQuestionAudio();  // the introduction, while the round is open
  void ListenToTheGuide();           // a tap on the guide plays it

  // What is made of several clips is said one after the other; who waits for _speech hears it out.
  void Speak(Lines lines);      // in place of what is being said so
  void SpeakNext(Lines lines);  // after it
  void StopSpeaking();

  virtual std::vector<Mover> ThingsToCount() const { return {}; }  // where their number is the question
  virtual Routine CountWhatIsAsked() { return CountAloud(ThingsToCount()); }

  Help _help;
  Ref<EducationalGamesHelper> _helper;
  RoutineHandle _speech;
  int _totalMistakesCount = 0;
  bool _initialized = false;  // the round is open

 private:
  Routine SayLines();
  bool HelpsIdleChild() const;
  Routine SayKindWord();
  Routine ShowTheWay();
  Routine HelpUntilTouched(Routine help);
  void StopHelp();
  Routine ExplainMistake(bool isAtALoss);
  Routine CountOnceAsked();
  std::string ClassName() const;
  Lines _linesToSay;
  std::string _spokenLine;
  double _lastCut = -1;      // game time
  bool _isCutShort = false;  // by what was said about the last mistake, and may have been the question
  RoutineHandle _kindWord, _helping, _watching;
  int _roundsOpened = 0;
  bool _isHandOver = false;
  Ref<AudioClip> _gameIntroductionAudio;
};

}  // namespace lumo::Educational
