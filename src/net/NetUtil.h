#pragma once
#include "engine/Core.h"

namespace NetUtil {

// The text in that colour, for widgets and the log.
std::string CoverByColor(std::string_view toBeColorful, Color color);
// Notes come in their colour; all other tags are what somebody has written, and shown as such.
std::string WithoutTags(std::string_view text);
// Calls the other player to this place, if he is far from here and can hear it. False while there is no reason to, and
// while his connection is down, which the relay's service says itself.
bool Summon(const char* textKey, Vector3 place, bool isOpenChest = false);
// Takes back the call for the other player, when one is shown.
void StopSummon();

}  // namespace NetUtil
