/*
 * Turns a rocket's picture into a puzzle: cuts it along a random pattern, rolls in shelves, pops
 * the pieces up on them and counts those placed until CallBackDone can be called. One index ties a
 * shape of the pattern to its place in the slicer, its slot, its shelf and its piece, so these
 * lists must keep the same order. Activate starts a puzzle and Hide ends it, stopping its
 * routines; one puzzle object serves the rockets in turn. SliceItemDrag adds sounds, sparkles and
 * hint timing to a piece.
 */
#include "minigames/rocket/builder/rocket_puzzle.h"

#include "minigames/rocket/builder/sfx_name.h"
#include "minigames/rocket/cargo.h"
#include "toolkit/slicing/slots.h"

namespace lumo::RocketAdventure {

REGISTER_TYPE(ElementData)
REGISTER_TYPE(ItemObject)
REGISTER_TYPE(Puzzle_ShapePiecesNew)

// Their heights are shares of half the screen.
static std::vector<Vec2> SlotsFor(size_t pieces, const std::string& rocketId) {
  // The sign of x chooses the side. Six pieces stand three to a side for any rocket; five stand
  // two on the left and three on the right, at heights that depend on the rocket's colour. An
  // unknown id throws only with five pieces.
  if (pieces == 6) return {{-1, -0.533f}, {1, -0.664f}, {-1, 0.533f}, {1, 0.664f}, {-1, 0}, {1, 0}};
  if (pieces != 5) return Slots::For(pieces);
  if (rocketId == "purple") return {{-1, -0.3f}, {1, -0.611f}, {-1, 0.444f}, {1, 0.626f}, {1, 0.1f}};
  if (rocketId == "red") return {{-1, -0.442f}, {1, -0.533f}, {-1, 0.481f}, {1, 0.52f}, {1, 0}};
  if (rocketId == "yellow") return {{-1, -0.457f}, {1, -0.664f}, {-1, 0.533f}, {1, 0.664f}, {1, 0.2f}};
  throw std::invalid_argument("wrong rocketId is passed");
}

static constexpr float kShelfDepth = 0.32f;  // of a board, as it is seen from above

static float BesideTheScreen(float x) {
  constexpr float shelfWidth = 5;
  // In a view 16 wide, a slot at x -6 gives -13 and one at 6 gives 13, so a shelf comes and goes
  // on its own side.
  return std::copysign(Camera::Main()->View().width / 2 + shelfWidth, x);
}

void Puzzle_ShapePiecesNew::Activate(const Ref<ItemObject>& element, const Ref<Transform>& strokes,
                                     const std::string& rocketId) {
  const Pattern& pattern = Random::Element(element->elementData->arrayPatterns);
  sliceElementSystem->RenderItemElement(element->transform);
  for (const Shape& shape : pattern.arrayShapes)
    sliceElementSystem->Cut({Slicer::RingOn(element->transform, shape.arrayPoints, pattern.createPosition)});
  _currentScore = 0;
  ShowGrayRednerQuad(strokes);
  StartRoutine(DrawSmart(pattern, rocketId));
}

void Puzzle_ShapePiecesNew::ShowGrayRednerQuad(const Ref<Transform>& strokes) {
  Ref<MeshRenderer> gray = sliceElementSystem->GrayRendererQuad();
  strokes->SetParent(transform);  // at full size, while the grey picture grows into them
  // After 0.9 seconds the growth, which takes 0.4, is over. From then on the strokes move with the
  // grey picture when IncressScore shakes it.
  CallLater(0.9f, {gray.Get(), [gray, strokes] { strokes->SetParent(gray->transform); }});
  gray->SetActive(true);
  Tween::Scale(gray, 1.0f, 0.4f).SetFrom(0.3f).OnComplete(this, [] {
    ManagerSounds::PlayEffect(SfxName::RocketReadyToConstruct);
  });
}

// The parameters are copies because Activate returns at the first pause, while this routine still
// needs them.
Routine Puzzle_ShapePiecesNew::DrawSmart(Pattern pattern, std::string rocketId) {
  std::vector<Vec2> slots = RollShelvesIn(pattern, rocketId);
  _pieces = sliceElementSystem->DrawPieces<SliceItemDrag>();
  co_await Seconds(1.1f);
  sliceElementSystem->FinishDrawing();  // a slow phone has had few frames for it
  for (size_t i = 0; i < _pieces.size(); ++i) {
    co_await Seconds(0.2f);
    // Subscribed before the piece shows up, so that even a quick first placing is counted. With
    // five pieces the last one pops up after about 2.1 seconds and the talk comes at about 3.
    _pieces[i]->onPlaced.Add(this, &Puzzle_ShapePiecesNew::IncressScore);
    _pieces[i]->PopUp(slots.at(i), pattern.arrayShapes[i].defaultSize, _sparklesDrag);
  }
  co_await Seconds(0.9f);
  ManagerSounds::PlayEffect(SfxName::RocketNeedConstractionTalk());
}

// Each as high as its piece needs it. Gives the places of the pieces.
std::vector<Vec2> Puzzle_ShapePiecesNew::RollShelvesIn(const Pattern& pattern, const std::string& rocketId) {
  std::vector<Vec2> slots = SlotsFor(pattern.arrayShapes.size(), rocketId);
  Rect view = Camera::Main()->View();
  for (size_t i = 0; i < slots.size(); ++i) {
    // The height that the piece has while it waits, at its reduced or enlarged scale.
    float height =
        sliceElementSystem->Places()[i]->Picture()->WorldBounds().height * pattern.arrayShapes[i].defaultSize;
    slots[i] = {Slots::WorldX(slots[i].x, view, sliceElementSystem->ElementBounds()), slots[i].y * view.height / 2};
    Ref<SpriteRenderer> shelf = _shelves.at(i);
    // The board lies at the lower edge of the piece and the shelf reaches from its own position up
    // to it. With a slot at y 2.22, a piece 2 high and a shelf at y -5, the board is at 1.22 and
    // the shelf is 1.22 + 0.32 + 5 = 6.54 high.
    float board = slots[i].y - height / 2;
    shelf->size.y = board + kShelfDepth - shelf->Position().y;
    // The cast drops the fraction: a board at -2.5 gets order 2 and one at 1.22 gets -1, while
    // boards at 0.5 and -0.5 share order 0.
    shelf->order = static_cast<int>(-board);  // a lower one stands before the legs of a higher one
    shelf->SetActive(true);
    Tween::MoveX(shelf, slots[i].x, 0.6f).SetFrom(BesideTheScreen(slots[i].x)).SetEase(Ease::OutCubic);
  }
  return slots;
}

void Puzzle_ShapePiecesNew::RollShelvesOut() {
  for (auto& shelf : _shelves)
    Tween::MoveX(shelf, BesideTheScreen(shelf->Position().x), 0.6f)
        .SetEase(Ease::InCubic)
        .OnComplete(shelf.Get(), [shelf] { shelf->SetActive(false); });
}

void Puzzle_ShapePiecesNew::IncressScore(Ref<SlicePlace> place) {
  constexpr size_t tunes = 5;
  Ref<Transform> gray = sliceElementSystem->GrayRendererQuad()->transform;
  // Ends the shake from the piece before, so that two shakes never pull at the grey picture
  // together.
  Tween::KillTarget(gray, true);
  place->transform->SetParent(gray);
  Tween::ShakePosition(gray, {.duration = 0.2f, .strength = 0.2f, .vibrato = 2, .randomness = 20});
  if (particle_star1) {
    particle_star1->SetPosition(place->Position());
    particle_star1->Play();
  }
  // Uses the count from before this piece: the first plays tune 1, the fifth tune 5, and a sixth
  // starts again at 1.
  ManagerSounds::PlayEffect("fx_colortune" + std::to_string(_currentScore % tunes + 1));
  if (++_currentScore < _pieces.size()) return;
  RollShelvesOut();
  // Clears the puzzle before the callback wakes the finished rocket, so the two do not stand there
  // together.
  Hide();
  CallBackDone();
}

void Puzzle_ShapePiecesNew::Hide() {
  // Also silences the talk at the end of DrawSmart if the child was faster, and ends the endless
  // loop of StartTuit.
  StopRoutines();
  _pieces.clear();
  sliceElementSystem->Release();
}

std::vector<Ref<SliceItemDrag>> Puzzle_ShapePiecesNew::LoosePieces() const {
  // Works on a copy, since _pieces must keep the placed ones too: its size tells when the rocket
  // is whole.
  std::vector<Ref<SliceItemDrag>> loose = _pieces;
  std::erase_if(loose, [](auto& piece) { return piece->state != ItemDrag::kReady; });
  return loose;
}

// ---- the blinking for an idle child

Routine Puzzle_ShapePiecesNew::StartTuit() {
  for (float time = 10;; time = 8) {
    // Remembered before the pause: if a piece is placed meanwhile, the blinking is skipped and a
    // new pause begins. After a drag the next pause starts only when the piece is let go.
    size_t _lastFilledCount = _currentScore;
    co_await Seconds(time);
    std::vector<Ref<SliceItemDrag>> loose = LoosePieces();
    if (!loose.empty() && _currentScore == _lastFilledCount) co_await StartFilckering(loose[0]->Get<MeshRenderer>());
    while (IsTouching()) co_await NextFrame();
  }
}

Routine Puzzle_ShapePiecesNew::StartFilckering(Ref<Renderer> render) {
  constexpr int steps = 11;
  // Odd steps are grey and even ones white, which makes five dark blinks in about 1.1 seconds. A
  // drag ends them early, perhaps on grey, hence the white after the loop.
  for (int step = 0; step < steps && !IsTouching(); ++step) {
    co_await Seconds(0.1f);
    render->color = step % 2 == 0 ? Color::White : Color{0.5f, 0.5f, 0.5f, 1};
  }
  render->color = Color::White;
}

bool Puzzle_ShapePiecesNew::IsTouching() const {
  return std::ranges::any_of(_pieces, [](auto& piece) { return piece->state == ItemDrag::kDragged; });
}

// ---- a piece

void SliceItemDrag::PopUp(Vec2 slot, float scale, const Ref<ItemParticleSystem>& sparkles) {
  if (sparkles) _dragTrail = CopyAt(sparkles, Position(), transform);
  // The slot becomes the piece's home, from which ShowPieceHint also starts the hand.
  SetDefaultPosition(slot);
  SetPosition(slot);
  defaultScale = scale;
  SetActive(true);
  SetState(kReady);
  ManagerSounds::PlayEffect(SfxName::RocketPartSpawn);
  Tween::Scale(this, scale, 0.3f).SetFrom(0.0f);
}

void SliceItemDrag::TouchDown() {
  SlicePiece::TouchDown();
  if (_dragTrail) _dragTrail->Play();
  MiniGameBase::childHelper->indexTime = 2;
  MiniGameBase::childHelper->StopHelperHandCountDown();
}

void SliceItemDrag::ArrivedHome() {
  SlicePiece::ArrivedHome();
  if (_dragTrail) _dragTrail->Stop(true);
}

void SliceItemDrag::ShakeAndBack() {
  PlayTryAgain();
  SlicePiece::ShakeAndBack();
}

void SliceItemDrag::ToBack(bool anim) {
  if (anim) PlayTryAgain();
  SlicePiece::ToBack(anim);
}

}  // namespace lumo::RocketAdventure
