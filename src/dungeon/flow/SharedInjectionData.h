#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"

class ProceduralFlowModifierData;

// Rooms that belong together when they are added to the plan of a floor.
class SharedInjectionData : public Asset {
public:
    std::vector<Ref<ProceduralFlowModifierData>> InjectionData;
    bool OnlyOne = false;  // instead of all
    float ChanceToSpawnOne = 0.5f;
    bool IsNPCCell = false;
    bool IgnoreUnmetPrerequisiteEntries = false;
    std::vector<Ref<SharedInjectionData>> AttachedInjectionData;  // added after this
};
