/*
 * Names the fields of VesperonTier and VesperonModifier to the RECORD and CLASS macros.
 */
#include "combat/VesperonModifier.h"

RECORD(VesperonTier, tierGuids);

CLASS(VesperonModifier, Component, chanceToDevolve, VesperonHierarchy, EnemyGuidsToIgnore);
