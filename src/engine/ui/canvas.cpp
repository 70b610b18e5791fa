/*
 * Sizes each outermost canvas that isn't in world space to the main camera's view, keeping its
 * height in units fixed and scaling it to match.
 */
#include "engine/ui/canvas.h"

#include "engine/draw/camera.h"
#include "engine/window/screen.h"

namespace lumo {

REGISTER_TYPE(Canvas)
REGISTER_TYPE(CanvasGroup)

static Rect ViewOfMainCamera() {
  if (Ref<Camera> camera = Camera::Main()) return camera->View();
  constexpr float kUsualHeight = 15.36f;
  return Rect::Around({}, {kUsualHeight * Screen::Aspect(), kUsualHeight});
}

void Canvas::Fit() {
  Ref<RectTransform> rect = RectOf(*this);
  Ref<Transform> parent = transform->Parent();
  if (!rect || worldSpace || referenceHeight <= 0 || (parent && parent->GetInParents<Canvas>())) return;
  Rect view = ViewOfMainCamera();
  // With a view of 40 by 30.72 and a reference height of 15.36 the scale is 2, and the size of 20
  // by 15.36 covers the view again.
  float scale = view.height / referenceHeight;
  rect->SetPivot({0.5f, 0.5f});
  rect->SetSize({view.width / scale, referenceHeight});
  rect->SetPosition(view.Center());
  rect->SetLocalScale({scale, scale, 1});
}

void FitCanvases() {
  for (size_t i = 0; i < Listed<Canvas>::Count(); ++i) {
    Canvas* canvas = Listed<Canvas>::At(i);
    if (!canvas->IsDestroyed()) canvas->Fit();
  }
}

}  // namespace lumo
