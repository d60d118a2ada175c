/*
 * Registers SimpleSparksDoer as a Component with its spark settings.
 */
#include "world/SimpleSparksDoer.h"

CLASS(SimpleSparksDoer, Component, localMin, localMax, sparksType, baseDirection, magnitudeVariance, angleVariance,
      LifespanMin, LifespanMax, SparksPerSecond, DefineColor, Color1, Color2);
