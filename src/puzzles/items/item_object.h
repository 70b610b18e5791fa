#pragma once

#include <map>

#include "engine/engine.h"
#include "engine/layers/layered_picture.h"

namespace lumo::Puzzles {

struct Shape {
  std::vector<Vec2> arrayPoints;  // a ring, in units from the picture's middle
  std::string called;             // the line that names a simple shape
  RECORD(arrayPoints, called)
};
struct Pattern {
  std::vector<Shape> arrayShapes;
  Vec2 scaleFactor{1, 1};  // of the shapes that are offered for the cut-out, while they wait
  RECORD(arrayShapes, scaleFactor)
};

// The cuts that the build makes of an item's picture (tools/content/cuts.js).
struct ElementData {
  enum { kShapePieces, kCutOut };  // all pieces; the outline of the whole, then the pieces of which one is missing
  std::vector<Pattern> arrayPatterns;
  RECORD(arrayPatterns)
};

struct Layer {
  Ref<SpriteRenderer> renderer;
  Ref<Collider> collider;  // the details have none, and take no taps
  int index = 0;           // its colour slot
  bool isAuto = false;     // away while a round is prepared and played
  RECORD(renderer, collider, index, isAuto)
};

using Palette = std::map<int, Color>;  // by colour slot

// What a round is played with. It stands on its origin and is up to 10 units wide and high. The items of a theme lie
// hidden side by side in a template (PuzzleItemsFarm); a round gets a copy from Instantiate.
class ItemObject : public Component {
  FIELDS(Component, picture, objectID, arraySounds, elementName, WishBubblePosition, center, scaleOffset, position,
         SR_Shadow, AN_Main, SG_Main, TR_Picture, arrayLayers, bodySlot)
  Ref<LayeredPicture> picture;  // its `thumbnail` is for stands and buttons
  std::string objectID;
  std::vector<std::string> arraySounds;
  std::string elementName;  // the line that names it
  Vec3 WishBubblePosition{5.4f, 0.75f, 0};
  Ref<Transform> center;
  int bodySlot = 0;       // the colour that makes it, where its largest part hasn't that
  float scaleOffset = 0;  // added to the scale that a kind of round gives it
  Vec2 position{0, -5.6f};
  Ref<SpriteRenderer> SR_Shadow;  // or none
  Ref<Animator> AN_Main;
  Ref<SortingGroup> SG_Main;
  Ref<Transform> TR_Picture;       // the layers lie below it, and it moves with the animations
  std::vector<Layer> arrayLayers;  // a scene's own ones, then those of the picture
  Palette chosenColors;            // what the child painted it with, if it was free to choose

  // A shown copy of the same name at `position`, with its layers and without a parent.
  Ref<ItemObject> Instantiate() const;
  const Ref<ItemObject>& Original() const { return _original; }
  std::vector<Ref<ItemObject>> OthersOfItsTheme() const;  // originals
  ElementData Cuts() const;
  Rect Bounds() const;                         // in the world, of what is seen of it
  float Width() const { return _seen.width; }  // at rest, at the scale 1
  // The picture, and who came to it.
  Ref<Transform> Company() const { return TR_Picture->Parent(); }

  void SetOriginalColor();
  void WearChosenColors();
  int BodySlot() const { return bodySlot > 0 ? bodySlot : picture->regions.at(0).slot; }  // the largest comes first
  void PaintBody(Color color);
  void SetColor(Color color);
  void SetAuto(bool value);
  void SetMaterial(const Ref<Material>& material);
  void SetOutlineActive(bool value);  // the ink of a page to colour
  void SetRendererActive(bool value);
  void SetColliderActive(bool value);
  bool OverlapPoint(Vec2 world) const;
  const Layer* LayerNear(Vec2 world) const;  // the one under a finger, or close by; else none
  void DisableShadow() { ShowShadow(false); }
  void EnableShadow() { ShowShadow(true); }

  void SetAnimationActive(bool value);  // either way from its pose of rest
  void PlayActionAnimation() { AN_Main->SetTrigger("Action"); }
  void PlayIdleAnimation() { AN_Main->SetTrigger("Idle"); }
  void PlaySurprise();  // once finished: who or what comes, and does something again with each tap
  void Leave();         // in its own way: it drives off, hops away, flies up
  std::string GetSoundName() const;

  void SetDirtParticles(const std::vector<Ref<SpriteRenderer>>& arrayDirt);  // spread over it, however many
  void SetDefScale(float scale) { _defScale = scale; }
  void TouchIn();
  void TouchOut();

 private:
  void InitializeElements();
  void ShowShadow(bool value);

  Ref<ItemObject> _original;
  Ref<SpriteRenderer> _outline;
  Rect _seen;  // within the picture
  float _defScale = 1;
};

}  // namespace lumo::Puzzles
