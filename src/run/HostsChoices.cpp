/*
 * Each setting is the host's value while one is held and otherwise the one in the player's own
 * stats; leaving empties both.
 */
#include "run/HostsChoices.h"

#include "engine/scene/WorldStatic.h"
#include "run/GameStatsManager.h"

WORLD_STATIC(HostsChoices::TurboMode);
WORLD_STATIC(HostsChoices::RainbowRun);

// The argument of value_or is evaluated in any case, so the stats manager must exist even while
// the host's value is held.
bool HostsChoices::HasTurboMode() { return TurboMode.value_or(GameStatsManager::Instance()->isTurboMode); }
bool HostsChoices::HasRainbowRun() { return RainbowRun.value_or(GameStatsManager::Instance()->rainbowRunToggled); }
void HostsChoices::Leave() { TurboMode = RainbowRun = {}; }
