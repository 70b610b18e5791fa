#pragma once

#include "engine/engine.h"
#include "engine/puppet/puppet.h"
#include "modules/occupations/event_controller.h"
#include "modules/occupations/scene_services.h"

namespace lumo::Occupations {

// The numbers are stored.
enum class CharacterType {
  Undifined,
  Astro,
  Cook,
  Farmer,
  Fireman,
  Footballer,
  Nurse,
  Plumber,
  PoliceMan,
  Singer,
  Vet,
  End
};
enum class Gender { Unidentified, Female, Male, End };
enum class CharacterAnimState { Blink, Greeting, Idle, Negative, Positive, Thinking, End };

// How the scenes tell each other who was chosen: an enumeration's number, as JSON text.
struct PrefManager {
  static constexpr const char *kCharacter = "selected_character", *kGender = "selected_character_gender";

  template <class T>
  static T GetValue(std::string_view key) {
    return static_cast<T>(GetNumber(key));
  }
  template <class T>
  static void SetValue(std::string_view key, T value) {
    Preferences::SetString(key, std::to_string(static_cast<int>(value)));
  }

 private:
  static int GetNumber(std::string_view key);
};

// Its place, size and turn count from the middle of what casts it.
struct ObjectShadow {
  Ref<Sprite> ShadowSprite;  // none: the usual one, below the thing
  Color ShadowColor;
  Vec3 ShadowLocalPosition, ShadowLocalScale{1, 1, 1};
  float ShadoLocalRotation = 0;  // degrees
  RECORD(ShadowSprite, ShadowColor, ShadowLocalPosition, ShadowLocalScale, ShadoLocalRotation)
};

// A tool. It stands with the middle of its lower edge on its foot.
struct CharacterObjectInfo {
  static constexpr int kRestingSortOrder = 5;  // right above the parts of its silhouette
  Ref<Sprite> sprite, whiteSprite;
  std::string descriptionClipName;
  float size = 3;         // its longer side
  Vec2 characterFoot;     // in the first place; where it works, its trade's TradeWork tells
  bool flies = false;     // in the first place, so it has no shadow there
  bool HasShadow = true;  // at work: none for what is turned about there

  // At work, too.
  float LocalRotation = 0;             // degrees
  float ScaleFactor = 1.05f;           // while it is held, and of its silhouette below it
  float DraggableScaleDownFactor = 1;  // once it was taken from the bar
  Ref<Sprite> strokeSprite;            // around it in the bar; none: its silhouette
  Vec3 StrokeLocalScale{1, 1, 1};
  float vfxScaleFactor = 1;  // of the stars when it arrives
  float ColliderSizeReduceMult = 0.25f;
  bool PositionWithPivot = true;  // its silhouette grows from the lower edge, else from the middle
  int RestingSortOrder = kRestingSortOrder;
  float shadowOffsetValue = 0.1f;
  ObjectShadow ObjectShadowData;
  RECORD(sprite, whiteSprite, descriptionClipName, size, characterFoot, flies, HasShadow, LocalRotation, ScaleFactor,
         DraggableScaleDownFactor, strokeSprite, StrokeLocalScale, vfxScaleFactor, ColliderSizeReduceMult,
         PositionWithPivot, RestingSortOrder, shadowOffsetValue, ObjectShadowData)

  float ScaleFor(float longerSide) const { return longerSide / std::max(sprite->Size().x, sprite->Size().y); }
  float Scale() const { return ScaleFor(size); }
  Vec2 CenterOver(Vec2 foot) const { return foot + Vec2{0, sprite->Size().y * Scale() / 2}; }
};

// Furniture and bystanders.
struct OtherSptriteInfo {
  Ref<Sprite> sprite;
  Ref<PuppetDesign> pet;  // in place of a picture, its feet on the position
  Vec2 position;
  Vec3 scale{1, 1, 1};
  int order = 0;
  bool shouldRenderAfterCutOuts = false, HasShadow = false;
  ObjectShadow ObjectShadowData;
  RECORD(sprite, pet, position, scale, order, shouldRenderAfterCutOuts, HasShadow, ObjectShadowData)
};

struct Place {
  Ref<Sprite> backgroundSprite;
  std::string clipName;  // music in place of the scene's
  std::vector<OtherSptriteInfo> otherSprites;
  RECORD(backgroundSprite, clipName, otherSprites)
};

// All there is to one trade.
class CharacterModel : public DataAsset {
  FIELDS(DataAsset, _type, gender, design, skin, CharacterThumbnailSprite, clipName, descriptionClipName,
         characterPlace, playPlace, objectInfos, work)
 public:
  CharacterType _type = CharacterType::Undifined;
  Gender gender = Gender::Unidentified;
  Ref<PuppetDesign> design;
  std::string skin;
  Ref<Sprite> CharacterThumbnailSprite;
  std::string clipName, descriptionClipName;  // who I am, and what I do
  Place characterPlace, playPlace;
  std::vector<CharacterObjectInfo> objectInfos;
  std::string work;  // the template of its TradeWork
};

// The module's trades; it stands in the module's scene.
class Trades : public Component {
  FIELDS(Component, CharacterModels)
 public:
  static std::vector<Ref<CharacterModel>> All();
  static Ref<CharacterModel> Of(CharacterType type);
  static Ref<CharacterModel> Selected();  // none when the preference names nobody

 private:
  std::vector<Ref<CharacterModel>> CharacterModels;
};

// A trade's figure, moved by the name of an action.
class CharacterSpineAnimator : public Component {
  FIELDS(Component, puppet)
 public:
  Ref<Puppet> puppet;
  void Dress(const CharacterModel& model);
  float TryPlayAnimation(CharacterAnimState state);  // its seconds; it ends in idling
  void PlayRandomAnimation();
};

// Draws a place.
class PlaceView : public Component {
  FIELDS(Component, _background, _otherSprite, _shadow, _pet)
 public:
  void Show(const Place& place);
  void ClearObjects();  // all but the backdrop
  void OnEnable() override { EventController::OnObjectsCreationCompleted.AddListener(this, &PlaceView::CreateObjects); }
  void OnDisable() override {
    EventController::OnObjectsCreationCompleted.RemoveListener(this, &PlaceView::CreateObjects);
  }

 private:
  void CreateObjects() { StartRoutine(ShowLateSprites()); }
  Routine ShowLateSprites();  // those that wait for the silhouettes
  void Create(const OtherSptriteInfo& info);
  void CreatePet(const OtherSptriteInfo& info);

  Place _place;
  Ref<SpriteRenderer> _background, _otherSprite, _shadow;
  Ref<Puppet> _pet;
  std::vector<Ref<Transform>> _objects;
};

// Of a thing whose middle is the shadow's parent.
void LayShadowUnder(const Ref<SpriteRenderer>& shadow, Vec2 size, const ObjectShadow& own = {});

}  // namespace lumo::Occupations
