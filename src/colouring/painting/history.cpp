#include "colouring/painting/history.h"

#include "engine/input/finger.h"

namespace lumo::Colouring {

REGISTER_TYPE(CommandInvoker)

void CommandInvoker::AddCommand(const Ref<ICommand>& command) {
  _arrayCommandBuffer.push_back({command, Finger::Now().fingerId, Finger::Now().beganAt});
  if (_arrayCommandBuffer.size() > kUndoDepth) _arrayCommandBuffer.pop_front();
}

void CommandInvoker::Undo() {
  if (_arrayCommandBuffer.empty()) return;
  _arrayCommandBuffer.back().command->Undo();
  _arrayCommandBuffer.pop_back();
}

void CommandInvoker::UndoHand(const Touch& finger) {
  auto isOfHand = [&](const Entry& entry) {
    return entry.finger != finger.fingerId && std::abs(entry.pressedAt - finger.beganAt) < Input::kLanding;
  };
  while (!_arrayCommandBuffer.empty() && isOfHand(_arrayCommandBuffer.back())) Undo();
}

void CommonBrushHistory::Register(const Target& target) {
  _arrayElementPaints.push_back({target, {}});
  if (_arrayElementPaints.size() <= kUndoDepth) return;
  const PaintHistory& oldest = _arrayElementPaints.front();
  oldest.element->Render(oldest.stamps, oldest.region, oldest.element->baseTexture);
  _arrayElementPaints.pop_front();
  _isBaked = true;
}

bool CommonBrushHistory::IsNewestOn(const Target& target) const {
  if (_arrayElementPaints.empty()) return false;
  const Target& newest = _arrayElementPaints.back();
  return newest.element == target.element && newest.region.dataID == target.region.dataID;
}

void CommonBrushHistory::Paint(const Stamps& stamps) {
  PaintHistory& stroke = _arrayElementPaints.back();
  stroke.element->Render(stamps, stroke.region, stroke.element->currentTexture);
  stroke.stamps.Append(stamps);
}

void CommonBrushHistory::Undo() {
  if (_arrayElementPaints.empty()) return;
  const Target undone = _arrayElementPaints.back();
  _arrayElementPaints.pop_back();
  undone.element->TakePaintOff(undone.region);
  for (const PaintHistory& stroke : _arrayElementPaints) {
    if (stroke.element == undone.element && stroke.region.dataID == undone.region.dataID)
      stroke.element->Render(stroke.stamps, stroke.region, stroke.element->currentTexture);
  }
}

}  // namespace lumo::Colouring
