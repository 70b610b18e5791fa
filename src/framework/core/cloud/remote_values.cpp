#include <sstream>

#include "engine/core/strings.h"
#include "framework/core/cloud/cloud_services.h"
#include "framework/core/json_handler.h"

namespace lumo {

// A person sets values here, one a line: key = value. Made when it is missing, with all keys that the app knows.
static constexpr const char* kFile = "cloud/remote_values.txt";

static PerRun<std::vector<RemoteValue>> defaults, values;

std::optional<bool> RemoteValue::AsBool() const {
  std::string word = StringUtils::InLowerCase(text);
  if (word == "true" || word == "1") return true;
  if (word == "false" || word == "0") return false;
  return std::nullopt;
}

std::optional<int64_t> RemoteValue::AsInteger() const { return ParseNumber<int64_t>(text); }
std::optional<double> RemoteValue::AsNumber() const { return ParseNumber<double>(text); }

void CloudServices::SetRemoteDefaults(std::vector<RemoteValue> newDefaults) {
  std::set<std::string> keys;
  for (auto& value : newDefaults)
    if (!keys.insert(value.key).second) throw std::invalid_argument("\"" + value.key + "\" is declared twice");
  defaults = std::move(newDefaults);
}

static std::string Template() {
  std::string text =
      "# Values of the remote configuration. Take away a # to set one; it holds from the next start on.\n";
  for (auto& value : defaults) text += "#" + value.key + " = " + value.text + "\n";
  return text;
}

// Throws with the line that can't be read.
static std::vector<RemoteValue> ReadValues(const std::string& file) {
  std::vector<RemoteValue> read;
  std::istringstream lines(file);
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    ++number;
    line = std::string(Trimmed(line));
    if (line.empty() || line[0] == '#') continue;
    size_t sign = line.find('=');
    if (sign == std::string::npos)
      throw std::runtime_error(std::string(kFile) + ":" + std::to_string(number) + ": there is no \"=\"");
    read.push_back({std::string(Trimmed(line.substr(0, sign))), std::string(Trimmed(line.substr(sign + 1))),
                    RemoteValue::Origin::Remote});
  }
  return read;
}

static void Activate(const std::string& file) {
  values = ReadValues(file);
  for (auto& value : defaults)
    if (std::ranges::find(values, value.key, &RemoteValue::key) == values.end()) values.push_back(value);
}

void CloudServices::FetchRemoteValues(float, float, Callback<std::string> done) {
  auto file = std::make_shared<std::string>();
  auto read = [file, empty = Template()] {
    if (!Files::Read(kFile, *file)) Files::Write(kFile, empty);
  };
  App::OnWorker(read, [file, done] {
    std::string problem;
    try {
      Activate(*file);
    } catch (const std::exception& error) {
      problem = error.what();
    }
    done(problem);
  });
}

const std::vector<RemoteValue>& CloudServices::RemoteValues() { return values; }

}  // namespace lumo
