/*
 * Moves a ring of cards under the finger: a drag shifts _offset, and once that reaches a whole
 * spacing the card vector itself is rotated, so the placeholders stay put while the cards change
 * places. Drag events move the cards at once; the late update measures their speed and, after
 * release, lets them coast to rest. Spacing() reads places 1 and 2, so at least three placeholders
 * are needed.
 */
#include "educational/letters/cards/improved_scroll.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(ImprovedScroll)

void ImprovedScroll::CreateCardsList(const std::vector<DataCard>& cards) {
  SetActive(true);
  TakeCards(cards);
  _offset = velocity = 0;
  _isDraging = false;
  _isAtRest = true;
  Arrange();
}

void ImprovedScroll::Hide(Callback<> onHidden) {
  Clear();
  onHidden();
}

float ImprovedScroll::PlaceX(size_t place) const { return arrayPlaceholderGameCards.at(place)->Position().x; }

// Each card is on its way to the next place, so those at the wide outer gaps go faster.
void ImprovedScroll::Arrange() {
  const size_t places = arrayPlaceholderGameCards.size();
  for (size_t i = 0; i < _arrayItemCards.size(); ++i) {
    _arrayItemCards[i]->SetActive(i < places);
    if (i >= places) continue;
    // At place 0 with no positive offset, i - 1 wraps to a huge value, fails the test below and
    // falls back on Spacing().
    const size_t next = _offset > 0 ? i + 1 : i - 1;
    const float gap = next < places ? std::abs(PlaceX(next) - PlaceX(i)) : Spacing();
    _arrayItemCards[i]->SetPosition(arrayPlaceholderGameCards[i]->Position() + Vec3{_offset * gap / Spacing(), 0, 0});
  }
}

void ImprovedScroll::Move(float by) {
  _offset += by;
  // The cast drops the fraction, so less than one spacing is left over on either side: with
  // spacing 4 and offset 9, Turn(2) leaves 1.
  Turn(static_cast<int>(_offset / Spacing()));
  Arrange();
}

void ImprovedScroll::Turn(int steps) {
  _offset -= steps * Spacing();
  const int count = static_cast<int>(_arrayItemCards.size());
  // With eight cards, one step right rotates from (8 - 1) % 8 = 7, so the last card comes first;
  // one step left rotates from (8 + 1) % 8 = 1.
  if (count > 0) std::ranges::rotate(_arrayItemCards, _arrayItemCards.begin() + (count - steps % count) % count);
}

void ImprovedScroll::OnBeginDrag(PointerEvent& event) {
  _lastClickPosition = Camera::Main()->ScreenToWorld(event.position).x;
  _isDraging = true;
  _isAtRest = false;
  velocity = 0;
}

void ImprovedScroll::OnDrag(PointerEvent& event) {
  const float x = Camera::Main()->ScreenToWorld(event.position).x;
  const float moved = x - std::exchange(_lastClickPosition, x);
  _draggedThisFrame += moved;
  Move(moved);
}

void ImprovedScroll::OnLateUpdate() {
  const float seconds = Time::UnscaledDelta(), dragged = std::exchange(_draggedThisFrame, 0);
  if (_isAtRest || seconds <= 0) return;
  if (!_isDraging) return Coast(seconds);
  // A finger held still feeds in zeros, so the speed fades before the release and the cards aren't
  // flung.
  velocity = Lerp(velocity, dragged / seconds, Clamp01(10 * seconds));
}

// It slows down, and then glides to the nearest places.
void ImprovedScroll::Coast(float seconds) {
  constexpr float kGlide = 8, kNear = 0.05f;
  velocity *= std::pow(_decelerationRate, seconds);
  if (std::abs(velocity) > Spacing() / 2) return Move(velocity * seconds);
  const int steps = static_cast<int>(std::round(_offset / Spacing()));
  if (const float left = steps * Spacing() - _offset; std::abs(left) > kNear)
    return Move(left * Clamp01(kGlide * seconds));
  Log::Info("Stop");
  Turn(steps);
  _offset = velocity = 0;
  _isAtRest = true;
  Arrange();
}

}  // namespace lumo::Educational::Letters
