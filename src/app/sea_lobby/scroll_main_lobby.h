#pragma once

#include "app/sea_lobby/lobby_icon.h"
#include "engine/input/grip.h"
#include "framework/ui/screen/screen_utils.h"

namespace lumo {

// The sea lobby's strip of icons: it follows one finger, stretches like rubber beyond its ends and glides on.
class ScrollMainLobby : public Component,
                        public DragReadyHandler,
                        public BeginDragHandler,
                        public DragHandler,
                        public EndDragHandler {
  FIELDS(Component, _contentTR, _scrollContentTR, _targetModule, _contentYOffset, _itemScaleRelative, _itemSpacing,
         _safeLeftOffsetScale, _leftOffset, _rightOffset, _leftPositionOffset, _elasticity, _decelerationRate)
  // Where the strip stood when the lobby was last destroyed; the next one of the run opens there.
  static inline PerRun<bool> IsLastContentPosition = false;
  static inline PerRun<Vec2> LastContentPosition;

  void Init();       // once; the elements and the camera are there
  void FitScreen();  // after the camera; what stands in the middle stays there
  void UpdateElementPositions();
  void SetScrollParameters(float itemScaleRelative, float itemSpacing, float contentYOffset);

  Vec3 GetFirstPosition() const { return _startElementTR->Position(); }
  Vec3 GetLastPosition() const { return _endElementTR->Position(); }
  Vec3 GetActiveElementPositionFromLast(int index) const;  // 1 is the last one that is shown
  const Ref<Transform>& content() const { return _contentTR; }

  Vec2 CalculateOffset(Vec2 delta) const;  // back inside the limits, if the strip moved by delta
  static float RubberDelta(float overStretching, float viewSize);
  void SetPosition(Vec2 position);
  static bool Assert(float value) { return std::abs(value) > 0.0001f; }

  void OnDragReady(PointerEvent&) override { _velocity = {}; }  // else an icon glides away below the finger
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnUpdate() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  void CollectElements();
  void Measure();
  void PlaceContent();
  void Glide(float offset);

  Ref<Transform> _contentTR;        // moves
  Ref<Transform> _scrollContentTR;  // parent of the elements
  std::vector<Ref<LobbyIconScrollElement>> _scrollItemList;
  Ref<ModuleViewData> _targetModule;  // stands at the left edge the first time
  Ref<Transform> _startElementTR, _endElementTR;
  float _contentYOffset = 0.21f, _itemScaleRelative = 0.99f, _itemSpacing = 3.5f;
  float _safeLeftOffsetScale = 0.5f, _leftOffset = -7, _rightOffset = 8, _leftPositionOffset = 1;
  float _elasticity = 0.1f, _decelerationRate = 0.1f;
  float _leftLimit = 0, _rightLimit = 0;  // the two offsets on this screen
  Vec2 _velocity;
  WorldBox _viewBound;
  Vec2 _startLocalCursor, _contentStartPosition, _prevPosition;
  Grip _currentDragPointer{this};
  Ref<LobbyIconScrollElement> _targetModuleItem;
  bool _isInitialized = false;
};

// Base of what goes along with the scroll.
class MainLobbyScrollExtension : public Component {
  FIELDS(Component, _scrollMainLobby)
  virtual void Init(const Ref<ScrollMainLobby>& scroll) { _scrollMainLobby = scroll; }

 protected:
  Ref<ScrollMainLobby> _scrollMainLobby;
};

// Moves by a share of the strip's way: what is far away moves less. A pattern that repeats never needs to go further
// than one repeat.
class SeaDepth : public MainLobbyScrollExtension {
  FIELDS(MainLobbyScrollExtension, _share, _repeat)
  void OnWake() override { _startX = transform->LocalPosition().x; }
  void OnLateUpdate() override;

 private:
  float _share = 0.5f, _repeat = 0, _startX = 0;
};

// The sweep over the whole strip when the app reaches the lobby.
class MainScrollAnimation : public Component {
  FIELDS(Component, _scrollMainLobby, _animationCurve, _duration, _startDelay)
  Event<> CallBack_OnAnimationEnds;

  void DoAnimation();
  void OnDisable() override;

 private:
  Routine Sweep();
  void EndSweep();

  Ref<ScrollMainLobby> _scrollMainLobby;
  Ref<AnimationCurveObject> _animationCurve;
  float _duration = 1.2f, _startDelay = 0.3f;
};

}  // namespace lumo
