#include "engine/text/rich_text.h"

#include <optional>

#include "engine/core/strings.h"

namespace lumo {
namespace {

constexpr char32_t kBroken = '?';

char32_t NextCharacter(std::string_view text, size_t& at) {
  auto byte = static_cast<unsigned char>(text[at++]);
  if (byte < 0x80) return byte;
  int more = byte >= 0xF0 ? 3 : byte >= 0xE0 ? 2 : 1;
  if (byte < 0xC2 || byte > 0xF4) return kBroken;
  char32_t code = byte & (0x3F >> more);
  for (; more > 0; --more, ++at) {
    if (at >= text.size() || (text[at] & 0xC0) != 0x80) return kBroken;
    code = code << 6 | (text[at] & 0x3F);
  }
  return code;
}

class Parser {
 public:
  explicit Parser(bool withTags) : withTags_(withTags) { result_.styles.emplace_back(); }

  RichText Parse(std::string_view text) {
    result_.characters.reserve(text.size());
    result_.styleOf.reserve(text.size());
    for (size_t at = 0; at < text.size();) {
      if (withTags_ && text[at] == '<' && TakeTag(text, at)) continue;
      char32_t character = NextCharacter(text, at);
      if (character == '\t') character = ' ';
      if (character >= ' ' || character == '\n') Add(character);
    }
    return std::move(result_);
  }

 private:
  void Add(char32_t character) {
    result_.characters.push_back(character);
    result_.styleOf.push_back(style_);
  }

  bool TakeTag(std::string_view text, size_t& at) {
    size_t end = text.find('>', at);
    if (end == std::string_view::npos) return false;
    std::string_view tag = text.substr(at + 1, end - at - 1);
    if (tag == "br" || tag == "br/") {
      Add('\n');
    } else if (!(tag.starts_with('/') ? Close(tag.substr(1)) : Open(tag))) {
      return false;
    }
    at = end + 1;
    return true;
  }

  bool Open(std::string_view tag) {
    size_t equals = tag.find('=');
    std::string_view name = tag.substr(0, equals);
    std::string_view value = equals == std::string_view::npos ? "" : tag.substr(equals + 1);
    if (value.size() >= 2 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);

    TextStyle style = result_.styles[style_];
    if (!Apply(name, value, style)) return false;
    open_.push_back({std::string(name), result_.styles[style_]});
    Use(style);
    return true;
  }

  bool Apply(std::string_view name, std::string_view value, TextStyle& style) {
    if (name == "b") return style.bold = true;
    if (name == "i") return style.italic = true;
    if (name == "color") return style.hasColor = Color::TryParse(value, style.color);
    if (name == "size") return ApplySize(value, style);
    if (name != "link") return false;
    style.link = result_.links++;
    return true;
  }

  static bool ApplySize(std::string_view value, TextStyle& style) {
    style.sizeIsShare = value.ends_with('%');
    if (style.sizeIsShare) value.remove_suffix(1);
    std::optional<float> number = ParseNumber<float>(value);
    if (!number || *number < 0) return false;
    style.size = style.sizeIsShare ? *number / 100 : *number;
    return true;
  }

  // Gives back what the tag had changed, and only that: tags need not be closed in order.
  bool Close(std::string_view name) {
    size_t i = open_.size();
    while (i > 0 && open_[i - 1].name != name) --i;
    if (i == 0) return name == "b" || name == "i" || name == "color" || name == "size" || name == "link";
    TextStyle before = open_[i - 1].before;
    open_.erase(open_.begin() + static_cast<std::ptrdiff_t>(i - 1));

    TextStyle style = result_.styles[style_];
    if (name == "b") style.bold = before.bold;
    if (name == "i") style.italic = before.italic;
    if (name == "link") style.link = before.link;
    if (name == "size") style.size = before.size, style.sizeIsShare = before.sizeIsShare;
    if (name == "color") style.hasColor = before.hasColor, style.color = before.color;
    Use(style);
    return true;
  }

  void Use(const TextStyle& style) {
    style_ = static_cast<uint16_t>(result_.styles.size());
    result_.styles.push_back(style);
  }

  struct OpenTag {
    std::string name;
    TextStyle before;
  };
  bool withTags_;
  RichText result_;
  uint16_t style_ = 0;
  std::vector<OpenTag> open_;
};

}  // namespace

RichText ParseRichText(std::string_view text, bool withTags) { return Parser(withTags).Parse(text); }

}  // namespace lumo
