#pragma once

#include "framework/ui/text/text_formatting.h"

namespace lumo {

class FormatStringData : public StringFormatBase {
  FIELDS(DataAsset, _key, _value)
  static Ref<FormatStringData> CreateNew(std::string key, std::string value);
  void SetValue(std::string value) { _value = std::move(value); }
  std::string key() const override { return _key; }
  std::string value() const override { return _value; }

 private:
  std::string _key, _value;
};

class ColorFormatData : public StringFormatBase {
  FIELDS(DataAsset, _key, _isColorEnd, _color)
  static Ref<ColorFormatData> CreateNew(std::string key, Color color);
  void SetValue(Color color) { _color = color; }
  std::string key() const override { return _key; }
  std::string value() const override;

 private:
  std::string _key;
  bool _isColorEnd = false;
  Color _color;
};

class LinkFormatData : public StringFormatBase {
  FIELDS(DataAsset, _key, _isLinkEnd, _linkID)
  std::string key() const override { return _key; }
  std::string value() const override;

 private:
  std::string _key, _linkID;
  bool _isLinkEnd = false;
};

// Fills the places of a template text and shows it on the label beside it.
class RichTextStringFormater : public Component {
  FIELDS(Component, arrayFormatSystem, _updateOnEnable, _textValue)
  std::vector<Ref<StringFormatBase>> arrayFormatSystem;  // applied in this order, each to what the last one made

  void UpdateText(const std::string& text) { Text_TextToModify->text = ReplaceString(text); }
  std::string ReplaceString(std::string text) const;  // throws on an entry without a key
  const std::string& GetStaticText() const { return _textValue; }
  const std::string& GetText() const { return Text_TextToModify->text; }
  void OnWake() override { Text_TextToModify = Get<Label>(); }
  void OnEnable() override;

 private:
  Ref<Label> Text_TextToModify;
  bool _updateOnEnable = false;
  std::string _textValue;
};

class RichTextToFirstUppercase : public Component {
  FIELDS(Component, _updateOnEnable, _textValue)
  void UpdateText(const std::string& text) { _textToModify->text = ToUpperCaseFirst(text); }
  std::string ToUpperCaseFirst(const std::string& text) const;
  void OnWake() override { _textToModify = Get<Label>(); }
  void OnEnable() override;

 private:
  Ref<Label> _textToModify;
  bool _updateOnEnable = false;
  std::string _textValue;
};

// Widens a label's frame with its text. All lengths are world units.
class TextContainerProcessor : public Component {
  FIELDS(Component, _textComponent, _containerRT, _widthPading, _maxRectWidth, _minRectWidth, _textToRextSizeRatio)
  void SetText(const std::string& newText);
  const std::string& GetText() const { return _textComponent->text; }
  void UpdateContainerProportion();

 private:
  Ref<Label> _textComponent;
  Ref<RectTransform> _containerRT;
  float _widthPading = 0;
  float _maxRectWidth = 5, _minRectWidth = 1;
  float _textToRextSizeRatio = 0.38f;  // for each character
};

struct LinkIDData {
  int LinkIndex = 0;  // counted from the label's first link
  std::string LinkID, LinkURL;
  RECORD(LinkIndex, LinkID, LinkURL)
};

// Tells which link of a label was tapped. The label needs an Image beside it that takes the touch.
class TextLinkClickDetector : public Component, public PointerClickHandler {
  FIELDS(Component, _richTextUI, _linkIDDataList, _callImmediately, onClick)
  Event<LinkIDData> onClick;
  void OnWake() override;
  void OnPointerClick(PointerEvent& eventData) override;

 private:
  Ref<Label> _richTextUI;
  std::vector<LinkIDData> _linkIDDataList;
  bool _callImmediately = false;  // opens the link's address, too
};

}  // namespace lumo
