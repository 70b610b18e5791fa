#include "modules/occupations/play_scene.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/audio/speech.h"
#include "modules/occupations/audio_player.h"
#include "modules/occupations/occupations_controller.h"
#include "toolkit/effects/dancing.h"

namespace lumo::Occupations {

REGISTER_TYPE(PlayGameManager)
REGISTER_TYPE(SwipeBackButton)

void PlayGameManager::Listen(bool listens) {
  EventController::OnPlaySceneObjectPlacedCorrectly.Listen(listens, this, &PlayGameManager::ObjectPlacedCorrectly);
  EventController::OnPlaySceneObjectPlacedWrong.Listen(listens, this, &PlayGameManager::ObjectPlacedWrong);
}

void PlayGameManager::OnWake() {
  ManagerSounds::StopAllSounds();
  _exitButton->AddListener({this, &PlayGameManager::OnExitButtonSwipe});
  _character = Trades::Selected();
  if (!_character) return Log::Error("couldnt find data");
  AudioPlayer::StartBackgroundMusic(_character->playPlace);
  _place->Show(_character->playPlace);
  _childHelper->CallBackHelpNeeded.Add(this, &PlayGameManager::OnHelpNeeded);
  PrepareSideBar();
  PrepareBalloons();
  PrepareWork();
  StartRoutine(MoveCharacterIn());
  StartRoutine(PopulateSceneWithObjects());
}

void PlayGameManager::PrepareSideBar() {
  Ref<PlaySceneObjectsPanel> bar = _placeSceneObjectPanel;
  bar->DragAction = {this, &PlayGameManager::OnDragReceived};
  bar->DragEndAction = bar->PanelMoveInAction = {this, [this] { _childHelper->Playing(); }};
  bar->ArrivedAction = {this, &PlayGameManager::UseTool};
  bar->CorrectlyPlacedAction = {this, &PlayGameManager::OnCorrectlyPlaced};
  bar->CreateObjects(*_character);
}

void PlayGameManager::PrepareBalloons() {
  auto& balloons = _balloonSystem->arrayBalloonLibs;
  Utils::Shuffle(balloons);
  for (size_t i = 0; i < std::min(balloons.size(), _character->objectInfos.size()); ++i)
    balloons[i]->SetBalloonIconWithSizer(_character->objectInfos[i].sprite);
}

void PlayGameManager::PrepareWork() {
  _work = Copy(FindTemplate(_character->work), transform)->Get<TradeWork>();
  _work->worker = _animator->puppet;
  for (auto& face : _faces) face->sprite = _character->CharacterThumbnailSprite;
}

Routine PlayGameManager::MoveCharacterIn() {
  _animator->Get<InputHandler>()->onClick = {_animator, &CharacterSpineAnimator::PlayRandomAnimation};
  _animator->SetPosition(initPos);
  _animator->Dress(*_character);
  AudioPlayer::speaker = _animator->puppet;
  Tween::Move(_animator, destPos, 1);
  co_await NextFrame();
  _animator->puppet->Loop("walk");
  co_await Seconds(1);
  co_await Seconds(_animator->TryPlayAnimation(CharacterAnimState::Greeting));
  EventController::OnCharacterEnteredScene.TriggerEvent();
}

Routine PlayGameManager::PopulateSceneWithObjects() {
  constexpr float objectScalePeriod = 0.4f, delayAfterObjectScale = 0.6f;
  for (auto& info : _character->objectInfos) {
    size_t id = _placeHolderObjectList.size();
    Ref<PlayPlaceholderObject> silhouette = Copy(_placeholderTemplate, _work->places.at(id));
    silhouette->Initialize(info, static_cast<int>(id));
    silhouette->PopIn(objectScalePeriod);
    _placeHolderObjectList.push_back(silhouette);
    ManagerSounds::PlayEffect(Utils::GetRandomElement(objectsCreationSfx));
    co_await Seconds(delayAfterObjectScale);
  }
  EventController::OnObjectsCreationCompleted.TriggerEvent();
  _placeSceneObjectPanel->OnPlaceHoldersCreated();
}

// Of the silhouettes below the tool its own grows, else the nearest.
void PlayGameManager::OnDragReceived() {
  _childHelper->StopHelperHandCountDown();
  _childHelper->Stop();
  Ref<PlaySceneUiObject> tool = _placeSceneObjectPanel->GetCurrentObject();
  std::vector<Ref<PlayPlaceholderObject>> below = tool->SilhouettesBelow();
  auto chosen = std::ranges::min_element(below, {}, [&](auto& silhouette) {
    return silhouette->id == tool->id ? -1 : Vec2(silhouette->Position() - tool->Position()).Length();
  });
  for (auto& silhouette : _placeHolderObjectList) {
    if (chosen != below.end() && silhouette == *chosen)
      silhouette->TouchIn();
    else
      silhouette->TouchOut();
  }
}

// Thanks come at once, though the last tool or a mistake may still be told of.
void PlayGameManager::ObjectPlacedCorrectly() {
  if (!_told.empty()) ManagerSounds::StopSound(_told);
  Speech::ForgetMistakes();
  _animator->TryPlayAnimation(CharacterAnimState::Positive);
}

void PlayGameManager::ObjectPlacedWrong() { _animator->TryPlayAnimation(CharacterAnimState::Negative); }

// Of the last one nothing is told: the praise for the work would have to wait.
void PlayGameManager::UseTool(size_t tool) {
  _work->Use(tool);
  if (_itemsPlaced + 1 < _character->objectInfos.size())
    AudioPlayer::Teach(_told = _character->objectInfos.at(tool).descriptionClipName);
}

void PlayGameManager::OnHelpNeeded() {
  Ref<PlaySceneUiObject> tool = _placeSceneObjectPanel->GetCurrentObject();
  if (tool && tool->CanDrag()) _childHelper->Activate(tool->Position(), SilhouetteOf(*tool)->Position());
}

void PlayGameManager::OnCorrectlyPlaced() {
  if (++_itemsPlaced == _character->objectInfos.size()) StartRoutine(Win());
}

Routine PlayGameManager::Win() {
  _childHelper->Kill();
  EventController::OnPlaySceneWinHideUi.TriggerEvent(1);
  co_await Seconds(1);
  _work->Finish();
  ManagerSounds::PlayEffect("fx_cartoonsuccess2");
  co_await Seconds(0.15f);
  _confettiParticle->Play();
  EventController::OnReactionSfxRequest.TriggerEvent(CharacterReactionType::Wow);
  co_await Seconds(1);
  _balloonSystem->Activate();
  ManagerSounds::PlayEffect("fx_children_cheer");
  co_await Seconds(8);
  _balloonSystem->Hide(0);
  _buttons->SetActive(false);
  StartRoutine(KeepCheering());
  _gameFinishScreen->Show();
}

void PlayGameManager::StopPlaying() {
  StopRoutines();
  _placeSceneObjectPanel->StopRoutines();
  _balloonSystem->Hide(0);
}

void PlayGameManager::OnExitButtonSwipe() {
  if (OccupationsSceneLoader::IsChanging()) return;
  StopPlaying();
  OccupationsSceneLoader::GoToLobby();
}

void PlayGameManager::BackClicked() {
  if (OccupationsSceneLoader::IsChanging()) return;
  AudioPlayer::StopAudioPLayer();
  OnSwipeFinished();
}

void PlayGameManager::OnSwipeFinished() {
  if (OccupationsSceneLoader::IsChanging() || _gameFinishScreen->object->IsActive()) return;
  StopPlaying();
  EventController::OnReactionSfxRequest.TriggerEvent(CharacterReactionType::Farewell);
  OccupationsSceneLoader::UnloadScene({kPlayScene}, kCharacterScene);
}

void SwipeBackButton::OnWake() {
  Get<InputHandler>()->onDrag = {this, &SwipeBackButton::OnDrag};
  Get<InputHandler>()->onDragEnd = {this, &SwipeBackButton::EndDrag};
}

void SwipeBackButton::OnDrag(Vec2 currentPos) {
  Vec3 start = _initTransform->Position();
  float end = _destTransform->Position().x;
  Vec3 place = start + _slopeUnit * Dot(Vec2(_slopeUnit), currentPos - Vec2(start));
  if (place.x <= end && !std::exchange(_isFinished, true)) onSwipeFinished();
  place.x = std::clamp(place.x, end, start.x);
  SetPosition(place);
}

void SwipeBackButton::EndDrag() {
  _isFinished = false;
  Tween::Move(this, _initTransform->Position(), 0.2f);
}

}  // namespace lumo::Occupations
