#include "engine/audio/output.h"

#include <SDL2/SDL.h>
#include <dlfcn.h>

#include <chrono>
#include <thread>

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

SoundOutput::SoundOutput(bool wantsCard) : wantsCard_(wantsCard) {
  if (!wantsCard) return;
  mixer_ = std::make_unique<SoundMixer>();
  SilenceAlsa();
  StartOpening();
}

SoundOutput::~SoundOutput() {
  // A sound server that doesn't answer may keep its thread: a card that is only opened asks for nothing.
  constexpr auto patience = std::chrono::seconds(1);
  if (opening_.valid() && opening_.wait_for(patience) == std::future_status::ready) card_ = opening_.get().id;
  if (card_) SDL_CloseAudioDevice(card_);  // from here on nobody mixes
}

// ---- the card

// Sound servers start late, end and start again. To ask for one takes longer than a frame, so a thread does.
void SoundOutput::StartOpening() {
  std::packaged_task<Card()> open([mixer = mixer_.get(), lost = std::exchange(card_, 0)] { return Open(mixer, lost); });
  opening_ = open.get_future();
  std::thread(std::move(open)).detach();
}

SoundOutput::Card SoundOutput::Open(SoundMixer* mixer, unsigned lost) {
  if (lost) SDL_CloseAudioDevice(lost);
  // Else the library stays with the server that it found first. Where it found none, this would end the touches.
  if (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
  SDL_AudioSpec wanted{};
  wanted.freq = SoundMixer::kRate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = 1024;
  wanted.callback = FillCard;
  wanted.userdata = mixer;
  Card card;
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) card.id = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (!card.id) card.error = SDL_GetError();
  SDL_TLSCleanup();  // what the library keeps for this thread
  return card;
}

void SoundOutput::LookAfterCard(double seconds) {
  constexpr double kEvery = 2;
  if (opening_.valid()) {
    if (opening_.wait_for(std::chrono::seconds(0)) == std::future_status::ready) Take(opening_.get());
    return;
  }
  if ((sinceLook_ += seconds) < kEvery) return;
  sinceLook_ = 0;
  if (!card_ || SDL_GetAudioDeviceStatus(card_) == SDL_AUDIO_STOPPED) StartOpening();
}

void SoundOutput::Take(const Card& card) {
  card_ = card.id;
  if (card_) SDL_PauseAudioDevice(card_, isPaused_);
  if (card_) Log::Info("there is a sound card");
  if (!card_ && !std::exchange(hasWarned_, true)) Log::Warning("no sound card: " + card.error);
}

// ---- what is heard

void SoundOutput::Follow(VoiceBackend& voice) {
  if (mixer_ && IsHeard()) return mixer_->Follow(voice);
  voice.heardFrom = -1;
  if (mixer_) mixer_->Drop(voice);
}

void SoundOutput::Advance(double seconds) {
  if (wantsCard_) LookAfterCard(seconds);
  if (!mixer_) return;
  mixer_->FreeUnused();
  if (!card_ && IsHeard()) mixer_->MixByHand(seconds);
  sinceSpectrum_ += seconds;
}

void SoundOutput::SetPaused(bool paused) {
  isPaused_ = paused;
  if (card_) SDL_PauseAudioDevice(card_, paused);
}

std::vector<float> SoundOutput::Spectrum(int bands) {
  if (!mixer_) mixer_ = std::make_unique<SoundMixer>();
  sinceSpectrum_ = 0;
  return mixer_->Spectrum(bands);
}

}  // namespace lumo
