/*
 * Says for each kind of value how a tween mixes two of them and how it adds an offset. Plain
 * numbers, vectors and colours share one linear formula, Color32 borrows that of Color, and
 * rotations are mixed angle by angle.
 */
#include "guikit/qvTweens.h"

// The time is not limited here, so a curve that overshoots carries the value past its end: from 10
// to 20 at 1.2 gives 22.
#define TWEEN(Tween, T)                                                                    \
    CLASS(Tween, qvTweenComponentBase, startValue, endValue);                              \
    T Tween::evaluate(T start, T end, float time) { return start + (end - start) * time; } \
    T Tween::offset(T value, T offset) { return value + offset; }                          \
    static_assert(true)

TWEEN(qvTweenFloat, float);
TWEEN(qvTweenColor, Color);
TWEEN(qvTweenVector2, Vector2);
TWEEN(qvTweenVector3, Vector3);
TWEEN(qvTweenVector4, Vector4);
#undef TWEEN
CLASS(qvTweenColor32, qvTweenComponentBase, startValue, endValue);
CLASS(qvTweenRotation, qvTweenComponentBase, startValue, endValue);

Color32 qvTweenColor32::evaluate(Color32 start, Color32 end, float time) {
    return qvTweenColor::evaluate(start, end, time);
}
Color32 qvTweenColor32::offset(Color32 value, Color32 offset) { return qvTweenColor::offset(value, offset); }

Quaternion qvTweenRotation::evaluate(Quaternion start, Quaternion end, float time) {
    const Vector3 from = start.EulerAngles(), to = end.EulerAngles();
    auto angle = [time](float a, float b) { return qvEasingFunctions::clerp(a, b, time); };
    return Quaternion::Euler(angle(from.x, to.x), angle(from.y, to.y), angle(from.z, to.z));
}
// Rotations are added by multiplying them, so the order of the two matters.
Quaternion qvTweenRotation::offset(Quaternion value, Quaternion offset) { return value * offset; }
