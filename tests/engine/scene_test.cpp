#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/player/player.h"

// What game code relies on without asking: when calls come, what stops when, what copies and scenes carry.

namespace lumo {

static std::vector<std::string> calls;

class Witness : public Component {
  FIELDS(Component, friendObject, list, count, onPoke)
  METHODS(Component, Poke, PokeWith)
 public:
  Ref<Witness> friendObject;
  std::vector<Ref<SceneObject>> list;
  int count = 0;
  Event<int> onPoke;
  int pokes = 0, lastPoke = 0;
  std::function<void(Witness&)> atWake, atEnable, atDisable, atDestroy, atUpdate;

  void Say(const char* what) { calls.push_back(Name() + " " + what); }
  void OnWake() override {
    Say("wake");
    if (atWake) atWake(*this);
  }
  void OnEnable() override {
    Say("enable");
    if (atEnable) atEnable(*this);
  }
  void OnFirstFrame() override { Say("first"); }
  void OnUpdate() override {
    if (atUpdate) atUpdate(*this);
  }
  void OnDisable() override {
    Say("disable");
    if (atDisable) atDisable(*this);
  }
  void OnDestroy() override {
    Say("destroy");
    if (atDestroy) atDestroy(*this);
  }
  void Poke() { ++pokes; }
  void PokeWith(int value) { lastPoke = value; }
};
REGISTER_TYPE(Witness)

class EarlyWitness : public Component {
 public:
  static constexpr int kOrder = -10;
  void OnWake() override { calls.push_back("early wake"); }
  void OnUpdate() override { calls.push_back("early"); }
};

using Calls = std::vector<std::string>;

static Ref<Witness> Make(const std::string& name, const Ref<Transform>& parent = nullptr) {
  return SceneObject::Create(name, parent)->Add<Witness>();
}

class SceneTest : public testing::Test {
 protected:
  SceneTest() { calls.clear(); }
  Player player;
};

TEST_F(SceneTest, CallsComeInTheirOrder) {
  Ref<Witness> a = Make("a");
  EXPECT_EQ(calls, (Calls{"a wake", "a enable"}));
  player.Step();
  a->SetActive(false);
  a->SetActive(true);
  player.Step();
  Destroy(a->object);
  EXPECT_EQ(calls, (Calls{"a wake", "a enable", "a first", "a disable", "a enable", "a disable", "a destroy"}));
  EXPECT_FALSE(a);
  EXPECT_EQ(a->count, 0) << "its fields stay readable until the frame ends";
  player.Step();
  EXPECT_THROW((void)a->count, std::logic_error);
}

TEST_F(SceneTest, HiddenByAParentCountsAsHiddenAndWakesOnce) {
  Ref<SceneObject> parent = SceneObject::Create("parent");
  parent->SetActive(false);
  Ref<Witness> child = Make("child", parent->transform);
  EXPECT_TRUE(calls.empty());
  EXPECT_TRUE(child->object->IsActive());
  parent->SetActive(true);
  child->SetEnabled(false);
  parent->SetActive(false);
  child->SetEnabled(true);
  parent->SetActive(true);
  EXPECT_EQ(calls, (Calls{"child wake", "child enable", "child disable", "child enable"}));
}

TEST_F(SceneTest, AnObjectMayHideItselfInItsOwnCalls) {
  Ref<SceneObject> holder = SceneObject::Create("holder");
  holder->SetActive(false);
  Ref<Witness> a = Make("a", holder->transform), b = Make("b", holder->transform);
  a->atWake = [&](Witness& self) { self.SetActive(false), b->SetActive(false); };
  holder->SetActive(true);
  EXPECT_EQ(calls, (Calls{"a wake", "b wake"})) << "all that was active wakes, hidden or not";
  a->atWake = nullptr;
  a->atEnable = [](Witness& self) { self.SetActive(false); };
  a->SetActive(true);
  EXPECT_FALSE(a->IsActiveAndEnabled());
  EXPECT_EQ(calls.back(), "a disable");
}

TEST_F(SceneTest, WhatIsDestroyedHearsOfItOnceWhateverItsLastCallsDo) {
  Ref<Witness> game, item;
  struct Case {
    const char* name;
    std::function<void(Witness&)> atDisable, atDestroy;
    Calls calls;
  } cases[] = {
      {"its parent goes, too",
       [&](Witness&) { Destroy(game->object); },
       {},
       {"item disable", "game disable", "game destroy", "item destroy"}},
      {"it is shown and enabled again",
       [](Witness& self) {
         self.SetActive(false), self.SetActive(true), self.SetEnabled(false), self.SetEnabled(true);
       },
       {},
       {"item disable", "item destroy"}},
      {"it destroys itself",
       [](Witness& self) { Destroy(self.object); },
       [](Witness& self) { Destroy(Ref<Component>(&self)); },
       {"item disable", "item destroy"}},
      {"it leaves something below it",
       {},
       [](Witness& self) { Make("trail", self.transform); },
       {"item disable", "item destroy", "trail wake", "trail enable", "trail disable", "trail destroy"}},
  };
  for (auto& each : cases) {
    for (bool wholeObject : {true, false}) {
      game = Make("game");
      item = Make("item", game->transform);
      game->SetPosition(Vec3{3, 0, 0});
      item->atDisable = each.atDisable;
      item->atDestroy = each.atDestroy;
      calls.clear();
      wholeObject ? Destroy(item->object) : Destroy(Ref<Component>(item));
      if (wholeObject) EXPECT_EQ(calls, each.calls) << each.name;
      EXPECT_EQ(std::ranges::count(calls, "item destroy"), 1) << each.name;
      EXPECT_FALSE(item) << each.name;
      EXPECT_EQ(item->Position().x, 3) << "can be asked until the frame ends";
      player.Step(2);
      Destroy(game ? game->object : nullptr);
    }
  }
  EXPECT_EQ(player.errors, Calls());
}

TEST_F(SceneTest, ServicesWakeFirst) {
  Ref<SceneObject> holder = SceneObject::Create("holder");
  holder->SetActive(false);
  Make("a", holder->transform);
  SceneObject::Create("service", holder->transform)->Add<EarlyWitness>();
  holder->SetActive(true);
  EXPECT_EQ(calls, (Calls{"early wake", "a wake", "a enable"}));
}

TEST_F(SceneTest, UpdatesRunByOrderNumberThenAge) {
  Ref<Witness> first = Make("first");
  first->atUpdate = [](Witness&) { calls.push_back("first"); };
  SceneObject::Create("early")->Add<EarlyWitness>();
  calls.clear();
  player.Step(2);
  EXPECT_EQ(calls, (Calls{"first first", "early", "first", "early", "first"}));
}

TEST_F(SceneTest, AFailingCallEndsAlone) {
  Ref<Witness> bad = Make("bad"), good = Make("good");
  bad->atUpdate = [](Witness& self) { (void)self.list.at(3); };
  good->atUpdate = [](Witness& self) { ++self.count; };
  player.Step(2);
  EXPECT_EQ(good->count, 2);
  EXPECT_EQ(player.errors.size(), 2u);
}

TEST_F(SceneTest, CopiesPointIntoThemselvesAndStartWithoutListeners) {
  Ref<SceneObject> root = SceneObject::Create("root");
  Ref<Witness> inner = Make("inner", root->transform), outer = Make("outer");
  inner->friendObject = inner;
  inner->list = {root, outer->object};
  inner->count = 7;
  inner->onPoke.Add(&*outer, &Witness::PokeWith);
  root->transform->SetLocalPosition(Vec3{3, 4});

  Ref<SceneObject> copy = Copy(root);
  Ref<Witness> twin = copy->GetInChildren<Witness>();
  EXPECT_EQ(copy->name, "root(Clone)");
  EXPECT_EQ(copy->transform->Position(), (Vec3{3, 4}));
  EXPECT_EQ(twin->friendObject, twin);
  EXPECT_EQ(twin->list, (std::vector<Ref<SceneObject>>{copy, outer->object}));
  EXPECT_EQ(twin->count, 7);
  EXPECT_FALSE(twin->onPoke.HasListeners());
}

TEST_F(SceneTest, PosesStayFiniteAndSurviveANewParent) {
  Ref<SceneObject> parent = SceneObject::Create("parent"), child = SceneObject::Create("child");
  parent->transform->SetPosition(Vec3{1, 2});
  parent->transform->SetAngle(90);
  parent->transform->SetLocalScale(Vec3{-2, 2, 1});
  child->transform->SetPosition(Vec3{5, 5});
  child->transform->SetAngle(30);
  Vec3 corner = child->transform->ToWorld({1, 2});
  child->transform->SetParent(parent->transform);
  EXPECT_NEAR(Distance(child->transform->Position(), {5, 5}), 0, 1e-4);
  EXPECT_NEAR(Distance(child->transform->ToWorld({1, 2}), corner), 0, 1e-4) << "turned as before, below a mirrored one";
  parent->transform->SetLocalScale(0);
  child->transform->SetParent(nullptr);
  child->transform->SetParent(parent->transform);
  EXPECT_EQ(child->transform->LocalPosition(), Vec3());
  EXPECT_TRUE(std::isfinite(child->transform->WorldScale().x));
  child->transform->SetLocalAngles({0, 180, -30});
  EXPECT_NEAR(child->transform->LocalAngles().y, 180, 0.01f);
  EXPECT_NEAR(child->transform->LocalAngles().z, 330, 0.01f);
}

TEST_F(SceneTest, EventsCallThoseWhoListenedWhenTheyBegan) {
  Ref<Witness> a = Make("a"), b = Make("b");
  Event<int> event;
  event.Add(&*a, [&](int) {
    event.Remove(&*b, &Witness::PokeWith);
    event.Add(&*a, &Witness::Poke);
  });
  event.Add(&*b, &Witness::PokeWith);
  event.Raise(4);
  EXPECT_EQ(b->lastPoke, 4);
  EXPECT_EQ(a->pokes, 0);
  event.Raise(5);
  EXPECT_EQ(b->lastPoke, 4);
  EXPECT_EQ(a->pokes, 1);
  Destroy(a->object);
  EXPECT_FALSE(event.HasListeners());

  std::vector<Event<int>> growing(1);
  growing[0].Add(&*b, &Witness::PokeWith);
  growing.resize(50);
  EXPECT_TRUE(growing[0].HasListeners());

  Callback<int> last = Callback<int>::EvenAfter(&*b, &Witness::PokeWith), usual(&*b, &Witness::PokeWith);
  Destroy(b->object);
  player.Step(2);
  last(6), usual(7);
  EXPECT_EQ(b->lastPoke, 6) << "the one that outlasts its owner keeps its fields readable";
}

TEST_F(SceneTest, ScenesComeFromTheirFiles) {
  ASSERT_TRUE(player.LoadScene("objects"));
  Ref<Witness> game = FindObject("Game")->Get<Witness>();
  EXPECT_TRUE(Scenes::IsLoaded("OBJECTS"));
  EXPECT_EQ(game->list.size(), 3u);
  EXPECT_EQ(game->list[2]->name, "Box 3");
  EXPECT_EQ(game->list[2]->transform->Position(), (Vec3{2, 1}));
  Ref<Witness> lid = game->list[1]->transform->Find("Lid")->Get<Witness>();
  EXPECT_EQ(lid->count, 5) << "changed by \"each\"";
  EXPECT_EQ(lid->friendObject->object->name, "Lid") << "the nearest of that name";
  EXPECT_EQ(lid->friendObject, lid);
  Ref<Witness> changed = game->list[2]->Get<Witness>();
  EXPECT_EQ(changed->list.size(), 3u) << "in place of the template's";
  changed->onPoke.Raise(1);
  EXPECT_EQ(changed->pokes, 0);
  EXPECT_EQ(changed->lastPoke, 4);
  EXPECT_LT(std::ranges::find(calls, "Window first"), std::ranges::find(calls, "Pane first")) << "parents come first";
  game->onPoke.Clear();
  game->onPoke.Raise(9);
  EXPECT_EQ(game->pokes, 1) << "bound by content, so it outlasts Clear";
  EXPECT_EQ(game->lastPoke, 3) << "the constant of the content, not the event's 9";

  Ref<SceneObject> copy = Copy(game->object);
  copy->Get<Witness>()->onPoke.Raise(1);
  EXPECT_EQ(copy->Get<Witness>()->pokes, 1);
  EXPECT_EQ(game->pokes, 1) << "the copy's calls go to the copy";

  Ref<SceneObject> original = FindFirst<Witness>()->friendObject->object;
  Ref<SceneObject> box = Copy(original);
  EXPECT_TRUE(box->IsActiveInHierarchy()) << "made from a template that sleeps";
  original->SetActive(false);
  original->SetActive(true);
  EXPECT_FALSE(original->IsActiveInHierarchy()) << "and sleeps on, whatever is done to it";
  EXPECT_TRUE(FindObject("Pane")) << "hidden in its template, shown by \"with\"";

  SceneOperation unload = Scenes::Unload("objects");
  EXPECT_FALSE(Scenes::IsLoaded("objects"));
  EXPECT_FALSE(game);
  EXPECT_TRUE(player.LoadScene("objects"));
  EXPECT_TRUE(unload.Succeeded());
}

TEST_F(SceneTest, ANameMeansTheHighestLevelThatHasItWhateverComesFirst) {
  ASSERT_TRUE(player.LoadScene("nearest"));
  for (auto name : {"Kennel 1", "Kennel 2"}) {
    Ref<SceneObject> kennel = FindObject(name);
    EXPECT_EQ(kennel->Get<Witness>()->friendObject->transform->Parent(), kennel->transform) << "not the wish's seat";
  }
}

TEST_F(SceneTest, AScenesEndIsOneForAllInIt) {
  ASSERT_TRUE(player.LoadScene("objects"));
  Ref<Witness> first = FindObject("Game")->Get<Witness>(), last = FindObject("Pane")->Get<Witness>();
  int couldRead = 0;
  first->atDestroy = [&](Witness&) { Scenes::Unload("objects"); };
  last->atDestroy = [&](Witness&) {
    couldRead += first && !Scenes::IsLoaded("objects");
    Make("late");
  };
  Scenes::Unload("objects");
  EXPECT_EQ(couldRead, 1);
  EXPECT_EQ(calls.back(), "late destroy") << "made in the scene that ends";
  player.Step();

  SceneOperation load = Scenes::Load("objects");
  SceneOperation unload = Scenes::Unload("Objects");
  player.Step(2);
  EXPECT_TRUE(load.IsDone() && unload.Succeeded());
  EXPECT_FALSE(load.Succeeded() || Scenes::IsLoaded("objects")) << "unloaded before it was there";
}

TEST_F(SceneTest, BrokenContentNamesFileLineAndObject) {
  struct Case {
    const char* scene;
    const char* message;
  } cases[] = {
      {"broken_field", "scenes/broken_field.json:3: \"Hat\": Witness has no field \"cuont\""},
      {"broken_reference", "scenes/broken_reference.json:4: \"Hat\": nothing here is called \"Haed\" and fits"},
      {"broken_twins",
       "scenes/broken_twins.json:4: \"Hand\": more than one \"Glove\" is equally near; say which, as in "
       "\"Parent/Name\""},
      {"broken_list", "scenes/broken_list.json:4: \"Hat\": nothing below \"Hat\" fits"},
      {"broken_type",
       "scenes/broken_type.json:2: \"Hat\": there is no component \"Witnes\"; is there a "
       "REGISTER_TYPE(Witnes) in its .cpp file?"},
      {"broken_template", "scenes/broken_template.json:2: \"Doll\": template \"Doll\" holds itself"},
      {"broken_children", "scenes/broken_children.json:3: \"Hat\": a list is wanted"},
      {"broken_rect",
       "scenes/broken_rect.json:2: \"Hat 1\": it is no rectangle: where it is made, it needs a \"rect\", too"},
      {"broken_with",
       "scenes/broken_with.json:3: \"Hat\": more than one \"Feather\" lies below it: give each a name of its own"},
      {"broken_change",
       "scenes/broken_change.json:3: \"Hat\": \"count\" can't stand here: there is one object already"},
      {"no_such_scene", "there is no scene \"no_such_scene\""},
  };
  auto before = RootsNewestFirst();  // services that are there from the start
  for (auto& broken : cases) {
    player.errors.clear();
    EXPECT_FALSE(player.LoadScene(broken.scene));
    ASSERT_EQ(player.errors.size(), 1u) << broken.scene;
    EXPECT_EQ(player.errors[0], broken.message);
    EXPECT_EQ(RootsNewestFirst(), before) << "nothing of it stays";
  }
}

}  // namespace lumo
