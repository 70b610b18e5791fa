/*
 * Drags characters onto a vehicle and checks how its state decides their fate. In state 0 even its
 * own driver goes back to floating; in state 1 the driver boards and adds to the progress, while a
 * wrong one leaves the state at 1.
 */
#include "minigames/story/professions/professions.h"

#include <gtest/gtest.h>

#include "framework/ui/audio/speech.h"
#include "play/child.h"

namespace lumo::Story {

TEST(Professions, WhoeverAClosedVehicleRefusesFloatsAgainAndBoardsLater) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("Professions"));
  Ref<ItemVehicle_Professions> vehicle;
  ASSERT_TRUE(child.IdleUntil(
      [&] { return (vehicle = FindFirst<ItemVehicle_Professions>()) && vehicle->colliderBox->Enabled(); }));
  auto driver = vehicle->ReferencedCharacter();
  // The state is set by hand and the right driver is used, so a refusal can only come from the
  // vehicle being closed.
  vehicle->state = 0;
  child.Drag(driver, vehicle);
  child.Wait(1);
  EXPECT_EQ(driver->state, ItemDrag::kReady);
  EXPECT_LT(Distance(Vec2(driver->Position()), driver->AirPos()), 0.01f);

  vehicle->state = 1;
  child.Drag(driver, vehicle);
  child.Wait(2);
  EXPECT_LT(Distance(Vec2(driver->Position()), vehicle->HelpPoint()), 0.2f);
  EXPECT_EQ(FindFirst<ProgressIndicator>()->AddedCount(), 1);
}

TEST(Professions, WhoChoseTheWrongDriverHearsNoQuestionOverTheNextTry) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("Professions"));
  Ref<ItemVehicle_Professions> vehicle;
  ASSERT_TRUE(child.IdleUntil([&] { return (vehicle = FindFirst<ItemVehicle_Professions>()) && vehicle->state == 1; }));
  child.Wait(5);  // it asks who drives it
  auto others = FindAll<ItemCharacter_Professions>();
  std::erase(others, vehicle->ReferencedCharacter());
  ASSERT_FALSE(others.empty());
  child.Drag(others[0], vehicle);
  child.Wait(5);
  EXPECT_EQ(vehicle->state, 1);
  // A question asked after the wrong drop would be about 5 old at most by now. More than 8 means
  // that the last one came before the drag.
  EXPECT_GT(Speech::SinceQuestion(), 8);
}

}  // namespace lumo::Story
