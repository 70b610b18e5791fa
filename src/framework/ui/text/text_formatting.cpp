#include "framework/ui/text/text_formatting.h"

namespace lumo {

void ReplaceAll(std::string& text, const std::string& what, const std::string& with) {
  if (what.empty()) throw std::invalid_argument("a text to replace cannot be empty");
  for (size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += with.size())
    text.replace(at, what.size(), with);
}

std::string RichTextFormatterUtility::GetColorString(Color color) {
  std::string text = color.ToHtml();
  return text.size() == 7 ? text + "FF" : text;
}

RichTextColorFormatter::RichTextColorFormatter(std::string startToken, std::string endToken,
                                               const std::string& hexColor)
    : _startToken(std::move(startToken)), _endToken(std::move(endToken)) {
  if (!Color::TryParse(hexColor, _textColor)) Log::Warning("Unable To Parse Color Value from hex " + hexColor);
}

std::string RichTextColorFormatter::FormatString(std::string textToFormat) const {
  ReplaceAll(textToFormat, _startToken, RichTextFormatterUtility::GetColorStartMarkup(_textColor));
  ReplaceAll(textToFormat, _endToken, RichTextFormatterUtility::GetColorEndMarkup());
  return textToFormat;
}

}  // namespace lumo
