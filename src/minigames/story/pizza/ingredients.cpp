/*
 * Handles an ingredient from its slot in the frame to its slices on the pizza. The frame is sized
 * and dropped in by its Spawn, and Populate then puts the ingredients into it, relying on that
 * size. An ingredient is placed first and popped up later, and its objects are used again for
 * later pizzas, so placing it also resets its state. The sliced form is a separate object that is
 * only shown and hidden.
 */
#include "minigames/story/pizza/ingredients.h"

#include "minigames/story/pizza/sfx_name.h"

namespace lumo::Story {

REGISTER_TYPE(Ingredient_PizzaCooking)
REGISTER_TYPE(IngredientsFrame_PizzaCooking)
REGISTER_TYPE(SlicedIngredient_PizzaCooking)

void Ingredient_PizzaCooking::Init() {
  _homeIsLocal = true;
  _autoScaleValue = 1.4f;
}

void Ingredient_PizzaCooking::EmplaceInFrame(const Ref<Transform>& parent, Vec2 point) {
  transform->SetParent(parent);
  transform->SetLocalPosition(point);
  SetDefaultPoint();
  objectID.clear();
  // Cleared on each placing, as the game waits for this flag before it pops up the next
  // ingredient; a value left from an earlier pizza would end that wait at once.
  IsSpawned = false;
}

void Ingredient_PizzaCooking::Spawn() {
  ManagerSounds::PlayEffect(SfxName::IngredientSpawn);
  transform->SetLocalScale(1);  // the pizza has another size
  PopUp(this, 0.15f).OnComplete(this, [this] {
    SetState(kReady);
    IsSpawned = true;
  });
}

void Ingredient_PizzaCooking::SetCarried(bool carried) {
  StoryDragItem::SetCarried(carried);
  _renderer->layer = carried ? "IndicatorLayer" : "Game";
  carried ? _dragParticles->Play() : _dragParticles->Stop(false);
}

void Ingredient_PizzaCooking::OnPizzaEnter(const Ref<Transform>& pizza) {
  objectID = "used";
  transform->SetParent(pizza);
}

void Ingredient_PizzaCooking::Hide(bool) {
  // Puts the picture back on its normal layer and stops the trail, which a drop on the pizza could
  // otherwise leave as they were.
  SetCarried(false);
  ManagerSounds::StopSound(kDragSfx);
  SetState(kHidden);
  ManagerSounds::PlayEffect(SfxName::IngredientHide);
  PopAway(this, 0.15f);
}

// ---- the frame

void IngredientsFrame_PizzaCooking::Spawn(size_t ingredientCount) {
  transform->SetLocalScale(0.9f);
  // Set before the bounds are read below, so the start point above the screen fits the new height.
  // Four ingredients give four pitches plus 0.5.
  _renderer->size.y = _pitch * static_cast<float>(ingredientCount) + 0.5f;
  Vec3 end = Position();
  SetPosition(Vec2{end.x, Utils::ScreenBounds2D().extents.y + Utils::GetBounds(_renderer).extents.y + 1});
  SetActive(true);
  ManagerSounds::PlayEffect(SfxName::FrameSpawn);
  Tween::Move(this, end, 0.4f).SetEase(Ease::Linear).OnComplete(this, [this] { IsSpawn = true; });
}

void IngredientsFrame_PizzaCooking::Populate(const std::vector<Ref<Ingredient_PizzaCooking>>& ingredients) {
  // Centre of the lowest slot. With a half height of 2.25 and a pitch of 1 the slots are at -1.88,
  // -0.88 and 0.12, and the last, lowered by 0.1, at 1.02.
  float y = -Utils::GetBounds(_renderer).extents.y + _pitch / 2 - 0.13f;
  for (auto& ingredient : ingredients) {
    ingredient->EmplaceInFrame(transform, {0, ingredient == ingredients.back() ? y - 0.1f : y});
    y += _pitch;
  }
}

// ---- on the pizza

void SlicedIngredient_PizzaCooking::Init() {
  for (auto& slice : transform->Children()) {
    _slicesRenderers.push_back(slice->Get<SpriteRenderer>());
    if (!_slicesRenderers.back())
      throw std::runtime_error("SlicedIngredient gameObect should contain only slicedIngredient objects as childer");
  }
  // The first slice speaks for the whole set: Show gives all slices one common order.
  if (!_slicesRenderers.empty()) _startingLayerOrder = _slicesRenderers.front()->order;
}

void SlicedIngredient_PizzaCooking::Show(int layerNumOnPizza) {
  // Counted from the saved start, so showing it again doesn't add up: a start of 5 with layer 2
  // gives 7 every time.
  for (auto& slice : _slicesRenderers) slice->order = _startingLayerOrder + layerNumOnPizza;
  SetActive(true);
  Tween::Scale(this, 1.0f, 0.25f).SetFrom(0.3f);
}

}  // namespace lumo::Story
