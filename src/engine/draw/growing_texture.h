#pragma once

#include "engine/draw/render_texture.h"
#include "engine/time/routine.h"

namespace lumo {

// For one that is plain and will soon be drawn into: a worker gets its memory, which may take longer than a frame has.
void GrowBesideFrames(const Ref<RenderTexture>& texture);
bool IsGrowing(const RenderTexture& texture);
Until Grown(const Ref<RenderTexture>& texture);  // the same, to wait for in a routine

}  // namespace lumo
