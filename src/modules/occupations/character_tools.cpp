/*
 * Sets out a character's tools, lets a tapped one describe itself and points a hand at one when
 * the player is idle. The parent creates the tools one after another and passes a tap on only
 * after silencing all of them. A description heard to its end reports back, which restarts the
 * idle clock and, once every tool has been heard, calls OnAllDescribed. The tutorial logic pauses
 * from a tap until that report or a tap on the character.
 */
#include "modules/occupations/character_tools.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/audio/speech.h"
#include "framework/ui/utils.h"
#include "modules/occupations/audio_player.h"
#include "toolkit/effects/effects.h"

namespace lumo::Occupations {

REGISTER_TYPE(CharacterSceneObjectsParent)
REGISTER_TYPE(CharacterSceneObject)
REGISTER_TYPE(CharacterSceneTutorialLogic)

static constexpr float kToolSfxVolume = 0.6f, kScaleUpValue = 1.2f, kScaleSeconds = 0.3f, kHandFadeSeconds = 0.3f;

void CharacterSceneObjectsParent::Listen(bool listens) {
  using Self = CharacterSceneObjectsParent;
  EventController::OnCharacterEnteredScene.Listen(listens, this, &Self::PopulateSceneWithObjects);
  EventController::OnClickedOnObject.Listen(listens, this, &Self::ObjectClicked);
  EventController::OnSelectedObjectDscrptnFinished.Listen(listens, this, &Self::ObjectClickSfxHelper);
}

void CharacterSceneObjectsParent::PopulateSceneWithObjects() {
  // The event comes at the end of the introduction and at each tap on the character; only the
  // first one creates the tools.
  if (!std::exchange(_sceneObjectsCreated, true)) StartRoutine(CreateObjectsWithAnimation(Trades::Selected()));
}

Routine CharacterSceneObjectsParent::CreateObjectsWithAnimation(Ref<CharacterModel> character) {
  for (auto& info : character->objectInfos) {
    PopUp(CreateObject(CharacterSceneObjectTemplate, info), objectScalePeriod);
    ManagerSounds::PlayEffect(objectCreationSfxName, 0, 0, false, {}, kToolSfxVolume);
    // The tools appear in turn: five of them with a period of 0.3 take 1.5 seconds before the
    // tutorial begins.
    co_await Seconds(objectScalePeriod);
  }
  _tutorial->Begin(_characterSceneObjectList);
  EventController::OnObjectsCreationCompleted.TriggerEvent();
}

void CharacterSceneObjectsParent::CreateObjectsWithoutAnimation(const Ref<CharacterSceneObject>& objectTemplate,
                                                                const std::vector<CharacterObjectInfo>& infos) {
  // Neither starts the tutorial nor raises the event that the tools are complete, unlike the
  // animated way.
  for (auto& info : infos) CreateObject(objectTemplate, info);
}

const Ref<CharacterSceneObject>& CharacterSceneObjectsParent::CreateObject(
    const Ref<CharacterSceneObject>& objectTemplate, const CharacterObjectInfo& info) {
  // The returned reference points into the list, so it holds only until another tool is added.
  const auto& tool = _characterSceneObjectList.emplace_back(Copy(objectTemplate, transform));
  tool->Initialize(info);
  tool->AfterDescriptionFinishedAction = {this, &CharacterSceneObjectsParent::OnSingleDescriptionFinished};
  return tool;
}

void CharacterSceneObjectsParent::ObjectClicked(CharacterSceneObject& tool) {
  // Taps count only after CharacterScene has let the character arrive, and no longer after
  // Silence.
  if (!canPlayObjectSound) return;
  _tutorial->ObjectClicked();
  AudioPlayer::StopCharacterIntroduction();
  AudioPlayer::StopReactionSound();
  // Must come before Select, or it would interrupt the very tool that was tapped.
  ObjectClickSfxHelper();
  tool.Select();
}

void CharacterSceneObjectsParent::OnCharacterClick() {
  _tutorial->EnableTrackingTime();
  ObjectClickSfxHelper();
}

void CharacterSceneObjectsParent::Silence() {
  canPlayObjectSound = false;
  _tutorial->DisableTutorial();
  ObjectClickSfxHelper();
}

void CharacterSceneObjectsParent::ObjectClickSfxHelper() {
  for (auto& tool : _characterSceneObjectList) tool->Interrupt();
}

void CharacterSceneObjectsParent::OnSingleDescriptionFinished() {
  _tutorial->EnableTrackingTime();
  // A description that was cut short leaves its tool's flag as it was, so each tool must be heard
  // to the end at least once.
  if (std::ranges::all_of(_characterSceneObjectList, [](auto& tool) { return tool->HasFinishedDescription; }))
    OnAllDescribed();
}

void CharacterSceneObject::Initialize(const CharacterObjectInfo& toolInfo) {
  constexpr float smallestTarget = 2;
  info = toolInfo;
  Get<InputHandler>()->onBeginSelect = {this, [this] { EventController::OnClickedOnObject.TriggerEvent(*this); }};
  SetPosition(info.CenterOver(info.characterFoot));
  _renderer->sprite = info.sprite;
  _renderer->transform->SetLocalScale(info.Scale());
  Vec2 size = info.sprite->Size() * info.Scale();
  LayShadowUnder(_shadow, size);
  _shadow->SetActive(!info.flies);
  // The size already contains the picture's scale. Small tools get a larger target: one of 0.8 by
  // 3 can be tapped on 2 by 3.
  Get<BoxCollider>()->size = {std::max(size.x, smallestTarget), std::max(size.y, smallestTarget)};
}

Routine CharacterSceneObject::Describe() {
  ScaleTo(kScaleUpValue);
  co_await Seconds(kScaleSeconds);
  ManagerSounds::PlayEffect(_clickSfxName, 0, 0, false, {}, kToolSfxVolume);
  AudioPlayer::Teach(info.descriptionClipName);
  if (AudioPlayer::speaker) AudioPlayer::speaker->LookAt(transform);
  ShowVfx();
  Hop(true);
  ScaleTo(1);
  // Lets the tool shrink back fully, even if its line is shorter than that.
  co_await Seconds(kScaleSeconds);
  co_await AudioPlayer::WaitFor(info.descriptionClipName);
  DisableVfx();
  // Set before the callback, which checks the flags of all tools and may lead out of the scene.
  HasFinishedDescription = true;
  AfterDescriptionFinishedAction();
}

void CharacterSceneObject::Interrupt() {
  if (!IsDescribing()) return;
  // The routine goes first: it waits for the clip to fall silent, and would take the stopped sound
  // for a finished description.
  _description.Stop();
  ManagerSounds::StopSound(info.descriptionClipName);
  DisableVfx();
  ScaleTo(1);
}

// It hops while it is talked about.
void CharacterSceneObject::Hop(bool hops) {
  constexpr float height = 0.35f, seconds = 0.28f;
  // The hop repeats without end, so it has to be killed before the tool can settle at height 0.
  Tween::KillTarget(_renderer->transform);
  Tween hop = Tween::MoveLocalY(_renderer, hops ? height : 0, seconds).SetEase(Ease::OutQuad);
  if (hops) hop.SetLoops(-1, LoopType::Yoyo);
}

void CharacterSceneObject::ShowVfx() {
  constexpr float vfxScaleFactor = 0.35f, minVfxScale = 0.7f, maxVfxScale = 1.5f;
  selectedVfx = VfxHandler::RequestVfx(VfxName::GlowOrb, transform);
  if (!selectedVfx) return;
  const Vec2 size = info.sprite->Size() * info.Scale();
  // A tool of 4 by 2 gives 3 * 0.35 = 1.05; one of 1 by 1 gives 0.35 and is raised to 0.7.
  const float scale = std::clamp((size.x + size.y) / 2 * vfxScaleFactor, minVfxScale, maxVfxScale);
  selectedVfx->initLocalScale = {scale, scale, scale};
  selectedVfx->Initialize(0, true, kVfxSeconds, "IndicatorLayer");
}

void CharacterSceneObject::DisableVfx() {
  Hop(false);
  // The member is emptied along with the call, so a later interruption doesn't disable the same
  // effect twice.
  if (selectedVfx) std::exchange(selectedVfx, nullptr)->Disable();
}

void CharacterSceneObject::ScaleTo(float factor) {
  // An interruption may come while the tool still grows, and two tweens would then fight over its
  // scale.
  Tween::KillTarget(transform);
  Tween::Scale(this, factor, kScaleSeconds).SetEase(Ease::InOutSine);
}

void CharacterSceneTutorialLogic::Begin(std::vector<Ref<CharacterSceneObject>> tools) {
  _tools = std::move(tools);
  // If a tool was tapped while the others were still appearing, the clock waits until
  // EnableTrackingTime is called.
  _canTrackIdleTime = !_hasPressedObject;
}

void CharacterSceneTutorialLogic::EnableTrackingTime() {
  // Before Begin there are no tools to point at, so the clock stays off.
  _canTrackIdleTime = !_tools.empty();
  _hasPressedObject = false;
}

void CharacterSceneTutorialLogic::ObjectClicked() {
  DisableTutorial();
  // Must follow DisableTutorial, which clears this flag.
  _hasPressedObject = true;
}

void CharacterSceneTutorialLogic::DisableTutorial() {
  _canTrackIdleTime = _hasPressedObject = false;
  _idleTimePassed = 0;
  HideHand();
}

void CharacterSceneTutorialLogic::HideHand() {
  // A hand routine left running would switch the idle clock on again at its end.
  StopRoutines();
  Tween::KillTarget(handRenderer);
  Tween::Fade(handRenderer, 0, kHandFadeSeconds);
}

void CharacterSceneTutorialLogic::OnUpdate() {
  if (!_canTrackIdleTime || (_idleTimePassed += Time::Delta()) < clickPeriod) return;
  // The clock rests while the hand is shown; the routine turns it on again when it is through.
  _canTrackIdleTime = false;
  _idleTimePassed = 0;
  StopRoutines();
  StartRoutine(HandTutorialRoutine());
}

Routine CharacterSceneTutorialLogic::HandTutorialRoutine() {
  constexpr float lifted = 1.1f;
  Speech::AskAgain("fx_tx_trade_tap_things");
  std::vector<Ref<CharacterSceneObject>> others = _tools;
  // With several tools the hand doesn't point at the same one twice running; a single tool has to
  // stay in the list.
  if (others.size() > 1) std::erase(others, _selectedObject);
  _selectedObject = Utils::GetRandomElement(others);
  handTransform->SetPosition(_selectedObject->Position());
  handTransform->SetLocalScale(lifted);
  handRenderer->SetAlpha(0);
  Tween::Fade(handRenderer, 1, kHandFadeSeconds);
  // The hand goes to 1, 1.1, 1 and 1.1, a second each, which looks like two presses. With the 0.8
  // seconds below, the idle clock starts again after 4.8.
  for (int move = 0; move < 4; ++move) {
    Tween::Scale(handTransform, Utils::IsEven(move) ? 1 : lifted, 1);
    co_await Seconds(1);
  }
  Tween::Fade(handRenderer, 0, kHandFadeSeconds);
  co_await Seconds(0.8f);
  _canTrackIdleTime = true;
}

}  // namespace lumo::Occupations
