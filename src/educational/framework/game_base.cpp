#include "educational/framework/game_base.h"

#include "framework/core/json_handler.h"

namespace lumo::Educational {

LumoQuestion LumoQuestion::OfWord(const std::string& textKey) {
  LumoQuestion question = OfText(Texts::Get(textKey));
  question.spriteValue = Assets::Find<Sprite>(StringUtils::InLowerCase(textKey.substr(textKey.find('_') + 1)));
  return question;
}

void EducationalGames_GameBase::SetHelper(const Ref<EducationalGamesHelper>& helper) {
  _helper = helper;
  if (_helper) _helper->onHelpRequested.Clear();  // it may still be the last game's
}

void EducationalGames_GameBase::ArmHelper() {
  if (!_helper) return;
  _helper->onHelpRequested.Set(this, &EducationalGames_GameBase::ShowHelper);
  _helper->ActivateHelper();
}

void EducationalGames_GameBase::ResetHelper() {
  if (_helper) _helper->ResetHelper();
}

void EducationalGames_GameBase::ForceStopHelper() {
  if (_helper) _helper->DisableHelper();
}

void EducationalGames_GameBase::PlayQuestionAudio() {
  if (_initialized) Sounds::Play(gameIntroductionAudio());
}

void EducationalGames_GameBase::ListenToTheGuide() {
  PlayerTapEvent.Set(this, &EducationalGames_GameBase::PlayQuestionAudio);
}

void EducationalGames_GameBase::AnswerMistakeWith(const std::string& tryAgainLine) {
  Sounds::Play("fx_wrong7");
  if (!CountMistake()) return;
  Sounds::Play(tryAgainLine);
  onWrongAction();
  ForceHelper();
}

bool EducationalGames_GameBase::CountMistake() {
  StopHelp();
  if (++_totalMistakesCount % 2 != 0) return false;
  _watching = StartRoutine(HelpUntilTouched(ExplainMistake(_helper ? _helper->HintsShown() : 0)));
  return true;
}

// Who goes on by itself isn't talked over.
Routine EducationalGames_GameBase::HelpUntilTouched(Routine help) {
  co_await Until([] { return Input::Touches().empty(); });
  _helping = StartRoutine(std::move(help));
  co_await Until([this] { return !_helping.IsRunning() || !Input::Touches().empty(); });
  _helping.Stop();
}

void EducationalGames_GameBase::StopHelp() {
  _watching.Stop();
  _helping.Stop();
}

Routine EducationalGames_GameBase::ExplainMistake(int hintsShown) {
  constexpr float kKindWord = 0.7f;  // it may come a moment later
  co_await Seconds(kKindWord);
  co_await CountWhatIsAsked();
  RepeatQuestion();
  ShowTheWay(hintsShown);
}

// Some games have done so at once, and some have no use for a hand.
void EducationalGames_GameBase::ShowTheWay(int hintsShown) {
  if (!_initialized || !_helper || _helper->HintsShown() != hintsShown) return;
  if (!_helper->Rehearse({this, &EducationalGames_GameBase::ForceHelper})) return;
  _helper->ActivateHelper();
  ForceHelper();
}

void EducationalGames_GameBase::CountForTheChild() {
  StopHelp();
  if (_initialized) _watching = StartRoutine(HelpUntilTouched(CountWhatIsAsked()));
}

void EducationalGames_GameBase::BeginParty() {
  if (!_partyBegan) onParty();
  NotePartyBegins();
}

Routine EducationalGames_GameBase::Party(float lastSeconds) {
  constexpr float kTime = 4;
  BeginParty();
  const double end = *_partyBegan + kTime - lastSeconds;
  co_await Until([end] { return Time::Now() >= end; });
}

Ref<AudioClip> EducationalGames_GameBase::gameIntroductionAudio() const {
  if (!_gameIntroductionAudio) Log::Info("gameIntroductionAudio is null in " + ClassName());
  return _gameIntroductionAudio;
}

void EducationalGames_GameBase::SetGameIntroductionAudio(const Ref<AudioClip>& clip) {
  if (!clip) Log::Info("gameIntroductionAudio set to null in " + ClassName());
  Log::Info("gameIntroductionAudio set " + (clip ? clip->name : ""));
  _gameIntroductionAudio = clip;
}

std::string EducationalGames_GameBase::ClassName() const {
  const TypeInfo* type = TypeInfo::Of(*this);
  return type ? type->name : Name();
}

}  // namespace lumo::Educational
