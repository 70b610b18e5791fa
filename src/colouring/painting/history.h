#pragma once

#include <deque>

#include "colouring/painting/elements.h"

namespace lumo::Colouring {

constexpr size_t kUndoDepth = 5;

struct ICommand {
  virtual ~ICommand() = default;
  virtual void Undo() = 0;
};

// Who did the last few things, strokes and stickers alike.
class CommandInvoker : public Component {
  FIELDS(Component)
  void AddCommand(const Ref<ICommand>& command);
  void Undo();
  void UndoHand(const Touch& finger);  // what others did that came down with it, as those of a flat hand do
  void Clear() { _arrayCommandBuffer.clear(); }

 private:
  struct Entry {
    Ref<ICommand> command;
    int finger;        // that did it, or ended what another one held
    double pressedAt;  // as it came down
  };
  std::deque<Entry> _arrayCommandBuffer;
};

// The last strokes of a picture. Undo draws all but the newest again; older ones are baked into the base textures.
class CommonBrushHistory {
 public:
  void Register(const Target& target);
  bool IsNewestOn(const Target& target) const;
  void Paint(const Stamps& stamps);  // they are drawn, and belong to the newest stroke
  void Undo();
  void Clear() {
    _arrayElementPaints.clear();
    _isBaked = false;
  }
  bool IsBlank() const { return _arrayElementPaints.empty() && !_isBaked; }

 private:
  struct PaintHistory : Target {
    Stamps stamps;
  };
  std::deque<PaintHistory> _arrayElementPaints;
  bool _isBaked = false;  // there were older ones
};

}  // namespace lumo::Colouring
