#include "educational/maths/beat_detector.h"

#include "educational/framework/sounds.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(AudioSpectrum)
REGISTER_TYPE(AudioSyncer)
REGISTER_TYPE(AudioSyncTester)
REGISTER_TYPE(AudioSyncScale)
REGISTER_TYPE(AudioSyncColor)

void AudioSpectrum::OnUpdate() {
  constexpr int kBands = 128;
  spectrumValue = 100 * Audio::Spectrum(kBands).at(0);
}

void AudioSyncer::OnUpdate() {
  float previous = std::exchange(m_audioValue, AudioSpectrum::spectrumValue);
  if ((previous > bias) != (m_audioValue > bias) && m_timer > timeStep) OnBeat();
  m_timer += Time::Delta();
}

void AudioSyncer::OnBeat() {
  Log::Info("beat");
  m_timer = 0;
}

void AudioSyncer::Pulse(std::function<void(float)> step) {
  _pulse.Kill();
  _pulse = Tween::Value(0.0f, 1, timeToBeat, std::move(step)).SetEase(Ease::Linear).SetTarget(this);
}

float AudioSyncer::RestShare() const { return _pulse.IsActive() ? 0 : std::min(restSmoothTime * Time::Delta(), 1.0f); }

void AudioSyncTester::OnBeat() {
  AudioSyncer::OnBeat();
  OnBeatEvent();
}

void AudioSyncScale::OnBeat() {
  AudioSyncer::OnBeat();
  MoveToScale(beatScale);
}

void AudioSyncScale::MoveToScale(Vec3 target) {
  Pulse([this, from = transform->LocalScale(), target](float share) {
    transform->SetLocalScale(Lerp(from, target, share));
  });
}

void AudioSyncScale::OnUpdate() {
  AudioSyncer::OnUpdate();
  transform->SetLocalScale(Lerp(transform->LocalScale(), restScale, RestShare()));
}

void AudioSyncColor::OnBeat() {
  AudioSyncer::OnBeat();
  MoveToColor(beatColors.empty() ? Color::White : Random::Element(beatColors));
}

void AudioSyncColor::MoveToColor(Color target) {
  Pulse([this, from = m_img->color, target](float share) { m_img->color = Lerp(from, target, share); });
}

void AudioSyncColor::OnUpdate() {
  AudioSyncer::OnUpdate();
  m_img->color = Lerp(m_img->color, restColor, RestShare());
}

// Gives the scene "BeatShowcase" something to follow.
class BeatShowcaseMusic : public Component {
  FIELDS(Component, _music)
  void OnFirstFrame() override { Sounds::Loop(_music); }
  void OnDisable() override { Sounds::Stop(_music); }

 private:
  Ref<AudioClip> _music;
};
REGISTER_TYPE(BeatShowcaseMusic)

}  // namespace lumo::Educational::Maths
