/*
 * Refuses interstitials and passes a service's events on to listeners. Tell marks an event, and
 * the next OnUpdate raises it.
 */
#include "framework/unused/manager_ads.h"

#include <cstdio>

namespace lumo {

REGISTER_TYPE(ManagerAds)

static std::string NewGuid() {
  RandomGenerator random(Random::NewSeed());
  uint64_t high = random.Next(), low = random.Next();
  char text[40];
  // The fixed 4 and the 0x8000 mark a random UUID of version 4.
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

// Several calls before the next update count as one; an event outside kEvents throws.
void ManagerAds::Tell(const Event<>& event) { _isTold.at(std::ranges::find(kEvents, &event) - kEvents.begin()) = true; }

void ManagerAds::OnUpdate() {
  for (size_t i = 0; i < kEvents.size(); ++i) {
    // Reads and clears in one step, so a Tell that arrives during Raise is kept for the next
    // update.
    if (!_isTold[i].exchange(false)) continue;
    Event<>* event = kEvents[i];
    if (event == &CallBack_RewardVideoLoadFailed || event == &CallBack_RewardVideoShowFailed) isRewardAdLoaded = false;
    if (event == &CallBack_RewardVideoLoaded) isRewardAdLoaded = true;
    event->Raise();
  }
}

}  // namespace lumo
