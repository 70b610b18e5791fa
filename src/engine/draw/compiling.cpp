/*
 * Looks materials up by name and announces those it finds to the batcher; unknown names are passed
 * over.
 */
#include "engine/draw/compiling.h"

#include "engine/draw/batcher.h"

namespace lumo {

void CompileBesideFrames(std::initializer_list<const char*> materials) {
  if (!Batcher::Get()) return;
  for (const char* name : materials)
    if (const Ref<Material> material = Assets::Find<Material>(name)) Batcher::Get()->Expect(*material);
}

}  // namespace lumo
