/*
 * Runs the chef and the thought cloud in which the wanted ingredient appears. Init comes first and
 * leaves the chef switched off; Spawn then starts his entrance and raises IsSpawned when it is
 * over. DemandIngredient picks from what is left, marks the pick through its objectID and hands it
 * to the cloud, whose Show and Hide each stop the routine of the other before starting their own.
 * While ingredients are being chosen, a random timer makes him smile.
 */
#include "minigames/story/pizza/chef.h"

#include "minigames/story/pizza/sfx_name.h"

namespace lumo::Story {

REGISTER_TYPE(ItemChef_PizzaCooking)
REGISTER_TYPE(MessageBox_PizzaCooking)

void ItemChef_PizzaCooking::Init() {
  _messageBox->Init();
  // Without this first draw the timer would start at 0, and he would smile on the first frame on
  // which he is at rest and choosing.
  UpdateTimer();
  SetActive(false);
}

void ItemChef_PizzaCooking::Spawn() {
  SetActive(true);
  StartRoutine(JumpIn());
  // Runs beside the jump: the hello starts at 0.8 s, the jump ends at 1 s, and IsSpawned follows
  // the wave about 2 s later.
  StartRoutine(Greet());
}

Routine ItemChef_PizzaCooking::JumpIn() {
  // Read before the move below the screen, since the jump has to end where he was placed. With a
  // half screen of 5 and a figure 4 high he starts at y = -9.
  Vec3 place = Position();
  ManagerSounds::PlayEffect(SfxName::CharacterSpawn);
  SetPosition(Vec2{place.x, -Utils::ScreenBounds2D().extents.y - _animator->WorldBounds().Size().y});
  co_await Tween::Jump(this, place, {.power = 3, .duration = 1}).SetEase(Ease::OutBack);
  _animator->Play("wave");
  co_await Seconds(2);
  IsSpawned = true;
}

Routine ItemChef_PizzaCooking::Greet() {
  co_await Seconds(0.8f);
  _animator->Say(ManagerSounds::PlayEffect(SfxName::CharacterSpawnHello));
  GlobalBehaviours::PopupTalkBox(_chatBox, 1.15f);
}

void ItemChef_PizzaCooking::OnUpdate() {
  // The countdown stands still during any other animation, so the smile is not triggered in the
  // middle of a wave or a pointing gesture.
  if (!_isChoosingIngredients || !_animator->IsResting()) return;
  _timer -= Time::Delta();
  if (_timer > 0) return;
  _animator->SetTrigger("smiling");
  UpdateTimer();
}

void ItemChef_PizzaCooking::GetReadyToMakePizzaAnimation() {
  _animator->SetTrigger("action");
  ManagerSounds::PlayEffect(SfxName::CharacterAction);
}

Ref<Ingredient_PizzaCooking> ItemChef_PizzaCooking::DemandIngredient(
    const std::vector<Ref<Ingredient_PizzaCooking>>& ingredients) {
  // The random pick is only a fallback. The loop tries cheese and then sauce, and a later match
  // overwrites an earlier one: from ham, cheese and sauce it ends on sauce. The list must not be
  // empty, because the pick is used right after.
  Ref<Ingredient_PizzaCooking> asked = Utils::GetRandomElement(ingredients);
  for (IngredientType sooner : {IngredientType::Cheese, IngredientType::TomatoSauce})
    for (auto& ingredient : ingredients)
      if (ingredient->Type() == sooner) asked = ingredient;
  asked->objectID = "pizza";
  _messageBox->Show(asked);
  _animator->Play("point");
  return asked;
}

// ---- the thought

void MessageBox_PizzaCooking::Init() {
  _floatingItems = Get<FloatingItemsContainer>();
  if (!_floatingItems) throw std::runtime_error("Attach FloatingItemsContainer component to this object");
  _floatingItems->Init();
}

void MessageBox_PizzaCooking::Show(const Ref<Ingredient_PizzaCooking>& ingredient) {
  // A Close still under way would go on shrinking the parts and switch the box off after it had
  // been opened again.
  StopRoutines();
  _ingredientIcon->sprite = ingredient->Icon();
  _ingredientIcon->SetEnabled(false);
  for (const Ref<Transform>& part : {Dot(0), Dot(1), _cloud}) {
    Tween::KillTarget(part);
    part->SetLocalScale(0);
  }
  SetActive(true);
  ManagerSounds::PlayEffect(SfxName::MessageBoxSpawn, 0, 0.25f);
  StartRoutine(Open());
}

Routine MessageBox_PizzaCooking::Open() {
  // Opens from one dot to the other and then the cloud, 0.4 s in all; Close goes the opposite way.
  co_await Tween::Scale(Dot(1), 1.0f, 0.1f);
  co_await Tween::Scale(Dot(0), 1.0f, 0.1f);
  co_await Tween::Scale(_cloud, 1.0f, 0.2f);
  _ingredientIcon->SetEnabled(true);
  _floatingItems->StartFloating();
  // The first swing covers only the way from 1 to the amplitude, so it gets half the time: 0.4 s
  // up to 1.06, then 0.8 s for each swing between 1.06 and 1. The loop has no end and therefore
  // isn't awaited.
  co_await Tween::Scale(_cloud, _cloudScaleAmplitude, _animationDuration / 2).SetEase(Ease::Linear);
  Tween::Scale(_cloud, 1.0f, _animationDuration).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
}

void MessageBox_PizzaCooking::Hide() {
  StopRoutines();
  _floatingItems->StopFloating();
  // The endless pulse would otherwise keep setting the scale that Close is about to shrink.
  Tween::KillTarget(_cloud);
  StartRoutine(Close());
}

Routine MessageBox_PizzaCooking::Close() {
  // The pulse can be caught anywhere between 1 and the amplitude, so the cloud settles at 1 before
  // it shrinks.
  co_await Tween::Scale(_cloud, 1.0f, 0.5f);
  co_await Tween::Scale(_cloud, 0.0f, 0.2f);
  co_await Tween::Scale(Dot(0), 0.0f, 0.1f);
  co_await Tween::Scale(Dot(1), 0.0f, 0.1f);
  SetActive(false);
}

}  // namespace lumo::Story
