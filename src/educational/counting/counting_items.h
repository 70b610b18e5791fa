#pragma once

#include "educational/framework/click_game.h"
#include "educational/framework/items/motions.h"
#include "toolkit/effects/floating_item.h"
#include "toolkit/layout/item_sprite_sizer.h"

// What the counting games count and tap. Colours are texts such as "#8bff85"; one that can't be read changes nothing.
namespace lumo::Educational::Counting {

void JumpInFromBelow(const Ref<Transform>& jumper, Vec3 home, float power, float time, Ease ease);
Tween GrowIn(const Ref<Transform>& thing, float scale, float time, Ease ease);  // shown, from nothing
void ShrinkAway(const Ref<Transform>& thing, float scale, float time, Ease ease, Callback<> whenHidden = {});

constexpr Color kRightGreen{0.56f, 0.87f, 0.45f, 1};

// One after the other they hop, with a low or a high note: a row is heard as a pattern.
constexpr float kBeat = 0.27f;
void SingInTurn(const std::vector<Ref<Transform>>& row, const std::vector<bool>& isLow, float hop = 0.6f);

// The first that carries the id.
template <class T>
Ref<T> WithID(const std::vector<Ref<T>>& list, const std::string& id) {
  auto found = std::ranges::find(list, id, [](auto& each) { return each->GetID(); });
  return found == list.end() ? nullptr : *found;
}

// An answer with a text, which pulses when it is the right one.
class ItemCountingClickable : public ItemClickableBase {
  FIELDS(ItemClickableBase, _answerText, _answerRim, _defScale, _contentTr)
  Ref<Label> _answerText;
  Ref<Label> _answerRim;  // the same text behind it, broader and dark: the light colours stand out on a pale card
  Vec3 _defScale{1, 1, 1};
  Ref<Transform> _contentTr;  // what pulses; else all of it

  void SetText(const std::string& text) {
    _answerText->text = text;
    if (_answerRim) _answerRim->text = text;
  }
  void SetNumber(int number);  // as its id and, where it has one, its text
  void CorrectAction() override { DoScaleObject(0.7f, Ease::InCirc, Ease::OutCirc); }
  void DoScaleObject(float time, Ease easeIN, Ease easeOut, Callback<> scaleCompleteEvent = {});
  virtual void Spawn(float time, float scale, Ease ease) { GrowIn(transform, scale, time, ease); }
  virtual void Hide(float time, float scale, Ease ease, Callback<> AfterHideAction = {});
};

// Template "NumberCard": a number or a picture on a plate that turns green or red.
class Item_Answer : public ItemCountingClickable {
  FIELDS(ItemCountingClickable, _answerRenderer, _itemSpriteSizer, _useSprite)
  Ref<SpriteRenderer> _answerRenderer;
  Ref<ItemSpriteSizer> _itemSpriteSizer;
  bool _useSprite = false;  // SetColor tints the picture, not the text

  void Init() { _defPosition = Position(); }
  void ResetPosition() { SetPosition(_defPosition); }
  void SetSprite(const Ref<Sprite>& sprite);
  void SetContentSize(float size);
  void SetColor(const std::string& colorHtml);
  void CorrectAction() override;
  void ShakeObject(Callback<> afterRotatingAction) override;

 private:
  void Flash(Color color);
  void EndFlash();
  Vec3 _defPosition;
  std::optional<Color> _plateColor;  // while it flashes
};

// Template "Countable": tapped, it wobbles, and the first time in a round it asks its game for its number.
class ItemCountable : public Component, public PointerClickHandler {
  FIELDS(Component, _spriteSizer, _contentTR, _floatingItem, _collider2D, _numberTextGO, _numberText, _registerClick,
         _shouldRotate)
  Event<Ref<ItemCountable>> ItemCountableClickEvent;

  void Init();  // where it stands now is its home
  void SetSprite(const Ref<Sprite>& sprite) { _spriteSizer->SetSprite(sprite); }
  virtual void SetColor(const std::string& colorHtml) { Color::TryParse(colorHtml, _spriteSizer->SR_Sprite->color); }
  void ScaleContent(float scaleVal) { _spriteSizer->transform->SetLocalScale(scaleVal); }
  void EnableCollider(bool enabled);
  bool CanBeCounted() const { return _collider2D->IsTouchable() || _isPausedForShake; }
  void Activate(bool activate) { SetActive(activate); }

  // Only an animated one calls back.
  void ScaleOverTime(float scaleVal, bool anim, float time = 0, Ease ease = Ease::OutQuad,
                     Callback<> AfterScaleEvent = {});
  void GoToPosition(Vec3 pos, bool anim, float time = 0, Ease ease = Ease::OutQuad,
                    bool isGoingToDefaultPosition = false);
  void RotateContent(float rotateMin, float rotateMax, float oneRotationTime);  // sways for ever
  void StopRotatingContent();
  void StartFloat() { _floatingItem->StartFloatingInTheAir(); }
  void StopFloat() { _floatingItem->StopFloatingInTheAir(false); }
  void ShakeContent();

  void SetNumber(const std::string& number);  // once, until ResetCountable
  void ResetCountable();
  void OnPointerClick(PointerEvent& event) override;

  Ref<ItemSpriteSizer> _spriteSizer;
  Ref<Transform> _contentTR;
  Ref<FloatingItem> _floatingItem;
  Ref<Collider> _collider2D;
  Ref<SceneObject> _numberTextGO;
  Ref<Label> _numberText;
  bool _registerClick = true, _shouldRotate = true;

 protected:
  bool _isNumberShown = false;
  Vec3 _defPosition;

 private:
  bool _isPausedForShake = false;  // its collider is to come back
};

// A rope that sways with all that hangs on it.
class FloatingRope : public Component {
  FIELDS(Component, _floatingItem)
  void Init();
  void StartFLoat() { _floatingItem->StartFloatingInTheAir(); }
  void StopFloat() { _floatingItem->StopFloatingInTheAir(true); }
  void ResetPosition() { transform->SetLocalPosition(_defPosition); }

 private:
  Ref<FloatingItem> _floatingItem;
  Vec3 _defPosition;  // local: the ground that it stands on moves on
};

}  // namespace lumo::Educational::Counting
