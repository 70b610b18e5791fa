#pragma once

#include "framework/core/analytics/game_parameters.h"
#include "pets/pets_data.h"

namespace lumo::Pets {

class GalleryRendererPets;

// Measures one visit. Without one in the scene, the static calls do nothing.
class MiniGame_PetsAnalytics : public Component {
  FIELDS(Component, _galleryRendererPets)
  enum Place { kYard, kBath, kTrain, kPlaces };

  static void SetGameIDAndType(const std::string& gameID, const std::string& gameType);
  static void TrackYard();
  static void ResetYardTracking();
  static void DeactivateTracking();  // until the next place is tracked
  static void YardDistinctItemsUsage(SlotType categorySlotType, const std::string& itemID);
  static GameParameterBuilder GetAnalyticsData();
  static void LogExit(const std::string& name);  // the visit so far, as an event of its own

  // A run is one bath or one ride.
  static void StartRun(Place place);
  static void IncreaseRound();
  static void IncreaseMistakes();
  static void EndRun(bool isDone);

  void OnWake() override;
  void OnUpdate() override;

 private:
  struct PetsAdditionalScenesAnalytic {
    Place place = kBath;
    float seconds = 0;
    int _mistakes = 0, _activeRound = 0;
  };
  void LogRun(const std::string& moment, const GameParameterBuilder& more) const;

  static inline Ref<MiniGame_PetsAnalytics> _instance;
  Ref<GalleryRendererPets> _galleryRendererPets;  // whose photos it counts
  std::string _gameID, _gameType;
  std::optional<Place> _tracked;
  std::array<float, kPlaces> _seconds{};
  PetsAdditionalScenesAnalytic _run;
  std::map<SlotType, std::set<std::string>> _used;
  int _photos_taken = 0, _galleryOpened = 0;
};

}  // namespace lumo::Pets
