#pragma once

#include "engine/player/player.h"
#include "minigames/care/socks_game.h"
#include "minigames/dragplace/magic_box.h"
#include "toolkit/minigame/mini_game_base.h"

// Does the next right thing in a game, or waits a moment for it.

namespace lumo {

using namespace Care;
using namespace DragPlace;

inline void DoWhatTheHandShows(Player& player) {
  Ref<ChildHelper> hand = MiniGameBase::childHelper;
  auto hint = hand ? hand->ShownHint() : std::nullopt;
  if (!hint) return player.Step(10);
  if (Distance(hint->from, hint->to) < 0.1f) return player.Tap(Vec2(hint->from));
  player.Drag(Vec2(hint->from), Vec2(hint->to));
}

// For games whose hints come in another way than by the hand.
inline void TapTheBoxThatRattles(Player& player) {
  Ref<MiniGame_Magicbox> game = FindFirst<MiniGame_Magicbox>();
  bool rattles = game && game->itemMagicBox->state == ItemBox_Magicbox::kShaking;
  if (rattles) return player.Tap(Vec2(game->itemMagicBox->Position()) + Vec2{0, 1.5f});
  player.Step(10);
}

inline void FindPairsOfSocks(Player& player) {
  Ref<MiniGame_Socks> game = FindFirst<MiniGame_Socks>();
  if (!game) return player.Step(10);
  if (Ref<SceneObject> play = FindObject("Play")) return player.Tap(Vec2(play->transform->Position()));
  std::vector<Ref<ItemProduct_Sock>> socks;
  for (auto& sock : FindAll<ItemProduct_Sock>())
    if (sock->state == ItemProduct_Sock::kTappable) socks.push_back(sock);
  for (auto& sock : socks) {
    if (sock == socks.at(0) || sock->SR_Body->sprite != socks[0]->SR_Body->sprite) continue;
    player.Tap(socks[0]->TR_PointCenter);
    player.Tap(sock->TR_PointCenter);
    break;
  }
  player.Step(30);
}

// In whatever game is open.
inline void PlayHelpfully(Player& player) {
  if (FindFirst<MiniGame_Magicbox>()) return TapTheBoxThatRattles(player);
  if (FindFirst<MiniGame_Socks>()) return FindPairsOfSocks(player);
  DoWhatTheHandShows(player);
}

}  // namespace lumo
