/*
 * Names the settings of the blink item: its changes to time and distance, the extra invulnerable
 * frames, the scarf and the effect.
 */
#include "items/BlinkPassiveItem.h"

CLASS(BlinkPassiveItem, PassiveItem, ModifiesBrindlecrest, BrindlecrestTimeMultiplier, BrindlecrestDistanceMultiplier,
      AdditionalInvulnerabilityFrames, ScarfPrefab, BlinkpoofVfx);

void BlinkPassiveItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* BlinkPassiveItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void BlinkPassiveItem::WhenDestroyed() { NotBuiltYet(); }
