#pragma once

#include <gtest/gtest.h>

#include "engine/player/player.h"
#include "framework/ui/popups/parental_controller.h"

namespace lumo {

// Types the digits that the gate asks for, as a grown-up would, who waits when it rests.
inline void PassTheGate(Player& player) {
  player.Wait(0.4f);
  Ref<ParentalController> gate = FindFirst<ParentalController>();
  ASSERT_TRUE(gate);
  std::string question;
  player.WaitUntil([&] {
    for (auto& label : gate->GetAllInChildren<Label>())
      if (label->text.find("<color") != std::string::npos) question = label->text;
    return !question.empty();
  });
  for (char digit : question.substr(question.find('>') + 1, 3))
    for (auto& button : gate->GetAllInChildren<ButtonAnswer>())
      if (button->answerValue == digit - '0') player.Tap(button);
  player.Wait(1);
}

}  // namespace lumo
