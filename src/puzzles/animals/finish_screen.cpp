#include "puzzles/animals/finish_screen.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"
#include "toolkit/effects/effects.h"

namespace lumo::Puzzles {

REGISTER_TYPE(Animals_FinishScreen)

void Animals_FinishScreen::Init(const std::vector<Ref<ItemObject>>& animals) {
  for (auto& animal : animals)
    _AT_arrayThumbnails.push_back({animal->elementName, animal->objectID, animal->picture->thumbnail});
  for (auto& button : _BS_arrayButtonScale) button->Init();
  Hide();
}

void Animals_FinishScreen::SetRandomThumbnails(const std::string& ID) {
  std::vector<Animals_Thumbnails> others = _AT_arrayThumbnails;
  auto caredFor = std::ranges::find(others, ID, &Animals_Thumbnails::animal_ID);
  if (caredFor != others.end()) {
    _I_caredFor->sprite = caredFor->S_animalSprite;
    others.erase(caredFor);
  }
  for (auto& button : _BS_arrayButtonScale) {
    Animals_Thumbnails animal = Utils::GetRandomElementAndRemove(others);
    button->transform->Find("Picture")->Get<Image>()->sprite = animal.S_animalSprite;
    button->object->name = animal.animal_ID;
    button->onClick.Set(this, [this, animal, button] { StartRoutine(StartNew(animal, button)); });
    _suggestionPattern += (_suggestionPattern.empty() ? "" : ";") + animal.animal_ID;
  }
}

Routine Animals_FinishScreen::Enter() {
  GO_backgroundContainer->SetActive(true);
  for (auto& part : GO_backgroundContainer->GetAllInChildren<SpriteRenderer>())
    Tween::Fade(part, part->Alpha(), 0.25f).SetFrom(0.0f);
  PopUp(GO_ScreenContainer, 0.5f, Ease::OutQuad);
  _IPS_particleGift->Play();
  ManagerSounds::PlayEffect("fx_page15");
  co_await Seconds(0.5f);

  OnAppeared();
  ManagerSounds::PlayEffect("fx_tx_animal_care_who_is_next");
  RotateImage();
  Tween::Scale(_I_caredFor, 1.08f, 0.5f).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
  co_await Seconds(0.3f);

  for (auto& button : _BS_arrayButtonScale) {
    ManagerSounds::PlayEffect("fx_cartoonjump1", 0, 0, false, {}, 0.5f);
    Tween::Scale(button, 1, 0.3f);
    co_await Seconds(0.6f);
  }
  co_await Seconds(0.4f);
  CallRepeating(1, 5, {this, &Animals_FinishScreen::ButtonScaleInvoker});
  EnableButtons(true);
}

void Animals_FinishScreen::RotateImage() {
  Tween::RotateLocal(_I_rotatingImage, {0, 0, 360}, _rotationTime, TurnMode::Add)
      .SetEase(Ease::Linear)
      .SetLoops(-1, LoopType::Incremental);
}

void Animals_FinishScreen::ButtonScaleInvoker() {
  Tween::Scale(Random::Element(_BS_arrayButtonScale), 1.1f, 0.4f).SetEase(Ease::OutSine).SetLoops(4, LoopType::Yoyo);
}

Routine Animals_FinishScreen::StartNew(Animals_Thumbnails animal, Ref<ButtonScale> button) {
  constexpr float pause = 0.4f;
  CancelCalls();
  EnableButtons(false);
  ManagerSounds::PlayEffect("fx_cartoonwink3");
  _IPS_particleClicked->SetPosition(button->Position());
  _IPS_particleClicked->Play();
  ManagerSounds::PlayEffect(animal.animal_name, 0, pause);
  co_await Seconds(pause);
  Hide();
  OnNewSelected(animal.animal_ID);
}

void Animals_FinishScreen::EnableButtons(bool enabled) {
  for (auto& button : _BS_arrayButtonScale) button->buttonEnabled = enabled;
}

void Animals_FinishScreen::Hide() {
  StopRoutines();
  CancelCalls();
  Tween::KillTarget(GO_ScreenContainer);
  Tween::KillTarget(_I_rotatingImage);
  Tween::KillTarget(_I_caredFor);
  _I_caredFor->transform->SetLocalScale(1);
  GO_ScreenContainer->SetActive(false);
  GO_backgroundContainer->SetActive(false);
  EnableButtons(false);
  for (auto& button : _BS_arrayButtonScale) {
    Tween::KillTarget(button);
    button->transform->SetLocalScale(0);
  }
}

}  // namespace lumo::Puzzles
