/*
 * Cleans names for analytics and lets a typed parameter hand itself to a logger. Cleaning runs in
 * a fixed order: spaces, length, leading digits, other characters, and last a substitute for an
 * empty result.
 */
#include "framework/core/analytics/game_parameters.h"

#include "framework/core/analytics/event_logger.h"

namespace lumo {

template <class T>
void BaseParameter<T>::UserParameter(IEventLogger& logger) const {
  logger.HandleParameter(*this);
}
// The template's body is only in this file, so each value type in use has to be instantiated here.
template class BaseParameter<std::string>;
template class BaseParameter<int64_t>;
template class BaseParameter<double>;

// How many bytes at the start are a decimal digit of any script.
static size_t LeadingDigit(std::string_view text) {
  if (text.empty()) return 0;
  // Reads past the end give 0, so a character cut off at the end of the text causes no access
  // outside it.
  auto byte = [&](size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0; };
  if (std::isdigit(byte(0))) return 1;
  int code = 0;
  size_t length = 0;
  // Two-byte form: the bytes d9 a0 give 0x640 | 0x20 = 0x660, the first entry of the table, so 2
  // is returned.
  if ((byte(0) & 0xe0) == 0xc0) code = (byte(0) & 0x1f) << 6 | (byte(1) & 0x3f), length = 2;
  if ((byte(0) & 0xf0) == 0xe0) code = (byte(0) & 0x0f) << 12 | (byte(1) & 0x3f) << 6 | (byte(2) & 0x3f), length = 3;
  static const int zeros[] = {0x660, 0x6f0, 0x7c0, 0x966, 0x9e6, 0xa66,  0xae6,  0xb66,  0xbe6,  0xc66, 0xce6,
                              0xd66, 0xde6, 0xe50, 0xed0, 0xf20, 0x1040, 0x1090, 0x17e0, 0x1810, 0xff10};
  for (int zero : zeros)
    if (code >= zero && code < zero + 10) return length;
  return 0;
}

// As phones count: a character beyond the first 65536 is two.
static size_t BytesOfCharacters(std::string_view text, int characters) {
  size_t at = 0;
  for (; at < text.size(); ++at) {
    auto byte = static_cast<unsigned char>(text[at]);
    // Continuation bytes don't count, so the cut falls before a whole character. With 39 letters
    // and then a four-byte character, 1 - 2 is negative and the result is 39.
    if ((byte & 0xc0) != 0x80) characters -= byte >= 0xf0 ? 2 : 1;
    if (characters < 0) break;
  }
  return at;
}

std::string LoggerNameValidator::ValidateName(const std::string& name) {
  std::string clean = name, reasons;
  if (std::erase(clean, ' ') > 0) reasons += "have space characters, ";
  // Spaces are already gone and don't use up the 40, but leading digits still do: "1" and 40
  // letters end as 39 letters.
  if (size_t most = BytesOfCharacters(clean, 40); most < clean.size()) {
    clean.resize(most);
    reasons += "be longer than 40 characters, ";
  }
  if (LeadingDigit(clean)) {
    while (size_t digit = LeadingDigit(clean)) clean.erase(0, digit);
    reasons += "start with number, ";
  }
  // The cast matters because isalnum is undefined for negative char values.
  auto isOther = [](char c) { return !std::isalnum(static_cast<unsigned char>(c)) && c != '_'; };
  if (std::erase_if(clean, isOther) > 0) reasons += "contain non alphanumeric characters other than underscore (_), ";
  // A name such as "123" has nothing left by now and becomes "Null".
  if (clean.empty()) {
    clean = "Null";
    reasons += "Be Empty, ";
  }
  if (!reasons.empty()) {
    Log::Error("InvalidParameterName, Parameter name: " + name + " should not: " + reasons +
               " Replaced with: " + clean);
  }
  return clean;
}

}  // namespace lumo
