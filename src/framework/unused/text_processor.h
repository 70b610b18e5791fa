#pragma once

#include "engine/engine.h"

namespace lumo {

class ITextProcessor {
 public:
  virtual ~ITextProcessor() = default;
  Event<> OnTextUpdate;
  virtual bool ProcessText(const std::string& key, std::string& processedText) = 0;
};

// Lets a service change the texts of labels that ask for it.
class TextPreProcessorMediator : public DataAsset {
 public:
  Event<> TextUpdateEvent;
  void RegisterTextPreProcessor(std::shared_ptr<ITextProcessor> textProcessor);
  void UpdateText() { TextUpdateEvent.Raise(); }
  bool ProcessText(const std::string& key, std::string& processedText) const;

 private:
  std::shared_ptr<ITextProcessor> _textProcessor;
};

class TextProcessorComponent : public Component {
  FIELDS(Component, _textKey, _defaultText, _textComponent, _textPreProcessorSO, _onTextUpdateEvent)
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Refresh();
  std::string _textKey, _defaultText;
  Ref<Label> _textComponent;
  Ref<TextPreProcessorMediator> _textPreProcessorSO;
  Event<std::string> _onTextUpdateEvent;
};

}  // namespace lumo
