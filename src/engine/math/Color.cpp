/*
 * Blends colours channel by channel, alpha included, holding t within 0 to 1.
 */
#include "engine/math/Color.h"

#include "engine/core/Class.h"
#include "engine/math/Mathf.h"

RECORD(Color, r, g, b, a);
RECORD(Color32, r, g, b, a);

Color Color::Lerp(const Color& a, const Color& b, float t) { return a + (b - a) * Mathf::Clamp01(t); }
