/*
 * Registers the class; SetWiggleHold only calls NotBuiltYet.
 */
#include "render/SquishyBounceWiggler.h"

CLASS(SquishyBounceWiggler, OrvikBehaviour);

void SquishyBounceWiggler::SetWiggleHold(bool wiggleHold) { NotBuiltYet(); }
