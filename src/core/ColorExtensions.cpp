/*
 * Blends two colors by a weight that Mathf::SmoothStep has eased.
 */
#include "core/ColorExtensions.h"

#include "engine/math/Mathf.h"

Color ColorExtensions::SmoothStep(Color start, Color end, float t) {
    return Color::Lerp(start, end, Mathf::SmoothStep(0, 1, t));
}
