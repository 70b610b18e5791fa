#pragma once

#include "framework/ui/audio/pooled_voice.h"

namespace lumo {

// One mouth: decides when a spoken line begins. Every sound that a voice.json tells of passes it by itself; "is" in the
// line's row says what it is.
//
// - A line waits until the one before it is over, and draws breath. Lines begin in the order in which they were due.
// - Praise cuts a question or an instruction short, and so does what answers the child's finger: who has begun to play
//   isn't talked over.
// - Of questions and instructions that wait, only the newest is said.
// - A correction isn't said over a question, nor after it: the question helps more.
// - What waits too long makes room for what came after it.
// - Greetings and thanks may sound in chorus.
class Speech : public Component {
 public:
  static bool IsSpeaking();  // or about to
  static bool IsLine(const AudioClip& clip);
  static const std::string& LastQuestion() { return Instance()->_question; }  // or instruction: the sound's name
  static void ForgetQuestion() { Instance()->_question.clear(); }
  static float SilentFor();  // seconds

  // For the voices alone: a line is asked for with its first frame, and begins when it may.
  static void Ask(const Ref<PooledVoice>& voice, float delay);
  static float SecondsLeft(const PooledVoice& voice);  // until it will be over

  static constexpr int kOrder = -60;  // before the voices count down
  void OnWake() override;
  void OnUpdate() override;

 private:
  struct Line {
    Ref<PooledVoice> voice;
    Ref<Voice> sound;
    std::string kind;
    double due;
    bool answersFinger, hasBegun = false, isDropped = false;
    float EndAfter(float seconds, double now) const;
  };

  static Ref<Speech> Instance();
  static bool AreChorus(const Line& one, const Line& other);
  static bool Cuts(const Line& line, const Line& speaking);
  void Add(const Ref<PooledVoice>& voice, float delay);
  void DropWaitingQuestion();
  void Drop(Line& line);
  void LetSpeak();
  bool MayBegin(size_t index);

  static inline Ref<Speech> _instance;
  std::vector<Line> _lines;  // in the order in which they are due
  std::string _question;
  double _now = 0, _lastTouch = -10, _lastEnd = 0;
};

}  // namespace lumo
