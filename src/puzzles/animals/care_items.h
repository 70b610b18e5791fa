#pragma once

#include "framework/ui/item_particle_system.h"
#include "puzzles/items/item_object.h"
#include "toolkit/interaction/shared_touch_manager.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Puzzles {

struct PuzzleContent {
  Ref<Sprite> S_contentSprite;
  std::string Content_ID;
  RECORD(S_contentSprite, Content_ID)
};

// Soap, a towel or a food: it floats beside the animal until it is dragged onto it.
class ItemDraggable_Puzzle : public DraggableBase {
  FIELDS(DraggableBase, ISS_sizer, IPS_trail, A_starAnim, _tub)
  enum class State { IDLE = 0, SNAPPED = 1, RETURNING = 3, WAITING = 4 };
  std::string obj_ID;
  Event<Ref<ItemDraggable_Puzzle>> OnOverlap;  // it was dropped on the animal

  void Init() override;
  void SetContent(const PuzzleContent& content, const Ref<ItemObject>& character);
  void PopUp();
  void ShrinkAway(float time);
  void ShakeAndBack();
  void Reset();  // hidden, at home and waiting
  void SetState(State state) { _state = state; }
  State GetState() const { return _state; }

  void Run() override;
  void OnInteractBegin(Vec2 touch) override;
  void OnInteractMove(Vec2 touch) override;
  void OnInteractEnd() override;

 private:
  bool IsOverAnimal(Vec2 at) const;
  void LetGo();
  void Return();
  void BeHome();
  void StartFloatingInAir();
  void StopFloatingInAir();

  Ref<ItemSpriteSizer> ISS_sizer;
  Ref<ItemParticleSystem> IPS_trail;
  Ref<SceneObject> A_starAnim;
  Ref<ItemObject> _IO_itemObject;
  Ref<Collider> _tub;  // what lands in it is for the animal, too
  Ref<Transform> _parent;
  State _state = State::WAITING;
  Vec3 _defPos, _defScale;
  bool _collided = false;
};

// One dot of a wish bubble.
class ItemFloat : public Component {
  FIELDS(Component, _xOffset, _yOffset, _timingX, _timingy)
  void Init();
  void Show(float time);
  void Hide();
  void Kill();

 private:
  void StartFloatingInTheAir();
  float _xOffset = 0.08f, _yOffset = 0.1f, _timingX = 0.9f, _timingy = 0.7f;
  Vec3 V_DefPosLocal;
  float _defScale = 1;
};

// Shows, dot by dot, what the animal wants.
class ItemWishBubble_Animals : public Component {
  FIELDS(Component, _ID_arrayItemFloat, _ISS_sizer)
  void Init();
  Routine Show(Ref<Sprite> wish);  // over when the last dot is there
  void Hide();
  void Kill();

 private:
  std::vector<Ref<ItemFloat>> _ID_arrayItemFloat;
  Ref<ItemSpriteSizer> _ISS_sizer;
};

}  // namespace lumo::Puzzles
