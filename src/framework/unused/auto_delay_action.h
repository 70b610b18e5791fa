/*
 * Declares a component that pairs a trigger with an exchangeable delay; the delay is itself a
 * routine, so it can wait for whatever it likes.
 */
#pragma once

#include "engine/engine.h"

namespace lumo {

// Raises an event some time after its object starts or is shown.
class AutoDelayAction : public Component {
 public:
  enum class DelayActivator { None = 0, WhenStarted = 1, WhenEnabled = 2 };
  struct BaseDelay {
    virtual ~BaseDelay() = default;
    virtual Routine DelayOperation() = 0;
  };
  struct NoDelay : BaseDelay {
    // Even without a delay the event comes a frame later, not within the call.
    Routine DelayOperation() override { co_await NextFrame(); }
  };

  FIELDS(Component, delayActivator, OnDelayEnd)
  METHODS(Component, ActivateDelay)
  DelayActivator delayActivator = DelayActivator::None;
  std::shared_ptr<BaseDelay> baseDelay = std::make_shared<NoDelay>();
  Event<> OnDelayEnd;

  void ActivateDelay();
  void SetBaseType(std::shared_ptr<BaseDelay> delay) { baseDelay = std::move(delay); }
  void OnFirstFrame() override;
  void OnEnable() override;
  // Drops delays still running, so their event isn't raised.
  void OnDisable() override { StopRoutines(); }

 private:
  Routine RunDelay(std::shared_ptr<BaseDelay> delay);
};

}  // namespace lumo
