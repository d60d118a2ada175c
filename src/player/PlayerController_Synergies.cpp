#include "player/PlayerController.h"

#include "player/PlayerStats.h"

bool PlayerController::HasActiveBonusSynergy(CustomSynergyType synergy, bool recursive) const {
    return CountActiveBonusSynergies(synergy) > 0;
}

int PlayerController::CountActiveBonusSynergies(CustomSynergyType synergy) const {
    if (!stats) return 0;
    return static_cast<int>(std::ranges::count(CustomEventSynergies, synergy) +
                            std::ranges::count(stats->ActiveCustomSynergies, synergy));
}

bool PlayerController::AnyoneHasActiveBonusSynergy(CustomSynergyType synergy, int& count) { return NotBuiltYet(); }
