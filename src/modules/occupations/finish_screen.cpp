#include "modules/occupations/finish_screen.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"
#include "modules/occupations/audio_player.h"
#include "modules/occupations/occupations_controller.h"
#include "toolkit/effects/effects.h"

namespace lumo::Occupations {

REGISTER_TYPE(FinishScreen)

void FinishScreen::Show() {
  FindFirst<OccupationsController>()->ExitButton()->Hide();
  SetActive(true);
  _xButton->Init();  // while it has its own size
  _xButton->Enable(false);
  SetRandomThumbnails();
  _particleGift->Play();
  StartRoutine(Open());
}

void FinishScreen::Hide() {
  StopRoutines();
  CancelCalls();
  for (const Mover& part : {Mover(_panel), Mover(_xButton)}) Tween::KillId(part.transform, true);
  Tween::KillTarget(_rotatingImage);
  for (auto& button : _characterButtonList) {
    Tween::KillTarget(button);
    button->onClick.Clear();
    button->transform->SetLocalScale(0);
  }
  SetActive(false);
}

void FinishScreen::SetRandomThumbnails() {
  std::vector<Ref<CharacterModel>> others = Trades::All();
  std::erase(others, Trades::Selected());
  for (auto& button : _characterButtonList) {
    Ref<CharacterModel> model = Utils::GetRandomElementAndRemove(others);
    button->Init();
    button->Enable(false);
    button->transform->SetLocalScale(0);
    button->SetImage(model->CharacterThumbnailSprite);
    button->object->name = EnumName(model->_type);
    button->onClick.Add(this, [this, button, model] { StartRoutine(ReLoadScene(model->_type, button->Position())); });
  }
}

Routine FinishScreen::Open() {
  constexpr float rotationTime = 60;
  ManagerSounds::PlayEffect("fx_page15");
  for (const Mover& part : {Mover(_panel), Mover(_xButton)}) PopUp(part, 0.5f, Ease::OutQuad);
  co_await Seconds(0.5f);
  Tween::Rotate(_rotatingImage, {0, 0, 360}, rotationTime, TurnMode::Add)
      .SetEase(Ease::Linear)
      .SetLoops(-1, LoopType::Incremental);
  co_await Seconds(0.3f);
  _xButton->Enable(true);  // who was still after a balloon there has seen it by now
  for (auto& button : _characterButtonList) {
    ManagerSounds::PlayEffect("fx_cartoonjump1", 0, 0, false, {}, 0.5f);
    Tween::Scale(button, 1, 0.3f);
    co_await Seconds(0.6f);
  }
  co_await Seconds(0.4f);
  CallRepeating(1, 5, {this, &FinishScreen::ButtonScaleInvoker});
  for (auto& button : _characterButtonList) {
    button->Enable(true);
    co_await NextFrame();
  }
}

void FinishScreen::ButtonScaleInvoker() {
  Ref<ButtonScale> button = Utils::GetRandomElement(_characterButtonList);
  Tween::Scale(button, 1.1f, 0.4f).SetEase(Ease::OutSine).OnComplete(this, [button] {
    Tween::Scale(button, 1, 0.4f).SetEase(Ease::OutSine).SetLoops(3, LoopType::Yoyo);
  });
}

Routine FinishScreen::ReLoadScene(CharacterType selectedCharacter, Vec3 pos) {
  if (!_xButton->buttonEnabled) co_return;  // another finger has chosen
  for (auto& button : _characterButtonList) button->Enable(false);
  _xButton->Enable(false);
  _starsParticle->SetPosition(pos);
  _starsParticle->Play();
  ManagerSounds::PlayEffect(_buttonClickSound);
  PrefManager::SetValue(PrefManager::kCharacter, selectedCharacter);
  co_await Seconds(0.25f);
  AudioPlayer::StopAudioPLayer();
  OccupationsSceneLoader::UnloadScene({kCharacterScene, kPlayScene}, kCharacterScene,
                                      [] { FindFirst<OccupationsController>()->ExitButton()->Show(); });
}

void FinishScreen::OnXButtonClicked() {
  ManagerSounds::PlayEffect("fx_page15");
  FindFirst<OccupationsController>()->OnGameExit();
}

}  // namespace lumo::Occupations
