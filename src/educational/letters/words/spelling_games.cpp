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

// A letter that has landed leaves its card and its slot behind, so that the word reads as a word.
static void SetBare(DraggableItemBase& card, DragTargetItemBase& slot, bool bare) {
  card.transform->Find("Card")->Get<SpriteRenderer>()->SetAlpha(bare ? 0 : 1);
  slot._mainSpriteImage->SetActive(!bare);
  slot._textField->SetActive(!bare);
}

void SpellingGame::Activate(const StartData& startData) {
  _words = ChooseWords(startData);
  _roundsToPlay = _words.size();
  _objectImage->Get<ButtonPhysics>()->onClick.Set(this, &SpellingGame::SayWord);
  SetData(Common().DragCollisionDistance, nullptr, nullptr, nullptr);
  _scaleDownOnCorrectMatch = false;
  EducationalDraggingGameBase::Activate(startData);
}

void SpellingGame::SetDragTimes(float returning, float placing, float jumpHeight) {
  for (auto& card : _cards) card->_returnDuration = returning;
  for (auto& slot : _slots) {
    slot->_animationDuration = placing;
    slot->_jumpHeight = jumpHeight;
  }
}

Routine SpellingGame::RoundStartSequence() {
  OnRoundStartSequenceStarted();
  _objectImage->sprite = _words.at(_roundsPlayed).Picture();
  LayOut(_words[_roundsPlayed].text);
  SetRoundOpen(JudgesWhileDealing());
  SetAllDraggablesActive(false);
  co_await ShowWord();
  if (!JudgesWhileDealing()) SetRoundOpen(true);
  if (_roundsPlayed == 0) PlayQuestionAudio();
}

void SpellingGame::Deal(const Ref<DraggableItemBase>& card, float duration, const Sounds::Sound& sound) {
  PopIn(card, duration, sound);
  card->IsRoundClosed = false;
  card->SetDragEnabled(true);
}

void SpellingGame::LayOut(const std::string& word) {
  _draggableItemBasesList.clear();
  _dragTargetItemsBasesList.clear();
  std::vector<Vec2> places;
  for (size_t i = 0; i < word.size(); ++i) places.emplace_back((i - (word.size() - 1) / 2.0f) * Common().LetterStep, 0);
  const std::vector<size_t> homes = MixUp(word);  // or no letter would need to be looked at
  std::vector<Color> colors = Common().LetterColors;
  Utils::Shuffle(colors);
  for (size_t i = 0; i < word.size(); ++i) {
    Ref<DragTargetItemBase> slot = _dragTargetItemsBasesList.emplace_back(_slots.at(i));
    slot->transform->SetLocalPosition(places[i]);
    slot->SetData(word.substr(i, 1));
    Ref<DraggableItemBase> card = _draggableItemBasesList.emplace_back(_cards.at(i));
    card->transform->SetLocalPosition(places[homes[i]] * 1.2f);
    card->SetInitialLocation(card->transform);
    card->IsOnCorrectLocation = false;
    card->SortingBehaviour->SetDefaultSort();
    card->SetData(word.substr(i, 1), word.substr(i, 1));
    card->_textField->color = colors.at(i);
    card->_textField->outlineWidth = 0;
    SetBare(*card, *slot, false);
  }
  RefreshDraggables();
}

void SpellingGame::ScaleSlots(float scale, float duration) {
  for (auto& slot : _slots)
    if (scale == 0 || std::ranges::count(_dragTargetItemsBasesList, slot)) Tween::Scale(slot, scale, duration);
}

// "Drag the letters to make the word! Van."
void SpellingGame::RepeatQuestion() {
  if (_initialized) Speak({gameIntroductionAudio()->name, _words[_roundsPlayed].Line()});
}

void SpellingGame::SayWord() {
  if (_initialized) Sounds::Play(_words[_roundsPlayed].Line());
}

void SpellingGame::OnDragStart(Ref<DraggableItemBase> card) {
  ResetHelper();
  Tween::KillTarget(card->transform);
  card->ScaleUp();
  Sounds::Loop(Common().DraggingSound);
}

static bool IsHeld(const Ref<DraggableItemBase>& card) { return card->_itemInteractable->HasDragStarted(); }

void SpellingGame::LightSlotsUnderCards() {
  for (auto& slot : _dragTargetItemsBasesList) {
    auto isOver = [&](auto& card) { return IsHeld(card) && GetNearestCollidingTarget(card) == slot; };
    const bool lit = _initialized && std::ranges::any_of(_draggableItemBasesList, isOver);
    if (lit != slot->IsHighlighted) Light(slot, lit);
  }
}

// A card counts on the nearest free slot with its letter, also where another slot is nearer.
void SpellingGame::OnDragEnd(Ref<DraggableItemBase> card) {
  if (std::ranges::none_of(_draggableItemBasesList, IsHeld)) Sounds::Stop(Common().DraggingSound);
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
  Sounds::Play(LineOf(Alphabet::Of(card->ItemID)));
  if (target) {
    ForceStopHelper();
    SetBare(*card, *target, true);
    Tween::Scale(card, kPlacedScale, 0.2f);
    return;
  }
  Missed(hovered);
  Mistake();
}

Routine SpellingGame::RoundFinishSequence() {
  OnRoundFinishedSequenceStarted();
  StopSpeaking();
  const Word& word = _words[_roundsPlayed];
  _keepsakes->Add(word.Picture(), _objectImage->Position())->GetInChildren<Label>(true)->text = word.text;
  co_await EndWord(word);
  co_await GoOn();
}

// ---- three pairs

std::vector<Word> Game_MakeAWord::ChooseWords(const StartData&) {
  constexpr int kPairs = 3;
  SetDragTimes(_tweaker.DragAnimationDuration, _tweaker.DragAnimationDuration, 1);
  Utils::Shuffle(_objectDataSortList);
  std::vector<Word> words;
  for (int i = 0; i < kPairs; ++i) {
    words.push_back(Alphabet::Pictured(_objectDataSortList.at(i).FirstData));
    words.push_back(Alphabet::Pictured(_objectDataSortList[i].SecondData));
  }
  return words;
}

Routine Game_MakeAWord::ShowWord() {
  const BlendingMakeAWordTD& td = _tweaker;
  co_await Seconds(td.SGDelayBetweenObjects);
  ScalePicture(1, td.SGLettersAnimationDuraion);
  ScaleSlots(1, td.SGLettersAnimationDuraion);
  Sounds::Play(td.SGCardAnimationSound);
  co_await Seconds(td.SGDelayBetweenObjects);
  for (auto& card : _draggableItemBasesList) {
    co_await Seconds(td.SGCardAnimationDelay);
    Deal(card, td.SGCardAnimationDuration, td.SGCardAnimationSound);
  }
}

void Game_MakeAWord::DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase>) { Sounds::Play(Sounds::Success()); }

Routine Game_MakeAWord::EndWord(const Word& word) {
  const BlendingMakeAWordTD& td = _tweaker;
  onCorrectAction();
  Sounds::Play(td.RFSuccessSound);
  co_await Seconds(td.RFDelayAfterSuccessSound);
  Tween::Color(_board, _boardColor, td.RFFinishAnimationDelay);
  for (auto& card : _draggableItemBasesList) {
    card->_textField->color = Color::White;
    card->_textField->outlineColor = _strokeColor;
    card->_textField->outlineWidth = 0.05f;
  }
  if (!IsLastRound()) Sounds::Play(td.RFSuccessSound);
  co_await Sounds::Say(IsLastRound() ? "fx_tx_lumo_well_done" : Sounds::Praise());
  const bool endsAPair = _roundsPlayed % 2 == 1;
  _keepsakes->BounceLast(endsAPair ? 2 : 1);
  co_await Sounds::Say(word.Line());
  if (endsAPair) co_await Sounds::Say(_words[_roundsPlayed - 1].Line());  // "pen", "hen": the rhyme is heard
  ScalePicture(0, td.SGLettersAnimationDuraion);
  ScaleSlots(0, td.SGLettersAnimationDuraion);
  co_await Seconds(td.RFDelayAfterCelebrate);
  for (auto& card : _draggableItemBasesList) {
    PopOut(card, 0.35f, td.RFItemAnimationSound);
    co_await Seconds(td.RFItemAnimationDelay);
  }
  Tween::Color(_board, Color::White, td.RFFinishAnimationDelay);
  if (IsLastRound()) PopOut(_board, td.RFFinishAnimationDelay);  // the castle's face has waited behind it
  co_await Seconds(td.RFDelayBeforeCelebrate);
}

// ---- a word for each letter

std::vector<Word> Game_DragAndFillWords::ChooseWords(const StartData& startData) {
  SetDragTimes(_tweaker.DEDraggableReturningDuration, _tweaker.DEDraggableCorrectMoveDuration,
               _tweaker.DEDraggableCorrectJumpHeight);
  auto& data = StartDataAs<ABCGamesStartData>(startData);
  std::vector<Word> words;
  for (auto& letter : PickForAPlay(data.requiredLettersList, data.LettersPerPlay))
    words.push_back(std::ranges::min(Alphabet::Of(letter).words, {}, [](auto& word) { return word.text.size(); }));
  return words;
}

Routine Game_DragAndFillWords::ShowWord() {
  const DragAndFillWordsTD& td = _tweaker;
  ScalePicture(1, td.MainSpriteAnimationDuration);
  co_await Seconds(td.DelayAfterMainSpriteAnimationStart);
  if (_roundsPlayed == 0) {
    PopIn(_board, td.BoardAnimationDuration, td.BoardAnimationSound);
    co_await Seconds(td.DelayAfterBoardAnimationStart);
  }
  for (auto& slot : _dragTargetItemsBasesList) slot->_textField->SetAlpha(td.WordLetterNormalAlpha);
  ScaleSlots(1, td.WordAnimationDuration);
  Sounds::Play(td.WordAnimationSound);
  co_await Seconds(td.DelayAfterWordAnimation);
  for (auto& card : _draggableItemBasesList) {
    Deal(card, td.DraggableSpawnAnimationDuration, td.DraggableSpawnAnimationSound);
    co_await Seconds(td.DraggableSpawnDelay);
  }
}

void Game_DragAndFillWords::Light(const Ref<DragTargetItemBase>& slot, bool lit) {
  SpellingGame::Light(slot, lit);
  slot->_textField->SetAlpha(lit ? _tweaker.WordLetterHighlightedAlpha : _tweaker.WordLetterNormalAlpha);
  if (lit) Sounds::Play(_tweaker.WordLetterHighlightedSound);
}

void Game_DragAndFillWords::DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase>) {
  ManagerSounds::PlayEffect(Sounds::Sound(_tweaker.DEDraggableCorrectSound).name, 0, 0, false, {}, 0.35f);
}

void Game_DragAndFillWords::Missed(const Ref<DragTargetItemBase>& slot) {
  if (slot && !Tween::IsTweening(slot->_textField))
    Tween::Color(slot->_textField, _textWrongColor, 0.125f).SetLoops(4, LoopType::Yoyo);
  Sounds::Play(_tweaker.DEDraggableReturningSound);
}

Routine Game_DragAndFillWords::EndWord(const Word& word) {
  const DragAndFillWordsTD& td = _tweaker;
  const bool last = IsLastRound();
  co_await Seconds(td.FRStartDelay);
  co_await Sounds::Say(word.Line());
  co_await Seconds(td.FRDelayAfterWordSound);
  last ? onCelebrate() : onCorrectAction();
  if (last) {
    _winParticles->Play();
    for (auto& card : _draggableItemBasesList) card->transform->SetParent(_board->transform);
    _objectImage->transform->SetParent(_board->transform);
    PopOut(_board, td.FGBoardAnimationDuration, td.FGBoardAnimationSound);  // it makes room for the large windows
  }
  ManagerSounds::PlayEffect(Sounds::Success(), 0, 0, false, {}, 0.6f);
  co_await Sounds::Say(last ? "fx_tx_tessa_well_done" : Sounds::NarratorsPraise());
  if (last) co_return co_await Seconds(td.FGDelayAfterBoardAnimation);
  co_await Seconds(td.FRDelayAfterCorrectAction);

  ClearAwayLetters();
  Sounds::Play(td.FRDraggableAnimationSound);
  co_await Seconds(td.FRDelayAfterDraggableAnimation);
  ScalePicture(0, td.FRMainSpriteAnimationDuration);
  Sounds::Play(td.FRMainSpriteAnimationSound);
  co_await Seconds(td.FRDelayAfterMainSpriteAnimation);
}

void Game_DragAndFillWords::ClearAwayLetters() {
  for (auto& card : _draggableItemBasesList) PopOut(card, _tweaker.FRDraggableAnimationDuration);
  ScaleSlots(0, _tweaker.FRDraggableAnimationDuration);
}

// It has celebrated already, with its last word.
Routine Game_DragAndFillWords::GoOn() {
  if (!IsLastRound()) co_return co_await SpellingGame::GoOn();
  onComplete();
}

}  // namespace lumo::Educational::Letters::Blending
