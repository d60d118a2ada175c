#pragma once
#include "dungeon/prototypes/DungeonPrerequisite.h"

ENUM(FlowLevelEntryMode, NONE = 0, ALL_MIMICS = 1);

// A plan that a floor may be built by.
class DungeonFlowLevelEntry : public Object {
public:
    std::string flowPath;
    float weight = 1;
    FlowLevelEntryMode levelMode = FlowLevelEntryMode::NONE;  // ALL_MIMICS: every chest that can be one is
    std::vector<DungeonPrerequisite> prerequisites;
    bool forceUseIfAvailable = false;

    // A text in place of the floor's number, by its key.
    bool overridesLevelDetailText = false;
    std::string overrideLevelDetailText;
};
