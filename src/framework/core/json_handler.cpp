/*
 * Changes letter case, fills text patterns, and moves objects to and from JSON text and the
 * preferences. JsonText parses as soon as it is made but keeps an error to itself until Object()
 * throws it. Read and Load call Object() inside their try blocks, so a bad text ends as false.
 * They reach the object through a Form, whose two functions hide its type.
 */
#include "framework/core/json_handler.h"

#include <charconv>

namespace lumo {

// A letter with an accent is 0xC3 and a byte; both cases differ in one bit, as those of plain letters do.
static std::string WithCase(std::string text, bool isUpper) {
  // The case bit is set before the test, so one range serves both cases: Ä is C3 84, becomes C3 A4
  // and passes as ä. The multiplication sign, C3 97, would turn into the division sign, C3 B7, and
  // ß, C3 9F, into ÿ, C3 BF; the limits leave both pairs as they are.
  constexpr unsigned char kAccented = 0xC3, kCase = 0x20, kTimes = 0xB7;
  unsigned char before = 0;
  for (char& c : text) {
    const unsigned char byte = static_cast<unsigned char>(c), small = byte | kCase;
    const bool isLetter =
        before == kAccented ? small >= 0xA0 && small < 0xBF && small != kTimes : small >= 'a' && small <= 'z';
    if (isLetter) c = static_cast<char>(isUpper ? small & ~kCase : small);
    before = byte;
  }
  return text;
}

std::string StringUtils::InLowerCase(std::string text) { return WithCase(std::move(text), false); }
std::string StringUtils::InUpperCase(std::string text) { return WithCase(std::move(text), true); }

std::string StringUtils::FirstCharToUpper(const std::string& input) {
  if (input.empty()) throw std::invalid_argument("input cannot be empty (input)");
  const size_t first = input.starts_with('\xC3') ? 2 : 1;
  // For a text that is a lone 0xC3 byte, first is 2 but the size is 1; without min the second
  // substr would throw.
  return InUpperCase(input.substr(0, first)) + InLowerCase(input.substr(std::min(first, input.size())));
}

std::string StringUtils::Colorize(const std::string& text, const std::string& color, bool bold) {
  return "<color=" + color + ">" + (bold ? "<b>" + text + "</b>" : text) + "</color>";
}

std::string StringUtils::Fill(const std::string& pattern, const std::vector<std::string>& values) {
  std::string text;
  for (size_t i = 0; i < pattern.size(); ++i) {
    size_t end = pattern[i] == '{' ? pattern.find('}', i) : std::string::npos;
    // from_chars leaves index alone when it finds no number, so values.size() stands for "no such
    // value". With two values {1} is replaced, while {2} and {name} are copied as they stand.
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
  // Both functions keep the object's address, not a copy, so the object must outlive the form.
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
  // The test for an object runs only after a successful parse, so a parse error keeps its own
  // message.
  if (Data::TryParse(text, json._data, &json._error) && !json._data.IsObject()) json._error = "an object is wanted";
  return json;
}

static size_t CountValues(const Data& data) {
  // Containers count as well as what they hold: {"a":[1,2]} gives 4, so Refuse(3) rejects it and
  // Refuse(4) lets it pass.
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
    // The stored text is already in json when reading fails; clearing it keeps the caller from
    // using a text that was not accepted.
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
