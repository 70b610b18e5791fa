#include "balloon/minigames/sizes.h"

#include "balloon/minigames/child_helper.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(Minigame_SizesColors)
REGISTER_TYPE(Minigame_Sizes)

static constexpr Color kBoxColor{250 / 255.0f, 70 / 255.0f, 70 / 255.0f, 1};

Routine Minigame_SizesColors::Arrive() {
  LineUpBoxes();
  co_await SpawnPlaces(_levelIsAirborne ? 0.3f : 1);
  ShufflePieces();
  co_await SpawnDrags(0.3f);
  PlayIntroduction();
  AddCallbackToHelper();
  co_await Seconds(2.5f);
  ChildHelper::Playing();
}

void Minigame_SizesColors::LineUpBoxes() {
  std::vector<Vec3> spots;
  for (auto& box : _places) spots.push_back(box->Position());
  std::ranges::sort(spots, {}, &Vec3::x);
  std::ranges::stable_sort(_places, std::greater(), [](auto& box) { return box->transform->LocalScale().x; });
  for (size_t i = 0; i < spots.size(); ++i) {
    _places[i]->SetPosition(spots[i]);
    _places[i]->Get<ItemBox>()->SetColor(kBoxColor);
  }
}

Routine Minigame_Sizes::Arrive() {
  auto balloons = DistinctBalloons(_places.size());
  Utils::Shuffle(balloons);
  for (size_t i = 0; i < _places.size(); ++i) {
    PieceFor(_places[i])->SetPicture(balloons[i].sprite);
    _places[i]->nameSfx = balloons[i].sound;
  }
  co_await Minigame_SizesColors::Arrive();
}

}  // namespace lumo::BalloonAdventure
