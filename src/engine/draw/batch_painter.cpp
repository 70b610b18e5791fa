/*
 * Turns a list of batches into OpenGL calls. Draw uploads all vertices and indices once, binds the
 * view's target, and then sets window, stencil, shader, blending and textures anew for each batch
 * before drawing its range of indices. Clear shares the same binding step. Both also tell a target
 * surface whether it is still opaque.
 */
#include "engine/draw/batch_painter.h"

#include <GLES3/gl3.h>

#include <cmath>

#include "engine/draw/draw_list.h"
#include "engine/draw/surface.h"
#include "engine/window/display.h"
#include "engine/window/screen.h"

namespace lumo {

Vec2 CardView::TargetSize() const { return target ? target->Size() : Screen::Size(); }

BatchPainter::BatchPainter()
    : white_(Texture::FromPixels(1, 1, {255, 255, 255, 255})), clear_(Texture::FromPixels(1, 1, {0, 0, 0, 0})) {}

// ---- what it draws into

// A texture has its top row first, so the picture stands on its head in it.
static void Bind(const CardView& view, bool needsStencil) {
  view.target ? view.target->surface->Bind(needsStencil) : Display::Get()->BeginFrame(needsStencil);
  const Rect& port = view.viewport;
  // A target 100 high with a viewport from 10 to 40 below its top gets its bottom edge at 100 - 40
  // = 60.
  const float bottom = view.target ? view.TargetSize().y - port.Max().y : port.y;
  auto whole = [](float pixels) { return static_cast<int>(std::lround(pixels)); };
  // Both edges are rounded, not the size, so neighbouring viewports meet without gap or overlap:
  // one ends at 10.5 and the next begins there, and both use 11. OpenGL refuses negative sizes,
  // hence the max.
  glViewport(whole(port.x), whole(bottom), std::max(0, whole(port.Max().x) - whole(port.x)),
             std::max(0, whole(bottom + port.height) - whole(bottom)));
}

void BatchPainter::Clear(const CardView& view, const Color& color) {
  Bind(view, false);
  if (view.target) view.target->surface->SetHides(color.a >= 1);
  // The screen is cleared opaque whatever alpha was asked for.
  ClearBound(view.target ? color : color.WithAlpha(1));
}

// ---- what it draws with

// The card can't read what it is drawing into.
const Texture& BatchPainter::Readable(const Texture& texture, const CardView& view) const {
  return &texture == view.target.Get() ? *clear_ : texture;
}

// The batch's own texture wins as main texture, then the material's.
const Texture& BatchPainter::TextureFor(const Batch& batch, const std::string& name, const CardView& view) const {
  const bool isMain = name == Material::kMainTexture;
  if (isMain && batch.texture) return Readable(*batch.texture, view);
  const Ref<Texture> texture = batch.state.material->GetTexture(name);
  if (texture) return Readable(*texture, view);
  // A main texture that was never set becomes white; one that is gone, or any other missing
  // picture, becomes transparent.
  return isMain && !IsGone(texture) ? *white_ : *clear_;
}

// The first source that has the value wins: the view's vectors, white when the batch goes without
// the material's colour, the material, and last the shader's default.
static Vec4 ValueFor(const Batch::State& state, const Shader::Value& value, const CardView& view) {
  if (auto found = view.vectors.find(value.name); found != view.vectors.end()) return found->second;
  if (!state.usesItsColor && value.name == Material::kColor) return {1, 1, 1, 1};
  return state.material->ForShader(value.name).value_or(value.unset);
}

static void ApplyBlend(Blend blend) {
  if (blend == Blend::Replace) return glDisable(GL_BLEND);
  glEnable(GL_BLEND);
  glBlendEquation(blend == Blend::Lighten ? GL_MAX : GL_FUNC_ADD);
  // Colours are expected with their alpha multiplied in, which is why the source factor is GL_ONE.
  // Erase adds nothing and only scales what is there: alpha 0.25 leaves 75 percent. GL_MAX ignores
  // these factors.
  glBlendFunc(blend == Blend::Erase ? GL_ZERO : GL_ONE, blend == Blend::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
}

void BatchPainter::ApplyShader(const Batch& batch, const CardView& view) const {
  const Batch::State& state = batch.state;
  const Shader& shader = state.shader ? *state.shader : shaders.plain;
  shader.Use(view.eye, view.projection, static_cast<bool>(view.target));
  // Without a material, a batch that hides what is behind it needs no blending.
  ApplyBlend(state.material ? state.material->blend : state.hides ? Blend::Replace : Blend::Over);
  if (!state.material) return glBindTexture(GL_TEXTURE_2D_ARRAY, batch.array->Id());
  for (auto& value : shader.values) value.Set(ValueFor(state, value, view));
  for (auto& picture : shader.pictures) picture.Set(TextureFor(batch, picture.name, view));
}

static void ApplyWindow(const Rect& window) {
  if (window.width <= 0) return glDisable(GL_SCISSOR_TEST);
  glEnable(GL_SCISSOR_TEST);
  glScissor(static_cast<int>(window.x), static_cast<int>(window.y), static_cast<int>(window.width),
            static_cast<int>(window.height));
}

// Write puts stencilValue into the mask and leaves the colours alone; Inside then draws where the
// mask equals the value, Outside where it differs.
static void ApplyStencil(const Batch::State& state) {
  using enum Batch::Stencil;
  const bool writes = state.stencil == Write;
  glColorMask(!writes, !writes, !writes, !writes);
  if (state.stencil == Off) return glDisable(GL_STENCIL_TEST);
  glEnable(GL_STENCIL_TEST);
  const unsigned test = writes ? GL_ALWAYS : state.stencil == Inside ? GL_EQUAL : GL_NOTEQUAL;
  glStencilFunc(test, state.stencilValue, 0xff);
  glStencilOp(GL_KEEP, GL_KEEP, writes ? GL_REPLACE : GL_KEEP);
}

// Whatever else is painted onto an opaque sheet, it stays opaque.
static bool MayUncover(const Material* material) {
  return material && (material->blend == Blend::Replace || material->blend == Blend::Erase);
}

void BatchPainter::Draw(const Batches& batches, const CardView& view, bool needsStencil) {
  for (const Batch& batch : batches.list) {  // what isn't on the card yet is read before it is drawn into
    if (!batch.state.material) continue;
    // A batch with a material must have a shader as well, as it is used here without a check.
    for (auto& picture : batch.state.shader->pictures) TextureStore::Get()->Find(TextureFor(batch, picture.name, view));
  }
  buffer_.Upload(batches);
  Bind(view, needsStencil);
  for (const Batch& batch : batches.list) {
    // Should the caller have asked for no stencil, the first batch that needs one binds the target
    // again with it; the flag then stays set, so this happens once at most.
    if (!needsStencil && batch.state.stencil != Batch::Stencil::Off) Bind(view, needsStencil = true);
    ApplyWindow(batch.state.window);
    ApplyStencil(batch.state);
    if (batch.state.stencil == Batch::Stencil::Erase) {
      // The scissor test limits glClear too, so only the batch's window is erased from the mask.
      glClear(GL_STENCIL_BUFFER_BIT);
      continue;
    }
    ApplyShader(batch, view);
    if (view.target && MayUncover(batch.state.material)) view.target->surface->SetHides(false);
    // With an index buffer bound, the pointer is a byte offset: first index 6 becomes 24.
    glDrawElements(GL_TRIANGLES, static_cast<int>(batch.indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(batch.firstIndex * sizeof(uint32_t)));
    ++drawCalls;
  }
  // A window or colour mask left on would also restrict later clears.
  ApplyWindow({});
  glColorMask(true, true, true, true);
}

}  // namespace lumo
