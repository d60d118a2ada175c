#pragma once
#include "engine/Core.h"

namespace NetUtil {

// The text in that colour, for widgets and the log.
std::string CoverByColor(std::string_view toBeColorful, Color color);
// Takes back the call for the other player, when one is shown.
void StopSummon();

}  // namespace NetUtil
