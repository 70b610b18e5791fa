#include "educational/maths/classic/drag_and_fill.h"

#include "educational/framework/items/motions.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(Game_DragAndFill)
REGISTER_TYPE(ItemRow)

void Game_DragAndFill::Activate(const StartData&) {
  ListenToTheGuide();
  StartRoutine(GameStartSequence());
}

Routine Game_DragAndFill::GameStartSequence() {
  Utils::Shuffle(arraySpawnLocations);
  Sounds::Play(gameIntroductionAudio());
  int number = 0;
  for (auto& row : arrayItemRows) row->SetData(++number);
  Tween::Scale(GO_Board, 1, _tweaker.GSBoardAnimationDuration);
  Sounds::Play(_tweaker.GSBoardAnimationSound);
  co_await Seconds(_tweaker.GSDelayAfterBoardAnimation);
  SetRoundOpen(true);
  for (auto& row : arrayItemRows) {
    Spawn(row);
    co_await Seconds(_tweaker.GSSpawnAnimationDelay);
  }
}

void Game_DragAndFill::Spawn(const Ref<ItemRow>& row) {
  const Ref<Transform>& place = arraySpawnLocations.at(static_cast<size_t>(row->RowID() - 1));
  DragItem item = _arrayItemFillObjects.emplace_back(CopyAt(itemFillObject, place->Position(), transform));
  item->_scaleDownSize = place->LocalScale().x;
  Dress(item, row->fill, row->RowID());
  Listen(item);
  item->SetDragEnabled(true);
  Tween::Scale(item, item->_scaleDownSize, 0.5f).SetEase(Ease::OutBack);
  Sounds::Play("fx_pop1");
}

bool Game_DragAndFill::IsOver(const DragItem& item, const Ref<ItemRow>& row) const {
  return !row->IsFullyFilled() &&
         std::ranges::any_of(row->arrayItemRenderers, [&](auto& spot) { return Reaches(item, spot->Position()); });
}

void Game_DragAndFill::OnDrag(const DragItem&) {
  for (auto& row : arrayItemRows)
    row->SetRowHighlighted(IsAnyHeld(_arrayItemFillObjects, [&](auto& item) { return IsOver(item, row); }));
}

void Game_DragAndFill::OnDragEnd(const DragItem& item) {
  Ref<ItemRow> touched;
  for (auto& row : arrayItemRows) {
    row->SetRowHighlighted(false);
    if (IsOver(item, row)) touched = row;
  }
  if (IsOver(item, RowFor(item))) return Place(item, RowFor(item));
  item->GetBackToDefaultPosition();
  if (!touched) return;
  touched->PlayWrongAnimation();
  Flash(item->_mainSpriteImage, _wrongColor, _normalColor);
  Mistake();
}

void Game_DragAndFill::Place(const DragItem& item, const Ref<ItemRow>& row) {
  ForceStopHelper();
  Settle(item);
  auto sparkle = [this, item] {
    Sounds::Play(Sounds::Success());
    Ref<ItemParticleSystem> burst = SC_ParticlePool->GetParticle();
    burst->SetPosition(item->Position());
    burst->Play();
  };
  row->FillSpot(item, {this, sparkle});
  Sounds::Play(Sounds::Number(row->FilledCount()));
  if (!row->IsFullyFilled()) return Spawn(row);
  onCorrectAction();
  if (std::ranges::all_of(arrayItemRows, [](auto& each) { return each->IsFullyFilled(); }))
    StartRoutine(FinishGameSequence());
}

Routine Game_DragAndFill::FinishGameSequence() {
  SetRoundOpen(false);
  co_await Seconds(_tweaker.FGStartDelay);
  Sounds::Play(Line("well_done"));
  for (float start = 0; auto& row : arrayItemRows) start = row->Play(start);
  co_await Seconds(_tweaker.FGDelayAfterWellDone);
  _theatre->AddAll();
  Tween::Scale(GO_Board, 0.0f, 0.5f);
  co_await Seconds(0.5f);
  onComplete();
}

std::optional<Move> Game_DragAndFill::NextMove() const {
  return MoveFirst(_arrayItemFillObjects, [this](auto& item) { return RowFor(item)->GetNextFillSpotPosition(); });
}

// ---- a row

void ItemRow::SetData(int number) {
  _totalCount = static_cast<size_t>(number);
  Text_RowID->text = std::to_string(number);
  for (size_t i = 0; i < _totalCount; ++i) {
    arrayItemRenderers.at(i)->sprite = target ? target : fill;
    arrayItemRenderers[i]->color = _normalColor;
  }
}

void ItemRow::SetRowHighlighted(bool on) {
  if (std::exchange(_isHighlighted, on) == on) return;
  if (on) Sounds::PlayUnlessPlaying("fx_page17");
  for (auto& spot : arrayItemRenderers) spot->SetAlpha(on ? 1 : _normalColor.a);
}

void ItemRow::FillSpot(const DragItem& item, Callback<> onArrival) {
  constexpr float kTime = 0.2f, kPlacedScale = 0.7f;
  item->transform->SetParent(transform);
  _things.push_back(item->transform);
  Tween::Move(item, GetNextFillSpotPosition(), kTime);
  Tween::Scale(item, kPlacedScale, kTime).OnComplete(std::move(onArrival));
  ++_nextFillIndex;
  if (!IsFullyFilled()) return;
  Text_RowID->color = _correctRowTextColor;
  _correctRowParticles->Play();
  Play(2 * kTime);
}

float ItemRow::Play(float delay) {
  constexpr float kBetween = 0.08f, kTime = 0.6f;
  const PunchOptions lively{.duration = kTime, .vibrato = 3};
  CallLater(delay, {this, [this] { Sounds::Play(_call); }});
  for (auto& thing : _things) {
    Tween::PunchPosition(thing, _hop, lively).SetDelay(delay);
    Tween::PunchRotation(thing, {0, 0, _sway}, lively).SetDelay(delay);
    delay += kBetween;
  }
  return delay;
}

void ItemRow::PlayWrongAnimation() {
  for (auto& spot : arrayItemRenderers) Flash(spot, _wrongColor, _normalColor);
}

}  // namespace lumo::Educational::Maths
