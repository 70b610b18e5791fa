#include "framework/core/small_services.h"

#include <cstdio>

namespace lumo {

REGISTER_TYPE(TextPreProcessorMediator)
REGISTER_TYPE(TextProcessorComponent)
REGISTER_TYPE(ManagerAds)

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

static std::string NewGuid() {
  RandomGenerator random(Random::NewSeed());
  uint64_t high = random.Next(), low = random.Next();
  char text[40];
  std::snprintf(text, sizeof text, "%08x-%04x-4%03x-%04x-%012llx", static_cast<unsigned>(high >> 32),
                static_cast<unsigned>(high >> 16 & 0xffff), static_cast<unsigned>(high & 0xfff),
                static_cast<unsigned>(low >> 48 & 0x3fff) | 0x8000,
                static_cast<unsigned long long>(low & 0xffffffffffff));
  return text;
}

ManagerAds::ManagerAds() : userID("Player_UserID", NewGuid()) {}

bool ManagerAds::ShowInterstitialAd() {
  statusText = "Interstitial ad is not ready yet";
  return false;
}

void ManagerAds::Tell(const Event<>& event) { _isTold.at(std::ranges::find(kEvents, &event) - kEvents.begin()) = true; }

void ManagerAds::OnUpdate() {
  for (size_t i = 0; i < kEvents.size(); ++i) {
    if (!_isTold[i].exchange(false)) continue;
    Event<>* event = kEvents[i];
    if (event == &CallBack_RewardVideoLoadFailed || event == &CallBack_RewardVideoShowFailed) isRewardAdLoaded = false;
    if (event == &CallBack_RewardVideoLoaded) isRewardAdLoaded = true;
    event->Raise();
  }
}

}  // namespace lumo
