/*
 * Tests the shared building blocks of the games one by one, without a lobby or a round around
 * them. Most are copied from their template, driven through the calls a game would make, and
 * looked at after a stretch of simulated time. Many tests call a second time while the first call
 * is still at work, or use an item again for a new round, since that is where leftover state would
 * show.
 */
#include <gmock/gmock.h>

#include "educational/framework/drag_items.h"
#include "educational/framework/items/animal.h"
#include "educational/framework/items/answer_balloon.h"
#include "educational/framework/items/answer_card.h"
#include "educational/framework/items/expandable_sprite_container.h"
#include "educational/framework/items/matching_card.h"
#include "educational/framework/items/scene_objects_animator.h"
#include "educational/framework/items/tracing_progress_bar.h"
#include "engine/player/player.h"

// The shared items, each from its template.
namespace lumo::Educational {
namespace {

class EducationalItems : public testing::Test {
 protected:
  EducationalItems() { Copy(FindTemplate("Sounds")); }
  // Runs after each test, so a test that expects an error has to take it out of child.errors
  // first.
  ~EducationalItems() override { EXPECT_THAT(child.errors, testing::IsEmpty()); }
  template <class T>
  static Ref<T> Make(const std::string& name) {
    return Copy(FindTemplate(name))->Get<T>();
  }
  lumo::Player child;
};

TEST_F(EducationalItems, ARowOnItsWayChangesOnlyForThoseThatAreNamedAgain) {
  auto make = [] { return Ref<Transform>(SceneObject::Create("Thing")->transform); };
  Ref<Transform> first = make(), second = make(), third = make(), other = make();
  SceneObjectsAnimator::AnimateObjects(first, std::vector{first, second, third}, {2, 2, 2}, 0.1f, "fx_pop1", true, true,
                                       0.3f);
  // Comes in the same frame as the first call, while that row is still on its way. Second isn't
  // named again and must reach its size of 2, while third is named again and must end at 0.
  SceneObjectsAnimator::AnimateObjects(first, std::vector{other, third}, {}, 0.1f, "fx_pop1");
  child.Wait(1.5f);
  EXPECT_EQ(second->LocalScale().x, 2);
  EXPECT_EQ(third->LocalScale().x, 0) << "what was taken out does not come in after all";
}

TEST_F(EducationalItems, ACloudDriftsWithTheRowAndAShadowFallsOutwards) {
  ASSERT_TRUE(child.LoadScene("DriftingScenery"));
  auto find = [](const char* name) { return Ref<Transform>(FindObject(name)->transform); };
  // Moves the row by a distance relative to where it is, so the three calls below add up: -5, then
  // -17, then -9.
  auto cloudAfterScrolling = [&](float by) {
    find("Row")->SetLocalPosition(find("Row")->LocalPosition() + Vec3(by, 0));
    child.Step();
    return find("Cloud")->Position().x;
  };
  child.Wait(2);
  EXPECT_NEAR(cloudAfterScrolling(-5), 1, 0.3f);
  EXPECT_EQ(cloudAfterScrolling(-12), 10) << "past its end it begins again";
  EXPECT_EQ(cloudAfterScrolling(8), 10);
  for (float side : {-1.0f, 1.0f}) {
    find("Post")->SetPosition(Vec3(6 * side, 0));
    child.Step();
    // The shadow leans away from the middle: with the post at x = 6 it lies 0.5 to the right, at x
    // = -6 it lies 0.5 to the left.
    EXPECT_EQ(find("Shadow")->LocalPosition(), Vec3(side / 2, -1));
  }
}

TEST_F(EducationalItems, TheHandWaitsForIdlenessAndKeepsItsDistance) {
  Ref<EducationalGamesHelper> hand = SceneObject::Create("Hint")->Add<EducationalGamesHelper>();
  hand->GO_Hand = SceneObject::Create("Hand");
  int asked = 0;
  hand->onHelpRequested.Set([&] { ++asked; });
  hand->ActivateHelper();
  child.Wait(7);
  // Idle time has to start anew here, so neither stretch of 7 seconds is long enough by itself.
  // The 20 seconds after them bring exactly one request.
  hand->ResetHelper();
  child.Wait(7);
  EXPECT_EQ(asked, 0);
  child.Wait(20);
  EXPECT_EQ(asked, 1);

  hand->ShowTapHelper({5, 0}, false, true);
  child.Wait(0.5f);
  // This request comes half a second after the other and has to be refused: the hand stays near x
  // = 5 instead of going to -5.
  hand->ShowDragHelper({-5, 0}, {-9, 0}, true);
  child.Wait(0.2f);
  EXPECT_GT(hand->GO_Hand->transform->Position().x, 4) << "too soon for another";
  child.Wait(1.5f);
  EXPECT_TRUE(hand->IsHelperDisabled() && !hand->GO_Hand->IsActive());

  hand->ActivateHelper();
  hand->ShowTapHelper({}, true);
  hand->DisableHelper();
  // Resetting must not wake a helper that was disabled, or the count would rise during the next 9
  // seconds.
  hand->ResetHelper();
  child.Wait(9);
  EXPECT_TRUE(asked == 1 && !hand->GO_Hand->IsActive());
}

TEST_F(EducationalItems, EveryDrawingOfAShapeComesOnce) {
  auto shapes = Make<ShapeObjectHelper>("Shapes");
  for (std::string kind : {"triangle", "rectangle"}) {
    std::set<std::string> sprites;
    for (int i = 0; i < 4; ++i) {
      std::string id = shapes->GetVariatedShape(kind);
      EXPECT_EQ(shapes->GetStringWithoutNumber(id), kind);
      sprites.insert(shapes->GetShape(id)->ShapeData.ShapeSprite->name);
    }
    EXPECT_EQ(sprites.size(), 4u);
    // The four drawings are used up by now, so the fifth request starts over with number 1, such
    // as "triangle1".
    EXPECT_EQ(shapes->GetVariatedShape(kind), kind + "1");
  }
  EXPECT_FALSE(shapes->GetShape("circle5"));

  for (auto [given, apart] : {std::pair<std::string, std::string>{"aabc", "abac"},
                              {"baa", "aab"},
                              {"abaacd", "ababab"},
                              {"abc", "abc"},
                              {"aaaa", "aaaa"}}) {
    std::vector<char> list(given.begin(), given.end());
    EXPECT_THAT(ShapeObjectHelper::GetUniqueAdjacentElements(list), testing::ElementsAreArray(apart)) << given;
  }
  // The five lists may report this once between them. The exchange empties the log, which the
  // fixture checks at the end.
  EXPECT_THAT(std::exchange(child.errors, {}), testing::ElementsAre("couldnt sort unique adjacent"));
}

TEST_F(EducationalItems, ABalloonComesBackForTheNextRound) {
  auto balloon = Make<ItemAnswerBalloon>("AnswerBalloon"), other = Make<ItemAnswerBalloon>("AnswerBalloon");
  ShapePropertiesData* star = Make<ShapeObjectHelper>("Shapes")->GetShape("star");
  balloon->SetDefaultVariables();
  balloon->SetData("star", {ItemAnswerBalloon::Looks().at(0).sprite, {1, 0, 0, 1}}, GameType::SHAPES, star);
  // The outline is a darker tone of the given colour: a red of 1 becomes 0.7.
  EXPECT_NEAR(star->ShapeOutlineData.ShapeColor.r, 0.7f, 1e-4f);
  balloon->PlayWrongAnimation();
  other->PlayWrongAnimation();
  EXPECT_FALSE(balloon->SR_WrongOutline->object->IsActive());

  std::string popped;
  balloon->onPop.Set([&](std::string symbol) { popped = symbol; });
  balloon->Pop();
  EXPECT_EQ(popped, "star");
  // A popped balloon still shows its shape but can't be touched, so a second tap can't pop it
  // again.
  EXPECT_TRUE(balloon->GetShape()->object->IsActive() && !balloon->_collider->Enabled());
  balloon->FlyAway();
  child.Wait(1);
  // The same balloon is used for a number after it has flown off with a shape. It has to come down
  // again and take touches.
  balloon->SetData("4", ItemAnswerBalloon::Looks().at(1), GameType::MATH);
  child.Wait(2);
  EXPECT_LT(balloon->Position().y, 0.3f);
  EXPECT_TRUE(balloon->_collider->Enabled());
}

TEST_F(EducationalItems, ACardGetsItsNumberBackFromTheQuestion) {
  auto card = Make<Addition::AnswerCard>("AnswerCard");
  Ref<Transform> question = SceneObject::Create("Question")->transform;
  Ref<Transform> gap = SceneObject::Create("Gap", question)->transform;
  gap->SetPosition(Vec2{4, 4});
  card->SetData(5, {}, true);
  card->SetWrong();
  child.Step(3);
  // The second shake begins three frames into the first. It must not take the shifted position for
  // the card's home, or the card would end beside its place.
  card->SetWrong();
  child.Wait(0.5f);
  EXPECT_EQ(card->Position(), Vec3());

  card->StartWinNumberAnimationSequence(0.3f, 0.1f, nullptr, gap);
  child.Wait(0.5f);
  card->PlayFinishAnimation();
  child.Wait(0.5f);
  EXPECT_EQ(card->AnswerText->Position(), gap->Position());
  // The number still lies in the gap of the question at this point. New data and the start
  // animation have to bring it back to the card at full size.
  card->SetData(6, {}, false);
  card->PlayStartAnimation(0.2f, nullptr);
  child.Wait(0.3f);
  EXPECT_LT(card->AnswerText->Position().Length(), 0.2f);
  EXPECT_EQ(card->AnswerText->transform->WorldScale().x, 1);
}

TEST_F(EducationalItems, AMatchingCardIsTouchedOnlyFaceDown) {
  auto card = Make<ItemMatchingCardBase>("MatchingCard");
  int calls = 0;
  card->ResetCard();
  // The second call arrives while the card is already turning and is dropped together with its
  // callback, so calls stays at 1.
  for (int i = 0; i < 2; ++i) card->ShowCard([&] { ++calls; });
  child.Wait(0.3f);
  EXPECT_TRUE(calls == 1 && card->_cardContentGO->IsActive() && !Query::At({}));
  child.Wait(0.3f);
  card->HideCard([&] { ++calls; });
  child.Wait(0.4f);
  // At 0.4 seconds the card is still turning back and can't be hit; 0.2 seconds later it can.
  EXPECT_FALSE(Query::At({}));
  child.Wait(0.2f);
  EXPECT_TRUE(calls == 2 && card->_cardBackgroundGO->IsActive() && Query::At({}));
}

TEST_F(EducationalItems, ARowCrossesOutWhatIsTakenAway) {
  auto row = Make<ExpandableSpriteContainer>("PictureRow");
  // Five pictures of which two stay: the first letters of their sprites, apple and cross, give
  // "aaccc".
  row->StartRoutine(row->SetSubtractData(Assets::Find<Sprite>("apple"), Assets::Find<Sprite>("cross"), 5, 2));
  child.Wait(1.1f);
  Rect card = row->_backgroundSizer->SR_Rect->WorldBounds();
  std::string shown;
  for (auto& picture : row->SpawnedSpritesList) {
    shown += picture->SR_Sprite->sprite->name[0];
    // The union with the card equals the card only if the picture lies wholly inside it.
    EXPECT_EQ(card.Union(picture->SR_Sprite->WorldBounds()), card);
  }
  EXPECT_EQ(shown, "aaccc");
  row->ClearData();
  EXPECT_EQ(row->transform->ChildCount(), 1);
}

TEST_F(EducationalItems, APanelRefillsItsSlotsWhileItemsWait) {
  auto panel = SceneObject::Create("Panel")->Add<DragItemsPanel>();
  auto box = SceneObject::Create("Box")->Add<MultiplePositionsDraggingContainer>();
  panel->SetPosition(Vec2{5, 0});
  // One slot for two items, so the second has to stay hidden until the first has gone.
  panel->_availableLocationsList = {panel->transform};
  box->_objectLocationsList = {box->transform};
  box->_dragItemsPanel = panel;
  std::vector items = {Make<DraggableItemBase>("DragItem"), Make<DraggableItemBase>("DragItem")};
  panel->SetData(items);
  EXPECT_FALSE(items[1]->object->IsActive());
  box->AddCorrectDraggable(items[0]);
  // No time passes between the two lines: the slot is filled within the call that empties it.
  EXPECT_EQ(items[1]->Position(), panel->Position());
  EXPECT_TRUE(items[1]->object->IsActive() && items[1]->_itemInteractable->IsDragEnabled());
  box->AddCorrectDraggable(items[1]);
  child.Wait(0.2f);
  EXPECT_EQ(items[1]->Position(), box->Position());
}

TEST_F(EducationalItems, APetIsSadOnceAndStopsEatingWhenItGoes) {
  for (const char* name : {"AnimalCat", "AnimalDog"}) {
    auto pet = Make<Item_Animal>(name);
    child.sounds.clear();
    pet->Bark();
    // The second call comes five frames later, while the pet is still sad, and must not start the
    // sound again.
    for (int i = 0; i < 2; ++i) pet->PlaySad(), child.Step(5);
    EXPECT_EQ(std::ranges::count(child.sounds, pet->_sadSound), 1);
    EXPECT_TRUE(child.WaitUntil([&] { return !pet->GetIsPlaying(); }, 5));
    pet->Eat();
    EXPECT_TRUE(Sounds::IsPlaying("fx_eat2"));
    Destroy(Ref<SceneObject>(pet->object));
    // Destroying the pet has to end its sound, too, or it would go on with nobody left to stop it.
    EXPECT_FALSE(Sounds::IsPlaying("fx_eat2"));
  }
}

TEST_F(EducationalItems, TheTracingBarFillsTheSymbolInTurn) {
  auto bar = Make<TracingProgressBar>("TracingProgressBar");
  bar->Initialize({"A", "B", "C"});
  // No symbol is current yet, so the blue must not stick to the first one, as the comparison of
  // colours below shows.
  bar->SetCurrentNumberFilled(Color::Blue);
  bar->Spawn();
  child.Wait(1);
  bar->ActivateCurrent("B");
  bar->SetCurrentNumberFilled(Color::Red);
  auto labels = bar->GetAllInChildren<Label>();
  EXPECT_EQ(labels[0]->color, labels[2]->color) << "neither has had its turn";
  EXPECT_EQ(labels[1]->color, Color::Red);
  EXPECT_LT(labels[0]->Position().x, bar->GetCurrentNumber()->Position().x);
}

}  // namespace
}  // namespace lumo::Educational
