#pragma once

#include "engine/engine.h"

namespace lumo {

// The account server ends a sign-in in the browser with a link back to the app. Any page or app can send such a link,
// so one counts only while a parent waits for it, and the parent then sees whose account it is.
class RegistrationDeepLinkListener : public Component {
 public:
  Event<std::string> Callback_OnDeepLinkLoginDone, Callback_OnDeepLinkLoginFail;  // the token; the error

  void Listen();  // begins with the link that started the app
  // Stored, for the link may start the app anew.
  static void BeginWaiting();
  static void EndWaiting();

 private:
  void OnLink(std::string link);
};

}  // namespace lumo
