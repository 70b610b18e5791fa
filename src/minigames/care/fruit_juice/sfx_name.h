#pragma once

// What the juice kitchen sounds like.
namespace lumo::Care::SfxName {

constexpr const char* Background = "music_slow";
constexpr const char* Intro = "fx_tx_title_fresh_juice";
constexpr const char* FridgeSpawn = "fx_page11";
constexpr const char* TableSpawn = "fx_page16";
constexpr const char* FruitSpawn = "fx_pop1";
constexpr const char* FruitClick = "fx_take1";
constexpr const char* AfterFruitsSpawn = "fx_tx_yammy_treats";
constexpr const char* LetsMakeJuiceTalk = "fx_tx_lets_make_a_juice";

constexpr const char* BlenderSpawn = "fx_rubber3";
constexpr const char* BlenderDrop = "fx_drop1";
constexpr const char* BlenderFruitTake = "fx_drag1";
constexpr const char* BlenderFruitTakeSecondary = "fx_correctnew2";
constexpr const char* AllFruitsRecieved = "fx_successhigh1";
constexpr const char* BlenderButtonClick = "fx_click4";
constexpr const char* BlenderWork = "fx_blender1";
constexpr const char* BlenderWorkDone = "fx_coins2";
constexpr const char* AllServed = "fx_chearing2";

constexpr const char* GlassSpawn = "fx_rubber6";
constexpr const char* GlassDrop = "fx_drop1";
constexpr const char* GlassFillProccess = "fx_pourwater";
constexpr const char* GlassFillCompleted = "fx_tx_mmm_so_tasty";
constexpr const char* TubeSpawn = "fx_cartoonjump1";

constexpr const char* ChildSpawn = "fx_swoosh1";
constexpr const char* MessageBoxShow = "fx_page15";
constexpr const char* ChildHide = "fx_smoke1";
constexpr const char* BoySpawn = "fx_txnew_hello1_boy";
constexpr const char* GirlOneSpawn = "fx_txnew_hello1_girl";
constexpr const char* GirlTwoSpawn = "fx_txnew_hello2_girl";
constexpr const char* BoyTanks = "fx_tx_thanks3_boy";
constexpr const char* GirlOneThanks = "fx_tx_thanks1_girl";
constexpr const char* GirlTwoThanks = "fx_tx_thanks3_girl";

}  // namespace lumo::Care::SfxName
