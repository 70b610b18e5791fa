#include "educational/letters/abc/identify_letters.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(Game_IdentifyLetters)
REGISTER_TYPE(Game_IdentifyLettersG1)
REGISTER_TYPE(ItemDragText)

void Game_IdentifyLetters::Activate(const StartData& startData) {
  TakeLetters(startData);
  for (auto& board : _miniGamesList) {
    board->onStart.Set(this, [this] { _introducing = StartRoutine(PlayIntroductionAudio()); });
    board->onOpen.Set(this, [this] { SetRoundOpen(true); });
    board->onPlaced.Set(this, [this] {
      _introducing.Stop();  // what is placed is named at once
      ForceStopHelper();
    });
    board->onTouch.Set(this, [this] { ResetHelper(); });
    board->onWrongAction.Set(this, [this, board] {
      ++_totalMistakesCount;
      Mistake(++board->mistakes);
    });
    board->onCorrectAction.Set(this, [this] {
      SetRoundOpen(false);
      onCorrectAction();
    });
    board->onPictureLeaves.Set(this, &Game_IdentifyLetters::LetPictureOut);
    board->onComplete.Set(this, [this] { StartRoutine(LoadNextGame()); });
  }
  StartGame();
}

void Game_IdentifyLetters::StartGame() {
  onProgressUpdate(static_cast<int>(_currentNumberIndex) + 1, static_cast<int>(_arraySymbolsToPlay.size()));
  if (_currentNumberIndex == 0) PopIn(_boardObj, 0.5f, "fx_page17");
  for (size_t i = 0; i < _miniGamesList.size(); ++i) _miniGamesList[i]->SetActive(i == _currentGameIndex);
  _miniGamesList[_currentGameIndex]->Activate(Alphabet::Of(_arraySymbolsToPlay.at(_currentNumberIndex)), _tweaker);
}

Routine Game_IdentifyLetters::PlayIntroductionAudio() {
  const Letter& letter = Alphabet::Of(_arraySymbolsToPlay[_currentNumberIndex]);
  if (_currentNumberIndex == 0 && _currentGameIndex == 0) {
    co_await Sounds::Say(gameIntroductionAudio());
    co_await Seconds(0.2f);
  }
  Sounds::Play(letter.NameLine());
}

Routine Game_IdentifyLetters::LoadNextGame() {
  co_await Seconds(0.1f);
  _currentGameIndex = (_currentGameIndex + 1) % _miniGamesList.size();
  if (_currentGameIndex > 0 || ++_currentNumberIndex < _arraySymbolsToPlay.size()) {
    StartGame();
    co_return;
  }
  int letters = static_cast<int>(_arraySymbolsToPlay.size());
  onProgressUpdate(letters + 1, letters);
  co_await Seconds(0.5f);
  Sounds::Play("fx_tx_tessa_well_done");
  onCelebrate();
  co_await Seconds(1);
  onComplete();
}

// The thing hops down from the scroll, onto a block with the letter's next form.
void Game_IdentifyLetters::LetPictureOut() {
  const Ref<ItemSpriteSizer>& picture = _miniGamesList[_currentGameIndex]->NewPicture();
  const Letter& letter = Alphabet::Of(_arraySymbolsToPlay[_currentNumberIndex]);
  const Ref<Transform> block = _keepsakes->Add(picture->SR_Sprite->sprite, picture->Position());
  block->Find("Text")->Get<Label>()->text = _currentGameIndex == 0 ? letter.upper : letter.lower;
}

// ---- one board

static std::string WithLetterInRed(std::string word, const std::string& letter) {
  return word.replace(word.find(letter), 1, "<color=#FF0000>" + letter + "</color>");
}

void Game_IdentifyLettersG1::Activate(const Letter& letter, const IdentifyLettersTD& tweaker) {
  _tweaker = tweaker;
  _currentLetter = &letter;
  _filledLettersList.clear();
  _itemDragTextMain->SetLetter(_letterMainText->text = letter.upper);
  _itemDragTextSecondary->SetLetter(_letterSecondaryText->text = letter.lower);
  LightPlaces();
  _itemSpriteSizerMain->SetSprite(letter.words[0].Picture());
  if (_gameType == IdentifyLettersMiniGameType::G1) {
    _letterWordText->text = WithLetterInRed(letter.words[0].text, letter.lower);
  } else {
    _itemSpriteSizerSecondary->SetSprite(letter.words[1].Picture());
  }
  for (auto& item : Items()) {
    item->Interactable->SetStartingPosition(item->transform->LocalPosition());
    item->OnDragStartEvent.Set(this, &Game_IdentifyLettersG1::OnDragStart);
    item->OnDragEvent.Set(this, &Game_IdentifyLettersG1::OnDrag);
    item->OnDragEndEvent.Set(this, &Game_IdentifyLettersG1::OnDragEnd);
  }
  StartRoutine(StartGameSequence());
}

std::array<Game_IdentifyLettersG1::Part, 2> Game_IdentifyLettersG1::Parts() const {
  if (_gameType == IdentifyLettersMiniGameType::G1)
    return {Part{.texts = {_letterMainText, _letterSecondaryText}}, Part{{_letterWordText}, _itemSpriteSizerMain}};
  return {Part{{_letterMainText}, _itemSpriteSizerMain}, Part{{_letterSecondaryText}, _itemSpriteSizerSecondary}};
}

Routine Game_IdentifyLettersG1::StartGameSequence() {
  co_await Seconds(_tweaker.GSStartDelay);
  onStart();
  for (auto& part : Parts()) {
    for (auto& text : part.texts) PopIn(text, _tweaker.GSTextAnimationDuration);
    if (part.picture) PopIn(part.picture, _tweaker.GSTextAnimationDuration);
    Sounds::Play(_tweaker.GSTextAnimationSound);
    co_await Seconds(_tweaker.GSDelayAfterTextAnimation);
  }
  for (auto& item : Items()) {
    PopIn(item, _tweaker.GSDraggableAnimationDuration, _tweaker.GSDraggableAnimationSound);
    co_await Seconds(_tweaker.GSDelayAfterTextAnimation);
  }
  for (auto& item : Items()) item->Interactable->SetDragEnabled(true);
  _initialized = true;
  onOpen();
}

void Game_IdentifyLettersG1::OnDragStart(Ref<ItemDragText> item) {
  item->ScaleUp(PlaceOf(item)->fontSize);
  Sounds::Loop(_tweaker.DraggingSound);
  onTouch();
}

// Two hands may hold a letter over each.
void Game_IdentifyLettersG1::LightPlaces() {
  for (auto& place : {_letterMainText, _letterSecondaryText}) {
    auto isOver = [&](auto& item) { return item->Interactable->HasDragStarted() && FreePlaceBelow(item) == place; };
    const bool lit = _initialized && std::ranges::any_of(Items(), isOver);
    const float alpha = lit ? _tweaker.WordLetterHighlightedAlpha : _tweaker.WordLetterNormalAlpha;
    if (lit && place->color.a != alpha) Sounds::Play(_tweaker.WordLetterHighlightedSound);
    place->SetAlpha(alpha);
  }
}

Ref<Label> Game_IdentifyLettersG1::FreePlaceBelow(const Ref<ItemDragText>& item) const {
  if (IsAtFreePlace(item, _letterSecondaryText)) return _letterSecondaryText;
  return IsAtFreePlace(item, _letterMainText) ? _letterMainText : nullptr;
}

void Game_IdentifyLettersG1::OnDragEnd(Ref<ItemDragText> item) {
  if (std::ranges::none_of(Items(), [](auto& other) { return other->Interactable->HasDragStarted(); }))
    Sounds::Stop(_tweaker.DraggingSound);
  LightPlaces();
  if (!_initialized) return item->GoHome(_tweaker.DEDraggableReturningSound);
  onTouch();
  if (IsAtFreePlace(item, PlaceOf(item))) return Place(item);
  Color normal = _textNormalColor;
  normal.a = _tweaker.WordLetterNormalAlpha;
  if (Ref<Label> reached = FreePlaceBelow(item))
    StartRoutine(BlinkTwice([reached](Color color) { reached->color = color; }, _textWrongColor, normal));
  item->GoHome(_tweaker.DEDraggableReturningSound);
  onWrongAction();
}

void Game_IdentifyLettersG1::Place(const Ref<ItemDragText>& item) {
  onPlaced();
  Sounds::Play(_currentLetter->NameLine());
  Sounds::Play(_tweaker.DEDraggableCorrectSound);
  item->SetStrokeActive(false);
  item->PlayCorrectParticles();
  item->Interactable->SetDragEnabled(false);
  item->SortingBehaviour->SetRestingSort();
  item->Interactable->MoveToLocationWithJump(PlaceOf(item)->Position(), _tweaker.DEDraggableCorrectJumpHeight,
                                             _tweaker.DEDraggableCorrectMoveDuration, false);
  _filledLettersList.push_back(PlaceOf(item));
  if (_filledLettersList.size() == Items().size()) StartRoutine(FinishGameSequence());
}

Routine Game_IdentifyLettersG1::FinishGameSequence() {
  _initialized = false;
  co_await Seconds(_tweaker.FGStartDelay);
  onCorrectAction();
  _winParticles->Play();
  Sounds::Play(_tweaker.FGWinParticlesSound);
  Sounds::Play(Sounds::NarratorsPraise());
  const RoutineHandle words = StartRoutine(SayWords());
  co_await Seconds(_tweaker.FGDelayAfterWinParticles);
  co_await words;
  float delay = _tweaker.FGDelayAfterDraggableAnimation;
  for (auto& part : Parts()) {
    for (auto& text : part.texts) PopOut(text, _tweaker.FGTextAnimationDuration);
    for (auto& item : Items())  // together with its place, which would be seen again
      if (Utils::Contains(part.texts, PlaceOf(item))) PopOut(item, _tweaker.FGDraggableAnimationDuration);
    if (part.picture == NewPicture()) onPictureLeaves();
    if (part.picture) PopOut(part.picture, _tweaker.FGSpriteAnimationDuration);
    Sounds::Play(_tweaker.FGTextAnimationSound);
    co_await Seconds(std::exchange(delay, _tweaker.FGDelayAfterAnimationsFinish));
  }
  for (auto& item : Items()) item->transform->SetLocalPosition(item->Interactable->GetStartingPosition());
  co_await Seconds(0.2f);
  onComplete();
}

Routine Game_IdentifyLettersG1::SayWords() {
  co_await SayWord(_itemSpriteSizerMain, _currentLetter->words[0]);
  if (_itemSpriteSizerSecondary) co_await SayWord(_itemSpriteSizerSecondary, _currentLetter->words[1]);
}

// From its home, also while it is still on its way there.
std::optional<Move> Game_IdentifyLettersG1::NextMove() const {
  for (auto& item : Items()) {
    if (!item->Interactable->IsDragEnabled()) continue;
    const Vec3 home = item->transform->Parent()->ToWorld(item->Interactable->GetStartingPosition());
    return Move{.from = home, .to = PlaceOf(item)->Position(), .glow = item->_helperGlow};
  }
  return {};
}

const Ref<ItemSpriteSizer>& Game_IdentifyLettersG1::NewPicture() const {
  return _gameType == IdentifyLettersMiniGameType::G1 ? _itemSpriteSizerMain : _itemSpriteSizerSecondary;
}

bool Game_IdentifyLettersG1::IsAtFreePlace(const Ref<ItemDragText>& item, const Ref<Label>& place) const {
  return (item->Position() - place->Position()).Length() < _tweaker.DragCollisionDistance &&
         !Utils::Contains(_filledLettersList, place);
}

Ref<Label> Game_IdentifyLettersG1::PlaceOf(const Ref<ItemDragText>& item) const {
  return item == _itemDragTextMain ? _letterMainText : _letterSecondaryText;
}

// ---- a letter

void ItemDragText::OnWake() {
  Interactable->SetDragEnabled(false);
  Interactable->onDragStart.Add(this, [this](Ref<ItemInteractable>) { OnDragStartEvent(this); });
  Interactable->onDrag.Add(this, [this](Ref<ItemInteractable>) { OnDragEvent(this); });
  Interactable->onDragEnd.Add(this, [this](Ref<ItemInteractable>) { OnDragEndEvent(this); });
}

void ItemDragText::SetLetter(const std::string& letter) {
  _letterText->text = TextID = letter;
  _letterText->transform->SetLocalScale(1);
  SortingBehaviour->SetDefaultSort();
  SetStrokeActive(true);
}

void ItemDragText::GoHome(const Ref<AudioClip>& sound) {
  Sounds::Play(sound);
  ScaleDown();
  SortingBehaviour->SetReturningSort();
  Interactable->ResetPosition(0.35f, true, {this, [this] { SortingBehaviour->SetDefaultSort(); }});
}

}  // namespace lumo::Educational::Letters
