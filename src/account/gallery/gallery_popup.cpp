#include "account/gallery/gallery_popup.h"

#include "account/gallery/gallery_files.h"
#include "account/gallery/image_share_popup.h"
#include "engine/draw/saved_picture.h"
#include "framework/core/json_handler.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(GalleryElement)
REGISTER_TYPE(GalleryPopup)

static constexpr const char* kNotificationCount = "NotificationCount";

void GalleryElement::Generate(const std::string& file) {
  _file = file;
  _galleryImage->SetActive(false);
  SetSelected(false);
  SetActive(true);
}

void GalleryElement::ShowThumbnail(const Ref<Sprite>& thumbnail) {
  _galleryImage->sprite = thumbnail;
  _galleryImage->SetActive(static_cast<bool>(thumbnail));
  IsInitialized = true;
}

void GalleryElement::ForgetThumbnail() {
  ShowThumbnail(nullptr);
  IsInitialized = false;
  Assets::FreeUnused();
}

void GalleryElement::Clear() {
  SetActive(false);
  ForgetThumbnail();
}

void GalleryPopup::Activate(bool anim, bool useSound) {
  Preferences::SetInt(kNotificationCount, _notificationCount = 0);
  WithInstance([=](Ref<GalleryPopup> popup) {
    popup->Show(anim);
    if (useSound) ManagerSounds::PlayEffect("fx_page16");
    popup->Recalculate();
    CallBack_OnGalleryOpen.Raise();
  });
}

void GalleryPopup::AddNotification() {
  if (_Instance) Preferences::SetInt(kNotificationCount, ++_notificationCount);
}

int GalleryPopup::GetNotificationCount() { return Preferences::GetInt(kNotificationCount); }

void GalleryPopup::CleanGallery() {
  std::vector<std::string> files = GalleryFiles::NewestFirst(GalleryFiles::ThumbnailPath());
  for (size_t i = maxImageCount; i < files.size(); ++i)
    if (Files::Exists(GalleryFiles::ImagePath(files[i]))) GalleryFiles::Delete(files[i]);
}

void GalleryPopup::Recalculate() {
  while (!_activeGallery.empty()) PutAway(_activeGallery.back());
  std::vector<std::string> files = GalleryFiles::NewestFirst(GalleryFiles::ThumbnailPath());
  for (auto& file : files)
    if (Files::Exists(GalleryFiles::ImagePath(file))) _activeGallery.emplace_back(TakeElement())->Generate(file);
  ShowPicturesOrHint();
  ShowWarning(files.size());
  SetSelectionActive(false);
  RebuildLayout(parentTransform);
  scrollRect->StopMovement();
  scrollRect->content->SetAnchoredPosition({});
  StopRoutines();
  StartRoutine(LoadThumbnails());
}

void GalleryPopup::ShowPicturesOrHint() {
  GO_Gallery->SetActive(!_activeGallery.empty());
  GO_GalleryEmpty->SetActive(_activeGallery.empty());
}

// It turns red once there is something to gain.
void GalleryPopup::ShowWarning(size_t thumbnailCount) {
  constexpr size_t many = 10;
  constexpr float megabytesEach = 0.15f;
  constexpr int muchRoom = 30;  // megabytes
  constexpr Color quiet{0.36f, 0.44f, 0.54f, 1}, red{0.76f, 0.34f, 0.42f, 1};
  auto megabytes = static_cast<int>(static_cast<float>(Files::List(GalleryFiles::ImagePath()).size()) * megabytesEach);
  Text_Warning->SetActive(thumbnailCount >= many);
  Text_Warning->color = megabytes < muchRoom ? quiet : red;
  Text_Warning->text = StringUtils::Fill(Texts::Get("TEXT_GALLERY_WARNING"), {std::to_string(megabytes)});
}

// From where a grown-up has scrolled on, one after another, so that a large gallery opens without a halt. What is far
// from there goes: each takes a megabyte.
Routine GalleryPopup::LoadThumbnails() {
  constexpr float kNear = 1.5f, kFar = 2;
  while (true) {
    Ref<GalleryElement> next;
    for (auto& element : _activeGallery) {
      const float way = ViewsAway(*element);
      if (element->IsInitialized && way > kFar) element->ForgetThumbnail();
      if (!element->IsInitialized && way < (next ? ViewsAway(*next) : kNear)) next = element;
    }
    if (!next) {
      co_await NextFrame();
      continue;
    }
    const SavedPicture thumbnail(GalleryFiles::ThumbnailPath(next->File()));
    co_await thumbnail;
    if (next->object->IsActive()) next->ShowThumbnail(thumbnail.MakeSprite());
  }
}

// From the upper edge of the view, in its heights.
float GalleryPopup::ViewsAway(const GalleryElement& element) const {
  const Rect view = scrollRect->View().WorldRect();
  return std::abs(element.Position().y - view.Max().y) / view.height;
}

Ref<GalleryElement> GalleryPopup::TakeElement() {
  if (_itemGalleries.empty()) {
    Ref<GalleryElement> made = Copy(_elementTemplate, parentTransform);
    made->OnElementClickEvent().Set(this, [this, made] { Trigger_ButtonClick_ClickItem(*made); });
    return made;
  }
  Ref<GalleryElement> spare = _itemGalleries.back();
  _itemGalleries.pop_back();
  spare->transform->SetAsLastSibling();
  return spare;
}

void GalleryPopup::PutAway(Ref<GalleryElement> element) {
  element->Clear();
  std::erase(_activeGallery, element);
  _itemGalleries.push_back(element);
}

void GalleryPopup::Trigger_ButtonClick_ClickItem(GalleryElement& galleryElement) {
  if (_isSelectionActive) {
    ManagerSounds::PlayEffect("fx_page14");
    galleryElement.SetSelected(!galleryElement.IsSelected());
    ShowSelectionButtons();
  } else if (ImageSharePopup::Activate(GalleryFiles::ImagePath(galleryElement.File()), true)) {
    Hide(false);
  }
}

void GalleryPopup::Trigger_ButtonClick_Select() {
  ManagerSounds::PlayEffect("fx_page14");
  SetSelectionActive(true);
}

void GalleryPopup::Trigger_ButtonClick_Cancel() {
  ManagerSounds::PlayEffect("fx_page17");
  SetSelectionActive(false);
}

void GalleryPopup::Trigger_ButtonClick_Delete() {
  ManagerSounds::PlayEffect("fx_page14");
  _question->SetActive(true);
}

void GalleryPopup::Trigger_ButtonClick_Keep() {
  ManagerSounds::PlayEffect("fx_page17");
  _question->SetActive(false);
}

void GalleryPopup::Trigger_ButtonClick_DeleteSelected() {
  ManagerSounds::PlayEffect("fx_page17");
  for (auto& element : std::vector(_activeGallery)) {
    if (!element->IsSelected()) continue;
    GalleryFiles::Delete(element->File());
    PutAway(element);
  }
  ShowPicturesOrHint();
  ShowWarning(_activeGallery.size());
  SetSelectionActive(false);
}

void GalleryPopup::SetSelectionActive(bool isActive) {
  _isSelectionActive = isActive;
  _question->SetActive(false);
  for (auto& element : _activeGallery) element->SetSelected(false);
  ShowSelectionButtons();
}

void GalleryPopup::ShowSelectionButtons() {
  bool isAnySelected = std::ranges::any_of(_activeGallery, [](auto& element) { return element->IsSelected(); });
  Button_Select->SetActive(!_isSelectionActive);
  Button_Cancel->SetActive(_isSelectionActive);
  Button_Delete->SetActive(isAnySelected);
  GO_Select_Text->SetActive(_isSelectionActive && !isAnySelected);
}

void GalleryPopup::Hide(bool anim) {
  StopRoutines();
  while (!_activeGallery.empty()) PutAway(_activeGallery.back());
  PopUpBase::Hide(anim);
  CallBack_OnGalleryClose.Raise();
}

void GalleryPopup::Trigger_ButtonClick_Close() {
  ManagerSounds::PlayEffect("fx_page17");
  Hide(false);
}

}  // namespace lumo
