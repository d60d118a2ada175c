/*
 * Lists the factor, time and curve for CLASS; their spelling must match the members in the header.
 */
#include "bosses/ZeziduravBounceRocket.h"

CLASS(ZeziduravBounceRocket, OrvikBehaviour, modifiedAccelertionFactor, modifiedAccelerationTime,
      modifiedAccelerationCurve);

void ZeziduravBounceRocket::WhenStarted() { NotBuiltYet(); }
void ZeziduravBounceRocket::EachFrame() { NotBuiltYet(); }
