/*
 * Takes one pizza object through a full round: it falls onto the table, collects ingredients, is
 * carried to the oven, bakes, flips into the box and is made ready for the next fall. On the table
 * it is a place that receives items; for the trip to the oven a drag component is added to the
 * same object, and ConvertToItemPlace removes it again. Most steps are tweens on one transform,
 * and those in the oven loop without end, so each phase kills the loops of the one before. The
 * game decides when to move on, through the routines it awaits and the events raised here.
 */
#include "minigames/story/pizza/pizza.h"

#include "minigames/story/pizza/sfx_name.h"
#include "minigames/story/pizza/stations.h"
#include "toolkit/effects/floating_item.h"

namespace lumo::Story {

REGISTER_TYPE(ItemPizza_PizzaCooking)
REGISTER_TYPE(DragablePizza_PizzaCooking)

static const Vec3 kInFireScale{0.72f, 0.42f, 0.72f}, kInFirePos{0.11f, -0.34f}, kInBoxScale{0.54f, 0.7f, 0.54f};

// ---- on the table

void ItemPizza_PizzaCooking::Init() {
  for (auto& sliced : _slicedIngredients) sliced->Init();
  // Both are needed again for each new pizza, because GotoBox moves the object and hangs it under
  // the box.
  _posOnTable = Position();
  _startParent = transform->Parent();
  SetActive(false);
}

Routine ItemPizza_PizzaCooking::Spawn() {
  _dough->sprite = _rawDough;
  _currentIngredientRecievedCount = 0;
  transform->SetParent(_startParent);
  transform->SetLocalScale(0.5f);
  // Measured after the scale is set to 0.5, so the peel's half height is that of the small pizza.
  // The extra 1 keeps it clear of the screen's upper edge.
  SetPosition(Vec2{_posOnTable.x, Utils::ScreenBounds2D().extents.y + Utils::GetBounds(_pizzaTaker).extents.y + 1});
  SetActive(true);

  Sequence fall;
  // The growth takes 70 percent of the 0.55 s fall, and the bounce sound sits at 85 percent of it,
  // just before the landing.
  fall.Append(Tween::Move(this, _posOnTable, 0.55f)).Join(Tween::Scale(this, 1.0f, 0.385f));
  fall.InsertCallback(0.4675f, this, [] { ManagerSounds::PlayEffect(SfxName::PizzaBounce); });
  co_await fall.SetEase(Ease::InQuint);

  Sequence bounce;
  bounce.Append(Tween::Jump(this, _posOnTable, {.power = _bounceStrength, .duration = _bounceDur}).SetEase(_takerEase));
  // The dough jumps to the spot it already has, relative to the peel. By default it goes higher
  // and takes longer than the peel, 0.6 in 0.4 s against 0.4 in 0.3 s, so it lifts off and comes
  // down 0.1 s later.
  bounce.Join(Tween::JumpLocal(_dough, _dough->transform->LocalPosition(),
                               {.power = _bounceStrengthDough, .duration = _bounceDoughDur})
                  .SetEase(_douhEase));
  // Two loops of 0.08 s squeeze the pizza to 0.9 and bring it back to 1.
  bounce.Join(Tween::Scale(this, 0.9f, 0.08f).SetEase(Ease::Linear).SetLoops(2, LoopType::Yoyo));
  co_await bounce;
  state = 1;
}

void ItemPizza_PizzaCooking::Touching() { HighlightPlace(_touching, this, 1.18f, 0.1f); }

void ItemPizza_PizzaCooking::Take(const Ref<ItemDrag>& item) {
  Ref<Ingredient_PizzaCooking> ingredient = item->Get<Ingredient_PizzaCooking>();
  ingredient->OnPizzaEnter(transform);
  // Raised at the drop, ahead of the landing: the game takes the ingredient off its list here, and
  // CallBack later relies on that list to tell whether any are left.
  takeCallback.Raise(ingredient);
  Vec3 middle{0, _takeParticles->Position().y + 0.1f};
  Sequence landing;
  landing.Append(Tween::Jump(ingredient, middle, {.power = 1, .duration = 0.5f}).SetEase(Ease::Linear));
  // The slices appear at about 0.41 s of the 0.5 s jump, so they are already growing when the
  // whole ingredient is hidden. The count is raised after use, which gives layers 0, 1, 2 and so
  // on.
  landing.InsertCallback(0.40625f, this, [this, ingredient] {
    GetRecievedIngredient(ingredient)->Show(_currentIngredientRecievedCount++);
    ManagerSounds::PlayEffect(Utils::GetRandomElement(SfxName::IngredientTakeSounds));
  });
  landing.OnComplete(this, [this, ingredient] { IngredientLanded(ingredient); });
}

void ItemPizza_PizzaCooking::IngredientLanded(const Ref<Ingredient_PizzaCooking>& ingredient) {
  ingredient->Hide(false);
  _takeParticles->Play();
  // Lets the game go on at once; the praise below waits until the particles have had their time.
  CallBack.Raise("", this);
  StartRoutine([this]() -> Routine {
    co_await Seconds(_takeParticles->time);
    MiniGameBase::PlayGoodJob();
  });
}

Ref<SlicedIngredient_PizzaCooking> ItemPizza_PizzaCooking::GetRecievedIngredient(
    const Ref<Ingredient_PizzaCooking>& ingredient) const {
  for (auto& sliced : _slicedIngredients)
    if (sliced->Type() == ingredient->Type()) return sliced;
  // Every type that can be dropped here needs its sliced object in the list.
  throw std::runtime_error("Ingredient type not found");
}

// ---- to the oven

void ItemPizza_PizzaCooking::ConverToDragable() {
  state = 0;
  _asDragable = object->Add<DragablePizza_PizzaCooking>();
  _asDragable->Enable(this, _cookDuration);
}

void DragablePizza_PizzaCooking::Enable(const Ref<ItemPizza_PizzaCooking>& pizza, float cookDuration) {
  AsPlace = pizza;
  CookDuration = cookDuration;
  colliderProduct = pizza->colliderBox;
  objectID = "fire";
  _manner.pickUpSound = SfxName::PizzaClick;
  _manner.sparkle = Sparkle::None;
  _dropRule.onlyPlacesRefuse = false;
  SetDefaultPoint();
  SetState(kReady);
}

void ItemPizza_PizzaCooking::GotoFire() {
  PopAway(_pizzaTakerHandle->transform, 0.1f);
  ManagerSounds::PlayEffect(SfxName::PizzaEnterFire);
  Sequence jump;
  jump.Append(Tween::Jump(this, kInFirePos, {.power = 1, .duration = 0.8f}));
  jump.Join(Tween::Scale(this, kInFireScale, 0.4f));
  // Starts 0.08 s before the landing. By then the scale tween, 0.4 s long, is over, so the
  // breathing doesn't compete with it, and the jump goes on moving the position.
  jump.InsertCallback(0.72f, this, &ItemPizza_PizzaCooking::StartCookAnimation);
  jump.OnComplete(this, [this] {
    ManagerSounds::ChangeVolume(SfxName::Fire, 1);
    BakeDough(_animationDuration);
  });
}

void ItemPizza_PizzaCooking::StartCookAnimation() {
  SwingForEver(transform, _animationDuration, Ease::Linear, [this](float side, float seconds) {
    return Tween::Rotate(this, {0, 0, _rotateAngle * side}, seconds).SetEase(Ease::Linear);
  });
  // With the default 1.6 s a breath is 0.56 s. The first, half as long, goes from full size down
  // to 92 percent; the loop then swings between the two.
  float breath = _animationDuration * 0.35f;
  Tween::Scale(this, Utils::GetPercent(kInFireScale, _scaleDownPercentage), breath / 2)
      .SetEase(Ease::Linear)
      .OnComplete(this, [this, breath] {
        Tween::Scale(this, kInFireScale, breath).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
      });
}

void ItemPizza_PizzaCooking::BakeDough(float duration) {
  // The tint takes 0.5 s less than the given time, 1.1 s for 1.6 s, so the duration must be above
  // 0.5. The old colour is kept and put back with the cooked picture, which would otherwise stay
  // tinted.
  Tween::Color(_dough, _samiBakedDoughColor, duration - 0.5f).OnComplete(this, [this, before = _dough->color] {
    _dough->sprite = _cookedDough;
    _dough->color = before;
  });
}

Routine ItemPizza_PizzaCooking::PlayOnBakeFxes() {
  ManagerSounds::ChangeVolume(SfxName::Fire, 0.7f, 1);
  StopCookAnimation(0.5f);
  co_await Seconds(1);
  _onPizzaBakedParticles->Play();
  ManagerSounds::PlayEffect(SfxName::PizzaCooked);
}

void ItemPizza_PizzaCooking::StopCookAnimation(float duration) {
  // Ends the endless swing and breathing, which would work against the tweens that bring the pizza
  // back to its upright oven pose.
  Tween::KillTarget(transform);
  Tween::Rotate(this, {}, duration).SetEase(Ease::Linear);
  Tween::Scale(this, kInFireScale, duration / 2).SetEase(Ease::Linear).OnComplete(this, [this] {
    ManagerSounds::PlayEffect(Utils::GetRandomElement(SfxName::AfterPizzaIsBakedSounds));
    StartFloatInFirePlaceAfterBake();
  });
}

void ItemPizza_PizzaCooking::StartFloatInFirePlaceAfterBake() {
  // The first move only leads to the low point; from there the loop swings over the same 0.2, at a
  // slower pace.
  Tween::MoveY(this, kInFirePos.y - 0.2f, 0.2f).OnComplete(this, [this] {
    Tween::MoveY(this, kInFirePos.y, 0.4f).SetLoops(-1, LoopType::Yoyo);
  });
}

Tween ItemPizza_PizzaCooking::StopFloatInFirePlace() {
  // The float can be stopped at any height, so the pizza returns to its fixed oven point, and the
  // way to the box starts from there.
  Tween::KillTarget(transform);
  return Tween::Move(this, kInFirePos, 0.3f);
}

// ---- to the box

Routine ItemPizza_PizzaCooking::GotoBox(Ref<PizzaBox_PizzaCooking> box) {
  _sliceEffect->SetActive(true);
  transform->SetParent(box->transform);
  co_await StopFloatInFirePlace();
  co_await Tween::MoveY(this, kInFirePos.y - _moveOffset, 0.3f).SetEase(Ease::Linear);
  // Not awaited: the peel fades while the pizza is already flying. ConvertToItemPlace makes it
  // visible again.
  Tween::Fade(_pizzaTaker, 0, 0.5f);

  Sequence flip;
  flip.Append(Tween::Jump(this, box->PizzaPos(), {.power = _jumpStrength, .duration = _fullDuration}));
  // Added to the current angle, since 360 as a target would be the same pose as 0. By default the
  // turn runs from 0.13 to 0.83 s and the shrinking from 0.55 to 1.05 s, slightly past the
  // one-second jump.
  flip.Insert(_posTime, Tween::Rotate(this, {0, 0, 360}, _duration, TurnMode::Add).SetEase(Ease::Linear));
  flip.Insert(_posTime + _duration - _scaleTimePosOffset, Tween::Scale(this, kInBoxScale, _fullDuration / 2));
  for (float time : {_posTime, 0.19f})
    flip.InsertCallback(time, this, [] { ManagerSounds::PlayEffect(SfxName::OnPizzaFlip); });
  flip.InsertCallback(_fullDuration * 0.9f, this, [] { ManagerSounds::PlayEffect(SfxName::OnPizzaPlacedInBox); });
  co_await flip;
}

void ItemPizza_PizzaCooking::ConvertToItemPlace() {
  // Undoes what the oven and the box changed: the drag component, the faded peel, its popped-away
  // handle, the cut marks and the shown slices. Spawn resets none of these, so this has to come
  // before it.
  Destroy(_asDragable);
  _pizzaTaker->color = Color::White;
  _pizzaTakerHandle->SetActive(true);
  _sliceEffect->SetActive(false);
  for (auto& sliced : _slicedIngredients) sliced->Hide();
}

}  // namespace lumo::Story
