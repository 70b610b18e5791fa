#pragma once

#include "engine/core/listed.h"
#include "engine/draw/renderer.h"
#include "engine/ui/rect_transform.h"

namespace lumo {

// Root of user interface: covers the main camera's view and draws as one group. One inside another is only a group.
class Canvas : public SortingGroup, public Listed<Canvas> {
  FIELDS(SortingGroup, referenceHeight, worldSpace, takesTouches)
 public:
  float referenceHeight = 15.36f;  // its own height in units, whatever the camera's zoom
  bool worldSpace = false;         // stays where it is put instead of following the camera
  bool takesTouches = true;

  void Fit();  // to the camera; done by itself at the end of each frame
  void OnWake() override { Fit(); }
};

// All, hidden ones too: after a load, before anything wakes, and in each frame's layout.
void FitCanvases();

// Fades, locks or lets through a whole subtree.
class CanvasGroup : public Component, public Listed<CanvasGroup> {
  FIELDS(Component, alpha, interactable, blocksTouches)
 public:
  float alpha = 1;
  bool interactable = true;
  bool blocksTouches = true;
};

}  // namespace lumo
