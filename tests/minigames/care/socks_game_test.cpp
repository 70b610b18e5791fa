#include "minigames/care/socks_game.h"

#include "play/child.h"

namespace lumo::Care {

static void FindAPair(Child& child) {
  if (Ref<SceneObject> play = FindObject("Play")) return child.Tap(play);
  std::vector<Ref<ItemProduct_Sock>> socks = FindAll<ItemProduct_Sock>();
  std::erase_if(socks, [](auto& sock) { return sock->state != ItemProduct_Sock::kTappable; });
  for (auto& sock : socks) {
    if (sock == socks[0] || sock->SR_Body->sprite != socks[0]->SR_Body->sprite) continue;
    child.Tap(socks[0]->TR_PointCenter);
    child.Tap(sock->TR_PointCenter);
    return child.Idle(0.5f);
  }
}
HOW_TO_PLAY(MiniGame_Socks, {.move = FindAPair})

}  // namespace lumo::Care
