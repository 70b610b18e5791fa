#pragma once

#include "engine/draw/render_texture.h"

namespace lumo {

// For one that is plain and will soon be drawn into: a worker gets its memory, which may take longer than a frame has.
void GrowBesideFrames(const Ref<RenderTexture>& texture);
bool IsGrowing(const RenderTexture& texture);

}  // namespace lumo
