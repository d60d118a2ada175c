/*
 * An asset holding the list of synergies, which it passes to RebuildSynergiesFrom together with
 * the given player.
 */
#include "items/synergies/AdvancedSynergyDatabase.h"

#include "items/synergies/AdvancedSynergyEntry.h"
#include "items/synergies/RebuildSynergiesFrom.h"

CLASS(AdvancedSynergyDatabase, Asset, synergies);

void AdvancedSynergyDatabase::RebuildSynergies(PlayerController* p, const std::vector<int>& previouslyActiveSynergies) {
    RebuildSynergiesFrom(synergies, p);
}
