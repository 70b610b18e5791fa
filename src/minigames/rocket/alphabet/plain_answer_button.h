#pragma once

#include "minigames/rocket/alphabet/alphabet_items.h"

namespace lumo::AlphabetCars {

// An answer that is no balloon: it stays where it is, and its face flashes right or wrong. No scene uses it yet.
class ButtonAnswerLatters_AlphabetCars : public AnswerButton {
  FIELDS(AnswerButton, TR_Content, SR_Inner, colorIdle, colorCorrect, colorWrong)
  Ref<Transform> TR_Content;
  Ref<SpriteRenderer> SR_Inner;
  Color colorIdle = Color::White, colorCorrect = Color::Green, colorWrong = Color::Red;

  void OnWake() override { buttonCollider2D = Get<Collider>(); }
  void SetData(const std::string& text);
  void Activate(float delay);
  void PlayCorrect();
  void PlayWrong() { Flash(colorWrong); }

 private:
  void ShowPressed(bool pressed) override;
  void Flash(Color color);
};

}  // namespace lumo::AlphabetCars
