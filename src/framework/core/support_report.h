#pragma once

#include "framework/core/server/server_answers.h"

namespace lumo {

// Opens the device's mail app with a letter to the support that tells about app and device.
class MailReportSystem : public GenericSingletonClass<MailReportSystem> {
  FIELDS(SingletonClass, _supportAddress)
  static void SendReport() { Instance()->SendEmail(); }
  static bool HasAddress() { return !Instance()->_supportAddress.empty(); }
  static std::string ProductID();  // the edition's, not the program's
  void SendEmail() const;
  std::string ConstructReport() const;

 private:
  std::string _supportAddress;
};

}  // namespace lumo
