/*
 * Registers the settings of the slow as a record; DoRadialSlow is const and can't alter them.
 */
#include "combat/RadialSlowInterface.h"

RECORD(RadialSlowInterface, EffectRadius, RadialSlowInTime, RadialSlowHoldTime, RadialSlowOutTime,
       RadialSlowTimeModifier, audioEvent, DoesSepia, DoesCirclePass, UpdatesForNewEnemies);

void RadialSlowInterface::DoRadialSlow(Vector2 centerPoint, RoomHandler* targetRoom) const { NotBuiltYet(); }
