/*
 * Turns a meant position into a place to touch, and into a way to move a held thing so that it
 * lands there. Both paths first find a Target, the pair of a touchable part and the object whose
 * picture belongs to it, then lay a grid of cells over the pictures with Sight and draw cells at
 * random from the given generator. AimAt keeps to cells where the target is in front and answers,
 * and reports a picture that is largely deaf. ChooseDrop compares the cells of the held thing with
 * those of the place. Both have a fallback: the meant point itself, or a zero move.
 */
#include "aim.h"

#include <numeric>

#include "engine/draw/mesh.h"
#include "engine/input/hit.h"
#include "engine/particles/particles.h"
#include "seen.h"
#include "toolkit/minigame/child_helper.h"

namespace lumo {

namespace {

// Fine enough for what is small, and not too many for what is large.
float CellFor(const Rect& bounds) { return std::max(0.1f, std::max(bounds.width, bounds.height) / 24); }

// What answers a touch, and the object whose picture the child sees there.
struct Target {
  Ref<Transform> thing;
  Ref<Collider> collider;  // none: it belongs to the user interface
  // Compares both members, so two user interface targets are equal when their things are, and two
  // empty targets are equal as well.
  bool operator==(const Target&) const = default;
};

bool Handles(const Transform& at) {
  return std::ranges::any_of(at.object->Components(), [](auto& part) {
    const Component* component = part.Get();
    return dynamic_cast<const PointerDownHandler*>(component) || dynamic_cast<const PointerClickHandler*>(component) ||
           dynamic_cast<const BeginDragHandler*>(component);
  });
}

// Of a slider each place means something else.
Ref<Transform> HandlerOf(const Hit& hit) {
  // The nearest handler on the way up decides. If it has a slider the answer is null, and handlers
  // further up are not asked.
  for (Ref<Transform> at = hit.object->transform; at; at = at->Parent())
    if (Handles(*at)) return at->Get<Slider>() ? nullptr : at;
  return nullptr;
}

// Neither the hint hand nor what is only a glow.
bool IsShown(const Renderer& renderer) {
  const auto* picture = dynamic_cast<const SpriteRenderer*>(&renderer);
  if (picture && picture->sprite && picture->sprite->name == "glow") return false;
  // Anything less than half opaque counts as not there, so it neither belongs to a target nor
  // hides one in LookAt.
  return !dynamic_cast<const ParticleSystem*>(&renderer) && renderer.color.a >= 0.5f &&
         !renderer.transform->GetInParents<ChildHelper>();
}

// A fruit in a basket has a collider of its own.
bool IsPartOf(const Renderer& renderer, const Target& target) {
  // Climbs from the picture to the target's thing. A touchable collider met before that, other
  // than the target's own, claims the picture for itself. The thing is compared first, so a
  // collider on the thing itself never cuts it off.
  for (Ref<Transform> at = renderer.transform; at; at = at->Parent()) {
    if (at == target.thing) return true;
    if (const Ref<Collider> other = at->Get<Collider>(); other && other != target.collider && other->IsTouchable())
      return false;
  }
  return false;
}

std::vector<Ref<Renderer>> PicturesOf(const Target& target) {
  std::vector<Ref<Renderer>> pictures = target.thing->object->GetAllInChildren<Renderer>();
  std::erase_if(pictures, [&](auto& each) { return !IsShown(*each) || !IsPartOf(*each, target); });
  return pictures;
}

// Its picture may belong to an object above it, which is no more than that one thing.
Target TargetOf(const Ref<Collider>& collider) {
  // Starts at the collider's own object and climbs until a shown picture covers the collider's
  // middle. It gives up with an empty target at the root, or where the parent holds a second
  // collider, since its picture could then belong to either.
  Target target{collider->transform, collider};
  const Vec2 middle = collider->WorldBounds().Center();
  auto isThere = [&](auto& picture) { return picture->WorldBounds().Contains(middle); };
  while (std::ranges::none_of(PicturesOf(target), isThere)) {
    target.thing = target.thing->Parent();
    if (!target.thing || target.thing->object->GetAllInChildren<Collider>().size() > 1) return {};
  }
  return target;
}

Target TargetAt(Vec2 point) {
  const Hit hit = FindHit(point);
  // The user interface goes first: a hit there without a usable handler gives an empty target, and
  // the colliders beneath are not tried.
  if (hit.isUi) return {HandlerOf(hit), nullptr};
  const Ref<Collider> collider = Query::At(point);
  return collider ? TargetOf(collider) : Target{};
}

// With a collider only its own area counts, widened by 0.1, whatever lies in front. That is why
// AimAt also asks IsWellOn, which goes through TargetAt.
bool Answers(const Target& target, Vec2 point) {
  constexpr float kInexact = 0.1f;
  if (!target.collider) return TargetAt(point) == target;
  return target.collider->WorldArea().OverlapsCircle(point, kInexact);
}

// Nobody takes a house by its chimney.
bool IsScenery(const Rect& bounds) {
  const Rect view = Camera::Main()->View();
  return bounds.width * bounds.height > view.width * view.height / 4;
}

Rect TouchedOf(const Target& target) {
  if (target.collider) return target.collider->WorldBounds();
  return BoundsOf(target.thing->World(), LocalRectOf(*target.thing));
}

// Clipped to the camera's view, so cells are laid only over what is on screen. Without shown
// pictures the rectangle is empty, which LookAt takes as nothing seen.
Rect BoundsOf(const Target& target) {
  const std::vector<Ref<Renderer>> pictures = PicturesOf(target);
  if (pictures.empty()) return {};
  Rect bounds = pictures[0]->WorldBounds();
  for (auto& each : pictures) bounds = bounds.Union(each->WorldBounds());
  return bounds.Intersection(Camera::Main()->View());
}

struct Seen {
  std::vector<Vec2> points;  // none that lies behind others
  size_t all = 0;            // cells of the whole picture
};

// Goes from front to back and lets the first shown picture claim a cell. If the target covers 50
// cells and 20 of them lie behind another object, points gets 30 and all is 50. Where two pictures
// of the target overlap, the cell counts once in both.
Seen LookAt(const Target& target) {
  const Rect bounds = BoundsOf(target);
  if (bounds.width <= 0) return {};
  Sight sight(bounds, CellFor(bounds));
  std::vector<bool> isTaken(sight.CellCount()), isOfTarget(sight.CellCount());
  Seen seen;
  for (const Sight::Picture* picture : sight.FrontToBack()) {
    if (!IsShown(*picture->renderer)) continue;
    const bool isPart = IsPartOf(*picture->renderer, target);
    for (int index : sight.CellsOf(*picture)) {
      const auto cell = static_cast<size_t>(index);
      if (isPart && !isTaken[cell]) seen.points.push_back(sight.MiddleOf(index));
      if (isPart && !isOfTarget[cell]) ++seen.all;
      // Set only after the tests above, and by foreign pictures too, for these hide whatever of
      // the target comes later.
      isTaken[cell] = true;
      isOfTarget[cell] = isOfTarget[cell] || isPart;
    }
  }
  return seen;
}

// Whoever stands before it.
std::vector<bool> CellsOf(const Target& target, Sight& sight) {
  std::vector<bool> cells(sight.CellCount());
  for (const Sight::Picture* picture : sight.FrontToBack())
    if (IsShown(*picture->renderer) && IsPartOf(*picture->renderer, target))
      for (int cell : sight.CellsOf(*picture)) cells[static_cast<size_t>(cell)] = true;
  return cells;
}

std::vector<Vec2> PointsOf(const std::vector<bool>& cells, const Sight& sight) {
  std::vector<Vec2> points;
  for (size_t i = 0; i < cells.size(); ++i)
    if (cells[i]) points.push_back(sight.MiddleOf(static_cast<int>(i)));
  return points;
}

// What a piece that is cut at run time shows can't be told without drawing it.
bool IsPictureKnown(const Target& target) {
  return std::ranges::none_of(PicturesOf(target),
                              [](auto& each) { return static_cast<bool>(each.template As<MeshRenderer>()); });
}

// Needs at least one point, as it divides by their number.
Vec2 MiddleOf(const std::vector<Vec2>& points) {
  return std::accumulate(points.begin(), points.end(), Vec2()) / static_cast<float>(points.size());
}

// The larger part of the way wins, and a tie goes to the vertical: (-0.3, 0.2) is "left", (0.2,
// 0.2) is "top".
std::string SideOf(Vec2 way) {
  if (std::abs(way.x) > std::abs(way.y)) return way.x < 0 ? "left" : "right";
  return way.y < 0 ? "bottom" : "top";
}

}  // namespace

// Not on its very rim, for it may breathe; and a neighbour may lie before it, unseen.
static bool IsWellOn(const Target& target, Vec2 point) {
  constexpr float kRim = 0.15f;
  return std::ranges::all_of(std::array<Vec2, 4>{{{-kRim, 0}, {kRim, 0}, {0, -kRim}, {0, kRim}}},
                             [&](Vec2 way) { return TargetAt(point + way) == target; });
}

// The points must not be empty; both callers check that before they draw.
static Vec2 OneOf(const std::vector<Vec2>& points, RandomGenerator& chance) {
  return points[static_cast<size_t>(chance.Range(0, static_cast<int>(points.size())))];
}

Aim AimAt(Vec2 meant, RandomGenerator& chance) {
  constexpr int kTries = 10;
  constexpr float kNear = 1;
  const Target target = TargetAt(meant);
  // Until a better point is found the aim is the meant one, and the early returns below hand it
  // back unchanged.
  Aim aim{meant, "", target.collider};
  if (!target.thing || IsScenery(TouchedOf(target))) return aim;
  const Seen seen = LookAt(target);
  // Who means a fire behind the truck doesn't touch the truck.
  if (std::ranges::none_of(seen.points, [&](Vec2 at) { return Distance(at, meant) < kNear; })) return aim;
  std::vector<Vec2> answering, deaf;
  std::ranges::partition_copy(seen.points, std::back_inserter(answering), std::back_inserter(deaf),
                              [&](Vec2 at) { return Answers(target, at); });
  // Reports only when more than a tenth of the whole picture is visible but deaf: 30 of 200 cells
  // give 300 > 200 and "15 %". With no deaf cells the test fails, which also keeps the divisions
  // below from dividing by zero.
  if (deaf.size() * 10 > seen.all && IsPictureKnown(target))
    aim.deaf = "\"" + target.thing->Name() + "\" doesn't answer on " + std::to_string(100 * deaf.size() / seen.all) +
               " % of its picture, mostly at its " + SideOf(MiddleOf(deaf) - MiddleOf(seen.points));
  // Testing each point with IsWellOn takes four more lookups, so only a few random ones are tried.
  // If none passes, the meant point stays.
  for (int tries = 0; tries < kTries && !answering.empty(); ++tries)
    if (const Vec2 at = OneOf(answering, chance); IsWellOn(target, at)) return aim.point = at, aim;
  return aim;
}

// Some places are nothing but a picture.
static Target PictureAt(Vec2 meant, const Target& held) {
  constexpr float kNear = 1;
  Sight sight(Rect::Around(meant, {}), kNear);
  // The frontmost picture that fits wins. What hangs below the held thing is passed over, or it
  // would be dropped onto itself.
  for (const Sight::Picture* picture : sight.FrontToBack()) {
    Renderer& renderer = *picture->renderer;
    if (IsShown(renderer) && !renderer.transform->IsChildOf(held.thing) &&
        Distance(renderer.WorldBounds().Center(), meant) < kNear && !IsScenery(renderer.WorldBounds()))
      return {ThingOf(renderer), nullptr};
  }
  return {};
}

// Of all that lies there the one whose middle is meant.
static Target PlaceAt(Vec2 meant, const Target& held) {
  // The held target must have a collider, since it is dereferenced below; ChooseDrop makes sure of
  // it.
  Ref<Collider> place;
  float nearest = INFINITY;
  for (auto& collider : Query::AllAt(meant)) {
    const float away =
        std::min(Distance(collider->WorldBounds().Center(), meant), Distance(Vec2(collider->Position()), meant));
    // Things like the held one are no place for it, so a piece isn't dropped on its twin. At equal
    // distance the first one found stays.
    if (away >= nearest || collider->transform->IsChildOf(held.thing) ||
        AreAlike(*collider->transform, *held.collider->transform))
      continue;
    nearest = away;
    place = collider;
  }
  return place ? TargetOf(place) : PictureAt(meant, held);
}

// Who puts something into an outline means what that surrounds.
static void FillRows(std::vector<bool>& cells, size_t columns) {
  // Fills each row from its first set cell to its last: 0 1 0 0 1 0 becomes 0 1 1 1 1 0. An empty
  // row stays so, as both ends are then its end. The number of cells must be a multiple of
  // columns, or the loop would step past the end.
  for (auto row = cells.begin(); row != cells.end(); row += static_cast<std::ptrdiff_t>(columns)) {
    const auto end = row + static_cast<std::ptrdiff_t>(columns);
    const auto first = std::find(row, end, true);
    const auto last = std::find(std::reverse_iterator(end), std::reverse_iterator(first), true).base();
    std::fill(first, last, true);
  }
}

// Returns how far to move the held thing, not where to; zero means that no fitting drop was found.
Vec2 ChooseDrop(Vec2 meant, const Ref<Collider>& held, RandomGenerator& chance) {
  constexpr int kTries = 20;
  const Target thing = held && held->IsTouchable() ? TargetOf(held) : Target{};
  const Target place = thing.thing ? PlaceAt(meant, thing) : Target{};
  if (!place.thing || IsScenery(BoundsOf(place))) return {};
  // One grid spans both, so their cells can be compared. Its cell size comes from the held thing,
  // which keeps a small piece from vanishing in a large place.
  Sight sight(BoundsOf(thing).Union(BoundsOf(place)), CellFor(BoundsOf(thing)));
  const std::vector<Vec2> parts = PointsOf(CellsOf(thing, sight), sight);
  std::vector<bool> free = CellsOf(place, sight);
  auto isFree = [&](Vec2 point) {
    const int cell = sight.CellAt(point);
    return cell >= 0 && free[static_cast<size_t>(cell)];
  };
  // With 100 parts and 40 free cells fewer than half the parts have a cell to lie on, so the place
  // is taken as an outline and filled.
  if (static_cast<size_t>(2 * std::ranges::count(free, true)) < parts.size()) FillRows(free, sight.Columns());
  const std::vector<Vec2> spots = PointsOf(free, sight);
  for (int tries = 0; tries < kTries && !parts.empty() && !spots.empty(); ++tries) {
    // Brings a random part of the thing onto a random spot of the place. The move counts if at
    // least half the parts then lie on free cells, 50 of 100 being enough.
    const Vec2 way = OneOf(spots, chance) - OneOf(parts, chance);
    const auto lying = std::ranges::count_if(parts, [&](Vec2 part) { return isFree(part + way); });
    if (static_cast<size_t>(2 * lying) >= parts.size()) return way;
  }
  return {};
}

}  // namespace lumo
