/*
 * Plays the lit clip for a given time, and finds the spot 1.2 units from its foot towards a
 * target.
 */
#include "world/pasts/LookingGlass.h"

#include "render/spkSpriteAnimator.h"

CLASS(LookingGlass, OrvikBehaviour);

void LookingGlass::LightUp(float seconds) { spriteAnimator()->PlayForDuration("glass_lit", seconds, "glass"); }

Vector2 LookingGlass::PlaceBefore(Vector2 target) const {
    constexpr float kHeight = 0.5f, kWay = 1.2f;
    const Vector2 foot = Vector2(transform()->Position()) + Vector2(0, kHeight);
    return foot + (target - foot).Normalized() * kWay;
}
