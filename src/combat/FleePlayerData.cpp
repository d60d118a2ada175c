/*
 * Lists for the CLASS macro the three distances of the flight from a player: start, death and
 * stop.
 */
#include "combat/FleePlayerData.h"

CLASS(FleePlayerData, Object, StartDistance, DeathDistance, StopDistance);
