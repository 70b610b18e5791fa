#pragma once

#include "engine/input/grip.h"

// The one finger that draws, swipes or scrolls, where others may lie on the same sheet, row or page: ask it in every
// frame. Who draws goes on, and who has drawn may do so again after a tap of another. What lay there before and never
// drew, such as a palm or the thumb that holds the tablet, gives way to whatever comes down. Of two that move at first,
// it is the one that goes further: a palm lies below its fingers and goes along, but less far.
// What a finger takes into its hand has a Grip instead.
namespace lumo::Finger {

const Touch& Now();  // its end, or an ended touch, while there is none
Vec2 Place();        // in the world; where it was last seen
bool IsOverUi();
inline bool Began() { return Now().phase == TouchPhase::Began; }
inline bool BeganBesideUi() { return Began() && !IsOverUi(); }
inline bool IsUp() { return IsOver(Now()); }  // lifted, cancelled, or never there

}  // namespace lumo::Finger
