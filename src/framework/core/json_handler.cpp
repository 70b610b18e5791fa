#include "framework/core/json_handler.h"

#include <charconv>

namespace lumo {

std::string StringUtils::InLowerCase(std::string text) {
  for (char& c : text) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
  return text;
}

std::string StringUtils::InUpperCase(std::string text) {
  for (char& c : text) c = static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
  return text;
}

std::string StringUtils::FirstCharToUpper(const std::string& input) {
  if (input.empty()) throw std::invalid_argument("input cannot be empty (input)");
  return InUpperCase(input.substr(0, 1)) + InLowerCase(input.substr(1));
}

std::string StringUtils::Colorize(const std::string& text, const std::string& color, bool bold) {
  return "<color=" + color + ">" + (bold ? "<b>" + text + "</b>" : text) + "</color>";
}

std::string StringUtils::Fill(const std::string& pattern, const std::vector<std::string>& values) {
  std::string text;
  for (size_t i = 0; i < pattern.size(); ++i) {
    size_t end = pattern[i] == '{' ? pattern.find('}', i) : std::string::npos;
    size_t index = values.size();
    if (end != std::string::npos) std::from_chars(&pattern[i] + 1, &pattern[end], index);
    if (index < values.size()) {
      text += values[index];
      i = end;
    } else {
      text += pattern[i];
    }
  }
  return text;
}

JsonHandler::Form JsonHandler::FormOf(void* object, const TypeInfo& type) {
  auto read = [object, &type](const Data& data) {
    ReadContext context;
    context.ignoreUnknown = context.appendLists = true;
    ReadRecord(object, type, data, context);
  };
  return {type.name, [object, &type] { return WriteRecord(object, type); }, read};
}

JsonText JsonText::Read(std::string_view text) {
  JsonText json;
  json._error.clear();
  if (Data::TryParse(text, json._data, &json._error) && !json._data.IsObject()) json._error = "an object is wanted";
  return json;
}

static size_t CountValues(const Data& data) {
  size_t count = 1;
  for (auto& item : data.Items()) count += CountValues(item);
  for (auto& member : data.Members()) count += CountValues(member.second);
  return count;
}

void JsonText::Refuse(size_t manyValues) {
  if (CountValues(_data) > manyValues) _error = "it holds too many values";
}

const Data& JsonText::Object() const {
  if (!_error.empty()) throw DataError(_error);
  return _data;
}

bool JsonHandler::Write(const Form& form, Formatting formatting, std::string& json) {
  json = form.write().ToText(formatting == Formatting::Indented);
  return true;
}

bool JsonHandler::Read(const JsonText& json, const Form& form, bool logError) {
  try {
    form.read(json.Object());
    return true;
  } catch (const std::exception& error) {
    if (logError) Log::Warning("Unable To Deserialize Data " + form.name + " Error: " + error.what());
    return false;
  }
}

bool JsonHandler::Load(const std::string& key, const Form& form, Formatting formatting, std::string& json) {
  if (!Preferences::Has(key)) return Write(form, formatting, json);
  try {
    json = Preferences::GetString(key);
    form.read(JsonText(json).Object());
    return true;
  } catch (const std::exception& error) {
    Log::Warning("Unable To Load " + form.name + " from Memory, Error: " + error.what());
    json.clear();
    return false;
  }
}

bool JsonHandler::Save(const std::string& key, const Form& form, Formatting formatting, std::string& json) {
  Write(form, formatting, json);
  Preferences::SetString(key, json);
  Preferences::Save();
  return true;
}

}  // namespace lumo
