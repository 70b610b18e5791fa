#include "minigames/dragplace/magic_box.h"

#include "play/child.h"

namespace lumo::DragPlace {

static void TapTheBoxThatRattles(Child& child) {
  Ref<ItemBox_Magicbox> box = FindFirst<MiniGame_Magicbox>(true)->itemMagicBox;
  if (box->state == ItemBox_Magicbox::kShaking) child.Tap(Vec2(box->Position()) + Vec2{0, 1.5f});
}
HOW_TO_PLAY(MiniGame_Magicbox, {.move = TapTheBoxThatRattles})

}  // namespace lumo::DragPlace
