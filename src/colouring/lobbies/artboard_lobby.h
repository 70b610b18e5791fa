#pragma once

#include "colouring/controller/category_data.h"
#include "framework/ui/buttons/exit_buttons.h"

namespace lumo::Colouring {

// It is gone at once, and pops up after the delay.
void ThumbnailAnimation(float delay, float scaleTime, bool playAudio, const Ref<Transform>& thumbnail);

// A page's thumbnail on a button, or the child's last picture of it.
class LobbyIcons : public Component {
  FIELDS(Component, Image_Icon, _paleColors, _ownPicture, _frame)
  Ref<Image> Image_Icon;
  // Icons beyond the thumbnails are hidden.
  static void ShowAll(const std::vector<Ref<LobbyIcons>>& icons, const std::vector<Ref<Sprite>>& thumbnails);
  void ShowPaleColors(const Ref<Sprite>& coloredThumbnail);  // as it might become
  void ShowOwnPicture(const std::string& page);              // if there is one
  bool HasOwnPicture() const { return _frame->IsActive(); }
  Event<>& OnIconClick() const { return Get<ButtonScale>()->onClick; }

 private:
  Routine ShowPrint(std::string thumbnailFilePath);

  Ref<Image> _paleColors, _ownPicture;
  Ref<SceneObject> _frame;
};

// The pages of one category to choose from.
class ColoringElementsLobby : public Component {
  FIELDS(Component, Text_CategoryTitle, _arrayLobbyIcons, _stars)
  Callback<Ref<LayeredPicture>> CallBack_OnCategoryClock;
  Callback<> CallBack_GameEnds;
  std::vector<Ref<LobbyIcons>> _arrayLobbyIcons;

  void Init(const Ref<DataColoringCategory>& category, const Ref<AbstractExitButton>& exitButton);
  void Show();
  void Hide();
  void ShowNewPicture(const std::string& artboard, bool isPraised);  // once it is saved: it gets its applause

 private:
  void LayOutCards();
  Routine Applaud(size_t index, bool isPraised);
  void Animate();
  Routine OnLobbyIconClick(size_t index);
  void ListenToExit(bool listens);
  void Trigger_ButtonClick_ExitGame();

  Ref<Label> Text_CategoryTitle;
  Ref<DataColoringCategory> dataColoringCategory;
  Ref<AbstractExitButton> _exitButton;
  Ref<ParticleSystem> _stars;
  float _shape = 1;  // of the cards' pictures, width by height
  double _shownAt = 0;
  bool _isClicked = false;  // a page is on its way, or the child is
};

}  // namespace lumo::Colouring
