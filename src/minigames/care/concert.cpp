#include "minigames/care/concert.h"

#include "framework/ui/audio/speech.h"
#include "toolkit/effects/any_of.h"

namespace lumo::Care {

REGISTER_TYPE(ItemNote_Concert)
REGISTER_TYPE(ItemSheet_Concert)
REGISTER_TYPE(ItemInstrument_Concert)
REGISTER_TYPE(Background_Concert)
REGISTER_TYPE(MiniGame_Concert)

static constexpr int kSheets = 7;

// The piece, as its recipe has it.
static constexpr char kMusic[] = "music_concert";
static constexpr std::array kChords = {"c", "f", "g", "c", "am", "f", "g", "c"};
static constexpr float kEighth = 30.0f / 116;
static constexpr size_t kEighthsInABar = 8;

float LengthOfThePiece() { return kChords.size() * kEighthsInABar * kEighth; }

Cue CueAt(float secondsIntoThePiece) {
  constexpr float stillInTime = 0.05f;  // so late after an eighth, nobody hears it
  float eighth = std::max(0.0f, std::ceil((secondsIntoThePiece - stillInTime) / kEighth));
  return {.delay = std::max(0.0f, eighth * kEighth - secondsIntoThePiece),
          .chord = kChords[static_cast<size_t>(eighth) / kEighthsInABar % kChords.size()]};
}

// ---- the game

void MiniGame_Concert::OnFirstFrame() {
  SC_ChildHelper->CallBackHelpNeeded.Add(this, &MiniGame_Concert::ShowHint);
  SC_ItemSheet->CallBack.Add(this, [this] { StartRoutine(SheetFinished()); });
  SC_ProgressIndicator->SetActive(false);
  StartRoutine(DelayStartGame());
}

Routine MiniGame_Concert::CountIn() {
  constexpr float curtainSwing = 0.5f, curtainOpen = 9.12f, curtainGathered = 0.9f;
  Tween::MoveX(TR_CurnainLeft, -curtainSwing, 0.6f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  Tween::MoveX(TR_CurnainRight, curtainSwing, 0.6f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  co_await Pause(0.1f);
  ManagerSounds::PlayEffect("fx_tx_happy_drums");
  SC_Title->Show("", true);
  co_await Pause(1.7f);
  ManagerSounds::PlayEffect("fx_show2");
  SC_Title->Hide(true);
  for (int count = 3; count > 0; --count) {
    co_await Speech::Silence();
    ManagerSounds::PlayEffect("fx_tx_" + std::to_string(count));
    co_await Seconds(0.9f);
  }
  ManagerSounds::PlayEffect("fx_tx_letsgo");
  Tween::KillTarget(TR_CurnainLeft);
  Tween::KillTarget(TR_CurnainRight);
  Tween::MoveX(TR_CurnainLeft, -curtainOpen, 0.5f);
  Tween::MoveX(TR_CurnainRight, curtainOpen, 0.5f);
  for (auto& curtain : {TR_CurnainLeft, TR_CurnainRight})
    Tween::ScaleX(curtain->Children().front(), curtainGathered, 0.5f);  // its outer edge stays
  co_await Pause(1);
}

Routine MiniGame_Concert::DelayStartGame() {
  co_await CountIn();
  if (ManagerSounds::SoundOnBackgrounds()) AS_BackMusic = ManagerSounds::PlayBackground(kMusic);
  SC_Background->StartScene();
  for (auto& instrument : arrayInstruments) instrument->musician->Loop("dance");
  co_await Seconds(0.5f);
  ManagerSounds::PlayEffect("fx_chearing1");
  co_await Pause(0.3f);
  ManagerSounds::PlayEffect("fx_chearing2");
  co_await Pause(3.5f);
  PS_Smoke->Play();
  ManagerSounds::PlayEffect("fx_smoke1");
  GO_Instruments->SetActive(true);
  Shuffle(SC_ItemSheet->arraySprites);
  for (size_t i = 0; i < arrayInstruments.size(); ++i) {
    arrayInstruments[i]->SR_Icon->sprite = SC_ItemSheet->arraySprites.at(i);
    arrayInstruments[i]->TakeUp();
    PopUp(arrayInstruments[i], 0.3f);
  }
  co_await Pause(1.3f);
  PopUp(SC_ItemSheet, 0.2f);
  SC_ItemSheet->Activate();
  ManagerSounds::ChangeVolume(kMusic, _musicVolume = backMusicGameVolume, 0.3f);
  SC_ProgressIndicator->SetTotalCount(kSheets, true);
  co_await Pause(0.8f);
  ManagerSounds::PlayEffect("fx_tx_lets_play_music");
}

void MiniGame_Concert::OnUpdate() {
  if (!GO_Instruments->IsActive()) return;
  for (Vec2 tap : NewTaps()) {
    auto hit = std::ranges::find_if(arrayInstruments, [&](auto& each) { return each->colliderTarget->Contains(tap); });
    if (hit != arrayInstruments.end()) Play(*hit);
  }
}

static void SayShape(const Ref<Sprite>& symbol) {
  constexpr std::string_view prefix = "shape_";
  ManagerSounds::PlayEffect("fx_tx_" + symbol->name.substr(prefix.size()));
}

void MiniGame_Concert::Play(const Ref<ItemInstrument_Concert>& instrument) {
  _sVolume.Stop();
  _sVolume = StartRoutine(DuckMusic());
  childHelper->Playing();
  instrument->PlayInstrument(CueAt(AS_BackMusic && AS_BackMusic->source ? AS_BackMusic->source->Time() : 0));
  if (instrument->SR_Icon->sprite != SC_ItemSheet->CurrentNoteID()) return;
  SayShape(instrument->SR_Icon->sprite);
  SC_ItemSheet->ToNext();
}

Routine MiniGame_Concert::DuckMusic() {
  ManagerSounds::ChangeVolume(kMusic, 0.2f, 0.1f);
  co_await Seconds(0.3f);
  ManagerSounds::ChangeVolume(kMusic, _musicVolume, 0.1f);
}

Routine MiniGame_Concert::SheetFinished() {
  StartRoutine(SC_Background->DelayFireWorks());
  ManagerSounds::PlayEffect(AnyOf("fx_chearing", 2));
  SC_ProgressIndicator->AddPoint();
  _sVolume.Stop();
  if (SC_ProgressIndicator->Win()) {
    ManagerSounds::ChangeVolume(kMusic, _musicVolume = backMusicIdleVolume, 0.3f);
    childHelper->Kill();
    co_await Seconds(1);
    SC_ItemSheet->ShowPlayed();
    for (auto& instrument : arrayInstruments) Tween::Scale(instrument->TR_Sign, 0, 0.3f);  // buttons come there
    SC_Background->PlayFountains();
    ManagerSounds::PlayEffect("fx_correct1");
    End(SC_ProgressIndicator);
    co_return;
  }
  ManagerSounds::ChangeVolume(kMusic, _musicVolume = 0.4f, 0.1f);
  co_await Seconds(0.5f);
  PlayGoodJob();
  co_await Pause(1.3f);
  SC_ItemSheet->Activate();
  ManagerSounds::ChangeVolume(kMusic, _musicVolume = backMusicGameVolume, 0.3f);
}

void MiniGame_Concert::ShowHint() {
  Ref<Sprite> asked = SC_ItemSheet->CurrentNoteID();
  for (auto& instrument : arrayInstruments)
    if (asked && instrument->SR_Icon->sprite == asked) return childHelper->Activate(instrument->PS_Hit->Position());
}

// ---- the sheet

void ItemSheet_Concert::Activate() {
  MiniGameBase::Shuffle(arraySprites);
  for (size_t i = 0; i < arrayNotes.size(); ++i) {
    arrayNotes[i]->SetData(arraySprites.at(i), Utils::GetRandomElement(arrayColors));
    arrayNotes[i]->transform->SetLocalPosition(Vec2{Utils::ScreenBorders2D().x + 5, 0});
  }
  StopLines();
  StartRoutine(SlideIn());
}

Routine ItemSheet_Concert::SlideIn() {
  constexpr float first = -6, spacing = 3;
  for (size_t i = 0; i < arrayNotes.size(); ++i) {
    Tween::MoveLocalX(arrayNotes[i], first + spacing * static_cast<float>(i), 0.23f);
    co_await Seconds(0.18f);
  }
  currentIndex = 0;
  arrayNotes[0]->Select(true);
  TR_Arrow->SetLocalPosition(Vec2{first, TR_Arrow->LocalPosition().y});
  TR_Arrow->SetActive(true);
}

Ref<Sprite> ItemSheet_Concert::CurrentNoteID() const {
  return currentIndex < arrayNotes.size() ? arrayNotes[currentIndex]->SR_Body->sprite : nullptr;
}

Vec3 ItemSheet_Concert::CurrentNote() const {
  return currentIndex < arrayNotes.size() ? arrayNotes[currentIndex]->Position() : Position();
}

void ItemSheet_Concert::ToNext() {
  arrayNotes.at(currentIndex++)->Blow();
  Tween::KillTarget(TR_Arrow);
  if (currentIndex == arrayNotes.size()) {
    _ripple = StartRoutine(PlayLines());
    TR_Arrow->SetActive(false);
    return CallBack.Raise();
  }
  Ref<ItemNote_Concert> note = arrayNotes[currentIndex];
  Tween::MoveLocalX(TR_Arrow, note->transform->LocalPosition().x, 0.2f).OnComplete(this, [note] {
    note->Select(true);
  });
}

void ItemSheet_Concert::ShowPlayed() {
  for (auto& note : arrayNotes) Tween::Scale(note->SR_Body, 1, 0.4f).SetEase(Ease::OutBack);
}

Routine ItemSheet_Concert::PlayLines() {
  for (size_t i = 0;; i = (i + 1) % arrayLines.size()) {
    Tween::Color(arrayLines[i], colorLineNew, 0.15f).SetLoops(2, LoopType::Yoyo);
    co_await Seconds(0.15f);
  }
}

void ItemSheet_Concert::StopLines() {
  _ripple.Stop();
  for (auto& line : arrayLines) {
    Tween::KillTarget(line);
    line->color = colorLineDefault;
  }
}

void ItemNote_Concert::SetData(const Ref<Sprite>& symbol, Color color) {
  SetActive(true);
  SR_Body->sprite = symbol;
  SR_Body->color = color;
  SR_Body->transform->SetLocalScale(1);
  PS_Blow->Hide();
  Select(false);
}

void ItemNote_Concert::Blow() {
  PS_Blow->Play();
  Sequence().Append(Tween::Scale(SR_Body, 1.13f, 0.1f).SetEase(Ease::Linear)).Append(Tween::Scale(SR_Body, 0.0f, 0.1f));
}

// ---- the stage

void ItemInstrument_Concert::TakeUp() {
  musician->SetAttachment("instrument", picture);
  musician->Loop(playing);
}

void ItemInstrument_Concert::PlayInstrument(const Cue& cue) {
  PS_Hit->Play();
  musician->Get<Animator>()->SetTrigger("Play");
  ManagerSounds::PlayEffect(soundName + "_" + cue.chord, 0, cue.delay);
}

void Background_Concert::PlayFountains() {
  PS_LeftFountain->Play();
  PS_RightFountain->Play();
  ManagerSounds::PlayEffect("fx_confetti");
  ManagerSounds::PlayEffect("fx_party");
}

void Background_Concert::PlayLightBlink() {
  SR_Light->SetActive(true);
  SR_Light->SetAlpha(0);
  Tween::Fade(SR_Light, 0.5f, 0.05f).SetLoops(4, LoopType::Yoyo).OnComplete(this, [this] {
    SR_Light->SetActive(false);
  });
}

Routine Background_Concert::DelayFireWorks() {
  for (size_t i = 0; i < arrayParticlesFireworks.size(); ++i) {
    arrayParticlesFireworks[i]->Play();
    ManagerSounds::PlayEffect("fx_firework" + std::to_string(i + 1));
    co_await Seconds(0.25f);
  }
}

}  // namespace lumo::Care
