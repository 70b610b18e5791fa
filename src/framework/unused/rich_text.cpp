/*
 * Changes label texts, fits a frame to them and finds tapped links. Format assets pair a key with
 * a plain value or a markup tag, and ReplaceString puts the values in place of the keys. The two
 * components that rewrite a label do so through UpdateText, which OnEnable calls with _textValue
 * if asked to.
 */
#include "framework/unused/rich_text.h"

#include "framework/core/json_handler.h"

namespace lumo {

REGISTER_TYPE(FormatStringData)
REGISTER_TYPE(ColorFormatData)
REGISTER_TYPE(LinkFormatData)
REGISTER_TYPE(RichTextStringFormater)
REGISTER_TYPE(RichTextToFirstUppercase)
REGISTER_TYPE(TextContainerProcessor)
REGISTER_TYPE(TextLinkClickDetector)

template <class T>
static Ref<T> Keep(std::unique_ptr<T> made) {
  // Taken before the move, which leaves made empty.
  Ref<T> asset = made.get();
  Assets::Add(std::move(made));
  return asset;
}

Ref<FormatStringData> FormatStringData::CreateNew(std::string key, std::string value) {
  auto made = std::make_unique<FormatStringData>();
  made->_key = std::move(key);
  made->_value = std::move(value);
  return Keep(std::move(made));
}

Ref<ColorFormatData> ColorFormatData::CreateNew(std::string key, Color color) {
  auto made = std::make_unique<ColorFormatData>();
  made->_key = std::move(key);
  made->_color = color;
  return Keep(std::move(made));
}

// One asset gives one tag, so a coloured stretch needs two, the second with _isColorEnd set.
std::string ColorFormatData::value() const {
  return _isColorEnd ? RichTextFormatterUtility::GetColorEndMarkup()
                     : RichTextFormatterUtility::GetColorStartMarkup(_color);
}

std::string LinkFormatData::value() const {
  return _isLinkEnd ? RichTextFormatterUtility::GetLinkEndMarkup() : RichTextFormatterUtility::GetLinkMarkup(_linkID);
}

std::string RichTextStringFormater::ReplaceString(std::string text) const {
  for (auto& entry : arrayFormatSystem) ReplaceAll(text, entry->key(), entry->value());
  return text;
}

void RichTextStringFormater::OnEnable() {
  if (_updateOnEnable) UpdateText(_textValue);
}

std::string RichTextToFirstUppercase::ToUpperCaseFirst(const std::string& text) const {
  Log::Info("ToUpperCaseFirst " + text);
  return StringUtils::FirstCharToUpper(text);
}

void RichTextToFirstUppercase::OnEnable() {
  if (_updateOnEnable) UpdateText(_textValue);
}

void TextContainerProcessor::SetText(const std::string& newText) {
  _textComponent->text = newText;
  UpdateContainerProportion();
}

void TextContainerProcessor::UpdateContainerProportion() {
  // Skips the continuation bytes of UTF-8, so a two-byte "é" counts as one character.
  auto isFirstByte = [](char c) { return (c & 0xC0) != 0x80; };
  auto length = static_cast<float>(std::ranges::count_if(_textComponent->text, isFirstByte));
  // With the default sizes, 10 characters give 3.8 and 20 give 7.6, cut to 5. The padding is added
  // after the limits, so the frame can be wider than _maxRectWidth.
  float width = std::clamp(_textToRextSizeRatio * length, _minRectWidth, _maxRectWidth) + _widthPading;
  _containerRT->SetSize({width, _containerRT->Size().y});
}

void TextLinkClickDetector::OnWake() {
  if (!_richTextUI) _richTextUI = Get<Label>();
}

void TextLinkClickDetector::OnPointerClick(PointerEvent& eventData) {
  Log::Info("OnPointerClick");
  int index = _richTextUI->LinkIndexAt(eventData.worldPosition);
  if (index < 0) return;
  auto link = std::ranges::find(_linkIDDataList, index, &LinkIDData::LinkIndex);
  // A link without an entry in the list is only logged; onClick isn't raised.
  if (link == _linkIDDataList.end()) return Log::Info("Unable to find link data with ID: " + std::to_string(index));
  if (_callImmediately) DeviceServices::OpenUrl(link->LinkURL);
  onClick.Raise(*link);
}

}  // namespace lumo
