#pragma once

#include "educational/framework/items/keepsakes.h"
#include "educational/framework/items/shape_object.h"
#include "educational/letters/abc/alphabet_game.h"
#include "toolkit/education/item_interactable.h"

namespace lumo::Educational::Letters {

class ItemCandy : public Component {
  FIELDS(Component, _symbolText, SC_HelperGlow, SR_Renderer, SC_ItemInteractable, SC_ItemInteractableSortingBehaviour,
         _shapeObject)
  Event<Ref<ItemCandy>> onDragStart, onDrag, onDragEnd;
  std::string ObjID;

  void SetData(const Ref<Sprite>& sprite, const std::string& objectID);  // where it lies now is its home

  // As a shape, which serves for several rounds.
  void Init();  // where it lies now is its home
  void SetData(const ShapePropertiesData& shape);
  void ResetCandy();  // at home again, and not yet to be seen

  Vec3 Home() const { return _defPosition; }
  void PlayScaleUpAnimation(float duration);
  void PlayScaleDownAnimation(float duration) { Tween::Scale(this, 0.0f, duration); }
  void GoHome(const Sounds::Sound& sound = "fx_swoosh1");
  void JumpHome(const Sounds::Sound& sound, float height, float duration);
  void JumpInto(const Ref<Transform>& slot, float height, float duration);
  bool GetIsDragging() const { return SC_ItemInteractable->HasDragStarted(); }
  void OnWake() override;

  Ref<Label> _symbolText;
  Ref<HelperGlow> SC_HelperGlow;
  Ref<SpriteRenderer> SR_Renderer;
  Ref<ItemInteractable> SC_ItemInteractable;
  Ref<ItemInteractableSortingBehaviour> SC_ItemInteractableSortingBehaviour;

 private:
  void SetIdle();
  void Return(const Sounds::Sound& sound, Tween way);
  Ref<ShapeObject> _shapeObject;
  Ref<Transform> _defParent;
  Vec3 _defPosition;
};

class ItemObjectsJar : public Component, public PointerClickHandler {
  FIELDS(Component, _symbolText, _jarShadowImage, _jarVisualsList, _normalColor, _wrongColor, _jarPivotTR,
         _objectTransformsList, _correctParticles, _shapeObject)
  std::string ObjID;
  Event<std::string> ObjectClickEvent;  // a tap on it, with its ObjID

  void SetData(const std::string& symbol, int count);
  void SetData(const ShapePropertiesData& shape) { _shapeObject->Show(shape); }
  void ShakeJar();
  void PlayJumpInAnimation();
  void SetEnlarged(bool enlarged, float time = 0.2f);
  void Gulp();
  void PlayWrongAnimation();
  int GetCount() const { return _nextFruitLocation; }
  bool IsFull() const { return _nextFruitLocation >= _maxCount; }
  Ref<Transform> TakeSlot() { return _objectTransformsList.at(static_cast<size_t>(_nextFruitLocation++)); }
  void OnPointerClick(PointerEvent&) override { ObjectClickEvent(ObjID); }

  Ref<Label> _symbolText;
  Ref<SpriteRenderer> _jarShadowImage;
  std::vector<Ref<SpriteRenderer>> _jarVisualsList;
  Color _normalColor = Color::White, _wrongColor;
  Ref<Transform> _jarPivotTR;  // what shakes: all of the jar, where it is missing
  std::vector<Ref<Transform>> _objectTransformsList;
  Ref<ItemParticleSystem> _correctParticles;

 private:
  Ref<ShapeObject> _shapeObject;
  int _maxCount = 0, _nextFruitLocation = 0;
  bool _isUpscaled = false;
  Tween _sizing;  // one at a time, or the end of one would undo the other
};

struct CandiesInJarTD {
  Ref<AudioClip> CandieSpawnSound, JarSpawnSound;
  float CandieSpawnDelay, CandieSpawnAnimationDuration, JarSpawnDelay;
  int CandieSpawnSoundRate;  // of so many candies, one is heard
  Ref<AudioClip> WinParticlesSound;
  float DelayAfterCelebrateAnimation, DelayAfterWinParticles;
  Ref<AudioClip> DraggingSound, DraggableReturnSound, DraggableInCorrectLocation, JarIsFullSound;
  float DragCollisionDistance, DraggableMoveToJarJumpHeight, DraggableMoveToJarDuration;
  float DraggableReturnToDefaultJumpHeight, DraggableReturnToDefaultDuration;  // while the board is closed
  RECORD(CandieSpawnSound, JarSpawnSound, CandieSpawnDelay, CandieSpawnAnimationDuration, JarSpawnDelay,
         CandieSpawnSoundRate, WinParticlesSound, DelayAfterCelebrateAnimation, DelayAfterWinParticles, DraggingSound,
         DraggableReturnSound, DraggableInCorrectLocation, JarIsFullSound, DragCollisionDistance,
         DraggableMoveToJarJumpHeight, DraggableMoveToJarDuration, DraggableReturnToDefaultJumpHeight,
         DraggableReturnToDefaultDuration)
};

// Twelve candies with small letters go into the jars with their capitals.
class Game_CandlesInJar : public AlphabetGame {
  FIELDS(AlphabetGame, _tweaker, _jarsList, _candiesList, _availableSpritesList, _candyColors, SC_WinParticles, _sweets)
  CandiesInJarTD _tweaker{};
  std::vector<Ref<ItemObjectsJar>> _jarsList;
  std::vector<Ref<ItemCandy>> _candiesList;
  std::vector<Ref<Sprite>> _availableSpritesList;
  std::vector<Color> _candyColors;  // of any candy, so that only its letter tells where it belongs
  Ref<ItemParticleSystem> SC_WinParticles;
  Ref<Keepsakes> _sweets;  // fill the shelves for the party

  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;
  void OnUpdate() override;

 private:
  Routine StartGame();
  void AssignValuesToCandies();
  void OnDragStart(Ref<ItemCandy> candy);
  void OnDrag(Ref<ItemCandy>) { EnlargeJars(); }
  void EnlargeJars();
  void OnDragEnd(Ref<ItemCandy> candy);
  void PutIn(const Ref<ItemCandy>& candy, const Ref<ItemObjectsJar>& jar);
  static void LetWordLookOut(const Ref<ItemObjectsJar>& jar);
  Routine GameFinishedSequence();
  void FeedTheGuide();
  void LetShopDance();
  bool IsAt(const Ref<ItemCandy>& candy, const Ref<ItemObjectsJar>& jar) const;
  Ref<ItemObjectsJar> JarOf(const Ref<ItemCandy>& candy) const;
};

}  // namespace lumo::Educational::Letters
