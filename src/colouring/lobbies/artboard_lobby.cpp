#include "colouring/lobbies/artboard_lobby.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Colouring {

REGISTER_TYPE(LobbyIcons)
REGISTER_TYPE(ColoringElementsLobby)

void ThumbnailAnimation(float delay, float scaleTime, bool playAudio, const Ref<Transform>& thumbnail) {
  Tween::KillTarget(thumbnail);
  thumbnail->SetLocalScale(0.0f);
  Tween::Scale(thumbnail, 1.0f, scaleTime).SetEase(Ease::OutSine).SetDelay(delay).OnStart([=] {
    if (playAudio && thumbnail->object->IsActiveInHierarchy()) ManagerSounds::PlayEffect("fx_pop1");
  });
}

void LobbyIcons::ShowAll(const std::vector<Ref<LobbyIcons>>& icons, const std::vector<Ref<Sprite>>& thumbnails) {
  for (size_t i = 0; i < icons.size(); ++i) {
    icons[i]->Get<ButtonScale>()->Init();
    icons[i]->SetActive(i < thumbnails.size());
    icons[i]->Image_Icon->sprite = i < thumbnails.size() ? thumbnails[i] : nullptr;
  }
}

void ColoringElementsLobby::Init(const Ref<DataColoringCategory>& category, const Ref<AbstractExitButton>& exitButton) {
  dataColoringCategory = category;
  _exitButton = exitButton;
  Text_CategoryTitle->text = category->Title();
  LobbyIcons::ShowAll(_arrayLobbyIcons, category->arrayArtboardThumbnails);
  for (size_t i = 0; i < _arrayLobbyIcons.size(); ++i)
    _arrayLobbyIcons[i]->OnIconClick().Set(this, [this, i] { StartRoutine(OnLobbyIconClick(i)); });
}

void ColoringElementsLobby::Show() {
  _isClicked = false;
  ListenToExit(true);
  _exitButton->Show();
  SetActive(true);
  Animate();
}

void ColoringElementsLobby::Hide() {
  ListenToExit(false);
  SetActive(false);
}

void ColoringElementsLobby::Animate() {
  for (size_t i = 0; i < _arrayLobbyIcons.size(); ++i)
    ThumbnailAnimation(static_cast<float>(i) * 0.08f, 0.25f, true, _arrayLobbyIcons[i]->transform);
}

Routine ColoringElementsLobby::OnLobbyIconClick(size_t index) {
  if (std::exchange(_isClicked, true)) co_return;
  ListenToExit(false);
  co_await dataColoringCategory->LoadArtboard(index);
  _isClicked = false;
  if (!dataColoringCategory->LoadedItemArtboard) co_return ListenToExit(true);
  CallBack_OnCategoryClock(dataColoringCategory->LoadedItemArtboard);
}

void ColoringElementsLobby::ListenToExit(bool listens) {
  const Callback<> exit{this, &ColoringElementsLobby::Trigger_ButtonClick_ExitGame};
  _exitButton->RemoveListener(exit);
  if (listens) _exitButton->AddListener(exit);
}

void ColoringElementsLobby::Trigger_ButtonClick_ExitGame() {
  _isClicked = true;
  ListenToExit(false);
  CallBack_GameEnds();
  ManagerSounds::PlayEffect("fx_page17");
}

}  // namespace lumo::Colouring
