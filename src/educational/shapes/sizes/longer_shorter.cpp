/*
 * Runs a game in which things of different length are compared on panels. Activate sorts the sets
 * into one pool for two things and one for three, and SetData draws a set from the pool that fits
 * the round and deals it to the panels at random. The panels appear empty, their contents follow
 * one by one, and only then is the question asked and the round opened. At the end the right panel
 * turns green for a while before they are hidden.
 */
#include "educational/shapes/sizes/size_game.h"

// Long things lie on panels, one under the other, and all begin at the same line.
namespace lumo::Educational::Shapes::Sizes {

struct LongerShorterTD {
  float DelayBeforeRoundStart = 0.1f, PanelSpawnTime = 0.4f, PanelSpawnDelay = 0.4f, InnerSpriteSpawnTime = 0.2f;
  float DelayAfterInnerSpriteSpawn = 0.2f, DelayBeforeRoundEnd = 1.5f, PanelHideTime = 0.4f, PanelHideDelay = 0.4f;
  float DelayAfterRoundEnd = 0.8f;
  Ease PanelSpawnEase = Ease::InSine, InnerSpriteSpawnEase = Ease::InSine, PanelHideEase = Ease::InSine;
  Ref<AudioClip> PanelSpawnSound, InnerSpriteSpawnSound, PanelHideSound;
  RECORD(DelayBeforeRoundStart, PanelSpawnSound, PanelSpawnTime, PanelSpawnEase, PanelSpawnDelay, InnerSpriteSpawnSound,
         InnerSpriteSpawnTime, InnerSpriteSpawnEase, DelayAfterInnerSpriteSpawn, DelayBeforeRoundEnd, PanelHideSound,
         PanelHideTime, PanelHideEase, PanelHideDelay, DelayAfterRoundEnd)
};

class Item_PanelSizes : public ItemSizesComparable {
  FIELDS(ItemSizesComparable, _contentSprite, _leftTransform)

  void SetData(const Ref<Sprite>& sprite) {
    _contentSprite->sprite = sprite;
    // Places the centre half a width to the right of the starting line. With the line at x -4 and
    // a picture 6 wide, the centre is at -1 and the left end at -4. This holds for a picture with
    // a centred pivot at scale 1, and needs both transforms under the same parent.
    _contentSprite->transform->SetLocalPosition(_leftTransform->LocalPosition() + Vec3(sprite->Size().x / 2, 0));
    // Hidden until SpawnInnerSprite, so that the panel arrives empty.
    _contentSprite->SetActive(false);
  }

  void ChangeSpriteToGreen(bool change) { _objectRenderer->color = change ? Color::Green : Color::White; }

  void SpawnInnerSprite(float time, Ease ease) {
    _contentSprite->SetActive(true);
    Tween::Scale(_contentSprite, 1, time).SetFrom(0.0f).SetEase(ease);
  }

 private:
  Ref<SpriteRenderer> _contentSprite;
  Ref<Transform> _leftTransform;
};
REGISTER_TYPE(Item_PanelSizes)

class Game_LongerShorter : public Game_SizesBase {
  FIELDS(Game_SizesBase, _tweaker, _panelSizesList)

  void Activate(const StartData& startData) override {
    constexpr int kFirstRoundWithThree = 5;
    // The condition picks the list to append to: a set with Round 4 goes to the pairs, one with
    // Round 5 to the threes.
    for (auto& set : StartDataAs<SizeGamesHeightData>(startData).SizeGamesPairsList)
      (set.Round < kFirstRoundWithThree ? _SizeGamesTwoPairsList : _SizeGamesThreePairsList).push_back(set);
    Game_SizesBase::Activate(startData);
  }

 private:
  // Whole-number division: of 9 rounds, 4 have two things.
  int RoundsWithTwo() const override { return _roundsToPlay / 2; }

  void SetData() override {
    UseFirst(_panelSizesList);
    auto& pool = _comparableCount == 2 ? _SizeGamesTwoPairsList : _SizeGamesThreePairsList;
    // The drawn set leaves its pool, so it can't come again in this game, and the pool needs a set
    // for each round that uses it. The set must hold at least _comparableCount things, as each is
    // removed when dealt.
    std::vector<SizeGamesPairsData> things = Utils::GetRandomElementAndRemove(pool).SizePairsDataList;
    for (int i = 0; i < _comparableCount; ++i) {
      SizeGamesPairsData thing = Utils::GetRandomElementAndRemove(things);
      _panelSizesList[i]->SetData(thing.AnimalSprite);
      _panelSizesList[i]->SetID(thing.AnimalHeightValue);
      _panelSizesList[i]->SetPosition(Places().at(i)->Position());
    }
  }

  Routine StartGameSequence() override {
    const LongerShorterTD& td = _tweaker;
    co_await Seconds(td.DelayBeforeRoundStart);
    co_await SpawnAll(td.PanelSpawnSound, td.PanelSpawnTime, td.PanelSpawnEase, td.PanelSpawnDelay, false, false);
    // Goes one at a time: with 0.2 seconds after each, three things take 0.6 before the question.
    for (int i = 0; i < _comparableCount; ++i) {
      Sounds::Play(td.InnerSpriteSpawnSound);
      _panelSizesList[i]->SpawnInnerSprite(td.InnerSpriteSpawnTime, td.InnerSpriteSpawnEase);
      co_await Seconds(td.DelayAfterInnerSpriteSpawn);
    }
    co_await AskQuestion();
    SetRoundOpen(true);
  }

  Routine RoundEndSequence() override {
    const LongerShorterTD& td = _tweaker;
    // The cast relies on SetData having put only panels into play through UseFirst.
    Ref<Item_PanelSizes> correct = CorrectItem().As<Item_PanelSizes>();
    correct->ChangeSpriteToGreen(true);
    co_await Seconds(td.DelayBeforeRoundEnd);
    // The same panels serve the next round, where a green one would give a false hint.
    correct->ChangeSpriteToGreen(false);
    co_await HideAll(td.PanelHideSound, td.PanelHideTime, td.PanelHideEase, td.PanelHideDelay);
    co_await LeaveRound(td.DelayAfterRoundEnd);
  }

  LongerShorterTD _tweaker;
  std::vector<Ref<Item_PanelSizes>> _panelSizesList;
  std::vector<SizeGamesPairs> _SizeGamesTwoPairsList, _SizeGamesThreePairsList;  // not yet shown
};
REGISTER_TYPE(Game_LongerShorter)

}  // namespace lumo::Educational::Shapes::Sizes
