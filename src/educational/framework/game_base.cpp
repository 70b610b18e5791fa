#include "educational/framework/game_base.h"

#include "framework/core/json_handler.h"
#include "framework/ui/audio/speech.h"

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

// ---- help

void EducationalGames_GameBase::SetRoundOpen(bool open) {
  if (std::exchange(_initialized, open) == open) return;
  if (!open) {
    Speech::CutQuestion();
    return ForceStopHelper();
  }
  ++_roundsOpened;
  if (_help.until != Help::Until::Game) _isHandOver = false;
  StartHelper();
}

bool EducationalGames_GameBase::HelpsIdleChild() const {
  return _help.idle == Help::Idle::Each || (_help.idle == Help::Idle::First && _roundsOpened <= 1);
}

void EducationalGames_GameBase::StartHelper() {
  if (!_helper || _isHandOver || !HelpsIdleChild()) return;
  _helper->onHelpRequested.Set(this, &EducationalGames_GameBase::ShowHelper);
  _helper->ActivateHelper();
}

// A hand that came after mistakes alone doesn't come back by itself.
void EducationalGames_GameBase::ResetHelper() {
  if (_helper) HelpsIdleChild() ? _helper->ResetHelper() : _helper->DisableHelper();
}

void EducationalGames_GameBase::ForgetMistakes() {
  _kindWord.Stop();
  StopHelp();
  Speech::ForgetMistakes();
}

void EducationalGames_GameBase::ForceStopHelper() {
  ForgetMistakes();
  _isHandOver = _help.until != Help::Until::None;
  if (_helper) _helper->DisableHelper();
}

void EducationalGames_GameBase::ForceHelper() {
  if (!_helper || !_help.hand || _isHandOver) return;
  _helper->ActivateHelper();
  CallHelper(true);
}

void EducationalGames_GameBase::CallHelper(bool isForced) {
  std::optional<Move> move = _initialized && _helper ? NextMove() : std::nullopt;
  if (!move) return ResetHelper();  // it comes later
  if (move->glow) move->glow->Animate(2);
  const bool comesOnce = !HelpsIdleChild();
  if (!move->to) return _helper->ShowTapHelper(move->from, isForced, comesOnce);
  auto afterwards = [this, comesOnce] {
    if (comesOnce) _helper->DisableHelper();
  };
  _helper->ShowDragHelper(move->from, *move->to, isForced, move->ease, {this, afterwards}, move->seconds);
}

void EducationalGames_GameBase::Mistake(int count) {
  StopHelp();
  _isCutShort = _lastCut == Time::Now();  // by the name of what is wrong
  Speech::NoteMistake();
  Sounds::Play(_help.sound);
  auto isDue = [count](int every) { return every && count % every == 0; };
  if (isDue(_help.words)) _kindWord = StartRoutine(SayKindWord());
  if (isDue(_help.hand)) StartRoutine(ShowTheWay());
  const bool isAtALoss = count % 2 == 0;
  if (isAtALoss && _help.guideIsSad) onWrongAction();
  _watching = StartRoutine(HelpUntilTouched(ExplainMistake(isAtALoss)));
}

// Not into the praise, if the right answer comes meanwhile.
Routine EducationalGames_GameBase::SayKindWord() {
  if (_help.wordAfter) co_await Seconds(_help.wordAfter);
  if (!_initialized) co_return;
  _isCutShort |= _speech.IsRunning();
  StopSpeaking();
  Sounds::Play(_help.word);
}

// What is to be shown may still be on its way home.
Routine EducationalGames_GameBase::ShowTheWay() {
  while (_initialized && !NextMove()) co_await NextFrame();
  if (_initialized) ForceHelper();
}

// Who goes on by itself isn't talked over.
Routine EducationalGames_GameBase::HelpUntilTouched(Routine help) {
  co_await Until([] { return !Input::IsChildBusy(); });
  _helping = StartRoutine(std::move(help));
  co_await Until([this] { return !_helping.IsRunning() || Input::IsChildBusy(); });
  _helping.Stop();
}

void EducationalGames_GameBase::StopHelp() {
  _watching.Stop();
  _helping.Stop();
}

// What is counted out is as good as shown: that ends with the hand.
Routine EducationalGames_GameBase::ExplainMistake(bool isAtALoss) {
  constexpr float kKindWord = 0.7f;  // it may come a moment later
  co_await Seconds(kKindWord);
  // What was said about the mistake may have cut it short. Of several clips the first may have been heard out.
  const bool isStillAsked = Speech::IsAsking() && !_isCutShort;
  const bool isCutShort = (_isCutShort || Speech::IsQuestionCut()) && AsksAgainAtOnce();
  if (isAtALoss && _help.hand && !_isHandOver) co_await CountWhatIsAsked();
  if (!isStillAsked && (isAtALoss || isCutShort)) RepeatQuestion();
}

void EducationalGames_GameBase::CountForTheChild() {
  StopHelp();
  if (_initialized && !_isHandOver) _watching = StartRoutine(HelpUntilTouched(CountOnceAsked()));
}

Routine EducationalGames_GameBase::CountOnceAsked() {
  co_await _speech;
  co_await CountWhatIsAsked();
}

// ---- speech

void EducationalGames_GameBase::PlayQuestionAudio() {
  if (_initialized) Sounds::Play(gameIntroductionAudio());
}

void EducationalGames_GameBase::ListenToTheGuide() {
  PlayerTapEvent.Set(this, &EducationalGames_GameBase::PlayQuestionAudio);
}

void EducationalGames_GameBase::Speak(Lines lines) {
  StopSpeaking();
  SpeakNext(std::move(lines));
}

void EducationalGames_GameBase::SpeakNext(Lines lines) {
  _linesToSay.insert(_linesToSay.end(), lines.begin(), lines.end());
  if (!_speech.IsRunning()) _speech = StartRoutine(SayLines());
}

void EducationalGames_GameBase::StopSpeaking() {
  if (_speech.IsRunning()) {
    Sounds::Stop(_spokenLine);
    _lastCut = Time::Now();
  }
  _speech.Stop();
  _linesToSay.clear();
}

Routine EducationalGames_GameBase::SayLines() {
  while (!_linesToSay.empty()) {
    _spokenLine = _linesToSay.front();
    _linesToSay.erase(_linesToSay.begin());
    co_await Sounds::Say(_spokenLine);
  }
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
