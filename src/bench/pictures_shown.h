#pragma once

namespace lumo {

// Of a minute in the sea lobby, in a real window on a monitor with 60 refreshes a second.
struct PicturesShown {
  int repeated = 0;  // refreshes without a new picture
  int lost = 0;      // pictures that the next one replaced before anybody saw them
};
PicturesShown CountPicturesShown();  // throws when there is no weston, which makes the monitor

}  // namespace lumo
