/*
 * Registers the door's target letter, its switches, its optional cover and its two spawn offsets
 * as fields.
 */
#include "world/WarpPointHandler.h"

CLASS(WarpPointHandler, OrvikBehaviour, DISABLED_TEMPORARILY, warpTarget, OnlyReceiver, OptionalCover,
      AdditionalSpawnOffset, spawnOffset);

void WarpPointHandler::SetTarget(WarpPointHandler* target) { NotBuiltYet(); }
void WarpPointHandler::SyncWarpToForNet() { NotBuiltYet(); }
void WarpPointHandler::GameOver() { NotBuiltYet(); }
