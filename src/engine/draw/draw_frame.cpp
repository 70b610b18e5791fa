/*
 * Owns display, textures and batcher, and draws each frame from them. DrawFrame first brings in
 * pictures and shaders, then lists the cameras, orders the scene for all their views, finds the
 * fading and clipping groups and draws camera by camera. Each renderer passes through alpha, mask,
 * material and clipping before it reaches the batcher. When drawing is skipped, only cameras with
 * a target are drawn.
 */
#include <memory>

#include "engine/draw/batcher.h"
#include "engine/draw/camera.h"
#include "engine/draw/command_list.h"
#include "engine/draw/draw_list.h"
#include "engine/draw/scene_order.h"
#include "engine/draw/scene_pictures.h"
#include "engine/phases.h"
#include "engine/ui/canvas.h"
#include "engine/ui/clipped_list.h"
#include "engine/ui/scroll_view.h"
#include "engine/window/display.h"
#include "engine/window/screen.h"

namespace lumo {

namespace {

// Draws what all cameras see.
class FramePainter {
 public:
  explicit FramePainter(const AppOptions& options) : display_(options) {}

  void BringPictures();
  void Draw();
  void DrawIntoTextures();
  void DrawAlone(const Camera& camera);
  bool Save(const std::string& file) const { return display_.Save(file); }
  int DrawCalls() { return batcher_.DrawCalls(); }

 private:
  void FindCameras();
  void FindGroups();
  void Draw(const Camera& camera, const Rect& view);
  void Run(const Camera& camera, CameraEvent when);
  void Draw(const SceneOrder::Entry& entry);
  float AlphaAround(uint32_t drawIndex) const;
  void DrawClipped(const SceneOrder::Entry& entry, DrawList& list, int scroll) const;

  // Members are built in this order and destroyed in reverse, so the display is there before the
  // textures and the batcher and outlasts both.
  Display display_;
  TextureStore textures_;
  Batcher batcher_;

  std::vector<Camera*> cameras_;
  // Runs parallel to cameras_: the same index belongs to the same camera.
  std::vector<Rect> views_;
  SceneOrder order_;
  Subtrees<CanvasGroup> fading_;
  Subtrees<ScrollView> clipping_;
  std::vector<const SpriteMask*> masks_;
};

// Empty when the app doesn't draw, so the functions at the end of the file ask for it first.
std::unique_ptr<FramePainter> painter;
bool isSkipped = false;

void FramePainter::FindCameras() {
  cameras_.clear();
  views_.clear();
  for (size_t i = 0; i < Listed<Camera>::Count(); ++i) {
    Camera* camera = Listed<Camera>::At(i);
    if (!camera->IsDestroyed() && camera->IsActiveAndEnabled() && !IsGone(camera->target)) cameras_.push_back(camera);
  }
  // What is painted into a texture is seen in the same frame.
  std::ranges::sort(cameras_, {}, [](const Camera* camera) { return std::pair(!camera->target, camera->depth); });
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
  // Goes from the innermost group outwards until the index is negative. Two nested groups at 0.5
  // leave 0.25.
  for (int i = fading_.Around(drawIndex); i >= 0; i = fading_[i].outer) alpha *= Clamp01(fading_[i].owner->alpha);
  return alpha;
}

// Of what lies in scroll views, only the part inside all of them.
void FramePainter::DrawClipped(const SceneOrder::Entry& entry, DrawList& list, int scroll) const {
  // Each call wraps the list in the clipping of one scroll view and goes on with the next one
  // outwards; past the outermost, the renderer draws through all the wrappers.
  if (scroll < 0) return entry.renderer->Draw(list);
  const RectTransform& view = clipping_[scroll].owner->View();
  // What lies wholly outside one of the views needs no drawing, nor a look at the views further
  // out.
  if (!view.WorldRect().Overlaps(entry.bounds)) return;
  ClippedList inside(list, CornersOf(view.World(), view.LocalRect()));
  DrawClipped(entry, inside, clipping_[scroll].outer);
}

void FramePainter::Draw(const SceneOrder::Entry& entry) {
  const Renderer& renderer = *entry.renderer;
  batcher_.alpha = AlphaAround(entry.drawIndex);
  // Asked before the masks are looked up, as an invisible renderer shouldn't cost a stencil value.
  if (batcher_.alpha <= 0) return;
  masks_.clear();
  if (renderer.mask != MaskInteraction::None) order_.FindMasks(entry, masks_);
  // Inside no mask there is nothing to see. Outside of none, all of it shows, so that case goes
  // on.
  if (renderer.mask == MaskInteraction::InsideMask && masks_.empty()) return;
  batcher_.SetMask(renderer.mask, masks_);
  batcher_.SetMaterial(renderer.material.Get());
  Guarded([&] { DrawClipped(entry, batcher_, clipping_.Around(entry.drawIndex)); });
}

void FramePainter::Run(const Camera& camera, CameraEvent when) {
  for (const Camera::Attached& attached : camera.Lists()) {
    if (attached.list && attached.when == when) attached.list->Run(camera.target, camera.Pose(), camera.Projection());
  }
}

void FramePainter::Draw(const Camera& camera, const Rect& view) {
  // This Clear has its own beginning and end, and so has each list that Run plays. Hence they
  // stand before and after the Begin and End of the scene.
  if (camera.clears) batcher_.Clear(camera.target, camera.background);
  Run(camera, CameraEvent::BeforeScene);
  batcher_.Begin(camera.target, camera.Pose(), camera.Projection());
  if (camera.cullingMask) {
    for (const SceneOrder::Entry* entry : order_.BackToFront()) {
      // Shifts the bit of the renderer's layer to the bottom: a mask of 8 shows layer 3 alone, and
      // -1 shows every layer.
      bool isWanted = camera.cullingMask >> entry->renderer->object->layer & 1;
      // The order was made for the views of all cameras together, so each camera still checks its
      // own.
      if (isWanted && view.Overlaps(entry->bounds)) Draw(*entry);
    }
  }
  batcher_.End();
  Run(camera, CameraEvent::AfterScene);
}

// Draws one camera outside the usual round. It replaces the shared order and groups with ones for
// its view alone; Draw builds them anew for each frame.
void FramePainter::DrawAlone(const Camera& camera) {
  if (camera.cullingMask) {  // one that only runs its lists needs no order
    order_.Update({camera.View()});
    FindGroups();
  }
  Draw(camera, camera.View());
}

void FramePainter::DrawIntoTextures() {
  FindCameras();
  for (const Camera* camera : cameras_)
    if (camera->target) DrawAlone(*camera);
}

void FramePainter::BringPictures() {
  WantShownPictures();
  textures_.BringSome();
  batcher_.CompileNext();
}

void FramePainter::Draw() {
  FindCameras();
  order_.Update(views_);
  FindGroups();
  // Set back after BringPictures, so the empty draw that finishes a shader doesn't count. It isn't
  // set back at the end, so the count can be read until the next frame.
  batcher_.DrawCalls() = 0;
  const auto first = std::ranges::find_if(cameras_, [](const Camera* camera) { return !camera->target; });
  // If the first camera for the screen doesn't clear it, or there is none, the screen is made
  // black so that nothing is left of the last frame.
  if (first == cameras_.end() || !(*first)->clears) batcher_.Clear(nullptr, Color::Black);
  for (size_t i = 0; i < cameras_.size(); ++i) Draw(*cameras_[i], views_[i]);
  display_.EndFrame();
}

}  // namespace

void StartDrawing(const AppOptions& options) {
  // Set even when nothing is drawn, because cameras work out their views from it.
  Screen::SetSize(options.width, options.height);
  if (options.draws) painter = std::make_unique<FramePainter>(options);
}

void StopDrawing() {
  // The render textures go first, while the painter with its display still exists.
  RenderTexture::DestroyAll();
  painter.reset();
}

void DrawCamera(const Camera& camera) {
  if (painter) painter->DrawAlone(camera);
}

void SkipDrawing(bool skips) { isSkipped = skips; }

void DrawFrame() {
  if (!painter) return;
  painter->BringPictures();
  // Pictures are brought in either way, so reading and compiling go on while the screen is
  // skipped.
  isSkipped ? painter->DrawIntoTextures() : painter->Draw();
}

bool SaveScreen(const std::string& file) { return painter && painter->Save(file); }

int DrawCallsOfLastFrame() { return painter ? painter->DrawCalls() : 0; }

}  // namespace lumo
