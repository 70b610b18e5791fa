/*
 * Runs the interface's work of a frame in a fixed order: canvases, then layout groups until they
 * settle, then scrolling, which builds on the sizes laid out, then tints. Destroyed and inactive
 * components are passed over.
 */
#include "engine/phases.h"
#include "engine/time/time.h"
#include "engine/ui/ui.h"

namespace lumo {

template <class T, class Visit>
static void VisitActive(Visit visit) {
  for (size_t i = 0; i < Listed<T>::Count(); ++i) {
    T* component = Listed<T>::At(i);
    if (!component->IsDestroyed() && component->IsActiveAndEnabled()) Guarded([&] { visit(*component); });
  }
}

static void RebuildChangedGroups() {
  // One group's size may change another one around it or in it.
  constexpr int kDeepest = 8;
  // A round without a rebuild ends the loop; the limit of eight stops groups that keep changing
  // each other.
  bool changed = true;
  for (int round = 0; round < kDeepest && changed; ++round) {
    changed = false;
    VisitActive<LayoutGroup>([&](LayoutGroup& group) {
      if (!group.HasChanged()) return;
      group.Rebuild();
      changed = true;
    });
  }
}

void UpdateLayout() {
  FitCanvases();
  RebuildChangedGroups();
  VisitActive<ScrollView>([](ScrollView& view) { view.Glide(Time::Delta()); });
  VisitActive<Selectable>([](Selectable& selectable) { selectable.ShowState(); });
}

}  // namespace lumo
