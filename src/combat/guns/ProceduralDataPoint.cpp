/*
 * Draws random values between two ends by turning an even share from 0 to 1 into a place on the
 * curve, found by summing the curve's area in steps of 0.01.
 */
#include "combat/guns/ProceduralDataPoint.h"

#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

RECORD(ProceduralDataPoint, minValue, maxValue, distribution);

constexpr float INTEGRATION_STEP = 0.01f;

float ProceduralDataPoint::GetRandomValue() const { return GetSpecificValue(Random::Value()); }
int ProceduralDataPoint::GetRandomIntValue() const { return GetSpecificIntValue(Random::Value()); }

float ProceduralDataPoint::GetSpecificValue(float p) const {
    return minValue + PartialIntegortion(p) * (maxValue - minValue);
}
int ProceduralDataPoint::GetSpecificIntValue(float p) const { return Mathf::RoundToInt(GetSpecificValue(p)); }

float ProceduralDataPoint::FullIntegortion() const {
    float sum = 0;
    for (float t = INTEGRATION_STEP; t <= 1; t += INTEGRATION_STEP) sum += distribution.Evaluate(t) * INTEGRATION_STEP;
    return sum;
}

// Since the sum is divided by the whole area, only the curve's shape matters, not its height. On a
// flat curve a target of 0.5 gives about 0.5, so ends of 10 and 20 give about 15. If the area is 0
// the comparison never holds, and the answer is 1, the upper end.
float ProceduralDataPoint::PartialIntegortion(float target) const {
    const float whole = FullIntegortion();
    float sum = 0;
    for (float t = INTEGRATION_STEP; t <= 1; t += INTEGRATION_STEP) {
        sum += distribution.Evaluate(t) * INTEGRATION_STEP;
        if (sum / whole > target) return t;
    }
    return 1;
}
