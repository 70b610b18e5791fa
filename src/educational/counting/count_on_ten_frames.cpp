#include "educational/counting/count_on_ten_frames.h"

#include "educational/framework/items/round_story.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(Game_CountOnTenFrames)
REGISTER_TYPE(ItemBalloonAnswer)

// ---- the rules

void Game_CountOnTenFrames::Activate(const StartData& startData) {
  ReadStartData(startData);
  ListenToTheGuide();
  Init();
  PrepareRound();
}

void Game_CountOnTenFrames::Init() {
  for (auto& frame : Frames()) {
    frame->Init();
    frame->EnableCollider(false);
    for (auto& counter : frame->GetCountableList()) AddCountable(counter);
  }
  for (auto& balloon : _itemBalloonsList) {
    balloon->Init();
    AddAnswer(balloon);
  }
}

void Game_CountOnTenFrames::PrepareRound() {
  CountingGamesBase::PrepareRound();
  ChooseColor();
  ChooseCount();
  ChooseRandomSprite();
  StartRoutine(RoundStartSequence());
}

void Game_CountOnTenFrames::ChooseColor() {
  Utils::Shuffle(_balloonColorList);
  for (size_t i = 0; i < _itemBalloonsList.size(); ++i) _itemBalloonsList[i]->SetColor(_balloonColorList.at(i));
}

void Game_CountOnTenFrames::ChooseRandomSprite() {
  Ref<Sprite> picture = TakeRandomSprite().CountingSprite;
  _itemFrameFirst->SetCountableSprites(picture, 10);
  _itemFrameSecond->SetCountableSprites(picture, _secondFrameActiveItemsCount);
}

Routine Game_CountOnTenFrames::RoundStartSequence() {
  const CountOnTenFramesTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  for (auto& frame : Frames()) {
    frame->HideActiveCountable(0, false, 0);
    frame->EnterScene(td.FrameSpawnTime, td.FrameSpawnEase, true, 8);
    Sounds::Play(td.FrameSpawnSound);
    co_await Seconds(td.DelayAfterFrameSpawn);
  }
  for (auto& frame : Frames()) co_await SpawnCounters(frame);
  co_await Seconds(td.DelayBeforeAnswersSpawn);
  co_await SpawnOneByOne(_itemBalloonsList, td);
  co_await Sounds::Say(gameIntroductionAudio());
  SetRoundOpen(true);
}

Routine Game_CountOnTenFrames::SpawnCounters(Ref<ItemFrame> frame) {
  const CountOnTenFramesTD& td = _tweaker;
  Sounds::Play(td.FrameCountablesSpawnSound);
  for (auto& counter : frame->GetCountableActiveList()) {
    counter->ScaleOverTime(1, true, td.FrameCountableTime, td.FrameCountableEase);
    co_await Seconds(td.DelayAfterSingleFrameCountableSpawn);
  }
  Sounds::Stop(td.FrameCountablesSpawnSound);
}

Routine Game_CountOnTenFrames::RoundEndSequence() {
  const CountOnTenFramesTD& td = _tweaker;
  std::vector<Mover> counters;
  for (auto& frame : Frames()) std::ranges::copy(frame->GetCountableActiveList(), std::back_inserter(counters));
  co_await CountAloud(std::move(counters), {.tenAtOnce = true});
  RoundStory::GoOn(*this, _roundsPlayed + 1);
  co_await Seconds(td.DelayBeforeRoundEnd);
  for (auto& frame : Frames()) frame->Hide(td.FrameHideTime, 0, td.FrameHideEase);
  Sounds::Play(td.FrameHideSound);
  co_await Seconds(td.DelayAfterFrameHide);
  Sounds::Play(td.BalloonHideSound);
  for (auto& balloon : _itemBalloonsList) {
    if (balloon->GetID() == _correctAnswer) balloon->MoveTextToCenter(transform, td);
    balloon->Hide(td.BalloonHideTime, 0, td.BalloonHideEase);
  }
  co_await Seconds(td.DelayAfterBalloonHide);
  CheckForGameCompletion();
}

void Game_CountOnTenFrames::SetRoundOpen(bool open) {
  CountingGamesBase::SetRoundOpen(open);
  for (auto& frame : Frames())
    for (auto& counter : frame->GetCountableActiveList()) counter->EnableCollider(open);
}

// ---- a balloon

void ItemBalloonAnswer::Init() {
  _defPosition = Position();
  _floatingItem->Init();
  _textParent = _answerText->transform->Parent();
  _textDefPosition = _answerText->transform->LocalPosition();
  _textDefScale = _answerText->transform->LocalScale();
}

void ItemBalloonAnswer::SetColor(Color col) {
  _balloonRenderer->color = col;
  _answerText->outlineColor = Darker(col, 0.15f);
  _balloonPopParticle->SetColor(col);
}

void ItemBalloonAnswer::Spawn(float time, float, Ease ease) {
  SetPosition(_defPosition - Vec3(0, 15));
  SetActive(true);
  _balloonVisualsGO->SetActive(true);
  _answerText->SetActive(true);
  Tween::Move(this, _defPosition, time).SetEase(ease).OnComplete(this, [this] {
    _floatingItem->StartFloatingInTheAir();
  });
}

void ItemBalloonAnswer::CorrectAction() {
  _floatingItem->StopFloatingInTheAir(false);
  _balloonPopParticle->Play();
  _balloonVisualsGO->SetActive(false);
  Sounds::Play("fx_balloons1");
}

void ItemBalloonAnswer::ShakeObject(Callback<> afterRotatingAction) {
  _incorrectStrokeGO->SetActive(true);
  ShakeInRed(transform, _balloonRenderer, [this, afterRotatingAction] {
    _incorrectStrokeGO->SetActive(false);
    afterRotatingAction();
  });
}

void ItemBalloonAnswer::Hide(float time, float, Ease ease, Callback<>) {
  constexpr float kOutOfSight = 25;
  _floatingItem->StopFloatingInTheAir(false);
  Tween::MoveY(this, kOutOfSight, time).SetEase(ease).OnComplete(this, [this] { SetActive(false); });
}

void ItemBalloonAnswer::MoveTextToCenter(const Ref<Transform>& parent, const CountOnTenFramesTD& td) {
  constexpr float kShrinks = 0.2f;
  _answerText->transform->SetParent(parent);
  Tween::Scale(_answerText, _textDefScale * td.TextScaleUpValue, td.TextScaleTime);
  Sequence()
      .Append(Tween::Move(_answerText, {}, td.TextMoveTime).SetEase(td.TextMoveEase))
      .AppendInterval(td.DelayBeforeTextHide - kShrinks)
      .Append(Tween::Scale(_answerText, 0.0f, kShrinks))
      .SetTarget(_answerText)
      .OnComplete(this, &ItemBalloonAnswer::ResetText);
}

void ItemBalloonAnswer::ResetText() {
  _answerText->SetActive(false);
  _answerText->transform->SetParent(_textParent);
  _answerText->transform->SetLocalPosition(_textDefPosition);
  _answerText->transform->SetLocalScale(_textDefScale);
}

}  // namespace lumo::Educational::Counting
