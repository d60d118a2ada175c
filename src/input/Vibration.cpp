/*
 * Turns the named lengths and strengths, and the magnitude of a camera shake, into the numbers for
 * a pad's motors. The functions keep no state.
 */
#include "input/Vibration.h"

#include <algorithm>

float Vibration::ConvertTime(Time time) {
    switch (time) {
        case Time::Instant: return 0;
        case Time::Quick: return 0.15f;
        case Time::Normal: return 0.25f;
        case Time::Slow: return 0.5f;
    }
    return 0;
}

float Vibration::ConvertStrength(Strength strength) {
    switch (strength) {
        case Strength::UltraLight: return 0.2f;
        case Strength::Light: return 0.4f;
        case Strength::Medium: return 0.7f;
        case Strength::Hard: return 1;
    }
    // Reached only by a number that isn't one of the four named strengths; it gets a middling one.
    return 0.5f;
}

float Vibration::ConvertFromShakeMagnitude(float magnitude) {
    // Anything that is felt at all starts just above 0.4, and magnitudes over 1 count as 1. So
    // 0.005 gives 0, 0.5 gives 0.7, and 3 gives 1.
    return magnitude < 0.01f ? 0 : 0.4f + 0.6f * std::clamp(magnitude, 0.0f, 1.0f);
}
