/*
 * Holds the facts of an issue report and the component that collects and sends them.
 */
#pragma once

#include "framework/core/server/server_answers.h"

namespace lumo {

// The device facts are read by the member initializers when a record is made; ProductID,
// RemoteDeviceID and CloudUserID start empty and are filled by CollectData. A new field must also
// join RECORD to reach the JSON.
struct IssueReportData {
  std::string ProductID;
  std::string AppVersion = Device::AppVersion();
  std::string OperatingSystem = Device::OperatingSystem();
  std::string DeviceModel = Device::Model();
  std::string LocalDeviceID = Device::Id();
  int SystemMemorySize = Device::MemoryMegabytes();
  int GraphicsMemorySize = Device::GraphicsMemoryMegabytes();
  std::string RemoteDeviceID, CloudUserID;
  RECORD(ProductID, AppVersion, OperatingSystem, DeviceModel, LocalDeviceID, SystemMemorySize, GraphicsMemorySize,
         RemoteDeviceID, CloudUserID)
};

// Opens the maker's page for reports with the same facts in its address, and then the letter.
class IssueReportDataCollector : public Component {
  FIELDS(Component, _serverInitData, _reportURL)
  METHODS(Component, StartReport)
  void StartReport();
  // Speaks for the page only: StartReport sends the mail report even when this is false.
  bool HasAddress() const { return !_reportURL.empty(); }

 private:
  IssueReportData CollectData() const;
  Ref<ServerInitData> _serverInitData;
  std::string _reportURL;
};

}  // namespace lumo
