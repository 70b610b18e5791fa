#include "educational/framework/lobby/onlookers.h"

#include "educational/framework/items/keepsakes.h"
#include "engine/particles/particles.h"
#include "framework/ui/utils.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational {

REGISTER_TYPE(Onlookers)

static constexpr float kHeight = 2.9f;  // without long ears or antlers
static constexpr float kBelowTheGame = -7.4f, kFace = 1.9f, kTouch = 0.1f;

// With what it needs for its hops, where it reaches up into the game, as on a phone.
static Vec2 RoomFor(const Puppet& animal) {
  constexpr float hop = 0.9f, phone = 0.3f;
  const bool isBelow = Camera::Main()->View().y + kFace < kBelowTheGame + phone;
  return animal.WorldBounds().Size() + Vec2{0, isBelow ? 0 : hop};
}

static constexpr float kTabletHeight = 20, kBesideTheGuide = 1.5f;

// On the ground below the game. A phone has none and shows just their faces, where the game leaves room for them.
static Vec2 PlaceOf(size_t place, size_t places, float height) {
  constexpr float besideThePassingGuide = -3.4f, right = 15;
  const Rect view = Camera::Main()->View();
  if (view.height < kTabletHeight)
    return {Lerp(besideThePassingGuide, right, static_cast<float>(place) / static_cast<float>(places - 1)),
            std::max(kBelowTheGame, view.y + kFace) - kHeight};
  // The guide stands there, too, and in every landscape something grows beside the way.
  constexpr float apart = 2.8f, wayside = 12;
  const float x = kBesideTheGuide + apart * static_cast<float>(place);
  return {x < wayside ? x : x + apart / 2, kBelowTheGame - height};
}

void Onlookers::TakePlaces(const Ref<Transform>& game) {
  StopRoutines();
  _game = game;
  _present = _invited = 0;
  _comeWithStars = _isOver = false;
  _lowest.fill(kNothing);
  SetPosition(Vec2{});
  Utils::Shuffle(_kinds);
  for (size_t i = 0; i < _animals.size(); ++i) {
    _animals[i]->SetSkin(_kinds[i % _kinds.size()]);
    _animals[i]->SetPosition(PlaceOf(i, _animals.size(), _animals[i]->WorldBounds().height));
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
  const int all = static_cast<int>(_animals.size());
  for (int waiting = all - _present; waiting > 0 && _present < std::min(count, all); --waiting) {
    const auto next = _animals.begin() + _present;
    const std::optional<Vec2> place = NextGap((*next)->Position(), RoomFor(**next));
    if (!place) {
      std::rotate(next, next + 1, _animals.end());  // it tries again after the next star
      continue;
    }
    (*next)->SetPosition(*place);
    HopUp(*next);
    ++_present;
  }
}

void Onlookers::HopUp(const Ref<Puppet>& animal) {
  const Vec2 place = animal->Position();
  animal->SetPosition(Vec2{place.x, Camera::Main()->View().y - 1.5f * kHeight});
  animal->SetActive(true);
  Tween::Jump(animal, place, {.power = 1.2f, .duration = 0.5f});
}

void Onlookers::OnUpdate() {
  constexpr float kLook = 0.25f;  // seconds
  if (!_game || (_sinceLook += Time::Delta()) < kLook) return;
  _sinceLook = 0;
  LookAtTheGame();
  for (int i = 0; i < _present; ++i) MakeWay(_animals[static_cast<size_t>(i)]);
}

// What was there once may come again: it rises or rolls by, or is the next round's.
void Onlookers::LookAtTheGame() {
  constexpr Vec2 kToCome{1.6f, 1};  // what is still to pop up
  for (auto& thing : _game->GetAllInChildren<Renderer>()) KeepFree(thing, kToCome);
  if (_isOver) return;
  // What the child will win has its place already. Who will only touch it may come: nobody need go for that.
  for (auto& keepsakes : _game->GetAllInChildren<Keepsakes>())
    for (auto& prize : keepsakes->Things()) {
      const Ref<ItemSpriteSizer> box = prize->Get<ItemSpriteSizer>();
      for (auto& part : prize->GetAllInChildren<Renderer>(true)) KeepFree(part, box ? box->rectSize : kToCome, kColumn);
    }
}

void Onlookers::KeepFree(const Ref<Renderer>& thing, Vec2 sizeToCome, float touch) {
  constexpr float kBackdrop = 10;  // units wide
  if (thing->color.a <= 0 || thing.As<ParticleSystem>()) return;
  Rect seen = thing->WorldBounds();
  if (seen.width == 0) seen = Rect::Around(thing->Position(), sizeToCome);
  if (seen.width > kBackdrop || !seen.Overlaps(Camera::Main()->View())) return;
  for (int i = ColumnAt(seen.x + touch); i <= ColumnAt(seen.Max().x - touch); ++i) {
    float& lowest = _lowest[static_cast<size_t>(i)];
    lowest = std::min(lowest, seen.y);
  }
}

int Onlookers::ColumnAt(float x) { return std::clamp(static_cast<int>((x - kLeft) / kColumn), 0, kColumns - 1); }

bool Onlookers::IsFree(Vec2 place, Vec2 size, float touch) const {
  const int last = ColumnAt(place.x + size.x / 2);
  for (int i = ColumnAt(place.x - size.x / 2); i <= last; ++i)
    if (_lowest[static_cast<size_t>(i)] < place.y + size.y - touch) return false;
  return true;
}

void Onlookers::MakeWay(const Ref<Puppet>& animal) {
  constexpr float kDances = 0.8f;  // what celebrates comes down to them again and again
  constexpr float kGrows = 0.4f;   // a right answer does, for a moment: nobody need go for that
  const Vec2 place = animal->Position();
  if (!animal->object->IsActive() || Tween::IsTweening(animal->transform)) return;
  if (IsFree(place, RoomFor(*animal) - Vec2{2 * kGrows, 0}, _isOver ? kDances : kGrows)) return;
  const Vec2 away{place.x, Camera::Main()->View().y - 1.5f * kHeight};
  Tween::Move(animal, away, 0.4f).SetEase(Ease::InBack).OnComplete(this, [animal, place] {
    animal->SetActive(false);
    animal->SetPosition(place);
  });
}

// Closer together only where there is no room for more air between them.
std::optional<Vec2> Onlookers::NextGap(Vec2 place, Vec2 size) const {
  constexpr float step = 0.3f;
  const float left = Camera::Main()->View().height < kTabletHeight ? kLeft : kBesideTheGuide;  // his bubble is there
  auto isFree = [&](float x, float apart) {
    return x >= left && x < kRight && IsFree({x, place.y}, size, kTouch) &&
           std::none_of(
               _animals.begin(), _animals.begin() + _present,
               [&](auto& other) { return other->object->IsActive() && std::abs(other->Position().x - x) < apart; });
  };
  for (const float apart : {2.75f, 2.3f})
    for (float aside = 0; aside < kRight - kLeft; aside += step)
      for (const float x : {place.x + aside, place.x - aside})
        if (isFree(x, apart)) return Vec2{x, place.y};
  return {};
}

void Onlookers::Cheer() {
  if (!_comeWithStars) Welcome(_invited + 1);
  for (int i = 0; i < _present; ++i) _animals[static_cast<size_t>(i)]->Play("happy");
}

// Who had to go comes back, and who found no place comes, too: there is more room once all that celebrate are in
// theirs, and the last things of the game have fallen or flown away.
void Onlookers::Dance() {
  constexpr float kStageIsSet = 1.5f;
  _isOver = true;
  LetAllCome();
  CallLater(kStageIsSet, {this, [this] {
                            _lowest.fill(kNothing);
                            LookAtTheGame();
                            LetAllCome();
                          }});
}

void Onlookers::LetAllCome() {
  auto isAway = [](const Ref<Puppet>& animal) { return !animal->object->IsActive(); };
  const auto away = std::stable_partition(_animals.begin(), _animals.end(), std::not_fn(isAway));
  _present = static_cast<int>(away - _animals.begin());
  Welcome(static_cast<int>(_animals.size()));
  for (int i = 0; i < _present; ++i) _animals[static_cast<size_t>(i)]->Loop("happy");
}

void Onlookers::StayBehind(float groundSpeed) {
  _game = nullptr;
  constexpr float outOfSight = 40;
  Tween::MoveLocalX(this, -outOfSight, outOfSight / groundSpeed).SetEase(Ease::Linear);
}

}  // namespace lumo::Educational
