#include "educational/framework/items/motions.h"
#include "educational/maths/drag_piece.h"
#include "educational/maths/question_game.h"

namespace lumo::Educational::Maths {

struct IsEnoughTD {
  float GSTargetSpawnDelay = 0.45f, GSDelayAfterTargetSpawns = 0.9f, GSDraggableAnimationDuration = 0.2f,
        GSDraggableAnimationDelay = 0.25f, GSDelayAfterQuestionAudio = 0;
  float RFDelayAfterSuccessSound = 1.2f, RFDraggableMovementDuration = 0.25f, RFDraggableHideAnimationDuration = 0.25f,
        RFDraggableHideDelay = 0.55f, RFTargetMoveDelay = 0.25f, RFDelayAfterTargetsMove = 1.5f,
        RFDelayBeforeFinish = 0.1f, DEAnimationJumpHeight = 1.5f, DEAnimationDuration = 0.4f;
  Ref<AudioClip> RFSuccessSound, RFDraggableHideAnimationSound, DEReturningSound, DECorrectSound;
  RECORD(GSTargetSpawnDelay, GSDelayAfterTargetSpawns, GSDraggableAnimationDuration, GSDraggableAnimationDelay,
         GSDelayAfterQuestionAudio, RFSuccessSound, RFDelayAfterSuccessSound, RFDraggableMovementDuration,
         RFDraggableHideAnimationDuration, RFDraggableHideAnimationSound, RFDraggableHideDelay, RFTargetMoveDelay,
         RFDelayAfterTargetsMove, RFDelayBeforeFinish, DEReturningSound, DEAnimationJumpHeight, DEAnimationDuration,
         DECorrectSound)
};

struct TargetToFeedingObjectData {
  Ref<Sprite> TargetSprite, FeedingObjectMainSprite;
  Ref<Sprite> QuestionSprite;  // one to eat for one animal; whether it is enough for all is for the child to find out
  RECORD(TargetSprite, FeedingObjectMainSprite, QuestionSprite)
};

namespace IsEnough {

// An animal.
class ItemTarget : public Component {
  FIELDS(Component, Picture, Wish, FeedingLocation, FoodLocation, FoodShadow, FeedingParticles, _shadowObj,
         _movementJumpCount, _movementJumpHeight, _movementDuration)
  Ref<DragPiece> Food;
  Ref<ItemSpriteSizer> Picture;
  Ref<Transform> Wish;                           // a thought of its food
  Ref<Transform> FeedingLocation, FoodLocation;  // its mouth, and the ground before it
  Ref<SceneObject> FoodShadow;
  Ref<ItemParticleSystem> FeedingParticles;

  void SetScaledUp(bool value) {
    if (std::exchange(_isScaledUp, value) != value) Tween::Scale(this, value ? 1.1f : 1, 0.15f);
  }

  void MoveToPosition(float x, bool isIntro) {
    Picture->SetXFlipped(!isIntro);
    _shadowObj->SetActive(false);
    HopAlong(transform, x, _movementJumpCount, _movementJumpHeight, _movementDuration)
        .OnComplete(this, [this, isIntro] {
          _shadowObj->SetActive(isIntro);
          if (isIntro && !Food) Tween::Scale(Wish, 1, 0.3f).SetEase(Ease::OutBack);
        });
  }

 private:
  Ref<SceneObject> _shadowObj;
  int _movementJumpCount = 5;
  float _movementJumpHeight = 1, _movementDuration = 1.4f;
  bool _isScaledUp = false;
};
REGISTER_TYPE(ItemTarget)

}  // namespace IsEnough

// "Enough?": the child gives each animal one of as many things to eat. There is no wrong answer.
class Game_IsEnough : public QuestionGame {
  FIELDS(QuestionGame, _targetLocations, _gamedataList, _targetTemplate, _itemDraggableObjects, _winParticles,
         _targetSpawnLocation, _panelObj, _nextFoodMark, _interactionDistance, _tweaker)

  void Activate(const StartData& startData) override {
    for (auto& food : _itemDraggableObjects) {
      food->Init();
      food->onDragStart.Add(this, [this] { ResetHelper(); });
      food->onDrag.Add(this, &Game_IsEnough::OnDrag);
      food->onDragEnd.Add(this, &Game_IsEnough::OnDragEnd);
    }
    QuestionGame::Activate(startData);
  }

 private:
  using Animal = Ref<IsEnough::ItemTarget>;
  static constexpr float kPanelTime = 0.5f, kServedScale = 0.65f;
  static constexpr int kFewest = 2;  // animals

  // They are served in the panel's order.
  const Ref<DragPiece>& NextFood() const { return _itemDraggableObjects.at(_placedFoodCount); }

  // Only this one can be taken, so it lies on a plate.
  void OfferNextFood() {
    NextFood()->SetDraggable(true);
    _nextFoodMark->SetPosition(NextFood()->Position());
    _nextFoodMark->SetLocalScale(1);
  }

  Routine StartSequence() override {
    TargetToFeedingObjectData data = _gamedataList.at(_roundsPlayed);
    int count = Random::Range(kFewest, static_cast<int>(_targetLocations.size()) + 1);
    _placedFoodCount = 0;
    for (int i = 0; i < count; ++i) {
      Animal animal = _activeTargets.emplace_back(Copy(_targetTemplate, transform));
      animal->Picture->SetSprite(data.TargetSprite);
      animal->Wish->GetInChildren<ItemSpriteSizer>()->SetSprite(data.FeedingObjectMainSprite);
      animal->SetPosition(_targetSpawnLocation->Position());
      co_await Seconds(0.1f);
      animal->MoveToPosition(_targetLocations[i]->Position().x, true);
      co_await Seconds(_tweaker.GSTargetSpawnDelay);
    }
    Tween::Scale(_panelObj, 1, kPanelTime);
    co_await Seconds(_tweaker.GSDelayAfterTargetSpawns);
    for (int i = 0; i < count; ++i) {
      Ref<DragPiece> food = _itemDraggableObjects.at(i);
      food->PutHome();
      food->Picture->SetSprite(data.FeedingObjectMainSprite);
      food->ShowStroke();
      Tween::Scale(food, 1, _tweaker.GSDraggableAnimationDuration);
      co_await Seconds(_tweaker.GSDraggableAnimationDelay);
    }
    OfferNextFood();
    LumoQuestion question = LumoQuestion::OfText(Texts::Get("TEXT_ASK_ENOUGH"));
    question.spriteValue = data.QuestionSprite;
    onQuestionUpdated(question);
    OpenRound();
    co_await Seconds(_tweaker.GSDelayAfterQuestionAudio);
    ResetHelper();  // the time until a hint begins here
  }

  // What lies on its back or its thought is for it, too.
  bool Reaches(const Animal& animal) const {
    const Vec3 food = NextFood()->Position();
    auto isUnder = [&](const Ref<SpriteRenderer>& picture) { return picture->WorldBounds().Contains(Vec2(food)); };
    return !animal->Food && (Distance(animal->FeedingLocation->Position(), food) <= _interactionDistance ||
                             isUnder(animal->Picture->SR_Sprite) || isUnder(animal->Wish->Get<SpriteRenderer>()));
  }

  void OnDrag() {
    for (auto& animal : _activeTargets) animal->SetScaledUp(Reaches(animal));
  }

  void OnDragEnd() {
    auto chosen = std::ranges::find_if(_activeTargets, [this](auto& animal) { return Reaches(animal); });
    for (auto& animal : _activeTargets) animal->SetScaledUp(false);
    if (chosen == _activeTargets.end()) {
      Sounds::Play(_tweaker.DEReturningSound);
      ResetHelper();
      return NextFood()->GoHome(0.25f);
    }
    ForceStopHelper();
    Serve(*chosen, NextFood());
    Sounds::Play(Sounds::Number(static_cast<int>(++_placedFoodCount)));
    if (_placedFoodCount < _activeTargets.size()) return OfferNextFood();
    _nextFoodMark->SetLocalScale(0);
    StartRoutine(RoundFinishSequence());
  }

  void Serve(const Animal& animal, const Ref<DragPiece>& food) {
    animal->Food = food;
    Tween::Scale(animal->Wish, 0.0f, 0.2f);
    food->SetDraggable(false);
    food->DisableStroke();
    food->SortingBehaviour->SetDefaultSort();
    food->ResizeOverTime(kServedScale, _tweaker.DEAnimationDuration);
    auto landed = [this, animal] {
      Sounds::Play(_tweaker.DECorrectSound);
      animal->FoodShadow->SetActive(true);
    };
    Vec3 ground = animal->Position() + animal->FoodLocation->LocalPosition();  // where it is once the animal has shrunk
    food->MoveToLocationWithJump(ground, _tweaker.DEAnimationJumpHeight, _tweaker.DEAnimationDuration, false,
                                 {this, landed});
  }

  void Eat(const Animal& animal) {
    auto bite = [this, animal] {
      animal->FeedingParticles->Play();
      Pop(animal->Food, 0, _tweaker.RFDraggableHideAnimationDuration, _tweaker.RFDraggableHideAnimationSound);
    };
    animal->FoodShadow->SetActive(false);
    animal->Food->MoveToLocation(animal->FeedingLocation->Position(), _tweaker.RFDraggableMovementDuration, false,
                                 {this, bite});
  }

  Routine RoundFinishSequence() {
    CloseRoundWithStar();
    onCorrectAction();
    onQuestionHide();  // its picture shows these animals, and the next ones come before their question
    PraiseRound({"fx_tx_enough_for_all"});
    Sounds::Play(_tweaker.RFSuccessSound);
    if (!RoundsRemain()) _winParticles->Play();
    co_await Seconds(_tweaker.RFDelayAfterSuccessSound);
    co_await _speech;
    for (size_t i = 0; i < _placedFoodCount; ++i) {
      Eat(*std::ranges::find(_activeTargets, _itemDraggableObjects[i], [](auto& animal) { return animal->Food; }));
      co_await Seconds(_tweaker.RFDraggableHideDelay);
    }
    for (size_t i = _activeTargets.size(); i-- > 0;) {
      _activeTargets[i]->MoveToPosition(_targetSpawnLocation->Position().x, false);
      co_await Seconds(_tweaker.RFTargetMoveDelay);
    }
    co_await Seconds(_tweaker.RFDelayAfterTargetsMove);
    for (auto& animal : std::exchange(_activeTargets, {})) Destroy(Ref<SceneObject>(animal->object));
    co_await Seconds(_tweaker.RFDelayBeforeFinish);
    NextRoundOrComplete();
  }

  std::optional<Move> NextMove() const override {
    if (!NextFood()->RestsAtHome()) return {};
    std::vector<Animal> hungry = _activeTargets;
    std::erase_if(hungry, [](auto& animal) { return static_cast<bool>(animal->Food); });
    return Move{
        .from = NextFood()->Position(), .to = Random::Element(hungry)->Position(), .glow = NextFood()->_helperGlow};
  }

  std::vector<Ref<Transform>> _targetLocations;
  std::vector<TargetToFeedingObjectData> _gamedataList;  // one for each round
  Animal _targetTemplate;
  std::vector<Ref<DragPiece>> _itemDraggableObjects;
  Ref<ItemParticleSystem> _winParticles;
  Ref<Transform> _targetSpawnLocation, _panelObj, _nextFoodMark;
  float _interactionDistance = 2.6f;
  IsEnoughTD _tweaker;
  std::vector<Animal> _activeTargets;
  size_t _placedFoodCount = 0;
};
REGISTER_TYPE(Game_IsEnough)

}  // namespace lumo::Educational::Maths
