#include "colouring/lobbies/artboard_lobby.h"

#include "account/gallery/gallery_files.h"
#include "engine/draw/saved_picture.h"
#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/any_of.h"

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

void LobbyIcons::ShowPaleColors(const Ref<Sprite>& coloredThumbnail) {
  _paleColors->sprite = coloredThumbnail;
  _paleColors->SetActive(true);
}

// The gallery's thumbnail, without the ground and the rim that it has there.
void LobbyIcons::ShowOwnPicture(const std::string& page) {
  const std::string file = GalleryFiles::NewestVersionOf(page);
  StopRoutines();
  if (file.empty()) return _frame->SetActive(false);
  StartRoutine(ShowPrint(GalleryFiles::ThumbnailPath(file)));
}

Routine LobbyIcons::ShowPrint(std::string thumbnailFilePath) {
  constexpr float kRim = 14;  // pixels
  const SavedPicture print(thumbnailFilePath);
  co_await print;
  _ownPicture->sprite = print.MakeSprite(kRim);
  _frame->SetActive(static_cast<bool>(_ownPicture->sprite));
}

// Without the line around it, and the sides that won't fit on the sheet either.
static Ref<Sprite> CutTo(float shape, const Ref<Sprite>& sprite) {
  constexpr float kLine = 7;  // pixels
  const Vec2 page = sprite->pixels.Size() - 2 * Vec2{kLine, kLine};
  return Sprite::Create(sprite->texture,
                        Rect::Around(sprite->pixels.Center(), {std::min(page.x, page.y * shape), page.y}));
}

void ColoringElementsLobby::Init(const Ref<DataColoringCategory>& category, const Ref<AbstractExitButton>& exitButton) {
  dataColoringCategory = category;
  _exitButton = exitButton;
  Text_CategoryTitle->text = category->Title();
  LayOutCards();
  std::vector<Ref<Sprite>> pages;
  for (const auto& thumbnail : category->arrayArtboardThumbnails) pages.push_back(CutTo(_shape, thumbnail));
  LobbyIcons::ShowAll(_arrayLobbyIcons, pages);
  for (size_t i = 0; i < pages.size(); ++i)
    _arrayLobbyIcons.at(i)->ShowPaleColors(CutTo(_shape, category->coloredThumbnails[i]));
  for (size_t i = 0; i < _arrayLobbyIcons.size(); ++i)
    _arrayLobbyIcons[i]->OnIconClick().Set(this, [this, i] { StartRoutine(OnLobbyIconClick(i)); });
}

// As large as the screen allows, in the shape that the sheet will have.
void ColoringElementsLobby::LayOutCards() {
  constexpr float kColumns = 3, kRim = 0.6f, kNarrowest = 1.5f, kWidest = 1.83f, kSpacing = 0.5f;
  const RectTransform& cards = *RectOf(*_arrayLobbyIcons.at(0))->Parent().As<RectTransform>();
  _shape = std::clamp(1.1f * Screen::Aspect(), kNarrowest, kWidest);
  const float room = cards.Size().x / kColumns - kSpacing - kRim, height = cards.Size().y / 2 - kSpacing - kRim;
  const float width = std::min(room, height * _shape);
  for (const auto& icon : _arrayLobbyIcons) RectOf(*icon)->SetSize({width + kRim, width / _shape + kRim});
}

void ColoringElementsLobby::Show() {
  _isClicked = false;
  _shownAt = Time::Now();
  SetActive(true);
  for (size_t i = 0; i < dataColoringCategory->arrayArtboardThumbnails.size(); ++i)
    _arrayLobbyIcons.at(i)->ShowOwnPicture(dataColoringCategory->arrayArtboards.at(i));
  ListenToExit(true);
  if (_exitButton) _exitButton->Show();
  Animate();
}

void ColoringElementsLobby::Hide() {
  ListenToExit(false);
  SetActive(false);
}

void ColoringElementsLobby::ShowNewPicture(const std::string& artboard, bool isPraised) {
  const auto& pages = dataColoringCategory->arrayArtboards;
  const auto page = std::ranges::find(pages, artboard);
  if (IsActiveAndEnabled() && page != pages.end())
    StartRoutine(Applaud(static_cast<size_t>(page - pages.begin()), isPraised));
}

Routine ColoringElementsLobby::Applaud(size_t index, bool isPraised) {
  constexpr float kCardsAreThere = 0.7f;
  const Ref<LobbyIcons> card = _arrayLobbyIcons.at(index);
  card->ShowOwnPicture(dataColoringCategory->arrayArtboards.at(index));
  co_await Seconds(kCardsAreThere);
  _stars->SetPosition(card->Position());
  _stars->Play();
  Tween::PunchScale(card, {0.15f, 0.15f, 0}, {.duration = 0.7f, .vibrato = 3, .elasticity = 0.5f});
  ManagerSounds::PlayEffect("fx_successhigh2");
  if (!isPraised) ManagerSounds::PlayEffect(AnyOf("fx_tx_lumo_success_", 9));
}

void ColoringElementsLobby::Animate() {
  for (size_t i = 0; i < _arrayLobbyIcons.size(); ++i)
    ThumbnailAnimation(static_cast<float>(i) * 0.08f, 0.25f, true, _arrayLobbyIcons[i]->transform);
}

Routine ColoringElementsLobby::OnLobbyIconClick(size_t index) {
  if (std::exchange(_isClicked, true)) co_return;
  ListenToExit(false);
  const std::string name = dataColoringCategory->SpokenNameOf(dataColoringCategory->arrayArtboards.at(index));
  if (!name.empty()) ManagerSounds::PlayEffect(name);
  co_await dataColoringCategory->LoadArtboard(index);
  if (!dataColoringCategory->LoadedItemArtboard) {
    _isClicked = false;
    co_return ListenToExit(true);
  }
  CallBack_OnCategoryClock(dataColoringCategory->LoadedItemArtboard);
}

void ColoringElementsLobby::ListenToExit(bool listens) {
  if (!_exitButton) return;
  const Callback<> exit{this, &ColoringElementsLobby::Trigger_ButtonClick_ExitGame};
  _exitButton->RemoveListener(exit);
  if (listens) _exitButton->AddListener(exit);
}

void ColoringElementsLobby::Trigger_ButtonClick_ExitGame() {
  if (Time::Now() < _shownAt + Input::kDoubleTap) return;  // the first of two taps was for the page's own button
  _isClicked = true;
  ListenToExit(false);
  CallBack_GameEnds();
  ManagerSounds::PlayEffect("fx_page17");
}

}  // namespace lumo::Colouring
