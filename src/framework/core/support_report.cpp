#include "framework/core/support_report.h"

#include "engine/core/base64.h"
#include "framework/core/remote/remote_config_manager.h"

namespace lumo {

REGISTER_TYPE(MailReportSystem)
REGISTER_TYPE(IssueReportDataCollector)

std::string MailReportSystem::ConstructReport() const {
  std::string line;
  for (int i = 0; i < 38; ++i) line += "—";
  return "Product ID: " + Device::AppId() + "\nDevice ID: " + Device::Id() + "\nApp version: " + Device::AppVersion() +
         "\nOperation system: " + Device::OperatingSystem() + "\nDevice Model: " + Device::Model() +
         "\nDescribe your problem below this line: \n" + line + "\n\n";
}

void MailReportSystem::SendEmail() const {
  if (_supportAddress.empty()) return;
  DeviceServices::OpenUrl("mailto:" + _supportAddress +
                          "?subject=" + Http::Encode("I am having an issue with the app") +
                          "&body=" + Http::Encode(ConstructReport()));
}

IssueReportData IssueReportDataCollector::CollectData() const {
  IssueReportData data;
  data.CloudUserID = RemoteConfigManager::UserInstallationID();
  _serverInitData->GetDeviceID(data.RemoteDeviceID);
  return data;
}

void IssueReportDataCollector::StartReport() {
  std::string json;
  if (!_reportURL.empty() && JsonHandler::TrySerializeObjectToJson(CollectData(), json)) {
    Log::Info(json);
    DeviceServices::OpenUrl(_reportURL + "?ReportData=" + ToBase64(json));
  }
  MailReportSystem::SendReport();
}

}  // namespace lumo
