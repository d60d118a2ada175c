#include "dungeon/flow/RuntimeInjectionMetadata.h"

#include "dungeon/flow/ProceduralFlowModifierData.h"
#include "dungeon/flow/SharedInjectionData.h"

RuntimeInjectionMetadata::RuntimeInjectionMetadata(SharedInjectionData* data) : injectionData(data) {}
