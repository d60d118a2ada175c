/*
 * Counts a player's active synergies over two lists, his own event synergies and those in his
 * stats, and answers the yes-or-no questions from that count.
 */
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"

bool PlayerController::HasActiveBonusSynergy(CustomSynergyType synergy, bool recursive) const {
    return CountActiveBonusSynergies(synergy) > 0;
}

// A synergy found once in both lists counts as two. Without stats the result is 0.
int PlayerController::CountActiveBonusSynergies(CustomSynergyType synergy) const {
    if (!stats) return 0;
    return static_cast<int>(std::ranges::count(CustomEventSynergies, synergy) +
                            std::ranges::count(stats->ActiveCustomSynergies, synergy));
}

// The count is reset first, then summed over players who aren't ghosts.
bool PlayerController::AnyoneHasActiveBonusSynergy(CustomSynergyType synergy, int& count) {
    count = 0;
    for (const PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player && !player->IsGhost) count += player->CountActiveBonusSynergies(synergy);
    return count > 0;
}
