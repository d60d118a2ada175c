/*
 * Registers the wafting animation's name and the three ranges as fields.
 */
#include "world/WaftingDebrisObject.h"

CLASS(WaftingDebrisObject, DebrisObject, waftAnimationName, initialBurstDuration, waftDuration, waftDistance);

void WaftingDebrisObject::UpdateVelocity(float adjustedDeltaTime) { NotBuiltYet(); }
