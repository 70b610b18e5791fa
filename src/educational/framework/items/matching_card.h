#pragma once

#include "educational/framework/game_base.h"

namespace lumo::Educational {

// Template "MatchingCard": a card of the memory games. It can be tapped only while it lies face down. Each kind of card
// fills its face and speaks it.
class ItemMatchingCardBase : public Component {
  FIELDS(Component, SR_Background, normalColor, wrongColor, _content, _cardContentGO, _cardBackgroundGO)
  bool IsMatched = false;
  std::string CardID;

  virtual void SetData(const std::string& cardID) {}
  virtual void SetData(const std::string& cardID, const Ref<Sprite>& sprite) {}
  virtual void PlayCardSound() {}

  void ResetCard();  // face down at once
  void SpawnCard() { Tween::Scale(this, 1, kTurn); }
  void ShowCard(Callback<> onShow = {});  // calls back when the face comes into view
  void HideCard(Callback<> onHide = {});  // calls back when it lies
  void SetSuccess() { Tween::Scale(this, 0.0f, kTurn); }
  void PlayWrongAnimation();
  void SetCanClick(bool val) { Get<Collider>()->SetEnabled(val); }
  bool IsShown() const { return _isShown; }

  Ref<SpriteRenderer> SR_Background;
  Color normalColor, wrongColor;
  Ref<SceneObject> _content, _cardContentGO, _cardBackgroundGO;  // all of it, the face, the back

 protected:
  bool _isShown = false;

 private:
  static constexpr float kTurn = 0.25f;
  static Tween Turn(const Ref<SceneObject>& side, float degrees);
  void ShowSide(bool face);
};

}  // namespace lumo::Educational
