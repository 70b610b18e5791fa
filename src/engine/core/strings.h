/*
 * Parses numbers and trims blanks without copying the text; Trimmed returns a view into what it
 * was given, so that text must outlive the result.
 */
#pragma once

#include <charconv>
#include <optional>
#include <string_view>

namespace lumo {

// None unless all of the text is the number.
template <class T>
std::optional<T> ParseNumber(std::string_view text) {
  T number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // "12px" stops at the p and gives none.
  return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

inline std::string_view Trimmed(std::string_view text) {
  constexpr const char* blanks = " \t\r\n";
  size_t first = text.find_first_not_of(blanks);
  return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

}  // namespace lumo
