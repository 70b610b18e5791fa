/*
 * Loads materials and looks up their values. A name is tried as a data asset and then as a shader.
 * A lookup asks the material itself and then goes along the chain of shared ones, so a change to a
 * shared value shows wherever it isn't overridden.
 */
#include "engine/draw/material.h"

#include "engine/assets/data_assets.h"
#include "engine/draw/scene_pictures.h"
#include "engine/draw/shader.h"

namespace lumo {

REGISTER_TYPE(Material)

namespace {

std::unique_ptr<Asset> LoadMaterial(const std::string& name) {
  std::unique_ptr<Asset> loaded;
  if (const std::string file = DataAssetFile(name); !file.empty()) {
    const Data data = Data::Parse(Assets::ReadFile(file), file);
    // A data asset of another type may have the name of a shader, so the search goes on below.
    if (data["type"].AsText() == "Material") {
      ReadDataAsset(data, file, name, [&](std::unique_ptr<Asset> asset) { loaded = std::move(asset); });
      return loaded;
    }
  }
  if (!Assets::FileExists(Shaders::FileOf(name))) return nullptr;
  auto material = std::make_unique<Material>();
  material->shader = name;
  return material;
}

const bool isRegistered = (RegisterAssetLoader(typeid(Material), LoadMaterial), true);

}  // namespace

void ValueCodec<NamedTextures>::Read(NamedTextures& value, const Data& data, ReadContext& context) {
  std::map<std::string, Ref<Sprite>> sprites;
  ValueCodec<decltype(sprites)>::Read(sprites, data, context);
  value.clear();
  // A name without a sprite stays as an entry without a texture, and so hides the shared
  // material's texture of that name.
  for (auto& [key, sprite] : sprites) value[key] = sprite ? sprite->texture : nullptr;
}

Ref<Material> Material::Create(std::string shader) {
  auto made = std::make_unique<Material>();
  Ref<Material> material = made.get();
  material->shader = std::move(shader);
  WantShaderOf(material.Get());
  Assets::Add(std::move(made));
  return material;
}

Ref<Material> Material::For(Object& owner, const Ref<Material>& shared) {
  Ref<Material> own = Create(shared ? shared->shader : "sprite");
  own->owner_ = &owner;
  own->shared_ = shared;
  if (!shared) return own;
  // Shader and blend are taken over once; only the named values go on following `shared`.
  own->blend = shared->blend;
  if (shared->owner_.Handle()) {  // it came with a copied object, and the original goes on changing it
    CopyRecord(own.Get(), shared.Get(), *TypeInfo::Of(*own), CopyContext());
    // The values have been copied, so this one follows what the other followed, not the other
    // itself.
    own->shared_ = shared->shared_;
  }
  return own;
}

template <class Map>
const typename Map::mapped_type* Material::Find(Map Material::* values, const std::string& key) const {
  const auto found = (this->*values).find(key);
  if (found != (this->*values).end()) return &found->second;
  return shared_ ? shared_->Find(values, key) : nullptr;
}

float Material::GetNumber(const std::string& key) const {
  const float* number = Find(&Material::numbers, key);
  return number ? *number : 0;
}

Vec4 Material::GetVector(const std::string& key) const {
  const Vec4* vector = Find(&Material::vectors, key);
  return vector ? *vector : Vec4{};
}

Color Material::GetColor(const std::string& key) const {
  const Color* color = Find(&Material::colors, key);
  return color ? *color : Color::White;
}

Ref<Texture> Material::GetTexture(const std::string& key) const {
  const Ref<Texture>* texture = Find(&Material::textures, key);
  return texture ? *texture : nullptr;
}

std::optional<Vec4> Material::ForShader(const std::string& key) const {
  // The kinds are tried in this order, each along the whole chain, so a shared number comes before
  // an own colour of the same name. A number fills all four parts.
  if (const float* number = Find(&Material::numbers, key)) return Vec4{*number, *number, *number, *number};
  if (const Vec4* vector = Find(&Material::vectors, key)) return *vector;
  const Color* color = Find(&Material::colors, key);
  if (!color) return std::nullopt;
  // Red 1, green 0.5 and blue 0 with alpha 0.5 become 0.5, 0.25, 0 and 0.5.
  return Vec4{color->r * color->a, color->g * color->a, color->b * color->a, color->a};
}

}  // namespace lumo
