#pragma once

#include "educational/letters/cards/data_content.h"
#include "engine/puppet/puppet.h"

namespace lumo::Educational::Letters {

struct DataColorBalloon {
  Color color;  // of its burst
  Ref<Sprite> Sp;
  RECORD(color, Sp)
};

class ItemBallon_Finish : public Component {
  FIELDS(Component, swingPower, swingSpeed, PS_Blow, SR_Main, Text)
  enum class State { Free, Rising, Popped, Waiting };
  State state = State::Free;
  Ref<Label> Text;

  void SetData(const DataColorBalloon& look, Vec2 position, float delay, const std::string& letter);
  void Blow(bool noSound);
  void Hide();
  void OnUpdate() override;

 private:
  float swingPower = 0.5f, swingSpeed = 1.3f, speedY = 0;
  Ref<ParticleSystem> PS_Blow;
  Ref<SpriteRenderer> SR_Main;
  float _t = 0;  // the swing's phase, or what is left of a wait
  float _defaultX = 0;
  static inline PerRun<int> _ballonIndexes = 2;  // the next drawing order
};

// Sends waves of balloons, one in three with a letter of the card.
class BallonsController : public Component {
  FIELDS(Component, arrayBallons, arrayColors)
  Callback<bool> CallBackFinish;                // false for a popped letter, true when the child has lost interest
  Callback<Vec2, std::string> CallBack_Letter;  // popped there
  void Activate(const std::vector<std::string>& letters);
  void BlowAll();
  void OnUpdate() override;

 private:
  void SendWave();
  void Send(float x, float delay);
  void PopAt(Vec2 point);
  Ref<ItemBallon_Finish> GetFreeBalloon() const;
  int MaxAvailableBallons() const;

  std::vector<Ref<ItemBallon_Finish>> arrayBallons;
  std::vector<DataColorBalloon> arrayColors;
  std::vector<std::string> _arrayLetters;
  Vec2 _borderV;
  float _timeCount = 0, _timeMax = 0, _timeToClose = 0;
};

class FinishPoints : public Component {
  FIELDS(Component, disabledColor, enabledColor, Sprites)
  Color disabledColor, enabledColor;
  std::vector<Ref<Renderer>> Sprites;
  size_t points = 5;  // in use

  void SetTotalPoints(size_t count);  // the others are hidden
  void SetPoints(size_t filled);
  void OnWake() override { SetTotalPoints(points); }
};

// After a card's last gameplay: every letter balloon that is popped fills a point, until all are filled.
class SceneFinish : public Component {
  FIELDS(Component, SC_BallonsController, SC_FinishPoints, _guest, _animal, _wall)
  METHODS(Component, Trigger_ButtonClick_Home)
  Callback<bool> CallBack_Done;  // true when it was left by its home button

  void Activate(const std::vector<std::string>& letters);
  void Trigger_ButtonClick_Home();
  void Invite(const std::vector<CardPicture>& pictures);  // what the card showed dances, too
  void Hide();

 private:
  void OnBalloon(bool finish);
  void HangUp(Vec2 from, std::string letter);
  Routine Close();

  Ref<BallonsController> SC_BallonsController;
  Ref<FinishPoints> SC_FinishPoints;
  Ref<Transform> NewGuest(const Ref<Sprite>& sprite, float size);  // with its feet on its place

  Ref<SpriteRenderer> _guest;
  Ref<Puppet> _animal;  // comes instead of a picture that shows one of its kinds
  std::vector<Ref<Transform>> _guests;
  std::vector<Ref<Transform>> _wall;  // places for the popped letters, with a label in each
  size_t _balloonCount = 0;
};

}  // namespace lumo::Educational::Letters
