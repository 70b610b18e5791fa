#pragma once

#include "educational/counting/counting_items.h"

// Two rows of five cells, for the games that show a number as counters in them.
namespace lumo::Educational::Counting {

// Template "TenFrame", 11.8 by 5.2 units and hidden until EnterScene.
class ItemFrame : public ItemCountingClickable {
  FIELDS(ItemCountingClickable, _contentRenderer, _countableList)

  void Init();  // where and how large it is now is how it rests
  const std::vector<Ref<ItemCountable>>& GetCountableList() const { return _countableList; }
  const std::vector<Ref<ItemCountable>>& GetCountableActiveList() const { return _countableActiveList; }
  void SetCountableSprites(const Ref<Sprite>& sprite, int countableCount);  // the first so many are the active ones
  void HideActiveCountable(float scaleVal, bool useAnim, float time);
  void EnterScene(float time, Ease ease, bool goUp, float offsetFromCenter);
  void CorrectAction() override;
  void ShakeObject(Callback<> afterRotatingAction) override;
  void Hide(float time, float scale, Ease ease, Callback<> AfterHideAction = {}) override;  // and empties it

 private:
  Ref<SpriteRenderer> _contentRenderer;
  std::vector<Ref<ItemCountable>> _countableList, _countableActiveList;
  Vec3 _defPosition;
};

}  // namespace lumo::Educational::Counting
