#pragma once

#include "toolkit/education/click_detector.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational {

// Template "PictureRow": an amount as a row of pictures, from its own place to the right, on a card that stretches.
// Filling adds to what is there: ClearData comes first.
class ExpandableSpriteContainer : public Clickable {
  FIELDS(Clickable, _spriteOffset, _startingOffset, _endOffset, _backgroundSizer, _spriteTemplate)
  float _spriteOffset = 1, _startingOffset = 0.5f, _endOffset = 0.5f;
  Ref<ItemSpriteSizer> _backgroundSizer, _spriteTemplate;
  std::vector<Ref<ItemSpriteSizer>> SpawnedSpritesList;

  // A second container is put behind the last picture, so that both read as one sum.
  void SetData(int spriteCount, const Ref<Sprite>& sprite, const Ref<ExpandableSpriteContainer>& second = nullptr);
  // The effect is moved to the middle of the row.
  void SetData(int spriteCount, const Ref<Sprite>& firstSprite, const Ref<Sprite>& secondSprite, int firstSpriteCount,
               const Ref<Component>& particle = nullptr);
  // After a second, all but the first `correctAnswer` pictures turn into the second one.
  Routine SetSubtractData(Ref<Sprite> firstSprite, Ref<Sprite> secondSprite, int firstSpriteCount, int correctAnswer,
                          Ref<Component> particle = nullptr);
  void ClearData();
  float GetBounds() const { return _backgroundSizer->SR_Rect->WorldBounds().width; }

 private:
  float PlaceOf(int index) const { return _startingOffset + _spriteOffset * static_cast<float>(index); }
  void Centre(const Ref<Component>& particle, int count) const;
};

}  // namespace lumo::Educational
