/*
 * Registers the radius, so that each effect can carry its own.
 */
#include "world/ExplosionRadiusDefiner.h"

CLASS(ExplosionRadiusDefiner, Component, Radius);
