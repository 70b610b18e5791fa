#include "educational/counting/growing_pattern.h"

#include "educational/framework/items/motions.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(PatternGamesInsectStarterData)
REGISTER_TYPE(Game_GrowingPattern)
REGISTER_TYPE(ItemInsectPattern)
REGISTER_TYPE(ItemInsectAnswer)

// ---- the rules

void Game_GrowingPattern::Activate(const StartData& startData) {
  auto& data = StartDataAs<PatternGamesInsectStarterData>(startData);
  _insectPatternDataList = data.InsectPatternDataList;
  _patternList = data.PatternList;
  _insectNamesList = data.InsectList;
  SetGameIntroductionAudio(data.GameIntroAudio);
  ListenToTheGuide();
  Init();
  PrepareRound();
}

void Game_GrowingPattern::Init() {
  for (auto& answer : _insectAnswerList) AddAnswer(answer);
  FillPatternHelper();
}

void Game_GrowingPattern::FillPatternHelper() {
  _insectPatternHelper.FillColorList(_answerUniqueColorsList);
  _patternList = SeparateEqualKeys(_patternList);
}

void Game_GrowingPattern::PrepareRound() {
  CountingGamesBase::PrepareRound();
  SetPattern();
  StartRoutine(RoundStartSequence());
}

void Game_GrowingPattern::SetPattern() {
  _row = _insectPatternList;
  if (!_placesInRound.empty()) _row.resize(static_cast<size_t>(_placesInRound.at(_roundsPlayed)));
  auto row = _insectPatternHelper.GetPattern(_patternList.at(_roundsPlayed), _insectPatternDataList,
                                             static_cast<int>(_row.size()), _insectNamesList);
  for (size_t i = 0; i < _row.size(); ++i) _row[i]->SetData(row.at(i));
  _isFirstKind.clear();
  for (auto& insect : row) _isFirstKind.push_back(insect.InsectName == row[0].InsectName);
  _row.back()->SetQuestionMark();
  _answer = row.back();
  _correctAnswer = _answer.InsectName;
  const Ref<ItemInsectAnswer> right = _rightAnswer.Of(_insectAnswerList);
  const InsectPatternData& wrong =
      *std::ranges::find_if(row, [this](auto& insect) { return insect.InsectName != _correctAnswer; });
  for (auto& answer : _insectAnswerList) answer->SetData(answer == right ? _answer : wrong);
}

// By what tells it from the others of its row.
std::string Game_GrowingPattern::NameOf(const InsectPatternData& insect) const {
  const std::string& pattern = _patternList.at(_roundsPlayed);
  if (pattern == "color_pattern") return NameOfColor(insect.InsectColor);
  if (pattern == "size_pattern") return NameOfSize(insect.InsectName.ends_with('2'));
  return "fx_tx_" + insect.InsectName;
}

Routine Game_GrowingPattern::RoundStartSequence() {
  const GrowingPatternTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeGameStart);
  for (auto& place : _row) {
    Sounds::Play(td.PatternSpawnSound);
    place->Spawn(td.PatternSpawnTime, 1, td.PatternSpawnEase);
    co_await Seconds(td.DelayAfterPatternSpawn);
  }
  co_await Seconds(td.DelayAfterAllPatternSpawn);
  co_await SpawnOneByOne(_insectAnswerList, td);
  SetRoundOpen(true);
  PlayQuestionAudio();
}

Routine Game_GrowingPattern::RoundEndSequence() {
  const GrowingPatternTD& td = _tweaker;
  Sounds::Stop(gameIntroductionAudio());
  size_t rightOne = _insectAnswerList[0]->GetID() == _correctAnswer ? 0 : 1;
  co_await Seconds(0.3f);

  Sounds::Play(AnyOf("fx_balloons", 3));
  Sounds::Play(td.CorrectAnswerMoveSound);
  _insectAnswerList[rightOne]->MoveCorrectAnswer(*_row.back(), td.CorrectAnswerMoveTime, td.CorrectAnswerMoveEase);
  _insectAnswerList[1 - rightOne]->Hide(td.AnswerHideTime, 0, td.AnswerHideEase);
  co_await Seconds(td.DelayAfterAllAnswerHide);
  Sounds::Play(AnyOf("fx_balloons", 3));
  _row.back()->PopBubble();
  Sounds::Play(NameOf(_answer));
  std::vector<Ref<Transform>> insects;
  for (auto& place : _row) insects.push_back(place->transform);
  SingInTurn(insects, _isFirstKind);
  co_await Seconds(td.DelayBeforePatternHide);

  if (IsLastRound() && !_hotel)  // whose guests come out to the flowers
    co_await Seconds(td.DelayAfterPatternHide * static_cast<float>(_row.size()));
  else
    co_await ClearRow(_insectAnswerList[rightOne]);
  CheckForGameCompletion();
}

Routine Game_GrowingPattern::ClearRow(Ref<ItemInsectAnswer> placed) {
  const GrowingPatternTD& td = _tweaker;
  Sounds::Play(td.PatternHideSound);
  MoveIn(*_row.back());
  for (auto& place : _row) {
    place->Hide(td.PatternHideTime, 0, td.PatternHideEase);
    co_await Seconds(td.DelayAfterPatternHide);
  }
  Sounds::Stop(td.PatternHideSound);
  placed->ResetAnswer();
}

// ---- insects

static void SetBodyPartData(const Ref<SpriteRenderer>& renderer, const InsectPatternBodyPartData& part, float scale) {
  if (!renderer) return;
  renderer->sprite = part.InsectBodyPartSprite;
  renderer->transform->SetLocalScale(Vec3(part.InsectBodyPartSize * scale, 1));
  renderer->transform->SetLocalPosition(part.InsectBodyPartOffset);
}

static void ShowInsect(const Ref<SpriteRenderer>& body, const Ref<SpriteRenderer>& head,
                       const InsectPatternData& insect, float scale) {
  SetBodyPartData(body, insect.BodyData, 1);
  SetBodyPartData(head, insect.HeadData, scale);
  if (body) Color::TryParse(insect.InsectColor, body->color);
}

// The head carries the body.
static Ref<Transform> InsectOf(const auto& item) {
  return (item._insectHeadRenderer ? item._insectHeadRenderer : item._insectBodyRenderer)->transform;
}

// The one that the child has placed flies from its daisy into the hotel.
void Game_GrowingPattern::MoveIn(ItemInsectPattern& asked) {
  const Ref<Transform> guest = _hotel ? _hotel->Add(nullptr, asked.Position()) : nullptr;
  if (!guest) return;
  const auto parts = guest->GetAllInChildren<SpriteRenderer>();  // the head, and the body on it
  ShowInsect(parts.at(1), parts.at(0), _answer, 1);
  asked.Hide(_tweaker.PatternHideTime, 0, _tweaker.PatternHideEase);
}

void ItemInsectPattern::SetData(const InsectPatternData& insectData) {
  ShowInsect(_insectBodyRenderer, _insectHeadRenderer, insectData, 1);
  _insectGO->SetActive(true);  // it may have been the hidden one
  _BubbleGO->SetActive(false);
}

void ItemInsectPattern::SetQuestionMark() {
  _insectGO->SetActive(false);
  _BubbleGO->SetActive(true);
}

void ItemInsectPattern::PopBubble() {
  _bubbleParticle->Play();
  _BubbleGO->SetActive(false);
}

void ItemInsectPattern::Hide(float time, float scale, Ease ease, Callback<> AfterHideAction) {
  _bubbleParticle->Hide();  // or it would burst again with the next row
  ShrinkAway(transform, scale, time, ease, std::move(AfterHideAction));
}

void ItemInsectAnswer::SetData(const InsectPatternData& insectData) {
  ShowInsect(_insectBodyRenderer, _insectHeadRenderer, insectData, 1.5f);
  SetID(insectData.InsectName);
}

void ItemInsectAnswer::ShakeObject(Callback<> afterRotatingAction) {
  _bubbleWrongGO->SetActive(true);
  Refuse(this).OnComplete(this, [this, afterRotatingAction] {
    afterRotatingAction();
    _bubbleWrongGO->SetActive(false);
  });
}

void ItemInsectAnswer::MoveCorrectAnswer(const ItemInsectPattern& place, float time, Ease ease) {
  _bubblePopParticle->Play();
  _bubbleRendererGO->SetActive(false);
  Ref<Transform> insect = InsectOf(*this), model = InsectOf(place);
  insect->SetParent(place._contentGO->transform);
  Tween::Scale(insect, model->LocalScale(), time).SetEase(ease);
  Tween::MoveLocal(insect, model->LocalPosition(), time).SetEase(ease);
}

void ItemInsectAnswer::ResetAnswer() {
  _bubblePopParticle->Hide();
  transform->SetLocalScale(0);
  InsectOf(*this)->SetParent(transform, false);
  _bubbleRendererGO->SetActive(true);
}

}  // namespace lumo::Educational::Counting
