#pragma once

#include <array>

#include "toolkit/effects/any_of.h"

// What the gem hunt sounds like.
namespace lumo::RocketAdventure::SfxName {

constexpr const char* TitleName = "fx_tx_space_adventure";
constexpr const char* CharacterHello = "fx_tx_bear_hello3";
constexpr const char* CosmonautJump = "fx_rubber5";

constexpr const char* CollectCrystalsTalk = "fx_tx_collect_the_crystalls";
constexpr const char* GemCartMoving = "fx_cartwheel";
constexpr const char* GemCartAntenaSignal = "fx_detector";
constexpr const char* CloudActivation = "fx_page15";
constexpr const char* GemDrag = "fx_sparklesdrag";

constexpr const char* BeforeBearDragInRocketTalk = "fx_tx_jump_in_the_rocket";
constexpr const char* CharacterEmplaceInRocket = "fx_drag1";
constexpr const char* GemCartEmplaceInRocket = "fx_drag1";
constexpr const char* RocketTake = "fx_cartoonwink3";
constexpr const char* RocketHoodSpawn = "fx_smoke1";
constexpr const char* RocketHoodSpawnPiu = "fx_piu1";

constexpr const char* StartButtonClick = "fx_take1";
constexpr const char* RocketEngine = "fx_rocketengine";
constexpr const char* RocketLaunch = "fx_rocketlaunch";
constexpr const char* Byebye = "fx_tx_bye_bye";

constexpr std::array CountDownSounds{"fx_tx_3", "fx_tx_2", "fx_tx_1", "fx_tx_talk_go"};
inline std::string GemDisappear() { return AnyOf("fx_text", 3); }
inline std::string LetsGoTalk() { return AnyOf("fx_tx_bear_letsgo", 3); }

struct SoundPair {
  std::string main, secondary;  // the second follows a moment later
};
inline SoundPair GetGemPickSounds() { return {"fx_cartoonwink2", AnyOf("fx_text", 3)}; }
inline SoundPair GetRocketHoodEmplace() { return {"fx_dooropen", "fx_successhigh6"}; }

}  // namespace lumo::RocketAdventure::SfxName
