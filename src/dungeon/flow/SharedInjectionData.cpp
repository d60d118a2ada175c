#include "dungeon/flow/SharedInjectionData.h"

CLASS(SharedInjectionData, Asset, InjectionData, OnlyOne, ChanceToSpawnOne, IsNPCCell, IgnoreUnmetPrerequisiteEntries,
      AttachedInjectionData);
