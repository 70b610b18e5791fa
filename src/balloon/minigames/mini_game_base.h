#pragma once

#include "balloon/minigames/item_place.h"
#include "balloon/minigames/minigame_manager.h"

namespace lumo::BalloonAdventure {

// What the ride's little games share: their place on the screen, the score, the hint and the end. The origin of a game
// is the middle of its floor.
class MiniGameBase : public MinigameManager {
 public:
  enum class IntroType { Color = 0, Size = 1, Silhoutte = 2 };
  FIELDS(MinigameManager, gameCamera, _places, _dragables, _scoreCount, _onLevelDoneSfx, _onLevelDoneSecondaryTalk,
         _onLevelDoneParticles, _introType)

  void SetData(Elements popedBalloons) override { _poppedBalloons = std::move(popedBalloons); }
  void Init(bool levelIsAirborne) override;
  void Activate(const WorldBox& bounds, Callback<> onActivate) override;

 protected:
  // Seconds after the last take. The ride goes on 0.75 s after the cheer.
  struct Ending {
    float hide = 2, cheer = 3, destroy = 4.75f, effectGone = 6.75f;
  };
  using AreAlike = bool (*)(const DataElement&, const DataElement&);
  static bool SameId(const DataElement& a, const DataElement& b) { return a.elementID == b.elementID; }
  static bool SameColor(const DataElement& a, const DataElement& b) { return a.colorSprite == b.colorSprite; }

  virtual Routine Arrive() = 0;  // brings the places and the pieces
  virtual void SetPosition(const WorldBox& bounds);
  virtual void RunHelper();
  virtual void Scored(const Ref<ItemPlace>& place);  // after every take but the last
  void Deactivate() override { Finish({}); }
  void Finish(const Ending& ending);

  // The popped balloons in their order, no two alike, and at least so many.
  Elements DistinctBalloons(size_t atLeast, AreAlike areAlike = SameId) const;
  Ref<ItemDrag> PieceFor(const Ref<ItemPlace>& place) const;
  void ShufflePieces();  // over each other's places
  Routine SpawnPlaces(float pause);
  Routine SpawnDrags(float pause);
  Routine SpawnRows(float pause);  // the places pop up, after the pause the shuffled pieces, and hints begin
  void PlayIntroduction();
  static void Ask(const std::string& question, bool aloud = true);  // an idle child hears it again
  void AddCallbackToHelper();
  static bool IsTablet();

  Ref<Camera> gameCamera;  // by which fingers are seen; the main one where none is named
  std::vector<Ref<ItemPlace>> _places;
  std::vector<Ref<ItemDrag>> _dragables;
  int _scoreCount = 0;
  int _scoreReached = 0;

 private:
  void DressFor(const DataLevel& level);
  void CountTake(Ref<ItemPlace> place);
  bool GetDeactivationTerm() const { return _scoreReached >= _scoreCount; }
  float GetMinigameWidth() const;
  void Cheer(float effectSeconds);
  void RemoveGame();

  std::string _onLevelDoneSfx, _onLevelDoneSecondaryTalk;
  Ref<ItemParticleSystem> _onLevelDoneParticles;
  IntroType _introType = IntroType::Color;
  Elements _poppedBalloons;
  bool _isOver = false;
};

}  // namespace lumo::BalloonAdventure
