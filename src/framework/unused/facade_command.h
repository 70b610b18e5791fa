/*
 * Declares commands that work across frames and the component that drives them. The invoker shares
 * ownership of each command until it is done.
 */
#pragma once

#include "engine/engine.h"

namespace lumo {

enum class CommandState { Running = 0, Succeeded = 1, Failed = 2 };

class BaseFacadeCommand {
 public:
  virtual ~BaseFacadeCommand() = default;
  virtual void StartCommand() = 0;
  virtual void ExitCommand() = 0;
  // Running asks for another call in the next update; any other result leads to ExitCommand.
  virtual CommandState UpdateCommand() = 0;
  CommandState UpdateCommandState();

  CommandState commandState = CommandState::Running;
};

// Runs commands one at a time, the one pushed last first.
class FacadeCommandInvoker : public Component {
 public:
  static void InjectCommandLast(std::shared_ptr<BaseFacadeCommand> command);
  void OnWake() override;
  void OnUpdate() override;

 private:
  static inline Ref<FacadeCommandInvoker> Instance;
  // Used as a stack, so an older command waits until all newer ones are done.
  std::vector<std::shared_ptr<BaseFacadeCommand>> arrayFacadeCommands;
  std::shared_ptr<BaseFacadeCommand> _activeFacadeCommand;
};

}  // namespace lumo
