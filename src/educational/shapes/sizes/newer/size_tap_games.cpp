#include "educational/framework/fair_draw.h"
#include "educational/framework/items/guests.h"
#include "educational/framework/items/keepsakes.h"
#include "educational/framework/tap_items.h"
#include "educational/shapes/spoken_names.h"

// Size games on the tap base. Two things are compared in the first half of the rounds, three in the second; the clips
// of the scene's animator bring them in and out.
namespace lumo::Educational::Shapes::NewerSizes {

class SizeTapGame : public EducationalTapGameBase {
  FIELDS(EducationalTapGameBase, _sceneAnimator, _twoPartLocationsList, _threePartLocationsList)

 protected:
  bool IsFirstHalf() const { return _roundsPlayed < _roundsToPlay / 2; }
  const std::vector<Ref<Transform>>& Layout() const {
    return IsFirstHalf() ? _twoPartLocationsList : _threePartLocationsList;
  }
  std::string ForLayout(const std::string& clip) const { return clip + (IsFirstHalf() ? "_2Part" : "_3Part"); }
  Ref<AnimatingTapItem> Item(size_t index) const { return _tapItemsList.at(index).As<AnimatingTapItem>(); }

  void BeginRound() {
    StartRoundStartActions();
    for (size_t i = 0; i < _tapItemsList.size(); ++i) _tapItemsList[i]->SetActive(i < Layout().size());
  }

  void PraiseRound(const Ref<AudioClip>& question) {
    FinishRoundStartActions();
    onQuestionHide();
    if (question) Sounds::Play(SpokenAnswerTo(question->name));
    Sounds::Play(Sounds::Praise());
  }

  void PlayOutro(const std::string& clip) {
    for (size_t i = 0; i < _tapItemsList.size(); ++i) Item(i)->UpdateScaleParameters({});
    _sceneAnimator->Play(clip);
  }

  Ref<LumoAnimator> _sceneAnimator;

 private:
  std::vector<Ref<Transform>> _twoPartLocationsList, _threePartLocationsList;
};

// ---- larger or smaller: fish and picnic

class LargerSmallerGame : public SizeTapGame {
  FIELDS(SizeTapGame, _availableSpritesList, _largerQuestionTrack, _largestQuestionTrack, _smallerQuestionTrack,
         _smallestQuestionTrack, _smallScales, _largeScales, _spawnClip, _despawnClip)

 protected:
  virtual bool AsksForLarger() const = 0;
  virtual std::vector<Ref<Sprite>> ChooseSprites() const = 0;  // one for each place
  virtual void Place(const Ref<AnimatingTapItem>& item, const Ref<Transform>& place) = 0;
  virtual void Ask() {}
  virtual void SendAway() {}
  virtual void Reward(const Ref<EducationalTapItemBase>& chosen) = 0;  // has 1.2 seconds

  std::vector<Ref<Sprite>> _availableSpritesList;
  bool _isLarger = false;

 private:
  Routine StartRoundSequence() override {
    BeginRound();
    _isLarger = AsksForLarger();
    std::string word = std::string(_isLarger ? "TEXT_SIZE_LARG" : "TEXT_SIZE_SMALL") + (IsFirstHalf() ? "ER" : "EST");
    onQuestionUpdated(LumoQuestion::OfWord(word));
    Ask();
    DealItems();
    _sceneAnimator->Play(ForLayout(_spawnClip));
    co_await Seconds(0.5f);
    co_await EducationalTapGameBase::StartRoundSequence();
  }

  void DealItems() {
    // The two ranges nearly meet; within them, large keeps this far from small.
    constexpr float kPlainlyLarger = 1.4f;
    float largestSmall = Random::Range(_smallScales.x, _smallScales.y);
    float leastLarge = std::clamp(largestSmall * kPlainlyLarger, _largeScales.x, _largeScales.y);
    std::vector<Ref<Sprite>> sprites = ChooseSprites();
    const int correct = _rightPlace.Next([this] { return Random::Range(0, static_cast<int>(Layout().size())); });
    for (size_t i = 0; i < Layout().size(); ++i) {
      Ref<AnimatingTapItem> item = Item(i);
      item->SetData({.Sprite = sprites[i], .IsCorrect = std::cmp_equal(i, correct)});
      item->SetInitialPosition(Layout()[i]->Position());  // a wrong one goes back there after its shake
      Place(item, Layout()[i]);
      float scale = item->IsCorrect == _isLarger ? Random::Range(leastLarge, _largeScales.y)
                                                 : Random::Range(_smallScales.x, largestSmall);
      item->UpdateScaleParameters({scale, scale, scale});
      item->transform->SetLocalScale(0);
    }
  }

  void PlayQuestionAudio() override {
    if (!_initialized) return;
    Sounds::Play(Question());
  }
  const Ref<AudioClip>& Question() const {
    if (IsFirstHalf()) return _isLarger ? _largerQuestionTrack : _smallerQuestionTrack;
    return _isLarger ? _largestQuestionTrack : _smallestQuestionTrack;
  }

  Routine FinishRoundSequence() override {
    PraiseRound(Question());
    co_await Seconds(0.3f);
    Reward(
        *std::ranges::find_if(_tapItemsList, [](auto& item) { return item->object->IsActive() && item->IsCorrect; }));
    co_await Seconds(1.2f);
    SendAway();
    PlayOutro(_despawnClip);
    co_await Seconds(1);
    co_await EducationalTapGameBase::FinishRoundSequence();
  }

  Ref<AudioClip> _largerQuestionTrack, _largestQuestionTrack, _smallerQuestionTrack, _smallestQuestionTrack;
  Vec2 _smallScales, _largeScales;  // from, to
  FairDraw<int> _rightPlace;
  std::string _spawnClip, _despawnClip;
};

// Fish of one kind swim out of the reeds and back. The right one leaps out of the water.
class Game_BigFish : public LargerSmallerGame {
  FIELDS(LargerSmallerGame, _startingLocation, _splash, _shoal)

 private:
  bool AsksForLarger() const override { return Utils::GetRandomBoolean(); }
  std::vector<Ref<Sprite>> ChooseSprites() const override {
    return std::vector(Layout().size(), Random::Element(_availableSpritesList));
  }
  void Place(const Ref<AnimatingTapItem>& item, const Ref<Transform>& place) override {
    item->UpdateMoveParameters(place);
  }
  void SendAway() override {
    for (size_t i = 0; i < _tapItemsList.size(); ++i) Item(i)->UpdateMoveParameters(_startingLocation);
  }
  void Reward(const Ref<EducationalTapItemBase>& fish) override {
    constexpr float kLeap = 0.9f;
    JoinShoal(fish);
    Splash(fish->Position());
    Tween::Jump(fish, fish->Position(), {.power = 3, .duration = kLeap}).OnComplete(this, [this, fish] {
      Splash(fish->Position());
    });
    Tween::RotateLocal(fish, {0, 0, -40}, kLeap / 2).SetLoops(2, LoopType::Yoyo);
  }
  // As large or small as it is, among those that swim by at the end.
  void JoinShoal(const Ref<EducationalTapItemBase>& fish) {
    constexpr float kOfItsSize = 0.75f;
    const Ref<Transform> follower = _shoal->Add(fish->_objectImage->sprite);
    if (!follower) return;
    const float size = kOfItsSize * fish->_objectImage->transform->WorldScale().y;
    follower->Children().at(0)->SetLocalScale(Vec3{-size, size, 1});  // the shoal swims to the right
  }
  void Splash(Vec3 place) {
    _splash->SetPosition(place);
    _splash->Play();
    Sounds::Play("fx_splash");
  }

  Ref<Transform> _startingLocation;
  Ref<ParticleSystem> _splash;
  Ref<Keepsakes> _shoal;  // whoever was found; out of sight until the end
};
REGISTER_TYPE(Game_BigFish)

// Any snacks pop up on the table; the questions take turns. The big guest is hungry for what is larger, the little one
// for what is smaller.
class Game_Picnic : public LargerSmallerGame {
  FIELDS(LargerSmallerGame, _bigGuest, _littleGuest)

 private:
  bool AsksForLarger() const override { return Utils::IsEven(_roundsPlayed); }
  void Ask() override { Guest()->Loop("hungry"); }
  std::vector<Ref<Sprite>> ChooseSprites() const override {
    std::vector<Ref<Sprite>> sprites(Layout().size());
    for (auto& sprite : sprites) sprite = Random::Element(_availableSpritesList);
    return sprites;
  }
  void Place(const Ref<AnimatingTapItem>& item, const Ref<Transform>&) override { item->ResetPosition(); }
  void Reward(const Ref<EducationalTapItemBase>& snack) override { Feed(Guest(), snack); }
  const Ref<Puppet>& Guest() const { return _isLarger ? _bigGuest : _littleGuest; }

  Ref<Puppet> _bigGuest, _littleGuest;
};
REGISTER_TYPE(Game_Picnic)

// ---- longer or shorter: trains

// The round's generator gives the right train and the question; the other trains stay as the scene has them.
class Game_LongerShorter : public SizeTapGame {
  FIELDS(SizeTapGame, _roundsGeneratorsList)

  void Activate(const StartData& startData) override {
    for (auto& entry : _roundsGeneratorsList) entry.GeneratorToUse->Init();
    EducationalTapGameBase::Activate(startData);
  }

 private:
  Routine StartRoundSequence() override {
    BeginRound();
    AssignRoundData();
    std::string intro = ForLayout("IntroAnimation");
    _sceneAnimator->Play(intro);
    co_await Seconds(_sceneAnimator->GetAnimationDuration(intro));
    co_await EducationalTapGameBase::StartRoundSequence();
  }

  void AssignRoundData() {
    Ref<GameContentBaseSO> generator = GeneratorOfRound();
    if (auto question = generator->GameIntroTrack.As<AudioTrackSO>()) {
      SetGameIntroductionAudio(question->AudioClip());
      onQuestionUpdated(LumoQuestion::OfWord(question->Subtitle()));
    }
    std::vector<Ref<Transform>> places = Layout();
    _rightPlace.Next([&] {
      Utils::Shuffle(places);  // else the right one would always be at the top
      return places[0];
    });
    for (size_t i = 0; i < places.size(); ++i) {
      Item(i)->SetPosition(places[i]->Position());
      Item(i)->SetInitialPosition();
      Item(i)->UpdateScaleParameters({1, 1, 1});
    }
    Item(0)->SetData({.Sprite = generator->GenerateContent().MainData.MainSprite, .IsCorrect = true});
  }

  Ref<GameContentBaseSO> GeneratorOfRound() const {
    for (auto& entry : _roundsGeneratorsList)
      if (Utils::Contains(entry.RoundsList, _roundsPlayed)) return entry.GeneratorToUse;
    throw DataError("no generator for round " + std::to_string(_roundsPlayed));
  }

  Routine FinishRoundSequence() override {
    PraiseRound(gameIntroductionAudio());
    co_await Seconds(1);
    PlayOutro("OutroAnimation");
    co_await Seconds(_sceneAnimator->GetAnimationDuration("OutroAnimation") + 1);
    co_await EducationalTapGameBase::FinishRoundSequence();
  }

  std::vector<RoundGenerator> _roundsGeneratorsList;
  FairDraw<Ref<Transform>> _rightPlace;
};
REGISTER_TYPE(Game_LongerShorter)

}  // namespace lumo::Educational::Shapes::NewerSizes
