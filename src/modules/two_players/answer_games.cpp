#include "modules/two_players/answer_games.h"

#include <numeric>

#include "framework/core/localization_manager.h"
#include "framework/ui/utils.h"
#include "toolkit/effects/effects.h"

namespace lumo::TwoPlayers {

REGISTER_TYPE(KW_VS_Answer)
REGISTER_TYPE(KW_VS_CountingGameQuestionContainer)
REGISTER_TYPE(KW_VS_CountingGame)
REGISTER_TYPE(KW_VS_SimilarGame)
REGISTER_TYPE(KW_VS_VoiceGame)

void AnswerGame::OnWake() {
  for (size_t slot = 0; slot < arrayP1Answers.size(); ++slot) {
    arrayP1Answers[slot]->onClick = {this, [this, slot] { _presses.push_back({true, slot, Time::Now()}); }};
    arrayP2Answers.at(slot)->onClick = {this, [this, slot] { _presses.push_back({false, slot, Time::Now()}); }};
  }
  KW_VS_GameBase::OnWake();
}

// A hand may come down on its neighbour, too: that is no mistake, whichever finger lands first.
void AnswerGame::OnUpdate() {
  if (!_canAnswer || _gamePaused) return _presses.clear();
  auto isRight = [this](auto& press) { return press.slot == _correctSlot; };
  auto isDue = [&](auto& press) { return isRight(press) || Time::Now() > press.at + Input::kLanding; };
  auto waiting = std::ranges::stable_partition(_presses, isDue).begin();
  if (std::ranges::any_of(_presses, isRight)) waiting = _presses.end();  // nobody waits longer
  const std::vector<Press> presses(_presses.begin(), waiting);
  _presses.erase(_presses.begin(), waiting);
  CheckAnswers(presses);
}

void AnswerGame::CheckAnswers(const std::vector<Press>& presses) {
  constexpr double doubleTap = 0.7;  // its second isn't an answer to the next question
  std::set<size_t> byOne, byTwo;     // two fingers on one card are one answer
  for (auto [isPlayerOne, slot, at] : presses)
    if (slot != _lastSlot || at >= _lastAnswer + doubleTap) (isPlayerOne ? byOne : byTwo).insert(slot);
  const bool oneIsRight = IsRight(true, byOne), twoIsRight = IsRight(false, byTwo);
  if (!oneIsRight && !twoIsRight) return;
  _lastSlot = _correctSlot;
  _lastAnswer = Time::Now();
  _canAnswer = false;
  if (!AwardPoints(oneIsRight, twoIsRight)) GenerateQuestion();
}

bool AnswerGame::IsRight(bool isPlayerOne, const std::set<size_t>& slots) {
  constexpr int lastCalmScore = 5;
  auto& answers = isPlayerOne ? arrayP1Answers : arrayP2Answers;
  const bool isRight = slots.contains(_correctSlot), slaps = slots.size() == answers.size();  // and doesn't know it
  if (isRight) {
    ManagerSounds::PlayEffect(Score(isPlayerOne) <= lastCalmScore ? "fx_correct9" : "fx_correct8");
    answers[_correctSlot]->DoRightAnimation();
  }
  for (size_t slot : slots) {
    if (slot == _correctSlot || (isRight && !slaps)) continue;
    TakePoint(isPlayerOne);
    answers[slot]->DoWrongAnimation();
  }
  return isRight;
}

void AnswerGame::GenerateQuestion() {
  _correctSlot = static_cast<size_t>(Random::Range(0, static_cast<int>(arrayP1Answers.size())));
  FillAnswers();
  StartRoutine(EnableAnswers());
}

Routine AnswerGame::EnableAnswers() {
  co_await Seconds(0.5f);
  _canAnswer = true;
}

void AnswerGame::ClearScene() {
  _presses.clear();
  for (auto& answer : Utils::GetMergedArray(arrayP1Answers, arrayP2Answers)) answer->Clear();
}

template <class T>
std::vector<T> AnswerGame::Deal(const T& right, std::vector<T>& others) const {
  std::erase(others, right);
  std::vector<T> dealt;
  for (size_t slot = 0; slot < arrayP1Answers.size(); ++slot)
    dealt.push_back(slot == _correctSlot ? right : Utils::GetRandomElementAndRemove(others));
  return dealt;
}

void KW_VS_CountingGame::FillAnswers() {
  std::vector numbers{1, 2, 3, 4, 5, 6, 7, 8, 9};
  const int number = _previousNumber = Utils::GetRandomUniqueFromLists(numbers, {_previousNumber});
  const std::vector<int> dealt = Deal(number, numbers);
  for (size_t slot = 0; slot < dealt.size(); ++slot) {
    arrayP1Answers[slot]->SetData(dealt[slot]);
    arrayP2Answers[slot]->SetData(dealt[slot]);
  }
  const Ref<Sprite> picture = Random::Element(arraySprites);
  SC_P1QuestionContainer->SetQuestionObjCount(number, picture);
  SC_P2QuestionContainer->SetQuestionObjCount(number, picture);
}

void KW_VS_CountingGame::ClearScene() {
  AnswerGame::ClearScene();
  SC_P1QuestionContainer->Clear();
  SC_P2QuestionContainer->Clear();
}

// In rows of five, like fingers.
void KW_VS_CountingGameQuestionContainer::SetQuestionObjCount(int count, const Ref<Sprite>& picture) {
  constexpr int perRow = 5;
  constexpr float step = 1.16f;
  Clear();
  for (int i = 0; i < count; ++i) {
    const float left = static_cast<float>(std::min(count, perRow) - 1) / 2, top = count > perRow ? 0.5f : 0;
    Ref<SpriteRenderer> thing = Copy(Item_QuestionObj, transform);
    thing->sprite = picture;
    thing->transform->SetLocalPosition(
        Vec2{static_cast<float>(i % perRow) - left, top - static_cast<float>(i / perRow)} * step);
    PopUp(thing, 0.2f);
  }
}

void KW_VS_CountingGameQuestionContainer::Clear() { Utils::DestroyChildren(transform); }

void KW_VS_SimilarGame::FillAnswers() {
  constexpr float scatter = 0.35f;
  std::vector<Ref<Sprite>> unused = arraySprites;
  const Ref<Sprite> shared = _previousAnswer = Utils::GetRandomUniqueFromLists(unused, {_previousAnswer});
  for (auto& answers : {arrayP1Answers, arrayP2Answers}) {
    const std::vector<Ref<Sprite>> dealt = Deal(shared, unused);
    for (size_t slot = 0; slot < dealt.size(); ++slot)
      answers[slot]->SetData(dealt[slot], {Random::Range(-scatter, scatter), Random::Range(-scatter, scatter)});
  }
}

void KW_VS_VoiceGame::UpdateSoundList() {
  if (std::exchange(_isSorted, true) || LocalizationManager::IsEnglish()) return;
  std::erase_if(arraySpriteToVoiceMaps, [](auto& map) { return !ManagerSounds::HasLocalizedSound(map.voice->name); });
}

void KW_VS_VoiceGame::FillAnswers() {
  UpdateSoundList();
  std::vector<size_t> entries(arraySpriteToVoiceMaps.size());
  std::iota(entries.begin(), entries.end(), 0);
  if (_arrayPlayedQuestionsIDs.size() == entries.size()) _arrayPlayedQuestionsIDs.clear();
  const size_t asked = Utils::GetRandomUniqueFromLists(entries, _arrayPlayedQuestionsIDs);
  _arrayPlayedQuestionsIDs.push_back(asked);
  const std::vector<size_t> dealt = Deal(asked, entries);
  for (size_t slot = 0; slot < dealt.size(); ++slot) {
    arrayP1Answers[slot]->SetData(arraySpriteToVoiceMaps[dealt[slot]].sprite);
    arrayP2Answers[slot]->SetData(arraySpriteToVoiceMaps[dealt[slot]].sprite);
  }
  if (!_audioName.empty()) ManagerSounds::StopSound(_audioName, 0.1f);  // or it is heard over the new pictures
  _audioName = arraySpriteToVoiceMaps[asked].voice->name;
  _currentQuestionDelay = 1;
  _questionVoicePlayed = false;
}

void KW_VS_VoiceGame::ClearScene() {
  AnswerGame::ClearScene();
  _arrayPlayedQuestionsIDs.clear();
  _audioName.clear();
}

void KW_VS_VoiceGame::OnUpdate() {
  AnswerGame::OnUpdate();
  if (_audioName.empty() || _questionVoicePlayed || _gamePaused || _gameFinished) return;
  _currentQuestionDelay -= Time::Delta();
  if (_currentQuestionDelay >= 0) return;
  _questionVoicePlayed = true;
  ManagerSounds::PlayEffect(_audioName);
}

void KW_VS_VoiceGame::Trigger_ButtonClick_PlayQuestionAudio() {
  if (_audioName.empty() || !_questionVoicePlayed) return;
  ManagerSounds::PlayEffect(_audioName);
}

void KW_VS_Answer::SetData(int number) {
  Text_Number->text = std::to_string(number);
  GO_Underline->SetActive(number == 6 || number == 9);
  Appear();
}

void KW_VS_Answer::SetData(const Ref<Sprite>& picture, Vec2 offset) {
  Image_Content->sprite = picture;
  TR_Card->SetLocalPosition(offset);
  Appear();
}

void KW_VS_Answer::Appear() {
  Tween::KillTarget(TR_Card);
  Tween::Scale(TR_Card, 1, 0.2f).SetFrom(0.0f);
}

void KW_VS_Answer::Clear() {
  Tween::KillTarget(TR_Card);
  Tween::Scale(TR_Card, 0, 0.15f);
}

void KW_VS_Answer::DoRightAnimation() {
  PS_CorrectParticles->Play();
  SC_SpriteFlickerer->FlickerInGreen();
}

void KW_VS_Answer::DoWrongAnimation() {
  Tween::KillTarget(TR_Card, true);
  Tween::PunchScale(TR_Card, {0.2f, 0.2f, 0.2f}, {.duration = 0.1f});
  SC_SpriteFlickerer->FlickerInRed();
}

}  // namespace lumo::TwoPlayers
