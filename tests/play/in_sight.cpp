#include "in_sight.h"

#include "educational/framework/lobby/guide.h"
#include "educational/framework/lobby/onlookers.h"
#include "engine/particles/particles.h"
#include "engine/puppet/puppet.h"
#include "framework/ui/buttons/exit_buttons.h"
#include "seen.h"
#include "toolkit/effects/balloon_system.h"
#include "toolkit/minigame/progress_indicator.h"
#include "toolkit/minigame/scene_finish.h"
#include "toolkit/minigame/text_title_animator.h"

namespace lumo {

namespace {

template <class T>
bool IsPartOf(const Transform& thing) {
  return static_cast<bool>(thing.GetInParents<T>());
}

// At the end the guide sets off, past all there is. An animal that makes way is soon gone.
bool IsPassing(const Renderer& renderer) {
  const Transform& thing = *renderer.transform;
  if (IsPartOf<Educational::Onlookers>(thing) && Tween::IsTweening(renderer.transform)) return true;
  const Ref<Educational::Player> guide = thing.GetInParents<Educational::Player>();
  return guide && guide->State() == Educational::ANIMATION_STATE::Walking;
}

bool OnlyWatches(const Transform& thing) {
  return IsPartOf<Educational::Onlookers>(thing) || IsPartOf<Educational::Player>(thing) ||
         IsPartOf<AbstractExitButton>(thing) || IsPartOf<TextTitleAnimator>(thing) || IsPartOf<BalloonSystem>(thing) ||
         IsPartOf<SceneFinish>(thing);
}

// Neither scenery, such as a counter or a tub as wide as the stage, nor what belongs to the app. Who has a face counts
// wherever it stands.
bool IsOfTheGame(const Renderer& renderer) {
  constexpr float kWide = 15;
  if (renderer.WorldBounds().width > kWide) return false;
  static const SortingLayer kFirst = "Default", kLast = "Foreground";
  if (dynamic_cast<const Puppet*>(&renderer) && renderer.layer.index < kFirst.index) return true;
  if (renderer.layer.index < kFirst.index || renderer.layer.index > kLast.index) return false;
  for (Ref<Transform> at = renderer.transform; at; at = at->Parent())
    if (auto group = at->Get<SortingGroup>(); group && group->layer.index < kFirst.index) return false;
  return !IsPartOf<ProgressIndicator>(*renderer.transform);
}

struct Thing {
  std::set<int> seen, hidden;  // cells
  std::set<std::string> by;
};

}  // namespace

// On a tablet the guide stands below the game, up to his ears: what rises from there comes out from behind him.
static Rect StageSeen() {
  constexpr float kTabletHeight = 20, kEars = -6.7f;
  const Rect view = Camera::Main()->View();
  if (!FindFirst<Educational::Player>() || view.height < kTabletHeight) return view;
  return {view.x, kEars, view.width, view.Max().y - kEars};
}

std::string FindHidden() {
  constexpr float kCell = 0.2f;  // units
  constexpr size_t kSmall = 25;  // cells
  const Rect view = StageSeen();
  Sight sight(view, kCell);
  std::map<int, std::string> watchers;  // who hides each cell
  std::map<const Transform*, Thing> things;
  for (const Sight::Picture* picture : sight.FrontToBack()) {
    const Renderer& renderer = *picture->renderer;
    if (dynamic_cast<const ParticleSystem*>(&renderer) || renderer.color.a < 0.5f || IsPassing(renderer)) continue;
    if (OnlyWatches(*renderer.transform)) {
      for (int cell : sight.CellsOf(*picture)) watchers.emplace(cell, renderer.Name());
      continue;
    }
    if (!IsOfTheGame(renderer)) continue;
    Thing& thing = things[ThingOf(renderer).Get()];
    for (int cell : sight.CellsOf(*picture)) {
      if (!thing.seen.insert(cell).second || !watchers.contains(cell)) continue;
      thing.hidden.insert(cell);
      thing.by.insert(watchers[cell]);
    }
  }
  std::string found;
  for (auto& [place, thing] : things) {
    if (thing.seen.size() < kSmall || thing.hidden.size() * 10 <= thing.seen.size()) continue;
    found += "\n    " + std::to_string(100 * thing.hidden.size() / thing.seen.size()) + " % of \"" + place->Name() +
             "\" behind";
    for (auto& name : thing.by) found += " \"" + name + "\"";
  }
  return found;
}

}  // namespace lumo
