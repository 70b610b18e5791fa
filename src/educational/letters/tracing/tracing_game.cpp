#include "educational/letters/tracing/tracing_game.h"

#include "educational/framework/items/shape_object.h"
#include "educational/framework/symbol_start_data.h"
#include "framework/ui/audio/speech.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(Game_TracingNumbers)

static constexpr int kHops = 8;  // until the curtain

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
  tracer->onStrokeLost.Add(this, [] { Sounds::PlayUnlessPlaying("fx_tx_trace_to_the_end"); });
  if (_gameType == GameType::SHAPES) tracer->onStrokeDone.Add(this, &Game_TracingNumbers::CountSide);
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
  BringShape();
  currentShape->FitToScreen();
  Tween::Scale(currentShape, 1, 0.5f).SetFrom(0.0f);
  ShowThing();
  if (_gameType == GameType::MATH) shapePicture->sprite = _catalogue->shapes.front().Picture();
  Tween::Scale(shapePicture->transform->Parent(), 1, 0.5f).SetEase(Ease::OutBack);
  if (_useProgressBar) {
    if (_currentSymbolIndex == 0) {
      _tracingProgressBar->Spawn();
      co_await Seconds(1.2f);
    }
    _tracingProgressBar->ActivateCurrent(Symbol());
    for (auto& written : _writtenAbove) written->SetAlpha(1);  // what is achieved doesn't fade
  }
  Sounds::Play("fx_page15");
  co_await Seconds(1);
  StartTrace();
}

void Game_TracingNumbers::BringShape() {
  ShapesManager::selectedShapeID = _catalogue->IndexOf(Symbol());
  currentShape = tracer->BringShape(shapeParent);
  if (_gameType == GameType::SHAPES) currentShape->Get<ShapeTracingPattern>()->SetRandomPattern();
}

void Game_TracingNumbers::CreateShape() {
  if (!tracer->shape) return;  // the next is on its way
  StopRoutines();
  tracer->Stop();
  Destroy(Ref<SceneObject>(currentShape->object));
  BringShape();
  StartTrace();
}

void Game_TracingNumbers::StartTrace() {
  if (Ref<UserTraceInput> typed = TypedText()) return tracer->StartTrace(BringText(typed->text));
  tracer->StartTrace({currentShape});
  if (_gameType == GameType::MATH)
    _counting = StartRoutine(CountWhileWriting());
  else
    Spell();
}

// It takes the place of the symbol, and leaves with it.
std::vector<Ref<Shape>> Game_TracingNumbers::BringText(const std::string& typed) {
  currentShape->content->SetActive(false);
  shapePicture->SetActive(false);
  Ref<CompoundShape> sentence = Copy(sentencePrefab, currentShape->transform);
  sentence->text = typed;
  sentence->Generate();
  return sentence->shapes;
}

// As many berries as the number says come onto the tray, as far as it is written.
Routine Game_TracingNumbers::CountWhileWriting() {
  shapePicture->sprite = _catalogue->shapes.front().Picture();  // none yet
  _toCome->sprite = _catalogue->GetCurrentShape().Picture();
  const int number = ShapesManager::selectedShapeID;
  for (int berry = 1; berry <= number; ++berry) {
    const float due = static_cast<float>(berry - 1) / static_cast<float>(number);
    co_await Until([this, due] { return currentShape->TracedShare() > due; });
    co_await Speech::Silence();
    shapePicture->sprite = _catalogue->shapes.at(static_cast<size_t>(berry)).Picture();
    Tween::PunchScale(shapePicture, {0.12f, 0.12f}, {.duration = 0.3f, .vibrato = 2});
    co_await Sounds::Say(Sounds::Number(berry));
  }
}

// "One, two, three - triangle!"
void Game_TracingNumbers::CountSide() {
  const auto& sides = currentShape->tracingPaths;
  if (sides.size() > 2)
    Sounds::Play(Sounds::Number(static_cast<int>(std::ranges::count_if(sides, &TracingPath::completed))));
}

Routine Game_TracingNumbers::PraiseAndGoOn() {
  onCorrectAction();
  Tracer::UnlockNextShape();
  _counting.Stop();  // a quick hand leaves some
  ShowThing();
  std::vector<Color>& crayons = _crayons[_currentSymbolIndex];
  crayons.clear();
  for (auto& path : currentShape->tracingPaths) crayons.push_back(path->fill->color);
  Speech::CutQuestion();
  if (_gameType == GameType::ABC) Speech::DropNames();  // said anew: one that has waited long would yield to the word
  Spell();
  Sounds::Play(_catalogue->GetCurrentShape().WordClip());
  Tween::Jump(shapePicture, shapePicture->Position(), {.power = 1.2f, .jumps = 3, .duration = 1.6f});
  Tween::Jump(_spectator, _spectator->Position(), {.power = 0.9f, .jumps = 4, .duration = 1.8f});
  co_await Seconds(1);
  if (ConfettiParticle) {
    ConfettiParticle->Play();
    Sounds::Play("fx_cartoonsuccess2");
  }
  co_await Seconds(0.4f);
  _catalogue->GetCurrentShape().PlaySound();
  co_await Seconds(0.4f);
  if (ConfettiParticle) Sounds::Play(Sounds::Praise());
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
  Speech::DropNames();  // a quick hand's last shape would be named over the next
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
  _writtenAbove.push_back(_tracingProgressBar->GetCurrentNumber()->GetInChildren<Label>());
  currentShape->SetActive(false);
}

Routine Game_TracingNumbers::FinishSequence() {
  if (!_useProgressBar) onProgressUpdate(SymbolCount() + 1, SymbolCount());  // the last star
  co_await Seconds(0.5f);
  Sounds::Play("fx_page17");
  co_await RetireShape(_useProgressBar ? 0.2f : 0);
  if (_useProgressBar) Tween::Scale(_tracingProgressBar, 0, 0.35f);
  co_await Seconds(_useProgressBar ? 0.4f : 0.5f);
  Sounds::Play(_gameType == GameType::ABC ? "fx_tx_tessa_well_done" : "fx_tx_lumo_well_done");
  Tween::Scale(buttons, 0, 0.4f);
  onComplete();
  if (TypedText()) co_return;  // none of the symbols was traced
  co_await (_build ? PutTogether() : BringBackWhatWasTraced());
}

// In the child's colours, each with its thing and a note of its own. Then all hop.
Routine Game_TracingNumbers::BringBackWhatWasTraced() {
  constexpr float kTime = 0.4f, kBetween = 0.12f;
  _toCome->sprite = nullptr;
  for (size_t i = 0; i < _requiredSymbolsList.size(); ++i) {
    const Ref<Transform> traced = BringBack(i);
    Tween::Scale(traced, 1, kTime).SetFrom(0.0f).SetEase(Ease::OutBack);
    Tween::JumpLocal(traced, traced->LocalPosition(), {.power = 0.5f, .jumps = kHops, .duration = 0.55f * kHops})
        .SetDelay(kTime);
    Sounds::Play(Sounds::Note(i));
    co_await Seconds(kBetween);
  }
}

Ref<Transform> Game_TracingNumbers::BringBack(size_t symbol) {
  constexpr float kWritten = 0.3f, kThing = 1.1f;
  constexpr Vec2 kMiddle{3.4f, -0.4f}, kStep{7.1f, 5.6f}, kAside{1.45f, 0};
  const int index = static_cast<int>(symbol), upper = (SymbolCount() + 1) / 2;
  const int row = index < upper ? 0 : 1, column = index - row * upper, columns = row ? SymbolCount() - upper : upper;
  Ref<Transform> pair = SceneObject::Create("Traced", shapeParent)->transform;
  pair->SetLocalPosition(kMiddle + Vec2{column - (columns - 1) / 2.0f, 0.5f - row} * kStep);

  Copy(_card, pair)->SetActive(true);

  Ref<Shape> written = Shape::Create(*_catalogue, _catalogue->IndexOf(_requiredSymbolsList[symbol]), pair);
  written->ShowWritten();
  written->transform->SetLocalPosition(-kAside);
  written->transform->SetLocalScale(kWritten);
  const std::vector<Color>& crayons = _crayons[symbol];
  for (size_t i = 0; i < crayons.size(); ++i) written->tracingPaths[i]->fill->color = crayons[i];

  Ref<SpriteRenderer> thing = Copy(shapePicture, pair);
  thing->sprite = EntryOf(symbol).Picture();
  thing->transform->SetLocalPosition(kAside * 1.1f);
  thing->transform->SetLocalScale(kThing);
  return pair;
}

Routine Game_TracingNumbers::PutTogether() {
  constexpr float kPlaceComes = 0.6f, kBetween = 0.3f, kComing = 0.35f;
  co_await Seconds(kPlaceComes);
  _build->SetActive(true);
  const auto parts = _build->GetAllInChildren<SpriteRenderer>();
  for (size_t i = 0; i < parts.size(); ++i)
    Tween::Scale(parts[i], parts[i]->transform->LocalScale(), kComing)
        .SetFrom(0.0f)
        .SetEase(Ease::OutBack)
        .SetDelay(kBetween * static_cast<float>(i));
  for (size_t i = 0; i < parts.size(); ++i) {
    Sounds::Play("fx_pop1");
    co_await Seconds(kBetween);
  }
  Sounds::Play(_buildSound);
  Tween::MoveLocalX(_build, _build->LocalPosition().x + 3, 1.1f).SetLoops(kHops, LoopType::Yoyo);
}

void Game_TracingNumbers::Spell() { Sounds::Play(_catalogue->GetCurrentShape().Clip()); }

void Game_TracingNumbers::ResetShape() {
  StopRoutines();
  tracer->ResetShape();
  ShowThing();
  Spell();
  if (_gameType == GameType::MATH) _counting = StartRoutine(CountWhileWriting());
}

void Game_TracingNumbers::PlayQuestionAudio() {
  if (currentShape && !Sounds::IsPlaying(_catalogue->GetCurrentShape().Clip())) Sounds::Play(gameIntroductionAudio());
}

}  // namespace lumo::Educational::Letters::Tracing
