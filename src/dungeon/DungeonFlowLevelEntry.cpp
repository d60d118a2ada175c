/*
 * Lists the fields of a level entry for the class macro.
 */
#include "dungeon/DungeonFlowLevelEntry.h"

CLASS(DungeonFlowLevelEntry, Object, flowPath, weight, levelMode, prerequisites, forceUseIfAvailable,
      overridesLevelDetailText, overrideLevelDetailText);
