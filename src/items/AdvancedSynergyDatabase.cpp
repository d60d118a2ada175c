#include "items/AdvancedSynergyDatabase.h"

CLASS(AdvancedSynergyDatabase, Asset, synergies);

void AdvancedSynergyDatabase::RebuildSynergies(PlayerController* p, const std::vector<int>& previouslyActiveSynergies) {
    NotBuiltYet();
}
