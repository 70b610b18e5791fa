#include "in_sight.h"

#include <bitset>

#include "educational/framework/lobby/guide.h"
#include "educational/framework/lobby/onlookers.h"
#include "engine/draw/draw_list.h"
#include "engine/draw/picture.h"
#include "engine/draw/scene_order.h"
#include "engine/particles/particles.h"
#include "engine/puppet/puppet.h"
#include "engine/text/label.h"
#include "framework/ui/buttons/exit_buttons.h"
#include "toolkit/effects/balloon_system.h"
#include "toolkit/minigame/progress_indicator.h"
#include "toolkit/minigame/scene_finish.h"
#include "toolkit/minigame/text_title_animator.h"

namespace lumo {

namespace {

constexpr float kCell = 0.2f;  // units

// Where a picture shows something, coarsely. The pictures aren't drawn in most tests, but their files are there.
class SeenShape {
 public:
  static const SeenShape& Of(const Texture& texture) {
    static std::map<std::string, SeenShape> known;
    auto [shape, isNew] = known.try_emplace(texture.name);
    if (isNew && Assets::FileExists(texture.name)) shape->second.Read(texture);
    return shape->second;
  }
  bool IsSeenAt(Vec2 uv) const {
    const auto at = [](float share) { return static_cast<size_t>(Clamp01(share) * (kSize - 0.01f)); };
    return seen_[at(uv.y) * kSize + at(uv.x)];
  }

 private:
  static constexpr int kSize = 48;

  void Read(const Texture& texture) {
    const Pixels pixels = Pixels::Decode(Assets::ReadFile(texture.name));
    int left = pixels.width, top = pixels.height;  // the rest of the file is empty
    for (int y = 0; y < pixels.height; ++y)
      for (int x = 0; x < pixels.width; ++x)
        if (pixels.At(x, y)[3]) left = std::min(left, x), top = std::min(top, y);
    for (int i = 0; i < kSize * kSize; ++i) {
      const int x = left + (2 * (i % kSize) + 1) * texture.width / (2 * kSize);
      const int y = top + (2 * (i / kSize) + 1) * texture.height / (2 * kSize);
      seen_[static_cast<size_t>(i)] = x < pixels.width && y < pixels.height && pixels.At(x, y)[3] > 127;
    }
  }

  std::bitset<kSize * kSize> seen_ = std::bitset<kSize * kSize>().set();
};

using Cells = std::set<int>;

// Takes what a renderer draws, and tells which cells of the screen it fills.
class CellPainter : public DrawList {
 public:
  explicit CellPainter(const Rect& view) : view_(view), columns_(static_cast<int>(view.width / kCell) + 1) {}

  Cells CellsOf(Renderer& renderer) {
    cells_.clear();
    if (dynamic_cast<Label*>(&renderer)) {
      Fill(renderer.WorldBounds(), [](Vec2) { return true; });
    } else {
      renderer.Draw(*this);
    }
    return std::move(cells_);
  }
  Cells CellsOf(const Area& area) {
    cells_.clear();
    Fill(area.bounds, [&](Vec2 point) { return area.Contains(point); });
    return std::move(cells_);
  }

  void Triangles(const Texture* texture, const Vertex* vertices, size_t, const uint16_t* indices,
                 size_t indexCount) override {
    const SeenShape* shape = texture ? &SeenShape::Of(*texture) : nullptr;
    for (size_t i = 0; i + 2 < indexCount; i += 3)
      FillTriangle(shape, vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]);
  }

 private:
  static float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

  void FillTriangle(const SeenShape* shape, const Vertex& a, const Vertex& b, const Vertex& c) {
    const Vec2 toB = b.position - a.position, toC = c.position - a.position;
    const float area = Cross(toB, toC);
    if (area == 0 || (a.color >> 24) < 128) return;
    const Vec2 min{std::min({a.position.x, b.position.x, c.position.x}),
                   std::min({a.position.y, b.position.y, c.position.y})};
    const Vec2 max{std::max({a.position.x, b.position.x, c.position.x}),
                   std::max({a.position.y, b.position.y, c.position.y})};
    Fill({min.x, min.y, max.x - min.x, max.y - min.y}, [&](Vec2 point) {
      const Vec2 to = point - a.position;
      const float shareB = Cross(to, toC) / area, shareC = Cross(toB, to) / area;
      if (shareB < 0 || shareC < 0 || shareB + shareC > 1) return false;
      return !shape || shape->IsSeenAt(a.uv + (b.uv - a.uv) * shareB + (c.uv - a.uv) * shareC);
    });
  }

  template <class IsIn>
  void Fill(const Rect& bounds, IsIn isIn) {
    const Rect seen = bounds.Intersection(view_);
    const auto cell = [](float from, float to) { return static_cast<int>((to - from) / kCell); };
    for (int row = cell(view_.y, seen.y); row <= cell(view_.y, seen.Max().y); ++row)
      for (int column = cell(view_.x, seen.x); column <= cell(view_.x, seen.Max().x); ++column)
        if (isIn({view_.x + (static_cast<float>(column) + 0.5f) * kCell,
                  view_.y + (static_cast<float>(row) + 0.5f) * kCell}))
          cells_.insert(row * columns_ + column);
  }

  Rect view_;
  int columns_;
  Cells cells_;
};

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

// A train in its tunnel.
bool IsMaskedOut(const Renderer& renderer) {
  return renderer.mask == MaskInteraction::InsideMask && std::ranges::none_of(FindAll<SpriteMask>(), [&](auto& mask) {
           return BoundsOf(mask->transform->World(), mask->sprite->Area(mask->sprite->Size()))
               .Overlaps(renderer.WorldBounds());
         });
}

bool OnlyWatches(const Transform& thing) {
  return IsPartOf<Educational::Onlookers>(thing) || IsPartOf<Educational::Player>(thing) ||
         IsPartOf<AbstractExitButton>(thing) || IsPartOf<TextTitleAnimator>(thing) || IsPartOf<BalloonSystem>(thing) ||
         IsPartOf<SceneFinish>(thing);
}

// What belongs together: all of a card, a basket with what lies in it, an animal.
const Transform* ThingOf(const Renderer& renderer) {
  const Transform* group = nullptr;
  for (Ref<Transform> at = renderer.transform; at; at = at->Parent()) {
    if (at->Get<Collider>()) return at.Get();
    if (!group && (at->Get<SortingGroup>() || at->Get<Puppet>())) group = at.Get();
  }
  return group ? group : renderer.transform;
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
  Cells seen, hidden;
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
  constexpr size_t kSmall = 25;  // cells
  const Rect view = StageSeen();
  SceneOrder order;
  order.Update({view});
  CellPainter painter(view);
  std::map<int, std::string> watchers;  // who hides each cell
  std::map<const Transform*, Thing> things;
  const auto& pictures = order.BackToFront();
  for (auto entry = pictures.rbegin(); entry != pictures.rend(); ++entry) {
    Renderer& renderer = *(*entry)->renderer;
    if (dynamic_cast<ParticleSystem*>(&renderer) || renderer.color.a < 0.5f || IsPassing(renderer) ||
        IsMaskedOut(renderer))
      continue;
    if (OnlyWatches(*renderer.transform)) {
      for (int cell : painter.CellsOf(renderer)) watchers.emplace(cell, renderer.Name());
      continue;
    }
    if (!IsOfTheGame(renderer)) continue;
    Thing& thing = things[ThingOf(renderer)];
    for (int cell : painter.CellsOf(renderer)) {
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
