#include "toolkit/scenery/party_guests.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"
#include "toolkit/effects/effects.h"
#include "toolkit/minigame/mini_game_base.h"

namespace lumo {

REGISTER_TYPE(PartyGuests)

void PartyGuests::OnFirstFrame() {
  FindFirst<MiniGameBase>(true)->CallBack_OnGameEnd.Add(this, [this](std::string how) {
    if (how == MiniGameBase::kWin) StartRoutine(Welcome());
  });
}

void PartyGuests::OnUpdate() {
  for (auto& guest : guests)
    if (guest->object->IsActiveInHierarchy() && !Utils::Contains(_seen, guest)) _seen.push_back(guest);
}

// They only look on: nothing of them can be played with.
Routine PartyGuests::Welcome() {
  constexpr float apart = 0.1f, step = 0.4f;
  std::vector<Ref<Transform>> comers = _seen;
  if (!lastJoins) std::erase_if(comers, [](auto& guest) { return guest->object->IsActiveInHierarchy(); });
  std::ranges::reverse(comers);
  for (size_t i = 0; i < std::min(comers.size(), seats.size()); ++i) {
    const Ref<Transform>& guest = comers[i];
    const Vec3 size = guest->LocalScale() * seats[i]->LocalScale().y;
    for (auto& item : guest->GetAllInChildren<ItemDrag>(true)) item->SetState(ItemDrag::kHidden);
    for (auto& collider : guest->GetAllInChildren<Collider>(true)) collider->SetEnabled(false);
    if (guest->object->IsActiveInHierarchy()) {
      Tween::Move(guest, seats[i]->Position(), step);
      Tween::Scale(guest, size, step);
      continue;
    }
    guest->SetPosition(seats[i]->Position());
    guest->SetLocalScale(size);
    PopUp(guest);
    ManagerSounds::PlayEffect("fx_pop1");
    co_await Seconds(apart);
  }
}

}  // namespace lumo
