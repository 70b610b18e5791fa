#pragma once

#include "toolkit/effects/any_of.h"
#include "toolkit/minigame/taps.h"
#include "toolkit/story/story_game.h"

// What both rocket games are made of: things that are loaded, what they are loaded into, and a rocket that shakes.
namespace lumo::RocketAdventure {

Tween RollIn(const Ref<Transform>& thing, float fromX, float seconds);   // from that far aside to where it stands
void Rumble(const Ref<Transform>& ship, float strength, float degrees);  // until it is told anew; 0 ends it
Tween LiftOff(const Ref<Transform>& ship);
void Flicker(const Ref<Transform>& flame, float growTime, float delay);

// Its sorting group lies in front of everything while it is held.
class ItemDragable_RocketAdventurePart2 : public StoryDragItem {
  FIELDS(StoryDragItem, _picture, _shadow, _helpHeight)
  ItemDragable_RocketAdventurePart2();
  void Init() override { SetDefaultPoint(); }
  Vec2 HelpPoint() const override { return Position() + Vec2{0, _helpHeight}; }
  void PutDown() { SG->layer = "Game"; }
  void LetGo();  // whatever it did, and whoever holds it: it is out of reach

 protected:
  void SetCarried(bool carried) override;

 private:
  Ref<Renderer> Picture() const override { return _picture; }

  Ref<Renderer> _picture;  // flashes red when it is refused; or none
  Ref<Transform> _shadow;
  float _helpHeight = 0;
};

class ItemPlace_RocketAdventurePart2 : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, _visual, _swell, _swellTime)
  void Touching() override { HighlightPlace(_touching, _visual, _swell, _swellTime); }
  void TouchingOut(bool anim) override { UnhighlightPlace(_touching, _visual, anim, _swellTime); }

 protected:
  Ref<Transform> _visual;  // swells under a dragged thing

 private:
  float _swell = 1.2f, _swellTime = 0.12f;
};

// From an item that is ready to its place; a tap on something that doesn't belong there shows nothing.
void ShowWay(const Ref<ItemDrag>& item, const Ref<ItemPlaceBase>& place, const Ref<ItemDrag>& tapped);

}  // namespace lumo::RocketAdventure
