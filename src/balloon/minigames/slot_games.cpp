#include "balloon/minigames/slot_games.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(Minigame_Letters)
REGISTER_TYPE(Minigame_ColorsSilhouette)

Routine Minigame_Letters::Arrive() {
  auto letters = DistinctBalloons(_places.size());
  if (Texts::IsRightToLeft(Texts::Language())) std::ranges::reverse(letters);
  for (size_t i = 0; i < _places.size(); ++i) {
    _places[i]->Get<ItemSlot>()->SetPicture(letters[i].sprite);
    _places[i]->nameSfx = letters[i].sound;
    PieceFor(_places[i])->SetPicture(letters[i].sprite);
  }
  co_await SpawnRows(0.5f);
  PlayIntroduction();
}

Routine Minigame_ColorsSilhouette::Arrive() {
  auto balloons = DistinctBalloons(_places.size(), SameColor);
  Utils::Shuffle(balloons);
  for (size_t i = 0; i < _places.size(); ++i) {
    Color color = dataGuid->GetColor(balloons[i].colorSprite);
    _places[i]->Get<ItemSlot>()->SetColor(color);
    _places[i]->nameSfx = balloons[i].sound;
    PieceFor(_places[i])->SetColor(color);
  }
  co_await SpawnRows(0.5f);
}

}  // namespace lumo::BalloonAdventure
