/*
 * Plays rounds in which a row of ducks is shown and the child picks the panel with one more or one
 * less. ChooseNumber settles the row, the question and both panels; SetColors then needs those
 * lists, and RoundStartSequence reveals them before it opens the round. At the end the row itself
 * is changed to match the right answer, counted aloud and cleared away, and CheckForGameCompletion
 * takes over. The panels fit their width to their ducks from sizes that Init has stored.
 */
#include "educational/counting/one_more_one_less.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(Game_OneMoreOneLess)
REGISTER_TYPE(ItemAnswerContainer)

// ---- the rules

void Game_OneMoreOneLess::Activate(const StartData& startData) {
  ReadStartData(startData);
  Init();
  PrepareRound();
}

void Game_OneMoreOneLess::Init() {
  // The places are noted before any duck has moved, since ShowOneMoreOrLess shifts ducks and
  // ChooseNumber puts them back from here.
  for (auto& duck : _duckCountableList) _duckPlaces.push_back(duck->Position());
  for (auto& panel : Panels()) {
    panel->Init();
    AddAnswer(panel);
  }
}

void Game_OneMoreOneLess::PrepareRound() {
  CountingGamesBase::PrepareRound();
  ChooseNumber();
  SetColors();
  StartRoutine(RoundStartSequence());
}

void Game_OneMoreOneLess::ChooseNumber() {
  // The lowest number must be at least 1, because a question for one less takes the last duck out
  // of the row. The highest must leave one duck spare in _duckCountableList, and each panel needs
  // that many ducks too.
  int number = Random::Range(_minimumAnswerValue, _maximumAnswerValue + 1);
  for (size_t i = 0; i < _duckPlaces.size(); ++i) _duckCountableList[i]->SetPosition(_duckPlaces[i]);
  _duckCountableActiveList.clear();
  for (int i = 0; i < number; ++i) _duckCountableActiveList.push_back(_duckCountableList.at(i));
  AssignCorrectAnswer(DrawWhetherMore(), number);
  const Ref<ItemAnswerContainer> right = _rightPanel.Of(Panels());
  // The right panel gets the number that is asked for and the other its opposite. With 3 ducks and
  // a question for less, the right panel compares true with false and gets 2, while the other
  // compares false with false and gets 4.
  for (auto& panel : Panels()) panel->SetCountable(number + ((panel == right) == _asksForMore ? 1 : -1));
}

void Game_OneMoreOneLess::AssignCorrectAnswer(bool isMore, int number) {
  _asksForMore = isMore;
  _correctAnswer = std::to_string(isMore ? number + 1 : number - 1);
}

// From the fifth round on, the question that chance has neglected comes first.
bool Game_OneMoreOneLess::DrawWhetherMore() {
  bool more = Utils::GetRandomBoolean();
  // The tallies include this round's coin before they are checked below.
  ++(more ? _moreDrawn : _lessDrawn);
  if (_roundsPlayed < 4) return more;
  // After four coins for more, a fifth one for more still gives a question for less, as _lessDrawn
  // is 0. With one for more and three for less, a fourth for less gives a question for more, as
  // _moreDrawn is 1.
  return _moreDrawn < 2 || (more && _lessDrawn >= 2);
}

// Ducks above each other look alike, so that the odd one stands out.
void Game_OneMoreOneLess::SetColors() {
  Utils::Shuffle(_answerTextColorsList);
  // The lists are copied here, but their references lead to the same ducks. There must be a colour
  // for each place of the longest row, which is the panel with one more.
  for (auto& ducks : {_duckCountableActiveList, _answerContainerFirst->GetCountableList(),
                      _answerContainerSecond->GetCountableList()})
    for (size_t i = 0; i < ducks.size(); ++i) ducks[i]->SetColor(_answerTextColorsList.at(i));
}

Routine Game_OneMoreOneLess::RoundStartSequence() {
  const OneMoreOneLessTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  co_await ScaleOneByOne(_duckCountableActiveList, 1, td.DucksPromptSpawnTime, td.DucksPromptSpawnEase,
                         td.DelayAfterSingleDucksPromptSpawn, td.DucksPromptSpawnSound);
  co_await Seconds(td.DelayAfterAllDucksPromptSpawn);
  for (auto& panel : Panels()) {
    Sounds::Play(td.AnswerSpawnSound);
    panel->Spawn(td.AnswerSpawnTime, 1, td.AnswerSpawnEase);
    // The second panel has the shorter wait by default, so the first panel's ducks start to appear
    // while the second is still growing.
    co_await Seconds(panel == _answerContainerFirst ? td.DelayAfterAnswerSpawn : td.DelayAfterAllAnswersSpawn);
  }
  for (auto& panel : Panels())
    co_await ScaleOneByOne(panel->GetCountableList(), 1, td.DuckSpawnTime, td.DuckSpawnEase,
                           td.DelayAfterSingleDuckSpawn, td.DuckSpawnSound);
  co_await Seconds(td.DelayAfterAllDuckSpawn);
  Sounds::Play(SpokenQuestion());
  co_await Seconds(td.DelayAfterQuestionBubbleSpawn);
  // Opened last, so that no answer counts before the question has been started.
  SetRoundOpen(true);
}

void Game_OneMoreOneLess::RepeatQuestion() {
  if (_initialized) Sounds::Play(SpokenQuestion());
}

std::vector<Mover> Game_OneMoreOneLess::ThingsToCount() const {
  std::vector<Mover> ducks;
  for (auto& duck : _duckCountableActiveList) ducks.emplace_back(duck->_contentTR);
  return ducks;
}

Routine Game_OneMoreOneLess::RoundEndSequence() {
  const OneMoreOneLessTD& td = _tweaker;
  // This must come before the iterator is taken: it may append a duck, which can move the list's
  // storage, and the count below needs that duck.
  ShowOneMoreOrLess();
  co_await Seconds(td.DelayBeforeRoundEnd);
  const auto ducks = _duckCountableActiveList.begin();
  // Of 3 ducks and a question for less, only the first 2 are counted; the third has swum away but
  // is still in the list. For more, the list has grown to 4 and all are counted.
  co_await CountAloud({ducks, ducks + std::stoi(_correctAnswer)});
  co_await ScaleOneByOne(_duckCountableActiveList, 0, td.DucksPromptHideTime, td.DucksPromptHideEase,
                         td.DelayAfterSingleDucksPromptHide, td.DucksPromptHideSound);
  co_await Seconds(td.DelayAfterAllDucksPromptHide);
  for (auto& panel : Panels()) {
    panel->Hide(td.AnswerHideTime, 0, td.AnswerHideEase);
    Sounds::Play(td.AnswerHideSound);
    co_await Seconds(td.DelayAfterAnswerHide);
  }
  onQuestionHide();
  co_await Seconds(td.DelayAfterQuestionBubbleHide);
  CheckForGameCompletion();
}

// Another duck swims in, or the last one away, so that the row is as long as the right one.
void Game_OneMoreOneLess::ShowOneMoreOrLess() {
  constexpr float kWay = 4, kTime = 1;
  Ref<ItemCountable> duck = _duckCountableActiveList.back();
  if (_asksForMore) {
    // The size is read before the duck is appended, so with 3 in the row it is the index of the
    // fourth duck and of its colour, the same colour as the fourth duck in the larger panel.
    duck = _duckCountableList.at(_duckCountableActiveList.size());
    duck->SetColor(_answerTextColorsList.at(_duckCountableActiveList.size()));
    duck->SetPosition(duck->Position() + Vec3{kWay, 0});
    _duckCountableActiveList.push_back(duck);
  }
  duck->ScaleOverTime(_asksForMore ? 1 : 0, true, kTime);
  // A new duck whose place is at x = 6 was just set to 10 and swims back to 6. A leaving one goes
  // from 6 to 10 while it shrinks.
  Tween::MoveX(duck, duck->Position().x + (_asksForMore ? -kWay : kWay), kTime);
  Sounds::Play("fx_splash");
}

Routine Game_OneMoreOneLess::ScaleOneByOne(Ducks ducks, float scale, float time, Ease ease, float delay,
                                           Ref<AudioClip> sound) {
  Sounds::Play(sound);
  for (auto& duck : ducks) {
    // The scaling runs on while the loop waits, so a delay shorter than the time makes
    // neighbouring ducks overlap.
    duck->ScaleOverTime(scale, true, time, ease);
    co_await Seconds(delay);
  }
  Sounds::Stop(sound);
}

void Game_OneMoreOneLess::Cleanup() {
  StopRoutines();
  ManagerSounds::StopAllSounds();
}

// ---- a panel

void ItemAnswerContainer::Init() {
  _defSpriteSizeX = _panelRenderer->size.x;
  _defShadeSizeX = _panelShade->size.x;
}

void ItemAnswerContainer::SetCountable(int countableAmount) {
  SetNumber(countableAmount);
  // All ducks are shrunk, not just the new ones, because an earlier round may have shown more of
  // them.
  for (auto& duck : _countableList) duck->ScaleOverTime(0, false);
  _countableActiveList.clear();
  for (int i = 0; i < countableAmount; ++i) _countableActiveList.push_back(_countableList.at(i));
  ScaleSpriteBasedOnCountable();
}

void ItemAnswerContainer::ScaleSpriteBasedOnCountable() {
  // Four ducks give 2.5 * 3 = 7.5 of extra width. The size becomes a float before 1 is taken off,
  // so an empty panel yields -1, which is raised to 0, rather than a huge unsigned number.
  float gain = _spriteSizeX * std::max(0.0f, static_cast<float>(_countableActiveList.size()) - 1);
  _panelRenderer->size.x = _defSpriteSizeX + gain;
  _panelShade->size.x = _defShadeSizeX + gain;
  // The pivot moves right by half the gain and the ducks below it move back by as much, so the
  // first duck stays where it was while the panel turns and grows about its middle.
  _contentTr->SetLocalPosition(Vec2{gain / 2, 0});
  _panelContentTR->SetLocalPosition(Vec2{-gain / 2, 0});
  Ref<BoxCollider> box = _answerCollider.As<BoxCollider>();
  box->size.x = _panelRenderer->size.x;
  box->offset.x = gain / 2;
}

void ItemAnswerContainer::Spawn(float time, float scale, Ease ease) {
  SetActive(true);
  Tween::Scale(_contentTr, scale, time).SetFrom(0.0f).SetEase(ease);
}

void ItemAnswerContainer::Hide(float time, float scale, Ease ease, Callback<>) {
  // The panel stays active until it has shrunk, or the tween would not be seen.
  Tween::Scale(_contentTr, scale, time).SetEase(ease).OnComplete(this, [this] { SetActive(false); });
}

void ItemAnswerContainer::CorrectAction() {
  DoScaleObject(0.4f, Ease::InSine, Ease::OutSine, Blush({_panelRenderer}, kRightGreen));
}

void ItemAnswerContainer::ShakeObject(Callback<> afterRotatingAction) {
  RockInRed(_contentTr, {_panelRenderer}, std::move(afterRotatingAction), 5);
}

}  // namespace lumo::Educational::Counting
