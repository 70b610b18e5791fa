#pragma once

#include "framework/ui/utils.h"

namespace lumo::Educational {

// Draws where the right answer lies. By mere chance it lies on one side five times running now and then, and a child
// learns to tap there: so what would come a third time is drawn again.
template <class Place>
class FairDraw {
 public:
  // `draw` deals the round, and tells where the right answer is then.
  template <class Draw>
  Place Next(Draw draw) {
    constexpr int kEnough = 30;  // where there is only one place
    Place place = draw();
    for (int tries = 0; _times == 2 && place == _last && tries < kEnough; ++tries) place = draw();
    _times = _times > 0 && place == _last ? 2 : 1;
    return _last = place;
  }
  Place Of(const std::vector<Place>& places) {
    return Next([&] { return Random::Element(places); });
  }

 private:
  Place _last{};
  int _times = 0;  // running: none, one or two
};

}  // namespace lumo::Educational
