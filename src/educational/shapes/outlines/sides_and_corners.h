#pragma once

#include "educational/counting/counting_items.h"
#include "educational/framework/click_game.h"
#include "educational/framework/fair_draw.h"

namespace lumo::Educational::Shapes::Outlines {

// One side or one corner, with the number that it gets when counted.
class ShapeSideCorner : public Component {
  FIELDS(Component, _sideRenderer, _sideText, _isSide, _visitor)

  void Init() { _defScale = _sideRenderer->transform->LocalScale(); }
  void SetColor(Color col) { _sideRenderer->color = Darker(col, 0.1f); }
  void ScaleSide(float scaleAdditionalValue, float time, Ease ease, Callback<> AfterScaleEvent = {});
  void ScaleCorner(bool scaleUp, float time, Ease ease);
  void Count(float time, Ease ease);
  void BlinkSides(float time, Ease ease);
  void HideNumber() { Tween::Scale(_sideText, 0.0f, 0.2f); }  // for good: its shape may come back for the party

 private:
  Ref<SpriteRenderer> _sideRenderer;  // a side's runs along y
  Ref<Label> _sideText;
  Ref<Transform> _visitor;  // flies to a counted corner
  bool _isSide = false;
  Vec3 _defScale;
};

class ItemShapeWithSides : public Component {
  FIELDS(Component, _shapeSideList, _shapeCornerList, _shapeRenderer, _shapeContentTR, _shapeID)

  const std::string& GetID() const { return _shapeID; }
  int GetCornerAndSideCount() const { return static_cast<int>(_shapeSideList.size()); }
  void Init();
  void SetColor(const std::string& colorHtml);
  void Spawn(float time, Ease SpawnEase);
  void Hide(float time, Ease SpawnEase);
  void HelperBlink(bool blinkSides, Callback<> AfterBlinkEvent = {});
  bool IsBlinking() const { return _blinking.IsRunning(); }
  void LightUp(bool side, size_t number);
  bool IsAt(Vec2 point) const { return _shapeRenderer->WorldBounds().Contains(point); }
  void PrepareForCounting(bool useSides);
  Routine CountSidesAndCorners(bool countSides);
  void WakeUp(const Ref<Transform>& face);
  void HideCorners();  // with whoever sits there

 private:
  Routine BlinkSides(Callback<> AfterBlinkEvent);
  Routine BlinkCorners(Callback<> AfterBlinkEvent);

  std::vector<Ref<ShapeSideCorner>> _shapeSideList, _shapeCornerList;  // in counting order
  Ref<SpriteRenderer> _shapeRenderer;
  Ref<Transform> _shapeContentTR;
  std::string _shapeID;
  RoutineHandle _blinking;
};

struct SidesAndCornersTD {
  float DelayBeforeRoundStart = 0.3f, ShapeSpawnTime = 0.4f, DelayAfterShapeSpawn = 0.5f;
  float AnswerSpawnTime = 0.4f, DelayAfterAnswerSpawn = 0.5f, DelayBeforeRoundEnd = 1.2f, DelayBeforeShapeHide = 1;
  float ShapeHideTime = 0.4f, DelayAfterHide = 0.5f, AnswerHideTime = 0.4f, DelayAfterAnswerHide = 0.5f;
  Ease ShapeSpawnEase = Ease::InSine, AnswerSpawnEase = Ease::InSine;
  Ease ShapeHideEase = Ease::InSine, AnswerHideEase = Ease::OutSine;
  Ref<AudioClip> ShapeSpawnSound, AnswerSpawnSound, ShapeHideSound, AnswerHideSound;
  RECORD(DelayBeforeRoundStart, ShapeSpawnTime, ShapeSpawnEase, ShapeSpawnSound, DelayAfterShapeSpawn, AnswerSpawnTime,
         AnswerSpawnEase, AnswerSpawnSound, DelayAfterAnswerSpawn, DelayBeforeRoundEnd, DelayBeforeShapeHide,
         ShapeHideTime, ShapeHideEase, ShapeHideSound, DelayAfterHide, AnswerHideTime, AnswerHideEase, AnswerHideSound,
         DelayAfterAnswerHide)
};

// How many sides has the shape, or how many corners? After the right number the shape counts them aloud. With its sides
// it wakes up and joins its class; on each corner lands a bird, and together they carry the shape away. In the end all
// of them are back, and dance.
class Game_SidesAndCorners : public EducationalGamesCommonMethodsBase {
  FIELDS(EducationalGamesCommonMethodsBase, _tweaker, _shapeSidesList, _answerList, _sidesPicture, _cornersPicture,
         _face, _classPlaces, _dancePlaces)
  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;
  void OnUpdate() override;

 private:
  void Init() override;
  void PrepareRound() override;
  Routine RoundStartSequence() override;
  Routine RoundEndSequence() override;
  void OnClickableClicked(Ref<ItemClickableBase> clickable) override;
  void ChooseAnswers();
  void SetRoundOpen(bool open) override;
  void Ask();
  Routine CountWhatIsAsked() override;
  void JoinClass();
  void FlyAway();
  void MeetForTheDance();

  SidesAndCornersTD _tweaker;
  std::vector<Ref<ItemShapeWithSides>> _shapeSidesList;
  std::vector<Ref<Counting::Item_Answer>> _answerList;
  Ref<Sprite> _sidesPicture, _cornersPicture;  // for the guide's bubble
  Ref<Transform> _face;
  std::vector<Ref<Transform>> _classPlaces, _dancePlaces;  // who waits there; who dances, and how large
  std::vector<Ref<ItemShapeWithSides>> _class;             // whoever was counted
  std::vector<std::string> _colorList = {"#8bff85", "#4dfc8b", "#79f4ff", "#dc7dff", "#ffa5a5",
                                         "#8896ff", "#ffb555", "#fff000", "#C6F77E", "#BA46F4"};
  std::vector<std::string> _shapeIDList;  // one for each round
  Ref<ItemShapeWithSides> _currentShape;
  FairDraw<Ref<Counting::Item_Answer>> _rightAnswer;
  static constexpr float _idleToShowHelp = 4;
  float _idleTime = 0;
  bool _useSides = false;
};

}  // namespace lumo::Educational::Shapes::Outlines
