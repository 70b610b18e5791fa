#include "educational/maths/classic/birds_and_eggs.h"

#include "educational/framework/items/motions.h"
#include "educational/maths/comparing/amounts.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(Game_BirdsAndEggs)
REGISTER_TYPE(ItemNest)
REGISTER_TYPE(ItemBird)

static constexpr int kRoundsOfAQuestion = 2;

bool Game_BirdsAndEggs::IsMore() const { return _roundsPlayed < kRoundsOfAQuestion; }

void Game_BirdsAndEggs::Activate(const StartData&) {
  ListenToTheGuide();
  onWishBubbleTap.Set(this, [this] { Sounds::Play(Line(IsMore() ? "more" : "fewer")); });
  Utils::Shuffle(_birdSequenceList);
  _roundsToPlay = 2 * kRoundsOfAQuestion;
  StartRoutine(StartSequence());
}

void Game_BirdsAndEggs::PlayQuestionAudio() {
  if (_initialized) Sounds::Play(Question());
}

void Game_BirdsAndEggs::LayEggs(const BirdData& bird) {
  std::vector<int> counts;
  _correctNest = _rightNest.Next([&] {
    counts = Utils::GetElementsDistinctRandomly(bird.Nest.EggCounts, 2);
    return _nestsList.at((counts.at(0) > counts.at(1)) == IsMore() ? 0 : 1);
  });
  for (size_t i = 0; i < _nestsList.size(); ++i)
    _nestsList[i]->SetData(bird.Nest, counts[i], _tweaker.GSNestSpawnAnimationDuration);
}

Routine Game_BirdsAndEggs::StartSequence() {
  const BirdData& bird = _birdSequenceList.at(static_cast<size_t>(_roundsPlayed));
  LayEggs(bird);
  ReportProgress();
  co_await Seconds(_tweaker.GSDelayBeforeBirdAnimation);
  Sounds::Play(_tweaker.GSBirdAnimationSound);
  _itemBird->Appear(bird, _tweaker.GSBirdAnimationDuration);
  for (auto& nest : _nestsList) {
    co_await Seconds(_tweaker.GSNestAnimationDelay);
    Sounds::Play(_tweaker.GSNestEggsAnimationSound);
    Tween::Scale(nest->Eggs, 1, _tweaker.GSNestEggsAnimationDuration);
  }
  const bool isNewQuestion = _roundsPlayed % kRoundsOfAQuestion == 0;
  _help.idle = isNewQuestion ? Help::Idle::Each : Help::Idle::Never;
  SetRoundOpen(true);
  if (isNewQuestion) PlayQuestionAudio();
  onQuestionUpdated(LumoQuestion::OfWord(IsMore() ? "TEXT_ASK_MORE" : "TEXT_ASK_FEWER"));
}

void Game_BirdsAndEggs::ProcessClick(Vec2 point) {
  Ref<ItemNest> nest = ItemAt<ItemNest>(point);
  if (!nest) return;
  if (nest == _correctNest) {
    StartRoutine(RoundFinishedSequence());
    return;
  }
  nest->PlayWrongAnimation();
  Mistake();
}

Routine Game_BirdsAndEggs::RoundFinishedSequence() {
  SetRoundOpen(false);
  Sounds::Stop(Question());  // else the number would come after the praise
  co_await Seconds(_tweaker.RFStartDelay);
  Sounds::Play(Sounds::Number(_correctNest->Count()));
  co_await Seconds(_tweaker.RFDelayAfterEggCountSound);
  _itemBird->MoveToLocation(_correctNest->BirdSeatingTR->Position(), _tweaker.RFBirdAnimationDuration);
  const Ref<ItemNest>& other = _nestsList.at(_correctNest == _nestsList[0] ? 1 : 0);
  Speak(PraiseWithReason(_correctNest->Count(), other->Count()));
  Sounds::Play(_tweaker.RFBirdAnimationSound);
  co_await Seconds(_tweaker.RFDelayAfterSuccessSound);
  co_await _speech;
  const bool isLast = _roundsPlayed + 1 == _roundsToPlay;  // then all stay, and all eggs hatch
  Sounds::Play(_tweaker.RFBirdHideAnimationSound);
  isLast ? _itemBird->FlyBack() : _itemBird->Vanish(_tweaker.RFBirdHideAnimationDuration);
  _correctNest->Hatch();
  co_await Seconds(_tweaker.RFDelayAfterBirdHideAnimation);
  for (auto& nest : _nestsList) {
    if (!isLast) Pop(nest->Eggs, 0, _tweaker.RFNestEggsHideAnimationDuration, _tweaker.RFBirdHideAnimationSound);
    if (isLast && nest != _correctNest) nest->Hatch();
    co_await Seconds(nest == _nestsList.back() ? _tweaker.RFDelayNestEggsHideAnimation
                                               : _tweaker.RFNestEggsHideAnimationDelay);
  }
  if (++_roundsPlayed == kRoundsOfAQuestion) onQuestionHide();
  if (RoundsRemain()) {
    StartRoutine(StartSequence());
    co_return;
  }
  Sounds::Play(_tweaker.GFSuccessSound);
  co_await Celebrate(_tweaker.GFDelayAfterSuccessSound);
}

std::optional<Move> Game_BirdsAndEggs::NextMove() const {
  return Move{.from = _correctNest->Position(), .glow = _correctNest->_helperGlow};
}

// The last bird's nest leaves first.
void ItemNest::SetData(const NestData& nest, int count, float growingTime) {
  constexpr float kLeaving = 0.15f;
  _chick = nest.Chick;
  Eggs->Show(nest.Egg, count);
  Tween::Scale(this, 0.0f, kLeaving * transform->LocalScale().x).OnComplete(this, [this, nest, growingTime] {
    _back->sprite = nest.Back;
    _front->sprite = nest.Front;
    Tween::Scale(this, 1, growingTime);
  });
}

// ---- what they do

void ItemNest::PlayWrongAnimation() {
  for (auto& egg : Eggs->Pictures()) Flash(egg, _wrongEggColor, _normalEggColor);
}

void ItemNest::Hatch() {
  constexpr float kBetween = 0.12f;
  const PunchOptions lively{.duration = 0.6f, .vibrato = 3};
  Sounds::Play("fx_instruments_chick");
  for (float delay = 0; auto& egg : Eggs->Pictures()) {
    CallLater(delay, {this, [this, egg] { egg->sprite = _chick; }});
    Tween::PunchPosition(egg, Vec2(0, 0.4f), lively).SetDelay(delay);
    delay += kBetween;
  }
}

void ItemBird::Appear(const BirdData& bird, float duration) {
  _currentBirdData = bird;
  SetPosition(_startingLocation->Position());
  _sizer->SetSprite(bird.NormalVisuals);
  Tween::Scale(_shadowObj, 1, duration);
  Tween::Scale(_content, 1, duration).SetEase(Ease::OutBack);
}

void ItemBird::MoveToLocation(Vec3 position, float growingTime) {
  constexpr float kFlight = 0.35f, kSeatedScale = 1.35f;
  _sizer->SetSprite(_currentBirdData.SeatedVisuals);
  Tween::Scale(_shadowObj, 0.0f, 0.5f);
  Tween::Scale(_content, kSeatedScale, growingTime);
  Tween::MoveX(this, position.x, kFlight).SetEase(Ease::OutQuad);
  Tween::MoveY(this, position.y, kFlight)
      .SetEase(Ease::InQuad)
      .OnComplete(_correctParticles, &ItemParticleSystem::Play);
}

void ItemBird::FlyBack() {
  constexpr float kFlight = 0.5f;
  _sizer->SetSprite(_currentBirdData.NormalVisuals);
  Tween::Scale(_shadowObj, 1, kFlight);
  Tween::Scale(_content, 1, kFlight);
  Tween::Jump(this, _startingLocation->Position(), {.power = 1, .duration = kFlight});
}

}  // namespace lumo::Educational::Maths
