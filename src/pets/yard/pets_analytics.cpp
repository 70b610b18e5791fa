#include "pets/yard/pets_analytics.h"

#include "account/gallery/gallery_popup.h"
#include "framework/core/analytics/analytics_manager.h"
#include "pets/photos/pet_photos.h"

namespace lumo::Pets {

REGISTER_TYPE(MiniGame_PetsAnalytics)

static int RoundedUp(float seconds) { return static_cast<int>(std::ceil(seconds)); }

void MiniGame_PetsAnalytics::OnWake() {
  if (!_instance) _instance = this;
  GalleryPopup::CallBack_OnGalleryOpen.Add(this, [this] { ++_galleryOpened; });
  if (_galleryRendererPets) _galleryRendererPets->OnPhotoTaken.Add(this, [this] { ++_photos_taken; });
}

void MiniGame_PetsAnalytics::OnUpdate() {
  if (!_tracked) return;
  _seconds[*_tracked] += Time::Delta();
  _run.seconds += Time::Delta();
}

void MiniGame_PetsAnalytics::SetGameIDAndType(const std::string& gameID, const std::string& gameType) {
  if (!_instance) return;
  _instance->_gameID = gameID;
  _instance->_gameType = gameType;
}

void MiniGame_PetsAnalytics::TrackYard() {
  if (_instance) _instance->_tracked = kYard;
}

void MiniGame_PetsAnalytics::ResetYardTracking() {
  if (_instance) _instance->_seconds[kYard] = 0;
}

void MiniGame_PetsAnalytics::DeactivateTracking() {
  if (_instance) _instance->_tracked.reset();
}

void MiniGame_PetsAnalytics::YardDistinctItemsUsage(SlotType categorySlotType, const std::string& itemID) {
  if (categorySlotType == SlotType::Necklaces) categorySlotType = SlotType::Clothes;
  if (_instance) _instance->_used[categorySlotType].insert(itemID);
}

GameParameterBuilder MiniGame_PetsAnalytics::GetAnalyticsData() {
  if (!_instance) return {};
  auto used = [](SlotType type) { return static_cast<int>(_instance->_used[type].size()); };
  return GameParameterBuilder()
      .Add("photos_taken", _instance->_photos_taken)
      .Add("gallery_opened", _instance->_galleryOpened)
      .Add("food_used", used(SlotType::Food))
      .Add("cloth_used", used(SlotType::Clothes))
      .Add("glasses_used", used(SlotType::Glasses))
      .Add("hats_used", used(SlotType::Hats))
      .Add("toys_used", used(SlotType::Toys))
      .Add("sec_yard", RoundedUp(_instance->_seconds[kYard]))
      .Add("sec_bath", RoundedUp(_instance->_seconds[kBath]))
      .Add("sec_train", RoundedUp(_instance->_seconds[kTrain]));
}

void MiniGame_PetsAnalytics::LogExit(const std::string& name) {
  if (_instance) AnalyticsManager::LogEvent(name, GetAnalyticsData());
}

void MiniGame_PetsAnalytics::StartRun(Place place) {
  if (!_instance) return;
  _instance->_tracked = place;
  _instance->_run = {.place = place};
  _instance->LogRun("start", {});
}

void MiniGame_PetsAnalytics::IncreaseRound() {
  if (_instance) ++_instance->_run._activeRound;
}

void MiniGame_PetsAnalytics::IncreaseMistakes() {
  if (_instance) ++_instance->_run._mistakes;
}

void MiniGame_PetsAnalytics::EndRun(bool isDone) {
  if (!_instance) return;
  auto& run = _instance->_run;
  _instance->LogRun(isDone ? "done" : "exit", GameParameterBuilder()
                                                  .Add("sec", RoundedUp(run.seconds))
                                                  .Add("mistakes", run._mistakes)
                                                  .Add("rounds", run._activeRound));
}

void MiniGame_PetsAnalytics::LogRun(const std::string& moment, const GameParameterBuilder& more) const {
  AnalyticsManager::LogEvent((_run.place == kBath ? "pets_bath_" : "pets_train_") + moment,
                             GameParameterBuilder().Add("game_id", _gameID).Add("game_type", _gameType).Add(more));
}

}  // namespace lumo::Pets
