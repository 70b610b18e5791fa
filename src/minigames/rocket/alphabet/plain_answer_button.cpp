#include "minigames/rocket/alphabet/plain_answer_button.h"

namespace lumo::AlphabetCars {

REGISTER_TYPE(ButtonAnswerLatters_AlphabetCars)

void ButtonAnswerLatters_AlphabetCars::SetData(const std::string& text) {
  Text_Value->text = answerID = text;
  SetActive(true);
  TR_Content->SetLocalScale(0);
  SR_Inner->color = colorIdle;
  Particle->Hide();
}

void ButtonAnswerLatters_AlphabetCars::Activate(float delay) {
  buttonEnabled = false;
  Tween::Scale(TR_Content, 1.0f, 0.1f).SetDelay(delay).OnComplete(this, [this] { buttonEnabled = true; });
}

void ButtonAnswerLatters_AlphabetCars::ShowPressed(bool pressed) {
  Tween::KillTarget(TR_Content);
  Tween::Scale(TR_Content, pressed ? 1.1f : 1.0f, 0.1f);
}

void ButtonAnswerLatters_AlphabetCars::PlayCorrect() {
  Particle->Play();
  Flash(colorCorrect);
}

void ButtonAnswerLatters_AlphabetCars::Flash(Color color) {
  SR_Inner->color = color;
  CallLater(0.4f, {this, [this] { SR_Inner->color = colorIdle; }});
}

}  // namespace lumo::AlphabetCars
