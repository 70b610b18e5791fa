#include "colouring/lobbies/brush_panels.h"

#include "colouring/lobbies/buttons.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Colouring {

REGISTER_TYPE(ItemCircle)
REGISTER_TYPE(ItemColorScroll)
REGISTER_TYPE(ItemPatternScroll)
REGISTER_TYPE(PanelBrushGlow)
REGISTER_TYPE(ItemBrush)
REGISTER_TYPE(PanelBrush)

constexpr const char* kPickSound = "fx_page17";

// ---- the tools

void PanelBrush::Init() {
  if (activeBrushData) return;
  activeBrushData = arrayBrushes.at(0);
  LayOutTools();
  for (const auto& scroll : arrayCircleBase) {
    scroll->Init();
    scroll->CallBack_OnCircleClick = {this, &PanelBrush::OnCircleClick};
  }
  for (const auto& button : arrayBrushes)
    button->Get<ScalingButton>()->onClick.Set(this, [this, button] {
      SelectCircleScroll(button);
      Say(button->spokenName);
    });
}

// A quick child hears the name of what was touched last.
void PanelBrush::Say(const std::string& name) {
  if (!_said.empty()) ManagerSounds::StopSound(_said, 0.1f);
  _said = name;
  if (!name.empty()) ManagerSounds::PlayEffect(name);
}

// In two rows where one would make them too narrow for a finger. The tray then keeps clear of the buttons on its left.
void PanelBrush::LayOutTools() {
  constexpr float kLeastWidth = 2, kGrowth = 2, kButtonsWidth = 2.5f;
  const auto count = static_cast<float>(arrayBrushes.size());
  const float rows = _tray->Size().x / count < kLeastWidth ? 2 : 1, columns = std::ceil(count / rows);
  const Vec2 cell{1 / columns, 1 / rows};
  for (float i = 0; const auto& button : arrayBrushes) {
    const Vec2 corner{std::fmod(i, columns) * cell.x, 1 - (1 + std::floor(i / columns)) * cell.y};
    RectOf(*button)->SetAnchors(corner, corner + cell);
    ++i;
  }
  if (rows == 1) return;
  auto moveLowerLeftCorner = [](RectTransform& rect, Vec2 by) {
    rect.SetSizeDelta(rect.SizeDelta() - by);
    rect.SetAnchoredPosition(rect.AnchoredPosition() + by / 2);
  };
  moveLowerLeftCorner(*_sheetArea, {0, kGrowth});
  moveLowerLeftCorner(*_tray, {kButtonsWidth, 0});
  _tray->SetSizeDelta(_tray->SizeDelta() + Vec2{0, kGrowth});
}

void PanelBrush::Show() {
  SetActive(true);
  SelectCircleScroll(activeBrushData);
}

void PanelBrush::SelectCircleScroll(const Ref<ItemBrush>& button) {
  ManagerSounds::PlayEffect(kPickSound);
  activeBrushData = button;
  for (const auto& each : arrayBrushes) each->Select(each == button);
  for (const auto& scroll : arrayCircleBase) scroll->SetActive(scroll == button->scrollBase);
  Report(false);
}

void PanelBrush::OnCircleClick() {
  const Image& choice = *activeBrushData->scrollBase->selectedItemCircle()->Image_Content;
  if (activeBrushData->paintingType == PaintingType::COLOR) SetActiveBrushColor(choice.color);
  if (activeBrushData->paintingType == PaintingType::PATTERN) SetBrushPatten(choice.sprite);
  ManagerSounds::PlayEffect(kPickSound);
  if (activeBrushData->scrollBase->selectedItemCircle()->brushType != BrushType::RANDOM)
    Say(activeBrushData->scrollBase->SpokenName());
  Report(true);
}

void PanelBrush::Report(bool isFromCircle) {
  const ItemCircle& circle = *activeBrushData->scrollBase->selectedItemCircle();
  const Ref<GameColoringBrushBase>& brush = activeBrushData->gameColoringBrush;
  switch (activeBrushData->paintingType) {
    case PaintingType::COLOR:
      return CallBack_OnColoringBrushClick(brush, circle.Image_Content->color, circle.brushType, isFromCircle);
    case PaintingType::PATTERN:
      return CallBack_OnPattenBrushClick(brush, circle.Image_Content->sprite, circle.brushType);
    case PaintingType::ICON: return CallBack_OnStickerBrushClick(circle.Image_Content->sprite, circle.brushType);
  }
}

void PanelBrush::SetActiveBrushColor(const Color& color) {
  for (const auto& button : arrayBrushes)
    if (button->paintingType == PaintingType::COLOR) button->Image_BrushMask->color = color;
}

void ItemBrush::Select(bool isSelected) {
  Image_BrushOutline->SetActive(isSelected);
  Tween::KillTarget(Image_Brush->transform);
  Tween::Scale(Image_Brush, isSelected ? 1 + selectScaleAmount : 1, 0.2f).SetEase(Ease::OutBack);
}

// ---- the columns

void CircleScrollBase::Init() {
  if (!arrayScrollbarElementals.empty()) return;
  Initialize();
  SetCurrentItemCircle(_selected);
  _startScroll = scrollRect->content->LocalPosition().y;
  OnLateUpdate();
}

Image& CircleScrollBase::AddCircle() {
  const size_t index = arrayScrollbarElementals.size();
  const bool isRandom = index == 1 && _randomCircleTemplate;
  const Ref<ItemCircle> circle = Copy(isRandom ? _randomCircleTemplate : _circleTemplate, scrollRect->content);
  circle->CallBack_OnSelect = {this, [this, index] {
                                 SetCurrentItemCircle(index);
                                 CallBack_OnCircleClick();
                               }};
  arrayScrollbarElementals.push_back(circle);
  return *circle->Image_Content;
}

void CircleScrollBase::SetCurrentItemCircle(size_t index) {
  _selected = index;
  for (const auto& circle : arrayScrollbarElementals) circle->Select(circle == selectedItemCircle());
}

// What leaves at one end comes in at the other. The content's place is that of the first circle.
void CircleScrollBase::OnLateUpdate() {
  constexpr float kSoundEvery = 2;
  const float scrolled = scrollRect->content->LocalPosition().y;
  const float length = spaceing * static_cast<float>(arrayScrollbarElementals.size());
  const float top = scrollRect->View().LocalRect().Max().y + spaceing / 2;
  float place = scrolled;
  for (const auto& circle : arrayScrollbarElementals) {
    circle->transform->SetLocalPosition(Vec2{0, top - Repeat(top - place, length) - scrolled});
    place -= spaceing;
  }
  if (arrayScrollbarElementals.empty() || std::abs(scrolled - _startScroll) <= kSoundEvery) return;
  _startScroll = scrolled;
  ManagerSounds::PlayEffect(scrollSound);
}

void ItemColorScroll::Initialize() {
  for (const Color& color : brushColors->arrayColors) AddCircle().color = color;
}

std::string ItemColorScroll::SpokenName() const {
  return _selected < brushColors->spokenNames.size() ? brushColors->spokenNames[_selected] : "";
}

void ItemPatternScroll::Initialize() {
  for (const auto& sprite : brushSprites->arraySprites) AddCircle().sprite = sprite;
}

std::string ItemPatternScroll::SpokenName() const {
  const std::string line = "fx_tx_" + brushSprites->arraySprites.at(_selected)->name;
  return ManagerSounds::HasLocalizedSound(line) ? line : "";
}

void PanelBrushGlow::Initialize() {
  for (const auto& brush : arrayItemGlowBrush) AddCircle().sprite = brush->brushSprite;
  CallBack_OnCircleClick = {this, [this] {
                              ManagerSounds::PlayEffect(kPickSound);
                              CallBack_OnColoringBrushClick(SelectedBrush());
                            }};
}

}  // namespace lumo::Colouring
