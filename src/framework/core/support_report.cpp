/*
 * Collects details of app and device into a plain text and hands it to the system as a mailto
 * link.
 */
#include "framework/core/support_report.h"

#include "framework/core/application_config.h"

namespace lumo {

REGISTER_TYPE(MailReportSystem)

std::string MailReportSystem::ProductID() {
  return ApplicationConfigProvider::DefaultInstance()->CurrentConfig()->GetBundleID();
}

std::string MailReportSystem::ConstructReport() const {
  std::string line;
  // The dash takes several bytes in UTF-8, so it is appended as a string; a single char couldn't
  // hold it.
  for (int i = 0; i < 38; ++i) line += "—";
  return "Product ID: " + ProductID() + "\nDevice ID: " + Device::Id() + "\nApp version: " + Device::AppVersion() +
         "\nOperation system: " + Device::OperatingSystem() + "\nDevice Model: " + Device::Model() +
         "\nDescribe your problem below this line: \n" + line + "\n\n";
}

void MailReportSystem::SendEmail() const {
  // Without an address no link is opened; HasAddress tells callers beforehand.
  if (_supportAddress.empty()) return;
  // Encoded, since the report's line breaks, spaces and dashes can't stand raw in a link.
  DeviceServices::OpenUrl("mailto:" + _supportAddress +
                          "?subject=" + Http::Encode("I am having an issue with the app") +
                          "&body=" + Http::Encode(ConstructReport()));
}

}  // namespace lumo
