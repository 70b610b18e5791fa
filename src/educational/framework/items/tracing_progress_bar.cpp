#include "educational/framework/items/tracing_progress_bar.h"

namespace lumo::Educational {

REGISTER_TYPE(ItemTracingProgressBarPart)
REGISTER_TYPE(TracingProgressBar)

static constexpr float kPale = 0.5f;

void ItemTracingProgressBarPart::SetData(const std::string& value) {
  _numberText->text = _progressBarPartID = value;
  _numberText->SetAlpha(kPale);
}

void ItemTracingProgressBarPart::Spawn() {
  transform->SetLocalScale(0);
  SetActive(true);
  Tween::Scale(this, 1, 0.2f).SetEase(Ease::OutSine);
}

void ItemTracingProgressBarPart::Activate(bool isActive) {
  _numberText->SetAlpha(isActive ? 1 : kPale);
  if (isActive) {
    Tween::Scale(this, transform->LocalScale() * 1.2f, 0.3f);
  } else {
    Tween::Scale(this, 1, 0.2f);
  }
}

void ItemTracingProgressBarPart::UpdateNumber(Color color) {
  _numberText->color = color;
  _numberText->outlineColor = _filledOutlineColor;
}

void TracingProgressBar::Initialize(const std::vector<std::string>& numbers) {
  _arrayParts.clear();
  for (auto& symbol : numbers) {
    auto& part = _arrayParts.emplace_back(Copy(_itemTracingProgressBarPartGO, _itemProgressBarParentTR));
    part->transform->SetLocalScale(0);
    part->SetData(symbol);
  }
}

Routine TracingProgressBar::SpawnOneByOne() {
  for (auto& part : std::vector(_arrayParts)) {
    part->Spawn();
    co_await Seconds(0.2f);
  }
}

void TracingProgressBar::ActivateCurrent(const std::string& index) {
  for (auto& part : _arrayParts) {
    part->Activate(part->GetID() == index);
    if (part->GetID() == index) _currentProgressBarPart = part;
  }
}

void TracingProgressBar::SetCurrentNumberFilled(Color color) {
  if (_currentProgressBarPart) _currentProgressBarPart->UpdateNumber(color);
}

}  // namespace lumo::Educational
