#pragma once

#include "engine/engine.h"

namespace lumo::Educational::Letters::Tracing {

// Dims what lies behind a dialog.
class BlackArea : public Component {
  FIELDS(Component)
  void Show();
  void Hide() { SetActive(false); }
};

// Template "TracingDialog": a question that pops up.
class Dialog : public Component {
  FIELDS(Component, blackArea, panel)
  METHODS(Component, Show, Hide)
  Ref<BlackArea> blackArea;
  Ref<Transform> panel;
  bool visible = false;
  Event<> onHidden;  // when it has shrunk away

  void Show();
  void Hide();
};

}  // namespace lumo::Educational::Letters::Tracing
