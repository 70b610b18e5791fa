#include "puzzles/colouring/color_fill.h"

#include <span>

#include "framework/ui/utils.h"
#include "puzzles/scene/touch_input.h"
#include "toolkit/effects/effects.h"

namespace lumo::Puzzles {

REGISTER_TYPE(Puzzle_ColorFillSimple)
REGISTER_TYPE(Puzzle_ColorFill)

void FillRound::Blank(Color color) {
  _filledLayers.clear();
  _currentClickCount = 0;
  _isTouched = false;
  currentObject->SetOutlineActive(true);
  for (Layer& layer : currentObject->arrayLayers)
    if (layer.collider) layer.renderer->color = color;
}

void FillRound::Activate() { StartRoutine(StartTutorial()); }

void FillRound::OnUpdate() {
  const bool rubs = CanBeRubbed() && CrossPlatformInputRoreDiziro::InputHold;
  if (!IsPlaying() || (!rubs && !CrossPlatformInputRoreDiziro::InputClick)) return;
  Vec2 finger = CrossPlatformInputRoreDiziro::InputWorldPosition;
  if (Ref<Collider> front = Query::At(finger); front && front->Get<ButtonPhysics>()) return;  // a colour is picked
  const Layer* touched = currentObject->LayerNear(finger);
  if (!touched || (rubs && _filledLayers.contains(touched->index))) return;
  for (Layer& layer : currentObject->arrayLayers)
    if (layer.index == touched->index) layer.renderer->color = ColorFor(layer);
  _filledLayers.insert(touched->index);
  ++_currentClickCount;
  _isTouched = true;
  handShowing->Stop();
  Reward(finger);
  CheckScore();
}

void FillRound::CheckScore() {
  if (!FirstUnfilled() || GivesUp()) ReportDone();
}

const Layer* FillRound::FirstUnfilled() const {
  for (const Layer& layer : currentObject->arrayLayers)
    if (layer.collider && !_filledLayers.contains(layer.index)) return &layer;
  return nullptr;
}

Routine FillRound::StartTutorial() {
  for (;;) {
    co_await Seconds(halpingHandtime);
    const Layer* left = FirstUnfilled();
    if (std::exchange(_isTouched, false) || !left) continue;
    const char* reminder = Utils::GetRandomBoolean() ? "fx_tx_thereissomethingleft" : "fx_tx_somethings_missing";
    SayHint(_filledLayers.empty() ? handShowingSound : reminder);
    co_await AnimationTutorialHand(left->renderer->Position());
  }
}

// From below at first; a reminder points from the right.
Tween FillRound::AnimationTutorialHand(Vec2 part) {
  return _filledLayers.empty() ? handShowing->Tap(part - Vec2{0, 0.3f}) : handShowing->Tap(part + Vec2{0.5f, 0}, 90);
}

Color Puzzle_ColorFillSimple::ColorFor(const Layer& layer) const {
  return currentObject->picture->colors.at(static_cast<size_t>(layer.index));
}

// ---- with a picker

// The line for what every child calls by one name; what lies between is picked in silence.
static const char* NameOf(Color shade) {
  struct Range {
    const char* line;
    float leastHue, mostHue, leastSaturation, mostSaturation, leastValue, mostValue;
  };
  static constexpr Range named[] = {
      {"fx_tx_color_red", -15, 12, 0.55f, 1, 0.8f, 1},     {"fx_tx_color_pink", -17, 8, 0.2f, 0.53f, 0.8f, 1},
      {"fx_tx_color_pink", 290, 343, 0.2f, 1, 0.8f, 1},    {"fx_tx_color_brown", 14, 36, 0.4f, 1, 0.5f, 0.83f},
      {"fx_tx_color_orange", 14, 36, 0.55f, 1, 0.84f, 1},  {"fx_tx_color_yellow", 41, 62, 0.5f, 1, 0.8f, 1},
      {"fx_tx_color_green", 80, 156, 0.35f, 1, 0.5f, 1},   {"fx_tx_color_blue", 195, 225, 0.3f, 1, 0.6f, 1},
      {"fx_tx_color_purple", 245, 290, 0.25f, 1, 0.6f, 1}, {"fx_tx_color_white", -17, 343, 0, 0.11f, 0.95f, 1}};
  float hue, saturation, value;
  shade.ToHsv(hue, saturation, value);
  hue = hue * 360 > 343 ? hue * 360 - 360 : hue * 360;
  auto lies = [](float x, float least, float most) { return least <= x && x <= most; };
  for (const Range& range : named)
    if (lies(hue, range.leastHue, range.mostHue) && lies(value, range.leastValue, range.mostValue) &&
        lies(saturation, range.leastSaturation, range.mostSaturation))
      return range.line;
  return nullptr;
}

void Puzzle_ColorFill::Init() {
  for (auto& picker : arrayPickers)
    picker->Get<ButtonPhysics>()->onClick.Set(this, [this, picker] {
      ManagerSounds::PlayEffect("fx_pop1");
      if (const char* name = NameOf(picker->color)) ManagerSounds::PlayEffect(name);
      Select(picker);
    });
}

void Puzzle_ColorFill::Activate() {
  GenerateColorPicker();
  FillRound::Activate();
}

void Puzzle_ColorFill::GenerateColorPicker() {
  constexpr float spacing = 2.2f;
  std::span palette = std::span(currentObject->picture->colors).subspan(1);
  for (size_t i = 0; i < palette.size(); ++i) {
    Ref<SpriteRenderer> picker = arrayPickers.at(i);
    float place = static_cast<float>(i);
    picker->color = palette[i];
    picker->transform->SetLocalPosition(Vec2{spacing * (place - static_cast<float>(palette.size() - 1) / 2), 0});
    picker->SetActive(true);
    Tween::Scale(picker, 1.0f, 0.3f).SetFrom(0.0f).SetDelay(0.06f * place).SetEase(Ease::OutBack);
  }
  Select(arrayPickers.at(0));
}

void Puzzle_ColorFill::Select(const Ref<SpriteRenderer>& picker) {
  _selectedColor = picker->color;
  for (auto& each : arrayPickers) each->transform->Find("Ring")->SetActive(each == picker);
}

void Puzzle_ColorFill::Deactivate() {
  if (currentObject)
    for (const Layer& layer : currentObject->arrayLayers)
      if (layer.collider) currentObject->chosenColors[layer.index] = layer.renderer->color;
  for (auto& picker : arrayPickers) {
    Tween::KillTarget(picker->transform, true);
    PopAway(picker);
  }
}

}  // namespace lumo::Puzzles
