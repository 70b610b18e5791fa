/*
 * Opens a game per test, lets it reach a usable state and then calls or reconfigures one of its
 * objects directly, so that a single reaction can be checked without playing the game through. The
 * outcome is read from visibility through IsSeen, or from positions, states, colours and sounds.
 */
#include "minigames/round_game_test.h"
#include "minigames/story/bus_game.h"
#include "minigames/story/dinner_game.h"
#include "minigames/story/forest_fire.h"
#include "minigames/story/professions/professions.h"
#include "minigames/story/shelf_rows.h"
#include "minigames/story/sort_toys.h"
#include "minigames/story/tractors.h"

namespace lumo::Story {

// What a story's things do when they are told to, in whichever game.
using StoryCalls = RoundGameTest;

// Only activity in the hierarchy counts, not the position: the kangaroo beyond the right edge of
// the view is seen in this sense.
static bool IsSeen(const Ref<Transform>& thing) { return thing->object->IsActiveInHierarchy(); }

TEST_F(StoryCalls, ATableGivesItsDishBackAndItsGuestsStayOrGoInSmoke) {
  auto game = Open<MiniGame_Dinner>("Dinner");
  Ready(2);
  const Ref<ItemTable_Dinner> table = game->arrayTables[0];
  table->HideKids(false);  // it has no dish yet
  const Ref<ItemKid_Dinner> kid = table->Kids().front();
  const Ref<Transform> figure = kid->AN_Kid->transform;
  EXPECT_TRUE(IsSeen(figure));
  kid->Hide(true);
  EXPECT_FALSE(IsSeen(figure));
  // Activate follows Hide with no wait between them. Anything that hiding still had under way
  // would show a second later, as a figure switched off or a scale other than 1.
  kid->Activate(1, false);
  child.Wait(1);
  EXPECT_TRUE(IsSeen(figure)) << "the next guest came before the smoke was gone";
  EXPECT_EQ(kid->transform->LocalScale().x, 1);
}

TEST_F(StoryCalls, AChildThatWentInSmokeWaitsForALaterBus) {
  auto game = Open<MiniGame_Bus>("Bus");
  ASSERT_TRUE(child.IdleUntil([&] { return game->NextPassenger() != nullptr; }));
  const Ref<ItemProduct_Bus> passenger = game->NextPassenger();
  passenger->Hide(true);
  EXPECT_FALSE(IsSeen(passenger->figure->transform));
  passenger->Appear();
  EXPECT_TRUE(IsSeen(passenger->figure->transform));
}

TEST_F(StoryCalls, OnAStretchThatIsSwitchedOffNothingBurnsToBeTapped) {
  auto game = Open<MiniGame_ForestFire>("ForestFire");
  // The stretch must have fires first, or the empty list after EnableItems(false) would prove
  // nothing.
  ASSERT_TRUE(child.IdleUntil([&] { return !game->Land()->FiresToTap().empty(); }, 90));
  game->Land()->EnableItems(false);
  EXPECT_TRUE(game->Land()->FiresToTap().empty());
  for (auto& animal : game->Land()->arrayProducts) EXPECT_EQ(animal->state, ItemDrag::kHidden);
}

TEST_F(StoryCalls, TheKangarooHopsInFromTheRight) {
  auto game = Open<MiniGame_ForestFire>("ForestFire");
  child.Step(2);
  const Ref<ItemProduct_ForestFire> kangaroo = game->Land()->arrayProducts.at(1);
  // The right border of the view is the measure for both ends of the hop: with the edge at 10, the
  // kangaroo starts beyond 10 and is near 2 six seconds later.
  const float edge = Camera::Main()->View().Max().x;
  game->CangarooJump();
  EXPECT_TRUE(IsSeen(kangaroo->transform));
  EXPECT_GT(kangaroo->Position().x, edge);
  child.Wait(6);
  EXPECT_NEAR(kangaroo->Position().x, edge - 8, 0.1f);
}

TEST_F(StoryCalls, ABasketGoesWithItsToysAndACatInSmoke) {
  Open<Minigame_SortToys>("SortToys");
  // The cat is looked up anew at each call, because the last check asks whether one can still be
  // found, which a kept reference could not tell.
  auto cat = [] { return FindFirst<StandingCat_SortToys>(); };
  ASSERT_TRUE(child.IdleUntil([&] { return cat() && FindAll<SortToys_ItemBasket>().size() == 2; }));
  child.Wait(2);
  FindFirst<SortToys_ItemBasket>()->Hide(true);
  cat()->Hide();
  child.Wait(3);
  EXPECT_FALSE(cat());
  EXPECT_EQ(FindAll<SortToys_ItemBasket>().size(), 1u);
}

TEST_F(StoryCalls, AProductOnAShelfIsSentNowhere) {
  auto game = Open<MiniGame_Travel>("Travel");
  ASSERT_TRUE(child.IdleUntil([&] { return game->Wanted() != nullptr; }));
  const Ref<ShelfProduct> product = game->Wanted();
  const float shelf = product->Position().y;
  // With true the product only shakes and keeps its height. With false it is out of sight at once,
  // so that check needs no wait.
  product->ToBack(true);
  child.Wait(0.2f);
  EXPECT_EQ(product->state, ShelfProduct::kShaking);
  EXPECT_EQ(product->Position().y, shelf);
  product->ToBack(false);
  EXPECT_FALSE(IsSeen(product->transform));
}

TEST_F(StoryCalls, ASignThatAsksForTheSameAgainStaysAsItIs) {
  auto game = Open<MiniGame_HarvestTime>("HarvestTime");
  game->arraySprites.assign(game->arrayItemProducts.size(), game->arraySprites.front());
  const Ref<ItemTraktor> tractor = game->SC_Traktor;
  ASSERT_TRUE(child.IdleUntil([&] { return !tractor->placeID.empty(); }));
  DragTo(Ready(5)[0], tractor);
  EXPECT_TRUE(tractor->placeID.empty());
  // The sounds of the drop are thrown away, so that the check for fx_cartoonjump1 hears only what
  // the next wish brings.
  child.sounds.clear();
  ASSERT_TRUE(child.WaitUntil([&] { return !tractor->placeID.empty(); }));
  // The sign may be mirrored, so both 1 and -1 pass; a sign caught halfway through a change of
  // size does not.
  EXPECT_EQ(std::abs(tractor->TR_LogoContainer->LocalScale().x), 1);
  EXPECT_FALSE(child.Heard("fx_cartoonjump1"));
}

TEST_F(StoryCalls, ALightWithoutASirenFlashesOnWhileItsVehicleWaits) {
  Open<Minigame_Professions>("Professions");
  Ref<ItemWithLighting_Professions> vehicle;
  for (auto& each : FindAll<ItemWithLighting_Professions>(true)) vehicle = each;
  // The siren is taken away before Spawn, so the vehicle arrives without one.
  vehicle->_hasSirens = false;
  child.Idle(3);
  vehicle->Spawn();
  child.Wait(5);
  EXPECT_EQ(vehicle->state, 1);
  Ref<SpriteRenderer> light;
  for (auto& picture : vehicle->GetAllInChildren<SpriteRenderer>(true))
    if (picture->Name() == "Light") light = picture;
  // The colour is noted while the vehicle already stands in state 1. The wait below ends at the
  // first colour that differs, so a steady light would fail.
  const Color before = light->color;
  EXPECT_TRUE(light->Enabled());
  EXPECT_TRUE(child.WaitUntil([&] { return light->color != before; }));
}

}  // namespace lumo::Story
