#pragma once

#include "framework/core/module_data.h"
#include "framework/ui/screen/safe_area.h"
#include "modules/instruments/keys.h"
#include "modules/instruments/listeners.h"
#include "modules/instruments/mallet.h"

namespace lumo::Instruments {

// Key i of an instrument plays entry i.
class DataSoundPack : public DataAsset {
  FIELDS(DataAsset, array, songs)
  std::vector<DataKey> array;
  std::vector<std::string> songs;  // a digit for each key to play, the first is 1
};

// A row of keys, and the sound packs that they can play.
class InstrumentBase : public Component {
  FIELDS(Component, _moduleGameData, _place, _showMusicSwitch, _keyBaseComponentList, _particleItemList,
         _soundPackReferencesList, _listeners, _mallets)
  Event<> OnInstrumentDeactivateEvent;  // it has slid out
  Event<Ref<KeyBase>> OnKeyPlayedEvent;
  Ref<ModuleGameData> _moduleGameData;
  Ref<Sprite> _place;  // the backdrop before which it is played
  std::vector<Ref<KeyBase>> _keyBaseComponentList;
  std::vector<std::string> _soundPackReferencesList;

  Routine LoadSoundPack();  // those that are missing; one that fails is silent until the next call
  bool IsLoadFinished() const { return _isLoadFinished; }
  void SelectDataPack(int id);
  int ActiveDataPackIndex() const { return _activeDataPackIndex; }
  Ref<DataSoundPack> ActiveDataPack() const { return _soundDataPackList.at(static_cast<size_t>(_activeDataPackIndex)); }
  bool ShowMusicSwitch() const { return _showMusicSwitch; }

  void SlideOutLeft();
  void SlideInRight();
  void PlayParticleSystem();
  void BeStruck(const Ref<KeyBase>& key, Vec2 point);
  void Cheer() { _listeners->Cheer(); }
  void HushBefore(const std::string& line);  // of the things on its keys only the last one struck is named
  virtual void AnimateInstrument() {}

 private:
  void PrepareKeys(const Ref<DataSoundPack>& pack);

  bool _showMusicSwitch = true;
  std::vector<Ref<ParticleSystem>> _particleItemList;
  Ref<Listeners> _listeners;
  std::vector<Ref<Mallet>> _mallets;  // strike in turn
  size_t _strikes = 0;
  std::string _lastLine;
  std::vector<Ref<DataSoundPack>> _soundDataPackList;  // one slot for each reference
  bool _isLoadFinished = false;
  int _activeDataPackIndex = 0;
};

class Instrument_Saxophone : public InstrumentBase {
 public:
  void AnimateInstrument() override;

 private:
  Tween _squash;
};

// The two looks of a button: chosen or not.
class InstrumentSelectorButton : public Component {
  FIELDS(Component, button, viewIdle, viewActive)
  METHODS(Component, Activate, Deactivate)
  void Activate() { Choose(true); }
  void Deactivate() { Choose(false); }
  void Mark(bool isActive);  // only its looks

 private:
  void Choose(bool isActive);

  Ref<ButtonPhysicsMS> button;  // takes no touch while it is chosen; may be missing
  Ref<SceneObject> viewIdle, viewActive;
};

// A button on an instrument that chooses one of its packs.
class DatapackSelectorButton : public InstrumentSelectorButton {
  FIELDS(InstrumentSelectorButton, ID)
  METHODS(InstrumentSelectorButton, Trigger_ButtonClick_OnClick)
  void Trigger_ButtonClick_OnClick();

 private:
  int ID = 0;
};

// Marks the selector that was pressed last.
class PianoModeChanger : public Component {
  FIELDS(Component, arrayButtons, _lastID)
  METHODS(Component, Switch)
  void Switch(int ID);

 private:
  std::vector<Ref<DatapackSelectorButton>> arrayButtons;
  int _lastID = -1;
};

enum class ScaleMode { X, Y, N };  // by the view's width, by its height, or not at all

enum class ScaleType { Object, DrawnSize };

// Scales its object, or stretches its picture, with the view.
class SelfScalableUI : public ScreenFitter {
  FIELDS(Component, SR_SpriteRenderer, scaleType, scaleModeX, scaleModeY, ratio, updateBoxCollider)

 protected:
  void Fit() override;

 private:
  Ref<SpriteRenderer> SR_SpriteRenderer;
  ScaleType scaleType = ScaleType::Object;
  ScaleMode scaleModeX = ScaleMode::X, scaleModeY = ScaleMode::X;
  Vec2 ratio{1, 1};
  bool updateBoxCollider = false;
};

}  // namespace lumo::Instruments
