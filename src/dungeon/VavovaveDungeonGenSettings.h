#pragma once
#include "engine/Core.h"

class DungeonFlow;

// From which flows a floor is built.
struct VavovaveDungeonGenSettings {
    std::vector<Ref<DungeonFlow>> flows;

    // Prefers flows that the player hasn't met, unless ignoreDiff. Null when there is none.
    DungeonFlow* GetRandomFlow(bool ignoreDiff);
};
