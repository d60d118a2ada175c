#pragma once
#include "engine/text/ColorText.h"

namespace TextUtility {
// Transparent black when the text names no colour.
inline Color GetColorByHex(std::string_view hex) { return ParseColor(hex).value_or(Color{0, 0, 0, 0}); }
}  // namespace TextUtility
