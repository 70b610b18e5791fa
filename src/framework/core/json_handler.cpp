#include "framework/core/json_handler.h"

namespace lumo {

std::string StringUtils::FirstCharToUpper(const std::string& input) {
  if (input.empty()) throw std::invalid_argument("input cannot be empty (input)");
  std::string text = input;
  for (char& c : text) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
  text[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(text[0])));
  return text;
}

std::string StringUtils::Colorize(const std::string& text, const std::string& color, bool bold) {
  return "<color=" + color + ">" + (bold ? "<b>" + text + "</b>" : text) + "</color>";
}

bool JsonHandler::Write(const void* object, const TypeInfo& type, Formatting formatting, std::string& json) {
  json = WriteRecord(object, type).ToText(formatting == Formatting::Indented);
  return true;
}

static void ReadText(const std::string& json, void* object, const TypeInfo& type) {
  ReadContext context;
  context.ignoreUnknown = context.appendLists = true;
  ReadRecord(object, type, Data::Parse(json), context);
}

bool JsonHandler::Read(const std::string& json, void* object, const TypeInfo& type, bool logError) {
  try {
    ReadText(json, object, type);
    return true;
  } catch (const std::exception& error) {
    if (logError) Log::Warning("Unable To Deserialize Data " + type.name + " Error: " + error.what());
    return false;
  }
}

bool JsonHandler::Load(const std::string& key, void* object, const TypeInfo& type, Formatting formatting, std::string& json) {
  if (!Preferences::Has(key)) return Write(object, type, formatting, json);
  try {
    json = Preferences::GetString(key);
    ReadText(json, object, type);
    return true;
  } catch (const std::exception& error) {
    Log::Warning("Unable To Load " + type.name + " from Memory, Error: " + error.what());
    json.clear();
    return false;
  }
}

bool JsonHandler::Save(const std::string& key, const void* object, const TypeInfo& type, Formatting formatting, std::string& json) {
  Write(object, type, formatting, json);
  Preferences::SetString(key, json);
  if (Preferences::Save()) return true;
  Log::Warning("Unable To Save " + type.name + " to Memory, Error: the preferences can't be written");
  json.clear();
  return false;
}

}  // namespace lumo
