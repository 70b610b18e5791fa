#include "puzzles/colouring/color_fill.h"

#include <span>

#include "framework/ui/utils.h"
#include "puzzles/scene/touch_input.h"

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
  if (!IsPlaying() || !CrossPlatformInputRoreDiziro::InputClick) return;
  Vec2 finger = CrossPlatformInputRoreDiziro::InputWorldPosition;
  const Layer* tapped = currentObject->LayerNear(finger);
  if (!tapped) return;
  for (Layer& layer : currentObject->arrayLayers)
    if (layer.index == tapped->index) layer.renderer->color = ColorFor(layer);
  _filledLayers.insert(tapped->index);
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

// The line for what every child calls by one name; shades between are picked in silence.
static const char* NameOf(Color shade) {
  static constexpr std::pair<const char*, const char*> named[] = {
      {"fx_tx_color_red", "#f65e56"},    {"fx_tx_color_red", "#de455f"},   {"fx_tx_color_orange", "#ff9853"},
      {"fx_tx_color_yellow", "#ffd94f"}, {"fx_tx_color_green", "#56b875"}, {"fx_tx_color_green", "#80cf76"},
      {"fx_tx_color_blue", "#5cabf5"},   {"fx_tx_color_blue", "#568edd"},  {"fx_tx_color_purple", "#9b72d8"},
      {"fx_tx_color_purple", "#7c6ccb"}, {"fx_tx_color_pink", "#ff9acd"},  {"fx_tx_color_brown", "#a67250"}};
  for (auto& [line, text] : named) {
    Color like;
    Color::TryParse(text, like);
    if (std::abs(shade.r - like.r) + std::abs(shade.g - like.g) + std::abs(shade.b - like.b) < 0.2f) return line;
  }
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
  for (auto& picker : arrayPickers) {
    Tween::KillTarget(picker->transform, true);
    picker->SetActive(false);
  }
}

}  // namespace lumo::Puzzles
