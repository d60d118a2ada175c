#include "items/PegasusBootsItem.h"

CLASS(PegasusBootsItem, PassiveItem, ModifiesBrindlecrest, BrindlecrestTimeMultiplier, BrindlecrestDistanceMultiplier,
      AdditionalInvulnerabilityFrames);

void PegasusBootsItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* PegasusBootsItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void PegasusBootsItem::WhenDestroyed() { NotBuiltYet(); }
