#pragma once

#include "educational/letters/cards/data_content.h"
#include "educational/letters/cards/effects.h"
#include "engine/ui/ui.h"

namespace lumo::Educational::Letters {

class ItemGameCard : public Component {
  FIELDS(Component, Text, NumberText, Icon, CheckMark, _amount)
  METHODS(Component, Trigger_ButtonClick_OnCardClick)
  DataCard dataCard;
  Ref<SceneObject> CheckMark;
  Callback<Ref<ItemGameCard>> CallBack_OnClock;

  void SetLevel(const DataCard& card);
  void CompliteCategory();
  void resetScale();  // as it was created
  void Trigger_ButtonClick_OnCardClick() { CallBack_OnClock(this); }
  void OnWake() override { _startScale = transform->LocalScale(); }

 private:
  void ShowAmount(const DataCard& card);
  Ref<Label> Text, NumberText;
  Ref<Image> Icon;
  std::vector<Ref<Image>> _amount;  // below a number, so many things
  Vec3 _startScale;
};

// The cards of one list in a ring. Those that it no longer shows serve for the next list.
class CardRing : public Component {
  FIELDS(Component, _cardTemplate, TR_SpawnParent)
  Callback<Ref<ItemGameCard>> CallBack_OnCardClick;
  std::vector<Ref<ItemGameCard>> _arrayItemCards;  // from left to right

  void ClearArrayCards();
  void Clear();  // and hides
  void SetInteractable(bool value) { _interactable = value; }

 protected:
  void TakeCards(const std::vector<DataCard>& cards);

 private:
  Ref<ItemGameCard> _cardTemplate;
  Ref<Transform> TR_SpawnParent;
  std::vector<Ref<ItemGameCard>> _poolItemCard;
  bool _interactable = true;
};

// A ring of cards that turns by whole steps: by its arrows, with the finger, or on and on after a flick.
class CarouselScroll : public CardRing, public BeginDragHandler, public DragHandler, public EndDragHandler {
  FIELDS(CardRing, Particle_Star, scrollTime, _spaceing, dumpForce)
  METHODS(CardRing, Trigger_ButtonClick_MoveRight, Trigger_ButtonClick_MoveLeft)
  void CreateCardsList(const std::vector<DataCard>& cards);
  void Show();  // turned as it was left
  void Hide() { FadeOut(this); }
  void CompliteCategory(const Ref<ItemGameCard>& card);  // and on to the next
  void Trigger_ButtonClick_MoveRight() { Step(1); }
  void Trigger_ButtonClick_MoveLeft() { Step(-1); }

  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnLateUpdate() override;

 private:
  bool IsFlicking() const { return _overtime > scrollTime; }
  void Step(int direction);
  void TurnTo(float steps);

  Ref<ParticleSystem> Particle_Star;
  float scrollTime = 0.35f, _spaceing = 6, dumpForce = 0.5f;
  int moveDirection = 0;
  float _turned = 0, _stepStart = 0;  // in steps to the right
  float _time = 0, _overtime = 0;     // of this step; a flick's momentum
  float _acceleration = 0;            // pixels a millisecond
  double _movedAt = 0;
  Vec2 _lastMove;  // pixels and milliseconds
};

}  // namespace lumo::Educational::Letters
