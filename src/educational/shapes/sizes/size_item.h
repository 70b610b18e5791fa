#pragma once

#include "educational/framework/game_base.h"

namespace lumo::Educational::Shapes::Sizes {

inline const std::string kSmall = "small", kMedium = "medium", kBig = "big";

// Template "SizeItem": a thing to tap, with the size that it plays in this round.
class ItemSizesComparable : public Component, public PointerClickHandler {
  FIELDS(Component, _objectRenderer, _objectOutlineRenderer, _objectShadowRenderer, _objectGO, _contentPivotGO,
         _objectCollider)
  Event<Ref<ItemSizesComparable>> SizeComparableClickEvent;

  const std::string& GetID() const { return _itemSizeID; }
  void SetID(const std::string& id) { _itemSizeID = id; }
  const Ref<Transform>& GetContentTransform() const { return _objectGO; }
  const Ref<SpriteRenderer>& GetSpriteRenderer() const { return _objectRenderer; }
  Vec2 PictureSize() const { return _objectRenderer->WorldBounds().Size(); }
  void SetPicture(const Ref<Sprite>& sprite, Vec2 scale);
  void SetOutline(const Ref<Sprite>& sprite);  // or none

  void Spawn(bool spawnWithGO, bool resizeCollider, float time, Ease ease);  // with GO, only its content grows
  void Hide(float time, Ease ease);
  void HideAtOnce();
  Tween Scale(float size, float time, Ease ease);
  void ScaleObject(float size, float time, Ease ease);  // and back
  virtual void ShowCorrect() { ScaleObject(1.2f, 0.7f, Ease::OutSine); }
  void ShakeRotateObject(bool shakeGO, Callback<> actionAfterShake);

  void SetPositionWithPivot(Vec3 position);  // its picture stands there
  void SetShadow(float ySize);               // as wide as the picture
  void EnableShadow(bool enable) { _objectShadowRenderer->SetActive(enable); }
  void ResizeCollider(bool useOffset);
  void EnableCollider(bool enable) { _objectCollider->SetEnabled(enable); }
  bool IsTappable() const { return _objectCollider->IsTouchable(); }

  void OnPointerClick(PointerEvent& event) override;

 protected:
  Ref<SpriteRenderer> _objectRenderer, _objectOutlineRenderer, _objectShadowRenderer;
  Ref<Transform> _objectGO, _contentPivotGO;
  Ref<Collider> _objectCollider;

 private:
  std::string _itemSizeID;
  Tween _pulse;
};

using SizeItems = std::vector<Ref<ItemSizesComparable>>;

// Lays things out in a row from one border towards the other.
class SizeGamesHelper : public Component {
  FIELDS(Component, _startBorder, _endBorder)
  std::vector<Vec3> GeneratePaddings(const SizeItems& items) const;

 private:
  Ref<Transform> _startBorder, _endBorder;
};

}  // namespace lumo::Educational::Shapes::Sizes
