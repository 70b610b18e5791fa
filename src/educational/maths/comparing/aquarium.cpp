#include "educational/framework/fair_draw.h"
#include "educational/framework/items/round_story.h"
#include "educational/maths/comparing/amounts.h"
#include "toolkit/effects/floating_item.h"

namespace lumo::Educational::Maths {

struct AquariumTD {
  float GSStartDelay = 0.3f, GSObjectSpawnDelay = 0.25f, GSAnswerSpawnDelay = 0.5f,
        GSAnswerSpawnAnimationDuration = 0.35f;
  float RFDelayAfterSuccessSound = 2.5f, RFObjectHideDelay = 0.1f, RFAnswerHideAnimationDuration = 0.3f,
        RFDelayAfterHideAnimation = 0.9f, RFDelayBeforeWellDone = 0.1f, RFDelayAfterWellDone = 2;
  Ref<AudioClip> GSObjectSpawnSound, GSAnswerSpawnSound, RFSuccessSound, RFObjectHideSound, RFWellDoneSuccessSound;
  RECORD(GSStartDelay, GSObjectSpawnSound, GSObjectSpawnDelay, GSAnswerSpawnDelay, GSAnswerSpawnAnimationDuration,
         GSAnswerSpawnSound, RFSuccessSound, RFDelayAfterSuccessSound, RFObjectHideSound, RFObjectHideDelay,
         RFAnswerHideAnimationDuration, RFDelayAfterHideAnimation, RFDelayBeforeWellDone, RFWellDoneSuccessSound,
         RFDelayAfterWellDone)
};

// "More?" or "Fewer?": two kinds of fish swim in, and the child taps the card of the kind that is asked for.
class Game_Aquarium : public QuestionGame {
  FIELDS(QuestionGame, _isFewerAudio, _isMoreAudio, _objectLocationsList, _correctRowLocationsList,
         _wrongRowLocationsList, _answersList, _sign, _availableSpritesList, _objectSpawnLocationTR, _itemObject,
         _tweaker)
  Game_Aquarium() { _asksEvery = 1; }

 private:
  using Places = std::vector<Ref<Transform>>;

  Routine StartSequence() override {
    bool isMore = Utils::GetRandomBoolean();
    auto kinds = Utils::GetElementsDistinctRandomly(_availableSpritesList, 2);
    int more = Random::Range(3, static_cast<int>(_correctRowLocationsList.size()) + 1), fewer = Random::Range(2, more);
    _correctCount = isMore ? more : fewer;
    _counted = {};
    Utils::Shuffle(_objectLocationsList);
    _rightCard.Next([this] {
      Utils::Shuffle(_answersList);
      return _answersList[0];
    });
    const LumoQuestion question = LumoQuestion::OfWord(isMore ? "TEXT_ASK_MORE" : "TEXT_ASK_FEWER");
    _sign->GetInChildren<ItemSpriteSizer>()->SetSprite(question.spriteValue);
    Tween::Scale(_sign, 1, 0.3f).SetEase(Ease::OutBack);
    co_await Seconds(_tweaker.GSStartDelay);
    for (int i = 0; i < more + fewer; ++i) {
      SwimIn(kinds.at(i < _correctCount ? 0 : 1), _objectLocationsList.at(i)->Position());
      co_await Seconds(_tweaker.GSObjectSpawnDelay);
    }
    for (size_t i = 0; i < kinds.size(); ++i) {
      _answersList.at(i)->SetNormal();
      _answersList[i]->GetInChildren<ItemSpriteSizer>()->SetSprite(kinds[i]);
      Pop(_answersList[i], 1, _tweaker.GSAnswerSpawnAnimationDuration, _tweaker.GSAnswerSpawnSound);
      co_await Seconds(i == 0 ? _tweaker.GSAnswerSpawnDelay : _tweaker.GSAnswerSpawnAnimationDuration);
    }
    SetGameIntroductionAudio(isMore ? _isMoreAudio : _isFewerAudio);
    _bubbleLine = isMore ? "fx_tx_lumo_more" : "fx_tx_lumo_fewer";
    onQuestionUpdated(question);
    OpenRound();
  }

  void ProcessClick(Vec2 point) override {
    Ref<ItemChoice> card = ItemAt<ItemChoice>(point);
    if (!card) return CountFishAt(point);
    if (card == _answersList[0]) {
      StartRoutine(RoundFinishedSequence());
      return;
    }
    card->PlayWrongAnimation();
    Mistake();
  }

  // Each kind by itself, and its card lights up.
  void CountFishAt(Vec2 point) {
    for (size_t i = 0; i < _fishes.size(); ++i) {
      const Ref<SpriteRenderer>& fish = _fishes[i]->SR_Sprite;
      if (!fish->WorldBounds().Contains(point)) continue;
      const size_t kind = std::cmp_less(i, _correctCount) ? 0 : 1;
      _answersList.at(kind)->_helperGlow->Animate(kGlowTime);
      return Count(fish, _counted.at(kind));
    }
  }

  Routine RoundFinishedSequence() {
    CloseRound();
    _answersList[0]->SetCorrect();
    Pop(_answersList[0], 1.2f, 0.25f, _tweaker.RFSuccessSound);
    Speak(PraiseWithReason(_correctCount, static_cast<int>(_fishes.size()) - _correctCount));
    onQuestionHide();
    LineUp();
    co_await Seconds(_tweaker.RFDelayAfterSuccessSound);
    co_await _speech;  // the rows show what is being said
    RoundStory::GoOn(*this, _roundsPlayed);
    if (RoundsRemain()) {
      co_await ClearRound();
    } else {
      StartRoutine(DanceInARing());
      co_await Seconds(_tweaker.RFObjectHideDelay * static_cast<float>(_fishes.size()) +
                       _tweaker.RFDelayAfterHideAnimation);
    }
    co_await Seconds(_tweaker.RFDelayBeforeWellDone);
    co_await CelebrateWithWellDone(_tweaker.RFWellDoneSuccessSound, _tweaker.RFDelayAfterWellDone);
  }

  std::optional<Move> NextMove() const override {
    return Move{.from = _answersList[0]->Position(), .glow = _answersList[0]->_helperGlow};
  }

  void SwimIn(const Ref<Sprite>& kind, Vec3 place) {
    Ref<ItemSpriteSizer> fish = _fishes.emplace_back(Copy(_itemObject, transform));
    fish->SetSprite(kind);
    fish->SetPosition(_objectSpawnLocationTR->Position());
    fish->transform->SetLocalScale(0);
    Pop(fish, 1, 0.4f, _tweaker.GSObjectSpawnSound);
    Tween::Move(fish, place, 1).OnComplete(this, [fish] {
      const float pace = Random::Range(1.3f, 2.1f);
      constexpr Vec2 kReach{0.5f, 0.2f};  // never into its neighbour
      DriftForEver(fish->transform, fish->transform->LocalPosition(), kReach, {pace, pace * 0.6f});
    });
  }

  Routine ClearRound() {
    for (auto& fish : _fishes) {
      fish->SetXFlipped(true);
      Pop(fish, 0, 1, _tweaker.RFObjectHideSound);
      Tween::Move(fish, _objectSpawnLocationTR->Position(), 0.33f);
      co_await Seconds(_tweaker.RFObjectHideDelay);
    }
    for (auto& card : _answersList) Tween::Scale(card, 0.0f, _tweaker.RFAnswerHideAnimationDuration);
    Tween::Scale(_sign, 0.0f, _tweaker.RFAnswerHideAnimationDuration);
    co_await Seconds(_tweaker.RFDelayAfterHideAnimation);
    for (auto& fish : std::exchange(_fishes, {})) Destroy(Ref<SceneObject>(fish->object));
  }

  // A row for each kind, so that the longer one is plain to see. Nobody overtakes anybody.
  void LineUp() {
    const auto leftmost = [](auto& fish) { return fish->Position().x; };
    std::ranges::sort(_fishes.begin(), _fishes.begin() + _correctCount, {}, leftmost);
    std::ranges::sort(_fishes.begin() + _correctCount, _fishes.end(), {}, leftmost);
    for (int i = 0; i < std::ssize(_fishes); ++i) {
      auto& place = i < _correctCount ? _correctRowLocationsList.at(i) : _wrongRowLocationsList.at(i - _correctCount);
      Tween::KillTarget(_fishes[i]->transform);
      Tween::Move(_fishes[i], place->Position(), 0.5f);
    }
  }

  // The last ones stay, and swim round and round. Who is in front swims to the right, and is larger.
  Routine DanceInARing() {
    constexpr Vec3 kMiddle{0.5f, 1};
    constexpr float kWide = 7.2f, kHigh = 3.3f, kRound = 8, kGathering = 1, kRoomy = 8;
    std::vector<Vec3> rows;
    for (auto& fish : _fishes) rows.push_back(fish->transform->LocalPosition());
    const float share = 1 / static_cast<float>(_fishes.size()), size = std::min(1.0f, kRoomy * share);
    for (float time = 0;; time += Time::Delta()) {
      const float gathered = std::min(1.0f, time / kGathering);
      for (size_t i = 0; i < _fishes.size(); ++i) {
        const float way = 2 * kPi * (static_cast<float>(i) * share + time / kRound);
        const float angle = way + 0.2f * std::sin(2 * way), depth = std::sin(angle);  // apart at the narrow ends, too
        const Vec3 place = kMiddle + Vec3{kWide * std::cos(angle), kHigh * depth};
        _fishes[i]->transform->SetLocalPosition(Lerp(rows[i], place, gathered));
        _fishes[i]->transform->SetLocalScale(Lerp(1.0f, size * (1.15f - 0.2f * depth), gathered));
        _fishes[i]->SetXFlipped(depth < 0);
      }
      co_await NextFrame();
    }
  }

  Ref<AudioClip> _isFewerAudio, _isMoreAudio;
  Places _objectLocationsList, _correctRowLocationsList, _wrongRowLocationsList;
  std::vector<Ref<ItemChoice>> _answersList;  // the right one first
  Ref<Transform> _sign;                       // shows what the bubble asks, which goes with the answer
  std::vector<Ref<Sprite>> _availableSpritesList;
  Ref<Transform> _objectSpawnLocationTR;
  Ref<ItemSpriteSizer> _itemObject;
  AquariumTD _tweaker;
  std::vector<Ref<ItemSpriteSizer>> _fishes;                 // those that are asked for first
  std::array<std::vector<Ref<SpriteRenderer>>, 2> _counted;  // of each kind
  int _correctCount = 0;
  FairDraw<Ref<ItemChoice>> _rightCard;
};
REGISTER_TYPE(Game_Aquarium)

}  // namespace lumo::Educational::Maths
