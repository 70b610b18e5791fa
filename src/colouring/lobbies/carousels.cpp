#include "colouring/lobbies/carousels.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"

namespace lumo::Colouring {

REGISTER_TYPE(ItemPage)
REGISTER_TYPE(PanelPager)
REGISTER_TYPE(PanelCategoryThumbnails)
REGISTER_TYPE(ItemArtboardPage)
REGISTER_TYPE(PanelThumbs)

void PanelPager::OnWake() {
  for (int i = 0; const auto& dot : arrayItemPages)
    dot->Get<ButtonScale>()->onClick.Set(this, [this, index = i++] { CallBack_OnPaingerSelect(index); });
}

void PanelPager::SetActivePage(int index) {
  _currentIndex = index;
  for (int i = 0; const auto& dot : arrayItemPages) {
    const bool isActive = i++ == index;
    dot->color = isActive ? selectedColor : disabledColor;
    if (Ref<ItemPage> page = dot->Get<ItemPage>()) page->Select(isActive);
  }
}

int PanelPager::GetIndex(int page) const {
  return Utils::Mod(page - _currentIndex, static_cast<int>(arrayItemPages.size()));
}

// ---- turning

void Carousel::Init(const Categories& categories) {
  arrayArtboardData = categories;
  panelPager->CallBack_OnPaingerSelect = {this, &Carousel::OnDotClick};
  MoveWithIndex(0);
}

void Carousel::OnDotClick(int index) {
  if (!_isScrolling && index != currentIndex) JumpTo(index);
}

int Carousel::ModC(int index, int step) const {
  return Utils::Mod(index + step, static_cast<int>(arrayArtboardData.size()));
}

const Ref<DataColoringCategory>& Carousel::CategoryAt(size_t slot) const {
  const int fromMiddle = static_cast<int>(slot) - static_cast<int>(MiddleSlot());
  return arrayArtboardData.at(static_cast<size_t>(ModC(currentIndex, fromMiddle)));
}

void Carousel::MoveWithIndex(int index) {
  Tween::KillTarget(_strip);
  _isScrolling = false;
  _dragStart.reset();
  _strip->SetLocalPosition(Vec2{0, _strip->LocalPosition().y});
  currentIndex = ModC(index, 0);
  panelPager->SetActivePage(currentIndex);
  for (size_t slot = 0; slot < _strip->Children().size(); ++slot) ShowItem(slot, *CategoryAt(slot));
}

void Carousel::TurnTo(Category category) {
  const auto found = std::ranges::find(arrayArtboardData, category, &DataColoringCategory::category);
  const int index = static_cast<int>(found - arrayArtboardData.begin());
  if (_isScrolling || found == arrayArtboardData.end() || index == currentIndex) return;
  const bool isBefore = index < currentIndex;
  ShowItem(isBefore ? MiddleSlot() - 1 : MiddleSlot() + 1, **found);
  Turn(isBefore ? -1 : 1, index);
}

void Carousel::Turn(int step, int nextIndex) {
  if (std::exchange(_isScrolling, true)) return;
  _dragStart.reset();
  const float spacing = _strip->Child(1)->LocalPosition().x - _strip->Child(0)->LocalPosition().x;
  Tween::MoveLocalX(_strip, -spacing * static_cast<float>(step), step == 0 ? scrollBackSpeed : scrollSpeed)
      .OnComplete(this, [this, nextIndex] { MoveWithIndex(nextIndex); });
}

void Carousel::OnBeginDrag(PointerEvent& event) {
  if (_isScrolling || (_dragStart && Grip::HoldsFast(_finger))) return;
  _finger = event.fingerId;
  _dragStart = Camera::Main()->ScreenToWorld(event.pressPosition).x;
}

void Carousel::OnDrag(PointerEvent& event) {
  constexpr float kDeadZone = 0.1f;
  if (!_dragStart || event.fingerId != _finger) return;
  const float way = Camera::Main()->ScreenToWorld(event.position).x - *_dragStart;
  if (std::abs(way) <= kDeadZone) return;
  _strip->SetLocalPosition(Vec2{way / transform->WorldScale().x, _strip->LocalPosition().y});
  if (_turnsInMidDrag && std::abs(way) >= minScrollDistance) OnEndDrag(event);
}

void Carousel::OnEndDrag(PointerEvent& event) {
  if (!_dragStart || event.fingerId != _finger) return;
  const float way = _strip->LocalPosition().x * transform->WorldScale().x;
  PlaySwipe();
  Turn(std::abs(way) < minScrollDistance ? 0 : way < 0 ? 1 : -1);
}

void Carousel::PlaySwipe() const {
  if (!swipeSound.empty()) ManagerSounds::PlayEffect(swipeSound);
}

static void PopInTurn(size_t index, const Ref<LobbyIcons>& icon) {
  ThumbnailAnimation(0.1f + static_cast<float>(index) * 0.08f, 0.25f, true, icon->transform);
}

// ---- the ring

void PanelCategoryThumbnails::Init(const Categories& categories) {
  for (size_t slot = 0; slot < arrayItemCategory.size(); ++slot) {
    arrayItemCategory[slot]->Get<ButtonScale>()->Init();
    arrayItemCategory[slot]->OnIconClick().Set(this, [this, slot] {
      if (!_isScrolling) CallBack_OnItemCategoryThumbnailClick(CategoryAt(slot)->category);
    });
  }
  Carousel::Init(categories);
}

void PanelCategoryThumbnails::ShowItem(size_t slot, const DataColoringCategory& category) {
  arrayItemCategory.at(slot)->Image_Icon->sprite = category.GetArtboardThumbnail(0);
}

void PanelCategoryThumbnails::Animate() {
  for (size_t slot = MiddleSlot() - 1; slot <= MiddleSlot() + 1; ++slot) PopInTurn(slot, arrayItemCategory.at(slot));
}

// ---- the pages

void PanelThumbs::Init(const Categories& categories) {
  for (size_t i = 0; i < Thumbs().size(); ++i) Thumbs()[i]->OnIconClick().Set(this, [this, i] { OnThumbClick(i); });
  Carousel::Init(categories);
}

void PanelThumbs::ShowItem(size_t slot, const DataColoringCategory& category) {
  const ItemArtboardPage& page = *arrayItemArtboardPages.at(slot);
  page.Text_CategoryName->text = category.Title();
  LobbyIcons::ShowAll(page.arrayThumb, category.arrayArtboardThumbnails);
}

void PanelThumbs::Animate() {
  for (size_t i = 0; i < Thumbs().size(); ++i) PopInTurn(i, Thumbs()[i]);
}

// Left and right are the ways that the pages go: to the left, and the next one comes.
void PanelThumbs::TurnByButton(int step) {
  if (_isScrolling) return;
  PlaySwipe();
  JumpTo(currentIndex - step);
}

// The pictures pop up in a wave from the corner.
void PanelThumbs::JumpTo(int index) {
  MoveWithIndex(index);
  for (size_t i = 0; i < Thumbs().size(); ++i)
    ThumbnailAnimation(0.05f * static_cast<float>(1 + i / 3 + i % 3), 0.15f, false, Thumbs()[i]->transform);
}

void PanelThumbs::OnThumbClick(size_t index) {
  if (_isScrolling) return;
  ManagerSounds::PlayEffect("fx_successhigh2");
  Particle_Click_Effect->SetPosition(Thumbs()[index]->Position());
  Particle_Click_Effect->Play();
  CallBack_OnThumbClick(CategoryAt(MiddleSlot()), index);
}

}  // namespace lumo::Colouring
