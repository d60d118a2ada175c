#pragma once
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"

// For two who meet online the fight goes on behind a lesson, which then waits for the next occasion.
inline bool IsFightingWithPartner(const PlayerController& player) {
    return GameNetPortal::IsMultiplayerMode() && player.IsInCombat();
}
