#include "colouring/painting/painting_base.h"

#include "engine/input/finger.h"
#include "framework/core/json_handler.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Colouring {

// The gallery keeps so many pictures of a name: thrown paint must not push out drawings.
static std::string SheetName(GamePlayMode mode) {
  const std::string name(EnumName(mode));
  return StringUtils::InLowerCase(name.substr(0, name.find('_'))) + "_artboard";
}

Ref<ItemArtboard> PaintingBase::Show(const Ref<LayeredPicture>& page) {
  activeArtboard = SC_ArtboardGenerator->GetArtboard(SheetFor(page));
  activeArtboard->object->name = SheetName(gamePlayMode);
  hasBeenDrawn = false;
  Activate();
  StartRoutine(PaintingTutorial(0.8f));
  Prepare(page);
  return activeArtboard;
}

// As the voice says: it taps or draws.
void PaintingBase::ShowHow(ChildHelper& hand) const {
  const Vec3 middle = activeArtboard->Position(), half{3, 1};
  const bool isTapped = gamePlayMode == GamePlayMode::EASY_PAINTING || gamePlayMode == GamePlayMode::SPLASH_PAINTING;
  isTapped ? hand.Activate(middle) : hand.Activate(middle - half, middle + half);
}

Routine PaintingBase::PaintingTutorial(float startTime) {
  co_await Seconds(startTime);
  if (!hasBeenDrawn) ManagerSounds::PlayEffect(paintTutorialSound);
}

void PaintingBase::Clear() {
  LetGo();
  hasBeenDrawn = false;
  if (activeArtboard) activeArtboard->Clear();
}

void PaintingBase::OnUpdate() {
  if (Finger::Began()) {
    LetGo();
    if (Finger::IsOverUi()) return;
    _isTouched = true;
    Chime();
    _isDrawingStarted = Press(Finger::Place());
    return;
  }
  if (_isDrawingStarted) MoveTo(Finger::Place());
  if (Finger::IsUp()) LetGo();
  Chime();
}

// Not for a thumb that only holds the tablet.
void PaintingBase::Chime() {
  const bool chimes = _isTouched && IsBusy(Finger::Now());
  if (std::exchange(_chimes, chimes) == chimes) return;
  chimes ? void(ManagerSounds::PlayBackground(kPaintingSound, 0.3f))
         : ManagerSounds::StopSound(kPaintingSound, _soundFade);
}

void PaintingBase::LetGo() {
  if (std::exchange(_isDrawingStarted, false)) Release();
  _isTouched = false;
  Chime();
}

}  // namespace lumo::Colouring
