/*
 * Names in CLASS the two fields that head and body share.
 */
#include "bosses/RozidivuvaSegment.h"

CLASS(RozidivuvaSegment, OrvikBehaviour, center, attachRadius);
