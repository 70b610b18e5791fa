#pragma once

#include "engine/engine.h"

namespace lumo {

// For words that come from outside, such as a server's: no markup, and what doesn't fit the label's place even in its
// smallest size is cut off.
void SetForeignText(const Ref<Label>& label, const std::string& text);

void ReplaceAll(std::string& text, const std::string& what, const std::string& with);

// Tags that rich labels understand.
class RichTextFormatterUtility {
 public:
  static std::string GetColorString(Color color);  // #RRGGBBAA
  static std::string GetColorStartMarkup(Color color) { return "<color=" + GetColorString(color) + ">"; }
  static std::string GetColorEndMarkup() { return "</color>"; }
  static std::string WrapInColorString(const std::string& text, Color color) {
    return GetColorStartMarkup(color) + text + GetColorEndMarkup();
  }
  static std::string GetLinkMarkup(const std::string& linkID) { return "<link=\"" + linkID + "\">"; }
  static std::string GetLinkEndMarkup() { return "</link>"; }
};

// One place in a template text, and what stands there.
class StringFormatBase : public DataAsset {
 public:
  virtual std::string key() const = 0;
  virtual std::string value() const = 0;
};

// Turns two tokens of a text into a colour.
class RichTextColorFormatter {
 public:
  RichTextColorFormatter(std::string startToken, std::string endToken, const std::string& hexColor);
  std::string FormatString(std::string textToFormat) const;
  std::string GetColorString() const { return RichTextFormatterUtility::GetColorString(_textColor); }

 private:
  std::string _startToken, _endToken;
  Color _textColor = Color::Clear;
};

}  // namespace lumo
