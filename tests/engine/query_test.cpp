/*
 * Checks which colliders a query finds, in what order, and how polygons are cut into triangles.
 * Make places a named collider, a query is asked at a point, in a rectangle or in a circle, and
 * Names turns the answer into one string, so a comparison covers both the members and their order.
 * No test steps the player: queries have to answer for the scene as it is at that moment, right
 * after code has moved, hidden or destroyed something.
 */
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/player/player.h"

namespace lumo {

// Stands for any picture: the order is what counts here.
class PlainPicture : public Renderer {
 public:
  Rect LocalBounds() const override { return {}; }
  void Draw(DrawList&) override {}
};

class QueryTest : public testing::Test {
 protected:
  // The collider is a box unless another type is named. The position is set after the parent, so
  // it holds for the world.
  template <class T = BoxCollider>
  static Ref<T> Make(const std::string& name, Vec2 at = {}, const Ref<Transform>& parent = nullptr) {
    Ref<SceneObject> object = SceneObject::Create(name, parent);
    object->transform->SetPosition(at);
    return object->Add<T>();
  }
  static std::string Names(const std::vector<Ref<Collider>>& found) {
    std::string names;
    for (auto& collider : found) names += (names.empty() ? "" : " ") + collider->Name();
    return names;
  }

  Player player;
};

TEST_F(QueryTest, ShapesAreHitWhereTheirPoseOfThisMomentPutsThem) {
  Ref<SceneObject> parent = SceneObject::Create("parent");
  // The poses are given to the parent, so the box has to take its place from the whole chain above
  // it.
  Ref<BoxCollider> box = Make("box", {}, parent->transform);
  box->size = {4, 2};
  // The box reaches 2 to each side and 1 up and down. At 45 degrees (1.3, 1.3) lies 1.84 along its
  // long side and is inside, while (1.3, -1.3) lies as far along the short one and is out. Turned
  // by 60 degrees about the upright axis, its half width shrinks to 2 * cos 60 = 1.
  struct Case {
    const char* name;
    std::function<void(Transform&)> pose;
    Vec2 inside, outside;
  } cases[] = {
      {"as made", [](Transform&) {}, {1.9f, 0.9f}, {0, 1.1f}},
      {"moved", [](Transform& t) { t.SetPosition(Vec2{10, 0}); }, {11.9f, 0}, {1, 0}},
      {"turned", [](Transform& t) { t.SetAngle(90); }, {0, 1.9f}, {1.9f, 0}},
      {"turned a little", [](Transform& t) { t.SetAngle(45); }, {1.3f, 1.3f}, {1.3f, -1.3f}},
      {"mirrored", [](Transform& t) { t.SetLocalScale({-2, 1, 1}); }, {-3.9f, 0.9f}, {4.1f, 0}},
      {"no depth", [](Transform& t) { t.SetLocalScale({1, 1, 0}); }, {1.9f, 0.9f}, {0, 1.1f}},
      {"half flipped over", [](Transform& t) { t.SetLocalAngles({0, 60, 0}); }, {0.9f, 0.9f}, {1.1f, 0}},
  };
  for (auto& each : cases) {
    each.pose(*parent->transform);
    EXPECT_TRUE(box->Contains(each.inside)) << each.name;
    EXPECT_FALSE(box->Contains(each.outside)) << each.name;
    EXPECT_EQ(Query::At(each.inside), box) << each.name;
    // Back to the start, or each pose would add to the ones before.
    parent->transform->SetPosition(Vec3{});
    parent->transform->SetLocalAngles({});
    parent->transform->SetLocalScale(1);
  }
  box->size = {1, 1};
  EXPECT_FALSE(box->Contains({1.9f, 0})) << "fields changed by code count at once";
  box->offset = {2, 0};
  EXPECT_TRUE(box->Contains({1.9f, 0}));
}

// A scale of 0 can't be inverted, so a careless way back into the box's own space would divide by
// zero. The floor beneath shows that the query itself still works.
TEST_F(QueryTest, WhatIsSqueezedToNothingIsNeverFoundAndStaysFinite) {
  Ref<BoxCollider> box = Make("box", {1, 1});
  Ref<BoxCollider> floor = Make("floor");
  floor->size = {10, 10};
  for (Vec3 scale : {Vec3{0, 0, 0}, Vec3{0, 1, 1}, Vec3{1, 0, 1}}) {
    box->transform->SetLocalScale(scale);
    box->transform->SetAngle(30);
    EXPECT_EQ(Names(Query::AllAt({1, 1})), "floor");
    EXPECT_FALSE(Query::Touch(box, floor));
    // Fails for NaN as well, since no comparison with NaN holds.
    EXPECT_NEAR(box->WorldBounds().Center().x, 1, 1e-5);
  }
  EXPECT_EQ(Names(Query::InRect({1, 1, 0, 0})), "floor") << "an empty rectangle asks like a point";
}

TEST_F(QueryTest, HiddenSwitchedOffAndDestroyedOnesDontCount) {
  Ref<SceneObject> parent = SceneObject::Create("parent");
  Ref<BoxCollider> a = Make("a", {}, parent->transform), b = Make("b"), c = Make("c");
  EXPECT_EQ(Query::AllAt({}).size(), 3u);
  parent->SetActive(false);
  b->SetEnabled(false);
  EXPECT_EQ(Names(Query::AllAt({})), "c");
  EXPECT_FALSE(Query::Touch(b, c));
  // The one that asks has to be active too, although c lies in the same place.
  EXPECT_TRUE(Query::Overlapping(a).empty());
  EXPECT_EQ(b->WorldBounds(), (Rect{-0.5f, -0.5f, 1, 1})) << "bounds are right all the same";
  // Destroys the collider alone, and it stops being found at once, without a step.
  Destroy(Ref<Component>(c));
  EXPECT_TRUE(Query::AllAt({}).empty());
  parent->SetActive(true);
  // Showing the parent brings back a, but b was switched off itself and stays out.
  EXPECT_EQ(Names(Query::AllAt({})), "a");
}

TEST_F(QueryTest, OverlapsAreThoseOfTheShapesNotOfTheirBounds) {
  Ref<PolygonCollider> ring = Make<PolygonCollider>("ring");
  // The outer square reaches 3 and its hole 2, which leaves a band 1 wide.
  ring->paths = {{{-3, -3}, {3, -3}, {3, 3}, {-3, 3}}, {{-2, -2}, {-2, 2}, {2, 2}, {2, -2}}};
  Ref<PolygonCollider> corner = Make<PolygonCollider>("corner", {20, 0});  // an L
  corner->paths = {{{0, 0}, {3, 0}, {3, 1}, {1, 1}, {1, 3}, {0, 3}}};
  Ref<BoxCollider> box = Make("box");
  Ref<CircleCollider> ball = Make<CircleCollider>("ball");
  // The box reaches 0.5 from its centre, and so does the circle asked for. At (3.4, 3.4) the box's
  // corner comes to 2.9 and hits the ring, but the ring's corner is 0.57 from the centre, just
  // beyond the circle.
  struct Case {
    const char* name;
    Vec2 at;
    bool boxHits, ballHits;
  } cases[] = {
      {"in the hole", {0, 0}, false, false},
      {"over the hole's edge", {1.6f, 0}, true, true},
      {"within the ring", {2.5f, 0}, true, true},
      {"past the ring's corner", {3.4f, 3.4f}, true, false},
      {"in the empty corner of the L", {21.6f, 1.6f}, false, false},
      {"on the L", {20.5f, 2}, true, true},
      {"far away", {50, 0}, false, false},
  };
  for (auto& each : cases) {
    box->SetPosition(each.at);
    // The shape that isn't being asked about is parked far off, so that it doesn't turn up in the
    // answer.
    ball->SetPosition(Vec2{100, 100});
    EXPECT_EQ(!Query::Overlapping(box).empty(), each.boxHits) << each.name;
    box->SetPosition(Vec2{-100, 0});
    EXPECT_EQ(!Query::InCircle(each.at, 0.5f).empty(), each.ballHits) << each.name;
    ball->SetPosition(each.at);
    // The ball is passed first in one call and second in the other, as the order mustn't matter.
    EXPECT_EQ(Query::Touch(ball, ring) || Query::Touch(corner, ball), each.ballHits) << each.name;
  }
  box->SetPosition(Vec2{0, 0});
  box->size = {8, 8};
  // No edges cross here and the box's centre lies in the hole, so one shape's points have to be
  // looked for inside the other.
  EXPECT_TRUE(Query::Touch(box, ring)) << "one holds the other";
}

TEST_F(QueryTest, AShapeOverlapsTheBoxThatItSticksOutOfByARounding) {
  auto areaOf = [](std::vector<Vec2> ring) {
    Area area;
    // The count has to be taken before the next line moves the points away.
    area.ends = {ring.size()};
    area.points = std::move(ring);
    area.Measure();
    return area;
  };
  for (int i = 1; i < 200; ++i) {
    // The wall is the nearest smaller float to the tip, so the triangle sticks out of the box by
    // the least amount possible and lies inside it otherwise. Rounding can hide so thin a crossing
    // of edges, and 199 positions give it many chances.
    float tip = 0.037f * static_cast<float>(i), wall = std::nextafter(tip, 0.0f);
    Area shape = areaOf({{tip, -1}, {-2.1f, -4.2f}, {-0.4f, 3.2f}});
    Area box = areaOf({{-2.2f, -4.3f}, {wall, -4.3f}, {wall, 3.3f}, {-2.2f, 3.3f}});
    ASSERT_TRUE(shape.Overlaps(box) && box.Overlaps(shape)) << tip;
  }
}

TEST_F(QueryTest, FiltersByLayerDepthAndNumber) {
  for (int i = 0; i < 5; ++i) {
    Ref<BoxCollider> box = Make(std::to_string(i));
    box->object->layer = i;
    box->SetPosition(Vec3{0, 0, static_cast<float>(i)});
  }
  EXPECT_EQ(Names(Query::AllAt({})), "0 1 2 3 4") << "nearer to the viewer first";
  // One bit for each layer: bits 2 and 4 let through layers 2 and 4.
  EXPECT_EQ(Names(Query::AllAt({}, {.layerMask = 1 << 2 | 1 << 4})), "2 4");
  // Both ends of the depth range belong to it.
  EXPECT_EQ(Names(Query::InRect({0, 0, 1, 1}, {.minDepth = 1, .maxDepth = 3})), "1 2 3");
  // The limit counts what is left after the other filters, so box 0 doesn't use up a place.
  EXPECT_EQ(Names(Query::InCircle({}, 1, {.minDepth = 1, .limit = 2})), "1 2");
  Ref<Collider> asking = Query::At({});
  // The collider that asks is left out of its own answer.
  EXPECT_EQ(Names(Query::Overlapping(asking)), "1 2 3 4");
  EXPECT_EQ(Names(Query::InRect(asking->WorldBounds())), "0 1 2 3 4") << "a rectangle finds its own collider too";
}

// A collider ranks by its frontmost picture: "below" by its child's 9, "above" by its parent's 4.
// Between "earlier" and "later", both at 2, the later sibling is in front. With no picture to
// count, noPicture comes last.
TEST_F(QueryTest, ResultsComeFrontToBackAsDrawn) {
  auto draw = [](const Ref<SceneObject>& object, int order) { object->Add<PlainPicture>()->order = order; };
  Ref<BoxCollider> noPicture = Make("noPicture");
  Ref<BoxCollider> own = Make("own");
  draw(own->object, 5);
  Ref<BoxCollider> earlier = Make("earlier"), later = Make("later");
  draw(earlier->object, 2);
  draw(later->object, 2);
  Ref<BoxCollider> below = Make("below");  // shadow and body on objects of their own
  draw(SceneObject::Create("shadow", below->transform), 0);
  draw(SceneObject::Create("body", below->transform), 9);
  earlier->object->Add<ParticleSystem>()->order = 50;  // effects don't count
  SceneObject::Create("effect", noPicture->transform)->Add<ParticleSystem>()->order = 50;
  Ref<SceneObject> card = SceneObject::Create("card");
  draw(card, 4);
  Ref<BoxCollider> above = Make("above", {}, card->transform);
  EXPECT_EQ(Names(Query::AllAt({})), "below own above later earlier noPicture");

  Ref<SortingGroup> group = below->object->Add<SortingGroup>();
  // As a group, "below" now ranks by 1 instead of its child's 9, which puts it behind the pair at
  // 2.
  group->order = 1;
  EXPECT_EQ(Names(Query::AllAt({})), "own above later earlier below noPicture") << "a group counts as a whole";
  earlier->transform->SetAsLastSibling();
  // The limit cuts the sorted list, so the three in front are the ones kept.
  EXPECT_EQ(Names(Query::AllAt({}, {.limit = 3})), "own above earlier");
  EXPECT_EQ(Query::At({}), own);
}

// Adds up the triangles' areas whichever way round they go. Gaps make the sum too small and
// overlaps too large, and at() throws for an index outside the points.
static float SizeOf(const std::vector<Vec2>& points, const std::vector<int>& triangles) {
  float size = 0;
  for (size_t i = 0; i < triangles.size(); i += 3) {
    Vec2 a = points.at(static_cast<size_t>(triangles[i])), b = points.at(static_cast<size_t>(triangles[i + 1]));
    size += std::abs(Cross(b - a, points.at(static_cast<size_t>(triangles[i + 2])) - a)) / 2;
  }
  return size;
}

TEST(TriangulateTest, CoversTheShapeWithoutItsHoles) {
  using Path = std::vector<Vec2>;
  // All three run the same way round, so a hole is known by lying inside another path and not by
  // its direction.
  Path square{{0, 0}, {6, 0}, {6, 6}, {0, 6}}, left{{1, 1}, {2, 1}, {2, 5}, {1, 5}},
      right{{4, 1}, {5, 1}, {5, 5}, {4, 5}};
  // One path that goes round the hole, crosses to the outer square and returns along the same
  // line. The seam has no area, so 36 - 4 = 32 remains.
  Path seamed{{1, 1}, {2, 1}, {2, 5}, {1, 5}, {1, 1}, {0, 0}, {6, 0}, {6, 6}, {0, 6}, {0, 0}};
  // Each size is the outer area less the holes: 36 - 4 - 4 = 28 for two holes, and 36 - 16 + 4 =
  // 24 where an island fills part of one.
  struct Case {
    const char* name;
    std::vector<Path> paths;
    float size;
  } cases[] = {
      {"nothing", {}, 0},
      {"a line", {{{0, 0}, {1, 1}}}, 0},
      {"square", {square}, 36},
      {"clockwise", {{{0, 0}, {0, 6}, {6, 6}, {6, 0}}}, 36},
      {"concave", {{{0, 0}, {3, 0}, {3, 1}, {1, 1}, {1, 3}, {0, 3}}}, 5},
      {"points on a line and twice", {{{0, 0}, {3, 0}, {6, 0}, {6, 0}, {6, 6}, {0, 6}}}, 36},
      {"two holes", {square, left, right}, 28},
      {"hole with a seam of its own", {seamed}, 32},
      {"island in a hole", {square, {{1, 1}, {5, 1}, {5, 5}, {1, 5}}, {{2, 2}, {4, 2}, {4, 4}, {2, 4}}}, 24},
  };
  for (auto& each : cases) {
    Path points;
    // The triangles' indices count through all paths in a row, so the points are joined in the
    // same order.
    for (auto& path : each.paths) points.insert(points.end(), path.begin(), path.end());
    EXPECT_NEAR(SizeOf(points, Triangulate(each.paths)), each.size, 1e-3) << each.name;
  }
}

}  // namespace lumo
