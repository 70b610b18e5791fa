#include "balloon/ride/game_controller.h"
#include "engine/player/hosts.h"

namespace lumo::BalloonAdventure {

static bool StartRainAndBoost(Player& player) {
  constexpr size_t kFullSky = 5;
  constexpr float kUntilRainIsDown = 1.2f;
  Ref<ModifiedBalloonSystem> balloons = FindFirst<ModifiedBalloonSystem>();
  if (!balloons || !player.WaitUntil([&] { return balloons->LiveBalloons().size() >= kFullSky; })) return false;
  FindFirst<WeatherSystem>()->PlayWeather(BalloonType::w_rain, {});
  player.Wait(kUntilRainIsDown);
  Ref<GameController> ride = FindFirst<GameController>();
  ride->TryMakeAction(VehicleBase::VehicleAction::Boost);
  return ride->IsInBoost();
}

[[maybe_unused]] static const bool isKnownToTheBench = (startRainAndBoost = StartRainAndBoost, true);

}  // namespace lumo::BalloonAdventure
