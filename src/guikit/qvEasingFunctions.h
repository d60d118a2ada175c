#pragma once
#include "engine/core/Enum.h"

ENUM(qvEasingType, Linear = 0, Bounce = 1, BackEaseIn = 2, BackEaseOut = 3, BackEaseInOut = 4, CircEaseIn = 5,
     CircEaseOut = 6, CircEaseInOut = 7, CubicEaseIn = 8, CubicEaseOut = 9, CubicEaseInOut = 10, ExpoEaseIn = 11,
     ExpoEaseOut = 12, ExpoEaseInOut = 13, QuadEaseIn = 14, QuadEaseOut = 15, QuadEaseInOut = 16, QuartEaseIn = 17,
     QuartEaseOut = 18, QuartEaseInOut = 19, QuintEaseIn = 20, QuintEaseOut = 21, QuintEaseInOut = 22, SineEaseIn = 23,
     SineEaseOut = 24, SineEaseInOut = 25, Spring = 26);

// How a change spends its time, which goes from 0 to 1.
struct qvEasingFunctions {
    using EasingFunction = float (*)(float start, float end, float time);

    // Throws for a type that there isn't.
    static EasingFunction GetFunction(qvEasingType easeType);
    // Of angles in degrees, the short way round.
    static float clerp(float start, float end, float time);
    // Swings out and back to 0.
    static float punch(float amplitude, float time);
};
