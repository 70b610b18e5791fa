#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/player/player.h"

namespace lumo {

class TweenTest : public testing::Test {
 protected:
  Ref<Transform> Make(const char* name, const Ref<Transform>& parent = nullptr) {
    return SceneObject::Create(name, parent)->transform;
  }
  void Note(std::string what) { log.push_back(std::move(what)); }
  std::function<void()> Noting(std::string what) {
    return [this, what] { Note(what); };
  }
  float X() { return card->Position().x; }

  Player player;
  Ref<Transform> card = Make("card");
  std::vector<std::string> log;
};

using Lines = std::vector<std::string>;

TEST_F(TweenTest, EndsInTheFrameOfAWaitOfTheSameLengthAndBeforeIt) {
  class Starter : public Component {
   public:
    std::vector<std::string> ends;
    float seconds = 0;
    void Start(const std::string& name) {
      Tween::MoveX(this, 1, seconds).OnComplete([this, name] { End(name + " tween"); });
      Sequence sequence;
      sequence.AppendInterval(seconds / 2).Append(Tween::MoveY(this, 1, seconds / 2)).AppendCallback([this, name] {
        End(name + " sequence");
      });
      StartRoutine([this, name]() -> Routine {
        co_await Seconds(seconds);
        End(name + " wait");
      });
      StartRoutine([this, name]() -> Routine {
        co_await Tween::MoveZ(this, 1, seconds);
        End(name + " awaited");
      });
    }
    void End(const std::string& name) { ends.push_back(std::to_string(Time::Frame()) + " " + name); }
    void OnFirstFrame() override { Start("update"); }
    void OnLateUpdate() override {
      if (!std::exchange(late, true)) Start("late");
    }
    bool late = false;
  };
  for (float seconds : {0.05f, 0.1f, 0.2f, 0.25f, 1 / 3.0f, 0.4f, 0.7f, 1.1f, 2.3f}) {
    auto starter = SceneObject::Create("starter")->Add<Starter>();
    starter->seconds = seconds;
    player.Wait(0.5f);  // an uneven clock by now
    player.Wait(seconds + 0.1f);
    ASSERT_EQ(starter->ends.size(), 8u);
    std::string frame = starter->ends[0].substr(0, starter->ends[0].find(' '));
    EXPECT_EQ(starter->ends, (Lines{frame + " update tween", frame + " update sequence", frame + " late tween",
                                    frame + " late sequence", frame + " update wait", frame + " update awaited",
                                    frame + " late wait", frame + " late awaited"}))
        << seconds;
  }
}

TEST_F(TweenTest, WhereItIsHalfWayAndAtTheEnd) {
  struct Case {
    const char* name;
    std::function<void()> start;  // with the card at x = 2
    float half, end;              // after half a second and after a long time
  } cases[] = {
      {"plain", [&] { Tween::MoveX(card, 6, 1).SetEase(Ease::Linear); }, 4, 6},
      {"default ease", [&] { Tween::MoveX(card, 6, 1); }, 5, 6},
      {"relative", [&] { Tween::MoveX(card, 6, 1).SetRelative().SetEase(Ease::Linear); }, 5, 8},
      {"from", [&] { Tween::MoveX(card, 6, 1).SetFrom(0).SetEase(Ease::Linear); }, 3, 6},
      {"delayed", [&] { Tween::MoveX(card, 6, 1).SetDelay(0.5f).SetEase(Ease::Linear); }, 2, 6},
      {"drawn curve", [&] { Tween::MoveX(card, 6, 1).SetEase(Curve::Line(0, 0, 2, 0.5f)); }, 3, 4},
      {"restarted", [&] { Tween::MoveX(card, 6, 0.4f).SetLoops(3).SetEase(Ease::Linear); }, 3, 6},
      {"there and back", [&] { Tween::MoveX(card, 6, 0.4f).SetLoops(2, LoopType::Yoyo).SetEase(Ease::Linear); }, 5, 2},
      {"three ways", [&] { Tween::MoveX(card, 6, 0.4f).SetLoops(3, LoopType::Yoyo).SetEase(Ease::Linear); }, 5, 6},
      {"onward", [&] { Tween::MoveX(card, 6, 0.4f).SetLoops(3, LoopType::Incremental).SetEase(Ease::Linear); }, 7, 14},
      {"jump", [&] { Tween::Jump(card, {6, 0}, {.power = 3, .duration = 1}).SetEase(Ease::Linear); }, 4, 6},
      {"path", [&] { Tween::Path(card, {{2, 3}, {6, 3}}, 1, false).SetEase(Ease::Linear); }, 2.5f, 6},
      {"no length", [&] { Tween::MoveX(card, 6, 0); }, 6, 6},
      {"negative length, relative", [&] { Tween::MoveX(card, 6, -1).SetRelative(); }, 8, 8},
      {"no length, there and back", [&] { Tween::MoveX(card, 6, 0).SetLoops(2, LoopType::Yoyo); }, 2, 2},
  };
  for (auto& each : cases) {
    card->SetPosition(Vec3{2, 0, 0});
    each.start();
    player.Wait(0.5f);
    EXPECT_NEAR(X(), each.half, 1e-3f) << each.name;
    player.Wait(2.5f);
    EXPECT_EQ(X(), each.end) << each.name;
    EXPECT_EQ(Tween::RunningCount(), 0) << each.name;
  }
}

TEST_F(TweenTest, OneWithoutLengthIsThereInsideTheCallUnlessToldOtherwise) {
  Tween::MoveX(card, 3, 0).OnComplete(Noting("complete"));
  EXPECT_EQ(X(), 3);
  EXPECT_TRUE(log.empty());
  card->SetPosition(Vec3{4, 0, 0});
  player.Step();
  EXPECT_EQ(log, (Lines{"complete"}));
  EXPECT_EQ(X(), 4) << "what was set after it stays";

  Tween::MoveX(card, 5, 0).SetDelay(0.1f);
  Sequence().AppendInterval(0.2f).Append(Tween::MoveX(card, 6, 0));
  EXPECT_EQ(X(), 4);
  player.Wait(0.1f);
  EXPECT_EQ(X(), 5);
  player.Wait(0.1f);
  EXPECT_EQ(X(), 6);

  int rounds = 0;
  std::function<void()> again = [&] { ++rounds, Tween::MoveX(card, 0, 0).OnComplete(again); };
  again();
  player.Step(10);
  EXPECT_EQ(rounds, 11) << "one that starts itself again does so once a frame";
}

TEST_F(TweenTest, StartsFromWhereThingsAreWhenItFirstRuns) {
  Tween::MoveX(card, 1, 1).SetRelative().SetDelay(0.5f);
  card->SetPosition(Vec3{10, 0, 0});
  player.Wait(0.25f);
  card->SetPosition(Vec3{20, 0, 0});
  player.Wait(2);
  EXPECT_EQ(X(), 21);

  Sequence steps;
  steps.Append(Tween::MoveX(card, 0, 0.5f)).Append(Tween::MoveX(card, 1, 0.5f).SetRelative());
  player.Wait(2);
  EXPECT_EQ(X(), 1);
}

TEST_F(TweenTest, TheOneCreatedLastWinsAndTheOtherGoesOn) {
  Tween::MoveX(card, 10, 2);
  Tween::MoveX(card, -10, 1);
  player.Wait(1);
  EXPECT_EQ(X(), -10);
  player.Wait(1);
  EXPECT_EQ(X(), 10);
}

TEST_F(TweenTest, WhatAKillLeavesAlone) {
  class Item : public Component {};
  card->object->Add<Item>();
  struct Case {
    const char* name;
    std::function<int()> kill;
    int killed;
    Lines ended;
  } cases[] = {
      {"this transform", [&] { return Tween::KillTarget(card); }, 2, {"move", "scale"}},
      {"its object", [&] { return Tween::KillTarget(card->object); }, 2, {"move", "scale"}},
      {"a game's component on it", [&] { return Tween::KillTarget(card->Get<Item>()); }, 2, {"move", "scale"}},
      {"the renderer on it", [&] { return Tween::KillTarget(card->Get<SpriteRenderer>()); }, 1, {"fade"}},
      {"a text id", [&] { return Tween::KillId("glow"); }, 2, {"scale", "value"}},
      {"an object as id", [&] { return Tween::KillId(card); }, 1, {"child"}},
      {"an unused id", [&] { return Tween::KillId("glo") + Tween::KillId("") + Tween::KillId(Ref<Object>()); }, 0, {}},
      {"all", [] { return Tween::KillAll(); }, 6, {"move", "scale", "fade", "child", "value", "sequence", "step"}},
  };
  Ref<Transform> child = Make("child", card);
  auto renderer = card->object->Add<SpriteRenderer>();
  for (auto& each : cases) {
    Tween::MoveX(card, 1, 1).OnEndedOrKilled(Noting("move"));
    Tween::Scale(card, 1, 1).SetId("glow").OnEndedOrKilled(Noting("scale"));
    Tween::Fade(renderer, 0, 1).OnEndedOrKilled(Noting("fade"));
    Tween::MoveX(child, 1, 1).SetId(card).OnEndedOrKilled(Noting("child"));
    Tween::Value(0, 1, 1, [](float) {}).SetId("glow").OnEndedOrKilled(Noting("value"));
    Sequence sequence;
    sequence.Append(Tween::MoveY(card, 1, 1).SetId("glow").OnEndedOrKilled(Noting("step")));
    sequence.OnEndedOrKilled(Noting("sequence")).OnComplete(Noting("never"));
    player.Step(5);
    EXPECT_EQ(each.kill(), each.killed) << each.name;
    EXPECT_EQ(log, each.ended) << each.name;
    EXPECT_EQ(Tween::RunningCount(), 6 - each.killed) << each.name;
    Tween::KillAll();
    player.Step();
    log.clear();
  }
}

TEST_F(TweenTest, EndsWithItsObjectWithoutAWord) {
  Ref<Transform> other = Make("other");
  for (auto& target : {card, other}) {
    Tween::MoveX(target, 1, 0.1f).OnComplete(Noting("complete")).OnEndedOrKilled(Noting("ended"));
    Sequence().AppendInterval(0.1f).SetTarget(target).OnEndedOrKilled(Noting("sequence"));
  }
  Sequence steps;
  steps.Append(Tween::MoveX(card, 1, 0.1f).OnComplete(Noting("step of a lost one")));
  steps.Append(Tween::MoveX(other, 5, 0.1f).OnComplete(Noting("later step"))).OnComplete(Noting("all steps"));
  other->object->SetActive(false);
  player.Step();
  Destroy(card->object);
  player.Wait(0.5f);
  EXPECT_EQ(log, (Lines{"complete", "ended", "sequence", "later step", "all steps"})) << "hidden ones go on";
  EXPECT_EQ(other->Position().x, 5);
}

TEST_F(TweenTest, CallbacksMayKillStartAndFail) {
  Tween second;
  Tween first = Tween::MoveX(card, 1, 1).OnUpdate([&] { second.Kill(); });
  second = Tween::MoveX(card, 5, 1).OnEndedOrKilled(Noting("second killed"));
  Tween itself = Tween::MoveY(card, 1, 1).OnUpdate([&] { itself.Kill(); }).OnComplete(Noting("never"));
  Tween::Value(0, 1, 0.1f, [](float) { throw std::runtime_error("setter"); })
      .OnComplete([&] {
        Note("all killed: " + std::to_string(Tween::KillAll()));
        throw std::runtime_error("callback");
      })
      .OnEndedOrKilled([&] { Tween::MoveY(card, 7, 0.1f).OnComplete(Noting("started by a kill")); });
  player.Step();
  EXPECT_EQ(log, (Lines{"second killed"}));
  player.Wait(1);
  EXPECT_EQ(log, (Lines{"second killed", "all killed: 1", "started by a kill"}));
  EXPECT_EQ(card->Position().y, 7);
  EXPECT_LT(X(), 1);
  EXPECT_EQ(player.errors.back(), "exception in callback: callback");

  first.Kill(), itself.Complete(), Tween().Kill();  // long over
  EXPECT_FALSE(first.IsActive() || itself.IsActive());
}

TEST_F(TweenTest, CompletingGoesToTheEndAndTellsBoth) {
  Tween::MoveX(card, 6, 1).SetDelay(1).OnComplete(Noting("complete")).OnEndedOrKilled(Noting("ended")).Complete();
  EXPECT_EQ(X(), 6);
  EXPECT_EQ(log, (Lines{"complete", "ended"}));
  log.clear();
  Tween::MoveX(card, 0, 1).SetLoops(-1).OnComplete(Noting("complete")).OnEndedOrKilled(Noting("ended"));
  EXPECT_EQ(Tween::KillTarget(card, true), 1);
  EXPECT_EQ(X(), 6) << "an endless one just stops";
  EXPECT_EQ(log, (Lines{"ended"}));
}

TEST_F(TweenTest, ALongFrameShowsWhatShortOnesShow) {
  auto play = [&](LoopType loops, double step) {
    log.clear();
    card->SetPosition(Vec3{0, 0, 0});
    Sequence sequence;
    auto at = [&](const char* name) {
      return [this, name] { Note(name + std::string(" at ") + std::to_string(std::lround(X() * 100))); };
    };
    sequence.AppendCallback(at("first"));
    sequence.Append(Tween::MoveX(card, 1, 0.05f).SetEase(Ease::Linear).OnStart(at("start")).OnComplete(at("there")));
    sequence.InsertCallback(0.02f, at("on the way"));
    sequence.Append(Tween::MoveX(card, 3, 0.05f).SetRelative().OnComplete(at("far")));
    sequence.AppendCallback(at("last"));
    sequence.SetLoops(3, loops).OnComplete(at("end"));
    for (double time = 0; time < 0.5; time += step) player.Running().Step(step);
    return log;
  };
  Lines pass{"first at 0", "start at 0", "on the way at 40", "there at 100", "far at 400", "last at 400"};
  Lines back{"on the way at 40", "first at 0"};
  Lines again{"start at 0", "on the way at 40", "there at 100", "far at 400", "last at 400"};

  Lines restarted, yoyo = pass;
  for (int i = 0; i < 3; ++i) restarted.insert(restarted.end(), pass.begin(), pass.end());
  yoyo.insert(yoyo.end(), back.begin(), back.end());
  yoyo.insert(yoyo.end(), again.begin(), again.end());
  restarted.push_back("end at 400");
  yoyo.push_back("end at 400");
  for (double step : {0.01, 0.1}) {
    EXPECT_EQ(play(LoopType::Restart, step), restarted) << step;
    EXPECT_EQ(play(LoopType::Yoyo, step), yoyo) << "the turning points count once; " << step;
  }
}

TEST_F(TweenTest, SequencesLoopEaseAndNest) {
  struct Case {
    const char* name;
    std::function<void(Sequence&)> build;
    float half, end;
  } cases[] = {
      {"eased as a whole",
       [&](Sequence& s) { s.Append(Tween::MoveX(card, 8, 1).SetEase(Ease::Linear)).SetEase(Ease::InQuad); }, 2, 8},
      {"onward",
       [&](Sequence& s) {
         s.Append(Tween::MoveX(card, 3, 0.2f)).Append(Tween::MoveX(card, 2, 0.2f)).SetLoops(4, LoopType::Incremental);
       },
       4.25f, 8},
      {"in another one, there and back",
       [&](Sequence& s) {
         Sequence inner;
         inner.Append(Tween::MoveX(card, 4, 0.25f).SetEase(Ease::Linear)).SetLoops(2, LoopType::Restart);
         s.Append(inner).SetLoops(2, LoopType::Yoyo);
       },
       4, 0},
      {"joined and inserted",
       [&](Sequence& s) {
         s.AppendInterval(0.25f).Append(Tween::MoveX(card, 4, 0.25f)).Join(Tween::MoveY(card, 1, 2));
         s.Insert(1, Tween::MoveX(card, 1, 0.1f));
       },
       4, 1},
      {"an endless step",
       [&](Sequence& s) {
         s.Append(Tween::MoveX(card, 4, 0.5f)).Append(Tween::MoveX(card, 0, 0.25f).SetLoops(-1, LoopType::Yoyo));
       },
       4, 4},
  };
  for (auto& each : cases) {
    card->SetPosition(Vec3{0, 0, 0});
    Sequence sequence;
    each.build(sequence);
    player.Wait(0.5f);
    EXPECT_NEAR(X(), each.half, 1e-2f) << each.name;
    player.Wait(2.5f);
    EXPECT_NEAR(X(), each.end, 1e-3f) << each.name;
    Tween::KillAll();
  }
  EXPECT_TRUE(player.errors.empty());
  Sequence late;
  player.Step();
  late.Append(Tween::MoveX(card, 1, 1));
  EXPECT_EQ(player.errors.size(), 1u) << "a sequence that is over takes no step";
}

TEST_F(TweenTest, RotationsGoTheShortWayUnlessAskedForMore) {
  struct Case {
    Vec3 from, to;
    TurnMode mode;
    Vec3 half, end;
  } cases[] = {
      {{0, 0, 350}, {0, 0, 20}, TurnMode::Shortest, {0, 0, 5}, {0, 0, 20}},
      {{0, 0, 20}, {0, 0, -20}, TurnMode::Shortest, {0, 0, 0}, {0, 0, 340}},
      {{0, 0, 0}, {0, 180, 0}, TurnMode::Shortest, {0, 90, 0}, {0, 180, 0}},
      {{180, 0, 0}, {0, 0, 0}, TurnMode::Shortest, {90, 0, 0}, {0, 0, 0}},
      {{0, 0, 0}, {0, 0, -360}, TurnMode::FullTurn, {0, 0, 180}, {0, 0, 0}},
      {{0, 0, 90}, {0, 0, 720}, TurnMode::Add, {0, 0, 90}, {0, 0, 90}},
  };
  auto apart = [](Vec3 a, Vec3 b) {
    return std::abs(DeltaAngle(a.x, b.x)) + std::abs(DeltaAngle(a.y, b.y)) + std::abs(DeltaAngle(a.z, b.z));
  };
  for (auto& each : cases) {
    card->SetLocalAngles(each.from);
    Tween::RotateLocal(card, each.to, 1, each.mode).SetEase(Ease::Linear);
    player.Wait(0.5f);
    EXPECT_LT(apart(card->LocalAngles(), each.half), 0.1f) << each.from.x << " " << each.from.z << " to " << each.to.z;
    player.Wait(0.5f);
    EXPECT_LT(apart(card->LocalAngles(), each.end), 0.01f) << each.from.x << " " << each.from.z << " to " << each.to.z;
  }
}

TEST_F(TweenTest, ShakesSwingOutAndEndExactlyWhereTheyBegan) {
  card->SetLocalAngles({10, 20, 33});
  card->SetPosition(Vec3{0.1f, 0.7f, -3});
  Rotation rotation = card->LocalRotation();
  Vec3 position = card->LocalPosition();
  for (int vibrato : {0, 10}) {
    Tween::ShakePosition(card, {.duration = 0.5f, .strength = 2, .vibrato = vibrato});
    Tween::ShakeRotation(card, {.duration = 0.5f, .strength = 50, .vibrato = vibrato, .randomness = 1});
    float farthest = 0;
    int turns = 0;
    for (float last = 0, sign = 1; Tween::IsTweening(card);) {
      player.Step();
      float away = Distance(card->LocalPosition(), position);
      farthest = std::max(farthest, away);
      EXPECT_EQ(card->LocalPosition().z, position.z);
      if ((away - last) * sign < 0) ++turns, sign = -sign;
      last = away;
    }
    EXPECT_NEAR(farthest, 2, 0.1f);
    if (vibrato == 0) EXPECT_EQ(turns, 1) << "out and back once";
    EXPECT_EQ(card->LocalPosition(), position);
    EXPECT_EQ(card->LocalRotation(), rotation);
  }
}

TEST_F(TweenTest, CurvesComeFromContentInThreeForms) {
  ReadContext context;
  struct Case {
    const char* text;
    float quarter, half;
  } cases[] = {
      {"0.5", 0.5f, 0.5f},
      {"\"InQuad\"", 0.0625f, 0.25f},
      {"\"OutBounce\"", 0.47266f, 0.765625f},
      {"[{\"time\": 0, \"value\": 1}, {\"time\": 1, \"value\": 3}]", 1.3125f, 2},
  };
  for (auto& each : cases) {
    Curve curve;
    ValueCodec<Curve>::Read(curve, Data::Parse(each.text), context);
    EXPECT_NEAR(curve.At(0.25f), each.quarter, 2e-3f) << each.text;
    EXPECT_NEAR(curve.At(0.5f), each.half, 2e-3f) << each.text;
  }
  Curve curve;
  EXPECT_THROW(ValueCodec<Curve>::Read(curve, Data::Parse("\"OutQuat\""), context), DataError);
}

}  // namespace lumo
