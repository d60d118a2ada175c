/*
 * Holds the list of synergies as an asset and passes it, with the player, to RebuildSynergiesFrom,
 * which does the work.
 */
#include "items/AdvancedSynergyDatabase.h"

#include "items/AdvancedSynergyEntry.h"
#include "items/RebuildSynergiesFrom.h"

CLASS(AdvancedSynergyDatabase, Asset, synergies);

void AdvancedSynergyDatabase::RebuildSynergies(PlayerController* p, const std::vector<int>& previouslyActiveSynergies) {
    RebuildSynergiesFrom(synergies, p);
}
