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
  if (!button->selectedCircle) button->selectedCircle = button->scrollBase->selectedItemCircle();
  button->scrollBase->SetCurrentItemCircle(button->selectedCircle);
  Report(false);
}

// A colour is for all tools that take one.
void PanelBrush::OnCircleClick() {
  const Ref<ItemCircle> circle = activeBrushData->scrollBase->selectedItemCircle();
  const bool isColor = activeBrushData->paintingType == PaintingType::COLOR;
  for (const auto& button : arrayBrushes)
    if (button == activeBrushData || (isColor && button->paintingType == PaintingType::COLOR))
      button->selectedCircle = circle;
  if (isColor) SetActiveBrushColor(circle->Image_Content->color);
  if (activeBrushData->paintingType == PaintingType::PATTERN) SetBrushPatten(circle->Image_Content->sprite);
  ManagerSounds::PlayEffect(kPickSound);
  if (circle->brushType != BrushType::RANDOM) Say(circle->spokenName);
  Report(true);
}

void PanelBrush::Report(bool isFromCircle) {
  const ItemCircle& circle = *activeBrushData->selectedCircle;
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
    if (button->paintingType == PaintingType::COLOR) button->SetColor(color);
}

void ItemBrush::SetColor(const Color& color) {
  Image_BrushMask->color = color;
  if (Image_BrushMaskSecond && Image_BrushMaskSecond->sprite) Image_BrushMaskSecond->color = color;
}

void ItemBrush::SetSprite(const Ref<Sprite>& sprite) {
  Image_BrushMask->sprite = sprite;
  if (Image_BrushMaskSecond) Image_BrushMaskSecond->sprite = sprite;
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
  SetCurrentItemCircle(arrayScrollbarElementals.at(1));
  _startScroll = scrollRect->content->LocalPosition().y;
  OnLateUpdate();
}

const Ref<ItemCircle>& CircleScrollBase::AddCircle() {
  const bool isRandom = arrayScrollbarElementals.size() == 1 && _randomCircleTemplate;
  const Ref<ItemCircle> circle = Copy(isRandom ? _randomCircleTemplate : _circleTemplate, scrollRect->content);
  circle->CallBack_OnSelect = {this, [this, circle] {
                                 SetCurrentItemCircle(circle);
                                 CallBack_OnCircleClick();
                               }};
  return arrayScrollbarElementals.emplace_back(circle);
}

void CircleScrollBase::SetCurrentItemCircle(const Ref<ItemCircle>& circle) {
  selectedItem = circle;
  for (const auto& each : arrayScrollbarElementals) each->Select(each == circle);
}

const Ref<ItemCircle>& CircleScrollBase::FindItemCircle() const {
  return *std::ranges::min_element(arrayScrollbarElementals, {},
                                   [](const auto& circle) { return std::abs(circle->Position().y); });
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
  const std::vector<std::string>& names = brushColors->spokenNames;
  for (size_t i = 0; i < brushColors->arrayColors.size(); ++i) {
    const Ref<ItemCircle>& circle = AddCircle();
    circle->Image_Content->color = brushColors->arrayColors[i];
    if (i < names.size()) circle->spokenName = names[i];
  }
}

void ItemPatternScroll::Initialize() {
  for (const auto& sprite : brushSprites->arraySprites) {
    const Ref<ItemCircle>& circle = AddCircle();
    circle->Image_Content->sprite = sprite;
    const std::string line = "fx_tx_" + sprite->name;
    if (ManagerSounds::HasLocalizedSound(line)) circle->spokenName = line;
  }
}

void PanelBrushGlow::Initialize() {
  for (const auto& brush : arrayItemGlowBrush) AddCircle()->Image_Content->sprite = brush->brushSprite;
  CallBack_OnCircleClick = {this, [this] {
                              ManagerSounds::PlayEffect(kPickSound);
                              CallBack_OnColoringBrushClick(SelectedBrush());
                            }};
}

const Ref<GameColoringBrushBase>& PanelBrushGlow::SelectedBrush() const {
  const auto selected = std::ranges::find(arrayScrollbarElementals, selectedItemCircle());
  return arrayItemGlowBrush.at(static_cast<size_t>(selected - arrayScrollbarElementals.begin()));
}

}  // namespace lumo::Colouring
