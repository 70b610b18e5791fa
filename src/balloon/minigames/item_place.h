#pragma once

#include "balloon/minigames/item_drag.h"
#include "toolkit/effects/effects.h"

namespace lumo::BalloonAdventure {

// Where a piece belongs. This plain one pops up where it stands, keeps its piece on show and praises. What has a front
// draws it over the pieces, so that they sink in behind it.
class ItemPlace : public Component {
  FIELDS(Component, colliderBox, placeID, nameSfx, _takePointTrans, _takenScale, _spawnEndSfxes, _hideSfx, _takeSfxes,
         _takeCelebrationSfxes, _hideParticles, _takeParticles, _visualBody, _shadow, _shine)
  Ref<Collider> colliderBox;  // switched on while the place is open
  std::string placeID;
  std::string nameSfx;             // said after a take, in place of praise
  Event<Ref<ItemPlace>> CallBack;  // once for each take

  void Init();
  virtual void Spawn(Vec3 pos, bool inAir, Callback<> onComplete = {});
  void Hide();
  void Touching(bool fits);
  void TouchingOut();
  virtual void Take(const Ref<ItemDrag>& product);
  bool IsOpen() const { return colliderBox->IsTouchable(); }
  Vec3 TakePoint() const { return _takePointTrans->Position(); }
  virtual Vec2 HelpPoint() const { return colliderBox->WorldBounds().Center(); }
  float ObjectWidthExtents() const { return colliderBox->WorldBounds().Size().x / 2; }

 protected:
  void DropIn(Vec3 pos, float height, Callback<> onComplete);
  void GrowShadow(float delay, float seconds, Ease ease);
  void Land(float squash, Callback<> onComplete);
  void Open(Callback<> onComplete);
  void Relax(Callback<> onComplete = {});  // back to its size, and floating again
  virtual void Resize(const Ref<ItemDrag>& product);
  virtual void RecieveDrag(const Ref<ItemDrag>& product);  // it has landed
  virtual Routine Celebrate();
  Routine NameThenCelebrate();

  // A copy under the game plays on when this place is gone.
  template <class Effect>
  void PlayApart(const Ref<Effect>& effect) {
    if (effect) CopyAt(effect, effect->Position(), transform->Parent())->Play();
  }

  std::vector<std::string> _spawnEndSfxes, _takeCelebrationSfxes;
  Ref<Transform> _visualBody;
  Ref<Transform> _shadow;  // stays on the ground while the place arrives
  bool _isInAir = false;

 private:
  Ref<Transform> _takePointTrans;
  float _takenScale = 1;  // of the piece's own size
  std::string _hideSfx;
  std::vector<std::string> _takeSfxes;
  Ref<ParticleElement> _hideParticles;
  Ref<ItemParticleSystem> _takeParticles;
  Ref<SceneObject> _shine;  // says "yes, here" while the right piece hangs over it
  Vec3 _startScale;         // of the body
  bool _touching = false;
};

// An empty shape that turns into the full one when its piece lands on it, and says its name.
class ItemSlot : public ItemPlace {
  FIELDS(ItemPlace, _outline, _finalShape, _filled, _pictureSize, _onDragRecievedParticles)
  void SetPicture(const Ref<Sprite>& sprite);
  void SetColor(Color color) { _outline->color = _finalShape->color = color; }

 private:
  void RecieveDrag(const Ref<ItemDrag>& product) override;
  Routine Celebrate() override { return NameThenCelebrate(); }

  Ref<SpriteRenderer> _outline, _finalShape;
  Ref<SceneObject> _filled;  // the final shape and what lies under it; hidden at first
  Vec2 _pictureSize;
  Ref<ItemParticleSystem> _onDragRecievedParticles;
};

// A box falls from the sky, or floats where there is no ground.
class ItemBox : public ItemPlace {
  FIELDS(ItemPlace, _renderers)
  void Spawn(Vec3 pos, bool inAir, Callback<> onComplete = {}) override;
  void Take(const Ref<ItemDrag>& product) override;
  void SetColor(Color color);

 protected:
  virtual void SpawnOnGround(Vec3 pos, Callback<> onComplete) { DropIn(pos, 15, std::move(onComplete)); }
  void RecieveDrag(const Ref<ItemDrag>& product) override;

 private:
  std::vector<Ref<SpriteRenderer>> _renderers;  // the parts that take its colour
};

}  // namespace lumo::BalloonAdventure
