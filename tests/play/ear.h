#pragma once

#include <string>

namespace lumo {

// What somebody in the next room would notice while a child plays. `Visitor` lets it listen after every frame.
class Ear {
 public:
  // What is wrong with what sounds now; nothing when all is well.
  std::string Listen(double seconds, bool isInGame = false);

 private:
  std::string ListenToSpeech(double seconds);
  std::string ListenToQuestions(double seconds);
  std::string ListenToMusic(double seconds, bool isInGame);

  std::string asking_, asked_;  // the question or instruction that sounds; the last one since a finger was there
  double sinceAsked_ = 0, length_ = 0;  // seconds, of that one
  double together_ = 0;                 // seconds for which two lines have sounded at once
  bool gameHasMusic_ = false;
  double clashing_ = 0, silent_ = 0;  // seconds for which two tunes have played, or none where one belongs
};

}  // namespace lumo
