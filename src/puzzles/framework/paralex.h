#pragma once

#include "puzzles/framework/puzzle_balloons.h"

namespace lumo::Puzzles {

class ParalexSettings : public DataAsset {
  FIELDS(DataAsset, animationCurve, speed, worldLength, loopForeverWeight)
  Curve animationCurve{{0, 0}, {1, 1}};
  float speed = 5;
  float worldLength = 100;  // of one transition
  float loopForeverWeight = 0.9f;

  float Duration() const { return worldLength / speed; }
  float WayAfter(float seconds) const { return animationCurve.At(seconds / Duration()) * worldLength; }
};

// One layer of the world that rolls by between two rounds.
class Paralex : public Component {
  FIELDS(Component, paralexEnabled)
  bool paralexEnabled = true;
  virtual void Init() {}
  virtual void StartParalex() {}
  virtual void UpdateTime(float positionDelta) = 0;  // the whole way since the start, not a step
  virtual void EndParalex() {}
};

// Rolls its layers: once along the settings' curve, or for ever.
class ParalexManager : public Component {
  FIELDS(Component, arrayParalexes, paralexSettings)
  Event<> CallBack_EndParalex;

  void Init();
  void Activate(bool loopForever);
  void StopParalex() { SetEnabled(false); }
  void Hide();
  void OnUpdate() override;

 private:
  void EndParalax();
  std::vector<Ref<Paralex>> arrayParalexes;
  Ref<ParalexSettings> paralexSettings;
  float _time = 0;
  bool _loopForever = false;
};

// The old item leaves to the left as the new one comes from the right.
class ItemParalex : public Paralex {
  FIELDS(Paralex, startPosition)
  void SetCurrentObject(const Ref<Transform>& item);
  void StartParalex() override { UpdateTime(0); }
  void UpdateTime(float positionDelta) override;
  void EndParalex() override;

 private:
  Vec2 startPosition{100, 0};
  Ref<Transform> _previousElement, _currentItem;
};

// Things that leave at the left bound come back at the right one.
struct DataParalaxItem {
  Ref<Transform> itemTransform;  // their parent
  float initialWeight = 1;
  Vec2 initialPosition;  // the right bound, then the left one
  RECORD(itemTransform, initialWeight, initialPosition)

  void Start();
  void Roll(float way);

 private:
  std::vector<Ref<Transform>> _arrayMovables;
  std::vector<float> _arrayPositions;
};

class ElementParalex : public Paralex {
  FIELDS(Paralex, arrayDataParalexItems)
  void StartParalex() override;
  void UpdateTime(float positionDelta) override;

 private:
  std::vector<DataParalaxItem> arrayDataParalexItems;
};

// An endless belt of equal tiles, laid out from the leftmost one on.
class BackGroundParalex : public Paralex {
  FIELDS(Paralex, elements, weight, overlap)
  void Init() override;
  void StartParalex() override { _belt.Start(); }
  void UpdateTime(float positionDelta) override { _belt.Roll(positionDelta); }

 private:
  Ref<Transform> elements;
  float weight = 1;
  float overlap = 0;  // of neighbours, so that no seam shows
  DataParalaxItem _belt;
};

// Five balloons rise as the world rolls by.
class BalloonParalex : public Paralex {
  FIELDS(Paralex, speedWeight, PS_BalloonParticle, arrayBalloons, arrayColors, startPosition, endPosition, startPoint,
         padding, balloonUpSpeed)
  static constexpr size_t BALLOONCOUNT = 5;
  Event<int> OnBalloonShowed;
  Event<> OnBallonPopped;

  void Init() override;
  void StartParalex() override;
  void UpdateTime(float positionDelta) override;
  void EndParalex() override;

 private:
  float speedWeight = 1;
  Ref<ItemParticleSystem> PS_BalloonParticle;
  std::vector<Ref<ItemBalloon>> arrayBalloons;
  std::vector<Color> arrayColors;
  Vec2 startPosition{100, 0}, endPosition{-100, 0};  // who leaves past one comes back at the other
  Vec2 startPoint{9.55f, -5.59f}, padding{7, 2};
  float balloonUpSpeed = 5;  // seconds to their full height
  std::array<Vec2, BALLOONCOUNT> _arrayTargetPositions;
  float _upTimer = 0;
};

// A picture that repeats and scrolls within its own frame.
class ShaderParalexElement : public Component {
  FIELDS(Component, weight)
  void Init(const Ref<Material>& material);

 private:
  float weight = 1;
};

class ShaderParalex : public Paralex {
  FIELDS(Paralex, arrayShaderParalexElements, tileParalex)
  void Init() override;
  void UpdateTime(float positionDelta) override;
  void EndParalex() override { _lastTime = _time; }

 private:
  std::vector<Ref<ShaderParalexElement>> arrayShaderParalexElements;
  Ref<Material> tileParalex;
  float _lastTime = 0, _time = 0;
};

}  // namespace lumo::Puzzles
