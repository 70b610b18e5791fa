#include "toolkit/interaction/asks_again.h"

#include "engine/input/hit.h"
#include "framework/ui/audio/speech.h"

namespace lumo {

REGISTER_TYPE(AsksAgain)

Ref<AsksAgain> AsksAgain::Of(const Ref<SceneObject>& choice, std::vector<std::string> questions) {
  const Ref<AsksAgain> asks = choice->Add<AsksAgain>();
  asks->_questions = std::move(questions);
  return asks;
}

void AsksAgain::PointWith(const Ref<ChildHelper>& hand, std::function<Ref<Transform>()> findThing) {
  _hand = hand;
  _findThing = std::move(findThing);
  _hand->CallBackHelpNeeded.Set(this, &AsksAgain::Point);
  StartAnew();
}

void AsksAgain::StartAnew() {
  _untouched = 0;
  if (_hand) _hand->Playing();
}

void AsksAgain::OnDisable() {
  if (_hand) _hand->Stop();
}

void AsksAgain::OnUpdate() {
  constexpr float patience = 12;
  if (Input::IsChildBusy()) return StartAnew();
  _untouched += Time::Delta();
  if (!_hand && _untouched >= patience) Ask();  // else both come together
}

void AsksAgain::Ask() {
  if (Speech::AskAgain(_questions.at(_next))) _next = (_next + 1) % _questions.size();
}

void AsksAgain::Point() {
  const Ref<Transform> thing = _findThing();
  if (!thing) return StartAnew();
  const Ref<Collider> collider = thing->Get<Collider>();
  const Vec2 middle = collider ? collider->WorldBounds().Center() : Vec2(thing->Position());
  const Ref<SceneObject> seen = FindHit(middle).object;
  if (!seen || !seen->transform->IsChildOf(thing)) return StartAnew();
  _hand->question = _questions.at(_next);
  _next = (_next + 1) % _questions.size();
  _hand->Activate(Vec3(middle));
}

}  // namespace lumo
