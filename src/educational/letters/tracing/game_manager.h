#pragma once

#include "educational/framework/items/keepsakes.h"
#include "educational/letters/tracing/buttons.h"

// Tracing without the guide: the scene "Tracing" leads to the scene "Game", a carousel of a whole catalogue.
namespace lumo::Educational::Letters::Tracing {

class GameManager : public Component, public ITracingExtension {
  FIELDS(Component, tracer, shapeParent, sentence, buttons, shapeOrder, descriptionText, shapePicture, ConfettiParticle,
         _arrayCorrectShapeSounds, _stickers, _stars)
  METHODS(Component, CreateShape)
  Ref<Tracer> tracer;
  Ref<Transform> shapeParent;
  Ref<CompoundShape> sentence;
  Ref<TracingButtons> buttons;
  Ref<Label> shapeOrder;  // "1/26"
  Ref<Label> descriptionText;
  Ref<SpriteRenderer> shapePicture;
  Ref<ItemParticleSystem> ConfettiParticle;  // may be missing
  Ref<Keepsakes> _stickers;                  // of what was written, along the easel's upper edge
  Ref<Keepsakes> _stars;                     // one to three for each shape, as in the album
  std::vector<std::string> _arrayCorrectShapeSounds{"fx_tx_wow", "fx_tx_nice", "fx_tx_good_job", "fx_tx_great",
                                                    "fx_tx_smart"};

  void Trigger_ButtonClick_NextShape(bool hasSound) override { Browse(1, hasSound); }
  void Trigger_ButtonClickPreviousShape(bool hasSound) override { Browse(-1, hasSound); }
  void Spell() override;
  void ResetShape() override;
  void CreateShape();  // anew, on the spot
  void OnFirstFrame() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  void ColourPicture();
  void Browse(int step, bool hasSound);
  void CreateCarousel(bool moveRight);
  void ClearEasel();
  void BringShape();
  void StartTrace();
  void BringSentenceAnew();
  void TraceSentence();
  void SaveShapesData();
  void Cheer();
  Routine Instruct();
  Routine OnShapeComplete();
  Ref<ShapesManager> _catalogue;  // none for a typed text
  std::string _instruction = "fx_tx_trace_the_letter";
  Ref<Shape> currentShape;
  bool _isScrolling = false, _hasInstructed = false;
};

}  // namespace lumo::Educational::Letters::Tracing
