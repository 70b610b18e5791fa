/*
 * Swaps a smaller texture into a list of materials once its asset has loaded, and keeps one loader
 * component to run such routines.
 */
#include "framework/unused/addressable_texture_loader.h"

namespace lumo {

REGISTER_TYPE(AddressableTextureSwapper)
REGISTER_TYPE(AddressableTextureLoader)

Routine AddressableTextureSwapper::LoadAndAssignTexture() {
  _lowResTextureLoaderHandle = Assets::Load<Sprite>(_lowResTextureAsset);
  co_await _lowResTextureLoaderHandle;
  Ref<Sprite> picture = _lowResTextureLoaderHandle.Result();
  if (!picture) co_return;
  _lowResTexture = picture->texture;
  // Both the reference here and those in the materials must be gone before FreeUnused, or the
  // large texture would still be in use.
  _originalTexture = nullptr;
  for (auto& material : _textureMaterialList) material->SetMainTexture(_lowResTexture);
  Assets::FreeUnused();
}

void AddressableTextureSwapper::OnDestroy() {
  _lowResTexture = nullptr;
  _lowResTextureLoaderHandle.Release();
}

Ref<AddressableTextureLoader> AddressableTextureLoader::GetInstance() {
  // Relies on OnWake running within Add, since that sets _Instance.
  if (!_Instance) SceneObject::Create("Addressable Texture Loader")->Add<AddressableTextureLoader>();
  return _Instance;
}

void AddressableTextureLoader::OnWake() {
  if (!_Instance) _Instance = this;
  if (_Instance != this) Destroy(Ref<SceneObject>(object));
}

}  // namespace lumo
