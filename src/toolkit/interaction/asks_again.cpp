#include "toolkit/interaction/asks_again.h"

#include "framework/ui/audio/speech.h"

namespace lumo {

REGISTER_TYPE(AsksAgain)

void AsksAgain::Of(const Ref<SceneObject>& choice, std::vector<std::string> questions) {
  choice->Add<AsksAgain>()->_questions = std::move(questions);
}

void AsksAgain::OnUpdate() {
  constexpr float patience = 12;
  _untouched = Input::Touches().empty() ? _untouched + Time::Delta() : 0;
  if (_untouched >= patience && Speech::AskAgain(_questions.at(_next))) _next = (_next + 1) % _questions.size();
}

}  // namespace lumo
