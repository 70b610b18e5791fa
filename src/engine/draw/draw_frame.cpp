#include <GLES3/gl3.h>

#include <memory>

#include "engine/draw/batcher.h"
#include "engine/draw/camera.h"
#include "engine/draw/display.h"
#include "engine/draw/scene_order.h"
#include "engine/phases.h"
#include "engine/ui/canvas.h"
#include "engine/ui/clipped_list.h"
#include "engine/ui/scroll_view.h"

namespace lumo {

namespace {

// Draws what all cameras see.
class FramePainter {
 public:
  explicit FramePainter(const AppOptions& options) : display_(options) {}

  void Draw();
  bool Save(const std::string& file) const { return display_.Save(file); }
  int DrawCalls() const { return batcher_.drawCalls; }

 private:
  void FindCameras();
  void FindGroups();
  void Draw(const Camera& camera, const Rect& view);
  void Draw(const SceneOrder::Entry& entry);
  float AlphaAround(uint32_t drawIndex) const;
  void DrawClipped(const SceneOrder::Entry& entry, DrawList& list, int scroll) const;

  Display display_;
  TextureStore textures_;
  Batcher batcher_;

  std::vector<Camera*> cameras_;
  std::vector<Rect> views_;
  SceneOrder order_;
  Subtrees<CanvasGroup> fading_;
  Subtrees<ScrollView> clipping_;
  std::vector<const SpriteMask*> masks_;
};

std::unique_ptr<FramePainter> painter;
bool isSkipped = false;

void FramePainter::FindCameras() {
  cameras_.clear();
  views_.clear();
  for (size_t i = 0; i < Listed<Camera>::Count(); ++i) {
    Camera* camera = Listed<Camera>::At(i);
    if (!camera->IsDestroyed() && camera->IsActiveAndEnabled()) cameras_.push_back(camera);
  }
  std::ranges::sort(cameras_, {}, &Camera::depth);
  for (const Camera* camera : cameras_) views_.push_back(camera->View());
}

void FramePainter::FindGroups() {
  fading_.Collect(RootWhileEnabled);
  clipping_.Collect([](const ScrollView& scroll) {
    return scroll.clips && scroll.object->IsActiveInHierarchy() ? &scroll.View() : nullptr;
  });
}

float FramePainter::AlphaAround(uint32_t drawIndex) const {
  float alpha = 1;
  for (int i = fading_.Around(drawIndex); i >= 0; i = fading_[i].outer) alpha *= Clamp01(fading_[i].owner->alpha);
  return alpha;
}

// Of what lies in scroll views, only the part inside all of them.
void FramePainter::DrawClipped(const SceneOrder::Entry& entry, DrawList& list, int scroll) const {
  if (scroll < 0) return entry.renderer->Draw(list);
  const RectTransform& view = clipping_[scroll].owner->View();
  if (!view.WorldRect().Overlaps(entry.bounds)) return;
  ClippedList inside(list, CornersOf(view.World(), view.LocalRect()));
  DrawClipped(entry, inside, clipping_[scroll].outer);
}

void FramePainter::Draw(const SceneOrder::Entry& entry) {
  const Renderer& renderer = *entry.renderer;
  batcher_.alpha = AlphaAround(entry.drawIndex);
  if (batcher_.alpha <= 0) return;
  masks_.clear();
  if (renderer.mask != MaskInteraction::None) order_.FindMasks(entry, masks_);
  if (renderer.mask == MaskInteraction::InsideMask && masks_.empty()) return;
  batcher_.SetMask(renderer.mask, masks_);
  batcher_.SetMaterial(renderer.material.Get());
  Guarded([&] { DrawClipped(entry, batcher_, clipping_.Around(entry.drawIndex)); });
}

void FramePainter::Draw(const Camera& camera, const Rect& view) {
  if (camera.clears) {
    glClearColor(camera.background.r, camera.background.g, camera.background.b, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  batcher_.Begin(camera, Screen::Size());
  for (const SceneOrder::Entry* entry : order_.BackToFront()) {
    bool isWanted = camera.cullingMask >> entry->renderer->object->layer & 1;
    if (isWanted && view.Overlaps(entry->bounds)) Draw(*entry);
  }
  batcher_.End();
}

void FramePainter::Draw() {
  FindCameras();
  order_.Update(views_);
  FindGroups();
  display_.BeginFrame();
  batcher_.drawCalls = 0;
  if (cameras_.empty() || !cameras_[0]->clears) {
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  for (size_t i = 0; i < cameras_.size(); ++i) Draw(*cameras_[i], views_[i]);
  display_.EndFrame();
}

}  // namespace

void StartDrawing(const AppOptions& options) {
  Screen::SetSize(options.width, options.height);
  if (options.draws) painter = std::make_unique<FramePainter>(options);
}

void StopDrawing() { painter.reset(); }

void SkipDrawing(bool skips) { isSkipped = skips; }

void DrawFrame() {
  if (painter && !isSkipped) painter->Draw();
}

bool SaveScreen(const std::string& file) { return painter && painter->Save(file); }

int DrawCallsOfLastFrame() { return painter ? painter->DrawCalls() : 0; }

}  // namespace lumo
