#include "educational/framework/items/expandable_sprite_container.h"

namespace lumo::Educational {

REGISTER_TYPE(ExpandableSpriteContainer)

void ExpandableSpriteContainer::SetData(int spriteCount, const Ref<Sprite>& sprite,
                                        const Ref<ExpandableSpriteContainer>& second) {
  SetData(spriteCount, sprite, sprite, spriteCount);
  if (second) second->transform->SetLocalPosition(Vec3(PlaceOf(spriteCount - 1) + _endOffset, 0));
}

void ExpandableSpriteContainer::SetData(int spriteCount, const Ref<Sprite>& firstSprite,
                                        const Ref<Sprite>& secondSprite, int firstSpriteCount,
                                        const Ref<Component>& particle) {
  _backgroundSizer->rectSize.x = PlaceOf(spriteCount) + _endOffset;
  _backgroundSizer->SetSprite(nullptr);
  for (int i = 0; i < spriteCount; ++i) {
    Ref<ItemSpriteSizer> picture = SpawnedSpritesList.emplace_back(Copy(_spriteTemplate, transform));
    picture->transform->SetLocalPosition(Vec3(PlaceOf(i), 0));
    picture->SetSprite(i < firstSpriteCount ? firstSprite : secondSprite);
  }
  Centre(particle, spriteCount);
}

Routine ExpandableSpriteContainer::SetSubtractData(Ref<Sprite> firstSprite, Ref<Sprite> secondSprite,
                                                   int firstSpriteCount, int correctAnswer, Ref<Component> particle) {
  SetData(firstSpriteCount, firstSprite);
  co_await Seconds(1);
  for (int i = correctAnswer; i < std::ssize(SpawnedSpritesList); ++i)
    SpawnedSpritesList.at(i)->SetSprite(secondSprite);
  Centre(particle, firstSpriteCount);
}

void ExpandableSpriteContainer::Centre(const Ref<Component>& particle, int count) const {
  if (!particle) return;
  Vec3 place = particle->transform->LocalPosition();
  place.x = PlaceOf(count / 2) + (count % 2 == 1 ? _endOffset : 0);
  particle->transform->SetLocalPosition(place);
}

void ExpandableSpriteContainer::ClearData() {
  for (auto& picture : std::exchange(SpawnedSpritesList, {}))
    if (picture) Destroy(Ref<SceneObject>(picture->object));
}

}  // namespace lumo::Educational
