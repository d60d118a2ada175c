/*
 * Names the segment's base class and its two listed fields.
 */
#include "bosses/serpent/RozidivuvaSegment.h"

CLASS(RozidivuvaSegment, OrvikBehaviour, center, attachRadius);
