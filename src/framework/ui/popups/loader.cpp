/*
 * Switches a cover with a message on and off, without the base's animations, and can hide it after
 * a time. The static calls get the Loader through PopupManager and hand it copies of their
 * arguments. A pending hide is a routine on the Loader, so StopRoutines calls it off.
 */
#include "framework/ui/popups/loader.h"

namespace lumo {

REGISTER_TYPE(Loader)

void Loader::Show(const std::string& message, float time, const std::string& error, bool anim) {
  PopupManager::GetPopup<Loader>(
      [=](Ref<Loader> loader) { loader->ShowLoader(loader->With(message, time, error, anim)); });
}

void Loader::Show(const LoaderData& loaderData) {
  PopupManager::GetPopup<Loader>([loaderData](Ref<Loader> loader) { loader->ShowLoader(loaderData); });
}

void Loader::SetMessage(const std::string& message, float time, const std::string& error, bool anim) {
  PopupManager::GetPopup<Loader>([=](Ref<Loader> loader) { loader->SetLoaderMessage(message, time, error, anim); });
}

void Loader::Hide() {
  PopupManager::GetPopup<Loader>([](Ref<Loader> loader) { loader->HideLoader(); });
}

// Its own object stays active, so that a pending hide can run while nothing is seen.
void Loader::Init() {
  TR_Content->SetActive(false);
  _popupParentGO->SetActive(false);
}

// Only the background colour is left from the defaults; the arguments replace all the rest.
LoaderData Loader::With(const std::string& message, float time, const std::string& error, bool anim) const {
  LoaderData data = _defaultLoaderData;
  data.message = message;
  data.hideDelay = time;
  data.error = error;
  data.anim = anim;
  return data;
}

void Loader::ShowLoader(const LoaderData& data) {
  GO_CircleAnimation->SetActive(data.anim);
  _sea->SetActive(data.anim);
  _popupParentGO->SetActive(true);
  TR_Content->SetActive(true);
  // The message is looked up as a key, while the error is shown as given.
  Text_Message->text = Texts::Get(data.message);
  Text_Error->text = data.error;
  if (data.hideDelay > 0) StartRoutine(DelayHide(data.hideDelay));
  _backgroundImage->color = data.backgroundColor;
}

Routine Loader::DelayHide(float time) {
  co_await Seconds(time);
  HideLoader();
}

void Loader::HideLoader() {
  _popupParentGO->SetActive(false);
  TR_Content->SetActive(false);
  // Without this a pending hide would close a loader that was shown again meanwhile. DelayHide
  // calls this as its last step, so it loses nothing.
  StopRoutines();
}

void Loader::SetLoaderMessage(const std::string& message, float time, const std::string& error, bool anim) {
  // Has to come before ShowLoader, which may start the new hide.
  StopRoutines();
  ShowLoader(With(message, time, error, anim));
}

}  // namespace lumo
