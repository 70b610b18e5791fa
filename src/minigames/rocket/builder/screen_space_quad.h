#pragma once

#include "engine/draw/mesh.h"
#include "engine/engine.h"

// A picture over all that a camera sees, for a material that works on the whole screen.
namespace lumo::RocketAdventure::ScreenSpaceQuad {

Ref<Mesh> CreateMesh(const Ref<Camera>& camera);  // its corners are places in the world
Ref<MeshRenderer> CreateQuad(std::string name, const Ref<Transform>& parent, const Ref<Material>& material);

}  // namespace lumo::RocketAdventure::ScreenSpaceQuad
