#include "toolkit/scenery/party_guests.h"

#include "engine/particles/particles.h"
#include "engine/puppet/puppet.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"
#include "toolkit/effects/dancing.h"
#include "toolkit/effects/effects.h"
#include "toolkit/minigame/mini_game_base.h"

namespace lumo {

REGISTER_TYPE(PartyGuests)

void PartyGuests::OnFirstFrame() {
  for (auto& guest : guests) _memories.push_back({.guest = guest, .home = guest->Parent()});
  FindFirst<MiniGameBase>(true)->CallBack_OnGameEnd.Add(this, [this](std::string how) {
    if (how == MiniGameBase::kWin && !std::exchange(_isParty, true)) StartRoutine(Welcome());
  });
}

void PartyGuests::OnUpdate() {
  constexpr float interval = 0.1f;
  _now += Time::Delta();
  if (_isParty || _now < _nextLook) return;
  _nextLook = _now + interval;
  for (auto& memory : _memories) Look(memory);
}

std::optional<Vec2> PartyGuests::Middle(const Ref<Transform>& guest) {
  if (!guest->object->IsActiveInHierarchy()) return {};
  std::optional<Rect> bounds;
  for (auto& renderer : guest->GetAllInChildren<Renderer>()) {
    const Rect its = renderer->WorldBounds();
    if (renderer->Alpha() < 0.1f || its.width < 0.1f || renderer->Get<ParticleSystem>()) continue;
    bounds = bounds ? bounds->Union(its) : its;
  }
  const WorldBox screen = Utils::ScreenBounds2D();
  if (!bounds || !Rect::Around(Vec2(screen.center), Vec2(screen.extents) * 2).Contains(bounds->Center())) return {};
  return bounds->Center();
}

void PartyGuests::Look(Memory& memory) const {
  constexpr float idling = 0.12f;  // units: it may breathe and sway
  const std::optional<Vec2> middle = Middle(memory.guest);
  std::vector<Part> before = std::exchange(memory.latest, {});
  if (!middle || memory.guest->Parent() != memory.home) return;
  const Vec3 within = memory.home ? memory.home->ToLocal(Vec3(*middle)) : Vec3(*middle);
  if (!before.empty()) Keep(memory, std::move(before));
  if (Distance(std::exchange(memory.middle, within), within) <= idling) Add(memory.latest, memory.guest);
}

void PartyGuests::Remember(const Ref<Transform>& guest) {
  std::vector<Part> parts;
  Add(parts, guest);
  for (auto& memory : _memories)
    if (memory.guest == guest) Keep(memory, parts);
}

void PartyGuests::Keep(Memory& memory, std::vector<Part> parts) const {
  memory.time = _now;
  memory.place = memory.guest->Position();
  memory.parts = std::move(parts);
}

void PartyGuests::Add(std::vector<Part>& parts, const Ref<Transform>& transform) {
  Ref<Renderer> renderer = transform->Get<Renderer>();
  Ref<SpriteRenderer> picture = transform->Get<SpriteRenderer>();
  parts.push_back({.transform = transform,
                   .parent = transform->Parent(),
                   .isActive = transform->object->IsActive(),
                   .position = transform->LocalPosition(),
                   .scale = transform->LocalScale(),
                   .rotation = transform->LocalRotation(),
                   .renderer = renderer,
                   .color = renderer ? renderer->color : Color::White,
                   .sprite = picture ? picture->sprite : nullptr});
  for (auto& child : transform->Children()) Add(parts, child);
}

void PartyGuests::Restore(const std::vector<Part>& parts) {
  for (auto& part : parts) {
    if (!part.transform) continue;
    Tween::KillTarget(part.transform);
    if (part.transform->Parent() != part.parent) part.transform->SetParent(part.parent);
    part.transform->SetLocalPosition(part.position);
    part.transform->SetLocalScale(part.scale);
    part.transform->SetLocalRotation(part.rotation);
    if (part.renderer) part.renderer->color = part.color;
    if (Ref<SpriteRenderer> picture = part.transform->Get<SpriteRenderer>()) picture->sprite = part.sprite;
    part.transform->SetActive(part.isActive);
  }
}

// A child who sat in two places comes once.
static bool AreSame(const Ref<Transform>& guest, const Ref<Transform>& other) {
  Ref<Puppet> one = guest->GetInChildren<Puppet>(true), two = other->GetInChildren<Puppet>(true);
  return one && two && one->design == two->design && one->skin == two->skin;
}

void PartyGuests::ChooseGuests() {
  constexpr float apart = 1.5f;
  std::ranges::stable_sort(_memories, std::greater(), &Memory::time);
  std::vector<Memory> chosen;
  for (auto& memory : _memories) {
    auto isNear = [&](auto& other) { return Distance(other.place, memory.place) < apart; };
    const bool hasRoom = seats.empty() ? std::ranges::none_of(chosen, isNear) : chosen.size() < seats.size();
    auto isSame = [&](auto& other) { return AreSame(other.guest, memory.guest); };
    if (!memory.parts.empty() && hasRoom && std::ranges::none_of(chosen, isSame)) chosen.push_back(std::move(memory));
  }
  _memories = std::move(chosen);
}

Routine PartyGuests::Welcome() {
  constexpr float apart = 0.2f, allThere = 0.7f;
  ChooseGuests();
  const float pause = std::min(apart, allThere / static_cast<float>(_memories.size() + 1));
  for (size_t i = 0; i < _memories.size(); ++i) {
    StartRoutine(Seat(_memories[i], seats.empty() ? nullptr : seats[i]));
    co_await Seconds(pause);
  }
}

// Those that the game leaves on the stage, once it has done with them.
Routine PartyGuests::HopInPlace(Ref<Transform> guest) const {
  constexpr float look = 0.2f, atRest = 1.2f;
  Vec3 place;
  for (float still = 0; still < atRest; still += look) {
    co_await Seconds(look);
    if (std::exchange(place, guest->Position()) != guest->Position() || Tween::IsTweening(guest)) still = 0;
  }
  if (Middle(guest)) KeepHopping(guest, hop);
}

// It only looks on from now on: nothing of it can be played with.
Routine PartyGuests::Seat(const Memory& memory, Ref<Transform> seat) {
  Ref<Transform> guest = memory.guest;
  RoutineHandle hopping = StartRoutine(HopInPlace(guest));
  co_await Until([guest] { return !Middle(guest); });
  hopping.Stop();
  co_await Seconds(0.1f);
  for (auto& component : guest->GetAllInChildren<Component>(true)) component->StopRoutines();  // they'd send it away
  Restore(memory.parts);
  if (auto place = guest->Get<ItemPlaceBase>()) place->TouchingOut(false);  // it may have swelled below the last thing
  if (seat) {
    guest->SetPosition(seat->Position());
    guest->SetLocalScale(guest->LocalScale() * seat->LocalScale().y);
  }
  for (auto& item : guest->GetAllInChildren<ItemDrag>(true)) item->SetState(ItemDrag::kHidden);
  for (auto& collider : guest->GetAllInChildren<Collider>(true)) collider->SetEnabled(false);
  for (auto& puppet : guest->GetAllInChildren<Puppet>())
    if (puppet->HasClip("happy")) puppet->Play("happy");
  PopUp(guest);
  KeepHopping(guest, hop);
  if (!sound.empty()) ManagerSounds::PlayEffect(sound);
}

}  // namespace lumo
