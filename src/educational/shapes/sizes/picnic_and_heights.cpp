#include "educational/framework/items/guests.h"
#include "educational/shapes/sizes/size_game.h"

// Things stand side by side on one line: at the picnic toys or fruit of different size, at the measuring wall animals
// of different height.
namespace lumo::Educational::Shapes::Sizes {

struct StandingRowTD {
  float DelayBeforeRoundStart = 0.1f, ObjectSpawnTime = 0.4f, ObjectSpawnDelay = 0.4f;
  float DelayBeforeRoundEnd = 1.5f, ObjectHideTime = 0.4f, ObjectHideDelay = 0.4f, DelayAfterRoundEnd = 0.8f;
  Ease ObjectSpawnEase = Ease::InSine, ObjectHideEase = Ease::InSine;
  Ref<AudioClip> ObjectSpawnSound, ObjectHideSound;
  RECORD(DelayBeforeRoundStart, ObjectSpawnTime, ObjectSpawnDelay, DelayBeforeRoundEnd, ObjectHideTime, ObjectHideDelay,
         DelayAfterRoundEnd, ObjectSpawnEase, ObjectHideEase, ObjectSpawnSound, ObjectHideSound)
};

class ItemPicnicObject : public ItemSizesComparable {
  FIELDS(ItemSizesComparable)

  void SetData(const SizeGamesPairsData& thing) {
    SetPicture(thing.AnimalSprite, {thing.AnimalScaleMultiplier, thing.AnimalScaleMultiplier});
    _objectRenderer->flipX = thing.RotateSprite;
    SetOutline(thing.AnimalOutlineSprite);
    _objectRenderer->transform->SetLocalPosition(thing.SpriteOffset);
    SetID(thing.AnimalHeightValue);
    SetSize(1);
  }
  void SetSize(float size) {
    _objectGO->SetLocalScale(_objectSize = size);
    ResizeCollider(true);
  }
  float GetSize() const { return _objectSize; }
  // Small toys sound high, big ones low.
  std::string ToySound() const {
    return "fx_" + _objectRenderer->sprite->name + (GetID() == kSmall ? "_small" : "_big");
  }

 private:
  float _objectSize = 0;
};
REGISTER_TYPE(ItemPicnicObject)

class StandingRowGame : public Game_SizesBase {
  FIELDS(Game_SizesBase, _tweaker, _itemsList, _sizeGamesHelper)

  void Activate(const StartData& startData) override {
    _pairsList = StartDataAs<SizeGamesHeightData>(startData).SizeGamesPairsList;
    Game_SizesBase::Activate(startData);
  }

 protected:
  virtual std::vector<SizeGamesPairsData> ChooseThings() = 0;  // none leaves those of the last round
  Routine RoundEndSequence() override {
    const StandingRowTD& td = _tweaker;
    co_await Seconds(td.DelayBeforeRoundEnd);
    co_await HideAll(td.ObjectHideSound, td.ObjectHideTime, td.ObjectHideEase, td.ObjectHideDelay);
    co_await LeaveRound(td.DelayAfterRoundEnd);
  }
  std::vector<SizeGamesPairs> _pairsList;

 private:
  int RoundsWithTwo() const override { return 4; }

  void SetData() override {
    std::vector<SizeGamesPairsData> things = ChooseThings();
    Utils::Shuffle(things);
    if (things.empty()) {
      UseAllWithPicture();
    } else {
      UseFirst(_itemsList);
      for (size_t i = 0; i < _activeList.size(); ++i) _itemsList[i]->SetData(things.at(i));
    }
    std::vector<Vec3> places = _sizeGamesHelper->GeneratePaddings(_activeList);
    for (size_t i = 0; i < _activeList.size(); ++i) {
      _activeList[i]->SetPositionWithPivot(places[i]);
      _activeList[i]->SetShadow(1);
    }
  }

  void UseAllWithPicture() {
    _activeList.clear();
    for (auto& item : _itemsList)
      if (item->GetSpriteRenderer()->sprite) _activeList.push_back(item);
  }

  Routine StartGameSequence() override {
    const StandingRowTD& td = _tweaker;
    co_await Seconds(td.DelayBeforeRoundStart);
    co_await SpawnAll(td.ObjectSpawnSound, td.ObjectSpawnTime, td.ObjectSpawnEase, td.ObjectSpawnDelay, false, true);
    co_await AskQuestion();
    SetRoundOpen(true);
  }

  StandingRowTD _tweaker;
  std::vector<Ref<ItemPicnicObject>> _itemsList;
  Ref<SizeGamesHelper> _sizeGamesHelper;
};

// Toys or fruit, and of each size any one. The little guest gets what is small, the big one what is big.
class Game_Picnic : public StandingRowGame {
  FIELDS(StandingRowGame, _bigGuest, _littleGuest)
  Game_Picnic() { _help.idle = Help::Idle::Each; }

  // The idle hand comes in the first round, and once more after it.
  void ShowHelper() override {
    if (_roundsPlayed > 0) _help.idle = Help::Idle::Never;
    StandingRowGame::ShowHelper();
  }

 private:
  std::vector<SizeGamesPairsData> ChooseThings() override {
    const SizeGamesPairs& set = _pairsList.at(Random::Range(0, 2));
    _areEaten = set.PairType == "fruit";
    std::vector<SizeGamesPairsData> all = set.SizePairsDataList, things;
    Utils::Shuffle(all);
    for (auto& size : {kMedium, kSmall, kBig}) {
      auto found = std::ranges::find(all, size, &SizeGamesPairsData::AnimalHeightValue);
      if (found != all.end() && std::ssize(things) < _comparableCount) things.push_back(*found);
    }
    return things;
  }

  Routine RoundEndSequence() override {
    CallLater(0.3f, {this, &Game_Picnic::Serve});
    return StandingRowGame::RoundEndSequence();
  }

  void Serve() {
    constexpr float kFlight = 0.5f;
    Ref<ItemSizesComparable> chosen = CorrectItem();
    chosen->EnableShadow(false);
    const Ref<Puppet>& guest = chosen->GetID() == kSmall ? _littleGuest : _bigGuest;
    if (_areEaten) return Feed(guest, chosen);
    chosen->Scale(1, kFlight, Ease::OutQuad);
    Tween::Jump(chosen, PlaceBefore(*guest, chosen->PictureSize().y), {.power = 1.2f, .duration = kFlight});
    guest->Play("happy");
    Sounds::Play("fx_page17");
    CallLater(kFlight, {this, [sound = chosen.As<ItemPicnicObject>()->ToySound()] { Sounds::Play(sound); }});
  }

  // A toy keeps its size, or the biggest would be smaller than those that are left. The guest looks over it.
  static Vec3 PlaceBefore(Puppet& guest, float height) {
    const Vec3 chest = guest.Bone("chest")->Position(), mouth = guest.Bone("mouth")->Position();
    return {chest.x, std::min(chest.y - height / 2, mouth.y - height)};
  }

  Ref<Puppet> _bigGuest, _littleGuest;
  bool _areEaten = false;
};
REGISTER_TYPE(Game_Picnic)

// Each round has its own animals.
class Game_Heights : public StandingRowGame {
  FIELDS(StandingRowGame, _tape)

 private:
  Routine RoundEndSequence() override {
    StartRoutine(Measure());
    return StandingRowGame::RoundEndSequence();
  }

  // A tape rolls up beside the chosen animal, with a higher note for each mark, and down again.
  Routine Measure() {
    constexpr float kMark = 1.3f, kTime = 0.1f, kLook = 0.5f, kRollDown = 0.2f;
    const Ref<ItemSizesComparable> animal = CorrectItem();
    const Vec2 size = animal->PictureSize();
    _tape->SetPosition(animal->Position() + Vec3(size.x / 2 + _tape->size.x, 0));
    _tape->SetActive(true);
    for (size_t mark = 0; static_cast<float>(mark) * kMark < size.y; ++mark) {
      _tape->size.y = std::min(static_cast<float>(mark + 1) * kMark, size.y);
      Sounds::Play(Sounds::Note(mark));
      co_await Seconds(kTime);
    }
    co_await Seconds(kLook);
    Tween::Size(_tape, {_tape->size.x, 0}, kRollDown).OnComplete(this, [this] { _tape->SetActive(false); });
  }

  std::vector<SizeGamesPairsData> ChooseThings() override {
    auto set = std::ranges::find(_pairsList, _roundsPlayed + 1, &SizeGamesPairs::Round);
    return set == _pairsList.end() ? std::vector<SizeGamesPairsData>() : set->SizePairsDataList;
  }

  Ref<SpriteRenderer> _tape;
};
REGISTER_TYPE(Game_Heights)

}  // namespace lumo::Educational::Shapes::Sizes
