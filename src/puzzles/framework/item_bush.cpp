#include "puzzles/framework/item_bush.h"

#include "framework/core/manager_time.h"
#include "framework/ui/audio/manager_sounds.h"
#include "puzzles/scene/touch_input.h"

namespace lumo::Puzzles {

REGISTER_TYPE(ItemBush)

static constexpr const char* kInvitation = "fx_tx_puzzle_hidden";

void ItemBush::Init() {
  _startScale = transform->LocalScale().x;
  _tutorialHandScale = TR_TutorialHand->LocalScale().x;
  Hide();
}

void ItemBush::Show() {
  Hide();
  for (auto& picture : arraySR) {
    Tween::KillTarget(picture);
    picture->SetAlpha(1);
  }
  transform->SetLocalScale(_startScale);
  SetPosition(Vec2{startPosition.x, Position().y});
  SetActive(true);
  _time = 0;
  _isParalexActive = true;
}

void ItemBush::OnUpdate() {
  using Finger = CrossPlatformInputRoreDiziro;
  if (_isParalexActive) {
    SetPosition(Vec2{startPosition.x - paralexSettings->WayAfter(_time), Position().y});
    _time += Time::Delta();
    return;
  }
  if (!Finger::InputClick || !CO_Collider->Enabled() || !CO_Collider->Contains(Finger::InputWorldPosition)) return;
  Open();
  Tween::Scale(this, _startScale + 0.1f, 0.1f);
}

void ItemBush::Activate() {
  constexpr float opensByItself = 15;
  _isParalexActive = false;
  SetPosition(Vec2{startPosition.x - paralexSettings->worldLength, Position().y});
  CO_Collider->SetEnabled(true);
  ManagerSounds::PlayEffect(kInvitation);
  ManagerTime::Delay(opensByItself, this, {this, &ItemBush::Open});
  ManagerTime::Delay(tutorialTime, this, {this, &ItemBush::ShowHand});
}

// Once, whether by the finger or by the clock: a second time would show the round twice.
void ItemBush::Open() {
  CO_Collider->SetEnabled(false);
  StopTutorial();
  AN_Main->SetTrigger("Action");
}

void ItemBush::Trigger_AnimationEvenet() {
  if (PS_Particle) {
    PS_Particle->SetPosition(Position());
    PS_Particle->Play();
  }
  ManagerSounds::PlayEffect(soundAction);
  CallBack_ItemBushAnimationEnd();
}

void ItemBush::ShowHand() {
  const float lifted = _tutorialHandScale + 0.1f;
  TR_TutorialHand->SetPosition(Position() + tutorialHandOffset);
  TR_TutorialHand->SetLocalScale(lifted);
  TR_TutorialHand->SetActive(true);
  _halpingHandSequence = Sequence()
                             .Append(Tween::Scale(TR_TutorialHand, _tutorialHandScale, 0.15f).SetEase(Ease::Linear))
                             .AppendInterval(0.1f)
                             .Append(Tween::Scale(TR_TutorialHand, lifted, 0.5f).SetEase(Ease::Linear))
                             .AppendInterval(0.2f)
                             .SetLoops(3)
                             .OnComplete(this, [this] { TR_TutorialHand->SetActive(false); });
}

void ItemBush::StopTutorial() {
  StopRoutines();
  ManagerSounds::StopSound(kInvitation, 0.1f);
  _halpingHandSequence.Kill();
  TR_TutorialHand->SetActive(false);
}

void ItemBush::FadeAway(float time) {
  for (auto& picture : arraySR) Tween::Fade(picture, 0, time);
  ManagerTime::Delay(1.2f, this, {this, &ItemBush::Hide});
}

void ItemBush::Hide() {
  StopTutorial();
  CO_Collider->SetEnabled(false);
  SetActive(false);
}

}  // namespace lumo::Puzzles
