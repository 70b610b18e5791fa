#pragma once

#include "engine/engine.h"

namespace lumo {

// A game's title: it pops in, and when it goes its letters fly apart. It shows the text of its label, whatever Show is
// given.
class TextTitleAnimator : public Component {
  FIELDS(Component, speedXMax, speedYMax, speedFadeMax)
  float speedXMax = 12, speedYMax = 12;  // units a second
  float speedFadeMax = 8;                // of 255, a sixtieth of a second
  bool animate = false;

  void Init();
  void Show(const std::string& text, bool anim);
  void Show(const std::string& text, Callback<> onComplete, bool anim);
  void Hide(bool anim);
  void Announce(const std::string& voice);  // pops in, and is spoken once it stands
  void Burst();                             // flies apart, with its sound
  void InitMeshData();
  void StopAnimateText();
  void OnWake() override { Init(); }
  void OnUpdate() override;

 private:
  struct VertexAnim {
    bool animate = true;
    size_t charIndex = 0;
    Vec2 dir;
    float angle = 0;  // degrees a sixtieth
    float fade = 0, alpha = 255;
  };
  void ShowWhole();
  void PopIn(float letterDelay, Callback<> onComplete);
  bool Fly(VertexAnim& letter, Label::Character& character);

  Ref<Label> _tmp;
  std::vector<VertexAnim> _vertexAnim;
  Rect _area;  // the letters fly in it
  float _defaultScale = 1;
};

}  // namespace lumo
