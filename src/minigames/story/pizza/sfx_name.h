/*
 * Sound keys for the pizzeria, kept together so that a sound can be swapped without touching the
 * code that plays it. Single keys are plain C strings, and the arrays hold alternatives for one
 * moment. Several names share a key, such as fx_cartoonjump1, so the key alone doesn't tell which
 * moment it belongs to.
 */
#pragma once

#include <array>

// What the pizzeria sounds like.
namespace lumo::Story::SfxName {

constexpr const char* BackGround = "music_slow";
constexpr const char* Title = "fx_tx_pizza_time";
constexpr const char* LetsMakePizza = "fx_tx_pizzatime_lets_make_a_pizza";
constexpr const char* CelebrateGameDone = "fx_successhigh6";
constexpr const char* FinalCelebrate = "fx_chearing2";

constexpr const char* CharacterSpawn = "fx_piu1";
constexpr const char* CharacterSpawnHello = "fx_tx_pizza_chef_hello";
constexpr const char* CharacterAction = "fx_cartoonjump1";
constexpr const char* MessageBoxSpawn = "fx_cartoonjump1";

constexpr const char* FrameSpawn = "fx_swoosh2";
constexpr const char* IngredientSpawn = "fx_pop1";
constexpr const char* IngredientHide = "fx_smoke1";
constexpr const char* ReadyToBakeParticles = "fx_successhigh1";

constexpr const char* FireLightUp = "back_fire";
constexpr const char* Fire = "fx_fireplace";
constexpr const char* PizzaBounce = "fx_piu2";
constexpr const char* PizzaClick = "fx_cartoonjump1";
constexpr const char* PizzaEnterFire = "fx_cartoonslip";
constexpr const char* PizzaCooked = "fx_successhigh6";

constexpr const char* PizzaBoxShow = "fx_pop1";
constexpr const char* OnPizzaFlip = "fx_cartoonslip";
constexpr const char* OnPizzaPlacedInBox = "fx_cartoonjump1";
constexpr const char* PizzaBoxClose = "fx_successhigh2";

constexpr std::array IngredientTakeSounds{"fx_successhigh2", "fx_successhigh5"};
// The box draws from these on its way in as well as on its way out, since both go through JumpTo.
// The array's size is deduced from the list, so a sound can be added without changing a count.
constexpr std::array PizzaBoxHideSounds{"fx_swoosh1", "fx_swoosh2", "fx_swoosh3"};
constexpr std::array AfterPizzaIsBakedSounds{"fx_tx_pizzatime_smells_good", "fx_tx_mmm_yummy", "fx_tx_delicious"};

}  // namespace lumo::Story::SfxName
