#pragma once

#include "balloon/ride/effects.h"
#include "balloon/ride/finger_sparkle.h"
#include "balloon/ride/pace.h"
#include "balloon/ride/progress_row.h"
#include "balloon/ride/spawn_plan.h"
#include "toolkit/education/letter_packs.h"

namespace lumo::BalloonAdventure {

enum class BS_Status { KW_TIME, FINISH };  // a little game is due; all elements are collected

// The balloons of one ride: it sends them out, pops them, and counts what the child has collected. Value balloons carry
// the level's next element until one of them is popped.
class ModifiedBalloonSystem : public Component {
  FIELDS(Component, dataGuid, localPackColl, _gameSpeedTweaker, _spawnPlan, minScale, maxScale, SC_WeatherSystem,
         arrayPresents, arrayItemAnims, SC_ItemCorrect, SC_ItemCorrectSecond, SC_ProgressIndicator, _sparkle,
         arrayBalloonLibs_Values, arrayBalloonLibs_Weathers, arrayBalloonLibs_PopFun, arrayBalloonLibs_PopSmile,
         arrayBalloonLibs_VehicleAction, arrayBalloonLibs_Secondary)
  enum class State { Stopped, Paused, Running };  // in a pause nothing new comes, but what flies can be popped
  using Balloons = std::vector<Ref<ItemBalloon>>;

  Ref<DataGuid> dataGuid;
  Pace pace;
  Callback<BalloonType> ActionBalloonPopEvent;    // the picture of a trick has flown off
  Callback<> CallBack_Collected;                  // one more has reached its slot
  Callback<Elements, BS_Status> CallBack_Status;  // with the elements popped last, oldest first

  // The levels are the data assets "BalloonLevel_<id>"; the classic mode has no second one. It stays stopped when the
  // first can't be had.
  Routine Activate(std::string balloonsID, std::string balloonsSecondaryID, BalloonMode balloonMode);
  void UpdateFrame(float speedX);  // the way that the ride made in this frame
  void Hide(bool anim);            // with `anim`, all balloons pop first
  void SetState(State state);
  void EnableSparkle() { _canDoSparkle = true; }
  void DisableSparkle();  // until then, or until the ride goes on

  State GetState() const { return _state; }
  const Elements& LevelElements() const { return _arrayElements; }  // in the order in which they come
  const Ref<DataLevel>& Land() const { return _secondaryDataLevel; }
  size_t IndexValue() const { return _indexValue; }  // so many are collected
  float ShareCollected() const { return static_cast<float>(_indexValue) / static_cast<float>(_arrayElements.size()); }
  const Balloons& LiveBalloons() const { return _arrayBalloonLive; }
  DataMiniGames MiniGames() const;  // of both levels
  bool IsFromRight() const { return _isLetters && Texts::IsRightToLeft(Texts::Language()); }
  std::vector<Ref<SpriteRenderer>> LetGoCollected(const Ref<Transform>& to) { return SC_ProgressIndicator->LetGo(to); }
  Vec3 IndicatorPos() const {
    return {SC_ProgressIndicator->Position().x, SC_ProgressIndicator->Position().y - 0.6f, 0};
  }

  void OnDestroy() override { localPackColl->Release(); }

 private:
  Routine LocalizeLetters();
  void Start();
  void RemindToPop();
  void FollowFingers();
  void MoveBalloons(float speedX);
  void InstantHide();

  void CreateBalloon(SpawnKind kind, const DataSpawnPoint& point);
  void Dress(ItemBalloon& balloon);
  const DataShape& GetShape() const;
  Balloons& PoolOf(SpawnKind kind);
  void BalloonBack(const Ref<ItemBalloon>& balloon);

  void HitPoint(Vec2 p);
  void ProcessBalloon(const ItemBalloon& balloon);
  void Collect(const ItemBalloon& balloon);
  size_t GetElementIndex(const std::string& elementID) const;
  std::optional<BS_Status> CountPop(size_t index);
  void ShowWeather(const ItemBalloon& balloon);
  void CreateGift(Vec3 p);
  void CreateAnim(Vec3 p);

  Ref<DataLocalPackCollection> localPackColl;
  GameSpeedTweaker _gameSpeedTweaker;
  SpawnPlan _spawnPlan;
  float minScale = 1, maxScale = 1;
  Ref<WeatherSystem> SC_WeatherSystem;
  std::vector<Ref<ItemPresent>> arrayPresents;
  std::vector<Ref<ItemAnim>> arrayItemAnims;
  Ref<ItemCorrect> SC_ItemCorrect, SC_ItemCorrectSecond;
  Ref<ProgressIndicator> SC_ProgressIndicator;
  Ref<FingerSparkle> _sparkle;
  Balloons arrayBalloonLibs_Values, arrayBalloonLibs_Weathers, arrayBalloonLibs_PopFun, arrayBalloonLibs_PopSmile,
      arrayBalloonLibs_VehicleAction, arrayBalloonLibs_Secondary;

  State _state = State::Stopped;
  bool _canDoSparkle = true;
  BalloonMode _balloonMode = BalloonMode::ANGLE;
  bool _isLetters = false;
  Ref<DataLevel> _dataLevel, _secondaryDataLevel;
  Elements _arrayElements, _secondaryElements, _arrayLastPopedBalloons;
  size_t _indexValue = 0, _secondaryCount = 0;
  int _popCount = 0;
  Balloons _arrayBalloonLive;
  float _tutorialTime = 0;  // since the last touch
};

}  // namespace lumo::BalloonAdventure
