#pragma once
#include "engine/Core.h"
#include "engine/math/AnimationCurve.h"

// One push of an actor, which fades. Who gave it may keep it and change it.
class ActiveKnockbackData : public Object {
public:
    Vector2 initialKnockback;
    Vector2 knockback;  // what is left of it
    float elapsedTime = 0;
    float curveTime = 0;  // its lifetime
    std::optional<AnimationCurve> curveFalloff;
    Ref<GameObject> sourceObject;
    bool immutable = false;  // nothing weakens it, not even immobility

    ActiveKnockbackData(Vector2 knockback, float time, bool immutable)
        : initialKnockback(knockback), knockback(knockback), curveTime(time), immutable(immutable) {}
    ActiveKnockbackData(Vector2 knockback, const AnimationCurve& falloff, float time, bool immutable)
        : ActiveKnockbackData(knockback, time, immutable) {
        curveFalloff = falloff;
    }
};
