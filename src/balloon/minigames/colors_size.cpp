#include "balloon/minigames/colors_size.h"

#include "balloon/minigames/child_helper.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(Minigame_ColorsSize)

std::vector<Minigame_ColorsSize::Pair> Minigame_ColorsSize::MakePairs(Elements balloons) {
  std::vector pictures = balloons;
  Utils::Shuffle(pictures);
  Utils::Shuffle(balloons);
  int count = static_cast<int>(balloons.size());
  std::vector<Pair> pairs;
  for (int i = 0; i < count; ++i) {
    // The last has no later colour left, and the one just before it would give the same two boxes again.
    int other = i + 1 < count ? Random::Range(i + 1, count) : Random::Range(0, count - 2);
    pairs.push_back({{balloons[i], balloons[other]}, pictures[i].sprite_little});
  }
  Utils::Shuffle(pairs);
  return pairs;
}

Routine Minigame_ColorsSize::Arrive() {
  _balloonsData = MakePairs(DistinctBalloons(std::max(3, (_scoreCount + 1) / 2), SameColor));
  co_await SpawnStuff();
  AddCallbackToHelper();
  PlayIntroduction();
}

Routine Minigame_ColorsSize::SpawnStuff() {
  Pair pair = _balloonsData.at(_nextBalloonDataIndex++);
  for (size_t i = 0; i < pair.colors.size(); ++i) {
    Color color = dataGuid->GetColor(pair.colors[i].colorSprite);
    _places[i]->Get<ItemBox>()->SetColor(color);
    _places[i]->nameSfx = pair.colors[i].sound;
    _dragables[i]->SetColor(color);
    _dragables[i]->SetPicture(pair.Icon);
  }
  co_await SpawnPlaces(1);
  co_await Seconds(0.5f);
  ShufflePieces();
  _dragables[0]->Spawn();
  co_await Seconds(0.3f);
  _dragables[1]->Spawn();
}

void Minigame_ColorsSize::Scored(const Ref<ItemPlace>& place) {
  MiniGameBase::Scored(place);
  if (_scoreReached % 2 == 0) StartRoutine(NextTurn());
}

Routine Minigame_ColorsSize::NextTurn() {
  co_await Seconds(1.6f);
  for (auto& box : _places) box->Hide();
  for (auto& balloon : _dragables) PopAway(balloon);
  co_await Seconds(1.5f);
  for (auto& balloon : _dragables) balloon->ResetState();
  co_await SpawnStuff();
  ChildHelper::Playing();  // the count-down may have run out between the turns
}

}  // namespace lumo::BalloonAdventure
