#include "framework/unused/text_processor.h"

namespace lumo {

REGISTER_TYPE(TextPreProcessorMediator)
REGISTER_TYPE(TextProcessorComponent)

void TextPreProcessorMediator::RegisterTextPreProcessor(std::shared_ptr<ITextProcessor> textProcessor) {
  _textProcessor = std::move(textProcessor);
  _textProcessor->OnTextUpdate.Add(this, &TextPreProcessorMediator::UpdateText);
}

bool TextPreProcessorMediator::ProcessText(const std::string& key, std::string& processedText) const {
  if (_textProcessor) return _textProcessor->ProcessText(key, processedText);
  processedText = key;
  return false;
}

void TextProcessorComponent::OnEnable() {
  _textPreProcessorSO->TextUpdateEvent.Add(this, &TextProcessorComponent::Refresh);
  Refresh();
}

void TextProcessorComponent::OnDisable() {
  _textPreProcessorSO->TextUpdateEvent.Remove(this, &TextProcessorComponent::Refresh);
}

void TextProcessorComponent::Refresh() {
  std::string text;
  if (!_textPreProcessorSO->ProcessText(_textKey, text)) text = _defaultText;
  if (text.empty()) text = "Error";
  _textComponent->text = text;
  _onTextUpdateEvent.Raise(text);
}

}  // namespace lumo
