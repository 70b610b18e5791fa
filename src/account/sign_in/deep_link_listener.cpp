#include "account/sign_in/deep_link_listener.h"

#include "framework/core/application_config.h"
#include "framework/core/time_utils.h"

namespace lumo {

REGISTER_TYPE(RegistrationDeepLinkListener)

static constexpr const char* kWaitingSince = "RegistrationPendingSince";

void RegistrationDeepLinkListener::BeginWaiting() {
  PersistentTime(kWaitingSince, {}).SetValue(DateTime::UtcNow(), true);
}

void RegistrationDeepLinkListener::EndWaiting() {
  Preferences::Delete(kWaitingSince);
  Preferences::Save();
}

// A sign-in that was abandoned must not leave the door open for good.
static bool IsWaiting() {
  constexpr double longest = 60 * 60;
  PersistentTime since(kWaitingSince, {});
  return since.isInitialized() && DateTime::UtcNow().SecondsSince(since.GetValue()) < longest;
}

// None unless the mark stands exactly once.
static std::optional<std::string> Behind(const std::string& link, std::string_view mark) {
  size_t at = link.find(mark);
  if (at == std::string::npos || at != link.rfind(mark)) return {};
  return link.substr(at + mark.size());
}

void RegistrationDeepLinkListener::Listen() {
  DeviceServices::OnLinkOpened().Add(this, &RegistrationDeepLinkListener::OnLink);
  OnLink(DeviceServices::LaunchLink());
}

void RegistrationDeepLinkListener::OnLink(std::string link) {
  bool isDone = link.find("loginDone") != std::string::npos;
  if (!isDone && link.find("loginFail") == std::string::npos) return;
  std::string scheme = ApplicationConfigProvider::DefaultInstance()->CurrentConfig()->GetBundleID() + "://";
  if (!link.starts_with(scheme) || !IsWaiting()) return Log::Warning("A sign-in link that nobody waits for is ignored");

  std::optional<std::string> value = Behind(link, isDone ? "token=" : "error=");
  if (!value) {
    std::string harmless = link.substr(0, link.find("token="));
    return Log::Warning(isDone ? "Unable To Parse Login Done Url" : "Unable To Parse Login Fail Url " + harmless);
  }
  EndWaiting();
  (isDone ? Callback_OnDeepLinkLoginDone : Callback_OnDeepLinkLoginFail).Raise(*value);
}

}  // namespace lumo
