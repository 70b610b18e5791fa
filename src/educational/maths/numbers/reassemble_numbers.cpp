#include "educational/maths/numbers/reassemble_numbers.h"

#include "educational/framework/items/motions.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(Game_ReassembleTheNumbers)
REGISTER_TYPE(ItemNumberDrag)

static constexpr float kOutlineAlpha = 0.6f;

static Vec3 TargetOf(const DragItem& piece) { return piece.As<ItemNumberDrag>()->SR_TargetRenderer->Position(); }

void Game_ReassembleTheNumbers::MakeFigure() {
  _figure = CopyAt(FindTemplate("NumberFigure" + std::to_string(_current.number)), TR_NumberSpawnLocation->Position(),
                   transform);
  _pieces = _figure->GetAllInChildren<ItemNumberDrag>();
  auto& places =
      _pieces.size() > arrayPartsPanelLocations.size() ? arrayPartsPanelLocations_Long : arrayPartsPanelLocations;
  Utils::Shuffle(places);
  Utils::Shuffle(arrayAvailableColors);
  for (size_t i = 0; i < _pieces.size(); ++i) {
    _pieces[i]->TakePicture(arrayAvailableColors.at(i));
    _pieces[i]->SetInitialLocation(places.at(i));
    _pieces[i]->_scaleDownSize = _pieces[i]->RestingScale();
    Listen(_pieces[i]);
  }
}

Routine Game_ReassembleTheNumbers::IntroSequence() {
  ShowVisuals();
  co_await Seconds(0.75f);
  MakeFigure();
  Tween::Scale(_figure, 1, 0.5f).SetFrom(0.0f);
  Sounds::Play("fx_page15");
  co_await Seconds(1.5f);
  Sounds::Play("fx_swoosh1");
  for (auto& piece : _pieces) {
    piece->GetBackToDefaultPosition();
    piece->ScaleDown();
  }
  SetRoundOpen(true);
}

void Game_ReassembleTheNumbers::OnDrag(const DragItem&) {
  for (auto& each : _pieces) {
    auto isOver = [&](auto& piece) { return IsOver(piece, TargetOf(each)); };
    each->SetTargetHighlighted(!each->IsOnCorrectLocation && IsAnyHeld(_pieces, isOver));
  }
}

void Game_ReassembleTheNumbers::OnDragEnd(const DragItem& piece) {
  bool fits = IsOver(piece, TargetOf(piece));
  for (auto& each : _pieces) {
    if (!fits && each->IsTargetHighlighted && IsOver(piece, TargetOf(each)))
      Flash(each->SR_TargetRenderer, {1, 0, 0, kOutlineAlpha}, {1, 1, 1, kOutlineAlpha});
    each->SetTargetHighlighted(false);
  }
  if (!fits) {
    piece->GetBackToDefaultPosition();
    piece->ScaleDown();
    return Mistake();
  }
  Accept(piece, TargetOf(piece), 0.2f);
  if (std::ranges::all_of(_pieces, [](auto& each) { return each->IsOnCorrectLocation; }))
    StartRoutine(FinishSequence());
}

void Game_ReassembleTheNumbers::WakeUp() {
  constexpr float kHop = 0.5f, kTime = 0.25f, kUntilWhole = 0.3f;
  PopUp(_figure->transform->Find("NumberEyes"));
  Tween::MoveY(_figure, _figure->transform->Position().y + kHop, kTime)
      .SetEase(Ease::OutQuad)
      .SetLoops(4, LoopType::Yoyo)
      .SetDelay(kUntilWhole);
}

Routine Game_ReassembleTheNumbers::FinishSequence() {
  WakeUp();
  co_await SayTheNumber();
  Sounds::Play("fx_page15");
  onAlive(_figure->transform->Position());
  Tween::Scale(_figure, 0.0f, 0.5f);
  co_await Seconds(0.5f);
  _pieces.clear();
  Destroy(_figure);
  HideVisuals();
  co_await Seconds(0.5f);
  onComplete();
}

std::optional<Move> Game_ReassembleTheNumbers::NextMove() const { return MoveFirst(_pieces, TargetOf); }

void ItemNumberDrag::TakePicture(Color color) {
  constexpr float kSlimmest = 3.4f;  // that a finger finds while it waits
  _mainSpriteImage->sprite = SR_TargetRenderer->sprite;
  _mainSpriteImage->color = color;
  const Vec2 size = SR_TargetRenderer->sprite->Size();
  Get<BoxCollider>()->size = {std::max(size.x, kSlimmest), std::max(size.y, kSlimmest)};
}

float ItemNumberDrag::RestingScale() const {
  constexpr Vec2 kRoom{3.9f, 5.2f};
  const Vec2 size = SR_TargetRenderer->sprite->Size();
  return std::min({_scaleDownSize, kRoom.x / size.x, kRoom.y / size.y});
}

void ItemNumberDrag::SetTargetHighlighted(bool on) {
  if (std::exchange(IsTargetHighlighted, on) == on) return;
  if (on) Sounds::Play("fx_page17");
  SR_TargetRenderer->SetAlpha(on ? 1 : kOutlineAlpha);
}

}  // namespace lumo::Educational::Maths
