#include "educational/letters/tracing/game_manager.h"

#include "educational/framework/sounds.h"
#include "framework/ui/popups/loader.h"
#include "framework/ui/utils.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(UserTraceInput)
REGISTER_TYPE(GameManager)
REGISTER_TYPE(Booster)
REGISTER_TYPE(UIEvents)

static constexpr const char* kLockedSound = "fx_wrong7";

void GameManager::OnFirstFrame() {
  tracer->onLeftTheShape.Add(this, [] { Sounds::Play("fx_wrong7"); });
  tracer->onStepDone.Add(this, [] { Sounds::Play("fx_successhigh1"); });
  tracer->onComplete.Add(this, [this] { StartRoutine(OnShapeComplete()); });
  if (Ref<UserTraceInput> typed = FindFirst<UserTraceInput>()) {
    sentence->text = typed->text;
    sentence->Generate();
    descriptionText->text = Texts::Get("TEXT_TRACING_WRITE_TEXT");
    tracer->StartTrace(sentence->shapes);
    timer->isRunning = tracer->isRunning;
    return;
  }
  _catalogue = ShapesManager::Named(ShapesManager::shapesManagerReference);
  if (!_catalogue) return Log::Error("You have to start the game from the <b>Main</b> scene");
  CreateCarousel(false);
}

void GameManager::Browse(int step, bool hasSound) {
  if (_isScrolling || !_catalogue) return;
  if (hasSound) Sounds::Play("fx_cartoonjump1");
  StopRoutines();
  ShapesManager::selectedShapeID = (ShapesManager::selectedShapeID + step + _catalogue->Count()) % _catalogue->Count();
  CreateCarousel(step < 0);
}

void GameManager::CreateCarousel(bool moveRight) {
  constexpr float kSeconds = 0.6f;
  const float offScreen = moveRight ? 26 : -26;
  _isScrolling = true;
  browseButtons->SetActive(false);
  tracer->Stop();
  timer->timeCounter = 0;
  if (currentShape) {
    Ref<SceneObject> leaving = currentShape->object;
    Tween::MoveLocalX(leaving, offScreen, kSeconds).OnComplete(this, [leaving] { Destroy(leaving); });
  }
  currentShape = Shape::Create(*_catalogue, ShapesManager::selectedShapeID, shapeParent);
  currentShape->FitToScreen();
  currentShape->transform->SetLocalPosition(Vec2{-offScreen, 0});
  Tween::MoveLocalX(currentShape, 0, kSeconds).OnComplete(this, &GameManager::StartTrace);
}

void GameManager::StartTrace() {
  _isScrolling = false;
  shapeOrder->text = std::to_string(ShapesManager::selectedShapeID + 1) + "/" + std::to_string(_catalogue->Count());
  descriptionText->text = Texts::Get(_catalogue->shapeLabel);
  shapePicture->sprite = _catalogue->GetCurrentShape().Picture();
  tracer->StartTrace({currentShape});
  timer->isRunning = true;
  Spell();
}

Routine GameManager::OnShapeComplete() {
  timer->isRunning = false;
  if (_catalogue) Tracer::UnlockNextShape();
  browseButtons->SetActive(static_cast<bool>(_catalogue));
  ConfettiParticle->Play();
  Sounds::Play("fx_cartoonsuccess2");
  co_await Seconds(0.5f);
  Sounds::Play(Utils::GetRandomElement(_arrayCorrectShapeSounds));
  co_await Seconds(5.5f);
  Browse(1, false);
}

void GameManager::Spell() {
  if (_catalogue) Sounds::Play(_catalogue->GetCurrentShape().Clip());
}

void GameManager::ResetShape() {
  if (!tracer->isRunning) return;
  StopRoutines();
  tracer->ResetShape();
  timer->timeCounter = 0;
  timer->isRunning = true;
  Spell();
}

void GameManager::SetPaused(bool paused) { tracer->isRunning = timer->isRunning = !paused; }

void Booster::HelpUserBoosterClick() {
  if (!game->tracer->isRunning || !game->tracer->HasStrokesLeft()) return;
  if (value > 0) {
    SetValue(value - 1);
    return game->tracer->HelpUser();
  }
  Sounds::Play(kLockedSound);
  game->SetPaused(true);
  renewHelpBoosterDialog->SetActive(true);
}

void Booster::RenewHelpBooster() {
  renewHelpBoosterDialog->SetActive(false);
  game->SetPaused(false);
  SetValue(3);
}

void Booster::SetValue(int helps) {
  value = helps;
  number->text = std::to_string(value);
}

void UIEvents::Trigger_ButtonClick_LoadGame(const std::string& shapesManagerReference) {
  if (isGameLoaded) return;
  if (!ShapesManager::Named(shapesManagerReference)) return Log::Warning("shapesManagerReference is null");
  ShapesManager::shapesManagerReference = shapesManagerReference;
  ShapesManager::selectedShapeID = 0;
  LoadGameScene();
}

void UIEvents::LoadTypedText() {
  if (isGameLoaded) return;
  if (inputField->text.empty()) return static_cast<void>(Sounds::Play(kLockedSound));
  object->Add<UserTraceInput>()->text = inputField->text;
  LoadGameScene();
}

void UIEvents::LoadGameScene() {
  isGameLoaded = true;
  Sounds::Play("fx_successhigh1");
  Loader::Show("TEXT_LOADING");
  Scenes::Load("Game").OnDone(Callback<bool>(this, [this](bool loaded) {
    Loader::Hide();
    if (!loaded) return ShowMenu();
    menu->SetActive(false);
    backButton->SetActive(true);
  }));
}

void UIEvents::LoadMainScene() {
  if (!isGameLoaded) return;
  Sounds::Play("fx_page17");
  Scenes::Unload("Game");
  ShowMenu();
}

void UIEvents::ShowMenu() {
  isGameLoaded = false;
  if (Ref<Component> typed = Get<UserTraceInput>()) Destroy(typed);
  menu->SetActive(true);
  backButton->SetActive(false);
}

void UIEvents::OnDestroy() {
  if (!isGameLoaded) return;
  Loader::Hide();
  Scenes::Unload("Game");
}

void UIEvents::ToggleTracingMode() {
  using enum ShapesManager::TracingMode;
  DataManager::SaveTracingModeValue(DataManager::GetTracingModeValue() == FILL ? LINE : FILL);
  ShowTracingMode();
}

void UIEvents::ShowTracingMode() {
  lineModeMark->SetActive(DataManager::GetTracingModeValue() == ShapesManager::TracingMode::LINE);
}

}  // namespace lumo::Educational::Letters::Tracing
