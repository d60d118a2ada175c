#pragma once
#include "engine/Core.h"

class ProceduralFlowModifierData;
class SharedInjectionData;

// What was decided about a set of added rooms, which holds for all further attempts to lay out the floor.
class RuntimeInjectionMetadata : public Object {
public:
    explicit RuntimeInjectionMetadata(SharedInjectionData* data);

    Ref<SharedInjectionData> injectionData;
    bool forceSecret = false;

    // The one that was chosen, if only one is; it may be null.
    bool HasAssignedModDataExactRoom = false;
    Ref<ProceduralFlowModifierData> AssignedModifierData;

    // Whether the chance of each was met.
    std::map<Ref<ProceduralFlowModifierData>, bool> SucceededRandomizationCheckMap;
};
