#include "account/gallery/image_share_popup.h"

#include "account/gallery/gallery_files.h"
#include "account/gallery/gallery_popup.h"
#include "account/promotion/pop_up_alert.h"
#include "engine/draw/command_list.h"
#include "engine/draw/saved_picture.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/pop_up_message_info.h"

namespace lumo {

REGISTER_TYPE(ImageSharePopup)

static constexpr const char* kAlbum = "Vozer Odovovu";

void ImageSharePopup::Init() {
  PopUpBase::Init();
  _rectSizeDelta = RectOf(*Picture())->SizeDelta();
  startSize = RectOf(*TR_Content)->SizeDelta();
}

bool ImageSharePopup::Activate(const std::string& filePath, bool fromGallery) {
  ManagerSounds::PlayEffect("fx_page16");
  Log::Info(filePath);
  const bool isThere = Files::Exists(filePath);
  if (isThere) WithInstance([=](Ref<ImageSharePopup> popup) { popup->Load(filePath, fromGallery); });
  CallBack_OnShareOpen.Raise(filePath);  // once it is shown: some of its own parts listen
  if (!isThere) CallBack_OnShareClose.Raise();
  return isThere;
}

void ImageSharePopup::Load(const std::string& filePath, bool fromGallery) {
  _isOpen = true;
  _fromGallery = fromGallery;
  GO_ButtonBack->SetActive(fromGallery);
  GO_ButtonClose->SetActive(!fromGallery);
  GO_ButtonSave->SetActive(DeviceServices::AlbumPermission() != Permission::Denied);
  Picture()->SetActive(false);
  Show(false);
  StartRoutine(ShowPicture(filePath));
}

Routine ImageSharePopup::ShowPicture(std::string filePath) {
  const SavedPicture picture(filePath);
  co_await picture;
  const Ref<Sprite> sprite = picture.MakeSprite();
  if (!sprite) co_return Hide(false);  // it is damaged
  const Vec2 size = sprite->Size();
  const Vec2 fitted = size * std::min(_rectSizeDelta.x / size.x, _rectSizeDelta.y / size.y);
  RectOf(*Picture())->SetSizeDelta(isPetsGame ? WidenFor(size) : fitted);
  Picture()->sprite = sprite;
  Picture()->SetActive(true);
}

Vec2 ImageSharePopup::WidenFor(Vec2 picture) {
  const float aspect = picture.x / picture.y;
  RectOf(*TR_Content)->SetSizeDelta({std::max(startSize.x, startSize.y * aspect), startSize.y});
  return {_rectSizeDelta.y * aspect, _rectSizeDelta.y};
}

void ImageSharePopup::Hide(bool) {
  if (!std::exchange(_isOpen, false)) return;
  StopRoutines();  // the picture may still be on its way
  if (_fromGallery) GalleryPopup::Activate(false, false);
  PopUpBase::Hide(!_fromGallery);
  InputText_Name->SetText("");
  Picture()->SetActive(false);
  Picture()->sprite = nullptr;
  Assets::FreeUnused();
  ManagerSounds::PlayEffect("fx_page17");
  CallBack_OnShareClose.Raise();
}

// Just what the pop-up shows, at the picture's own size.
std::string ImageSharePopup::Render() {
  const Texture& picture = *Picture()->sprite->texture;
  Ref<RenderTexture> shareTexture = RenderTexture::Create(this, picture.width, picture.height);
  CommandList drawing;
  drawing.DrawRenderer(Picture());
  drawing.DrawRenderer(Text_Name);
  drawing.Run(shareTexture, {}, Picture()->WorldBounds());
  std::string png = shareTexture->Read().ToPng();
  shareTexture->Destroy();
  return png;
}

std::string ImageSharePopup::NewFileName() const {
  return GalleryFiles::NewFileName(GalleryFiles::NameFromTyped(InputText_Name->text));
}

void ImageSharePopup::Trigger_ButtonClick_SaveGallery() {
  if (!Picture()->sprite) return;
  ManagerSounds::PlayEffect("fx_page11");
  DeviceServices::RequestAlbumPermission([png = Render(), file = NewFileName()](Permission permission) {
    if (permission != Permission::Granted)
      return Log::Info(std::string("Permission result: ") +
                       (permission == Permission::Denied ? "Denied" : "ShouldAsk"));
    DeviceServices::SaveToAlbum(png, kAlbum, file, [](bool isSaved, std::string path) {
      Log::Info(std::string("Media save result: ") + (isSaved ? "True " : "False ") + path);
      isSaved ? PopUp_Alert::Activate("TEXT_PICTURE_SAVED") : PopUp_MessageInfo::Activate("TEXT_NOT_SAVED_INFO");
    });
  });
}

// Where nothing takes the picture, it goes to the album, and the grown-up is told.
void ImageSharePopup::Trigger_ButtonClick_Share() {
  if (!Picture()->sprite) return;
  std::string path = "outbox/" + NewFileName();
  const Callback<bool> end(this, [this](bool isShared) {
    Log::Info(std::string("Share result: ") + (isShared ? "Shared" : "NotShared") + ", selected app: ");
    if (!isShared) Trigger_ButtonClick_SaveGallery();
  });
  Files::WriteLater(path, Render(), [path, end](bool isWritten) {
    isWritten ? DeviceServices::ShareFile(path, "Share Image", end) : end(false);
  });
}

}  // namespace lumo
