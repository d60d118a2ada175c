/*
 * Compares and blends colors, with names that includers can use unqualified.
 */
#pragma once
#include "engine/math/Color.h"

namespace ColorExtensions {
constexpr bool EqualsNonAlloc(Color32 color, Color32 other) { return color == other; }
Color SmoothStep(Color start, Color end, float t);
}  // namespace ColorExtensions
using namespace ColorExtensions;
