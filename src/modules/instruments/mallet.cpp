/*
 * Swings a mallet onto a point, lets it lie there a while and returns it to the place and angle
 * remembered on waking.
 */
#include "modules/instruments/mallet.h"

namespace lumo::Instruments {

REGISTER_TYPE(Mallet)

void Mallet::OnWake() {
  _restPlace = transform->LocalPosition();
  _restAngle = transform->LocalAngles().z;
}

void Mallet::Strike(Vec2 point) {
  constexpr float lift = 28, falls = 0.07f, waits = 1.2f, liesDown = 0.4f;
  _strike.Kill();
  transform->SetAngle(struckAngle);
  // The angle of impact must be set already: only then does this shift put the head on the point.
  SetPosition(Position() + Vec3(point) - TR_Head->Position());
  // Lifts towards the upright: 125 starts from 97, and 60 from 88.
  const float lifted = struckAngle > 90 ? struckAngle - lift : struckAngle + lift;
  _strike = Sequence()
                .Append(Tween::RotateLocal(this, {0, 0, struckAngle}, falls).SetFrom(lifted).SetEase(Ease::InQuad))
                .AppendInterval(waits)
                .Append(Tween::MoveLocal(this, _restPlace, liesDown))
                .Join(Tween::RotateLocal(this, {0, 0, _restAngle}, liesDown))
                .SetTarget(this);
}

void Mallet::OnDisable() {
  _strike.Kill();
  transform->SetLocalPosition(_restPlace);
  transform->SetAngle(_restAngle);
}

}  // namespace lumo::Instruments
