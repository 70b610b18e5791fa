#include "toolkit/scenery/reunion.h"

#include "engine/puppet/puppet.h"
#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/dancing.h"
#include "toolkit/effects/effects.h"
#include "toolkit/minigame/mini_game_base.h"

namespace lumo {

REGISTER_TYPE(Reunion)

static constexpr float kSettled = 0.6f;  // after a star: the last thing lies in its place, with its eyes open

void Reunion::OnFirstFrame() {
  StartRoutine(Collect());
  FindFirst<MiniGameBase>(true)->CallBack_OnGameEnd.Add(this, [this](std::string how) {
    if (how == MiniGameBase::kWin) StartRoutine(Celebrate());
  });
}

Routine Reunion::Collect() {
  for (int rounds = 1;; ++rounds) {
    co_await Until([this, rounds] { return stars->AddedCount() >= rounds; });
    co_await Seconds(kSettled);
    for (auto& thing : FindAll<ItemDrag>(true))  // its place may have left by now
      if (thing->state == ItemDrag::kTaken && _kept < places.size()) Keep(thing, places[_kept++]);
    if (growsWithStars) co_await Show();
  }
}

static Ref<Transform> PictureOf(const Ref<ItemDrag>& thing) {
  Ref<Transform> part = thing->SR_Body ? thing->SR_Body->transform : nullptr;
  while (part && part->Parent() != thing->transform) part = part->Parent();
  return part ? part : thing->transform->Children().at(0);
}

void Reunion::Keep(const Ref<ItemDrag>& thing, const Ref<Transform>& place) {
  const Ref<Transform> picture = Copy(PictureOf(thing), place);
  picture->SetLocalPosition(Vec3());
  Rect bounds;
  for (auto& puppet : picture->GetAllInChildren<Puppet>()) puppet->SetPose("");  // it may sit
  for (auto& renderer : picture->GetAllInChildren<Renderer>()) {
    const Rect its = renderer->WorldBounds();
    bounds = bounds.width > 0 ? bounds.Union(its) : its;
  }
  const float size = place->WorldScale().y / std::max(bounds.width, bounds.height);
  picture->SetLocalScale(picture->LocalScale() * size);
  picture->SetPosition(place->Position() + (picture->Position() - Vec3(bounds.Center().x, bounds.y)) * size);
  place->SetActive(false);
}

Routine Reunion::Show() {
  constexpr float apart = 0.08f;
  while (_shown < _kept) {  // the last round's may still come up as the party begins
    PopUp(places[_shown++]);
    if (!sound.empty()) ManagerSounds::PlayEffect(sound);
    co_await Seconds(apart);
  }
}

Routine Reunion::Celebrate() {
  co_await Seconds(kSettled + 0.1f);  // the last round is collected, too
  co_await Show();
  for (size_t i = 0; i < _shown; ++i) KeepHopping(places[i], hop);
  co_await Seconds(1);  // the last ones may still be looked after
  for (auto& thing : FindAll<ItemDrag>())
    if (thing->state == ItemDrag::kTaken) KeepHopping(thing->transform, hop);
}

}  // namespace lumo
