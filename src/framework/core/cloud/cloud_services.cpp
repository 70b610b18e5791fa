#include "framework/core/cloud/cloud_services.h"

#include <sstream>

namespace lumo {

void CloudServices::CheckDependencies(std::function<void(bool available)> answer) {
  App::OnWorker([answer = std::move(answer)] { answer(true); }, {});
}

static const std::string kEvents = "cloud/events.jsonl", kCrashes = "cloud/crashes.jsonl";

// One line of JSON for each record, so that a person can follow what is sent.
static void Append(const std::string& file, Data record) {
  constexpr size_t kLongest = 1 << 20;
  record.Set("at", Data(static_cast<int64_t>(Time::Unix())));
  Files::AppendLater(file, record.ToText() + "\n", kLongest);
}

void CloudServices::LogEvent(const std::string& name, const CloudParameters& parameters) {
  Data record = Data::Object(), values = Data::Object();
  for (auto& [key, value] : parameters) values.Set(key, value);
  record.Set("event", Data(name));
  record.Set("parameters", values);
  Append(kEvents, record);
}

void CloudServices::SetUserProperty(const std::string& name, const std::string& value) {
  Data record = Data::Object();
  record.Set("property", Data(name));
  record.Set("value", Data(value));
  Append(kEvents, record);
}

void CloudServices::ReportCrash(const std::string& kind, const Data& value) {
  Data record = Data::Object();
  record.Set(kind, value);
  Append(kCrashes, record);
}

std::string CloudServices::InstallationID() { return Device::Id(); }

void CloudServices::DeleteInstallation(Callback<> done) {
  for (auto& file : {kEvents, kCrashes}) Files::Delete(file);  // of earlier runs, too
  App::OnMainThread([done] { done(); });
}

std::vector<std::string> CloudServices::TakeDynamicLinks() {
  constexpr const char* file = "cloud/dynamic_links.txt";
  std::vector<std::string> links;
  std::string text;
  if (!Files::Read(file, text) || !Files::Delete(file)) return links;
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line);) links.push_back(line);
  return links;
}

}  // namespace lumo
