#include "educational/framework/items/curtain_call.h"

#include "educational/framework/items/keepsakes.h"
#include "engine/puppet/puppet.h"

namespace lumo::Educational {

REGISTER_TYPE(CurtainCall)

static bool IsInSight(const Transform& thing) {
  constexpr float kSpeck = 0.05f;
  return thing.object->IsActiveInHierarchy() && std::abs(thing.WorldScale().x) > kSpeck &&
         Camera::Main()->View().Contains(thing.Position());
}

void CurtainCall::Follow(EducationalGames_GameBase& game) {
  _bubble = game.questionPosition;
  if (_who.empty())
    for (auto& keepsakes : game.GetAllInChildren<Keepsakes>(true)) _who.push_back(keepsakes->transform);
  game.onCorrectAction.Add(this, [this] { _seen.clear(); });
  game.onParty.Add(this, &CurtainCall::ComeBack);
  game.onParty.Add(this, &CurtainCall::LetAllDance);
}

void CurtainCall::OnUpdate() {
  constexpr float kStill = 0.2f, kSway = 1.5f;  // seconds; units a second, of what floats where it is
  object->VisitChildren(true, [this](const SceneObject& child) {
    const Transform& thing = *child.transform;
    const Pose pose{thing.LocalPosition(), thing.LocalScale(), thing.LocalRotation(), child.IsActive()};
    Seen& seen = _seen[&child];
    // Whoever changes hands has its poses told from somewhere else.
    if (seen.thing != child.transform || seen.parent != thing.Parent())
      seen = {.thing = child.transform, .parent = thing.Parent(), .first = pose};
    const bool isHere = IsInSight(thing) && !IsInBubble(thing);
    const bool stays = pose.scale == seen.pose.scale && Distance(pose.place, seen.pose.place) <= kSway * Time::Delta();
    seen.rest = isHere && stays ? seen.rest + Time::Delta() : 0;
    const bool isAtFirst = isHere && pose == seen.first;  // before a hop for joy, and after it
    if (isAtFirst) seen.restAtFirst += Time::Delta();
    seen.pose = pose;
    if (seen.rest >= kStill || (isAtFirst && seen.restAtFirst >= kStill)) seen.atRest = pose;
    return true;
  });
}

// Answers that fly there go with the question.
bool CurtainCall::IsInBubble(const Transform& thing) const {
  constexpr float kBubble = 2.5f;
  return _bubble && Distance(thing.Position(), _bubble->Position()) < kBubble;
}

void CurtainCall::ComeBack() {
  std::vector<Seen> called;
  for (auto& [object, seen] : _seen)
    if (seen.thing && seen.atRest && seen.thing->Parent() == seen.parent && seen.pose != *seen.atRest &&
        IsLeaving(seen) && IsCalled(seen.thing))
      called.push_back(seen);
  for (const Seen& seen : called)
    if (seen.thing) Return(seen);
}

// Who has nothing else to do dances until the curtain.
void CurtainCall::LetAllDance() {
  for (auto& puppet : GetAllInChildren<Puppet>(true)) {
    if (puppet->rest != "idle" || !puppet->HasClip("dance")) continue;
    const bool isIdle = puppet->IsResting();
    puppet->rest = "dance";
    if (isIdle) puppet->Rest();
  }
}

bool CurtainCall::IsCalled(const Ref<Transform>& thing) const {
  auto isBelow = [&](auto& other) { return thing->IsChildOf(other); };
  auto isAbove = [&](auto& other) { return other->IsChildOf(thing); };
  if (std::ranges::any_of(_without, isBelow)) return false;
  return _who.empty() || std::ranges::any_of(_who, isBelow) || std::ranges::any_of(_who, isAbove);
}

bool CurtainCall::IsLeaving(const Seen& seen) {
  const bool shrinks = std::abs(seen.thing->LocalScale().x) < 0.9f * std::abs(seen.atRest->scale.x);
  return shrinks || !IsInSight(*seen.thing);
}

void CurtainCall::Return(const Seen& seen) {
  constexpr float kTime = 0.4f;
  const Ref<Transform>& thing = seen.thing;
  Log::Info("back for the party: " + thing->Parent()->Name() + "/" + thing->Name());
  Tween::KillTarget(thing);
  thing->SetActive(true);
  thing->SetLocalRotation(seen.atRest->turn);
  Tween::MoveLocal(thing, seen.atRest->place, kTime).SetTarget(this);
  Tween::Scale(thing, seen.atRest->scale, kTime).SetEase(Ease::OutBack).SetTarget(this);
}

}  // namespace lumo::Educational
