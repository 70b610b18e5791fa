/*
 * Names the sounds by the moment they belong to: fixed ones as constants, the others through
 * functions that choose or build a name. Some moments share a sound, such as BearSpawn and
 * BearHide, yet keep their own constants so that one can change alone.
 */
#pragma once

#include <array>

#include "toolkit/effects/any_of.h"

// What the rocket builder sounds like.
namespace lumo::RocketAdventure::SfxName {

constexpr const char* Title = "fx_tx_title_construct_rockets";
constexpr const char* BgMusic = "music_slow";
constexpr const char* FinishLevelCelebrate = "fx_chearing2";

constexpr const char* RocketReadyToConstruct = "fx_cartoonwink2";
constexpr const char* RocketPartSpawn = "fx_pop1";
constexpr const char* RocketConstructed = "fx_correct9";

constexpr const char* BearSpawn = "fx_swoosh1";
constexpr const char* BearHide = "fx_swoosh1";
constexpr const char* RocketTakeBearStart = "fx_release";
constexpr const char* RocketTakeBear = "fx_spaceenter";
constexpr const char* BearRocketEnter = "fx_successhigh2";

constexpr const char* RocketNeedLaunchTalk = "fx_tx_vehicles_rocket1_launch";
constexpr const char* TrafficLightSpawn = "fx_piu2";
constexpr const char* RocketButtonSpawn = "fx_pop1";
constexpr const char* RocketButtonPress = "fx_button1";
constexpr const char* RocketStartBtnClick = "fx_successhigh2";
constexpr const char* RocketButtonHide = "fx_smoke1";
constexpr const char* RocketEngine = "fx_rocketengine";
constexpr const char* TalkGo = "fx_tx_talk_go";
constexpr const char* RocketLaunch = "fx_rocketlaunch";

// Draws anew at each call, so the wording varies from rocket to rocket.
inline const char* RocketNeedConstractionTalk() {
  static constexpr std::array kTalks{"fx_tx_vehicles_rocket1_construct", "fx_tx_vehicles_rocket1_complete"};
  return Random::Element(kTalks);
}

inline std::string GetCountDown(int num) {
  // The number becomes part of the name, 2 giving "fx_tx_2"; anything outside 1 to 3 throws
  // instead of naming a sound.
  if (num < 1 || num > 3) throw std::invalid_argument("Wrong sound number passed");
  return "fx_tx_" + std::to_string(num);
}

struct BearTalks {
  std::string timeToFly, letsGo;
};
inline BearTalks BearTalkWords() {  // of one voice
  // Drawn once and added to both names; two draws could give one bear two voices.
  std::string voice = AnyOf("", 3);
  return {"fx_tx_bear_timetofly" + voice, "fx_tx_bear_letsgo" + voice};
}
inline std::string BearBye() { return AnyOf("fx_tx_bear_byebye", 2); }

}  // namespace lumo::RocketAdventure::SfxName
