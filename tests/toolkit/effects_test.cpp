#include <gtest/gtest.h>

#include "engine/player/looking.h"
#include "framework/ui/buttons/button_scale.h"
#include "toolkit/effects/effects.h"
#include "toolkit/effects/refuse.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo {

TEST(Refuse, AWrongThingBlushesCanStillBeMadeOutAndGetsOverIt) {
  Player player{WithDrawing()};
  Ref<SceneObject> eye = SceneObject::Create("Eye");
  eye->tag = "MainCamera";
  eye->Add<Camera>();
  Ref<SpriteRenderer> frog = SceneObject::Create("Frog")->Add<SpriteRenderer>();
  frog->sprite = Assets::Find<Sprite>("frog");
  auto lookAfter = [&](float seconds) {
    player.Wait(seconds);
    return SeenAt({});
  };
  const Color green = lookAfter(0.1f);
  Refuse(frog, {frog});
  const Color wrong = lookAfter(0.1f);
  EXPECT_GT(wrong.r, 0.7f);
  EXPECT_GT(wrong.g, 0.2f) << "red alone would leave nothing of what is green";
  EXPECT_LT(wrong.g, 0.5f);
  EXPECT_NEAR(lookAfter(0.3f).g, green.g, 0.02f);

  for (int i = 0; i < 2; ++i) {
    Refuse(frog, {frog});
    player.Wait(0.1f);
  }
  Tween::KillTarget(frog->transform);
  EXPECT_NEAR(lookAfter(0.1f).g, green.g, 0.02f) << "refused twice and broken off";
}

TEST(ParticleElement, ASecondPuffIsSeenAndEndsWithTheFirst) {
  Player player;
  Ref<ParticleElement> puff = Copy(FindTemplate("Puff"))->Get<ParticleElement>();
  Ref<ParticleSystem> smoke = puff->Get<ParticleSystem>();
  for (float until : {0.6f, 0.3f}) {
    puff->Play();
    player.Wait(0.1f);
    EXPECT_GT(smoke->Count(), 0);
    player.Wait(until - 0.1f);
    smoke->Clear();
  }
  EXPECT_TRUE(puff->object->IsActive());
  player.Wait(0.2f);
  EXPECT_FALSE(puff->object->IsActive());
}

TEST(ItemParticleSystem, PlaysOnBelowAHiddenParentWhereItIsTold) {
  Player player;
  for (bool persists : {false, true}) {
    Ref<SceneObject> parent = SceneObject::Create("Parent"), child = SceneObject::Create("Stars", parent->transform);
    Ref<ParticleSystem> stars = child->Add<ParticleSystem>();
    stars->rate = 20;
    stars->loop = true;
    Ref<ItemParticleSystem> group = child->Add<ItemParticleSystem>();
    group->arrayParticles = {stars};
    group->persistOnParentDisable = persists;
    group->Play();
    player.Wait(0.5f);
    parent->SetActive(false);
    player.Wait(0.2f);
    parent->SetActive(true);
    player.Wait(0.1f);
    EXPECT_EQ(stars->Count() > 5, persists) << "from empty there would be two";
    EXPECT_EQ(group->isOn, persists);
    group->Hide();
    EXPECT_EQ(stars->Count(), 0);
  }
}

TEST(PopAway, LeavesSmallAndComesBackAtItsOwnSize) {
  Player player;
  Ref<Transform> duck = SceneObject::Create("Duck")->transform;
  duck->SetLocalScale(2);
  PopAway(duck);
  player.Wait(0.1f);
  EXPECT_TRUE(duck->object->IsActive());
  EXPECT_LT(duck->LocalScale().x, 1.5f);
  player.Wait(0.2f);
  EXPECT_FALSE(duck->object->IsActive());

  PopUp(duck);
  player.Wait(0.5f);
  PopAway(duck);
  player.Wait(0.1f);
  PopUp(duck);  // before it has left
  player.Wait(0.5f);
  EXPECT_TRUE(duck->object->IsActive());
  EXPECT_FLOAT_EQ(duck->LocalScale().x, 2);

  PopUp(duck);
  player.Wait(0.25f);
  PopAway(duck);  // before it is there
  player.Wait(0.5f);
  PopUp(duck);
  player.Wait(0.2f);
  PopUp(duck);
  player.Wait(0.5f);
  EXPECT_FLOAT_EQ(duck->LocalScale().x, 2);
}

TEST(PopAway, LetsAPressedButtonComeBackAtItsOwnSize) {
  Player player;
  Ref<ButtonScale> button = SceneObject::Create("Button")->Add<ButtonScale>();
  player.Step();
  button->Bounce();
  player.Wait(0.15f);
  PopAway(button);
  player.Wait(0.3f);
  PopUp(button);
  player.Wait(0.5f);
  EXPECT_FLOAT_EQ(button->transform->LocalScale().x, 1);
}

TEST(SpriteSizer, FitsAnyPictureIntoItsBox) {
  Player player;
  auto picture = [](const char* name, const Ref<SceneObject>& parent) {
    return SceneObject::Create(name, parent->transform)->Add<SpriteRenderer>();
  };
  Ref<SceneObject> card = SceneObject::Create("Card");
  card->SetActive(false);
  Ref<ItemSpriteSizer> sizer = card->Add<ItemSpriteSizer>();
  sizer->SR_Rect = picture("Box", card);
  sizer->SR_Sprite = picture("Picture", card);
  sizer->SR_Rect->sprite = Assets::Find<Sprite>("shape_square");
  sizer->SR_Rect->mode = DrawMode::Sliced;
  sizer->SR_Rect->size = {4, 2};
  struct Case {
    const char* name;
    Vec2 pivot;
    PivotPointX x;
    PivotPointY y;
    Rect box, shown;  // the picture is a square
  } cases[] = {
      {"centred", {0.5f, 0.5f}, PivotPointX::CENTER, PivotPointY::CENTER, {-2, -1, 4, 2}, {-1, -1, 2, 2}},
      {"at the left", {0.5f, 0.5f}, PivotPointX::LEFT, PivotPointY::TOP, {-2, -1, 4, 2}, {-2, -1, 2, 2}},
      {"held at its corner", {0, 0}, PivotPointX::RIGHT, PivotPointY::CENTER, {0, 0, 4, 2}, {2, 0, 2, 2}},
  };
  for (auto& each : cases) {
    sizer->pivotX = each.pivot.x;
    sizer->pivotY = each.pivot.y;
    sizer->pivotInnerX = each.x;
    sizer->pivotInnerY = each.y;
    Ref<ItemSpriteSizer> first = Copy(sizer);
    first->SetSprite(Assets::Find<Sprite>("shape_square"));
    for (auto& shown : {first, Copy(first)}) {
      Rect bounds = shown->SR_Sprite->WorldBounds();
      EXPECT_NEAR(bounds.x, each.shown.x, 1e-4f) << each.name;
      EXPECT_NEAR(bounds.y, each.shown.y, 1e-4f) << each.name;
      EXPECT_NEAR(bounds.width, each.shown.width, 1e-4f) << each.name;
      EXPECT_NEAR(bounds.height, each.shown.height, 1e-4f) << each.name;
    }
  }
}

TEST(ParticleGroups, PlayFromEmptyAndStopByThemselves) {
  Player player;
  Ref<SceneObject> parent = SceneObject::Create("Parent");
  Ref<ItemParticleSystem> group = Copy(FindTemplate("Effect"), parent->transform)->Get<ItemParticleSystem>();
  auto isSeen = [&] { return group->object->IsActiveInHierarchy(); };
  group->time = 2;
  group->Play();
  player.Wait(1.5f);
  group->Play();
  player.Wait(1.9f);
  EXPECT_TRUE(isSeen()) << "the second time counts";
  player.Wait(0.2f);
  EXPECT_FALSE(isSeen());

  parent->SetActive(false);
  group->Play();
  parent->SetActive(true);
  EXPECT_TRUE(group->isPlaying) << "asked for while it could not be seen";
  parent->SetActive(false);
  parent->SetActive(true);
  EXPECT_FALSE(isSeen()) << "over, once its parent was hidden";

  group->autoStopWithAnimation = true;
  group->Play();
  player.Wait(2.1f);
  EXPECT_TRUE(isSeen());
  EXPECT_FALSE(group->arrayParticles[0]->IsEmitting());
}

TEST(ParticlePools, GiveUpWhatNobodyAsksFor) {
  Player player;
  Ref<ParticlePool> pool = SceneObject::Create("Pool")->Add<ParticlePool>();
  pool->ParticleEffect = FindTemplate("Effect");
  auto copies = [&] { return pool->GetAllInChildren<ItemParticleSystem>(true).size(); };
  for (int i = 0; i < 3; ++i) pool->GetParticle()->Play();
  EXPECT_EQ(copies(), 3u);
  pool->GetAllInChildren<ItemParticleSystem>()[0]->Stop(false);
  pool->GetParticle()->Play();
  EXPECT_EQ(copies(), 3u) << "the idle one serves again";
  for (size_t left : {2u, 1u, 0u, 0u}) {
    player.Wait(10.1f);
    EXPECT_EQ(copies(), left);
  }
}

}  // namespace lumo
