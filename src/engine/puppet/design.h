#pragma once

#include <map>

#include "engine/animation/controller.h"
#include "engine/draw/sprite.h"

namespace lumo {

// A kind of puppet: its bones, what hangs on them and how they move. From content/.../puppets/<name>.json, described in
// docs/engine/puppets.md. Places are those of the drawing, in units from between the feet.
class PuppetDesign : public Asset {
 public:
  struct Bone {
    std::string parent, twin;  // a twin is made as its mirror image
    Vec2 at;
    float angle = 0;
    std::optional<Vec2> stretch;  // of its pictures and of the way to its children; its parent's unless told
    Vec3 gaze;                    // how far it goes in x and y, and turns, when the puppet looks at something
    bool upright = false;         // it doesn't turn with its parent: what a hand holds
    RECORD(parent, twin, at, angle, stretch, gaze, upright)

    std::string name;
    int parentIndex = -1;
    float side = 1;  // -1 in a twin: the same track moves both outwards
  };
  struct Slot {
    std::string bone;               // that of its own name unless told
    std::vector<std::string> bend;  // further bones, each the child of the last, that bend its picture
    std::string like;               // shows the attachment of the same name as that slot
    std::string before;             // drawn behind that slot, instead of in front of all so far
    Vec2 offset;                    // from the bone to the middle of a sprite that is attached,
    float size = 1.6f;              // and that sprite's longer side
    RECORD(bone, bend, like, before, offset, size)

    std::string name;
    std::vector<int> bones;
    int leader = -1;  // the slot it is like, or itself
  };
  struct Picture {
    std::string file;
    Rect area;
    Vec2 pixels;
    bool flipped = false;
    RECORD(file, area, pixels, flipped)

    Ref<Texture> texture;  // none in one that hides its slot
  };
  enum Channel { kX, kY, kAngle, kScaleX, kScaleY, kChannels };
  struct Clip {
    struct Move {
      int bone;
      Channel channel;
      Curve curve;
    };
    struct Change {
      int slot;
      std::vector<std::pair<float, Data>> steps;
    };
    std::string name;
    float length = 0;
    bool loop = false;
    std::vector<Move> moves;
    std::vector<Change> changes;
    std::vector<AnimationCall> calls;
  };

  std::vector<Bone> bones;  // parents first
  std::vector<Slot> slots;  // back to front
  std::map<std::string, Clip, std::less<>> clips;
  std::map<std::string, std::string, std::less<>> triggers;
  std::map<std::string, Picture> pictures;  // by "skin:slot.attachment", with or without the first and the last
  std::vector<std::string> skins;
  std::string skin;  // worn unless another is set

  int FindBone(std::string_view name) const;  // -1 when there is none
  int FindSlot(std::string_view name) const;
  const Clip* FindClip(std::string_view name) const;
  // The skin's own, else the common one, else none.
  const Picture* FindPicture(const std::string& skin, const Slot& slot, const std::string& attachment) const;
};

}  // namespace lumo
