#pragma once

#include "balloon/content/ride_data.h"
#include "framework/ui/utils.h"

namespace lumo::BalloonAdventure {

// What the ride knows of a little game. It copies the template, sets the fields, calls `SetData`, `Init` and
// `Activate`, and drives on at `callback_finish`. The game then destroys itself.
class MinigameManager : public Component {
  FIELDS(Component, minigameID)
  Ref<DataGuid> dataGuid;
  Elements levelElements;  // they stand in where too few different balloons were popped
  Ref<DataLevel> land;     // where it is played; none when it is tried alone
  std::string minigameID;
  Callback<> callback_finish;

  virtual void SetData(Elements popedBalloons) = 0;
  virtual void Init(bool levelIsAirborne) = 0;
  virtual void Activate(const WorldBox& bounds, Callback<> onActivate) = 0;

 protected:
  virtual void Deactivate() = 0;
  bool _levelIsAirborne = false;
};

}  // namespace lumo::BalloonAdventure
