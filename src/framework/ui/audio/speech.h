#pragma once

#include "framework/ui/audio/pooled_voice.h"

namespace lumo {

// One mouth: decides when a spoken line begins. Every sound that a voice.json tells of passes it by itself; "is" in the
// line's row says what it is.
//
// - A line waits until the one before it is over, and draws breath. Lines begin in the order in which they were due.
// - Praise comes with the deed: names that wait come after it, also those that were asked for in the same frame.
// - Who is quick isn't praised again before the name of what was right, nor within a second of the last praise.
// - Praise cuts a question or an instruction short, and so does what answers the child's finger: who has begun to play
//   isn't talked over.
// - Of questions and instructions that wait, only the newest is said, and none that the child has answered meanwhile.
// - A game's closing line is never dropped, and waits for all before it.
// - What is said about a mistake waits its turn, and lapses with the next right answer.
// - Praise that waits lapses with a mistake.
// - What waits too long makes room for what came after it, but not the name that is to follow praise or "Well done!".
// - Greetings and thanks may sound in chorus.
// - A name that has just answered a touch isn't said again at once: the number that was tapped, and is then counted.
//
// `--verbose` tells of each line when it is asked for, waits, begins and is dropped.
class Speech : public Component {
 public:
  static bool IsSpeaking();  // or about to
  static Routine Silence();  // who counts aloud waits for it: some languages need longer than the pace
  static bool IsLine(const AudioClip& clip);
  static const std::string& LastQuestion() { return Instance()->_question; }  // or instruction: the sound's name
  static float SinceQuestion();                                               // seconds since it was asked
  static void ForgetQuestion() { Instance()->_question.clear(); }
  static bool IsAsking();       // or about to, or it was heard out since the last mistake
  static bool IsQuestionCut();  // by a name that answered a touch, and the child hasn't been right since it was asked
  // Names asked for in this frame are about it.
  static void NoteMistake();
  static bool IsLastAnswerWrong() { return Instance()->_isLastWrong; }
  static void ForgetMistakes();  // the child is right: nor is a question that still waits asked any more
  static void DropNames();       // that wait, when something else is held
  static void CutQuestion();     // that is asked, or waits to be
  static bool AskAgain(const std::string& question = LastQuestion());     // when the hand shows itself in silence
  static bool MayAskAgain(const std::string& question = LastQuestion());  // of several clips; then it counts as said
  // Who touches nothing hears what to do three times more, each after a longer while: then nobody is there. Whoever
  // says something again unasked asks this first; true when it is time, and then it counts as said.
  static bool IsTimeToRemind();
  // No finger for minutes. What speaks or chimes again and again by a rhythm of its own is silent then.
  static bool IsNobodyThere();
  static float SilentFor();  // seconds

  // For the voices alone: a line is asked for with its first frame, and begins when it may.
  static void Ask(const Ref<PooledVoice>& voice, float delay);
  static bool Says(const PooledVoice& voice);          // or will; not what is being broken off
  static float SecondsLeft(const PooledVoice& voice);  // until it will be over

  static constexpr int kOrder = -60;  // before the voices count down
  void OnWake() override;
  void OnUpdate() override;
  void OnLateUpdate() override;

 private:
  struct Line {
    Ref<PooledVoice> voice;
    Ref<Voice> sound;
    std::string name, kind;
    double due;
    bool answersFinger, hasBegun = false, isDropped = false, followsPraise = false;
    std::string waitsFor;

    bool IsOver() const;
    bool IsLeaving() const;  // somebody breaks it off
    float EndAfter(float seconds, double now) const;
  };

  static Ref<Speech> Instance();
  std::vector<Line>::iterator LineOf(const PooledVoice& voice);
  static bool AreChorus(const Line& one, const Line& other);
  bool Cuts(const Line& line, const Line& speaking) const;
  bool GoesFirst(const Line& line, const Line& waiting) const;
  std::string NameOwed() const;
  void Add(const Ref<PooledVoice>& voice, float delay);
  void NoteTouches();
  void ForgetWhatIsOver();
  void DropWaitingQuestion(const std::string& why, bool isAnswered);
  void DropMistakes();
  void Drop(Line& line, const std::string& why);
  bool HasJustBeenSaid(const Line& line) const;
  bool MayBegin(size_t index);
  void Begin(Line& line);
  void Tell(const Line& line, const std::string& what) const;

  static inline Ref<Speech> _instance;
  std::vector<Line> _lines;  // in the order in which they are said
  std::string _question;
  std::string _answer;       // the name that the last touch was answered with
  bool _hasPraised = false;  // with the last line
  bool _isQuestionCut = false, _isLastWrong = false;
  double _now = 0, _questionTime = 0, _questionHeard = -1, _lastTouch = -10, _lastBusy = 0, _lastEnd = 0,
         _lastReminder = 0, _lastMistake = -1, _lastRight = -1;
  int _reminders = 0;  // since the child was busy
};

}  // namespace lumo
