#pragma once

#include "colouring/painting/history.h"
#include "toolkit/minigame/child_helper.h"

namespace lumo::Colouring {

enum class GamePlayMode {
  MULTI_LAYER_PAINTING = 1,
  SIMPLE_PAINTING = 2,
  GLOW_PAINTING = 3,
  SPLASH_PAINTING = 4,
  FUN_PAINTING = 5,
  EASY_PAINTING = 6
};

constexpr const char* kPaintingSound = "fx_sparklesdrag";

// Turns touches into paint, in the way of one mode. It does so while its object is shown.
class PaintingBase : public Component, public ICommand {
  FIELDS(Component, gamePlayMode, SC_ArtboardGenerator, RT_ColoringReference, paintTutorialSound)
  GamePlayMode gamePlayMode = GamePlayMode::SIMPLE_PAINTING;
  Ref<ItemArtboard> activeArtboard;
  bool hasBeenDrawn = false;  // there is something to save

  virtual void Init() {}
  Ref<ItemArtboard> Show(const Ref<LayeredPicture>& page);  // without a page, a blank sheet
  virtual void Hide() { Deactivate(); }
  virtual void Clear();
  virtual bool IsBlankAgain() const { return false; }  // what was there has been taken off
  virtual bool IsFinished() const { return false; }    // a page, as far as a child would say
  virtual void ComeAlive(const std::string& act) {}    // then its hero acts so
  void ShowHow(ChildHelper& hand) const;               // to whom hasn't begun
  void Activate() { SetActive(true); }
  void Deactivate() { SetActive(false); }
  void Undo() override {}

  void OnUpdate() override;
  void OnDisable() override { LetGo(); }

 protected:
  virtual Rect SheetFor(const Ref<LayeredPicture>& page) const { return Room(); }
  virtual void Prepare(const Ref<LayeredPicture>& page) {}
  virtual bool Press(Vec2 place) = 0;  // whether the touch is followed
  virtual void MoveTo(Vec2 place) = 0;
  virtual void Release() {}
  void LetGo();
  Rect Room() const { return RT_ColoringReference->WorldRect(); }

  float _soundFade = 0.3f;

 private:
  Routine PaintingTutorial(float startTime);
  void Chime();

  Ref<ArtboarGenerator> SC_ArtboardGenerator;
  Ref<RectTransform> RT_ColoringReference;
  std::string paintTutorialSound = "fx_tx_swipe_your_finger_on_the_image";
  bool _isTouched = false, _isDrawingStarted = false;  // a touch beside the sheet is only heard
  bool _chimes = false;
};

}  // namespace lumo::Colouring
