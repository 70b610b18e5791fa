/*
 * Updates one command per frame until it reports success or failure, then drops it and takes the
 * next from the end of the list.
 */
#include "framework/unused/facade_command.h"

namespace lumo {

REGISTER_TYPE(FacadeCommandInvoker)

CommandState BaseFacadeCommand::UpdateCommandState() {
  if (commandState != CommandState::Running) {
    StartCommand();
    return CommandState::Running;
  }
  CommandState result = UpdateCommand();
  if (result != CommandState::Running) ExitCommand();
  return result;
}

void FacadeCommandInvoker::InjectCommandLast(std::shared_ptr<BaseFacadeCommand> command) {
  // Without a living invoker the command is dropped silently.
  if (Instance) Instance->arrayFacadeCommands.push_back(std::move(command));
}

void FacadeCommandInvoker::OnWake() {
  if (!Instance) Instance = this;
  // Removes only the surplus component; its object stays.
  if (Instance != this) Destroy(Ref<Component>(this));
}

void FacadeCommandInvoker::OnUpdate() {
  if (!_activeFacadeCommand && !arrayFacadeCommands.empty()) {
    _activeFacadeCommand = std::move(arrayFacadeCommands.back());
    arrayFacadeCommands.pop_back();
  }
  // A command just taken gets its first update in the same frame.
  if (_activeFacadeCommand && _activeFacadeCommand->UpdateCommandState() != CommandState::Running)
    _activeFacadeCommand = nullptr;
}

}  // namespace lumo
