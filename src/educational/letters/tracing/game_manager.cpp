#include "educational/letters/tracing/game_manager.h"

#include "educational/framework/sounds.h"
#include "educational/letters/tracing/audio_sources.h"
#include "educational/letters/tracing/ui_events.h"
#include "engine/puppet/puppet.h"
#include "framework/ui/utils.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(GameManager)

static constexpr float kSlideSeconds = 0.6f, kOffScreen = 26;

void GameManager::OnFirstFrame() {
  buttons->Serve(*this, tracer);
  tracer->onLeftTheShape.Add(this, [] { Sounds::Play("fx_wrong7"); });
  tracer->onStepDone.Add(this, [] { AudioSources::PlayCorrectSFX(); });
  tracer->onComplete.Add(this, [this] { StartRoutine(OnShapeComplete()); });
  tracer->onStrokeLost.Add(this, [] { Sounds::PlayUnlessPlaying("fx_tx_trace_to_the_end"); });
  if (Ref<UserTraceInput> typed = FindFirst<UserTraceInput>()) {
    sentence->text = typed->text;
    sentence->Generate();
    descriptionText->text = Texts::Get("TEXT_TRACING_WRITE_TEXT");
    TraceSentence();
    buttons->browses = false;
    buttons->speakButton->SetActive(false);
    Sounds::Play(_instruction);
    return;
  }
  _catalogue = ShapesManager::Named(ShapesManager::shapesManagerReference);
  if (!_catalogue) return Log::Error("You have to start the game from the <b>Main</b> scene");
  _instruction = _catalogue->instruction;
  CreateCarousel(false);
}

void GameManager::OnUpdate() {
  if (currentShape && !_isScrolling) ColourPicture();
}

// The thing beside the letter wakes up with its strokes.
void GameManager::ColourPicture() {
  constexpr float kAsleep = 0.2f, kPerSecond = 3;
  const auto& strokes = currentShape->tracingPaths;
  const auto done = static_cast<float>(std::ranges::count_if(strokes, &TracingPath::completed));
  const float goal = Lerp(kAsleep, 1.0f, done / static_cast<float>(strokes.size()));
  shapePicture->SetAlpha(Lerp(shapePicture->color.a, goal, std::min(1.0f, kPerSecond * Time::Delta())));
}

void GameManager::Browse(int step, bool hasSound) {
  if (_isScrolling || !_catalogue) return;
  if (hasSound) Sounds::Play("fx_cartoonjump1");
  StopRoutines();
  ShapesManager::selectedShapeID = (ShapesManager::selectedShapeID + step + _catalogue->Count()) % _catalogue->Count();
  CreateCarousel(step < 0);
}

void GameManager::CreateCarousel(bool moveRight) {
  const float offScreen = moveRight ? kOffScreen : -kOffScreen;
  _isScrolling = true;
  ClearEasel();
  if (currentShape) {
    Ref<SceneObject> leaving = currentShape->object;
    Tween::MoveLocalX(leaving, offScreen, kSlideSeconds).OnComplete(this, [leaving] { Destroy(leaving); });
  }
  BringShape();
  currentShape->FitToScreen();
  currentShape->transform->SetLocalPosition(Vec2{-offScreen, 0});
  Tween::MoveLocalX(currentShape, 0, kSlideSeconds).OnComplete(this, &GameManager::StartTrace);
}

void GameManager::ClearEasel() {
  tracer->Stop();
  buttons->booster->ResetValue();
  _stars->PutAway();
}

void GameManager::BringShape() {
  currentShape = tracer->BringShape(shapeParent);
  currentShape->SetUpLineWidth(_catalogue->GameShapeLineWidth);
}

void GameManager::CreateShape() {
  StopRoutines();
  ClearEasel();
  if (_catalogue) {
    if (currentShape) Destroy(Ref<SceneObject>(currentShape->object));
    BringShape();
    StartTrace();
  } else {
    sentence->Generate();
    TraceSentence();
  }
}

void GameManager::StartTrace() {
  _isScrolling = false;
  shapeOrder->text = std::to_string(ShapesManager::selectedShapeID + 1) + "/" + std::to_string(_catalogue->Count());
  descriptionText->text = Texts::Get(_catalogue->shapeLabel);
  shapePicture->sprite = _catalogue->GetCurrentShape().Picture();
  shapePicture->SetAlpha(0);
  tracer->StartTrace({currentShape});
  _catalogue->lastSelectedGroup = ShapesManager::selectedShapeID;
  Spell();
  if (!std::exchange(_hasInstructed, true)) StartRoutine(Instruct());
}

// What the child typed has no next shape: it comes again, to be traced once more.
void GameManager::BringSentenceAnew() {
  tracer->Stop();
  Tween::MoveLocalX(sentence, -kOffScreen, kSlideSeconds).OnComplete(this, [this] {
    sentence->Generate();
    Tween::MoveLocalX(sentence, 0, kSlideSeconds).SetFrom(kOffScreen).OnComplete(this, &GameManager::TraceSentence);
  });
}

void GameManager::TraceSentence() {
  buttons->booster->ResetValue();
  tracer->StartTrace(sentence->shapes);
}

Routine GameManager::Instruct() {
  co_await Seconds(1.2f);  // after the shape's name
  if (tracer->HasStrokesLeft()) Sounds::Play(_instruction);
}

void GameManager::SaveShapesData() {
  const int ID = ShapesManager::selectedShapeID, stars = ShapesManager::StarsFor(tracer->TracedSeconds());
  Tracer::UnlockNextShape();
  DataManager::SaveShapeStars(ID, stars, *_catalogue);
  constexpr float kBetween = 0.35f;  // in silence: who writes a number hears that one
  for (int star = 0; star < stars; ++star) _stars->Add(nullptr, {}, kBetween * static_cast<float>(star));
  for (int stroke = 0; auto& path : currentShape->tracingPaths)
    DataManager::SavePathColor(ID, stroke++, path->fill->color, *_catalogue);
}

Routine GameManager::OnShapeComplete() {
  Sounds::Stop(_instruction);
  if (_catalogue) SaveShapesData();
  if (ConfettiParticle) ConfettiParticle->Play();
  Sounds::Play("fx_cartoonsuccess2");
  Cheer();
  co_await Seconds(0.5f);
  Sounds::Play(Random::Element(_arrayCorrectShapeSounds));
  co_await Seconds(1.5f);
  if (_catalogue) _catalogue->GetCurrentShape().PlaySound();
  co_await Seconds(4);
  _catalogue ? Browse(1, false) : BringSentenceAnew();
}

// The thing hops, and the fox beside the easel is glad.
void GameManager::Cheer() {
  if (Ref<Puppet> fox = FindFirst<Puppet>()) fox->SetTrigger("SetHappy");
  if (!_catalogue) return;
  constexpr float kHops = 1.6f;
  Tween::Jump(shapePicture, shapePicture->Position(), {.power = 1.2f, .jumps = 3, .duration = kHops});
  _stickers->Add(shapePicture->sprite, shapePicture->Position(), kHops);
}

void GameManager::Spell() {
  if (_catalogue) AudioSources::PlaySFXClip(_catalogue->GetCurrentShape().Clip());
}

void GameManager::ResetShape() {
  StopRoutines();
  tracer->ResetShape();
  _stars->PutAway();
  Spell();
}

void GameManager::OnDestroy() { Sounds::Stop(_instruction); }

}  // namespace lumo::Educational::Letters::Tracing
