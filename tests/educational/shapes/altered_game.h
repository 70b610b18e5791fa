#pragma once

#include "../hosted.h"

// For games whose scene or start data are changed before they come.
namespace lumo::Educational::Shapes {

template <class V>
V& Field(const Ref<Component>& component, std::string_view name) {
  return *static_cast<V*>(TypeInfo::Of(*component)->FindField(name)->address(&*component));
}

using Template = const Ref<SceneObject>&;
using Start = EducationalGamesStartData&;
using Change = std::function<void(Template, Start)>;

template <class Game = EducationalGames_GameBase>
Ref<Game> HostAltered(lumo::Player& child, const std::string& lobby, const std::string& game, const Change& change) {
  auto start = Assets::Load<EducationalGamesStartData>(game + "Start");
  child.WaitUntil([&] { return start.IsDone(); });
  change(FindTemplate(start.Result()->SceneTemplate), *start.Result());
  return Host<Game>(child, lobby, game);
}

}  // namespace lumo::Educational::Shapes
