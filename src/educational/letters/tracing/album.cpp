#include "educational/letters/tracing/album.h"

#include "educational/framework/sounds.h"
#include "educational/letters/tracing/ui_events.h"
#include "engine/input/finger.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(ScrollSlider)
REGISTER_TYPE(TableShape)
REGISTER_TYPE(ShapesTable)

static constexpr float kPageWidth = 28, kPointerStep = 2, kTapReach = 0.6f, kSwipe = 2;
static constexpr const char* kAlbumLine = "fx_tx_trace_album";

void ShapesTable::OnFirstFrame() {
  constexpr int kColumns = 5, kPerPage = 10;
  constexpr Vec2 kCell{3.7f, -4.5f};
  Ref<ShapesManager> catalogue = ShapesManager::GetCurrentShapesManager();
  if (!catalogue) return;
  Ref<Transform> page;
  for (int ID = 0; ID < catalogue->Count(); ++ID) {
    if (ID % kPerPage == 0) page = slider->AddGroup();
    const int column = ID % kColumns - kColumns / 2, row = ID % kPerPage / kColumns;
    Ref<TableShape> cell = Copy(cellTemplate, page);
    cell->transform->SetLocalPosition(Vec2{static_cast<float>(column), static_cast<float>(row)} * kCell);
    cell->Show(*catalogue, ID);
    cell->Get<ButtonPhysics>()->onClick.Add(this, [this, ID] {
      if (!slider->WasDragged()) FindFirst<UIEvents>()->AlbumShapeEvent(ID);
    });
  }
  slider->GoToGroup(catalogue->lastSelectedGroup / kPerPage);
  slider->changeGroupCallBack.Add(this, [](int) { Sounds::Play("fx_page17"); });
  Sounds::Play(kAlbumLine);
}

void ShapesTable::OnDestroy() { Sounds::Stop(kAlbumLine); }

void TableShape::Show(const ShapesManager& catalogue, int ID) {
  const bool isLocked = DataManager::IsShapeLocked(ID, catalogue);
  object->name = "Cell " + catalogue.shapes[static_cast<size_t>(ID)].symbol;
  constexpr Color kLocked{0.86f, 0.85f, 0.92f}, kUntraced{0.95f, 0.33f, 0.36f};
  Ref<Shape> shape = Shape::Create(catalogue, ID, holder);
  shape->ShowWritten();
  shape->SetUpLineWidth(catalogue.AlbumShapeLineWidth);
  for (int stroke = 0; auto& path : shape->tracingPaths)
    path->fill->color = isLocked ? kLocked : DataManager::GetPathColor(ID, stroke++, kUntraced, catalogue);
  lock->SetActive(isLocked);
  stars->SetActive(!isLocked);
  int earned = DataManager::GetShapeStars(ID, catalogue);
  for (auto& star : stars->GetAllInChildren<SpriteRenderer>(true))
    if (earned-- > 0) star->sprite = fullStar;
}

Ref<Transform> ScrollSlider::AddGroup() {
  const int index = static_cast<int>(groups.size());
  Ref<Transform> group = groups.emplace_back(SceneObject::Create("Page", scrollContent)->transform);
  group->SetLocalPosition(Vec2{static_cast<float>(index) * kPageWidth, 0});
  Ref<SpriteRenderer> pointer = pointers.emplace_back(Copy(pointerTemplate, pointerRow));
  pointer->object->name = "Pointer " + std::to_string(index + 1);
  pointer->transform->SetLocalPosition(Vec2{static_cast<float>(index) * kPointerStep, 0});
  pointer->Get<ButtonPhysics>()->onClick.Add(this, [this, index] { GoToGroup(index); });
  pointerRow->SetLocalPosition(Vec2{static_cast<float>(index) * -kPointerStep / 2, pointerRow->LocalPosition().y});
  return group;
}

void ScrollSlider::GoToGroup(int index) {
  if (groups.empty()) return;
  const int count = static_cast<int>(groups.size());
  const int last = std::exchange(currentGroupIndex, std::clamp(index, 0, count - 1));
  previousButton->SetActive(currentGroupIndex > 0);
  nextButton->SetActive(currentGroupIndex < count - 1);
  if (currentGroupText) currentGroupText->text = std::to_string(currentGroupIndex + 1) + "/" + std::to_string(count);
  for (int i = 0; auto& pointer : pointers) {
    const bool isCurrent = i++ == currentGroupIndex;
    pointer->sprite = isCurrent ? pointerEnabled : pointerDisabled;
    pointer->SetAlpha(isCurrent ? 1 : 0.3f);
  }
  if (currentGroupIndex != last) changeGroupCallBack(currentGroupIndex);
}

void ScrollSlider::OnUpdate() {
  if (groups.empty()) return;
  const float finger = Finger::Place().x;
  if (Finger::Began()) _grabbedAt = finger, _wasDragged = false;
  if (_grabbedAt && !Finger::IsUp()) {
    _pull = finger - *_grabbedAt;
    _wasDragged |= std::abs(_pull) > kTapReach;
  } else if (_grabbedAt) {
    if (std::abs(_pull) > kSwipe) _pull < 0 ? NextGroup() : PreviousGroup();
    _grabbedAt.reset();
    _pull = 0;
  }
  const float goal = _pull - static_cast<float>(currentGroupIndex) * kPageWidth;
  const float x = Lerp(scrollContent->LocalPosition().x, goal, std::min(1.0f, lerpSpeed * Time::Delta()));
  scrollContent->SetLocalPosition(Vec2{x, scrollContent->LocalPosition().y});
  DisableFarGroups();
}

void ScrollSlider::DisableFarGroups() {
  const float x = scrollContent->LocalPosition().x;
  for (auto& group : groups) group->SetActive(std::abs(group->LocalPosition().x + x) < kPageWidth - 1);
}

}  // namespace lumo::Educational::Letters::Tracing
