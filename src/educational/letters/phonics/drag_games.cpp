#include "educational/framework/drag_game.h"
#include "educational/framework/items/keepsakes.h"
#include "educational/letters/phonics/start_data.h"
#include "framework/ui/audio/speech.h"

namespace lumo::Educational::Letters::Phonics {

struct PhonicsDragTD {
  Ref<AudioClip> SGAnimationSound, DraggingSound, DragOnCorrectPositionSound, DragOnWrongPositionSound;
  float SGAnimationDuration, SGAnimationDelay, RFDelay, DragCollisionDistance;
  Ref<ColorDataContainer> ColorsData;
  RECORD(SGAnimationSound, DraggingSound, DragOnCorrectPositionSound, DragOnWrongPositionSound, SGAnimationDuration,
         SGAnimationDelay, RFDelay, DragCollisionDistance, ColorsData)
};

// On its way home it says which one it is.
class SoundingLetter : public DraggableItemBase {
 public:
  void SetWrong() override { Sounds::Play(Alphabet::Of(_textField->text).SoundLine()); }
};
REGISTER_TYPE(SoundingLetter)

// Placed, it goes on to where it belongs.
class DraggableLetter : public SoundingLetter {
  FIELDS(SoundingLetter, _jumpHeight)
  Ref<Transform> TargetTransform;
  float _jumpHeight = 0;

  void SetCorrect() override {
    SortingBehaviour->SetRestingSort();
    Tween::Jump(this, TargetTransform->Position(), {.power = _jumpHeight, .duration = 0.5f});
  }
};
REGISTER_TYPE(DraggableLetter)

// Coloured letters wait on a tray. A game lays its round out, and clears away what is its own.
class PhonicsDragGame : public EducationalDraggingGameBase {
  FIELDS(EducationalDraggingGameBase, _tweaker, _dragItemsPanel)

  void Activate(const StartData& startData) override {
    Prepare(StartDataAs<PhonicsGameStartData>(startData));
    _phonicsGameStartData = startData.As<PhonicsGameStartData>();
    SetData(_tweaker.DragCollisionDistance, _tweaker.DraggingSound, _tweaker.DragOnCorrectPositionSound,
            _tweaker.DragOnWrongPositionSound);
    EducationalDraggingGameBase::Activate(startData);
  }

  void RepeatQuestion() override { _question.letter.empty() ? PlayQuestionAudio() : _question.Repeat(*this); }

 protected:
  virtual void Prepare(const PhonicsGameStartData& startData) = 0;
  virtual void LayOut() = 0;
  virtual void PlayQuestion() {}
  virtual Routine Rejoice() = 0;  // all is in its place
  virtual void ClearAway() = 0;   // but for the tray

  Routine RoundStartSequence() override {
    OnRoundStartSequenceStarted();
    _colorsLeft = _tweaker.ColorsData->ColorsDatasList;
    LayOut();
    co_await Seconds(_tweaker.SGAnimationDuration);
    _dragItemsPanel->SetData(_draggableItemBasesList);
    _dragItemsPanel->ReturnAllItemsToInitialLocations();
    for (auto& letter : _draggableItemBasesList) {
      letter->IsRoundClosed = true;
      PopIn(letter, _tweaker.SGAnimationDuration);
    }
    Sounds::Play(_tweaker.SGAnimationSound);
    RefreshDraggables();
    co_await Seconds(_tweaker.SGAnimationDelay);
    PlayQuestion();
    co_await EducationalDraggingGameBase::RoundStartSequence();
  }

  Routine RoundFinishSequence() override {
    OnRoundFinishedSequenceStarted();
    _question.Answer(*this);
    co_await Rejoice();
    co_await Seconds(_tweaker.RFDelay);
    co_await Speech::Silence();  // else the praise comes before the word, and that into the next round
    Sounds::Play(IsLastRound() ? "fx_tx_lumo_well_done" : Sounds::Praise());  // the next round comes meanwhile
    onQuestionHide();
    Sounds::Play(_tweaker.SGAnimationSound);
    ClearAway();
    if (IsLastRound()) PopOut(_dragItemsPanel, _tweaker.SGAnimationDuration);
    co_await Seconds(2 * _tweaker.SGAnimationDuration);
    co_await EducationalDraggingGameBase::RoundFinishSequence();
  }

  void Write(const Ref<DraggableItemBase>& item, const std::string& letter, const std::string& ID) {
    ColorsSharedData colors = Utils::GetRandomElementAndRemove(_colorsLeft);
    item->SetData(letter, ID, colors);
    item->_textField->outlineColor = colors.OutlineColor;
  }

  PhonicsDragTD _tweaker{};
  Ref<DragItemsPanel> _dragItemsPanel;
  Ref<PhonicsGameStartData> _phonicsGameStartData;
  SoundQuestion _question;

 private:
  std::vector<ColorsSharedData> _colorsLeft;
};

// ---- The letter that is heard goes into the magic box.

class BoxContainer : public SimpleDraggingContainer {
 public:
  void SetHighlighted(bool) override {}
  void AddCorrectDraggable(Ref<DraggableItemBase> item) override {
    SimpleDraggingContainer::AddCorrectDraggable(item);
    PopOut(item, 1);
  }
};
REGISTER_TYPE(BoxContainer)

class Game_MagicLetters : public PhonicsDragGame {
  FIELDS(PhonicsDragGame, _keepsakes)
  Ref<Keepsakes> _keepsakes;  // what has jumped out of the box

  static constexpr const char* kCorrectID = "correct";

  void Prepare(const PhonicsGameStartData& startData) override {
    _correctLettersList.Take(startData.CorrectLettersList);
    // No letter may wait behind the tray, as none would make room for it.
    _draggableItemBasesList.resize(
        std::min(_draggableItemBasesList.size(), _dragItemsPanel->_availableLocationsList.size()));
  }

  void LayOut() override {
    _correctLetter = _correctLettersList.OfRound(_roundsPlayed);
    const Ref<DragTargetItemBase>& box = _dragTargetItemsBasesList.at(0);
    box->SetData(kCorrectID);
    PopIn(box, _tweaker.SGAnimationDuration);
    LetterList letters =
        DealLetters(_correctLetter, _phonicsGameStartData->AllLettersList, _draggableItemBasesList.size());
    for (size_t i = 0; i < letters.size(); ++i) {
      Write(_draggableItemBasesList[i], letters[i], letters[i] == _correctLetter ? kCorrectID : "");
      _draggableItemBasesList[i]->SetPosition(box->Position());
    }
  }

  void PlayQuestion() override { _question.Ask(*this, _correctLetter); }
  Routine Rejoice() override {
    constexpr float kInTheAir = 2.2f;
    const Vec3 box = _dragTargetItemsBasesList.at(0)->Position(), above = box + Vec3(0, 3.4f);
    LetWordJumpOut(*this, _correctLetter, box, above);
    _keepsakes->Add(Alphabet::Of(_correctLetter).words[0].Picture(), above, kInTheAir);
    co_return;
  }

  void ClearAway() override {
    for (auto& letter : _draggableItemBasesList) {
      if (IsLastRound()) letter->transform->SetParent(_dragItemsPanel->transform);  // that goes, too
      PopOut(letter, _tweaker.SGAnimationDuration);
    }
  }

  AskedLetters _correctLettersList;
  std::string _correctLetter;
};
REGISTER_TYPE(Game_MagicLetters)

// ---- Every letter of a round has its place in a row.

class LetterRowGame : public PhonicsDragGame {
  FIELDS(PhonicsDragGame, _letterTemplate, _lettersSpotTR)
  Ref<DraggableLetter> _letterTemplate;
  Ref<Transform> _lettersSpotTR;

 protected:
  // In place of the last round's row and letters.
  template <class Row>
  Ref<Row> NewRow(const Ref<Row>& original) {
    for (auto& letter : std::exchange(_draggableItemBasesList, {})) Destroy(Ref<SceneObject>(letter->object));
    if (_row) Destroy(_row);
    Ref<Row> row = Copy(original, transform);
    _row = row->object;
    row->SetPosition(_lettersSpotTR->Position());
    PopIn(row, _tweaker.SGAnimationDuration, _tweaker.SGAnimationSound);
    return row;
  }

  void AddLetter(const std::string& letter, const Ref<Transform>& place) {
    Ref<DraggableLetter> item = Copy(_letterTemplate, transform);
    item->TargetTransform = place;
    item->SetPosition(_dragItemsPanel->Position());
    Write(item, letter, letter);
    _draggableItemBasesList.push_back(item);
  }

  void DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> dragItem) override {
    if (auto next = _dragItemsPanel->ReplaceObject(dragItem)) PopIn(next, _tweaker.SGAnimationDuration);
  }

  static constexpr float kLastOneLands = 0.5f;

  // From left to right. From now on they belong to the row, and leave with it.
  Routine Rejoice() override {
    constexpr float kBetween = 0.15f;
    std::ranges::sort(_draggableItemBasesList, {}, [](auto& letter) { return PlaceOf(letter).x; });
    for (float delay = kLastOneLands; auto& letter : _draggableItemBasesList) {
      letter->transform->SetParent(_row->transform);
      Tween::JumpLocal(letter, _row->transform->ToLocal(PlaceOf(letter)), {.power = 1.4f, .duration = 0.5f})
          .SetDelay(std::exchange(delay, delay + kBetween));
    }
    co_return;
  }

  void ClearAway() override { PopOut(_row, _tweaker.SGAnimationDuration); }

 private:
  static Vec3 PlaceOf(const Ref<DraggableItemBase>& letter) {
    return letter.As<DraggableLetter>()->TargetTransform->Position();
  }

  Ref<SceneObject> _row;
};

class Game_LetterPuzzle : public LetterRowGame {
  FIELDS(LetterRowGame, _alphabet, _swings)
  Ref<Keepsakes> _alphabet;             // the rows of all rounds, for the party
  std::vector<Ref<Transform>> _swings;  // below them

  void Prepare(const PhonicsGameStartData& startData) override {
    // Rows that follow each other, so that the alphabet runs on.
    const auto& rows = startData.MagicLettersGameDatas;
    const int all = static_cast<int>(rows.size());
    _roundsToPlay = startData.RoundsPerPlay > 0 ? std::min(startData.RoundsPerPlay, all) : all;
    const auto first = rows.begin() + Random::Range(0, all - _roundsToPlay + 1);
    _rounds.assign(first, first + _roundsToPlay);
  }

  void LayOut() override {
    const LettersPuzzleGameData& round = _rounds.at(static_cast<size_t>(_roundsPlayed));
    Ref<LettersPanel> board = NewRow(round.LettersPanel);
    _dragTargetItemsBasesList = board->_dragTargetItemsList;
    _things.clear();
    for (size_t i = 0; i < round.LettersList.size(); ++i) {
      _dragTargetItemsBasesList.at(i)->SetData(round.LettersList[i]);
      _things[round.LettersList[i]] = board->_things.at(i);
      AddLetter(round.LettersList[i], _dragTargetItemsBasesList[i]->transform);
    }
  }

  void DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> dragItem) override {
    LetterRowGame::DragItemPlacedOnCorrectLocation(dragItem);
    const Letter& letter = Alphabet::Of(dragItem->ItemID);
    Sounds::Play(letter.SoundLine());
    Sounds::Play(letter.words[0].Line());
    LetThingJumpOut(dragItem->ItemID);
  }

  // From behind its letter, to where it stays.
  void LetThingJumpOut(const std::string& letter) {
    const Ref<ItemSpriteSizer>& thing = _things.at(letter);
    const Vec3 place = thing->transform->LocalPosition();
    thing->SetSprite(Alphabet::Of(letter).words[0].Picture());
    thing->transform->SetLocalPosition({place.x, 0, 0});
    Tween::JumpLocal(thing, place, {.power = 1, .duration = 0.6f}).SetDelay(kLastOneLands);
    Tween::Scale(thing, 1, 0.6f).SetFrom(0.0f).SetEase(Ease::OutBack).SetDelay(kLastOneLands);
  }

  void ClearAway() override {
    LetterRowGame::ClearAway();
    if (IsLastRound()) StartRoutine(LineUp());
  }

  Routine LineUp() {
    constexpr float kBetween = 0.08f;
    for (auto& swing : _swings) PopIn(swing, _tweaker.SGAnimationDuration);
    const auto& colors = _tweaker.ColorsData->ColorsDatasList;
    size_t next = 0;
    for (const LettersPuzzleGameData& round : _rounds)
      for (const std::string& letter : round.LettersList) {
        const Ref<Transform> block = _alphabet->Add(Alphabet::Of(letter).words[0].Picture());
        block->GetInChildren<Label>()->text = letter;
        block->Find("Block")->Get<SpriteRenderer>()->color = colors.at(next++ % colors.size()).MainColor;
        co_await Seconds(kBetween);
      }
  }

  std::vector<LettersPuzzleGameData> _rounds;
  std::map<std::string, Ref<ItemSpriteSizer>> _things;  // by letter
};
REGISTER_TYPE(Game_LetterPuzzle)

class DragTargetTrampoline : public DragTargetItemBase {
  FIELDS(DragTargetItemBase, _trampolineLeftSideSR, _trampolineRightSideSR)
  Ref<SpriteRenderer> _trampolineLeftSideSR, _trampolineRightSideSR;

  void SetColor(const ColorsSharedData& colors) override {
    _trampolineLeftSideSR->color = _trampolineRightSideSR->color = colors.MainColor;
  }
  void AddCorrectDraggable(Ref<DraggableItemBase>) override {
    Sounds::Play("fx_trampoline1");
    Bounce();
  }
  void Bounce() {
    transform->SetLocalScale(Vec3(1.1f, 0.7f, 1));
    PopIn(this, 0.4f);
  }
};
REGISTER_TYPE(DragTargetTrampoline)

// The trampoline names the letter that may bounce up to the row next. Its thing bounces, too, and goes on to watch.
class Game_Trampoline : public LetterRowGame {
  FIELDS(LetterRowGame, _keepsakes)
  Ref<Keepsakes> _keepsakes;  // one for each letter

 private:
  void Prepare(const PhonicsGameStartData& startData) override {
    _rounds = PickForAPlay(startData.TrampolineGameDatasList, startData.RoundsPerPlay);
    _roundsToPlay = static_cast<int>(_rounds.size());
  }

  void LayOut() override {
    const TrampolineGameData& round = _rounds.at(static_cast<size_t>(_roundsPlayed));
    Ref<LettersContainer> row = NewRow(round.LettersContainer);
    for (size_t i = 0; i < round.LettersList.size(); ++i) {
      row->_lettersTextsList.at(i)->text = round.LettersList[i];
      AddLetter(round.LettersList[i], row->_lettersTextsList[i]->transform);
    }
    Trampoline()->SetColor(Random::Element(_tweaker.ColorsData->ColorsDatasList));
    PopIn(Trampoline(), _tweaker.SGAnimationDuration);
  }

  void PlayQuestion() override {
    auto waiting = _draggableItemBasesList;
    std::erase_if(waiting,
                  [](auto& item) { return item->IsOnCorrectLocation || !item->object->IsActiveInHierarchy(); });
    Trampoline()->SetData(waiting.empty() ? "" : Random::Element(waiting)->ItemID);
    if (!waiting.empty()) _question.Ask(*this, Trampoline()->ItemID);
  }

  // Its way to the row leads over the trampoline, which invites it.
  void OnDragStart(Ref<DraggableItemBase> dragItem) override {
    LetterRowGame::OnDragStart(dragItem);
    Trampoline().As<DragTargetTrampoline>()->Bounce();
  }

  void DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> dragItem) override {
    LetterRowGame::DragItemPlacedOnCorrectLocation(dragItem);
    _question.Answer(*this);
    LetWordBounce(*this, dragItem->ItemID, Trampoline()->Position());
    _keepsakes->Add(Alphabet::Of(dragItem->ItemID).words[0].Picture(), Trampoline()->Position() + Vec3(0, 2),
                    kBounceSeconds);
    PlayQuestion();
  }

  void ClearAway() override {
    LetterRowGame::ClearAway();
    PopOut(Trampoline(), _tweaker.SGAnimationDuration);
  }

  const Ref<DragTargetItemBase>& Trampoline() const { return _dragTargetItemsBasesList.at(0); }

  std::vector<TrampolineGameData> _rounds;
};
REGISTER_TYPE(Game_Trampoline)

}  // namespace lumo::Educational::Letters::Phonics
