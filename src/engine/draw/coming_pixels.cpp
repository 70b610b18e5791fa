#include "engine/draw/coming_pixels.h"

#include "engine/draw/loading_context.h"
#include "engine/draw/surface.h"

namespace lumo {

static std::function<Pixels()> Reading(const RenderTexture& texture) {
  if (!texture.surface || texture.surface->IsPlain()) return [] { return Pixels(); };
  return [read = texture.surface->ReadLater()] {
    Pixels pixels;
    LoadingContext::Run([&] { pixels = read(); });
    return pixels;
  };
}

ComingPixels::ComingPixels(const Ref<RenderTexture>& texture) : texture_(texture), read_(Reading(*texture)) {}

Pixels ComingPixels::Take() const { return read_.Value().width > 0 ? read_.Value() : texture_->Read(); }

}  // namespace lumo
