/*
 * Makes random draws by feeding one Random::Value() into the lookup for a specific share, so the
 * draw and the distribution stay apart.
 */
#include "combat/ProceduralDataPoint.h"

#include "engine/math/Random.h"

RECORD(ProceduralDataPoint, minValue, maxValue, distribution);

// Each call makes a fresh draw, so a float and an int taken one after the other don't belong to
// the same share.
float ProceduralDataPoint::GetRandomValue() const { return GetSpecificValue(Random::Value()); }
int ProceduralDataPoint::GetRandomIntValue() const { return GetSpecificIntValue(Random::Value()); }

float ProceduralDataPoint::GetSpecificValue(float p) const { return NotBuiltYet(); }
int ProceduralDataPoint::GetSpecificIntValue(float p) const { return NotBuiltYet(); }
