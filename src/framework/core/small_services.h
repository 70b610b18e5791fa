#pragma once

#include <array>
#include <atomic>

#include "framework/core/persistent_variable.h"

namespace lumo {

// Seasonal particles that can be taken away.
struct PauseableParticle {
  Ref<ParticleSystem> Particle;
  RECORD(Particle)
  void Show() { Particle->SetActive(true); }
  void Hide() { Particle->SetActive(false); }
};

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

// The place of an advertising service: it answers that no advert is ready.
class ManagerAds : public Component {
 public:
  static inline Ref<ManagerAds> instance;
  static inline Event<> CallBack_InterstitialLoadFailed, CallBack_InterstitialShowFailed, CallBack_InterstitialClosed,
      CallBack_InterstitialLoaded, CallBack_InterstitialOpen;
  static inline Event<> CallBack_RewardVideoLoadFailed, CallBack_RewardVideoShowFailed, CallBack_RewardVideoClosed,
      CallBack_RewardVideoRewarded, CallBack_RewardVideoOpen, CallBack_RewardVideoLoaded;
  static inline bool isRewardAdLoaded = false;
  PersistentString userID;
  std::string statusText;

  // A service calls this from any thread; listeners hear it on the main one.
  void Tell(const Event<>& event);
  static bool ShowInterstitial() { return instance && instance->ShowInterstitialAd(); }
  bool ShowInterstitialAd();
  static bool IsRewordAdsLoaded() { return false; }

  ManagerAds();
  void OnWake() override { instance = this; }
  void OnUpdate() override;

 private:
  static constexpr std::array kEvents{
      &CallBack_InterstitialLoadFailed, &CallBack_InterstitialShowFailed, &CallBack_InterstitialClosed,
      &CallBack_InterstitialLoaded,     &CallBack_InterstitialOpen,       &CallBack_RewardVideoLoadFailed,
      &CallBack_RewardVideoShowFailed,  &CallBack_RewardVideoClosed,      &CallBack_RewardVideoRewarded,
      &CallBack_RewardVideoOpen,        &CallBack_RewardVideoLoaded};
  std::array<std::atomic<bool>, kEvents.size()> _isTold{};
};

}  // namespace lumo
