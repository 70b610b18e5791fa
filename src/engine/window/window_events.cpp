#include <SDL2/SDL.h>

#include <vector>

#include "engine/core/per_run.h"
#include "engine/input/input.h"
#include "engine/phases.h"
#include "engine/ui/input_field.h"
#include "engine/window/display.h"
#include "engine/window/window.h"

namespace lumo {

namespace {

constexpr SDL_FingerID kMouse = -1, kNobody = -2;

// Small numbers for the fingers that are down, reused once they lift.
class FingerNumbers {
 public:
  int Take(SDL_FingerID finger) {
    if (int known = Find(finger); known >= 0) return known;
    if (Find(kNobody) < 0) fingers_.push_back(kNobody);
    int number = Find(kNobody);
    fingers_[static_cast<size_t>(number)] = finger;
    return number;
  }
  int Find(SDL_FingerID finger) const {
    auto found = std::ranges::find(fingers_, finger);
    return found == fingers_.end() ? -1 : static_cast<int>(found - fingers_.begin());
  }
  void Free(SDL_FingerID finger) {
    if (int known = Find(finger); known >= 0) fingers_[static_cast<size_t>(known)] = kNobody;
  }

 private:
  std::vector<SDL_FingerID> fingers_;
};

FingerNumbers numbers;

Vec2 MousePlace(int x, int y) {
  const float pixels = Display::Get()->PixelsPerPoint();
  return {static_cast<float>(x) * pixels, WindowSize().y - static_cast<float>(y) * pixels};
}

Vec2 FingerPlace(const SDL_TouchFingerEvent& event) { return WindowSize() * Vec2{event.x, 1 - event.y}; }

// The bars take no touch, and a finger that moves onto them stays at the picture's edge.
void Press(SDL_FingerID finger, Vec2 inWindow) {
  const Rect picture = PictureInWindow();
  if (picture.Contains(inWindow)) Input::Press(numbers.Take(finger), inWindow - picture.Min());
}

void Move(SDL_FingerID finger, Vec2 inWindow) {
  const Rect picture = PictureInWindow();
  const Vec2 place = inWindow - picture.Min();
  Input::MoveTo(numbers.Find(finger),
                {std::clamp(place.x, 0.0f, picture.width), std::clamp(place.y, 0.0f, picture.height)});
}

void Lift(SDL_FingerID finger) {
  Input::Release(numbers.Find(finger));
  numbers.Free(finger);
}

// Nobody tells of the fingers' end.
void LoseTouches() {
  numbers = {};
  CancelAllTouches();
}

void Paste() {
  char* text = SDL_GetClipboardText();
  if (text) PasteText(text);
  SDL_free(text);
}

void OnKey(const SDL_KeyboardEvent& event) {
  const SDL_Keysym& key = event.keysym;
  const bool isShift = key.mod & KMOD_SHIFT, isControl = key.mod & (KMOD_CTRL | KMOD_GUI);
  switch (key.sym) {
    case SDLK_BACKSPACE: return EraseTyped();
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return SubmitTyped();
    case SDLK_F11:
      if (!event.repeat) Display::Get()->ToggleFullScreen();  // else it flickers under a small hand
      return;
    case SDLK_TAB: return MoveToNextField(isShift);
    case SDLK_v:
      if (isControl) Paste();
      return;
    case SDLK_INSERT:
      if (isShift) Paste();
      return;
  }
}

void OnWindow(const SDL_WindowEvent& event) {
  switch (event.event) {
    case SDL_WINDOWEVENT_FOCUS_GAINED: return App::SetFocused(true);
    case SDL_WINDOWEVENT_FOCUS_LOST:
      numbers = {};  // nobody tells of fingers that lift meanwhile
      return App::SetFocused(false);
    case SDL_WINDOWEVENT_CLOSE: return App::Quit();  // SDL_QUIT comes with the last window only
  }
}

// Phones have one on the screen.
void ShowKeyboard(bool show) {
  if (show == (SDL_IsTextInputActive() == SDL_TRUE)) return;
  show ? SDL_StartTextInput() : SDL_StopTextInput();
}

void OnEvent(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT: return App::Quit();
    case SDL_APP_WILLENTERBACKGROUND: return App::SetPaused(true);
    case SDL_APP_DIDENTERFOREGROUND: return App::SetPaused(false);
    case SDL_WINDOWEVENT: return OnWindow(event.window);
    case SDL_KEYDOWN: return OnKey(event.key);
    case SDL_TEXTINPUT: return TypeText(event.text.text);
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button == SDL_BUTTON_LEFT) Press(kMouse, MousePlace(event.button.x, event.button.y));
      return;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) Lift(kMouse);
      return;
    case SDL_MOUSEMOTION: return Move(kMouse, MousePlace(event.motion.x, event.motion.y));
    case SDL_FINGERDOWN: return Press(event.tfinger.fingerId, FingerPlace(event.tfinger));
    case SDL_FINGERMOTION: return Move(event.tfinger.fingerId, FingerPlace(event.tfinger));
    case SDL_FINGERUP: return Lift(event.tfinger.fingerId);
    case SDL_USEREVENT: return LoseTouches();  // from TakenTouches
  }
}

// Not every desktop has an event for it.
void RestWhileMinimised() {
  static PerRun<bool> wasMinimised;
  const bool isMinimised = Display::Get()->IsMinimised();
  if (isMinimised == wasMinimised) return;
  wasMinimised = isMinimised;
  App::SetPaused(isMinimised);
}

}  // namespace

void RaiseWindow() {
  if (Display::Get()) Display::Get()->Raise();
}

void AwaitWindow() {
  constexpr int kMilliseconds = 200;
  SDL_WaitEventTimeout(nullptr, kMilliseconds);
}

void DressWindow(const std::string& title, const Pixels& icon) {
  if (Display::Get()) Display::Get()->Dress(title, icon);
}

int AwaitRefresh() { return Display::Get() ? Display::Get()->AwaitRefresh() : 0; }

void PollWindow() {
  if (!Display::Get() || !Display::Get()->IsSeen()) return;
  SDL_Event event;
  while (SDL_PollEvent(&event)) OnEvent(event);
  RestWhileMinimised();
  Display::Get()->TellSize();  // not every change comes with an event, and some come before they are done
  ShowKeyboard(static_cast<bool>(InputField::Focused()));
}

}  // namespace lumo
