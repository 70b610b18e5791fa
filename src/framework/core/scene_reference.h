/*
 * Wraps a scene name in a type of its own, which is read from and written to data as plain text
 * rather than as an object with a field.
 */
#pragma once

#include "engine/engine.h"

namespace lumo {

// The name of a scene, as modules and lobbies hold it.
class SceneReference {
 public:
  SceneReference() = default;
  explicit SceneReference(std::string sceneName) : _sceneName(std::move(sceneName)) {}
  const std::string& SceneName() const { return _sceneName; }
  // Lets a reference be passed where a name is expected, such as to SceneLoader::LoadScene; the
  // string lives no longer than this object.
  operator const std::string&() const { return _sceneName; }

 private:
  std::string _sceneName;
};

template <>
struct ValueCodec<SceneReference> {
  static void Read(SceneReference& value, const Data& data, ReadContext& context) {
    if (!data.IsText()) context.Fail(data, "the name of a scene is wanted");
    value = SceneReference(data.AsText());
  }
  static Data Write(const SceneReference& value) { return Data(value.SceneName()); }
  static void Copy(SceneReference& to, const SceneReference& from, const CopyContext&) { to = from; }
};

}  // namespace lumo
