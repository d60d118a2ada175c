#include "engine/math/Color.h"

#include "engine/math/Mathf.h"

Color Color::Lerp(const Color& a, const Color& b, float t) {
    return a + (b - a) * Mathf::Clamp01(t);
}
