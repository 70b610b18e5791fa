#include "educational/framework/lobby/host.h"

#include "educational/framework/lobby/lobby.h"
#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/interaction/asks_again.h"

namespace lumo::Educational {

REGISTER_TYPE(LobbyHost)

void LobbyHost::OnFirstFrame() {
  StandBetweenTheTrees();
  AsksAgain::Of(object, {_invitation})->PointWith(_hand, [this] { return GameInTheMiddle(); });
}

// Whoever comes, and whoever comes back from a game.
Routine LobbyHost::Greet() {
  co_await NextFrame();
  _figure->Play("wave");
  ManagerSounds::PlayEffect(_invitation);
}

Ref<Transform> LobbyHost::GameInTheMiddle() const {
  const auto games = GetInParents<EducationalGamesLobby>()->Buttons();
  auto fromMiddle = [](auto& game) { return Vec2(game->transform->Position()).Length(); };
  return games.empty() ? nullptr : (*std::ranges::min_element(games, {}, fromMiddle))->transform;
}

// They begin at the left edge, and are as high as the screen is. When they are scrolled, games pass above his ears.
void LobbyHost::StandBetweenTheTrees() {
  constexpr float right = 0.98f, up = 0.08f, size = 0.031f;  // shares of the height
  const Rect view = Camera::Main()->View();
  SetPosition(view.Min() + Vec2{right, up} * view.height);
  transform->SetLocalScale(size * view.height);
}

// The list of games lies over all of the screen, so he looks for taps himself.
void LobbyHost::OnUpdate() {
  StandBetweenTheTrees();
  const Ref<ItemAudioSource> line = ManagerSounds::GetPlayingAudioSource(_invitation);
  if (line != std::exchange(_spoken, line)) _figure->Say(line);
  for (auto& touch : Input::Touches()) {
    const Vec2 point = Camera::Main()->ScreenToWorld(touch.position);
    if (touch.phase != TouchPhase::Began || _figure->ClipName() == "happy" || !_figure->WorldBounds().Contains(point))
      continue;
    _figure->Play("happy");
    ManagerSounds::PlayEffect("fx_happySound");
  }
}

void LobbyHost::OnDisable() { ManagerSounds::StopSound(_invitation, 0.1f); }

}  // namespace lumo::Educational
