#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"

class AdvancedSynergyEntry;
class PlayerController;

// All synergies. Players remember theirs by the index.
class AdvancedSynergyDatabase : public Asset {
public:
    static constexpr Color SynergyBlue{152 / 255.0f, 250 / 255.0f, 1};

    std::vector<Ref<AdvancedSynergyEntry>> synergies;

    // Finds the player's synergies anew.
    void RebuildSynergies(PlayerController* p, const std::vector<int>& previouslyActiveSynergies);
};
