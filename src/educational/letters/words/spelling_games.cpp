#include "educational/letters/words/spelling_games.h"

#include "educational/framework/items/scene_objects_animator.h"
#include "educational/framework/symbol_start_data.h"
#include "educational/letters/letter_rounds.h"
#include "framework/ui/buttons/button_physics.h"
#include "framework/ui/utils.h"

namespace lumo::Educational::Letters::Blending {

REGISTER_TYPE(Game_MakeAWord)
REGISTER_TYPE(Game_DragAndFillWords)

constexpr float kPlacedScale = 1.35f;
constexpr const char* kWordSound = "fx_successhigh1";

// A letter that has landed leaves its card and its slot behind, so that the word reads as a word.
static void SetBare(DraggableItemBase& card, DragTargetItemBase& slot, bool bare) {
  card.transform->Find("Card")->SetActive(!bare);
  slot._mainSpriteImage->SetActive(!bare);
  slot._textField->SetActive(!bare);
}

void SpellingGame::Activate(const StartData& startData) {
  _words = ChooseWords(startData);
  _roundsToPlay = _words.size();
  _objectImage->Get<ButtonPhysics>()->onClick.Set(this, &SpellingGame::SayWord);
  SetData(_tweaker.DragCollisionDistance, nullptr, nullptr, _tweaker.WrongSound);
  _scaleDownOnCorrectMatch = false;
  EducationalDraggingGameBase::Activate(startData);
}

Routine SpellingGame::RoundStartSequence() {
  OnRoundStartSequenceStarted();
  _objectImage->sprite = _words.at(_roundsPlayed).Picture();
  LayOut(_words[_roundsPlayed].text);
  ShowBoard(1);
  SetRoundOpen(_judgesWhileDealing);
  SetAllDraggablesActive(false);
  for (auto& card : _draggableItemBasesList) {
    co_await Seconds(_tweaker.SpawnDelay);
    PopIn(card, _tweaker.SpawnDuration, "fx_pop1");
    card->IsRoundClosed = false;
    card->SetDragEnabled(true);
  }
  if (!_judgesWhileDealing) {
    co_await Seconds(_tweaker.SpawnDuration);
    SetRoundOpen(true);
  }
  OnDealt();
  if (_roundsPlayed == 0) PlayQuestionAudio();
  StartRoutine(Ask());
}

void SpellingGame::LayOut(const std::string& word) {
  _draggableItemBasesList.clear();
  _dragTargetItemsBasesList.clear();
  std::vector<Vec2> places;
  for (size_t i = 0; i < word.size(); ++i) places.emplace_back((i - (word.size() - 1) / 2.0f) * _tweaker.LetterStep, 0);
  std::vector<Vec2> homes = places;  // in another order, or no letter would need to be looked at
  Utils::Shuffle(homes);
  Utils::Shuffle(_tweaker.LetterColors);
  for (size_t i = 0; i < word.size(); ++i) {
    Ref<DragTargetItemBase> slot = _dragTargetItemsBasesList.emplace_back(_slots.at(i));
    slot->transform->SetLocalPosition(places[i]);
    slot->SetData(word.substr(i, 1));
    Ref<DraggableItemBase> card = _draggableItemBasesList.emplace_back(_cards.at(i));
    card->transform->SetLocalPosition(homes[i] * 1.2f);
    card->SetInitialLocation(card->transform);
    card->IsOnCorrectLocation = false;
    card->SortingBehaviour->SetDefaultSort();
    card->SetData(word.substr(i, 1), word.substr(i, 1));
    card->_textField->color = _tweaker.LetterColors.at(i);
    card->_textField->outlineWidth = 0;
    slot->_textField->SetAlpha(_tweaker.WordLetterNormalAlpha);
    SetBare(*card, *slot, false);
  }
  RefreshDraggables();
}

void SpellingGame::ShowBoard(float scale) {
  Tween::Scale(_objectImage, scale * 1.5f, _tweaker.SpawnDuration);
  for (auto& slot : _slots)
    if (scale == 0 || std::ranges::count(_dragTargetItemsBasesList, slot))
      Tween::Scale(slot, scale, _tweaker.SpawnDuration);
}

Routine SpellingGame::Ask() {
  co_await Until([this] { return !Sounds::IsPlaying(gameIntroductionAudio()); }, 6);
  SayWord();
}

void SpellingGame::SayWord() {
  if (_initialized) Sounds::Play(_words[_roundsPlayed].Line());
}

void SpellingGame::OnDragStart(Ref<DraggableItemBase> card) {
  ResetHelper();
  Tween::KillTarget(card->transform);
  card->ScaleUp();
  Sounds::Loop(_tweaker.DraggingSound);
}

static bool IsHeld(const Ref<DraggableItemBase>& card) { return card->_itemInteractable->HasDragStarted(); }

void SpellingGame::LightSlotsUnderCards() {
  for (auto& slot : _dragTargetItemsBasesList) {
    auto isOver = [&](auto& card) { return IsHeld(card) && GetNearestCollidingTarget(card) == slot; };
    const bool lit = _initialized && std::ranges::any_of(_draggableItemBasesList, isOver);
    if (lit && !slot->IsHighlighted) Sounds::Play(_tweaker.WordLetterHighlightedSound);
    slot->SetHighlighted(lit);
    slot->_textField->SetAlpha(lit ? 1 : _tweaker.WordLetterNormalAlpha);
  }
}

// A card counts on the nearest free slot with its letter, also where another slot is nearer.
void SpellingGame::OnDragEnd(Ref<DraggableItemBase> card) {
  if (std::ranges::none_of(_draggableItemBasesList, IsHeld)) Sounds::Stop(_tweaker.DraggingSound);
  LightSlotsUnderCards();
  const Ref<DragTargetItemBase> hovered = GetNearestCollidingTarget(card);
  auto freeSlots = _dragTargetItemsBasesList;
  std::erase_if(_dragTargetItemsBasesList, [&](auto& slot) { return slot->ItemID != card->ItemID; });
  const Ref<DragTargetItemBase> target = GetNearestCollidingTarget(card);
  const bool isJudged = _initialized;
  EducationalDraggingGameBase::OnDragEnd(card);
  if (isJudged) std::erase(freeSlots, target);
  _dragTargetItemsBasesList = freeSlots;
  if (!isJudged) return;
  if (target) {
    DisableHelper();
    SetBare(*card, *target, true);
    Tween::Scale(card, kPlacedScale, 0.2f);
    return;
  }
  const bool needsHelp = CountMistake();
  if (needsHelp) onWrongAction();
  Missed(hovered, needsHelp);
}

Routine SpellingGame::RoundFinishSequence() {
  OnRoundFinishedSequenceStarted();
  OnWordWhole();
  co_await Seconds(0.8f);
  co_await Sounds::Say(_words[_roundsPlayed].Line());
  const bool wasLast = _roundsPlayed + 1 == _roundsToPlay;
  co_await Praise(wasLast);
  ShowBoard(0);
  if (wasLast && _boardLeaves) Tween::Scale(_board, 0.0f, _tweaker.SpawnDuration).SetDelay(_tweaker.SpawnDuration);
  SceneObjectsAnimator::AnimateObjects(this, _draggableItemBasesList, {}, _tweaker.SpawnDuration, "fx_page15");
  co_await Seconds(2 * _tweaker.SpawnDuration);
  co_await GoOn(wasLast);
}

std::vector<Word> Game_MakeAWord::ChooseWords(const StartData&) {
  constexpr int kPairs = 3;
  Utils::Shuffle(_objectDataSortList);
  std::vector<Word> words;
  for (int i = 0; i < kPairs; ++i) {
    words.push_back(Alphabet::Pictured(_objectDataSortList.at(i).FirstData));
    words.push_back(Alphabet::Pictured(_objectDataSortList[i].SecondData));
  }
  return words;
}

void Game_MakeAWord::DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase>) { Sounds::Play(Sounds::Success()); }

void Game_MakeAWord::OnWordWhole() {
  onCorrectAction();
  Sounds::Play(kWordSound);
}

Routine Game_MakeAWord::Praise(bool wasLast) {
  _board->color = _boardColor;
  for (auto& card : _draggableItemBasesList) {
    card->_textField->color = Color::White;
    card->_textField->outlineColor = _strokeColor;
    card->_textField->outlineWidth = 0.05f;
  }
  if (!wasLast) Sounds::Play(kWordSound);
  co_await Sounds::Say(wasLast ? "fx_tx_lumo_well_done" : Sounds::Praise());
  Tween::Color(_board, Color::White, _tweaker.SpawnDuration);
}

std::vector<Word> Game_DragAndFillWords::ChooseWords(const StartData& startData) {
  constexpr size_t kWords = 6;
  std::vector<Word> words;
  for (auto& letter : PickForAPlay(StartDataAs<ABCGamesStartData>(startData).requiredLettersList, kWords))
    words.push_back(std::ranges::min(Alphabet::Of(letter).words, {}, [](auto& word) { return word.text.size(); }));
  return words;
}

void Game_DragAndFillWords::DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> card) {
  ManagerSounds::PlayEffect("fx_text1", 0, 0, false, {}, 0.35f);
  Sounds::Play(Alphabet::Of(card->ItemID).NameLine());
}

void Game_DragAndFillWords::Missed(const Ref<DragTargetItemBase>& slot, bool needsHelp) {
  if (slot && !Tween::IsTweening(slot->_textField))
    Tween::Color(slot->_textField, _textWrongColor, 0.125f).SetLoops(4, LoopType::Yoyo);
  Sounds::Play("fx_swoosh1");
  if (!needsHelp) return;
  Sounds::Play("fx_tx_tessa_try_again");
  CallLater(0.6f, {this, &Game_DragAndFillWords::ForceHelper});  // once the card is home
}

Routine Game_DragAndFillWords::Praise(bool wasLast) {
  wasLast ? onCelebrate() : onCorrectAction();
  if (wasLast) _winParticles->Play();
  ManagerSounds::PlayEffect(Sounds::Success(), 0, 0, false, {}, 0.6f);
  co_await Sounds::Say(wasLast ? "fx_tx_tessa_well_done" : Sounds::NarratorsPraise());
}

// It has celebrated already, with its last word.
Routine Game_DragAndFillWords::GoOn(bool wasLast) {
  if (wasLast)
    onComplete();
  else
    co_await SpellingGame::GoOn(wasLast);
}

}  // namespace lumo::Educational::Letters::Blending
