#include "toolkit/interaction/asks_again.h"

#include "framework/ui/audio/speech.h"

namespace lumo {

REGISTER_TYPE(AsksAgain)

void AsksAgain::Of(const Ref<SceneObject>& choice, const std::string& question) {
  choice->Add<AsksAgain>()->_question = question;
}

void AsksAgain::OnEnable() {
  constexpr float first = 12;
  _patience = first;
  _untouched = 0;
}

void AsksAgain::OnUpdate() {
  constexpr float longest = 48;  // then nobody is there
  if (!Input::Touches().empty()) return OnEnable();
  if (_patience > longest || (_untouched += Time::Delta()) < _patience) return;
  Speech::AskAgain(_question);
  _untouched = 0;
  _patience *= 2;
}

}  // namespace lumo
