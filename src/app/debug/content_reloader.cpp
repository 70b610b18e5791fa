#ifndef NDEBUG

#include <filesystem>

#include "app/scenes/game_lobby.h"
#include "app/scenes/scene_controller.h"
#include "engine/reload.h"
#include "framework/core/command_runner.h"
#include "framework/core/way_back.h"

namespace lumo {

// The panel's button "Reload": the content is built, and what is open opens anew with what changed.
class ContentReloader : public Component {
  FIELDS(Component, _label, _eye)
  METHODS(Component, Reload)
  void Reload() {
    if (!std::exchange(_isBusy, true)) StartRoutine(BuildAndReopen());
  }

 private:
  Routine BuildAndReopen() {
    _label->text = "Building...";
    auto mistakes = std::make_shared<std::string>();
    auto isBuilt = std::make_shared<bool>(false);
    App::OnWorker([mistakes, root = Root()] { *mistakes = Build(root); }, [isBuilt] { *isBuilt = true; });
    co_await Until([isBuilt] { return *isBuilt; });
    _hasMistakes = !mistakes->empty();
    if (_hasMistakes) {
      Log::Error(*mistakes);
    } else {
      co_await Reopen();
    }
    _label->text = _hasMistakes ? "Mistakes:\nsee the console" : "Reload";
    _isBusy = false;
  }

  // The project's folder; none when the content was given by hand, which is used as it lies there.
  static std::string Root() {
    if (!App::Options().contentFolder.empty()) return {};
    return std::filesystem::path(Assets::FullPath("settings.json")).parent_path().parent_path();
  }
  static std::string Build(const std::string& root) {
    return root.empty() ? "" : CommandRunner::RunCommand("tools/content/build 2>&1 >/dev/null", root);
  }

  Routine Reopen() {
    Ref<WayBack> place = FindFirst<WayBack>();
    auto goBack = place ? place->FindWayBack() : nullptr;
    co_await OpenAnew();
    if (!goBack) co_return;
    co_await Until([] { return static_cast<bool>(FindFirst<WayBack>()); }, 20);
    co_await NextFrame();
    if (FindFirst<WayBack>()) goBack();
  }

  Routine OpenAnew() {
    Ref<GameControllerBase> controller = FindFirst<GameControllerBase>(true);
    Ref<SceneBase> shown = SceneController::CurrentScene();
    if (Ref<GameLobby> lobby = shown.As<GameLobby>(); lobby && controller && controller->ActiveGame())
      return ReopenGame(lobby, controller);
    return shown ? ReopenLobby(shown->currentSceneID()) : ReopenScene();
  }

  // As if the child had left the game and tapped its tile again.
  Routine ReopenGame(Ref<GameLobby> lobby, Ref<GameControllerBase> controller) {
    std::shared_ptr<IModuleStartData> start = lobby->LastStart();
    if (start->ModuleGame() != controller->ActiveGame())  // a mini-game that followed the tapped one
      start = std::make_shared<ModuleStartData>(controller->ActiveGame(), controller->ModuleIdentifier(), Vec3());
    for (auto& name : OpenScenes())
      if (name != controller->object->scene()->name) Scenes::Unload(name);
    controller->UnloadGameplaySceneEvent(start->ModuleGame(), start->ModuleIdentifier());
    co_await Until([lobby] { return lobby->TakesTaps(); });
    ReloadContent();
    lobby->StartLoadingModuleGame(start);
  }

  Routine ReopenLobby(Ref<SceneIdentifierData> lobby) {
    SceneController::UnloadScene(lobby);
    co_await FreeUnused();
    ReloadContent();
    SceneController::LoadAndActivateSceneAsync(lobby);
  }

  // One that was opened alone. What it loaded itself it loads again.
  Routine ReopenScene() {
    std::vector<std::string> open = OpenScenes();
    if (!open.empty()) _lastOpened = open[0];  // else the last try failed
    ModuleEndEvent().Raise(nullptr, nullptr);  // stops the sounds
    for (auto& name : open) Scenes::Unload(name);
    co_await FreeUnused();
    ReloadContent();
    _eye->SetActive(false);
    SceneOperation load = Scenes::Load(_lastOpened);
    co_await load;
    _eye->SetActive(!load.Succeeded());
    _hasMistakes = !load.Succeeded();
  }

  static Routine FreeUnused() {
    Tween::KillAll();
    co_await NextFrame();
    Assets::FreeUnused();
    co_await NextFrame();
  }

  // All but this panel, the services and the lobbies; oldest first.
  std::vector<std::string> OpenScenes() const {
    std::vector<std::string> names;
    for (Scene* scene : Scenes::Loaded()) {
      auto isOfLobby = [](auto& root) { return static_cast<bool>(root->template GetInChildren<SceneBase>(true)); };
      if (scene == object->scene() || scene->name == "Stage" || std::ranges::any_of(scene->Roots(), isOfLobby))
        continue;
      names.push_back(scene->name);
    }
    return names;
  }

  Ref<Label> _label;
  Ref<Camera> _eye;  // shows the panel where a scene can't be loaded
  std::string _lastOpened;
  bool _isBusy = false, _hasMistakes = false;
};
REGISTER_TYPE(ContentReloader)

}  // namespace lumo

#endif
