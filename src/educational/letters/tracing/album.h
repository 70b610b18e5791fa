#pragma once

#include "educational/letters/tracing/shape.h"
#include "framework/ui/buttons/button_physics.h"

namespace lumo::Educational::Letters::Tracing {

// Pages side by side, turned by a swipe, the arrows or their pointers.
class ScrollSlider : public Component {
  FIELDS(Component, scrollContent, pointerRow, pointerTemplate, pointerEnabled, pointerDisabled, currentGroupText,
         nextButton, previousButton, lerpSpeed, changeGroupCallBack)
  METHODS(Component, NextGroup, PreviousGroup)
  Ref<Transform> scrollContent, pointerRow;
  Ref<SpriteRenderer> pointerTemplate;
  Ref<Sprite> pointerEnabled, pointerDisabled;
  Ref<Label> currentGroupText;  // may be missing
  Ref<SceneObject> nextButton, previousButton;
  float lerpSpeed = 8;
  int currentGroupIndex = 0;
  Event<int> changeGroupCallBack;  // the page that is gone to

  Ref<Transform> AddGroup();
  void GoToGroup(int index);
  void NextGroup() { GoToGroup(currentGroupIndex + 1); }
  void PreviousGroup() { GoToGroup(currentGroupIndex - 1); }
  bool WasDragged() const { return _wasDragged; }  // by the latest touch
  void OnUpdate() override;

 private:
  void DisableFarGroups();
  std::vector<Ref<Transform>> groups;
  std::vector<Ref<SpriteRenderer>> pointers;
  std::optional<float> _grabbedAt;
  float _pull = 0;
  bool _wasDragged = false;
};

// A cell of the album: its shape in the crayons that traced it, with its stars, or under a lock.
class TableShape : public Component {
  FIELDS(Component, holder, lock, stars, fullStar)
  Ref<Transform> holder;
  Ref<SceneObject> lock, stars;
  Ref<Sprite> fullStar;
  void Show(const ShapesManager& catalogue, int ID);
};

// The scene "Album": every entry of the current catalogue. Each is opened by tracing the one before it.
class ShapesTable : public Component {
  FIELDS(Component, slider, cellTemplate)
  Ref<ScrollSlider> slider;
  Ref<TableShape> cellTemplate;
  void OnFirstFrame() override;
  void OnDestroy() override;
};

}  // namespace lumo::Educational::Letters::Tracing
