#pragma once
#include <optional>
#include <string_view>

#include "engine/math/Color.h"

// The colour that a text names: "#1a2b3c", "#1a2b3c80" with alpha, or a plain name such as "red". Nothing for any
// other.
std::optional<Color> ParseColor(std::string_view text);
