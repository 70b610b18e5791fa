#include "educational/letters/tracing/tracing_game.h"

#include "educational/framework/items/shape_object.h"
#include "educational/framework/symbol_start_data.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(Game_TracingNumbers)

static std::string CatalogueOf(GameType gameType) {
  if (gameType == GameType::ABC) return "ComboShapesManager";
  return gameType == GameType::SHAPES ? "GShapeManager" : "NShapesManager";
}

void Game_TracingNumbers::Activate(const StartData& startData) {
  _requiredSymbolsList = Symbols::Of(startData, _gameType).required;
  ShapesManager::shapesManagerReference = CatalogueOf(_gameType);
  _catalogue = ShapesManager::GetCurrentShapesManager();
  for (auto& symbol : _requiredSymbolsList)
    if (_catalogue->IndexOf(symbol) < 0) throw DataError("there are no strokes for \"" + symbol + "\"");

  constexpr size_t kSmallestGroup = 4;
  const auto group = static_cast<size_t>(_catalogue->IndexOf(_requiredSymbolsList.front())) / kSmallestGroup;
  _spectator->sprite = _spectators.at(group % _spectators.size());

  buttons->Serve(*this, tracer);
  tracer->resetsInsideFigures = _gameType == GameType::SHAPES;
  ListenToTheGuide();
  tracer->onLeftTheShape.Add(this, [this] {
    onWrongAction();
    Sounds::PlayUnlessPlaying("fx_wrong7");
  });
  tracer->onComplete.Add(this, [this] { StartRoutine(PraiseAndGoOn()); });
  if (_gameType != GameType::SHAPES) Sounds::Play("fx_successhigh1");
  if (!_useProgressBar) onProgressUpdate(0, SymbolCount());
  StartRoutine(Init());
}

Routine Game_TracingNumbers::Init() {
  co_await Seconds(0.15f);
  Sounds::Play(gameIntroductionAudio());
  if (_useProgressBar) _tracingProgressBar->Initialize(_requiredSymbolsList);
  co_await PlayIntroAnimation();
}

Routine Game_TracingNumbers::PlayIntroAnimation() {
  if (currentShape) {
    co_await Seconds(0.5f);
    co_await RetireShape(0);
    Sounds::Play("fx_page17");
    co_await Seconds(0.5f);
    Destroy(Ref<SceneObject>(currentShape->object));
  }
  ShapesManager::selectedShapeID = _catalogue->IndexOf(Symbol());
  currentShape = Shape::Create(*_catalogue, ShapesManager::selectedShapeID, shapeParent);
  currentShape->FitToScreen();
  currentShape->LetNumbersFlyIn();
  if (_gameType == GameType::SHAPES) currentShape->Get<ShapeTracingPattern>()->SetRandomPattern();
  Tween::Scale(currentShape, 1, 0.5f).SetFrom(0.0f);
  shapePicture->sprite = _catalogue->GetCurrentShape().Picture();
  Tween::Scale(shapePicture->transform->Parent(), 1, 0.5f).SetEase(Ease::OutBack);
  if (_useProgressBar) {
    if (_currentSymbolIndex == 0) {
      _tracingProgressBar->Spawn();
      co_await Seconds(1.2f);
    }
    _tracingProgressBar->ActivateCurrent(Symbol());
  }
  Sounds::Play("fx_page15");
  co_await Seconds(1);
  tracer->StartTrace({currentShape});
}

Routine Game_TracingNumbers::PraiseAndGoOn() {
  onCorrectAction();
  Tracer::UnlockNextShape();
  Spell();
  Sounds::Play(_catalogue->GetCurrentShape().WordClip());
  Tween::Jump(shapePicture, shapePicture->Position(), {.power = 1.2f, .jumps = 3, .duration = 1.6f});
  Tween::Jump(_spectator, _spectator->Position(), {.power = 0.9f, .jumps = 4, .duration = 1.8f});
  co_await Seconds(1);
  ConfettiParticle->Play();
  Sounds::Play("fx_cartoonsuccess2");
  co_await Seconds(0.8f);
  Sounds::Play(Sounds::Praise());
  co_await Seconds(timerCountdown - 1.8f);
  Trigger_ButtonClick_NextShape(false);
}

void Game_TracingNumbers::Trigger_ButtonClick_NextShape(bool hasSound) {
  if (!tracer->isRunning) return;
  if (hasSound) Sounds::Play("fx_cartoonjump1");
  StopRoutines();
  tracer->Stop();
  if (_currentSymbolIndex + 1 == _requiredSymbolsList.size()) {
    StartRoutine(FinishSequence());
    return;
  }
  ++_currentSymbolIndex;
  if (!_useProgressBar) onProgressUpdate(static_cast<int>(_currentSymbolIndex) + 1, SymbolCount());
  StartRoutine(PlayIntroAnimation());
}

Routine Game_TracingNumbers::RetireShape(float scale) {
  Tween::Scale(currentShape, scale, 0.5f);
  Tween::Scale(shapePicture->transform->Parent(), 0, 0.4f);
  if (!_useProgressBar) co_return;
  Tween::Move(currentShape, _tracingProgressBar->GetCurrentNumber()->Position(), 0.6f);
  co_await Seconds(0.5f);
  _tracingProgressBar->SetCurrentNumberFilled(tracer->brushColor);
  currentShape->SetActive(false);
}

Routine Game_TracingNumbers::FinishSequence() {
  co_await Seconds(0.5f);
  Sounds::Play("fx_page17");
  co_await RetireShape(_useProgressBar ? 0.2f : 0);
  if (_useProgressBar) Tween::Scale(_tracingProgressBar, 0, 0.35f);
  co_await Seconds(_useProgressBar ? 0.4f : 0.5f);
  Sounds::Play(_gameType == GameType::ABC ? "fx_tx_tessa_well_done" : "fx_tx_lumo_well_done");
  CallLater(0.1f, {this, &Game_TracingNumbers::GatherThings});  // the host ends all that moves now
  onComplete();
}

// The things beside all that was traced fill the easel, in two rows.
void Game_TracingNumbers::GatherThings() {
  constexpr float kSize = 1.4f, kTime = 0.4f, kBetween = 0.12f;
  constexpr Vec2 kMiddle{3.3f, 0}, kStep{5.8f, 4.6f};
  Tween::Scale(buttons, 0, kTime);
  if (_build) return PutTogether();
  const int upper = (SymbolCount() + 1) / 2;
  for (int i = 0; i < SymbolCount(); ++i) {
    const int row = i < upper ? 0 : 1, column = i - row * upper, columns = row ? SymbolCount() - upper : upper;
    Ref<SpriteRenderer> thing = Copy(shapePicture, shapeParent);
    const int id = _catalogue->IndexOf(_requiredSymbolsList[static_cast<size_t>(i)]);
    thing->sprite = _catalogue->shapes.at(static_cast<size_t>(id)).Picture();
    thing->transform->SetLocalPosition(kMiddle + Vec2{column - (columns - 1) / 2.0f, 0.5f - row} * kStep);
    Tween::Scale(thing, kSize, kTime).SetFrom(0.0f).SetEase(Ease::OutBack).SetDelay(i * kBetween);
    Tween::JumpLocal(thing, thing->transform->LocalPosition(), {.power = 0.8f, .jumps = 2, .duration = 1})
        .SetDelay(kTime + SymbolCount() * kBetween);
  }
}

// Then it sets off, and comes back.
void Game_TracingNumbers::PutTogether() {
  constexpr float kBetween = 0.3f, kComing = 0.35f, kThere = 1.1f, kWay = 3;
  float built = 0;
  _build->SetActive(true);
  for (auto& part : _build->GetAllInChildren<SpriteRenderer>()) {
    Tween::Scale(part, part->transform->LocalScale(), kComing).SetFrom(0.0f).SetEase(Ease::OutBack).SetDelay(built);
    CallLater(built, {this, [] { Sounds::Play("fx_pop1"); }});
    built += kBetween;
  }
  CallLater(built, {this, [this] { Sounds::Play(_buildSound); }});
  Tween::MoveLocalX(_build, _build->LocalPosition().x + kWay, kThere).SetDelay(built).SetLoops(6, LoopType::Yoyo);
}

void Game_TracingNumbers::Spell() { Sounds::Play(_catalogue->GetCurrentShape().Clip()); }

void Game_TracingNumbers::ResetShape() {
  StopRoutines();
  tracer->ResetShape();
  Spell();
}

void Game_TracingNumbers::PlayQuestionAudio() {
  if (currentShape && !Sounds::IsPlaying(_catalogue->GetCurrentShape().Clip())) Sounds::Play(gameIntroductionAudio());
}

}  // namespace lumo::Educational::Letters::Tracing
