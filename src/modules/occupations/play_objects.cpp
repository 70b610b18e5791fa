#include "modules/occupations/play_objects.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"
#include "modules/occupations/audio_player.h"
#include "toolkit/effects/effects.h"
#include "toolkit/effects/refuse.h"

namespace lumo::Occupations {

REGISTER_TYPE(PlaySceneObjectsPanel)
REGISTER_TYPE(PlaySceneUiObject)
REGISTER_TYPE(PlayPlaceholderObject)

static constexpr float kHiddenBarX = 5, kPanelTravel = 4;
static constexpr int kOfferedOrder = 10, kDraggedOrder = 25;

void PlaySceneObjectsPanel::OnEnable() {
  EventController::OnPlaySceneWinHideUi.AddListener(this, &PlaySceneObjectsPanel::PlayCloseAnimation);
}

void PlaySceneObjectsPanel::OnDisable() {
  EventController::OnPlaySceneWinHideUi.RemoveListener(this, &PlaySceneObjectsPanel::PlayCloseAnimation);
}

void PlaySceneObjectsPanel::PlayOpenAnimation(float period) {
  constexpr float fromEdge = 1.9f;
  WorldBox screen = Utils::ScreenBounds2DSafe();
  float x = screen.center.x + screen.extents.x - fromEdge;
  SetPosition(Vec2{x + kPanelTravel, Position().y});
  Tween::MoveX(this, x, period).SetEase(Ease::OutSine);
}

void PlaySceneObjectsPanel::PlayCloseAnimation(float period) {
  Tween::MoveX(this, kPanelTravel, period).SetRelative().SetEase(Ease::InSine);
}

void PlaySceneObjectsPanel::CreateObjects(const CharacterModel& character) {
  _draggableObjectPanel->SetLocalPosition(Vec2{kHiddenBarX, 0});
  for (auto& info : character.objectInfos) {
    Ref<PlaySceneUiObject> tool = Copy(_draggableTemplate, _draggableObjectPanel);
    tool->Initialize(info, static_cast<int>(_uiObjectList.size()), _board->Get<SpriteRenderer>()->size);
    tool->ObjectStartDragAction = {this, [this] { FoldBoard(true); }};
    tool->ReturnAction = {this, [this] { FoldBoard(false); }};
    tool->ObjectDragAction = DragAction;
    tool->DragEndAction = DragEndAction;
    tool->CorrectPlaceDraggedAction = {this, [this] { StartRoutine(OnCorrectPlaceDragged()); }};
    _uiObjectList.push_back(tool);
  }
  Utils::Shuffle(_uiObjectList);
  PlayOpenAnimation(1);
}

Routine PlaySceneObjectsPanel::OfferFirst() {
  co_await Seconds(0.4f);
  ManagerSounds::PlayEffect(_gameIntroSound);
  if (ManagerSounds::SoundsOn()) co_await AudioPlayer::WaitFor(_gameIntroSound);
  ShowPanel();
}

void PlaySceneObjectsPanel::ShowPanel() {
  _currentUiObject = _uiObjectList.front();
  _currentUiObject->SetActive(true);
  FoldBoard(false);
  Slide(0, SideBarMoveInSound).OnComplete(PanelMoveInAction);
}

Routine PlaySceneObjectsPanel::OnCorrectPlaceDragged() {
  ArrivedAction(static_cast<size_t>(_currentUiObject->id));
  std::erase(_uiObjectList, std::exchange(_currentUiObject, nullptr));
  Slide(kHiddenBarX, SideBarMoveOutSound);
  co_await Seconds(0.5f);
  CorrectlyPlacedAction();
  if (!_uiObjectList.empty()) ShowPanel();
}

Tween PlaySceneObjectsPanel::Slide(float x, const std::string& sound) {
  ManagerSounds::PlayEffect(sound);
  return Tween::MoveLocalX(_draggableObjectPanel, x, 0.4f).SetEase(Ease::InOutSine);
}

void PlaySceneObjectsPanel::FoldBoard(bool folds) {
  Tween::KillTarget(_board);
  Tween::Scale(_board, folds ? 0 : 1, 0.25f).SetEase(folds ? Ease::InBack : Ease::OutBack);
}

void PlaySceneUiObject::Initialize(const CharacterObjectInfo& info, int itemId, Vec2 cardSize) {
  constexpr float sizeInBar = 2.6f, smallestTarget = 2.2f;
  id = itemId;
  _renderer->sprite = info.sprite;
  _strokeRenderer->sprite = info.strokeSprite ? info.strokeSprite : info.whiteSprite;
  _strokeRenderer->transform->SetLocalScale(_strokeRenderer->transform->LocalScale() * info.StrokeLocalScale);
  _defaultScale = info.ScaleFor(sizeInBar);
  _placedScale = info.Scale() * info.DraggableScaleDownFactor;
  _scalableMult = info.ScaleFactor;
  _restingSortOrder = info.RestingSortOrder;
  _defParent = transform->Parent();
  transform->SetLocalScale(_defaultScale);
  transform->SetAngle(info.LocalRotation);
  Vec2 size = info.sprite->Size() * 1.15f;
  float least = smallestTarget / _defaultScale;
  _ownSize = {std::max(size.x, least), std::max(size.y, least)};
  _cardSize = cardSize / _defaultScale;
  Get<BoxCollider>()->size = _cardSize;
  SetActive(false);
}

void PlaySceneUiObject::OnBeginDrag(PointerEvent& event) {
  if (!_canDrag || _finger.IsHeld()) return;
  _finger.Take(event.fingerId);
  Get<BoxCollider>()->size = _ownSize;
  _strokeRenderer->SetActive(false);
  ObjectStartDragAction();
  transform->SetParent(nullptr);
  auto voices = EventController::OnRequestParallelSfxLoop.TriggerEvent(_dragSfxname);
  if (!voices.empty()) _itemAudioSource = voices.front();
  Tween::KillTarget(transform);
  Tween::Scale(this, _placedScale * _scalableMult, 0.2f);
  _offset = Vec2(Position()) - Vec2(Camera::Main()->ScreenToWorld(event.pressPosition));
  _draggedObjectTrail = VfxHandler::RequestVfx(VfxName::StarTrailMultiColour, transform);
  if (_draggedObjectTrail) _draggedObjectTrail->Initialize(-3, true, kVfxSeconds, "Game");
  ChangeSorting("UI", kDraggedOrder);
}

void PlaySceneUiObject::OnDrag(PointerEvent& event) {
  if (!_finger.IsBy(event.fingerId)) return;
  // Taken by the rim of its card, it slides below the finger, which is what a child lays on the silhouette.
  constexpr float partASecond = 12;
  const Vec2 reach = _ownSize * (_placedScale * 0.35f);
  const Vec2 below{std::clamp(_offset.x, -reach.x, reach.x), std::clamp(_offset.y, -reach.y, reach.y)};
  _offset = Lerp(_offset, below, std::min(1.0f, partASecond * Time::Delta()));
  SetPosition(WorldPointOf(event) + _offset);
  ObjectDragAction();
}

void PlaySceneUiObject::OnEndDrag(PointerEvent& event) {
  if (!_finger.IsBy(event.fingerId)) return;
  _finger.LetGo();
  _canDrag = false;
  DragEndAction();
  if (_draggedObjectTrail) std::exchange(_draggedObjectTrail, nullptr)->Disable();
  StopDragSound();
  const std::vector<Ref<PlayPlaceholderObject>> below = SilhouettesBelow();
  if (below.empty() && Query::Overlapping(Get<Collider>()).empty()) return Return(0.5f);
  Ref<PlayPlaceholderObject> own;
  for (auto& silhouette : below) {
    silhouette->TouchOut();
    if (silhouette->id == id) own = silhouette;
  }
  if (own) StopRoutines();  // no "try again" for an earlier miss
  StartRoutine(own ? FlyIn(own) : Refuse());
}

std::vector<Ref<PlayPlaceholderObject>> PlaySceneUiObject::SilhouettesBelow() const {
  std::vector<Ref<PlayPlaceholderObject>> below;
  for (auto& collider : Query::Overlapping(Get<Collider>()))
    if (auto silhouette = collider->Get<PlayPlaceholderObject>()) below.push_back(silhouette);
  return below;
}

Routine PlaySceneUiObject::FlyIn(Ref<PlayPlaceholderObject> silhouette) {
  EventController::OnPlaySceneObjectPlacedCorrectly.TriggerEvent();
  EventController::OnReactionSfxRequest.TriggerEvent(CharacterReactionType::Gratitute);
  ManagerSounds::PlayEffect(Utils::GetRandomElement(_correctPlacementSfxList));
  Get<Collider>()->SetEnabled(false);
  ChangeSorting("Default", _restingSortOrder);
  transform->SetParent(silhouette->transform);
  Tween::MoveLocal(this, {}, 0.3f).SetEase(Ease::InOutSine);
  co_await Seconds(0.3f);
  Tween::Scale(this, 1.1f * _placedScale, 0.5f);
  co_await Seconds(0.6f);
  Tween::Scale(this, _placedScale, 0.1f);
  silhouette->Fill();
  co_await Seconds(0.1f);
  CorrectPlaceDraggedAction();
}

Routine PlaySceneUiObject::Refuse() {
  EventController::OnPlaySceneObjectPlacedWrong.TriggerEvent();
  ManagerSounds::PlayEffect(_wrongPlacementSfx);
  DelayedCallBack(*this, 2, [this] { ManagerSounds::PlayEffect(_tryAgainSfx); });
  EventController::OnReactionSfxRequest.TriggerEvent(CharacterReactionType::WrongAnswer);
  lumo::Refuse(this);
  co_await Seconds(0.2f);
  Return(1);
}

void PlaySceneUiObject::Return(float returnTime) {
  ReturnAction();
  transform->SetParent(_defParent);
  Tween::Scale(this, _defaultScale, returnTime);
  Tween::MoveLocal(this, {}, returnTime).SetEase(Ease::InOutSine).OnComplete(this, [this] {
    _strokeRenderer->SetActive(true);
    Get<BoxCollider>()->size = _cardSize;
    ChangeSorting("UI", kOfferedOrder);
    _canDrag = true;
  });
}

void PlaySceneUiObject::ChangeSorting(std::string_view layer, int order) {
  Get<SortingGroup>()->layer = SortingLayer(layer);
  Get<SortingGroup>()->order = order;
}

// After all sounds were stopped, the voice may be playing another.
void PlaySceneUiObject::StopDragSound() {
  if (_itemAudioSource && _itemAudioSource->Plays(_dragSfxname)) _itemAudioSource->StopSound();
  _itemAudioSource = nullptr;
}

void PlayPlaceholderObject::Initialize(const CharacterObjectInfo& info, int itemId) {
  constexpr float minColliderSize = 3, rim = 0.09f;
  id = itemId;
  _info = info;
  transform->SetLocalPosition(info.CenterOver({}));
  transform->SetAngle(info.LocalRotation);
  for (auto& part : {_itemRenderer, _rimRenderer, _paleRenderer, _itemShadowRenderer})
    part->order += info.RestingSortOrder - CharacterObjectInfo::kRestingSortOrder;
  _itemRenderer->sprite = _rimRenderer->sprite = info.whiteSprite;
  _paleRenderer->sprite = info.sprite;
  _rimRenderer->transform->SetLocalScale(1 + 2 * rim / info.size);
  _itemRenderer->transform->SetLocalScale(info.Scale());
  Vec2 size = info.sprite->Size() * info.Scale();
  const float foot = info.PositionWithPivot ? size.y / 2 : 0;
  _placeHolderPivotTr->SetLocalPosition(Vec2{0, -foot});
  _itemRenderer->transform->SetLocalPosition(Vec2{0, foot});
  LayShadowUnder(_itemShadowRenderer, size, info.ObjectShadowData);
  float enlarged = std::max(1.0f, minColliderSize / std::sqrt(size.x * size.y));
  Get<BoxCollider>()->size = size * (enlarged * info.ColliderSizeReduceMult);
}

void PlayPlaceholderObject::PopIn(float seconds) {
  PopUp(this, seconds).OnComplete(this, [this] {
    EnableShadow(true);
    Tween::Scale(_itemRenderer, _itemRenderer->transform->LocalScale().x * 1.05f, 0.8f)
        .SetEase(Ease::InOutSine)
        .SetLoops(-1, LoopType::Yoyo);
  });
}

void PlayPlaceholderObject::EnableShadow(bool enable) { _itemShadowRenderer->SetActive(enable && _info.HasShadow); }

void PlayPlaceholderObject::OffsetShadow() {
  Tween::MoveLocalY(_itemShadowRenderer, -_info.shadowOffsetValue, 0.2f).SetRelative();
}

void PlayPlaceholderObject::TouchIn() {
  if (std::exchange(_isColliding, true)) return;
  ManagerSounds::PlayEffect("fx_pop1");
  Tween::KillTarget(_placeHolderPivotTr);
  Tween::Scale(_placeHolderPivotTr, _info.ScaleFactor, 0.2f);
}

void PlayPlaceholderObject::TouchOut() {
  if (!std::exchange(_isColliding, false)) return;
  Tween::KillTarget(_placeHolderPivotTr);
  Tween::Scale(_placeHolderPivotTr, 1, 0.2f);
}

void PlayPlaceholderObject::Fill() {
  if (auto effect = VfxHandler::RequestVfx(Utils::GetRandomElement(correctVfxsList), transform)) {
    effect->initLocalScale *= _info.vfxScaleFactor;
    effect->Initialize(_info.RestingSortOrder - 1, false, kVfxSeconds, "Default");
  }
  _itemRenderer->SetActive(false);
  Get<Collider>()->SetEnabled(false);
}

}  // namespace lumo::Occupations
