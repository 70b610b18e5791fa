#include "educational/letters/letter_rounds.h"

namespace lumo::Educational::Letters {

LetterList DealLetters(const std::string& answer, LetterList pool, size_t count) {
  LetterList dealt{answer};
  Utils::Shuffle(pool);
  for (auto& letter : pool) {
    auto isAlike = [&](auto& other) { return Alphabet::CanBeConfused(letter, other); };
    if (dealt.size() < count && std::ranges::none_of(dealt, isAlike)) dealt.push_back(letter);
  }
  if (dealt.size() < count) throw DataError("too few letters to offer beside \"" + answer + "\"");
  Utils::Shuffle(dealt);
  return dealt;
}

void PopIn(const Mover& thing, float duration, const Sounds::Sound& sound) {
  Tween::Scale(thing, 1, duration).SetEase(Ease::OutBack);
  Sounds::Play(sound);
}

void PopOut(const Mover& thing, float duration, const Sounds::Sound& sound) {
  Tween::Scale(thing, 0.0f, duration);
  Sounds::Play(sound);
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
