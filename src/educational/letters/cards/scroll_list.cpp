/*
 * Shows cards in a row that slides under a fixed point. The cursor, counted in cards, is the
 * central state: drags, releases and MoveTo all end in SetCursorPosition, which shifts the whole
 * row, then scales and selects cards and hides distant ones. OpenCards and Reveal bring the row
 * in, Hide takes it away; each calls StopMoving first, which keeps the highlight off until the
 * cards have had time to spread. Init must run before the cursor is set, since it stores the
 * origin. ButtonGift is a separate sliding panel.
 */
#include "educational/letters/cards/scroll_list.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(ItemMainCard)
REGISTER_TYPE(ItemCard)
REGISTER_TYPE(ScrollList)
REGISTER_TYPE(ButtonGift)

constexpr int kCardsBeside = 3;  // shown on each side of the cursor
constexpr float kStackedScale = 1.35f;

static void ShowCard(const DataCard& card, Label& text, const Ref<SpriteRenderer>& icon) {
  text.text = card.TextHtml;
  // A card that isn't a number must have at least one picture, as front() is read without a check.
  if (icon) icon->sprite = card.IsNumber ? nullptr : Assets::Find<Sprite>(card.Pictures.front().sprite);
}

void ItemMainCard::SetData(const DataCard& card) {
  Log::Info(card.TextHtml);
  ShowCard(card, *Text, Icon);
}

// ---- a card of the list

void ItemCard::OnWake() {
  ButtonPhysicsUI::OnWake();
  freeOfUI = false;
}

void ItemCard::OnDisable() {
  // Cards are switched off at the edges while the row moves, so one with a state still set is
  // reset here and doesn't come back with its content scaled.
  if (std::exchange(_state, 0)) ScaleContent(1);
}

void ItemCard::SetLevel(const DataCard& card) {
  dataCard = card;
  ShowCard(card, *Text, Icon);
}

void ItemCard::OnClicked() {
  constexpr float kTapPixels = 30;
  if (Distance(_touch.Last().position, _pointerDownPosition) < kTapPixels) CallBackCard(this);
}

// ---- the list

void ScrollList::Init() {
  SetActive(false);
  // Taken before the cursor first moves the row, because each later position is measured from it.
  _origin = Position();
  _elementsCount = static_cast<int>(_arrayCards.size());
}

void ScrollList::CreateCardsList(const std::vector<DataCard>& cards) {
  const int count = static_cast<int>(cards.size());
  while (_arrayCards.size() < cards.size()) AddElement(Copy(_arrayCards.at(0), transform));
  // Cards are reused from call to call; missing ones are copied from the first, so the list needs
  // at least one to begin with. Surplus cards stay in the vector and are switched off by
  // SetElementCount.
  for (int i = 0; i < count; ++i) {
    _arrayCards[i]->CallBackCard = {this, [this, i](Ref<ItemCard> card) { CallBack_SelectCard(i, card); }};
    _arrayCards[i]->SetLevel(cards[i]);
    // Earlier cards are drawn over later ones, until Select gives them other orders.
    _arrayCards[i]->SG->order = 100 - i;
  }
  SetElementCount(count);
}

void ScrollList::AddElement(const Ref<ItemCard>& card) {
  // The size before the push is the new card's own index.
  card->transform->SetLocalPosition(Vec3{ElementPosition(static_cast<int>(_arrayCards.size())), 0, 0});
  _arrayCards.push_back(card);
}

void ScrollList::SetElementCount(int count) {
  _elementsCount = count;
  // An empty list gives max(0, -1) = 0, so the index never turns negative.
  _selectedIndex = std::max(0, std::min(_selectedIndex, count - 1));
  for (int i = 0; auto& card : _arrayCards) card->SetActive(i++ < count);
}

void ScrollList::SetCursorPosition(float value) {
  _cursorPosition = value;
  // With the default widths a section is 0.5: cursor 3 shifts an unscaled row 1.5 to the left,
  // which brings card 3, at local x 1.5, to the origin.
  SetPosition(_origin - Vec3{SectionSize() * value, 0, 0});
  if (_doesHighlight && _highlightReady) HighlightElement();
  if (_edgeHide) HideIfNeeded();
}

void ScrollList::HighlightElement() {
  const int nearest = CursorPositionDiscrete();
  if (nearest < 0 || nearest >= _elementsCount) return;
  // The growth is shared between the two cards around the cursor: at 2.25, card 2 gets 0.75 of
  // _highlightScale and card 3 gets 0.25.
  for (int i = 0; i < _elementsCount; ++i)
    _arrayCards[i]->transform->SetLocalScale(Vec3{1, 1, 1} +
                                             _highlightScale * Clamp01(1 - std::abs(_cursorPosition - i)));
  if (nearest != _selectedIndex) Select(nearest);
}

void ScrollList::Select(int index) {
  // This has to come before the index changes, as GetCurrentCard() still returns the card that is
  // being left.
  GetCurrentCard()->SG->order = 90;
  _selectedIndex = index;
  GetCurrentCard()->SG->order = 120;
  CallBackInCenter(GetCurrentCard(), index);
  if (soundOn) ManagerSounds::PlayEffect("fx_page17");
}

void ScrollList::HideIfNeeded() {
  for (int i = 0; i < _elementsCount; ++i)
    _arrayCards[i]->SetActive(std::abs(i - CursorPositionDiscrete()) <= kCardsBeside);
}

void ScrollList::MoveTo(int index, float seconds) {
  const auto to = static_cast<float>(std::max(0, std::min(index, _elementsCount - 1)));
  // Otherwise an earlier slide would go on setting the cursor against this one.
  Tween::KillTarget(this);
  if (seconds <= 0) return SetCursorPosition(to);
  Tween::Value(_cursorPosition, to, seconds, [this](float value) { SetCursorPosition(value); }).SetTarget(this);
}

void ScrollList::ScrollToNext() {
  const int next = _selectedIndex + 1 < _elementsCount ? _selectedIndex + 1 : 0;
  if (!_doesHighlight || !_highlightReady) _selectedIndex = next;  // else the highlight selects it as it arrives
  MoveTo(next);
}

static bool IsOverAControl(const Touch& touch) {
  return Input::IsOverUi(touch.fingerId) ||
         std::ranges::any_of(Query::AllAt(Camera::Main()->ScreenToWorld(touch.position)),
                             [](auto& collider) { return collider->object->tag == "WorldUI"; });
}

void ScrollList::OnUpdate() {
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase == TouchPhase::Began && !IsOverAControl(touch)) {
      // While one finger is down, a second one that lands doesn't take over; it can do so by
      // moving, in Follow.
      if (!std::exchange(_isDown, true)) _finger.Take(touch.fingerId);
    } else if (_isDown && touch.phase == TouchPhase::Moved && !IsOverAControl(touch)) {
      Follow(touch);
    }
  }
  if (!_isDown || !IsOver(_finger.Follow())) return;
  _isDown = false;
  DragRelease();
}

// A moving finger takes over from one that rests.
void ScrollList::Follow(const Touch& touch) {
  if (!_finger.IsBy(touch.fingerId) && _finger.Follow().phase == TouchPhase::Moved) return;
  _finger.Take(touch.fingerId);
  Ref<Camera> camera = Camera::Main();
  // ScreenToWorld gives a point, so the world point of screen zero is subtracted to leave a pure
  // distance. The sign is turned because pulling the row left moves the cursor on: one unit left
  // with a section of 0.5 adds 2.
  Drag(-(camera->ScreenToWorld(touch.delta) - camera->ScreenToWorld({})).x / SectionSize());
}

void ScrollList::Drag(float delta) {
  Tween::KillTarget(this);
  // The cursor may be pulled past either end here; on release, MoveTo clamps it back to a card.
  SetCursorPosition(_cursorPosition + delta);
}

// ---- coming and going

void ScrollList::StopMoving() {
  // This also drops a reveal or hide that is still waiting, so its callback isn't called.
  StopRoutines();
  Tween::KillTarget(this);
  for (auto& card : _arrayCards) Tween::KillTarget(card->transform);
  _highlightReady = _isDown = false;
}

void ScrollList::OpenCards(int index, Vec3 start, Callback<> onRevealed, float time) {
  SetActive(true);
  StopMoving();
  _selectedIndex = index;
  GetCurrentCard()->SG->order = 102;
  _pStart = start;
  _edgeHide = true;
  // The row has to be moved before the cards are stacked: start is a world position, and shifting
  // the parent afterwards would carry them away from it.
  SetCursorPosition(static_cast<float>(index));
  // The highlight is still off, so the centred card has to be announced here.
  CallBackInCenter(GetCurrentCard(), index);
  for (int i = 0; i < _elementsCount; ++i) {
    const Ref<Transform> card = _arrayCards[i]->transform;
    const Vec3 place{ElementPosition(i), 0, 0};
    // For index 5, cards 2 to 7 fly out from the stack, and the others are put straight into
    // place.
    const bool isNear = i >= index - kCardsBeside && i < index + kCardsBeside;
    card->SetLocalScale(isNear ? kStackedScale : 1);
    isNear ? card->SetPosition(start) : card->SetLocalPosition(place);
    if (isNear) Tween::MoveLocal(card, place, time);
    // The opened card isn't shrunk with its neighbours; it keeps the stacked scale until something
    // else sets it, such as the highlight.
    if (isNear && i != index) Tween::Scale(card, 1, time);
  }
  StartRoutine(FinishOpening(onRevealed));
}

Routine ScrollList::FinishOpening(Callback<> onRevealed) {
  // These waits are fixed and don't follow the time given to OpenCards, so a much longer flight
  // would still be under way when the callback comes.
  co_await Seconds(0.5f);
  _highlightReady = true;
  co_await Seconds(0.25f);
  onRevealed();
}

void ScrollList::Reveal(Callback<> onRevealed) {
  SetActive(true);
  StopMoving();
  SetElementCount(_elementsCount);  // also those that were hidden at the edges
  SetCursorPosition(-1);
  for (auto& card : _arrayCards) card->SetPosition(_root);
  StartRoutine(Spread(onRevealed));
}

Routine ScrollList::Spread(Callback<> onRevealed) {
  constexpr float kSeconds = 0.55f;
  co_await Seconds(0.25f);
  for (int i = 0; i < _elementsCount; ++i) {
    _arrayCards[i]->transform->SetLocalScale(1);
    Tween::MoveLocalX(_arrayCards[i], ElementPosition(i), kSeconds);
  }
  // Switched on before the move, so that the first card grows as the cursor comes in from -1 to 0.
  _highlightReady = true;
  MoveTo(0, kSeconds);
  // Called as the cards begin to spread, not when they have arrived.
  onRevealed();
}

void ScrollList::Hide(bool anim, Callback<> onHidden, float time) {
  StopMoving();
  _edgeHide = false;
  // Without the animation the list is gone at once, and onHidden isn't called.
  if (!anim) return SetActive(false);
  // If the first card was hidden at the edge, it is set just outside the visible ones, so that it
  // flies in with them: with the cursor at 6, it starts from place 6 - 3 - 1 = 2.
  if (const Ref<ItemCard>& first = _arrayCards.at(0); !first->object->IsActive()) {
    first->SetActive(true);
    first->transform->SetLocalPosition(Vec2{ElementPosition(CursorPositionDiscrete() - kCardsBeside - 1), 0});
  }
  for (auto& card : _arrayCards) {
    if (card->object->IsActive()) {
      Tween::Scale(card, kStackedScale, time);
      Tween::Move(card, _pStart, time);
    } else {
      card->SetPosition(_pStart);
    }
  }
  StartRoutine(FinishHiding(onHidden, time));
}

Routine ScrollList::FinishHiding(Callback<> onHidden, float time) {
  // The small extra lets the flights finish before the list is switched off.
  co_await Seconds(time + 0.05f);
  SetActive(false);
  onHidden();
}

// ---- the panel

constexpr float kPanelAway = -2.42f, kPanelSeconds = 0.2f;

void ButtonGift::Activate(bool anim) {
  SetActive(true);
  // A slide out that is still under way has to be stopped, or its end would switch the panel off
  // again.
  Tween::KillTarget(TR_Content);
  if (!anim) return TR_Content->SetLocalPosition(Vec3{});
  Tween::MoveLocalX(TR_Content, 0, kPanelSeconds);
}

void ButtonGift::Hide(bool anim) {
  Tween::KillTarget(TR_Content);
  if (anim) {
    Tween::MoveLocalX(TR_Content, kPanelAway, kPanelSeconds).OnComplete(this, [this] { SetActive(false); });
    return;
  }
  SetActive(false);
  // Leaves the content where the animated way ends, so the next Activate can slide it in from
  // there.
  TR_Content->SetLocalPosition(Vec3{kPanelAway, 0, 0});
}

}  // namespace lumo::Educational::Letters
