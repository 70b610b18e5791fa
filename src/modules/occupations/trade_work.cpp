#include "modules/occupations/trade_work.h"

#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/minigame/taps.h"

namespace lumo::Occupations {

REGISTER_TYPE(TradeWork)

void TradeWork::OnUpdate() {
  if (_isDone && hero) {
    FollowHero();
  } else if (_home) {
    MoveWorker();
  }
  for (Vec2 tap : NewTaps()) {
    for (auto& bystander : transform->Parent()->GetAllInChildren<Puppet>()) {
      const bool waits = bystander->IsResting() || bystander->ClipName() == "hungry";
      if (bystander == worker || !waits || !bystander->WorldBounds().Contains(tap)) continue;
      bystander->Play("happy");
      ManagerSounds::PlayEffect("fx_happySound");
    }
  }
}

void TradeWork::Use(size_t tool) {
  const Ref<Transform> place = places.at(tool);
  Get<Animator>()->Play(place->Name());
  worker->LookAt(place);
  if (std::ranges::count(byHand, place) > 0) StartRoutine(WorkWith(place));
}

Routine TradeWork::WorkWith(Ref<Transform> tool) {
  constexpr float kSeconds = 2;
  if (!_home) _home = worker->transform->Parent()->Position().x;
  _held = tool;
  worker->SetPose("hold");
  co_await Seconds(kSeconds);
  if (_held == tool) LetGo();
}

void TradeWork::LetGo() {
  _held = nullptr;
  worker->SetPose("");
}

// What is used up needs no hand.
void TradeWork::MoveWorker() {
  constexpr float kSpeed = 15, kNear = 0.3f;
  if (_held && _held->LocalScale().x < 0.1f) LetGo();
  const Ref<Transform> figure = worker->transform->Parent();
  const Vec3 from = figure->Position();
  const float way = (_held ? _held->Position().x - reach : *_home) - from.x, step = kSpeed * Time::Delta();
  figure->SetPosition(Vec3{from.x + std::clamp(way, -step, step), from.y, from.z});
  const bool isBehind = standsBehind && std::abs(figure->Position().x - *_home) > kNear;
  worker->layer = SortingLayer(isBehind ? "Default" : "Game");
  worker->order = isBehind ? -5 : 0;
  if (_isDone) return;  // it celebrates already
  const bool walks = std::abs(way) > kNear;
  const bool looksLeft = walks ? way < 0 : _held && reach < 0;
  worker->transform->SetLocalScale(Vec3{looksLeft ? -1.0f : 1.0f, 1, 1});
  if (walks == std::exchange(_isWalking, walks)) return;
  walks ? void(worker->Loop("walk")) : worker->Rest();
}

void TradeWork::FollowHero() {
  constexpr float kSpeed = 25;  // above that of any clip, and home from the last tool without a jump
  const Ref<Transform> figure = worker->transform->Parent();
  const Vec3 way = hero->Position() - figure->Position();
  figure->SetPosition(figure->Position() +
                      way * std::min(1.0f, kSpeed * Time::Delta() / std::max(way.Length(), 0.01f)));
  figure->SetLocalScale(hero->LocalScale());
}

void TradeWork::Finish() {
  if (_held) LetGo();
  worker->transform->SetLocalScale(1);
  _isDone = true;
  Get<Animator>()->Play("Done");
}

void TradeWork::Act(std::string whoAndWhat) {
  size_t blank = whoAndWhat.find(' ');
  std::string who = whoAndWhat.substr(0, blank), clip = whoAndWhat.substr(blank + 1);
  Ref<Puppet> actor = who == "Worker" ? worker : transform->Find(who)->Get<Puppet>();
  actor->SetTrigger(clip);
}

void TradeWork::Hand(std::string sprite) { worker->SetAttachment("heldR", sprite); }

void TradeWork::Sing(std::string name) { worker->Say(ManagerSounds::PlayEffect(name)); }

void TradeWork::Sound(std::string name) { ManagerSounds::PlayEffect(name); }

}  // namespace lumo::Occupations
