#include "educational/framework/fair_draw.h"
#include "educational/framework/items/expandable_sprite_container.h"
#include "educational/framework/items/motions.h"
#include "educational/framework/items/round_story.h"
#include "educational/maths/addition/question_card.h"
#include "educational/maths/item_choice.h"

namespace lumo::Educational::Maths {

struct AdditionWhichGamesTD {
  float SGQuestionAnimationDuration = 0.35f, SGAfterQuestionSpawnDelay = 0.5f, SGAnswersAnimationDuration = 0.3f,
        SGDAnswersSpawnDelay = 0.35f;
  float RFCardFinishAnimationDelay = 0.2f, RFGameEndDelay = 0.9f, RFCardAnimationDuration = 0.35f,
        RFCorrectAnswerDelayAfterScale = 0.4f, RFScaleIncrement = 1.3f;
  Ref<AudioClip> SGSpawnAnimationSound, RFCardAnimationSound;
  RECORD(SGQuestionAnimationDuration, SGAfterQuestionSpawnDelay, SGAnswersAnimationDuration, SGDAnswersSpawnDelay,
         SGSpawnAnimationSound, RFCardFinishAnimationDelay, RFGameEndDelay, RFCardAnimationDuration,
         RFCardAnimationSound, RFCorrectAnswerDelayAfterScale, RFScaleIncrement)
};

// A sum as a row of things, from its own place to the right.
class SumPicture : public ItemChoice {
  FIELDS(ItemChoice, _row, _middle, _boxCollider, _plusSignText)

  void SetAnswerData(Sum sum, const Ref<Sprite>& firstLook, const Ref<Sprite>& secondLook) {
    ResetCard();
    _firstCount = sum.first;
    _result = sum.Result();
    if (sum.isSubtraction)
      _filling = StartRoutine(_row->SetSubtractData(firstLook, secondLook, sum.first, sum.Result()));
    else
      _row->SetData(sum.Result(), firstLook, secondLook, sum.first);
    FitToRow();
  }
  const RoutineHandle& Filling() const { return _filling; }  // what is taken away changes its look after a while
  Vec3 Middle() const { return _middle->Position(); }

  // All that was added up, or what is left.
  std::vector<Ref<SpriteRenderer>> Things() const {
    std::vector<Ref<SpriteRenderer>> things;
    for (auto& thing : _row->SpawnedSpritesList) things.push_back(thing->SR_Sprite);
    things.resize(static_cast<size_t>(_result));
    return things;
  }

  void Shake() {
    SetWrong();
    CallLater(0.5f, {this, &SumPicture::SetNormal});
    TwitchOnce(transform, _home);
  }

  // The second group steps aside for a plus sign.
  void SplitCard(float duration) {
    float gap = _row->_spriteOffset;
    auto& things = _row->SpawnedSpritesList;
    _plusSignText->transform->SetLocalPosition(things.at(_firstCount)->transform->LocalPosition());
    Tween::Scale(_plusSignText, 1, duration).SetDelay(duration);
    for (int i = _firstCount; i < std::ssize(things); ++i)
      Tween::MoveLocalX(things[i], things[i]->transform->LocalPosition().x + gap, duration);
    _row->_backgroundSizer->rectSize.x += gap;
    _row->_backgroundSizer->SetSprite(nullptr);
    FitToRow();
  }

  void MoveToMiddlePoint(Vec3 point, float scale, float duration) {
    Tween::Scale(this, scale, duration);
    Tween::Move(this, point - (Middle() - Position()) * scale, duration);
  }

  void OnWake() override { _home = transform->LocalPosition(); }

 private:
  void ResetCard() {
    SetNormal();
    transform->SetLocalPosition(_home);
    _plusSignText->transform->SetLocalScale(0);
    _row->ClearData();
  }

  void FitToRow() {
    _boxCollider->size.x = _row->_backgroundSizer->rectSize.x;
    _boxCollider->offset.x = _boxCollider->size.x / 2;
    _middle->SetLocalPosition(Vec2{_boxCollider->offset.x, 0});
  }

  Ref<ExpandableSpriteContainer> _row;
  Ref<Transform> _middle;  // carries the glow and the stars
  Ref<BoxCollider> _boxCollider;
  Ref<Label> _plusSignText;
  Vec3 _home;
  int _firstCount = 0, _result = 0;
  RoutineHandle _filling;
};
REGISTER_TYPE(SumPicture)

// A whole sum is shown and read out, and the child taps the picture of it. What it shows goes aboard, or is packed.
class Game_WhichPicture : public QuestionGame {
  FIELDS(QuestionGame, _questionCard, _answerCardsList, _shapeSprites, _colorData, _middlePoint, _goal, _gameType,
         _tweaker)
  Game_WhichPicture() { _asksEvery = 1; }

  // The first addition is only introduced.
  void RepeatQuestion() override {
    if (_roundsPlayed == 0 && !IsSubtraction()) return PlayQuestionAudio();
    Lines question = Utils::GetMergedArray(Lines{"fx_tx_which_picture_shows"}, _questionCard->Shown.AsSentence());
    question.pop_back();  // the result is for the child to see
    Ask(std::move(question));
  }

 private:
  void PlayQuestionAudio() override {
    if (!IsSubtraction() || !_speech.IsRunning()) QuestionGame::PlayQuestionAudio();
  }
  bool IsSubtraction() const { return _gameType == GameType::SUBTRACTIONS; }

  // Taking away shows each pair only once.
  std::pair<Ref<Sprite>, Ref<Sprite>> DrawLooks() {
    auto& [firsts, seconds] = _shapeSprites;
    int pair = Random::Range(0, static_cast<int>(firsts.size()));
    std::pair looks{firsts.at(pair), seconds.at(pair)};
    if (IsSubtraction()) {
      firsts.erase(firsts.begin() + pair);
      seconds.erase(seconds.begin() + pair);
    }
    return looks;
  }

  Routine StartSequence() override {
    auto looks = DrawLooks();
    std::vector<Sum> sums = DrawPictureSums(IsSubtraction(), _answerCardsList.size());
    Sum asked = sums[0];
    const int correctIndex = _rightPlace.Next([&] { return Random::Range(0, static_cast<int>(sums.size())); });
    std::swap(sums[0], sums[correctIndex]);
    _correctCard = _answerCardsList[correctIndex];
    _questionCard->SetQuestion(asked, Shuffled(_colorData), true);
    _questionCard->WriteAnswer();
    Pop(_questionCard, 1, _tweaker.SGQuestionAnimationDuration, _tweaker.SGSpawnAnimationSound);
    co_await Seconds(_tweaker.SGAfterQuestionSpawnDelay);
    for (size_t i = 0; i < sums.size(); ++i) {
      _answerCardsList[i]->SetAnswerData(sums[i], looks.first, looks.second);
      Pop(_answerCardsList[i], 1, _tweaker.SGAnswersAnimationDuration, _tweaker.SGSpawnAnimationSound);
      co_await Seconds(_tweaker.SGDAnswersSpawnDelay);
    }
    if (IsSubtraction())
      co_await _answerCardsList.back()->Filling();
    else
      onQuestionUpdated(LumoQuestion::OfText(std::to_string(asked.first) + "+" + std::to_string(asked.second) + "=?"));
    OpenRound();
  }

  void ProcessClick(Vec2 point) override {
    Ref<SumPicture> card = ItemAt<SumPicture>(point);
    if (!card) return;
    if (card == _correctCard) {
      StartRoutine(RoundFinishedSequence());
      return;
    }
    card->Shake();
    Mistake();
  }

  Routine RoundFinishedSequence() {
    const AdditionWhichGamesTD& td = _tweaker;
    const auto things = _correctCard->Things();
    RoundStory::Keep(*this, things.front()->sprite);
    if (!IsSubtraction()) RoundStory::Keep(*this, things.back()->sprite);
    CloseRoundWithStar();
    _correctCard->SetCorrect();
    Sounds::Play("fx_successhigh1");
    Speak(Utils::GetMergedArray(Lines{"fx_tx_lumo_well_done"}, _questionCard->Shown.AsSentence()));
    onQuestionHide();
    co_await Seconds(td.RFGameEndDelay);
    for (auto& card : _answerCardsList)
      if (card != _correctCard) co_await Hide(card, td.RFCardFinishAnimationDelay);
    if (!IsSubtraction()) {
      _correctCard->SplitCard(td.RFCardAnimationDuration);
      co_await Seconds(td.RFCorrectAnswerDelayAfterScale);
      Sounds::Play(td.RFCardAnimationSound);
    }
    _correctCard->MoveToMiddlePoint(_middlePoint->Position(), IsSubtraction() ? 1 : td.RFScaleIncrement,
                                    td.RFCardAnimationDuration);
    co_await Seconds(td.RFCardAnimationDuration + td.RFGameEndDelay);
    co_await _speech;
    RoundStory::GoOn(*this, _roundsPlayed);
    Send(_correctCard->Things(), _goal);
    co_await Hide(_correctCard, td.RFCardFinishAnimationDelay);
    co_await Hide(_questionCard, td.RFGameEndDelay);
    NextRoundOrComplete();
  }

  Routine Hide(Mover card, float pause) {
    Pop(card, 0, _tweaker.RFCardAnimationDuration, _tweaker.RFCardAnimationSound);
    co_await Seconds(pause);
  }

  std::optional<Move> NextMove() const override {
    return Move{.from = _correctCard->Middle(), .glow = _correctCard->_helperGlow};
  }

  Ref<QuestionCard> _questionCard;
  std::vector<Ref<SumPicture>> _answerCardsList;
  ShapeSprites _shapeSprites;
  FontPalette _colorData;
  Ref<Transform> _middlePoint, _goal;
  GameType _gameType = GameType::ADDITIONS;
  AdditionWhichGamesTD _tweaker;
  Ref<SumPicture> _correctCard;
  FairDraw<int> _rightPlace;
};
REGISTER_TYPE(Game_WhichPicture)

}  // namespace lumo::Educational::Maths
