#include "educational/letters/cards/abc_game.h"

#include "play/child.h"

namespace lumo::Educational::Letters {

static Ref<ItemGameCard> CardInTheMiddle() {
  for (auto& card : FindAll<ItemGameCard>())
    if (std::abs(card->Position().x) < 1) return card;
  return nullptr;
}

static void PlayTheCard(Child& child) {
  if (Ref<ItemGameCard> card = CardInTheMiddle()) return child.Tap(card);
  if (Ref<SceneObject> next = FindObject("Go on")) return child.Tap(next);
  for (auto& balloon : FindAll<ItemBallon_Finish>())
    if (balloon->state == ItemBallon_Finish::State::Rising && !balloon->Text->text.empty() &&
        std::abs(balloon->Position().y) < 4)
      return child.Tap(balloon);
  for (auto& element : FindAll<ElementDrag>())
    for (auto& slot : FindAll<ElementSlot>())
      if (!element->IsCompleted && !slot->IsCompleted && slot->ObjectID == element->ObjectID &&
          Camera::Main()->View().Contains(element->Position()))
        return child.Drag(element, slot);
}

static bool ACardIsMarked(Child&) {
  return std::ranges::any_of(FindAll<ItemGameCard>(), [](auto& card) { return card->CheckMark->IsActive(); });
}

HOW_TO_PLAY(ABCGame, {.move = PlayTheCard, .isDone = ACardIsMarked})

}  // namespace lumo::Educational::Letters
