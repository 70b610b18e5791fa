/*
 * Starts the chosen delay as a routine at the first frame, on enabling or on demand, and raises
 * the event after it.
 */
#include "framework/unused/auto_delay_action.h"

namespace lumo {

REGISTER_TYPE(AutoDelayAction)

void AutoDelayAction::ActivateDelay() {
  if (object->IsActiveInHierarchy() && baseDelay) StartRoutine(RunDelay(baseDelay));
}

// Holds its own share of the delay, so SetBaseType can replace it during the wait.
Routine AutoDelayAction::RunDelay(std::shared_ptr<BaseDelay> delay) {
  co_await delay->DelayOperation();
  OnDelayEnd.Raise();
}

void AutoDelayAction::OnFirstFrame() {
  if (delayActivator == DelayActivator::WhenStarted) ActivateDelay();
}

void AutoDelayAction::OnEnable() {
  if (delayActivator == DelayActivator::WhenEnabled) ActivateDelay();
}

}  // namespace lumo
