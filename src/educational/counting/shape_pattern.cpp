/*
 * Shows a repeating row of shapes and has the child rebuild it piece by piece. Each round picks
 * the shape ids, has the helper make a colored row of them, and gives that row to the places, the
 * pieces and the panels. Pieces that don't fit on the tray wait in reserve and take the spot of
 * one that was placed. At the end the row is sung from left to right, the panels hide, and pieces
 * and places are reset.
 */
#include "educational/counting/shape_pattern.h"

#include "framework/ui/audio/speech.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(Game_ShapePattern)
REGISTER_TYPE(ItemPatternDraggable)
REGISTER_TYPE(ItemPatternPlace)
REGISTER_TYPE(ItemPatternPanel)

static constexpr float kFaint = 0.3f;

// ---- the rules

void Game_ShapePattern::Activate(const StartData& startData) {
  LoadData(StartDataAs<PatternGamesStartedData>(startData));
  ListenToTheGuide();
  // Init reads the _useDefaultPlaces that LoadData stores, so it comes second.
  Init();
  PrepareRound();
}

void Game_ShapePattern::LoadData(const PatternGamesStartedData& data) {
  _shapePatternHelper.SetPatternShape(data.PatternShapeList);
  _shapePatternHelper.SetColorList(_answerUniqueColorsList);
  _playableShapeTypesList = data.PlayableShapeTypesList;
  // ChoosePattern walks these lists by round number, so one shuffle here gives a random order for
  // the whole game.
  for (auto& family : _playableShapeTypesList) Utils::Shuffle(family.ShapeTypeList);
  _useDefaultPlaces = data.UseDefaultPlaces;
  _differentShapePatternCount = data.UniqueShapePatternCount;
  SetGameIntroductionAudio(data.GameIntroAudio);
}

void Game_ShapePattern::Init() {
  for (auto& piece : _patternDraggableList) piece->Init();
  // The alpha a place goes back to when a piece leaves it: 0, or 0.3 to match the faint row.
  for (auto& place : _patternPlaceList) place->Init(_useDefaultPlaces ? 0 : kFaint);
  CorrectlyPlacedDraggableAction.Set(this, &Game_ShapePattern::OnCorrectlyPlaced);
  _dragSound = _tweaker.DragSound->name;
  _drag = {.ease = Ease::InOutExpo};
  _itemsToDrag = static_cast<int>(_patternPlaceList.size());
}

void Game_ShapePattern::PrepareRound() {
  CountingGamesDraggingBase::PrepareRound();
  SetContent(ChoosePattern());
  SetPositions();
  StartRoutine(RoundStartSequence());
}

void Game_ShapePattern::SetPositions() {
  // Replaced, not added to, so each place is listed once whatever the last round left there.
  _placesBaseList.assign(_patternPlaceList.begin(), _patternPlaceList.end());
  for (size_t i = 0; i < _patternDraggableList.size(); ++i) {
    _patternDraggableList[i]->SetCanDrag(false);
    // With six pieces and three spots, three go on the tray and three into reserve, one for each
    // of the first three pieces placed.
    if (i < _sideBarPositionList.size()) {
      Offer(_patternDraggableList[i], _sideBarPositionList[i]->LocalPosition());
    } else {
      _patternDraggableReservedList.push_back(_patternDraggableList[i]);
    }
  }
}

// A shape of each family. The first is another in each round; of two, the second is as well.
std::vector<PatternShape> Game_ShapePattern::ChoosePattern() {
  // With two families and four shapes in the first, rounds 0 to 3 pair the same entry of both.
  // Round 4 takes entries 5 and 4 of the second family, so the row still has two different
  // entries. That family then needs an entry beyond the round's own, as at() throws past the end.
  // With three families only the first follows the round; the others are drawn at random and may
  // come again.
  auto family = [this](int index) -> auto& { return _playableShapeTypesList.at(index).ShapeTypeList; };
  bool isPair = _differentShapePatternCount == 2;
  bool isUsedUp = isPair && _roundsPlayed >= std::ssize(family(0));
  std::vector<std::string> ids = {isUsedUp ? family(1).at(_roundsPlayed + 1) : family(0).at(_roundsPlayed)};
  for (int i = 1; i < _differentShapePatternCount; ++i)
    ids.push_back(isPair ? family(i).at(_roundsPlayed) : Random::Element(family(i)));
  return _shapePatternHelper.Repeating(ids);
}

// Place i and piece i get the same shape, so the pieces always make up a full row. The row needs a
// shape for each place; at() throws if it is shorter.
void Game_ShapePattern::SetContent(const std::vector<PatternShape>& row) {
  for (size_t i = 0; i < _patternPlaceList.size(); ++i) {
    _patternPlaceList[i]->SetID(row.at(i).PatternShapeID);
    _patternDraggableList.at(i)->SetData(row[i]);
  }
  _patternPanel->SetRow(row);
  if (!_useDefaultPlaces) _patternDraggablePanel->SetRow(row);
  // Given its full size here, as SpawnPattern is not run for it.
  if (_memento) _memento->SetRow(row, 1);
}

void Game_ShapePattern::Offer(const Piece& piece, Vec3 home) {
  piece->PutOnTray(home);
  AddListeners(piece);
  _draggableBaseList.push_back(piece);
}

Routine Game_ShapePattern::RoundStartSequence() {
  const ShapePatternsTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeGameStart);
  for (Ref<ItemPatternPanel> panel : std::array{_patternPanel, _patternDraggablePanel}) {
    Sounds::Play(td.PatternPanelSpawnSound);
    panel->Spawn(td.PatternPanelSpawnTime, td.PatternPanelSpawnEase);
    co_await Seconds(td.DelayAfterPatternPanelSpawn);
  }
  StartRoutine(_patternPanel->SpawnPattern(1, td));
  if (!_useDefaultPlaces) StartRoutine(_patternDraggablePanel->SpawnPattern(kFaint, td));
  co_await Seconds(td.DelayAfterPatternSpawn);
  // Pieces stay locked during this loop, which matters because Offer appends to the same list when
  // one is placed and would upset the iteration.
  for (auto& piece : _draggableBaseList) {
    Sounds::Play(td.PatternDraggableSpawnSound);
    co_await SpawnPiece(piece);
  }
  co_await Seconds(td.DelayAfterAllPatternDraggableSpawn);
  for (auto& piece : _draggableBaseList) piece->SetCanDrag(true);
  SetRoundOpen(true);
  PlayQuestionAudio();
}

Routine Game_ShapePattern::SpawnPiece(Draggable piece) {
  piece->Spawn(1, _tweaker.PatternDraggableSpawnTime, _tweaker.PatternPanelSpawnEase);
  co_await Seconds(_tweaker.DelayAfterPatternDraggableSpawn);
}

// The newcomer takes over the spot of the placed piece, and can be dragged only once it has
// appeared. With the reserve empty, the spot stays free.
void Game_ShapePattern::OnCorrectlyPlaced(Draggable placed) {
  placed->Get<ItemPatternDraggable>()->Smile();
  Sounds::Play("fx_tx_" + placed->GetID());  // "oval, star, oval, star"
  if (_patternDraggableReservedList.empty()) return;
  Piece next = Utils::GetRandomElementAndRemove(_patternDraggableReservedList);
  Offer(next, placed->GetStartingPosition());
  Sounds::PlayUnlessPlaying(_tweaker.PatternDraggableSpawnSound);
  StartRoutine([this, next]() -> Routine {
    co_await SpawnPiece(next);
    next->SetCanDrag(true);
  });
}

Routine Game_ShapePattern::RoundEndSequence() {
  const ShapePatternsTD& td = _tweaker;
  Sounds::Stop(gameIntroductionAudio());
  constexpr float kLanding = 0.4f, kDeparture = 1.3f;
  CallLater(kLanding, {this, &Game_ShapePattern::SingPattern});
  CallLater(kDeparture, {this, [this] { _patternDraggablePanel->Get<Animator>()->SetTrigger("Leave"); }});
  co_await Seconds(td.DelayBeforeRoundEnd);
  co_await Speech::Silence();  // the last name is heard out
  for (Ref<ItemPatternPanel> panel : std::array{_patternPanel, _patternDraggablePanel}) {
    Sounds::Play(td.PatternPanelHideSound);
    panel->Hide(td.PatternPanelHideTime, td.PatternPanelHideEase);
    co_await Seconds(td.DelayAfterPatternPanelHide);
  }
  ResetPlayable();
  CheckForGameCompletion();
}

// The order comes from where the pieces lie, since the list doesn't follow the finished row. For
// oval, star, oval, star the flags are true, false, true, false. A copy is sorted, so the member
// list keeps its order.
void Game_ShapePattern::SingPattern() {
  std::vector<Piece> row = _patternDraggableList;
  std::ranges::sort(row, {}, [](auto& piece) { return piece->Position().x; });
  std::vector<Ref<Transform>> pieces;
  std::vector<bool> isFirstKind;
  for (auto& piece : row) {
    pieces.push_back(piece->transform);
    isFirstKind.push_back(piece->GetID() == row[0]->GetID());
  }
  SingInTurn(pieces, isFirstKind);
}

void Game_ShapePattern::ResetPlayable() {
  for (auto& piece : _patternDraggableList) piece->ResetDraggable();
  for (auto& place : _patternPlaceList) place->ResetPlace();
}

// ---- pieces

static void ShowShape(ItemSpriteSizer& sizer, const PatternShape& shape) {
  sizer.SetSprite(shape.PatternShapeSprite);
  Color::TryParse(shape.ShapeColor, sizer.SR_Sprite->color);
}

void ItemPatternDraggable::Init() {
  CountingDraggableBase::Init();
  // Remembered so that ResetDraggable can hang the piece back here, whatever parent it has by
  // then.
  _defaultParentTR = transform->Parent();
}

void ItemPatternDraggable::SetData(const PatternShape& shape) {
  SetID(shape.PatternShapeID);
  ShowShape(*_itemSpriteSizer, shape);
  _shapeOutlineRenderer->sprite = shape.PatternShapeOutlineSprite;
}

void ItemPatternDraggable::PutOnTray(Vec3 home) {
  // A local position, which OnCorrectlyPlaced hands on to the next piece.
  _startingPosition = home;
  transform->SetLocalPosition(home);
}

void ItemPatternDraggable::ShakeObject() { ShakeInRed(transform, _itemSpriteSizer->SR_Sprite, {}); }

void ItemPatternDraggable::Smile() { Tween::Scale(_face, 1, 0.3f).SetEase(Ease::OutBack); }

void ItemPatternDraggable::ResetDraggable() {
  SetActive(false);
  _face->SetLocalScale(0);
  transform->SetParent(_defaultParentTR, false);
}

// ---- places

void ItemPatternPlace::Init(float setDefaultAlpha) {
  _defaultAlpha = setDefaultAlpha;
  ResetPlace();
}

// The flag makes repeated touches pop only once, and TouchOut ignores a leave that had no touch
// before it.
void ItemPatternPlace::TouchIn() {
  if (std::exchange(_isColliding, true)) return;
  Sounds::PlayUnlessPlaying("fx_pop1");
  _placeRenderer->SetAlpha(0.6f);
}

void ItemPatternPlace::TouchOut() {
  if (std::exchange(_isColliding, false)) _placeRenderer->SetAlpha(_defaultAlpha);
}

void ItemPatternPlace::ResetPlace() {
  _placeRenderer->SetActive(true);
  _placeRenderer->SetAlpha(0);
  EnableCollider(true);
}

// ---- panels

void ItemPatternPanel::SetRow(const std::vector<PatternShape>& row, float scale) {
  for (size_t i = 0; i < _itemSpriteSizerList.size(); ++i) {
    ShowShape(*_itemSpriteSizerList[i], row.at(i));
    _itemSpriteSizerList[i]->transform->SetLocalScale(scale);
  }
}

void ItemPatternPanel::ResetPanel() {
  for (auto& shape : _itemSpriteSizerList) shape->transform->SetLocalScale(0);
}

// Takes the timings by value, since the routine is started without being waited for and keeps its
// own copy. The alpha is set here because SetRow has written the color anew.
Routine ItemPatternPanel::SpawnPattern(float alpha, ShapePatternsTD td) {
  ResetPanel();
  for (auto& shape : _itemSpriteSizerList) {
    shape->SR_Sprite->SetAlpha(alpha);
    Sounds::Play(td.PatternSound);
    Tween::Scale(shape, 1, td.PatternScaleTime).SetEase(td.PatternScaleEase);
    co_await Seconds(td.PatternScaleDelay);
  }
}

}  // namespace lumo::Educational::Counting
