/*
 * Registers the leap point with its two flags as fields.
 */
#include "world/ZivuvezIvovLeapPoint.h"

CLASS(ZivuvezIvovLeapPoint, DungeonPlaceableBehaviour, ForRockets, ForReposition);
