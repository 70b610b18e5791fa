#include "framework/ui/text/text_formatting.h"

#include "engine/core/strings.h"

namespace lumo {

static bool IsInItsPlace(const Ref<Label>& label) {
  constexpr float tolerance = 0.05f;
  const Vec2 room = RectOf(*label) ? RectOf(*label)->LocalRect().Size() : label->area, size = label->TextSize();
  return size.x <= room.x + tolerance && size.y <= room.y + tolerance;
}

void SetForeignText(const Ref<Label>& label, const std::string& text) {
  constexpr size_t longest = 2000;  // bytes; nobody reads more there, and measuring takes its time
  label->rich = false;
  label->text = text.substr(0, longest);
  if (text.size() <= longest && IsInItsPlace(label)) return;
  std::vector<size_t> ends;  // of each character
  for (size_t at = 1; at <= std::min(text.size(), longest); ++at)
    if (at == text.size() || (text[at] & 0xC0) != 0x80) ends.push_back(at);
  auto showFirst = [&](size_t count) {
    label->text = std::string(Trimmed(std::string_view(text).substr(0, count ? ends[count - 1] : 0))) + "…";
  };
  size_t least = 0, most = ends.size();
  while (least < most) {
    const size_t middle = (least + most + 1) / 2;
    showFirst(middle);
    IsInItsPlace(label) ? least = middle : most = middle - 1;
  }
  showFirst(least);
}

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
