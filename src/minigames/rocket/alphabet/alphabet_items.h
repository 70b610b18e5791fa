#pragma once

#include "engine/input/grip.h"
#include "framework/ui/item_particle_system.h"
#include "minigames/rocket/alphabet/alphabet_levels.h"
#include "toolkit/education/education_data.h"

// The things of the alphabet cars. Each moves by itself and reports to the game; none knows the plan of the levels.

namespace lumo::AlphabetCars {

class ManagerPoints : public Component {
  FIELDS(Component, Point_Ground)
  Ref<Transform> Point_Ground;  // on the road

  static float Edge_X();  // the right edge of the screen
  static float Edge_X_OUT() { return Edge_X() + 5; }
  static float GROUND_Y() { return _instance->Point_Ground->Position().y; }
  static Vec2 Point_BallonSpawn() { return {Edge_X_OUT(), 3}; }
  void OnWake() override { _instance = this; }

 private:
  static inline Ref<ManagerPoints> _instance;
};

// Drawn driving to the left.
class ItemCar_AlphabetCars : public Component {
  FIELDS(Component, GO_Shadow, TR_Body, TR_Point, TR_Roof, inSound)
  Ref<SceneObject> GO_Shadow;
  Ref<Transform> TR_Body, TR_Point, TR_Roof;  // balloons hold it at the point
  std::string inSound;
  static constexpr const char *kIsIn = "In", *kIsOut = "Out";

  void Init(Callback<std::string> report);  // kIsIn and kIsOut
  void MoveIn(float direction);             // 1: from the right
  void Face(float direction) { transform->SetLocalScale(Vec3{direction, 1, 1}); }
  void Jump();
  void MoveOut(bool lastOne);        // the last one drives further, and doesn't report
  void ParkAt(float x, float size);  // from the left edge
  void HangUnder(const Ref<Transform>& balloons);
  void ParentBack();
  void Hide();

 private:
  void StartIdle();

  Ref<Transform> _parentReff;
  Callback<std::string> callBack;
  float _bodyY = 0;
};

// A circle with a letter that is asked for.
class ItemQuestion_AlphabetCars : public Component {
  FIELDS(Component, PS_Blow, SR_FrontCircle, Text_Value)
  Ref<ItemParticleSystem> PS_Blow;
  Ref<SpriteRenderer> SR_FrontCircle;
  Ref<Label> Text_Value;
  std::string letter;   // empty once it is done
  bool isUsed = false;  // a right balloon is on its way

  void SetData(const std::string& text);
  void Activate();
  Routine Done(Ref<DataLocalItem> spoken, Color color);
};

class PanelQuestions_AlphabetCars : public Component {
  FIELDS(Component, arrayQuestions)
  std::vector<Ref<ItemQuestion_AlphabetCars>> arrayQuestions;
  Event<> Solved;    // all are done
  Event<> CallBack;  // and have been seen

  void SetData(const Letters& letters);
  void Activate() { StartRoutine(DeplayShow()); }
  Ref<ItemQuestion_AlphabetCars> CheckEqual(const std::string& text);  // claims the circle that it finds
  Ref<ItemQuestion_AlphabetCars> GetFirstFree() const;
  void CheckFinish();
  void Hide();

 private:
  Routine DeplayShow();
  bool AllPoped() const;
};

// A letter to answer with. It follows the finger that pressed it, and is tapped when that lifts on it.
class AnswerButton : public Component {
  FIELDS(Component, buttonCollider2D, Text_Value, Particle, freeOfUI)
  Ref<Collider> buttonCollider2D;
  Ref<Label> Text_Value;
  Ref<ItemParticleSystem> Particle;
  bool freeOfUI = false;  // it answers under the user interface, too
  bool buttonEnabled = false;
  std::string answerID;
  Callback<> onClick;

  void Hide();
  void OnUpdate() override;

 private:
  virtual void ShowPressed(bool pressed) = 0;
  bool IsUnder(const Touch& finger) const;
  Grip _finger{this};
  bool _isPressed = false;
};

// As a balloon.
class ButtonAnswerNew_AlphabetCars : public AnswerButton {
  FIELDS(AnswerButton, SR_Body, Tr_Balloon, Tr_BalloonContent)
  Ref<SpriteRenderer> SR_Body;
  Ref<Transform> Tr_Balloon, Tr_BalloonContent;  // the first is scaled and flies, the second swings

  void SetData(const Ref<DataLocalItem>& item, Color color);
  void Activate();
  void PlayCorrect(const Ref<ItemQuestion_AlphabetCars>& circle) { StartRoutine(FlyInto(circle)); }
  void PlayWrong();

 private:
  void Swing();
  void ShowPressed(bool pressed) override;
  Routine FlyInto(Ref<ItemQuestion_AlphabetCars> circle);

  Ref<DataLocalItem> _item;
};

class PanelAnswers_AlphabetCars : public Component {
  FIELDS(Component, arrayButtonAnswers)
  std::vector<Ref<ButtonAnswerNew_AlphabetCars>> arrayButtonAnswers;
  Event<Ref<ButtonAnswerNew_AlphabetCars>> CallBack;  // tapped

  void Init();
  void SetData(const std::vector<Ref<DataLocalItem>>& letters, const std::vector<Color>& colors);
  void Activate();
  Ref<ButtonAnswerNew_AlphabetCars> GetButton(const std::string& text) const;  // the first that can be tapped
  void Hide();

 private:
  size_t _count = 0;
};

// One of the balloons that carry a car, or one that only bobs.
class ItemBalloon_AlphabetCars : public Component {
  FIELDS(Component, colliderBalloon, PS_Blow, SR_Balloon, GO_Content, Text_Value, balloonType, amplitudeY,
         amplitudeSpeed)
  Ref<Collider> colliderBalloon;
  Ref<ItemParticleSystem> PS_Blow;
  Ref<SpriteRenderer> SR_Balloon;
  Ref<SceneObject> GO_Content;
  Ref<Label> Text_Value;
  Ref<DataLocalItem> letter;  // none once it is popped
  int balloonType = 0;        // any other is decoration
  float amplitudeY = 0.3f, amplitudeSpeed = 1.5f;

  void SetData(const Ref<DataLocalItem>& item, Color color);
  void PopBalloon();  // its string goes with it
  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  float _time = 0;
};

// Drifts to and fro with a car under it, and falls when its last balloon is popped.
class ItemFalling_AlphabetCars : public Component {
  FIELDS(Component, gravity, speedX, amplitudeY, amplitudeSpeed, rotationForce, arrayBalloons)
  float gravity = 24, speedX = 2.6f, amplitudeY = 0.4f, amplitudeSpeed = 1.6f, rotationForce = 4;
  std::vector<Ref<ItemBalloon_AlphabetCars>> arrayBalloons;
  Event<> Popped;        // the last balloon
  Event<> CallBackFall;  // landed

  void SetData(const std::vector<Ref<DataLocalItem>>& letters, const std::vector<Color>& colors);
  void AddVehicle(const Ref<ItemCar_AlphabetCars>& vehicle);
  void Activate(Vec2 from);
  bool TryPop(const std::string& letter);  // the first balloon that carries it
  bool AllPoped() const;
  void OnUpdate() override;

 private:
  void PopTouched();
  void Drift();
  void Fall();

  Ref<ItemCar_AlphabetCars> vehicleItem;
  float _yValue = 0, _time = 0, _fallSpeed = 0;
  float _direction = 1;  // to the left
};

}  // namespace lumo::AlphabetCars
