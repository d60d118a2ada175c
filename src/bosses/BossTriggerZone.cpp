/*
 * Registers the trigger zone without listing HasTriggered or ParentRoom.
 */
#include "bosses/BossTriggerZone.h"

CLASS(BossTriggerZone, OrvikBehaviour);

void BossTriggerZone::WhenStarted() { NotBuiltYet(); }
