#include "puzzles/animals/care_items.h"

#include "framework/ui/audio/manager_sounds.h"
#include "puzzles/animals/item_object_animals.h"
#include "toolkit/effects/effects.h"
#include "toolkit/effects/floating_item.h"
#include "toolkit/effects/refuse.h"

namespace lumo::Puzzles {

REGISTER_TYPE(ItemDraggable_Puzzle)
REGISTER_TYPE(ItemFloat)
REGISTER_TYPE(ItemWishBubble_Animals)
REGISTER_TYPE(ItemObject_Animals)

static constexpr const char* kDragSound = "fx_sparklesdrag";
static constexpr int kHeldOrder = 10;

void ItemDraggable_Puzzle::Init() {
  if (_parent) return;
  DraggableBase::Init();
  _parent = transform->Parent();
  _defPos = Position();
  _defScale = transform->LocalScale();
  Reset();
}

void ItemDraggable_Puzzle::SetContent(const PuzzleContent& content, const Ref<ItemObject>& character) {
  ISS_sizer->SetSprite(content.S_contentSprite);
  obj_ID = content.Content_ID;
  _IO_itemObject = character;
}

void ItemDraggable_Puzzle::Reset() {
  LetGo();
  Tween::KillTarget(transform);
  Tween::KillTarget(ISS_sizer);
  SetActive(false);
  _state = State::WAITING;
  transform->SetParent(_parent);
  SetPosition(_defPos);
  transform->SetAngle(0);
  transform->SetLocalScale(_defScale);
  ISS_sizer->transform->SetLocalPosition(Vec3());
  A_starAnim->SetActive(false);
}

void ItemDraggable_Puzzle::PopUp() {
  Reset();
  SetActive(true);
  ManagerSounds::PlayEffect("fx_page11");
  transform->SetLocalScale(0);
  Tween::Scale(this, _defScale, 0.5f).SetEase(Ease::InOutSine).OnComplete(this, [this] { StartFloatingInAir(); });
}

void ItemDraggable_Puzzle::ShrinkAway(float time) {
  LetGo();
  Tween::KillTarget(transform);  // on its way home it would become draggable again
  _state = State::WAITING;
  StopFloatingInAir();
  Tween::Scale(this, 0, time).SetEase(Ease::InOutSine);
}

void ItemDraggable_Puzzle::Run() {
  if (isInteracted && IsOver(grip.Carry())) OnInteractEnd();
}

void ItemDraggable_Puzzle::OnInteractBegin(Vec2 touch) {
  if (_state != State::IDLE || isInteracted) return;
  StopFloatingInAir();
  DraggableBase::OnInteractBegin(touch);
  Tween::Scale(this, _defScale * 1.1f, 0.1f);
  ManagerSounds::PlayEffect(kDragSound, 0, 0, true);
  IPS_trail->Play();
  ISS_sizer->SR_Sprite->order += kHeldOrder;
}

void ItemDraggable_Puzzle::OnInteractMove(Vec2 touch) {
  DraggableBase::OnInteractMove(touch);
  bool isOver = IsOverAnimal(touch);
  if (isOver == std::exchange(_collided, isOver)) return;
  isOver ? _IO_itemObject->TouchIn() : _IO_itemObject->TouchOut();
}

void ItemDraggable_Puzzle::OnInteractEnd() {
  LetGo();
  if (IsOverAnimal(Position())) return OnOverlap(this);
  Return();
}

bool ItemDraggable_Puzzle::IsOverAnimal(Vec2 at) const {
  return _IO_itemObject->OverlapPoint(at) || (_tub && _tub->Contains(at));
}

void ItemDraggable_Puzzle::LetGo() {
  if (!isInteracted) return;
  DraggableBase::OnInteractEnd();
  if (std::exchange(_collided, false) && _IO_itemObject) _IO_itemObject->TouchOut();
  IPS_trail->Hide();
  ManagerSounds::StopSound(kDragSound);
  ISS_sizer->SR_Sprite->order -= kHeldOrder;
}

void ItemDraggable_Puzzle::Return() {
  _state = State::RETURNING;
  Tween::Scale(this, _defScale, 0.2f);
  Tween::Move(this, _defPos, 0.2f).OnComplete(this, &ItemDraggable_Puzzle::BeHome);
}

void ItemDraggable_Puzzle::ShakeAndBack() {
  _state = State::RETURNING;
  const char* sound = Random::Range(0, 2) ? "fx_tx_try_again" : "fx_wrong7";
  if (!ManagerSounds::GetPlayingAudioSource(sound)) ManagerSounds::PlayEffect(sound);
  Refuse(this, {ISS_sizer->SR_Sprite})
      .Append(Tween::Jump(this, _defPos, {.power = 2, .duration = 0.3f}).SetEase(Ease::OutQuad))
      .Join(Tween::Scale(this, _defScale, 0.3f))
      .OnComplete(this, &ItemDraggable_Puzzle::BeHome);
}

void ItemDraggable_Puzzle::BeHome() {
  _state = State::IDLE;
  StartFloatingInAir();
}

void ItemDraggable_Puzzle::StartFloatingInAir() {
  lumo::PopUp(A_starAnim, 0.2f);
  DriftForEver(ISS_sizer->transform, {}, {0.1f, 0.1f}, {0.8f, 0.8f}, Ease::Linear);
}

void ItemDraggable_Puzzle::StopFloatingInAir() {
  PopAway(A_starAnim, 0.1f);
  Tween::KillTarget(ISS_sizer);
  Tween::MoveLocal(ISS_sizer, {}, 0.2f);
}

void ItemFloat::Init() {
  V_DefPosLocal = transform->LocalPosition();
  _defScale = transform->LocalScale().y;
}

void ItemFloat::Show(float time) {
  Tween::Scale(this, _defScale, time).OnComplete(this, &ItemFloat::StartFloatingInTheAir);
}

void ItemFloat::StartFloatingInTheAir() {
  DriftForEver(transform, V_DefPosLocal, {_xOffset, _yOffset}, Vec2{_timingX, _timingy} * 2, Ease::InOutQuad);
}

void ItemFloat::Hide() {
  Tween::KillTarget(transform);
  Tween::MoveLocal(this, V_DefPosLocal, _timingX);
  Tween::Scale(this, 0, 0.2f);
}

void ItemFloat::Kill() {
  Tween::KillTarget(transform);
  transform->SetLocalScale(0);
}

void ItemWishBubble_Animals::Init() {
  for (auto& dot : _ID_arrayItemFloat) dot->Init();
  Kill();
}

Routine ItemWishBubble_Animals::Show(Ref<Sprite> wish) {
  constexpr float secondsEach = 0.3f;
  SetActive(true);
  _ISS_sizer->SetSprite(wish);
  for (auto& dot : _ID_arrayItemFloat) {
    dot->Show(secondsEach);
    ManagerSounds::PlayEffect("fx_cartoonjump1", 0, 0, false, {}, 0.5f);
    co_await Seconds(secondsEach);
  }
}

void ItemWishBubble_Animals::Hide() {
  for (auto& dot : _ID_arrayItemFloat) dot->Hide();
}

void ItemWishBubble_Animals::Kill() {
  SetActive(false);
  for (auto& dot : _ID_arrayItemFloat) dot->Kill();
}

}  // namespace lumo::Puzzles
