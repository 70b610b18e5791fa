#include "educational/letters/letter_rounds.h"

#include <numeric>

#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational::Letters {

LetterList DealLetters(const std::string& answer, LetterList pool, size_t count, const LetterList& never) {
  const bool isCapital = answer == Alphabet::Of(answer).upper;
  LetterList dealt{answer}, alphabet;
  for (auto& letter : Alphabet::All()) alphabet.push_back(isCapital ? letter.upper : letter.lower);
  Utils::Shuffle(pool);
  Utils::Shuffle(alphabet);
  pool.insert(pool.end(), alphabet.begin(), alphabet.end());
  for (auto& letter : pool) {
    auto isAlike = [&](auto& other) { return Alphabet::CanBeConfused(letter, other); };
    const bool isWrong = std::ranges::none_of(dealt, isAlike) && std::ranges::none_of(never, isAlike);
    if (dealt.size() < count && isWrong) dealt.push_back(letter);
  }
  Utils::Shuffle(dealt);
  return dealt;
}

std::vector<size_t> MixUp(const std::string& word) {
  std::vector<size_t> places(word.size());
  std::iota(places.begin(), places.end(), 0);
  Utils::Shuffle(places);
  bool canBeRead = true;
  for (size_t i = 0; i < word.size(); ++i) canBeRead &= word[places[i]] == word[i];
  if (canBeRead) std::ranges::rotate(places, places.begin() + 1);
  return places;
}

void PopIn(const Mover& thing, float duration, const Sounds::Sound& sound) {
  Tween::Scale(thing, 1, duration).SetEase(Ease::OutBack);
  Sounds::Play(sound);
}

void PopOut(const Mover& thing, float duration, const Sounds::Sound& sound) {
  Tween::Scale(thing, 0.0f, duration);
  Sounds::Play(sound);
}

void TellLetter(EducationalGames_GameBase& game, const std::string& letter) {
  const Letter& right = Alphabet::Of(letter);
  Sounds::Play(right.SoundLine());
  Sounds::Play(right.words[0].Line());
  game.onQuestionUpdated(LumoQuestion::OfSprite(right.words[0].Picture()));
}

static Ref<SpriteRenderer> ShowWordFor(const Component& game, const std::string& letter, Vec3 at, float size,
                                       float time) {
  constexpr float kComing = 0.7f, kGoing = 0.3f;
  constexpr int kBeforeAll = 30;
  Ref<SpriteRenderer> thing = SceneObject::Create("Word", game.transform)->Add<SpriteRenderer>();
  thing->sprite = Alphabet::Of(letter).words[0].Picture();
  thing->layer = "Game";
  thing->order = kBeforeAll;
  thing->SetPosition(at);
  thing->transform->SetLocalScale(0.0f);
  Tween::Scale(thing, ItemSpriteSizer::GetScale({size, size}, thing->sprite), kComing).SetEase(Ease::OutBack);
  Tween::Scale(thing, 0.0f, kGoing).SetDelay(time).OnComplete(thing.Get(), [thing] {
    Destroy(Ref<SceneObject>(thing->object));
  });
  return thing;
}

void LetWordJumpOut(const Component& game, const std::string& letter, Vec3 from, Vec3 to) {
  Tween::Jump(ShowWordFor(game, letter, from, 4.5f, 2.2f), to, {.power = 2, .duration = 0.7f});
}

void LetWordBounce(const Component& game, const std::string& letter, Vec3 at) {
  constexpr Vec3 kOnItsFeet{0, 1.3f};
  Tween::Jump(ShowWordFor(game, letter, at + kOnItsFeet, 3, kBounceSeconds), at + kOnItsFeet,
              {.power = 3, .jumps = 2, .duration = kBounceSeconds});
}

Routine SayWord(Ref<Component> picture, Word word) {
  Tween::JumpLocal(picture, picture->transform->LocalPosition(), {.power = 0.7f, .jumps = 2, .duration = 0.8f});
  co_await Sounds::Say(word.Line());
}

Routine BlinkTwice(std::function<void(Color)> paint, Color wrong, Color normal) {
  for (int blink = 0; blink < 2; ++blink) {
    paint(wrong);
    co_await Seconds(0.15f);
    paint(normal);
    co_await Seconds(0.1f);
  }
}

}  // namespace lumo::Educational::Letters
