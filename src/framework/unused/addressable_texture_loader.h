#pragma once

#include "engine/engine.h"

namespace lumo {

// Puts a smaller texture in the place of a large one, in all materials that show it.
class AddressableTextureSwapper : public Component {
  FIELDS(Component, _lowResTextureAsset, _originalTexture, _textureMaterialList)
  std::string _lowResTextureAsset;  // the address of its picture
  Ref<Texture> _originalTexture;
  std::vector<Ref<Material>> _textureMaterialList;
  Routine LoadAndAssignTexture();
  void OnDestroy() override;

 private:
  Ref<Texture> _lowResTexture;
  AssetLoad<Sprite> _lowResTextureLoaderHandle;
};

class AddressableTextureLoader : public Component {
 public:
  static Ref<AddressableTextureLoader> GetInstance();  // made on first use
  void LoadAddressableTextureFrom(const Ref<AddressableTextureSwapper>& addressableTexture) {
    StartRoutine(addressableTexture->LoadAndAssignTexture());
  }
  void OnWake() override;

 private:
  static inline Ref<AddressableTextureLoader> _Instance;
};

}  // namespace lumo
