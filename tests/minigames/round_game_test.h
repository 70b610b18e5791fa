/*
 * Opens a game scene on top of Stage and plays it with simulated drags. Open finds the game and
 * counts its end callbacks in wins; Ready, PlaceFor and DragTo then supply what to drag and where
 * to. The count runs on over several Open calls until a test resets it.
 */
#pragma once

#include <gtest/gtest.h>

#include "play/child.h"
#include "toolkit/minigame/round_game.h"

namespace lumo {

// One game of dragging things to their places, opened without a lobby.
class RoundGameTest : public testing::Test {
 protected:
  template <class Game>
  Ref<Game> Open(const std::string& scene) {
    EXPECT_TRUE(child.LoadScene("Stage") && child.LoadScene(scene));
    Ref<Game> game = FindFirst<Game>();
    game->CallBack_OnGameEnd.Add([this](std::string) { ++wins; });
    return game;
  }
  // All that can be picked up, once there are so many.
  std::vector<Ref<Product>> Ready(size_t count) {
    std::vector<Ref<Product>> ready;
    // Each poll rebuilds the list. A wait that fails is only recorded, so the result can then be
    // shorter than count.
    EXPECT_TRUE(child.IdleUntil([&] {
      ready = FindAll<Product>();
      std::erase_if(ready, [](auto& product) { return product->state != ItemDrag::kReady; });
      return ready.size() >= count;
    }));
    return ready;
  }
  Ref<ItemPlaceBase> PlaceFor(const Ref<Product>& product, bool isRight = true) {
    // With isRight false the test is turned round, and the first place with a collider and another
    // placeID is returned.
    for (auto& place : FindAll<ItemPlaceBase>())
      if (place->colliderBox && (place->placeID == product->objectID) == isRight) return place;
    return nullptr;
  }
  void DragTo(const Ref<Product>& product, const Ref<ItemPlaceBase>& place) {
    child.Drag(Vec2(product->Position()), place->HelpPoint(), 0.1f);
  }
  void Place(const Ref<Product>& product) { DragTo(product, PlaceFor(product)); }
  bool IsHintShown() { return MiniGameBase::childHelper->ShownHint().has_value(); }
  void TearDown() override { EXPECT_EQ(child.errors, std::vector<std::string>()); }

  Child child;
  int wins = 0;
};

}  // namespace lumo
