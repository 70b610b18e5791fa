/*
 * Plays clips straight through Audio in a loaded scene and lets an Ear listen frame by frame,
 * expecting either a complaint or an empty string.
 */
#include "ear.h"

#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/player/player.h"

namespace lumo {

// Two sounds that no service has put in order.
static std::string WhatTheEarSays(const char* one, const char* other) {
  Player player;
  // ASSERT_TRUE needs a function that returns void, so a scene that doesn't load is noted and the
  // listening goes on.
  EXPECT_TRUE(player.LoadScene("TestMain"));
  Audio::Play(one);
  Audio::Play(other);
  Ear ear;
  for (int frame = 0; frame < 60; ++frame) {
    player.Step();
    if (std::string fault = ear.Listen(Player::kFrame); !fault.empty()) return fault;
  }
  return "";
}

TEST(Ear, HearsTwoLinesAtOnceButLetsSeveralSayThanks) {
  EXPECT_NE(WhatTheEarSays("fx_tx_watermelon", "fx_tx_well_done"), "");
  EXPECT_EQ(WhatTheEarSays("fx_tx_watermelon", "fx_successhigh1"), "");
  EXPECT_EQ(WhatTheEarSays("fx_tx_thanks2_boy", "fx_tx_thanks2_girl"), "");
}

TEST(Ear, HearsAQuestionThatComesAgainAtOnce) {
  Player player;
  ASSERT_TRUE(player.LoadScene("TestMain"));
  Ear ear;
  auto ask = [&](const char* question, float patience) {
    Audio::Play(question);
    std::string fault;
    for (float left = patience; left > 0 && fault.empty(); left -= 0.1f) {
      player.PassFrame(0.1);
      fault = ear.Listen(0.1, true);
    }
    return fault;
  };
  // These build on each other, with no finger down: a repeat after 8 seconds is allowed and a
  // different question is news, but the same one after 4 falls within the 7 for thinking.
  EXPECT_EQ(ask("fx_tx_whats_next", 8), "");
  EXPECT_EQ(ask("fx_tx_whats_next", 4), "");
  EXPECT_EQ(ask("fx_tx_match_colors", 4), "");
  EXPECT_NE(ask("fx_tx_match_colors", 4), "");
}

TEST(Ear, HearsTwoTunesAtOnceButLetsAnEngineSound) {
  EXPECT_NE(WhatTheEarSays("music_toys", "music_party"), "");
  EXPECT_EQ(WhatTheEarSays("music_toys", "fx_engine1"), "");
}

}  // namespace lumo
