#include "framework/core/cloud/cloud_services.h"

namespace lumo {

void CloudServices::CheckDependencies(std::function<void(bool available)> answer) {
  App::OnWorker([answer = std::move(answer)] { answer(true); }, {});
}

// One line of JSON for each record, so that a person can follow what is sent.
static std::map<std::string, std::string> sent;
static void Append(const std::string& file, Data record) {
  std::string& text = sent[file];
  if (text.empty()) Files::Read(file, text);
  record.Set("at", Data(static_cast<int64_t>(Time::Unix())));
  text += record.ToText() + "\n";
  Files::WriteLater(file, text, {});
}

void CloudServices::LogEvent(const std::string& name, const CloudParameters& parameters) {
  Data record = Data::Object(), values = Data::Object();
  for (auto& [key, value] : parameters) values.Set(key, value);
  record.Set("event", Data(name));
  record.Set("parameters", values);
  Append("cloud/events.jsonl", record);
}

void CloudServices::SetUserProperty(const std::string& name, const std::string& value) {
  Data record = Data::Object();
  record.Set("property", Data(name));
  record.Set("value", Data(value));
  Append("cloud/events.jsonl", record);
}

void CloudServices::ReportCrash(const std::string& kind, const Data& value) {
  Data record = Data::Object();
  record.Set(kind, value);
  Append("cloud/crashes.jsonl", record);
}

std::string CloudServices::InstallationID() { return Device::Id(); }

void CloudServices::DeleteInstallation(Callback<> done) {
  for (auto& [file, text] : sent) Files::Delete(file);
  sent.clear();
  App::OnMainThread([done] { done(); });
}

}  // namespace lumo
