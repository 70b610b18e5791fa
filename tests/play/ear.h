#pragma once

#include <string>

namespace lumo {

// What somebody in the next room would notice while a child plays. `Visitor` lets it listen after every frame.
class Ear {
 public:
  // What is wrong with what sounds now; nothing when all is well.
  std::string Listen(double seconds);

 private:
  std::string ListenToSpeech(double seconds);

  double together_ = 0;  // seconds for which two lines have sounded at once
};

}  // namespace lumo
