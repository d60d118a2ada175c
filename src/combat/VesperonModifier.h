#pragma once
#include "engine/Core.h"

struct VesperonTier {
    std::vector<std::string> tierGuids;  // of enemies
};

// Turns enemies into lesser ones, now and then.
class VesperonModifier : public Component {
public:
    float chanceToDevolve = 0.1f;
    std::vector<VesperonTier> VesperonHierarchy;  // the weakest first
    std::vector<std::string> EnemyGuidsToIgnore;
};
