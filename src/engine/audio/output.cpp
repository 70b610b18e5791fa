#include "engine/audio/output.h"

#include <SDL2/SDL.h>
#include <dlfcn.h>

#include "engine/audio/mixer.h"
#include "engine/core/log.h"

namespace lumo {

static void FillCard(void* mixer, Uint8* stream, int size) {
  static_cast<SoundMixer*>(mixer)->Mix(reinterpret_cast<float*>(stream), size / static_cast<int>(2 * sizeof(float)));
}

static void Ignore(const char*, int, const char*, int, const char*, ...) {}

// ALSA would print a page of its own where there is no card; one warning of ours tells that.
static void SilenceAlsa() {
  if (void* set = dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler"))
    reinterpret_cast<int (*)(decltype(&Ignore))>(set)(Ignore);
}

SoundOutput::SoundOutput(bool wantsCard) {
  if (!wantsCard) return;
  mixer_ = std::make_unique<SoundMixer>();
  SDL_AudioSpec wanted{};
  wanted.freq = SoundMixer::kRate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = 1024;
  wanted.callback = FillCard;
  wanted.userdata = mixer_.get();
  SilenceAlsa();
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) card_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (!card_) Log::Warning(std::string("no sound card: ") + SDL_GetError());
  if (card_) SDL_PauseAudioDevice(card_, 0);
}

SoundOutput::~SoundOutput() {
  if (card_) SDL_CloseAudioDevice(card_);  // from here on nobody mixes
}

void SoundOutput::Follow(VoiceBackend& voice) {
  if (!mixer_) return;
  IsHeard() ? mixer_->Follow(voice) : mixer_->Drop(voice);
}

void SoundOutput::Advance(double seconds) {
  if (!mixer_) return;
  mixer_->FreeUnused();
  if (!card_ && IsHeard()) mixer_->MixByHand(seconds);
  sinceSpectrum_ += seconds;
}

void SoundOutput::SetPaused(bool paused) {
  if (card_) SDL_PauseAudioDevice(card_, paused);
}

std::vector<float> SoundOutput::Spectrum(int bands) {
  if (!mixer_) mixer_ = std::make_unique<SoundMixer>();
  sinceSpectrum_ = 0;
  return mixer_->Spectrum(bands);
}

}  // namespace lumo
