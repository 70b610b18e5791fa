/*
 * Gathers product, device and user facts into one record, opens the report page with them as
 * Base64 JSON in its address, and then starts the mail report.
 */
#include "framework/core/issue_report.h"

#include "engine/core/base64.h"
#include "framework/core/remote/remote_config_manager.h"
#include "framework/core/support_report.h"

namespace lumo {

REGISTER_TYPE(IssueReportDataCollector)

IssueReportData IssueReportDataCollector::CollectData() const {
  IssueReportData data;
  data.ProductID = MailReportSystem::ProductID();
  data.CloudUserID = RemoteConfigManager::UserInstallationID();
  _serverInitData->GetDeviceID(data.RemoteDeviceID);
  return data;
}

void IssueReportDataCollector::StartReport() {
  std::string json;
  // An empty address or a failed serialization skips only the page; the mail report follows either
  // way.
  if (!_reportURL.empty() && JsonHandler::TrySerializeObjectToJson(CollectData(), json)) {
    Log::Info(json);
    DeviceServices::OpenUrl(_reportURL + "?ReportData=" + ToBase64(json));
  }
  MailReportSystem::SendReport();
}

}  // namespace lumo
