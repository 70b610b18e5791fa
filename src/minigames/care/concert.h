#pragma once

#include "minigames/care/care_pieces.h"

namespace lumo::Care {

// Where a tap joins the piece that is playing: on its next eighth note, in the chord of that bar.
struct Cue {
  float delay = 0;
  std::string chord;
};
Cue CueAt(float secondsIntoThePiece);
float LengthOfThePiece();

class ItemNote_Concert : public Component {
  FIELDS(Component, SR_Body, PS_Blow)
  Ref<SpriteRenderer> SR_Body;
  Ref<ItemParticleSystem> PS_Blow;
  void SetData(const Ref<Sprite>& symbol, Color color);
  void Select(bool selected) { SR_Body->SetAlpha(selected ? 1 : 0.4f); }
  void Blow();
};

class ItemSheet_Concert : public Component {
  FIELDS(Component, arrayNotes, arraySprites, arrayColors, TR_Arrow, colorLineDefault, colorLineNew, arrayLines)
  std::vector<Ref<ItemNote_Concert>> arrayNotes;
  std::vector<Ref<Sprite>> arraySprites;  // the symbols, one for each instrument
  std::vector<Color> arrayColors;
  Ref<Transform> TR_Arrow;
  Color colorLineDefault, colorLineNew;
  std::vector<Ref<SpriteRenderer>> arrayLines;
  Event<> CallBack;  // the last note is played

  void Activate();                    // a new row of notes
  Ref<Sprite> CurrentNoteID() const;  // none while no note is asked
  Vec3 CurrentNote() const;           // where it is; or the sheet's own place
  void ToNext();
  void ShowPlayed();  // the last row is there again

 private:
  Routine SlideIn();
  Routine PlayLines();
  void StopLines();

  size_t currentIndex = SIZE_MAX;
  RoutineHandle _ripple;
};

class ItemInstrument_Concert : public Component {
  FIELDS(Component, colliderTarget, TR_Sign, SR_Icon, PS_Hit, musician, picture, playing, soundName)
  Ref<Collider> colliderTarget;
  Ref<Transform> TR_Sign;  // with the icon on it
  Ref<SpriteRenderer> SR_Icon;
  Ref<ItemParticleSystem> PS_Hit;
  Ref<Puppet> musician;
  std::string picture, playing;  // what the musician holds, and the clip of how it is played
  std::string soundName;         // with a chord after it, the name of a sound
  void TakeUp();
  void PlayInstrument(const Cue& cue);
};

class Background_Concert : public Component {
  FIELDS(Component, arrayParticlesFireworks, PS_LeftFountain, PS_RightFountain, SR_Light, AN_People)
  METHODS(Component, PlayLightBlink)
  void PlayLightBlink();
  void StartScene() { AN_People->SetTrigger("Start"); }
  void PlayFountains();
  Routine DelayFireWorks();

 private:
  std::vector<Ref<ItemParticleSystem>> arrayParticlesFireworks;
  Ref<ItemParticleSystem> PS_LeftFountain, PS_RightFountain;
  Ref<SpriteRenderer> SR_Light;  // over the stage
  Ref<Animator> AN_People;
};

// Tap the instrument whose symbol the note under the arrow shows. Any instrument may play along at any time.
class MiniGame_Concert : public MiniGameBase {
  FIELDS(MiniGameBase, arrayInstruments, SC_Title, SC_ProgressIndicator, PS_Smoke, SC_ItemSheet, SC_Background,
         GO_Instruments, TR_CurnainLeft, TR_CurnainRight, backMusicGameVolume, backMusicIdleVolume)
  std::vector<Ref<ItemInstrument_Concert>> arrayInstruments;
  Ref<TextTitleAnimator> SC_Title;
  Ref<ProgressIndicator> SC_ProgressIndicator;
  Ref<ParticleElement> PS_Smoke;
  Ref<ItemSheet_Concert> SC_ItemSheet;
  Ref<Background_Concert> SC_Background;
  Ref<SceneObject> GO_Instruments;
  Ref<Transform> TR_CurnainLeft, TR_CurnainRight;
  float backMusicGameVolume = 0.6f, backMusicIdleVolume = 1;  // while a sheet is played, and after the last one

  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  Routine CountIn();
  Routine DelayStartGame();
  void Play(const Ref<ItemInstrument_Concert>& instrument);
  Routine DuckMusic();
  Routine SheetFinished();
  void ShowHint();

  Ref<ItemAudioSource> AS_BackMusic;  // none while music is switched off
  RoutineHandle _sVolume;
  float _musicVolume = 1;  // what it returns to after a tap
};

}  // namespace lumo::Care
