/*
 * Names the behaviour of the group and its dimensions to CLASS.
 */
#include "world/MinorBreakableGroupManager.h"

CLASS(MinorBreakableGroupManager, OrvikBehaviour, behavior, autodetectDimensions, overridePixelDimensions);

void MinorBreakableGroupManager::DeregisterDebris(DebrisObject* debris) { NotBuiltYet(); }
