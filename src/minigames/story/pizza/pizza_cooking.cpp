/*
 * Directs the pizza game from the title to the celebration. After the startup, each pizza repeats
 * one loop: the chef asks for an ingredient, the drop removes it from the list, and the landing
 * leads to the next request or, once the list is empty, to baking and boxing. The score then
 * decides between another pizza and the end. The stage and the currently wanted ingredient are
 * shared state, which the helper hand reads to choose what to point at, so they are set before
 * help is asked for.
 */
#include "minigames/story/pizza/pizza_cooking.h"

#include "framework/ui/audio/speech.h"
#include "minigames/story/pizza/sfx_name.h"

namespace lumo::Story {

REGISTER_TYPE(Minigame_PizzaCooking)

static constexpr int INDICATOR_COUNT = 4;
// Has to agree with SpawnIngredients, which takes two simple ingredients plus sauce and cheese;
// the frame's height is computed from this number.
static constexpr size_t INGREDIENTS_PER_STAGE = 4;

void Minigame_PizzaCooking::OnFirstFrame() {
  Init();
  StartRoutine(RunStartup());
  InitHelperHandCallback();
}

void Minigame_PizzaCooking::Init() {
  MiniGameBase::Init();
  for (auto& ingredient : Utils::GetMergedArray(_ingredients, {_souce, _cheese})) ingredient->Init();
  _pizza->Init();
  _pizzaBox->Init();
  _ingredientsFrame->Init();
  _chef->Init();
  _fire->Init();
  SC_ProgressIndicator->SetActive(false);
  // These come at different times for one ingredient: takeCallback at the drop, CallBack when its
  // jump is over.
  _pizza->CallBack.Add(this, &Minigame_PizzaCooking::IngredientLanded);
  _pizza->takeCallback.Add(this, &Minigame_PizzaCooking::IngredientTaken);
  PlayMusic(SfxName::BackGround);
}

Routine Minigame_PizzaCooking::RunStartup() {
  SC_TextTitle->Announce(SfxName::Title);
  co_await Pause(1);
  SC_TextTitle->Burst();
  co_await Pause(1.2f);
  _chef->Spawn();
  co_await Until([this] { return _chef->IsSpawned; });
  _fire->LightUp();
  ManagerSounds::PlayBackground(SfxName::Fire, 0, 0, 0.7f);
  co_await Until([this] { return _fire->IsLit; });
  co_await Pause(1);
  co_await _pizza->Spawn();
  co_await Pause(0.6f);
  _ingredientsFrame->Spawn(INGREDIENTS_PER_STAGE);
  co_await Until([this] { return _ingredientsFrame->IsSpawn; });
  co_await Pause(0.7f);
  // Not awaited, so the waits below run while the ingredients pop up one after another.
  StartRoutine(SpawnIngredients());
  co_await Seconds(1);
  SC_ProgressIndicator->SetTotalCount(INDICATOR_COUNT, true);
  ManagerSounds::PlayEffect(SfxName::LetsMakePizza);
  co_await DemandAfter(1.5f);
  _chef->SetIsChoosingIngredients(true);
}

Minigame_PizzaCooking::Ingredients Minigame_PizzaCooking::getSimpleIngredients(Ingredients pool, size_t count) {
  auto isPepper = [](auto& each) {
    return each->Type() == IngredientType::PepperRed || each->Type() == IngredientType::PepperYellow;
  };
  Ingredients picked;
  // Drawing one pepper removes the other from the pool: with ham, red and yellow, a red first
  // leaves only ham. A small pool can run dry, so the result may be shorter than count; two
  // peppers alone give one. The pool is a copy, so the caller's list stays whole.
  while (picked.size() < count && !pool.empty()) {
    picked.push_back(Utils::GetRandomElementAndRemove(pool));
    if (isPepper(picked.back())) std::erase_if(pool, isPepper);
  }
  return picked;
}

Routine Minigame_PizzaCooking::SpawnIngredients() {
  Ingredients all = Utils::GetMergedArray(getSimpleIngredients(_ingredients, 2), {_souce, _cheese});
  Utils::Shuffle(all);
  // Filled before the first pop-up, as requests and the check for the last ingredient work on this
  // list, not on what is visible.
  _spawningIngredients = all;
  _ingredientsFrame->Populate(all);
  ChooseSauceAndCheese();
  for (auto& ingredient : all) {
    ingredient->Spawn();
    co_await Until([ingredient] { return ingredient->IsSpawned; });
  }
}

void Minigame_PizzaCooking::ChooseSauceAndCheese() {
  auto anyOf = [](auto& list) { return static_cast<size_t>(Random::Range(0, static_cast<int>(list.size()))); };
  // One index serves both the picture in the frame and the one on the pizza, so the two lists of a
  // pair need the same order, and the sliced one at least the same length.
  size_t sauce = anyOf(_souceSpritesOnFrame), cheese = anyOf(_cheeseSpritesOnFrame);
  _souce->SetNewSprite(_souceSpritesOnFrame.at(sauce));
  _pizza->SetSauceSprite(_souceSpritesSliced.at(sauce));
  _cheese->SetNewSprite(_cheeseSpritesOnFrame.at(cheese));
  _pizza->SetCheeseSprite(_cheeseSpritesSliced.at(cheese));
}

Routine Minigame_PizzaCooking::DemandAfter(float seconds) {
  co_await Pause(seconds);
  const Ref<Ingredient_PizzaCooking> asked = _chef->DemandIngredient(_spawningIngredients);
  _currentDemandedIngredient = asked;
  co_await Speech::Silence();
  // The player can drop the ingredient while earlier speech is still running. IngredientTaken has
  // then cleared the request, and its name is not called out late.
  if (_currentDemandedIngredient == asked) SayNameOf(asked->Icon()->name);
}

void Minigame_PizzaCooking::IngredientTaken(Ref<Ingredient_PizzaCooking> ingredient) {
  std::erase(_spawningIngredients, ingredient);
  _currentDemandedIngredient = nullptr;
  _chef->HideMessageBox();
}

void Minigame_PizzaCooking::IngredientLanded(std::string, Ref<ItemPlaceBase>) {
  // The landed ingredient left the list at its drop, so an empty list here means that the pizza is
  // complete.
  StartRoutine(_spawningIngredients.empty() ? ManageLevel() : DemandAfter(1));
}

Routine Minigame_PizzaCooking::ManageLevel() {
  _chef->SetIsChoosingIngredients(false);
  co_await BakePizza();
  co_await BoxPizza();
  // The score was raised while boxing, so it already includes this pizza: after the fourth it is 4
  // and the game ends.
  co_await (_scoreCount == INDICATOR_COUNT ? FinishGame() : NextPizza());
}

Routine Minigame_PizzaCooking::BakePizza() {
  co_await Seconds(1.5f);
  _readyToBakeParticles->Play();
  ManagerSounds::PlayEffect(SfxName::ReadyToBakeParticles);
  co_await Seconds(0.4f);
  co_await _pizza->ResizeBeforeConvert();
  // The stage, the active oven and the draggable pizza must all be in place before OnHelperNeeded
  // below, which picks its hint by the stage and checks the oven's state.
  _state = StageState::CookPizza;
  _fire->ActivateAsPlace();
  _pizza->ConverToDragable();
  ManagerSounds::PlayEffect("fx_tx_pizza_into_the_oven");
  OnHelperNeeded(nullptr);
  co_await Until([this] { return _pizza->IsBaked(); });
  co_await _pizza->PlayOnBakeFxes();
}

Routine Minigame_PizzaCooking::BoxPizza() {
  _state = StageState::Box;
  ManagerSounds::PlayEffect("fx_in6");
  ++_scoreCount;
  SC_ProgressIndicator->AddPoint();
  co_await _pizzaBox->Show();
  co_await _pizza->GotoBox(_pizzaBox);
  // Leaves a copy of the finished pizza on its plate before the one real pizza is cleared for the
  // next round. The first pizza has score 1 and goes to plate 0, so a full game needs four plates.
  Copy(_pizza->Dough(), _plates.at(static_cast<size_t>(_scoreCount - 1)))->SetLocalPosition(Vec3());
  // Enabled only once the pizza lies in the box; until then the helper hand isn't shown for it
  // either.
  _pizzaBox->AsButton->buttonEnabled = true;
  ManagerSounds::PlayEffect("fx_tx_pizza_close_the_box");
  co_await Pause(0.1f);
  ActivateHelperHandForPizzaBox();
  co_await Until([this] { return _pizzaBox->IsHidden; });
}

Routine Minigame_PizzaCooking::NextPizza() {
  co_await Pause(1.5f);
  // Must come before Spawn, which would otherwise drop a pizza with the old slices on it.
  _pizza->ConvertToItemPlace();
  co_await _pizza->Spawn();
  _state = StageState::Ingredients;
  _chef->GetReadyToMakePizzaAnimation();
  _chef->SetIsChoosingIngredients(true);
  co_await Seconds(0.5f);
  // Awaited here, unlike at startup, so the chef asks only when the new ingredients are all out.
  // The frame itself stays from the first pizza.
  co_await SpawnIngredients();
  co_await DemandAfter(0.2f);
}

Routine Minigame_PizzaCooking::FinishGame() {
  co_await Seconds(1);
  PopAway(SC_ProgressIndicator);
  // From here on a call for help does nothing, and Kill below deals with the helper itself.
  _state = StageState::Done;
  _celebrateParticles->Play();
  ManagerSounds::PlayEffect(SfxName::CelebrateGameDone);
  childHelper->Kill();
  PopAway(_ingredientsFrame);
  co_await Seconds(0.85f);
  ManagerSounds::PlayEffect(SfxName::FinalCelebrate);
  End();
}

void Minigame_PizzaCooking::OnHelperNeeded(const Ref<ItemDrag>& tapped) {
  childHelper->question =
      _state == StageState::Ingredients ? SfxName::LetsMakePizza : "";  // the others are said each time
  switch (_state) {
    case StageState::Ingredients:
      // No hint between two requests. A null tapped is a call without a touched item and is let
      // through; a touched item must be one that belongs on the pizza.
      if (!_currentDemandedIngredient || (tapped && tapped->objectID != _pizza->placeID)) return;
      return childHelper->Activate(_currentDemandedIngredient->HelpPoint(), _pizza->HelpPoint());
    case StageState::CookPizza:
      if (_fire->state == 1) childHelper->Activate(_pizza->HelpPoint(), _fire->HelpPoint());
      return;
    case StageState::Box: return ActivateHelperHandForPizzaBox();
    case StageState::Done: return;
  }
}

void Minigame_PizzaCooking::ActivateHelperHandForPizzaBox() {
  if (!_pizzaBox->AsButton->buttonEnabled) return;
  childHelper->Activate(_pizzaBox->HelperPoint());
  childHelper->TR_Selection->SetActive(false);  // its glow would cover the pizza
}

}  // namespace lumo::Story
