#pragma once

#include "engine/engine.h"

namespace lumo::Educational::Maths {

// Publishes how loud the lowest band of the sound output is. The scene "BeatShowcase" shows what can follow it.
class AudioSpectrum : public Component {
  FIELDS(Component)
  static constexpr int kOrder = -1;  // before those who read it
  static inline PerRun<float> spectrumValue = 0;

  void OnUpdate() override;
  void OnDisable() override { spectrumValue = 0; }
};

// A beat is the level crossing `bias`, either way, more than `timeStep` seconds after the last beat.
class AudioSyncer : public Component {
  FIELDS(Component, bias, timeStep, timeToBeat, restSmoothTime)
  float bias = 5, timeStep = 0.2f;
  float timeToBeat = 0.08f;  // seconds from a beat to the height of its pulse
  float restSmoothTime = 4;  // how fast it eases back

  void OnUpdate() override;

 protected:
  virtual void OnBeat();
  void Pulse(std::function<void(float)> step);  // told each frame how far the pulse has come, up to 1
  float RestShare() const;                      // of the way back, in this frame; none during a pulse

 private:
  float m_audioValue = 0, m_timer = 0;
  Tween _pulse;
};

class AudioSyncTester : public AudioSyncer {
  FIELDS(AudioSyncer, OnBeatEvent)
  Event<> OnBeatEvent;

 private:
  void OnBeat() override;
};

class AudioSyncScale : public AudioSyncer {
  FIELDS(AudioSyncer, beatScale, restScale)
  Vec3 beatScale{1.3f, 1.3f, 1}, restScale{1, 1, 1};
  void OnUpdate() override;

 private:
  void OnBeat() override;
  void MoveToScale(Vec3 target);
};

// Flashes the picture on its object.
class AudioSyncColor : public AudioSyncer {
  FIELDS(AudioSyncer, beatColors, restColor)
  std::vector<Color> beatColors;
  Color restColor;
  void OnWake() override { m_img = Get<Renderer>(); }
  void OnUpdate() override;

 private:
  void OnBeat() override;
  void MoveToColor(Color target);

  Ref<Renderer> m_img;
};

}  // namespace lumo::Educational::Maths
