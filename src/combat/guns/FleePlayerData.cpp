/*
 * Registers the flee distances; Player is not among the listed fields.
 */
#include "combat/guns/FleePlayerData.h"

CLASS(FleePlayerData, Object, StartDistance, DeathDistance, StopDistance);
