/*
 * Lets the child sort candies with lower-case letters into the jars of those letters. StartGame
 * deals letters to candies and jars, brings them in and opens the round. A candy passes its drag
 * events to the game, and OnDragEnd decides by distance whether it goes into its jar or back home.
 * When the last jar is full, GameFinishedSequence feeds the guide and sets the shop dancing. Candy
 * and jar are matched by ObjID throughout, so it must stay as dealt until the end.
 */
#include "educational/letters/abc/candies_in_jars.h"

#include "educational/framework/items/motions.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(Game_CandlesInJar)
REGISTER_TYPE(ItemCandy)
REGISTER_TYPE(ItemObjectsJar)

static void SayLetterOf(const Ref<ItemObjectsJar>& jar) { Sounds::Play(Alphabet::Of(jar->ObjID).NameLine()); }
static void PlaySoftly(const Sounds::Sound& sound) { ManagerSounds::PlayEffect(sound.name, 0, 0, false, {}, 0.35f); }

void Game_CandlesInJar::Activate(const StartData& startData) {
  TakeLetters(startData);
  // One letter for each jar; AssignValuesToCandies reads them by the jar's index.
  _arraySymbolsToPlay = DealLetters(Random::Element(_arrayRequiredSymbols), _arrayRequiredSymbols, _jarsList.size());
  for (auto& candy : _candiesList) {
    candy->onDragStart.Set(this, &Game_CandlesInJar::OnDragStart);
    candy->onDrag.Set(this, &Game_CandlesInJar::OnDrag);
    candy->onDragEnd.Set(this, &Game_CandlesInJar::OnDragEnd);
  }
  StartRoutine(StartGame());
}

void Game_CandlesInJar::AssignValuesToCandies() {
  Utils::Shuffle(_availableSpritesList);
  Utils::Shuffle(_candiesList);
  size_t next = 0;
  for (size_t j = 0; j < _jarsList.size(); ++j) {
    // The last jar takes whatever is left, so that no candy is without a jar. With 15 candies and
    // three jars, draws of 4 and 5 leave 6. There must be enough candies for the earlier draws.
    int count = j + 1 == _jarsList.size() ? static_cast<int>(_candiesList.size() - next) : Random::Range(3, 6);
    const std::string& letter = _arraySymbolsToPlay.at(j);
    for (int i = 0; i < count; ++i) {
      const Ref<ItemCandy>& candy = _candiesList.at(next++);
      // Candies of one letter share a picture, as both are taken by the jar's index; only the
      // color differs. The candy gets the lower-case form, the jar the letter as dealt, and JarOf
      // bridges the two.
      candy->SetData(_availableSpritesList.at(j), Alphabet::Of(letter).lower);
      candy->SR_Renderer->color = Random::Element(_candyColors);
    }
    _jarsList[j]->SetData(letter, count);
  }
}

Routine Game_CandlesInJar::StartGame() {
  AssignValuesToCandies();
  int shown = 0;
  for (auto& candy : _candiesList) {
    candy->PlayScaleUpAnimation(_tweaker.CandieSpawnAnimationDuration);
    // With a rate of 3 the first, fourth and seventh candy sound. The lower limit of 1 keeps a
    // rate of 0 from dividing by zero.
    if (shown++ % std::max(_tweaker.CandieSpawnSoundRate, 1) == 0) Sounds::Play(_tweaker.CandieSpawnSound);
    co_await Seconds(_tweaker.CandieSpawnDelay);
    // A candy can be dragged before the jars have come; until the round opens, OnDragEnd just
    // sends it home.
    candy->SC_ItemInteractable->SetDragEnabled(true);
  }
  for (auto& jar : _jarsList) {
    jar->PlayJumpInAnimation();
    Sounds::Play(_tweaker.JarSpawnSound);
    co_await Seconds(_tweaker.JarSpawnDelay);
  }
  co_await Seconds(_tweaker.JarSpawnDelay);
  SetRoundOpen(true);
  PlayQuestionAudio();
}

void Game_CandlesInJar::OnDragStart(Ref<ItemCandy>) {
  ResetHelper();
  // Runs until OnDragEnd finds that no candy is held any more.
  Sounds::Loop(_tweaker.DraggingSound);
}

// Two hands may hold a candy over each.
void Game_CandlesInJar::EnlargeJars() {
  // Looks at all the candies, not just the one that moved, so a jar stays large while another hand
  // still holds a candy over it. With the round closed they all shrink.
  for (auto& jar : _jarsList)
    jar->SetEnlarged(_initialized && std::ranges::any_of(_candiesList, [&](auto& candy) {
                       return candy->GetIsDragging() && IsAt(candy, jar);
                     }));
}

void Game_CandlesInJar::OnDragEnd(Ref<ItemCandy> candy) {
  // The other hand may still be dragging, and then the sound goes on.
  if (std::ranges::none_of(_candiesList, [](auto& other) { return other->GetIsDragging(); }))
    Sounds::Stop(_tweaker.DraggingSound);
  if (!_initialized)
    return candy->JumpHome(_tweaker.DraggableReturnSound, _tweaker.DraggableReturnToDefaultJumpHeight,
                           _tweaker.DraggableReturnToDefaultDuration);
  ResetHelper();
  EnlargeJars();
  // The right jar is tried first: where two jars are near enough, the candy counts as put in the
  // right one.
  if (IsAt(candy, JarOf(candy))) return PutIn(candy, JarOf(candy));
  // The search below counts on the candy still being where it was dropped, the way home having
  // only begun.
  candy->GoHome(_tweaker.DraggableReturnSound);
  const auto reached = std::ranges::find_if(_jarsList, [&](auto& jar) { return IsAt(candy, jar); });
  // Let go away from the jars, it goes home without a mistake being counted.
  if (reached == _jarsList.end()) return;
  (*reached)->PlayWrongAnimation();
  // Names the letter on the candy, not that of the jar it was dropped at.
  SayLetterOf(JarOf(candy));
  Mistake();
}

void Game_CandlesInJar::PutIn(const Ref<ItemCandy>& candy, const Ref<ItemObjectsJar>& jar) {
  ForceStopHelper();
  SayLetterOf(jar);
  PlaySoftly(_tweaker.DraggableInCorrectLocation);
  // The slot is taken before the jar is asked whether it is full, so this candy is included.
  candy->JumpInto(jar->TakeSlot(), _tweaker.DraggableMoveToJarJumpHeight, _tweaker.DraggableMoveToJarDuration);
  if (!jar->IsFull()) return;
  jar->_correctParticles->Play();
  PlaySoftly(_tweaker.JarIsFullSound);
  LetWordLookOut(jar);
  // The last jar leads straight to the ending, and its word is not spoken.
  if (std::ranges::all_of(_jarsList, [](auto& other) { return other->IsFull(); }))
    StartRoutine(GameFinishedSequence());
  else
    Sounds::Play(Alphabet::Of(jar->ObjID).words[0].Line());  // "f, fish!"
}

void Game_CandlesInJar::LetWordLookOut(const Ref<ItemObjectsJar>& jar) {
  const Word& word = Alphabet::Of(jar->ObjID).words[0];
  // Each jar needs a child named "Word" that carries the sizer; LetShopDance moves the same child.
  const Ref<ItemSpriteSizer> picture = jar->transform->Find("Word")->Get<ItemSpriteSizer>();
  picture->SetSprite(word.Picture());
  PopIn(picture, 0.5f);
}

Routine Game_CandlesInJar::GameFinishedSequence() {
  SetRoundOpen(false);
  onCelebrate();
  // Must come before the dance: it takes the candies that fly to the guide out of _candiesList, so
  // LetShopDance does not move them as well.
  FeedTheGuide();
  co_await Seconds(_tweaker.DelayAfterCelebrateAnimation);
  LetShopDance();
  Sounds::Play("fx_tx_tessa_well_done");
  Sounds::Play(_tweaker.WinParticlesSound);
  SC_WinParticles->Play();
  co_await Seconds(_tweaker.DelayAfterWinParticles);
  onComplete();
}

// Out of each jar a candy jumps into its mouth.
void Game_CandlesInJar::FeedTheGuide() {
  constexpr float kLastOneLands = 0.6f, kBetween = 0.35f, kFlight = 0.7f;
  constexpr int kBeforeItsFace = 60;
  static constexpr Vec3 kFromItsMiddle{0, 0.2f};
  const auto colliders = FindAll<Collider>();
  auto guide = std::ranges::find_if(colliders, [](auto& collider) { return collider->object->tag == "Player"; });
  // With no guide in the scene the candies all stay in their jars and join the dance.
  if (guide == colliders.end()) return;
  // With three jars the candies leave after 0.6, 0.95 and 1.3 seconds, and each flies for 0.7.
  float delay = kLastOneLands;
  for (auto& jar : _jarsList) {
    Ref<ItemCandy> candy = *std::ranges::find_if(_candiesList, [&](auto& one) { return JarOf(one) == jar; });
    std::erase(_candiesList, candy);
    // Runs after this method has returned, so candy and guide are captured by value. The guide's
    // position is read at take-off, in case it has moved.
    auto fly = [candy, guide = *guide] {
      const Ref<SortingGroup> sorting = candy->Get<SortingGroup>();
      sorting->layer = "IndicatorLayer", sorting->order = kBeforeItsFace;
      Tween::Jump(candy, guide->Position() + kFromItsMiddle, {.power = 3, .duration = kFlight});
      // The ease starts slowly, so the candy keeps most of its size until late in the flight. The
      // bite sounds when it is gone.
      Tween::Scale(candy, 0.0f, kFlight).SetEase(Ease::InCubic).OnComplete(&*candy, [] {
        Sounds::PlayUnlessPlaying("fx_eat2");
      });
    };
    CallLater(delay, {&*candy, fly});
    delay += kBetween;
  }
}

// Those who looked out of the jars sit among the sweets on the shelves, and the candies jump out and in again.
void Game_CandlesInJar::LetShopDance() {
  constexpr float kToTheShelf = 2.45f, kOverTheRim = 5.4f, kJump = 0.9f;
  for (auto& jar : _jarsList) {
    const Ref<Transform> guest = jar->transform->Find("Word");
    Tween::Jump(guest, guest->Position() + Vec3(0, kToTheShelf), {.power = 1, .duration = 0.5f});
    Tween::Scale(guest, 1.2f, 0.5f);
  }
  _sweets->AddAll();
  // These candies are children of their slots, so a jump to local zero goes up and lands in the
  // same place. Delays of up to 1.8 seconds keep them out of step, and -1 repeats without end.
  for (auto& candy : _candiesList)
    Tween::JumpLocal(candy, Vec3(), {.power = kOverTheRim, .duration = kJump})
        .SetDelay(Random::Range(0.0f, 2 * kJump))
        .SetLoops(-1)
        .SetTarget(_sweets);  // until the curtain
}

void Game_CandlesInJar::OnUpdate() {
  for (const Touch& touch : Input::Touches()) {
    // Only the start of a touch counts, so a finger held on a jar says its letter once.
    if (!_initialized || touch.phase != TouchPhase::Began) continue;
    Ref<Collider> hit = Query::At(Camera::Main()->ScreenToWorld(touch.position));
    if (hit && hit->Get<ItemObjectsJar>()) SayLetterOf(hit->Get<ItemObjectsJar>());
  }
}

std::optional<Move> Game_CandlesInJar::NextMove() const {
  // A copy, so that leaving out candies does not touch the game's own list. Those in a jar are
  // known by their dragging, which JumpInto has switched off.
  auto loose = _candiesList;
  std::erase_if(loose, [](auto& candy) { return !candy->SC_ItemInteractable->IsDragEnabled(); });
  Ref<ItemCandy> candy = Random::Element(loose);
  // Starts from the candy's home, where it can be picked up, even if it is on its way back there.
  return Move{.from = candy->Home(), .to = JarOf(candy)->Position(), .glow = candy->SC_HelperGlow};
}

bool Game_CandlesInJar::IsAt(const Ref<ItemCandy>& candy, const Ref<ItemObjectsJar>& jar) const {
  // Measured from middle to middle.
  return (candy->Position() - jar->Position()).Length() < _tweaker.DragCollisionDistance;
}

Ref<ItemObjectsJar> Game_CandlesInJar::JarOf(const Ref<ItemCandy>& candy) const {
  // The jar may show a capital, so its lower-case form is compared. Each candy in play must have
  // its jar.
  return *std::ranges::find_if(_jarsList, [&](auto& jar) { return Alphabet::Of(jar->ObjID).lower == candy->ObjID; });
}

// ---- a candy

void ItemCandy::OnWake() {
  // Off until StartGame has brought the candy in.
  SC_ItemInteractable->SetDragEnabled(false);
  SC_ItemInteractable->onDragStart.Add(this, [this](Ref<ItemInteractable>) {
    Tween::Scale(this, 1.25f, 0.25f);
    onDragStart(this);
  });
  SC_ItemInteractable->onDrag.Add(this, [this](Ref<ItemInteractable>) { onDrag(this); });
  SC_ItemInteractable->onDragEnd.Add(this, [this](Ref<ItemInteractable>) {
    // Stops the idle shaking and the growing, and must come before onDragEnd: the game starts the
    // way home or into the jar there, and a later kill would stop that too.
    Tween::KillTarget(transform);
    transform->SetLocalScale(1);
    onDragEnd(this);
  });
}

void ItemCandy::SetData(const Ref<Sprite>& sprite, const std::string& objectID) {
  // Where it stands when dealt is the home it returns to.
  _defPosition = Position();
  _symbolText->text = ObjID = objectID;
  SR_Renderer->sprite = sprite;
}

void ItemCandy::Init() {
  // ResetCandy puts the candy back under this parent, so Init has to run before it goes into a
  // jar.
  _defParent = transform->Parent();
  _defPosition = Position();
}

void ItemCandy::SetData(const ShapePropertiesData& shape) {
  ObjID = shape.CardID;
  bool hasOneDrawing = !ShapeObjectHelper::IsEndingWithNumber(ObjID);
  // A shape whose ID does not end in a number varies in size instead, between 0.8 and 1.12.
  _shapeObject->transform->SetLocalScale(hasOneDrawing ? Random::Range(0.8f, 1.12f) : 1);
  _shapeObject->Show(shape);
}

void ItemCandy::ResetCandy() {
  // Undoes JumpInto. The parent comes first, because scale and angles are relative to it. The
  // candy is left at scale 0, to be shown by PlayScaleUpAnimation, and dragging stays as it was.
  transform->SetParent(_defParent, false);
  transform->SetLocalScale(0);
  transform->SetLocalAngles({});
  SetPosition(_defPosition);
  SC_ItemInteractable->GetCollider()->SetEnabled(true);
  SC_ItemInteractableSortingBehaviour->SetDefaultSort();
  SC_ItemInteractableSortingBehaviour->SetStrokeActive(true);
}

void ItemCandy::PlayScaleUpAnimation(float duration) {
  // The shaking waits until the candy has its full size.
  Tween::Scale(this, 1, duration).OnComplete(this, [this] { SetIdle(); });
}

void ItemCandy::SetIdle() { Utils::ShakePositionXY(transform, 0.15f, 0.15f, 1.5f, true); }

void ItemCandy::GoHome(const Sounds::Sound& sound) { Return(sound, Tween::Move(this, _defPosition, 0.35f)); }

void ItemCandy::JumpHome(const Sounds::Sound& sound, float height, float duration) {
  Return(sound, Tween::Jump(this, _defPosition, {.power = height, .duration = duration}));
}

// Shared end of both ways home: the caller has made the tween, and the normal sorting and the
// shaking return only on arrival.
void ItemCandy::Return(const Sounds::Sound& sound, Tween way) {
  Sounds::Play(sound);
  SC_ItemInteractableSortingBehaviour->SetReturningSort();
  way.OnComplete(this, [this] {
    SC_ItemInteractableSortingBehaviour->SetDefaultSort();
    SetIdle();
  });
}

void ItemCandy::JumpInto(const Ref<Transform>& slot, float height, float duration) {
  constexpr float kSizeInAJar = 0.55f;
  SC_ItemInteractable->SetDragEnabled(false);
  SC_ItemInteractable->GetCollider()->SetEnabled(false);
  SC_ItemInteractableSortingBehaviour->SetRestingSort();
  // Only the visible letter goes; ObjID stays, and JarOf still needs it at the end.
  if (_symbolText) _symbolText->text = "";
  // Keeps the candy where it was let go while the parent changes, so that the jump starts there
  // and ends at the slot's own origin.
  Vec3 from = Position();
  transform->SetParent(slot);
  SetPosition(from);
  Tween::Rotate(this, slot->Angles(), 0.35f);
  Tween::Scale(this, kSizeInAJar, duration);
  Tween::JumpLocal(this, Vec3(), {.power = height, .duration = duration});
}

// ---- a jar

void ItemObjectsJar::SetData(const std::string& symbol, int count) {
  _symbolText->text = ObjID = symbol;
  _maxCount = count;
  // Filling starts again from the first slot.
  _nextFruitLocation = 0;
}

void ItemObjectsJar::PlayJumpInAnimation() {
  // The present place is taken as home and the jar starts 10 below it, so this must not be called
  // again during the jump.
  Vec3 home = transform->LocalPosition();
  transform->SetLocalPosition(home - Vec3(0, 10));
  transform->SetLocalScale(1);
  Tween::JumpLocal(this, home, {.power = 2, .jumps = 2, .duration = 0.5f}).OnComplete(this, [this] {
    _jarShadowImage->SetActive(true);
  });
}

void ItemObjectsJar::SetEnlarged(bool enlarged, float time) {
  // Returns when nothing changes, so repeated calls during a drag neither restart the tween nor
  // repeat the sound.
  if (std::exchange(_isUpscaled, enlarged) == enlarged) return;
  Sounds::PlayUnlessPlaying("fx_page17");
  _sizing.Kill();
  _sizing = Tween::Scale(this, enlarged ? 1.15f : 1.0f, time);
}

void ItemObjectsJar::Gulp() {
  // Completed, not killed: the jar reaches its full or normal size first, and the punch swings
  // around that.
  _sizing.Complete();
  _sizing = Tween::PunchScale(this, Vec3(0.1f, -0.12f), {.duration = 0.5f, .vibrato = 4});
}

void ItemObjectsJar::ShakeJar() {
  Ref<Collider> collider = Get<Collider>();
  if (!collider->Enabled()) return;  // it shakes already
  // The switched-off collider also marks a shake in progress. It comes back after three turns of
  // 0.1 seconds and a pause of 0.1.
  collider->SetEnabled(false);
  const Ref<Transform> pivot = _jarPivotTR ? _jarPivotTR : transform;
  Sequence shake;
  for (float angle : {-5.0f, 5.0f, 0.0f}) shake.Append(Tween::RotateLocal(pivot, {0, 0, angle}, 0.1f));
  shake.AppendInterval(0.1f).AppendCallback(this, [collider] { collider->SetEnabled(true); });
  shake.AppendCallback(Blush({_jarVisualsList.begin(), _jarVisualsList.end()}));
  shake.SetTarget(this);
}

void ItemObjectsJar::PlayWrongAnimation() {
  // Tints the parts of the jar together, so that they blink as one.
  auto paint = [this](Color color) {
    for (auto& visual : _jarVisualsList) visual->color = color;
  };
  StartRoutine(BlinkTwice(paint, _wrongColor, _normalColor));
}

}  // namespace lumo::Educational::Letters
