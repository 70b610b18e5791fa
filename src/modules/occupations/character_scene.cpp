/*
 * Runs the scene in which the chosen character walks in, greets and introduces itself.
 * OnFirstFrame connects the parts and starts the walk; a tap on the character skips the
 * introduction, and the event that the tools are complete brings the play button. The ways out to
 * the play scene and the lobby pass through SilenceTools first. SceneController switches the
 * content off and on, and its callback restarts the music and the button.
 */
#include "modules/occupations/character_scene.h"

#include "framework/ui/audio/manager_sounds.h"
#include "modules/occupations/audio_player.h"
#include "modules/occupations/occupations_controller.h"

namespace lumo::Occupations {

REGISTER_TYPE(CharacterScene)
REGISTER_TYPE(SceneController)
REGISTER_TYPE(PlayButtonMovement)

static void ShowStars(VfxName name, Vec2 at, float scale) {
  auto effects = EventController::OnRequestVfx.TriggerEvent(name);
  // The first listener's answer is used; without a listener or an effect there are no stars.
  if (effects.empty() || !effects.front()) return;
  effects.front()->initLocalPos = Vec3(at, 0);
  effects.front()->initLocalScale = Vec3{1, 1, 1} * scale;
  effects.front()->Initialize(0, false, kVfxSeconds, "IndicatorLayer");
}

void CharacterScene::OnEnable() {
  EventController::OnObjectsCreationCompleted.AddListener(this, &CharacterScene::OnObjectsCreationCompleted);
}

void CharacterScene::OnDisable() {
  EventController::OnObjectsCreationCompleted.RemoveListener(this, &CharacterScene::OnObjectsCreationCompleted);
}

void CharacterScene::OnFirstFrame() {
  _character = Trades::Selected();
  if (!_character) return;
  // Has to be stored before anything is said, as AudioPlayer chooses the greeting and the teaching
  // voice by it.
  PrefManager::SetValue(PrefManager::kGender, _character->gender);
  AudioPlayer::StartBackgroundMusic(_character->characterPlace);
  _place->Show(_character->characterPlace);
  _animator->SetPosition(initPos);
  _animator->Dress(*_character);
  AudioPlayer::speaker = _animator->puppet;

  _animator->Get<InputHandler>()->onClick = {this, &CharacterScene::OnClick};
  _animator->Get<InputHandler>()->onClickPosition = [this](Vec2 at) {
    ShowStars(VfxName::StarYellow, at, vfxScaleFactor);
  };
  _playButton->Get<InputHandler>()->onClick = {this, &CharacterScene::LetsPlayClicked};
  _characterSceneObjects->OnAllDescribed = {this, &CharacterScene::GoToPlayScene};
  _sceneController->SceneActivatedAction = {this, &CharacterScene::OnSceneActivated};
  StartRoutine(PlayCharacterMoveInAnimation());
}

Routine CharacterScene::PlayCharacterMoveInAnimation() {
  // The walk begins after 0.5 seconds and ends at 1.0 with the greeting, when the tools may be
  // tapped. The introduction follows at 2.5, unless a tap on the character has come first.
  co_await Seconds(0.5f);
  ManagerSounds::PlayEffect("fx_page16", 0, 0.15f);
  Tween::Move(_animator, destPos, 0.5f);
  _animator->puppet->Loop("walk");
  co_await Seconds(0.5f);
  Greet();
  _characterSceneObjects->canPlayObjectSound = true;
  co_await Seconds(1.5f);
  // Tools that could be tapped meanwhile are there only after a tap on the character, which has cleared this too.
  if (_canPlayIntro) AudioPlayer::PlayCharacterIntroSfx(_character);
}

void CharacterScene::Greet() {
  _animator->TryPlayAnimation(CharacterAnimState::Greeting);
  EventController::OnReactionSfxRequest.TriggerEvent(CharacterReactionType::Greeting);
}

void CharacterScene::OnClick() {
  _canPlayIntro = false;
  _characterSceneObjects->OnCharacterClick();
  AudioPlayer::StopCharacterIntroduction();
  // Stands in for the event at the end of the introduction, which was just stopped. Further taps
  // raise it again without harm, since the tools are created only once.
  EventController::OnCharacterEnteredScene.TriggerEvent();
  Greet();
}

void CharacterScene::OnObjectsCreationCompleted() {
  DelayedCallBack(*this, 2, [this] { _playButton->MakeVisible(0.6f); });
}

void CharacterScene::OnSceneActivated() {
  AudioPlayer::StartBackgroundMusic(_character->characterPlace);
  _playButton->Resume();
}

void CharacterScene::LetsPlayClicked() {
  SilenceTools();
  _playButton->Clicked();
  // The wait leaves time for the click sound, because StopAudioPLayer ends all sounds. A pulse of
  // 0.15 seconds each way takes 0.3, so the minimum of 0.5 applies; one of 0.4 would give 0.8.
  DelayedCallBack(*this, _playButton->GetResizeClickPeriod(), [this] {
    AudioPlayer::StopAudioPLayer();
    GoToPlayScene();
  });
}

void CharacterScene::GoToPlayScene() {
  SilenceTools();
  OccupationsSceneLoader::UnloadScene({kCharacterScene}, kPlayScene);
}

void CharacterScene::BackClicked() {
  if (OccupationsSceneLoader::IsChanging()) return;
  SilenceTools();
  OccupationsSceneLoader::GoToLobby();
}

// A description that is only silenced would count as heard, and the last one would lead on to the play scene.
void CharacterScene::SilenceTools() {
  // Ends the walk-in as well, so that no greeting or introduction starts on the way out.
  StopRoutines();
  _characterSceneObjects->Silence();
}

void SceneController::ActivateScene() {
  // The content comes first, because the callback leads to Resume, which does nothing for a button
  // that isn't active.
  _sceneGO->SetActive(true);
  _tutorialLogic->EnableTrackingTime();
  SceneActivatedAction();
}

void SceneController::DeActivateScene() {
  _tutorialLogic->DisableTutorial();
  _sceneGO->SetActive(false);
}

void PlayButtonMovement::Resume() {
  if (!IsActiveAndEnabled()) return;
  // Ends the old bobbing, or two endless loops would pull at the same position.
  StopRoutines();
  StartRoutine(ButtonMovement());
  Get<Collider>()->SetEnabled(true);
}

void PlayButtonMovement::MakeVisible(float time) {
  SetActive(true);
  ManagerSounds::PlayEffect("fx_pop1", 0, 0.35f);
  // The collider waits for the end of the fade, so a button that is still half transparent can't
  // be tapped.
  Tween::Fade(_buttonSpriteRenderer, 1, time).OnComplete(this, [this] { Get<Collider>()->SetEnabled(true); });
  StartRoutine(ButtonMovement());
}

void PlayButtonMovement::MakeInvisible() {
  // A fade still running would bring the button back and enable its collider at the end.
  Tween::KillTarget(_buttonSpriteRenderer);
  _buttonSpriteRenderer->SetAlpha(0);
  Get<Collider>()->SetEnabled(false);
  SetActive(false);
}

Routine PlayButtonMovement::ButtonMovement() {
  float home = Position().x;
  co_await Seconds(0.6f);
  // The first bob starts after 0.6 + 0.8 = 1.4 seconds; from then on a round takes 0.8 + 0.45 +
  // 0.45 = 1.7 with the default values. Only StopRoutines or the end of the component ends it.
  for (;;) {
    co_await Seconds(DelayBeforeMoving);
    for (float x : {home + oscilationAmplitudeFactor, home}) {
      Tween::MoveX(this, x, olscilationPeriod).SetEase(Ease::InOutSine);
      co_await Seconds(olscilationPeriod);
    }
  }
}

void PlayButtonMovement::Clicked() {
  StopRoutines();
  Get<Collider>()->SetEnabled(false);
  ManagerSounds::PlayEffect(clickSfx);
  // Two yoyo loops are one pulse: out to the factor and back to the size before.
  Tween::Scale(this, clickSizeChangeFactor, clickSizeEffectPeriod).SetEase(ButtonClickEase).SetLoops(2, LoopType::Yoyo);
  ShowStars(clickVfx, Position(), clickVfxScaleFactor);
}

}  // namespace lumo::Occupations
