#pragma once

#include <array>
#include <map>
#include <optional>

#include "engine/draw/sprite.h"

namespace lumo {

using Vec4 = std::array<float, 4>;

// Content gives them by the names of their sprites.
struct NamedTextures : std::map<std::string, Ref<Texture>> {};
template <>
struct ValueCodec<NamedTextures> : ValueCodec<std::map<std::string, Ref<Texture>>> {
  static void Read(NamedTextures& value, const Data& data, ReadContext& context);
};

// What becomes of the pixels that are there.
enum class Blend { Over, Add, Lighten, Erase, Replace };

// A shader (shaders/NAME.glsl in the content) and named values for it, shared by all that use it. It is found by the
// name of a data asset, or by that of a shader: then it has no values yet. See docs/engine/drawing.md.
class Material : public Asset {
  FIELDS(Asset, shader, blend, numbers, vectors, colors, textures)
 public:
  static constexpr const char* kColor = "_Color";
  static constexpr const char* kMainTexture = "_MainTex";  // for what has no picture of its own

  static Ref<Material> Create(std::string shader);
  // One that follows `shared` in every value that it doesn't set itself.
  static Ref<Material> For(Object& owner, const Ref<Material>& shared);
  bool IsOwnedBy(const Object& owner) const { return owner_.Get() == &owner; }

  std::string shader = "sprite";
  Blend blend = Blend::Over;
  std::map<std::string, float> numbers;
  std::map<std::string, Vec4> vectors;
  std::map<std::string, Color> colors;
  NamedTextures textures;

  // Its own value or the shared one; else 0, white or none.
  float GetNumber(const std::string& key) const;
  Vec4 GetVector(const std::string& key) const;
  Color GetColor(const std::string& key = kColor) const;
  Ref<Texture> GetTexture(const std::string& key = kMainTexture) const;
  std::optional<Vec4> ForShader(const std::string& key) const;  // of any kind; colours premultiplied

  void SetColor(const Color& color) { colors[kColor] = color; }
  void SetMainTexture(const Ref<Texture>& texture) { textures[kMainTexture] = texture; }

 private:
  template <class Map>
  const typename Map::mapped_type* Find(Map Material::* values, const std::string& key) const;

  Ref<Material> shared_;
  Ref<Object> owner_;
};

}  // namespace lumo
