#include "educational/framework/items/keepsakes.h"
#include "educational/shapes/sizes/size_game.h"
#include "framework/ui/audio/speech.h"

// Fish of one kind swim out of their castle: two in the first half of the game, then three.
namespace lumo::Educational::Shapes::Sizes {

struct BigFishTD {
  float DelayBeforeRoundStart = 0.3f, FishMovingTime = 0.4f, FishScalingTime = 0.4f, DelayAfterSingleFishSpawn = 0.5f;
  float DelayBeforeRoundEnd = 1.4f, FishHideMovingTime = 0.4f, FishHideScalingTime = 0.4f;
  float DelayBeforeCorrectFishHide = 1, DelayAfterCorrectFishHide = 0.5f, DelayAfterRoundEnd = 0.8f;
  Ease FishMovingEase = Ease::InSine, FishScalingEase = Ease::OutQuad, FishHideMovingEase = Ease::OutQuad;
  Ease FishHideScalingEase = Ease::OutQuad;
  Ref<AudioClip> FishSpawnSound, FishHideSound, CorrectFishHideSound;
  RECORD(DelayBeforeRoundStart, FishSpawnSound, FishMovingTime, FishMovingEase, FishScalingTime, FishScalingEase,
         DelayAfterSingleFishSpawn, DelayBeforeRoundEnd, FishHideSound, FishHideMovingTime, FishHideMovingEase,
         FishHideScalingTime, FishHideScalingEase, DelayBeforeCorrectFishHide, CorrectFishHideSound,
         DelayAfterCorrectFishHide, DelayAfterRoundEnd)
};

class ItemFish : public ItemSizesComparable {
  FIELDS(ItemSizesComparable)

  void SetData(const SizeGamesPairsData& size) {
    SetPicture(size.AnimalSprite, {size.AnimalScaleMultiplier, size.AnimalScaleMultiplier});
    SetOutline(size.AnimalOutlineSprite);
    SetID(size.AnimalHeightValue);
    ResizeCollider(false);
  }
};
REGISTER_TYPE(ItemFish)

class Game_BigFish : public Game_SizesBase {
  FIELDS(Game_SizesBase, _tweaker, _spawnPosition, _centerTransform, _itemFishList, _sizeGamesHelper, _windows)

  void Activate(const StartData& startData) override {
    _dataPairsList = StartDataAs<SizeGamesHeightData>(startData).SizeGamesPairsList;
    Game_SizesBase::Activate(startData);
  }

 private:
  int RoundsWithTwo() const override { return _roundsToPlay / 2; }

  void SetData() override {
    std::vector<SizeGamesPairsData> sizes = Utils::GetRandomElementAndRemove(_dataPairsList).SizePairsDataList;
    if (_comparableCount == 2) std::erase_if(sizes, [](auto& size) { return size.AnimalHeightValue == kBig; });
    UseFirst(_itemFishList);
    for (int i = 0; i < _comparableCount; ++i) _itemFishList[i]->SetData(Utils::GetRandomElementAndRemove(sizes));
  }

  Routine StartGameSequence() override {
    const BigFishTD& td = _tweaker;
    std::vector<Vec3> places = _sizeGamesHelper->GeneratePaddings(_activeList);
    co_await Seconds(td.DelayBeforeRoundStart);
    for (size_t i = 0; i < _activeList.size(); ++i) {
      Sounds::Play(td.FishSpawnSound);
      _activeList[i]->SetPosition(_spawnPosition->Position());
      _activeList[i]->Spawn(false, false, td.FishScalingTime, td.FishScalingEase);
      Tween::Move(_activeList[i], places[i], td.FishMovingTime).SetEase(td.FishMovingEase);
      co_await Seconds(td.DelayAfterSingleFishSpawn);
    }
    co_await AskQuestion();
    SetRoundOpen(true);
  }

  Routine RoundEndSequence() override {
    const BigFishTD& td = _tweaker;
    Ref<ItemSizesComparable> correct = CorrectItem();
    co_await Seconds(td.DelayBeforeRoundEnd);
    for (auto& fish : _activeList)
      if (fish != correct) SwimHome(fish, td.FishHideSound);
    Tween::Move(correct, _centerTransform->Position(), td.FishHideMovingTime).SetEase(td.FishHideMovingEase);
    co_await Seconds(td.DelayBeforeCorrectFishHide);
    co_await Speech::Silence();  // "bigger" is said while it is there
    SwimHome(correct, td.CorrectFishHideSound);
    co_await Seconds(td.DelayAfterCorrectFishHide);
    Ref<Transform> window = _windows->Add(correct->GetSpriteRenderer());
    if (window) window->Find("Lane")->SetLocalScale(SizeAtTheParty(correct->GetID()));
    co_await LeaveRound(td.DelayAfterRoundEnd);
  }

  // Big and small can be told apart there, too.
  static float SizeAtTheParty(const std::string& size) { return size == kSmall ? 0.6f : size == kBig ? 1.5f : 1; }

  void SwimHome(const Ref<ItemSizesComparable>& fish, const Ref<AudioClip>& sound) {
    const BigFishTD& td = _tweaker;
    Sounds::Play(sound);
    Tween::Move(fish, _spawnPosition->Position(), td.FishHideMovingTime).SetEase(td.FishHideMovingEase);
    fish->Hide(td.FishHideScalingTime, td.FishHideScalingEase);
  }

  BigFishTD _tweaker;
  Ref<Transform> _spawnPosition, _centerTransform;
  std::vector<Ref<ItemFish>> _itemFishList;
  Ref<SizeGamesHelper> _sizeGamesHelper;
  Ref<Keepsakes> _windows;                     // of the castle: one lights up for each fish that came home
  std::vector<SizeGamesPairs> _dataPairsList;  // the kinds that haven't come yet
};
REGISTER_TYPE(Game_BigFish)

}  // namespace lumo::Educational::Shapes::Sizes
