#include "educational/framework/lobby/onlookers.h"

#include "framework/ui/utils.h"

namespace lumo::Educational {

REGISTER_TYPE(Onlookers)

static constexpr float kHeight = 2.9f;  // without long ears or antlers

static float HeightOf(const Puppet& animal) { return animal.WorldBounds().height; }

// On the ground below the game. A phone has none and shows just their heads.
static Vec2 PlaceOf(size_t place, size_t places, float height) {
  constexpr float belowTheGame = -7.4f, leastInSight = 1.0f, tabletHeight = 20;
  constexpr float besideThePassingGuide = -3.4f, right = 15;
  const Rect view = Camera::Main()->View();
  if (view.height < tabletHeight)
    return {Lerp(besideThePassingGuide, right, static_cast<float>(place) / static_cast<float>(places - 1)),
            std::max(belowTheGame, view.y + leastInSight) - kHeight};
  // The guide stands there, too, and in every landscape something grows beside the way.
  constexpr float besideTheGuide = 1.5f, apart = 2.8f, wayside = 12;
  const float x = besideTheGuide + apart * static_cast<float>(place);
  return {x < wayside ? x : x + apart / 2, belowTheGame - height};
}

void Onlookers::TakePlaces() {
  StopRoutines();
  _present = _invited = 0;
  _comeWithStars = _isOver = false;
  _answers.clear();
  _heads = -1e9f;
  SetPosition(Vec2{});
  Utils::Shuffle(_kinds);
  for (size_t i = 0; i < _animals.size(); ++i) {
    _animals[i]->SetSkin(_kinds[i % _kinds.size()]);
    const float height = HeightOf(*_animals[i]);
    _animals[i]->SetPosition(PlaceOf(i, _animals.size(), height));
    _heads = std::max(_heads, _animals[i]->Position().y + height);
    _animals[i]->SetActive(false);
  }
  Utils::Shuffle(_animals);
}

void Onlookers::WelcomeAfter(int rounds, int allRounds) {
  _comeWithStars = true;
  const int all = static_cast<int>(_animals.size());
  Welcome(rounds * all / std::max(allRounds, all));  // a long game spreads them over its rounds
}

void Onlookers::Welcome(int count) {
  _invited = count;
  for (; _present < std::min(count, static_cast<int>(_animals.size())); ++_present) {
    Ref<Puppet> animal = _animals[static_cast<size_t>(_present)];
    const std::optional<Vec2> place = NextGap(animal->Position(), HeightOf(*animal));
    if (!place) return;  // it tries again after the next star
    animal->SetPosition(*place);
    HopUp(animal);
  }
}

void Onlookers::HopUp(const Ref<Puppet>& animal) {
  const Vec2 place = animal->Position();
  animal->SetPosition(Vec2{place.x, Camera::Main()->View().y - 1.5f * kHeight});
  animal->SetActive(true);
  Tween::Jump(animal, place, {.power = 1.2f, .duration = 0.5f});
}

// On a phone the answers reach down to where the animals look up. What only passes by there doesn't count.
void Onlookers::OnUpdate() {
  constexpr float kLook = 0.25f, kSway = 0.2f;  // seconds; units, of what floats where it is
  if ((_sinceLook += Time::Delta()) < kLook) return;
  _sinceLook = 0;
  auto holds = [](const std::vector<Rect>& seen, const Rect& thing) {
    return std::ranges::any_of(seen, [&](auto& other) {
      return Distance(other.Min(), thing.Min()) < kSway && Distance(other.Max(), thing.Max()) < kSway;
    });
  };
  std::vector<Rect> inSight;
  for (size_t i = 0; i < Collider::Count(); ++i) {
    const Collider& collider = *Collider::At(i);
    if (!collider.object->IsActiveInHierarchy()) continue;
    const Rect thing = collider.WorldBounds();
    if (thing.y < _heads) inSight.push_back(thing);
    if (thing.y < _heads && holds(_lastSeen, thing) && !holds(_answers, thing)) _answers.push_back(thing);
  }
  _lastSeen = std::move(inSight);
}

std::optional<Vec2> Onlookers::NextGap(Vec2 place, float height) const {
  constexpr float headWidth = 1.6f, apart = 2.3f, step = 0.3f, left = -4, right = 15.6f;
  auto isFree = [&](float x) {
    const Rect head{x - headWidth / 2, place.y, headWidth, height};
    return x > left && x < right &&
           std::ranges::none_of(
               _answers, [&](auto& answer) { return answer.Overlaps(head); }) &&
           std::none_of(
               _animals.begin(), _animals.begin() + _present,
               [&](auto& other) { return std::abs(other->Position().x - x) < apart; });
  };
  for (float aside = 0; aside < right - left; aside += step)
    for (float x : {place.x + aside, place.x - aside})
      if (isFree(x)) return Vec2{x, place.y};
  return {};
}

void Onlookers::Cheer() {
  if (!_comeWithStars) Welcome(_invited + 1);
  for (int i = 0; i < _present; ++i) _animals[static_cast<size_t>(i)]->Play("happy");
}

void Onlookers::Dance() {
  if (std::exchange(_isOver, true)) return;
  Welcome(_invited + 1);
  for (int i = 0; i < _present; ++i) _animals[static_cast<size_t>(i)]->Loop("happy");
}

void Onlookers::StayBehind(float groundSpeed) {
  constexpr float outOfSight = 40;
  Tween::MoveLocalX(this, -outOfSight, outOfSight / groundSpeed).SetEase(Ease::Linear);
}

}  // namespace lumo::Educational
