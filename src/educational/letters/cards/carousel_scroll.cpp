#include "educational/letters/cards/carousel_scroll.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(ItemGameCard)
REGISTER_TYPE(CarouselScroll)

void ItemGameCard::SetLevel(const DataCard& card) {
  dataCard = card;
  NumberText->text = card.IsNumber ? card.TextHtml : "";
  Text->text = card.IsNumber ? "" : card.TextHtml;
  Icon->SetActive(!card.IsNumber);
  if (!card.IsNumber) Icon->sprite = Assets::Find<Sprite>(card.Pictures.front().sprite);
  ShowAmount(card);
  CheckMark->SetActive(card.PuzzleCompleted());
}

// Few things are larger, so that the card looks full.
void ItemGameCard::ShowAmount(const DataCard& card) {
  constexpr int kColumns = 5, kFew = 3;
  constexpr float kStep = 0.9f, kLargeStep = 1.5f;
  const CardPicture& picture = card.Pictures.front();
  const float step = picture.count <= kFew ? kLargeStep : kStep;
  for (int i = 0; auto& thing : _amount) {
    thing->SetActive(card.IsNumber && i < picture.count);
    thing->sprite = Assets::Find<Sprite>(picture.sprite);
    thing->transform->SetLocalScale(step / kStep);
    RectOf(*thing)->SetAnchoredPosition(picture.PlaceOf(i++, kColumns) * step);
  }
}

void ItemGameCard::CompliteCategory() {
  Tween::PunchScale(this, {0.1f, 0.1f, 0.1f}, {.duration = 0.5f, .vibrato = 1, .elasticity = 0});
  CheckMark->SetActive(true);
  dataCard.SetPuzzleCompleted();
  ManagerSounds::PlayEffect("fx_correct2");
}

void ItemGameCard::resetScale() {
  Tween::KillTarget(transform);
  transform->SetLocalScale(_startScale);
}

void CardRing::TakeCards(const std::vector<DataCard>& cards) {
  ClearArrayCards();
  for (const DataCard& data : cards) {
    if (_poolItemCard.empty()) _poolItemCard.push_back(Copy(_cardTemplate, TR_SpawnParent));
    Ref<ItemGameCard> card = _arrayItemCards.emplace_back(_poolItemCard.back());
    _poolItemCard.pop_back();
    card->SetLevel(data);
    card->CallBack_OnClock = {this, [this](Ref<ItemGameCard> tapped) {
                                if (_interactable) CallBack_OnCardClick(tapped);
                              }};
  }
}

void CardRing::ClearArrayCards() {
  for (auto& card : std::exchange(_arrayItemCards, {})) {
    card->SetActive(false);
    _poolItemCard.push_back(card);
  }
}

void CardRing::Clear() {
  ClearArrayCards();
  SetActive(false);
}

void CarouselScroll::CreateCardsList(const std::vector<DataCard>& cards) {
  TakeCards(cards);
  auto firstToPlay = std::ranges::find_if(cards, [](auto& card) { return !card.PuzzleCompleted(); });
  _turned = firstToPlay == cards.end() ? 0 : static_cast<float>(cards.begin() - firstToPlay);
}

void CarouselScroll::Show() {
  moveDirection = 0;
  _overtime = 0;
  FadeIn(this);
  TurnTo(std::round(_turned));
}

void CarouselScroll::CompliteCategory(const Ref<ItemGameCard>& card) {
  card->CompliteCategory();
  Particle_Star->SetPosition(card->Position());
  Particle_Star->Play();
  constexpr float kAdmired = 1.5f;
  CallLater(kAdmired, {this, [this, turned = _turned] {
                         if (_turned == turned) Step(-1);
                       }});
}

void CarouselScroll::TurnTo(float steps) {
  constexpr float kStepsInSight = 3.5f;
  _turned = steps;
  const float count = _arrayItemCards.size();
  for (size_t i = 0; i < _arrayItemCards.size(); ++i) {
    const float place = Repeat(i + steps + count / 2, count) - count / 2;
    RectOf(*_arrayItemCards[i])->SetAnchoredPosition({place * _spaceing, 0});
    _arrayItemCards[i]->SetActive(std::abs(place) < kStepsInSight);
  }
}

void CarouselScroll::Step(int direction) {
  if (moveDirection != 0) return;
  moveDirection = direction;
  _stepStart = _turned;
  _time = 0;
}

void CarouselScroll::OnBeginDrag(PointerEvent&) {
  if (!IsFlicking()) moveDirection = 0;
  _movedAt = Time::Now() - Time::Delta();
  _lastMove = {};
}

void CarouselScroll::OnDrag(PointerEvent& event) {
  // On a fast monitor some pictures pass without news of the finger.
  const auto seconds = static_cast<float>(Time::Now() - std::exchange(_movedAt, Time::Now()));
  const Vec2 move{std::abs(event.delta.x), seconds * 1000}, lately = move + std::exchange(_lastMove, move);
  _acceleration = lately.x / std::max(lately.y, 1.0f);
  if (IsFlicking()) return;
  Ref<Camera> camera = Camera::Main();
  const float moved = (camera->ScreenToWorld(event.delta) - camera->ScreenToWorld({})).x;
  TurnTo(_turned + moved / _spaceing);
}

// It never springs back: the step that the finger began is finished.
void CarouselScroll::OnEndDrag(PointerEvent& event) {
  if (IsFlicking()) return;
  moveDirection = 0;
  Step(event.position.x < event.pressPosition.x ? -1 : 1);
  _overtime = std::trunc(_acceleration);
}

void CarouselScroll::OnLateUpdate() {
  if (moveDirection == 0) return;
  const bool flicks = IsFlicking();
  _time += Time::Delta() * (flicks ? _overtime : 1);
  const float share = Clamp01(_time / scrollTime);
  const float end = moveDirection > 0 ? std::floor(_stepStart) + 1 : std::ceil(_stepStart) - 1;
  TurnTo(share < 1 ? Lerp(_stepStart, end, flicks ? share : share * (2 - share)) : end);
  if (flicks) _overtime -= Time::Delta() * dumpForce;
  if (share < 1) return;
  const int direction = std::exchange(moveDirection, 0);
  if (flicks) Step(direction);
}

}  // namespace lumo::Educational::Letters
