#pragma once

#include "app/scenes/scene_base.h"
#include "framework/core/scriptable_config.h"
#include "framework/ui/utils.h"

namespace lumo {

// Knows the lobby and splash scenes that are loaded, and which one of them shows and takes touches.
class SceneController : public Component {
 public:
  using SceneLoadEnd = Callback<bool, Ref<SceneBase>>;

  static inline PerRun<Event<Ref<SceneIdentifierData>>> SceneChangedEvent;
  static inline PerRun<Event<Ref<SceneBase>>> NewSceneAddedEvent;

  static Ref<SceneController> Instance();
  static void AddScene(const Ref<SceneBase>& lobbyBase);  // the first one is activated at once
  // None, and all stays as it was, when no such scene is registered.
  static Ref<SceneBase> SetActiveScene(const Ref<SceneIdentifierData>& sceneIDToActivate);
  static Ref<SceneBase> GetScene(const Ref<SceneIdentifierData>& lobbyType);
  // Of exactly this class.
  template <class T>
  static Ref<T> GetScene() {
    for (auto& registered : _LoadedSceneList) {
      const SceneBase* scene = registered.Get();
      if (scene && typeid(*scene) == typeid(T)) return registered.template As<T>();
    }
    WarnMissing(SimpleTypeName<T>());
    return nullptr;
  }
  static Ref<SceneBase> CurrentScene() { return _CurrentScene; }

  static void LoadScene(const Ref<SceneIdentifierData>& sceneIdentifierData, bool initOnLoad,
                        SceneLoadEnd onLobbyLoadEnd);
  static Routine LoadSceneAsync(Ref<SceneIdentifierData> sceneIdentifierData, bool initOnLoad,
                                SceneLoadEnd onLobbyLoadEnd = {});
  // On failure the scene that was active stays so.
  static void LoadAndActivateSceneAsync(const Ref<SceneIdentifierData>& sceneIdentifierData,
                                        SceneLoadEnd activationFinishedEvent = {});
  static void UnloadScene(const Ref<SceneIdentifierData>& sceneIdentifier);
  static Ref<SceneBase> FindSceneInGame(const Ref<SceneIdentifierData>& sceneIdentifierData);  // registered or not

  void OnWake() override;

 private:
  static void WarnMissing(const std::string& typeName);

  static inline Ref<SceneController> _Instance;
  static inline Ref<SceneBase> _CurrentScene;
  static inline PerRun<std::vector<Ref<SceneBase>>> _LoadedSceneList;
};

class SceneControllerConfig : public ScriptableConfig<SceneControllerConfig> {
  FIELDS(DataAsset, _mainScene, _gameSceneList)
  bool TryGetSceneIdentifierByName(const std::string& sceneName, Ref<SceneIdentifierData>& sceneID) const;

 private:
  Ref<SceneIdentifierData> _mainScene;
  std::vector<Ref<SceneIdentifierData>> _gameSceneList;
};

}  // namespace lumo
