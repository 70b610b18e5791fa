#pragma once

#include "engine/engine.h"

namespace lumo {

// Things that drift by for ever: what leaves at one marker comes back at the other.
class MainLobbyParalex : public Component {
  FIELDS(Component, _content, _arrayParallaxElements, _parallaxSpeed, _maxJumpPointer, _minJumpPointer)
  void AddOffset(Vec2 offset) { _offset = offset; }  // joins the drift of every frame
  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  Ref<Transform> _content;
  std::vector<Ref<Transform>> _arrayParallaxElements;
  float _parallaxSpeed = -0.8f;
  Ref<Transform> _maxJumpPointer, _minJumpPointer;
  Vec2 _maxJumpPosition, _minJumpPosition, _startContentPosition, _delta, _offset;
};

}  // namespace lumo
