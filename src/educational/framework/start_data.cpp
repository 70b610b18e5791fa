#include "educational/framework/start_data.h"

#include "framework/ui/utils.h"

namespace lumo::Educational {

REGISTER_TYPE(MathGamesStartData)
REGISTER_TYPE(SpriteWithBasedGenerator)

GameData SpriteWithBasedGenerator::GenerateContent() {
  std::vector<ConnectedSprites> sets = _connectedSpritesList;
  std::erase_if(sets, [this](auto& set) { return std::ssize(set.SpritesList) < _spriteCountToGenerate; });
  std::vector<Ref<Sprite>> widestFirst = Random::Element(sets).SpritesList;
  std::ranges::stable_sort(widestFirst, std::greater(), [](auto& sprite) { return sprite->Size().x; });
  return {.MainData = {.MainSprite = widestFirst.at(_generateLarger ? widestFirst.size() - 1 : 0)}};
}

}  // namespace lumo::Educational
