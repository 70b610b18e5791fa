/*
 * Stands between an advertising service and the game's listeners. The events are static, so
 * listeners can subscribe without an instance, while the marks that Tell sets and OnUpdate clears
 * belong to the component.
 */
#pragma once

#include <array>
#include <atomic>

#include "framework/core/persistent_variable.h"

namespace lumo {

// The place of an advertising service: it answers that no advert is ready.
class ManagerAds : public Component {
 public:
  // The last one to wake replaces any earlier one.
  static inline Ref<ManagerAds> instance;
  static inline PerRun<Event<>> CallBack_InterstitialLoadFailed, CallBack_InterstitialShowFailed,
      CallBack_InterstitialClosed, CallBack_InterstitialLoaded, CallBack_InterstitialOpen;
  static inline PerRun<Event<>> CallBack_RewardVideoLoadFailed, CallBack_RewardVideoShowFailed,
      CallBack_RewardVideoClosed, CallBack_RewardVideoRewarded, CallBack_RewardVideoOpen, CallBack_RewardVideoLoaded;
  // Changed just before the matching event is raised, so listeners already see the new value.
  static inline PerRun<bool> isRewardAdLoaded = false;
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
  // An event's place here is also its place in _isTold. OnUpdate raises in this order, whatever
  // the order of the calls to Tell.
  static constexpr std::array kEvents{
      &CallBack_InterstitialLoadFailed, &CallBack_InterstitialShowFailed, &CallBack_InterstitialClosed,
      &CallBack_InterstitialLoaded,     &CallBack_InterstitialOpen,       &CallBack_RewardVideoLoadFailed,
      &CallBack_RewardVideoShowFailed,  &CallBack_RewardVideoClosed,      &CallBack_RewardVideoRewarded,
      &CallBack_RewardVideoOpen,        &CallBack_RewardVideoLoaded};
  // Atomic, because Tell may write on one thread while OnUpdate reads on another.
  std::array<std::atomic<bool>, kEvents.size()> _isTold{};
};

}  // namespace lumo
