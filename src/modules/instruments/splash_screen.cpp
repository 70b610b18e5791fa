/*
 * Waits for the set delay after the first frame, then loads targetScene.
 */
#include "modules/instruments/splash_screen.h"

namespace lumo::Instruments {

REGISTER_TYPE(SplashScreen)

void SplashScreen::OnFirstFrame() {
  CallLater(delay, {this, [this] { Scenes::LoadAlone(targetScene); }});
}

}  // namespace lumo::Instruments
