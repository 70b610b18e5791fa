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
