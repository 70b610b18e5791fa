#include "educational/framework/fair_draw.h"
#include "educational/framework/items/motions.h"
#include "educational/framework/items/round_story.h"
#include "educational/maths/addition/sums.h"
#include "educational/maths/drag_piece.h"

namespace lumo::Educational::Maths {

struct AdditionCarsTD {
  float SGAnswerObjectAnimationDuration = 0.35f, SGDelayBeforeItemTarget = 0.3f, SGItemAnimationDuration = 0.3f,
        SGItemAnimationDelay = 0.3f;
  float DragCollisionDistance = 3.9f, DragItemCollisionAnimationDuration = 0.15f, DragScaleAnimationDuration = 0.25f,
        DragAnimationJumpHeight = 2.2f, DragAnimationDuration = 0.5f, RFDelayAfterSuccessSound = 0.7f,
        RFItemAnimationDelay = 0.2f, RFDelayBeforeCelebrate = 0.9f, RFDelayAfterCelebrate = 4.5f;
  Ref<AudioClip> SGItemAnimationSound, RFSuccessSound, RFItemAnimationSound;
  RECORD(SGAnswerObjectAnimationDuration, SGDelayBeforeItemTarget, SGItemAnimationDuration, SGItemAnimationSound,
         SGItemAnimationDelay, DragCollisionDistance, DragItemCollisionAnimationDuration, DragScaleAnimationDuration,
         DragAnimationJumpHeight, DragAnimationDuration, RFSuccessSound, RFItemAnimationSound, RFDelayAfterSuccessSound,
         RFItemAnimationDelay, RFDelayBeforeCelebrate, RFDelayAfterCelebrate)
};

namespace Cars {

// A boat with a sum on its side.
class ItemTarget : public Component {
  FIELDS(Component, _sumText, _dots, _sides, _correctParticles, _helperGlow)
  Sum Shown;
  Ref<HelperGlow> _helperGlow;

  void SetData(Sum sum, Color color) {
    Shown = sum;
    _isScaledUp = false;
    _home = transform->LocalPosition();
    _sumText->text = std::to_string(sum.first) + " + " + std::to_string(sum.second);
    _dots.at(0)->text = Dots(sum.first);
    _dots.at(1)->text = Dots(sum.second);
    for (auto& side : _sides) side->color = color;
  }
  void SetScaledUp(bool value, float duration) {
    if (std::exchange(_isScaledUp, value) != value) Tween::Scale(this, value ? 1.25f : 1, duration);
  }
  void SetCorrect() { _correctParticles->Play(); }
  void SetWrong() { TwitchTwice(transform, _home); }

  // Through the arch behind it, with its load, until it is out of sight.
  void SailOff(const Ref<Transform>& load) {
    constexpr float kTime = 1, kFar = 0.25f;
    constexpr Vec3 kArch(0, 2.2f);
    for (const Mover& each : {Mover(this), Mover(load)}) {
      Tween::KillTarget(each.transform);
      Sequence voyage;
      voyage.Append(Tween::Scale(each, kFar, kTime).SetEase(Ease::InOutSine)).Append(Tween::Scale(each, 0.0f, 0.1f));
      voyage.SetTarget(each.transform);
    }
    Vec3 harbour = transform->Parent()->ToWorld(_home), arch = harbour + kArch;
    Tween::Move(load, arch + Vec3(0, kFar * 1.5f), kTime).SetEase(Ease::InOutSine);
    Tween::Move(this, arch, kTime).SetEase(Ease::InOutSine);
    CallLater(kTime + 0.15f, [this] { transform->SetLocalPosition(_home); });
  }

 private:
  Ref<Label> _sumText;
  std::vector<Ref<Label>> _dots;  // below its numbers
  std::vector<Ref<SpriteRenderer>> _sides;
  Ref<ItemParticleSystem> _correctParticles;
  Vec3 _home;
  bool _isScaledUp = false;
};
REGISTER_TYPE(ItemTarget)

}  // namespace Cars

// The child drags a numbered car onto the boat whose two numbers add up to it, and the boat sails off with it. At the
// end all cars come back over the bridge.
class Game_Cars : public QuestionGame {
  FIELDS(QuestionGame, _colorDataList, _numbersList, _carImageList, _itemTargetsList, _answerObject, _maxSumNumber,
         _minSumNumber, OnDragScale, _tweaker)
  Game_Cars() { ReportOnlyWhenOpen(); }

  void Activate(const StartData& startData) override {
    _answerObject->Init();
    _answerObject->onDragStart.Add(this, &Game_Cars::OnDragStart);
    _answerObject->onDrag.Add(this, &Game_Cars::OnDrag);
    _answerObject->onDragEnd.Add(this, &Game_Cars::OnDragEnd);
    QuestionGame::Activate(startData);
  }

 private:
  using Boat = Ref<Cars::ItemTarget>;
  static constexpr float kParkedHeight = -3.2f;

  void PlayQuestionAudio() override {
    if (_initialized) Ask({gameIntroductionAudio()->name, Sounds::Number(_correctBoat->Shown.Result())});
  }

  void GenerateBoats() {
    Sum sum;
    for (int tries = 0; tries < 10 && (tries == 0 || sum.Result() == _lastResult); ++tries)
      sum = DrawAddition(_numbersList, _maxSumNumber - 2, _maxSumNumber);
    _lastResult = sum.Result();
    std::vector<int> results;
    _correctBoat = _rightBoat.Next([&] {
      results = DrawAnswers(sum.Result(), Between(_numbersList, _minSumNumber + 1, _maxSumNumber - 2),
                            _itemTargetsList.size());
      return _itemTargetsList.at(std::ranges::find(results, sum.Result()) - results.begin());
    });
    Color color = Random::Element(_colorDataList).ShapeColor;
    for (size_t i = 0; i < _itemTargetsList.size(); ++i)
      _itemTargetsList[i]->SetData(_itemTargetsList[i] == _correctBoat ? sum : SplitInTwo(results[i], _numbersList),
                                   color);
  }

  Routine StartSequence() override {
    GenerateBoats();
    _answerObject->Text->text = std::to_string(_correctBoat->Shown.Result());
    _answerObject->Picture->SetSprite(Random::Element(_carImageList));
    _answerObject->PutHome();
    Pop(_answerObject, 1, _tweaker.SGAnswerObjectAnimationDuration, _tweaker.SGItemAnimationSound);
    co_await Seconds(_tweaker.SGDelayBeforeItemTarget);
    for (auto& boat : _itemTargetsList) {
      co_await Seconds(_tweaker.SGItemAnimationDelay);
      Pop(boat, 1, _tweaker.SGItemAnimationDuration, _tweaker.SGItemAnimationSound);
    }
    _answerObject->SetDraggable(true);
    OpenRound();
  }

  // From the car or from the number above it, whichever lies on the boat.
  float DistanceTo(const Boat& boat) const {
    const Vec2 place(boat->Position()), car(_answerObject->Position());
    return Distance(place, Vec2(car.x, std::clamp(place.y, car.y, _answerObject->Text->Position().y)));
  }
  bool Reaches(const Boat& boat) const { return DistanceTo(boat) <= _tweaker.DragCollisionDistance; }
  Boat FindClosestTarget() const {
    return std::ranges::min(_itemTargetsList, {}, [this](auto& boat) { return DistanceTo(boat); });
  }

  // Who can't read the sums listens to them.
  void ProcessClick(Vec2 point) override {
    const Boat boat = ItemAt<Cars::ItemTarget>(point);
    if (!boat) return;
    ResetHelper();
    Speak(boat->Shown.AsQuestion());
  }

  void OnDragStart() {
    ResetHelper();
    _answerObject->ResizeOverTime(OnDragScale, _tweaker.DragScaleAnimationDuration);
  }

  void OnDrag() {
    for (auto& boat : _itemTargetsList) boat->SetScaledUp(Reaches(boat), _tweaker.DragItemCollisionAnimationDuration);
  }

  void OnDragEnd() {
    if (Reaches(_correctBoat)) {
      StartRoutine(RoundFinishedSequence());
      return;
    }
    FindClosestTarget()->SetWrong();
    for (auto& boat : _itemTargetsList) boat->SetScaledUp(false, _tweaker.DragItemCollisionAnimationDuration);
    _answerObject->ResizeOverTime(1, _tweaker.DragScaleAnimationDuration);
    _answerObject->GoHome(_tweaker.DragScaleAnimationDuration);
    Mistake();
  }

  void Park() {
    Sounds::Play(Sounds::Success());
    _answerObject->SetDraggable(false);
    _answerObject->MoveToLocationWithJump({_correctBoat->Position().x, kParkedHeight}, _tweaker.DragAnimationJumpHeight,
                                          _tweaker.DragAnimationDuration, false, nullptr,
                                          {this, [this] { _answerObject->SortingBehaviour->SetRestingSort(); }});
    _correctBoat->SetCorrect();
  }

  Routine RoundFinishedSequence() {
    RoundStory::Keep(*this, _answerObject->Picture->SR_Sprite->sprite);
    CloseRound();
    Park();
    onCorrectAction();
    Sounds::Play(_tweaker.RFSuccessSound);
    co_await Seconds(_tweaker.RFDelayAfterSuccessSound);
    RockAboard();
    PraiseRound(_correctBoat->Shown.AsSentence());
    co_await _speech;
    if (RoundsRemain()) Sounds::Play(_tweaker.RFSuccessSound);
    _correctBoat->SailOff(_answerObject->transform);
    for (auto& boat : _itemTargetsList) {
      if (boat != _correctBoat) Pop(boat, 0, 0.35f, "fx_page15");
      Sounds::Play(_tweaker.RFItemAnimationSound);
      co_await Seconds(_tweaker.RFItemAnimationDelay);
    }
    co_await Seconds(_tweaker.RFDelayBeforeCelebrate);
    co_await NextRoundOrCelebrate(_tweaker.RFDelayAfterCelebrate);
  }

  void RockAboard() {
    constexpr float kHeight = 0.25f, kTime = 0.3f;
    for (const Mover& each : {Mover(_correctBoat), Mover(_answerObject)})
      Tween::MoveY(each, kHeight, kTime).SetRelative().SetEase(Ease::InOutSine).SetLoops(8, LoopType::Yoyo);
  }

  std::optional<Move> NextMove() const override {
    if (!_answerObject->RestsAtHome()) return {};
    return Move{.from = _answerObject->Position(), .to = _correctBoat->Position(), .glow = _correctBoat->_helperGlow};
  }

  std::vector<ColorData> _colorDataList;
  std::vector<int> _numbersList;
  std::vector<Ref<Sprite>> _carImageList;
  std::vector<Boat> _itemTargetsList;
  Ref<DragPiece> _answerObject;
  int _maxSumNumber = 10, _minSumNumber = 1, _lastResult = 0;
  float OnDragScale = 1.1f;
  AdditionCarsTD _tweaker;
  Boat _correctBoat;
  FairDraw<Boat> _rightBoat;
};
REGISTER_TYPE(Game_Cars)

}  // namespace lumo::Educational::Maths
