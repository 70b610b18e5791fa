#include "educational/counting/card_preview.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(TestOutAnimation)

void TestOutAnimation::OnFirstFrame() {
  _cardCountable->Init();
  StartRoutine(RotateCard());
}

void TestOutAnimation::OnUpdate() {
  if (!std::exchange(isPressd, false)) return;
  StopRoutines();
  StartRoutine(RotateCard());
}

Routine TestOutAnimation::RotateCard() {
  const FillMissingCardTD td{.CardMoveEase = Ease::InSine};
  _cardCountable->SetStartingTransform(_startPoint);
  co_await Seconds(1);
  _cardCountable->Deal(td);
  co_await Seconds(td.CardMoveTime);
  _cardCountable->TryRotateInnerContent(td.CardsRotateTime, td.CardsRotateEase);
}

}  // namespace lumo::Educational::Counting
