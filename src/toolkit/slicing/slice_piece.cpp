/*
 * Lets a piece be dragged onto its place. BelongTo ties the two together, OnUpdate greys the place
 * while the held piece touches it, and CheckConditions judges the drop when the piece is let go. A
 * piece that is taken jumps in, fills its place and hides; others go home, where ArrivedHome makes
 * them ready again.
 */
#include "toolkit/slicing/slice_piece.h"

#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/minigame/mini_game_base.h"

namespace lumo {

static constexpr const char* kTrailSound = "fx_sparklesdrag";

void SlicePlace::Touching() {
  // Called each frame of contact; only the first one shows the grey and plays the sound.
  if (std::exchange(_touching, true)) return;
  ShowGray(true);
  ManagerSounds::PlayEffect("fx_pop1");
}

void SlicePlace::TouchingOut() {
  if (std::exchange(_touching, false)) ShowGray(false);
}

void SlicePlace::ShowGray(bool shown) {
  // A filled place keeps its colours: neither a hint nor a piece that leaves may hide it.
  if (_isFilled) return;
  Picture()->material = shown ? Assets::Find<Material>("grayscale") : nullptr;
  Picture()->SetEnabled(shown);
}

void SlicePlace::Fill() {
  _isFilled = true;
  Picture()->material = nullptr;
  Picture()->color = Color::White;
  Picture()->SetEnabled(true);
}

// ---- a piece

void SlicePiece::BelongTo(const Ref<SlicePlace>& own, std::vector<Ref<SlicePlace>> all) {
  place = own;
  _places = std::move(all);
  _picture = Get<MeshRenderer>();
  // Taken from the present position, so the piece must still cover its place when this is called.
  startPosition = Position();
  Ref<PolygonCollider> outline = object->Add<PolygonCollider>();
  outline->paths = place->Outline()->paths;
  // Lays the place's outline over the piece: with the place at (3, 1) and the piece at (2, 1), the
  // offset is (1, 0).
  outline->offset = Vec2(place->Position()) - startPosition;
  colliderProduct = outline;
}

void SlicePiece::OnUpdate() {
  ItemDrag::OnUpdate();
  if (state != kDragged) return;
  Query::Touch(colliderProduct, place->Outline()) ? place->Touching() : place->TouchingOut();
}

void SlicePiece::TouchDown() {
  // Ends a shake or a way home, whose completion would otherwise make the held piece small and
  // ready again.
  Tween::KillTarget(this);
  transform->SetAngle(0);  // it may be caught while it shakes
  Tween::Scale(this, 1.0f, _autoScaleTime);
  _picture->order = kHeldOrder;
  ManagerSounds::PlayBackground(kTrailSound);
}

bool SlicePiece::LiesOn(const SlicePlace& other) const {
  // Compares boxes, which is more generous than the outline test in OnUpdate.
  return other.Outline()->IsTouchable() &&
         other.Outline()->WorldArea().Overlaps(Area::Of(colliderProduct->WorldBounds()));
}

SlicePiece::Drop SlicePiece::Judge() const {
  // Its own place comes first, so a piece that reaches two places is still taken.
  if (LiesOn(*place)) return Drop::Taken;
  return std::ranges::any_of(_places, [this](auto& other) { return LiesOn(*other); }) ? Drop::WrongPlace
                                                                                      : Drop::Nowhere;
}

void SlicePiece::CheckConditions() {
  ManagerSounds::StopSound(kTrailSound, _trailFade);
  place->TouchingOut();
  Drop drop = Judge();
  bool isCancelled = _touch.Last().phase == TouchPhase::Cancelled;
  if (drop == Drop::Taken || isCancelled) {  // a cancelled touch is no tap that asks for a hint
    MiniGameBase::TouchUpSimpleProduct();
  } else if (MiniGameBase::TouchUpProduct(this) == MiniGameBase::kTap) {
    // A tap is not a wrong answer, so the piece goes home without the shake.
    drop = Drop::Nowhere;
  }
  // The state is set before the event, so listeners already find the outcome in it.
  SetState(drop == Drop::Taken ? kTaken : kRejected);
  onDropped.Raise(drop);
  if (drop == Drop::Taken) return JumpIn();
  drop == Drop::WrongPlace ? ShakeAndBack() : ToBack(true);
}

void SlicePiece::JumpIn() {
  Tween::KillTarget(this);
  transform->SetLocalScale(1);
  Tween::JumpLocal(this, startPosition, {.power = 1.4f, .duration = 0.22f}).OnComplete(this, [this] {
    // The place is filled before the piece hides, which leaves no gap in the picture, and onPlaced
    // comes last so that listeners see both done.
    place->Fill();
    SetActive(false);
    onPlaced.Raise(place);
  });
}

void SlicePiece::ShakeAndBack() {
  ManagerSounds::PlayEffect("fx_wrong7");
  GoHome({.jump = 0.3f, .upright = false});
}

void SlicePiece::ToBack(bool anim) {
  if (!anim) return ItemDrag::ToBack(false);
  JumpHome(0.5f).OnComplete(this, [this] { ArrivedHome(); });
}

void SlicePiece::ArrivedHome() {
  _picture->order = kRestOrder;
  Tween::Scale(this, defaultScale, _autoScaleTime);
  SetState(kReady);
}

}  // namespace lumo
