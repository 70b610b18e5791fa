#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/draw/material.h"
#include "engine/scene/scene_object.h"

namespace lumo {

// A program on the graphics card, and the values that it asks for.
class Shader {
 public:
  struct Value {
    std::string name;
    int size = 1;  // float to vec4
    Vec4 unset{};
    int location = -1;
    void Set(const Vec4& value) const;
  };
  struct PictureValue {
    std::string name;
    int unit = 0, place = -1, size = -1;
    void Set(const Texture& texture) const;
  };

  Shader(const std::string& source, const std::string& file);  // throws DataError with file and line
  ~Shader();
  Shader(const Shader&) = delete;
  Shader& operator=(const Shader&) = delete;

  void Use(const Affine& eye, const Rect& projection, bool isUpsideDown) const;

  std::vector<Value> values;
  std::vector<PictureValue> pictures;
  bool isClearWithPicture = false;  // by its "#pragma clear_with_picture": it needn't look where _MainTex is clear

 private:
  std::string TakeDeclaration(const std::string& line);
  void FindLocations();

  unsigned program_ = 0;
  int viewX_ = -1, viewY_ = -1, flip_ = -1;
};

// All shaders of the running app. Those of the content are compiled when first drawn with, or before.
class Shaders {
 public:
  Shaders();
  static std::string FileOf(const std::string& name) { return "shaders/" + name + ".glsl"; }
  const Shader* Find(const std::string& name);  // none for a missing or broken one, which is logged once
  void Expect(const std::string& name);         // it will be drawn with
  const std::string* CompileNext();             // of those, and says which; it may take half a frame
  bool HasCompiledAll() const { return expected_.empty(); }

  const Shader plain, mask;  // for pictures without a material, and for sprite masks

 private:
  std::map<std::string, std::unique_ptr<Shader>> byName_;
  std::set<std::string> expected_;
};

}  // namespace lumo
