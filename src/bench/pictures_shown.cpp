/*
 * Runs the sea lobby for a minute in a Wayland window and works out from the compositor's frame
 * callbacks how evenly its pictures arrived. PictureWatch asks for a callback in each update and
 * collects the times in takenAt; when the run has ended, Count turns the gaps between them into
 * repeated and lost pictures.
 */
#include "bench/pictures_shown.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>
#include <wayland-client.h>

#include <algorithm>
#include <vector>

#include "bench/invitation.h"
#include "bench/unseen_desktop.h"
#include "engine/engine.h"
#include "engine/player/player.h"

namespace lumo {

namespace {

// Asks for each picture when the desktop has taken it.
class PictureWatch : public Component {
 public:
  void OnFirstFrame() override {
    SDL_SysWMinfo system;
    // SDL needs the version filled in before it is asked for the window's details.
    SDL_VERSION(&system.version);
    if (!SDL_GetWindowWMInfo(SDL_GL_GetCurrentWindow(), &system) || system.subsystem != SDL_SYSWM_WAYLAND)
      throw std::runtime_error("the window isn't on the unseen monitor");
    window_ = system.info.wl.surface;
  }
  void OnUpdate() override {
    static constexpr wl_callback_listener kListener = {[](void*, wl_callback* taken, uint32_t milliseconds) {
      // A frame callback fires once, so it is destroyed here and the next update asks anew.
      wl_callback_destroy(taken);
      takenAt.push_back(milliseconds);
    }};
    wl_callback_add_listener(wl_surface_frame(window_), &kListener, nullptr);
  }

  // Static, because the listener captures nothing and is given no user data.
  static inline PerRun<std::vector<uint32_t>> takenAt;

 private:
  wl_surface* window_ = nullptr;
};

PicturesShown Count(const std::vector<uint32_t>& takenAt) {
  constexpr double kRefresh = 1000.0 / 60;
  PicturesShown shown;
  for (size_t i = 1; i < takenAt.size(); ++i) {
    // Times of 0, 17, 50 and 50 give 1, 2 and 0 refreshes: nothing, one repeated, one lost.
    const long refreshes = std::lround((takenAt[i] - takenAt[i - 1]) / kRefresh);
    refreshes == 0 ? ++shown.lost : shown.repeated += static_cast<int>(refreshes - 1);
  }
  return shown;
}

}  // namespace

PicturesShown CountPicturesShown() {
  constexpr float kMinute = 60;
  // Made before the player, so that the window opens on it, and destroyed after the player.
  const UnseenMonitor monitor;
  Player player({.width = 320, .height = 180, .seed = 1});  // how fast it draws is another figure
  DeclineTheInvitation();
  if (!player.LoadScene("Main") || !player.WaitUntil([] { return Scenes::IsLoaded("SeaLobby"); }))
    throw std::runtime_error("no lobby opens");
  player.Wait(4);
  Ref<PictureWatch> watch = SceneObject::Create("Watch")->Add<PictureWatch>();
  watch->CallLater(kMinute, App::Quit);
  player.Running().Run();
  return Count(PictureWatch::takenAt);
}

}  // namespace lumo
