/*
 * Leaves getting a render texture's memory to a worker: GrowBesideFrames has a Room filled there
 * and then hands it to the surface, while IsGrowing and Grown tell whether the surface still waits
 * for it.
 */
#include "engine/draw/growing_texture.h"

#include "engine/app.h"
#include "engine/draw/loading_context.h"
#include "engine/draw/surface.h"

namespace lumo {

void GrowBesideFrames(const Ref<RenderTexture>& texture) {
  if (!texture || !texture->surface || !texture->surface->AsksForRoom()) return;
  TextureStore::Get()->GiveWay();
  const auto room = std::make_shared<Surface::Room>(texture->width, texture->height, texture->surface->PlainColor());
  App::OnWorker([room] { LoadingContext::Run([&] { room->Fill(); }); },
                [texture, room] {
                  // The texture may have been destroyed while the worker was busy.
                  if (texture && texture->surface) texture->surface->TakeRoom(*room);
                });
}

bool IsGrowing(const RenderTexture& texture) { return texture.surface && texture.surface->AwaitsRoom(); }

Until Grown(const Ref<RenderTexture>& texture) {
  GrowBesideFrames(texture);
  return Until([texture] { return !IsGrowing(*texture); });
}

}  // namespace lumo
