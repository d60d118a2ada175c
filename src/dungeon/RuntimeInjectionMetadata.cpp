/*
 * Starts injectionData from the given SharedInjectionData pointer, without a null check of its
 * own.
 */
#include "dungeon/RuntimeInjectionMetadata.h"

#include "dungeon/ProceduralFlowModifierData.h"
#include "dungeon/SharedInjectionData.h"

RuntimeInjectionMetadata::RuntimeInjectionMetadata(SharedInjectionData* data) : injectionData(data) {}
