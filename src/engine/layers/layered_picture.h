#pragma once

#include <vector>

#include "engine/draw/renderer.h"
#include "engine/query/collider.h"

namespace lumo {

// A picture of a layers.json, to be coloured, greyed or cut: Assets::Find<LayeredPicture>("cow"), or all of a section
// with Assets::LoadLabel. No pixels are read until a renderer has them. Places are in units from the picture's middle.
class LayeredPicture : public Asset {
 public:
  struct Region {
    Ref<Sprite> sprite;                    // white, with its pivot on the spot; all regions share one texture
    Vec2 spot;                             // well inside: where a hand points, or a finger hits it for sure
    int slot = 0;                          // of its colour
    std::vector<std::vector<Vec2>> paths;  // from the spot: its edge, then holes. No two regions overlap
    bool isClickable = true;               // on a page
    bool isHidden = false;                 // in the finished picture
  };

  Vec2 size;
  std::vector<Region> regions;                // back to front
  std::vector<Color> colors;                  // by slot; 0 is white and no region's: the slot of the details
  Ref<Sprite> details;                        // what is too small to be a region, in its colours, in front of them
  Ref<Sprite> outline;                        // like the details, with its pivot on the picture's middle
  Ref<Sprite> thumbnail, blankThumbnail;      // in colours; outlined, and not coloured yet
  std::vector<std::vector<Vec2>> silhouette;  // around each separate piece, the largest first
  Rect hero;                                  // of a scene: who it is about
  std::vector<Rect> eyes;                     // the hero's, two at most
  Ref<Sprite> behind;  // of a page: in blue the hero, in red and green where the paint lies that goes on behind him

  enum class Look { Colored, Blank };
  struct Objects {
    std::vector<Ref<SpriteRenderer>> regions;  // each with a PolygonCollider
    Ref<SpriteRenderer> details, outline;      // no outline when coloured
  };
  // An object for each layer, with order numbers from 0 up: give the parent a SortingGroup.
  Objects Assemble(const Ref<Transform>& parent, Look look) const;
};

}  // namespace lumo
