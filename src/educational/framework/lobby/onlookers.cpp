#include "educational/framework/lobby/onlookers.h"

#include "framework/ui/utils.h"

namespace lumo::Educational {

REGISTER_TYPE(Onlookers)

static constexpr float kHeight = 2.9f;

// On the ground below the game. A phone has none and shows just their heads.
static Vec2 PlaceOf(size_t place, size_t places) {
  constexpr float belowTheGame = -7.4f, leastInSight = 1.3f, tabletHeight = 20;
  constexpr float besideThePassingGuide = -3.4f, right = 15;
  const Rect view = Camera::Main()->View();
  const float y = std::max(belowTheGame, view.y + leastInSight) - kHeight;
  if (view.height < tabletHeight)
    return {Lerp(besideThePassingGuide, right, static_cast<float>(place) / static_cast<float>(places - 1)), y};
  // The guide stands there, too, and in every landscape something grows beside the way.
  constexpr float besideTheGuide = 1.5f, apart = 2.8f, wayside = 12;
  const float x = besideTheGuide + apart * static_cast<float>(place);
  return {x < wayside ? x : x + apart / 2, y};
}

void Onlookers::TakePlaces() {
  _present = 0;
  SetPosition(Vec2{});
  Utils::Shuffle(_kinds);
  for (size_t i = 0; i < _animals.size(); ++i) {
    _animals[i]->SetSkin(_kinds[i % _kinds.size()]);
    _animals[i]->SetPosition(PlaceOf(i, _animals.size()));
    _animals[i]->SetActive(false);
  }
  Utils::Shuffle(_animals);
}

void Onlookers::WelcomeAfter(int rounds, int allRounds) {
  const int all = static_cast<int>(_animals.size());
  Welcome(rounds * all / std::max(allRounds, all));  // a long game spreads them over its rounds
}

void Onlookers::Welcome(int count) {
  for (; _present < std::min(count, static_cast<int>(_animals.size())); ++_present) {
    Ref<Puppet> animal = _animals[static_cast<size_t>(_present)];
    const Vec3 place = animal->Position();
    animal->SetPosition(Vec2{place.x, Camera::Main()->View().y - 1.5f * kHeight});
    animal->SetActive(true);
    Tween::Jump(animal, place, {.power = 1.2f, .duration = 0.5f});
  }
}

void Onlookers::Cheer() {
  for (int i = 0; i < _present; ++i) _animals[static_cast<size_t>(i)]->Play("happy");
}

void Onlookers::Dance() {
  Welcome(_present + 1);
  for (int i = 0; i < _present; ++i) _animals[static_cast<size_t>(i)]->Loop("happy");
}

void Onlookers::StayBehind(float groundSpeed) {
  constexpr float outOfSight = 40;
  Tween::MoveLocalX(this, -outOfSight, outOfSight / groundSpeed).SetEase(Ease::Linear);
}

}  // namespace lumo::Educational
