#pragma once

#include <array>
#include <functional>
#include <span>

#include "engine/draw/draw_list.h"
#include "engine/draw/texture_store.h"

namespace lumo {

// Where a large picture is clear nothing is drawn, and where it hides all behind it the card needn't draw that either.
// It can be cut while it is upright and not much smaller than it is.
bool CanBeCut(const TextureStore::Place& place, std::span<const Vertex> corners, float pixelsPerUnit);

using DrawPart = std::function<void(const std::array<Vertex, 4>& corners, bool hides)>;
void Cut(std::span<const SeenPart> parts, std::span<const Vertex> corners, const DrawPart& draw);

}  // namespace lumo
