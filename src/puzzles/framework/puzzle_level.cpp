#include "puzzles/framework/puzzle_level.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"
#include "toolkit/effects/dancing.h"

namespace lumo::Puzzles {

REGISTER_TYPE(PuzzleLevelStandard)

void PuzzleLevelBase::Init(const Items& templates, const Kinds& kinds) {
  _arrayObjectTemplates = templates;
  PB_arrayPuzzles = kinds;
}

Ref<ItemObject> PuzzleLevelBase::InitializeItem(const Ref<ItemObject>& original) {
  Ref<ItemObject> item = original->Instantiate();
  item->transform->SetParent(transform);  // so that it goes with the map
  return item;
}

void PuzzleLevelBase::BeginWithNewItem(bool isFirstPuzzle) {
  _previosCharacter = std::exchange(_currentCharacter, InitializeItem(_arrayObjectTemplates.at(_elementIndex)));
  _currentCharacter->SetAnimationActive(false);
  _currentCharacter->SetColliderActive(false);
  _currentPuzzle->StartPuzzle(_currentCharacter, isFirstPuzzle);
}

void PuzzleLevelBase::OnParalexEnd() {
  if (_previousPuzzle && _previousPuzzle != _currentPuzzle) _previousPuzzle->Clear();
  _currentCharacter->SetColliderActive(true);
  DestroyItem(_previosCharacter);
  if (!_currentPuzzle->useSliceExtraItem) _currentPuzzle->Show();  // else the bush shows it
}

void PuzzleLevelBase::OnPuzzleDone() {
  _currentPuzzle->Hide();
  _currentCharacter->WearChosenColors();
  _currentCharacter->SetAnimationActive(true);
  _currentCharacter->SetColliderActive(true);
}

void PuzzleLevelBase::DeactivatePuzzle(bool) {
  for (auto& kind : {std::exchange(_currentPuzzle, nullptr), std::exchange(_previousPuzzle, nullptr)}) {
    if (!kind) continue;
    kind->Hide();
    kind->Clear();
  }
  DestroyItem(_currentCharacter);
  DestroyItem(_previosCharacter);
}

void PuzzleLevelBase::DestroyItem(Ref<ItemObject>& item) {
  if (item) Destroy(Ref<SceneObject>(item->object));
  item = nullptr;
}

void PuzzleLevelStandard::StartPuzzle(const std::string& objID, const std::string&) {
  Utils::Shuffle(_arrayObjectTemplates);
  for (size_t i = 0; i < _arrayObjectTemplates.size(); ++i)
    if (_arrayObjectTemplates[i]->Name() == objID) _elementIndex = i;
  _currentPuzzleIndex = static_cast<size_t>(Random::Range(0, static_cast<int>(PB_arrayPuzzles.size())));
  _currentPuzzle = PB_arrayPuzzles.at(_currentPuzzleIndex);
  _chosenColors.clear();
  SC_Progress->SetTotalCount(_minimumLoopCount, true);
  BeginWithNewItem(false);
}

void PuzzleLevelStandard::OnPuzzleDone() {
  PuzzleLevelBase::OnPuzzleDone();
  SC_Progress->AddPoint();
  if (!_currentCharacter->chosenColors.empty())
    _chosenColors[_currentCharacter->Name()] = _currentCharacter->chosenColors;
}

void PuzzleLevelStandard::SwitchNextPuzzle() {
  _previousPuzzle = std::exchange(_currentPuzzle, GetNextPuzzle());
  _elementIndex = (_elementIndex + 1) % _arrayObjectTemplates.size();
  BeginWithNewItem(false);
  _previosCharacter->Leave();
}

Ref<PuzzleBase> PuzzleLevelStandard::GetNextPuzzle() {
  _currentPuzzleIndex = (_currentPuzzleIndex + 1) % PB_arrayPuzzles.size();
  if (_currentPuzzleIndex == 0) Utils::ShuffleAgain(PB_arrayPuzzles);
  return PB_arrayPuzzles[_currentPuzzleIndex];
}

void PuzzleLevelStandard::GameplayLoopReached() {
  OnMinimumLoopReached(true);
  StartRoutine(Parade());
}

// All in one colour, as small children paint, it would be a lump among the others: there only its body keeps that.
static void WearPaint(ItemObject& guest, const Palette& paint) {
  if (paint.empty()) return;
  const Color first = paint.begin()->second;
  if (std::ranges::all_of(paint, [&](auto& slot) { return slot.second == first; })) return guest.PaintBody(first);
  guest.chosenColors = paint;
  guest.WearChosenColors();
}

// All that the child has solved runs in, as large as there is room for, and dances in the confetti until the curtain:
// the last one makes room for the others.
void PuzzleLevelStandard::Gather() {
  constexpr float kWay = 26, kSeconds = 0.9f, kGround = -6.9f, kDeeper = 1.1f, kLargest = 0.64f, kMargin = 0.6f;
  constexpr int kBeforeBalloons = 45;
  const size_t count = _arrayObjectTemplates.size();
  const float spacing = (Camera::Main()->View().width - 2 * kMargin) / static_cast<float>(count);
  for (size_t i = 0; i < count; ++i) {
    const bool isNew = i > 0, isBehind = i % 2 == 1;
    const Ref<ItemObject> guest =
        isNew ? InitializeItem(_arrayObjectTemplates[(_elementIndex + i) % count]) : _currentCharacter;
    _parade.push_back(guest);
    WearPaint(*guest, _chosenColors[guest->Name()]);
    guest->SG_Main->order = isBehind ? kBeforeBalloons - 1 : kBeforeBalloons;
    const float size = std::min(kLargest, spacing / guest->Width());
    Vec2 place{spacing * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), kGround};
    if (isBehind) place.y += kDeeper;
    if (isNew) {
      guest->SetAnimationActive(true);
      guest->transform->SetLocalScale(size);
      guest->SetPosition(place + Vec2{kWay, 0});
    }
    Tween::Scale(guest, size, kSeconds);
    Tween::Move(guest, place, kSeconds).SetEase(Ease::OutQuad);
    KeepHopping(guest->Company(), 0.9f);
  }
}

Routine PuzzleLevelStandard::Parade() {
  Gather();
  _confetti->Play();
  co_await Seconds(1.5f);
  for (size_t i = 0;; i = (i + 1) % _parade.size()) {
    _parade[i]->PlayActionAnimation();
    _parade[i]->PlaySurprise();
    Ref<ItemAudioSource> sound = ManagerSounds::PlayEffect(_parade[i]->GetSoundName());
    co_await Seconds(std::max(1.5f, sound ? sound->playTime : 0));
  }
}

void PuzzleLevelStandard::DeactivatePuzzle(bool fromButton) {
  StopRoutines();
  SC_Progress->SetActive(false);
  _confetti->StopEmitting();
  _confetti->Clear();
  for (auto& item : _parade) DestroyItem(item);
  _parade.clear();
  PuzzleLevelBase::DeactivatePuzzle(fromButton);
}

}  // namespace lumo::Puzzles
