#include "modules/occupations/trade_work.h"

#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/minigame/taps.h"

namespace lumo::Occupations {

REGISTER_TYPE(TradeWork)

void TradeWork::OnUpdate() {
  for (Vec2 tap : NewTaps()) {
    for (auto& bystander : GetAllInChildren<Puppet>()) {
      if (!bystander->IsResting() || !bystander->WorldBounds().Contains(tap)) continue;
      bystander->Play("happy");
      ManagerSounds::PlayEffect("fx_happySound");
    }
  }
}

void TradeWork::Use(size_t tool) {
  Get<Animator>()->Play(places.at(tool)->Name());
  worker->LookAt(places.at(tool));
}

void TradeWork::Finish() { Get<Animator>()->Play("Done"); }

void TradeWork::Act(std::string whoAndWhat) {
  size_t blank = whoAndWhat.find(' ');
  std::string who = whoAndWhat.substr(0, blank), clip = whoAndWhat.substr(blank + 1);
  Ref<Puppet> actor = who == "Worker" ? worker : transform->Find(who)->Get<Puppet>();
  actor->SetTrigger(clip);
}

void TradeWork::Sing(std::string name) { worker->Say(ManagerSounds::PlayEffect(name)); }

void TradeWork::Sound(std::string name) { ManagerSounds::PlayEffect(name); }

}  // namespace lumo::Occupations
