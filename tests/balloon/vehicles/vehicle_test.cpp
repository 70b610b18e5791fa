#include "balloon/vehicles/vehicle.h"

#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::BalloonAdventure {

using Action = VehicleBase::VehicleAction;

class RideVehicle : public testing::TestWithParam<const char*> {
 protected:
  static constexpr Vec3 kHome{-6, -5, 0};

  void SetUp() override {
    ASSERT_TRUE(player.LoadScene("Backdrop"));
    SceneObject::Create("Sounds")->Add<ManagerSounds>();
    vehicle = CopyAt(FindTemplate(GetParam()), kHome)->Get<VehicleBase>();
    vehicle->Init(kHome);
    vehicle->Activate(Done());
    EXPECT_LT(vehicle->FrontPoint().x, Camera::Main()->View().x);
    DriveUntilDone();
  }
  void TearDown() override { EXPECT_THAT(player.errors, testing::IsEmpty()); }

  Callback<> Done() {
    return [this] { isDone = true; };
  }
  // Returns how far its body came from where it was, to the right and upwards.
  Vec2 DriveUntilDone() {
    auto hull = FindObject("Hull")->transform;
    Vec2 start(hull->Position()), reach;
    for (int frame = 0; frame < 600 && !isDone; ++frame) {
      vehicle->UpdateFrame(0.1f);
      player.Step();
      reach = {std::max(reach.x, hull->Position().x - start.x), std::max(reach.y, hull->Position().y - start.y)};
    }
    EXPECT_TRUE(std::exchange(isDone, false));
    return reach;
  }
  void ExpectAtHome() {
    EXPECT_NEAR(vehicle->Position().x, kHome.x, 0.001f);
    EXPECT_NEAR(vehicle->Position().y, kHome.y, 0.001f);
    EXPECT_NEAR(vehicle->transform->Find("Pivot")->Up().y, 1, 0.001f);
    EXPECT_NEAR(vehicle->transform->Find("Pivot")->WorldScale().y, 1, 0.001f);
    EXPECT_FALSE(vehicle->IsDoingAction());
  }

  Player player;
  Ref<VehicleBase> vehicle;
  bool isDone = false;
};

TEST_P(RideVehicle, DoesOneTrickAtATimeAndIsAsBeforeAfterEach) {
  const std::pair<Action, Vec2> tricks[] = {
      {Action::Boost, {5, 0}}, {Action::Flip, {0, 3.5f}}, {Action::Flip, {0, 3.5f}}, {Action::Dance, {11, 4}}};
  for (auto [action, least] : tricks) {
    ASSERT_TRUE(vehicle->TryMakeAction(action, Done()));
    EXPECT_FALSE(vehicle->TryMakeAction(Action::Flip));
    Vec2 reach = DriveUntilDone();
    EXPECT_GE(reach.x, least.x);
    EXPECT_GE(reach.y, least.y);
    ExpectAtHome();
  }
  player.Wait(1);
  EXPECT_NEAR(vehicle->transform->Find("Pivot")->WorldScale().x, 1, 0.001f);
  EXPECT_FALSE(FindObject("Flame"));
  for (auto& trail : vehicle->GetAllInChildren<ParticleSystem>()) {
    EXPECT_TRUE(trail->IsEmitting());
    EXPECT_FLOAT_EQ(trail->simulationSpeed, 1);
  }
}

TEST_P(RideVehicle, FinishesItsDanceThenMakesRoomAndComesBack) {
  vehicle->TryMakeAction(Action::Dance);
  vehicle->StopVehicle(true, Done());
  EXPECT_GT(DriveUntilDone().x, 11);
  ExpectAtHome();

  vehicle->StopVehicle(true, [this] { vehicle->ExitScene(Done()); });
  EXPECT_FALSE(vehicle->TryMakeAction(Action::Dance)) << "while it brakes";
  DriveUntilDone();
  for (auto& part : vehicle->GetAllInChildren<SpriteRenderer>())
    EXPECT_LT(part->WorldBounds().Max().x, Camera::Main()->View().x);
  vehicle->EnterBackToScene(Done());
  DriveUntilDone();
  ExpectAtHome();
}

INSTANTIATE_TEST_SUITE_P(All, RideVehicle,
                         testing::Values("Jeep_Blue", "Traktor", "Submarine", "AirPlane", "Helicopter",
                                         "ShipSmall_Yellow"),
                         [](auto& info) { return std::string(info.param); });

}  // namespace lumo::BalloonAdventure
