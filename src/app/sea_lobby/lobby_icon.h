#pragma once

#include "toolkit/catalogue/module_view_data.h"
#include "toolkit/effects/effects.h"

namespace lumo {

// One place of the sea lobby's strip, with its measured size.
class LobbyIconScrollElement : public Component {
  FIELDS(Component, _scrollElementTR, _centerPointerTR, _elementRelativeSize, _elementRelativeOffset, _startScale)

  Vec2 WorldSize() const { return _elementRelativeSize * Vec2(transform->LocalScale()); }
  Vec2 OffsetWorld() const { return _elementRelativeOffset * Vec2(transform->LocalScale()); }
  Vec2 centerPosition() const { return _centerPointerTR->Position(); }
  float MinX() const { return centerPosition().x + OffsetWorld().x - WorldSize().x / 2; }
  float MaxX() const { return centerPosition().x + OffsetWorld().x + WorldSize().x / 2; }
  Vec2 Min() const { return {MinX(), 0}; }
  bool IsActive() const { return object->IsActive(); }

  Vec3 scale() const { return _scrollElementTR->LocalScale(); }
  void SetScale(Vec3 scale) { _scrollElementTR->SetLocalScale(scale); }
  Vec3 StartScale() const { return _startScale; }
  void SetStartScale(Vec3 scale) { _startScale = scale; }
  Vec3 position() const { return _scrollElementTR->Position(); }
  void SetPosition(Vec3 world) { _scrollElementTR->SetPosition(world); }
  void SetScaleRelative(float ratio) { SetScale(_startScale * ratio); }

 private:
  Ref<Transform> _scrollElementTR;  // is placed and scaled
  Ref<Transform> _centerPointerTR;  // its visible centre
  Vec2 _elementRelativeSize{10, 10}, _elementRelativeOffset;
  Vec3 _startScale{1, 1, 1};
};

// A module's icon on the sea. It plays by itself when it passes the middle of the screen.
class LobbyIcon : public Component, public PointerClickHandler {
  FIELDS(Component, _centerPointerTR, _lobbyIconAnimator, _moduleIdentifier, _actionTriggerID, _idleTriggerID,
         _maxAnimationTimeDelay)
  Callback<Ref<LobbyIcon>> OnIconClickEvent;

  void OnPointerClick(PointerEvent& event) override;
  virtual void PlayAction();
  virtual void PlayIdle();
  virtual bool IsPlayingAnimation() const { return isPlaying(_lobbyIconAnimator, _actionTriggerID); }
  void DoActionAnimation(float time);  // again and again while the icon is shown

  const Ref<ModuleViewData>& ModuleIdentifier() const { return _moduleIdentifier; }
  Vec3 centerPosition() const { return _centerPointerTR->Position(); }
  const Ref<LobbyIconScrollElement>& ScrollElement() const { return _scrollElement; }
  void SetScrollElement(const Ref<LobbyIconScrollElement>& element) { _scrollElement = element; }

  void OnFirstFrame() override;
  void OnUpdate() override;
  void OnDisable() override { StopRoutines(); }

 protected:
  static bool isPlaying(const Ref<Animator>& animator, const std::string& stateName);

 private:
  bool IsAnimationDelayEnded();
  void TakeTouchesOnTop();

  Ref<Transform> _centerPointerTR;
  Ref<Animator> _lobbyIconAnimator;
  Ref<ModuleViewData> _moduleIdentifier;
  Ref<LobbyIconScrollElement> _scrollElement;
  std::string _actionTriggerID = "action", _idleTriggerID = "idle";
  Vec2 _screenCenter;
  float _lastAnimationTime = 0, _maxAnimationTimeDelay = 7;
  bool _isAnimationStarted = false;
};

// The one with two animals.
class ItemMainLobbyPets : public LobbyIcon {
  FIELDS(LobbyIcon, ANIM_Dog, ANIM_Cat)
  void PlayAction() override;
  void PlayIdle() override;
  bool IsPlayingAnimation() const override { return isPlaying(ANIM_Dog, "action") || isPlaying(ANIM_Cat, "action"); }

 private:
  Ref<Animator> ANIM_Dog, ANIM_Cat;
};

}  // namespace lumo
