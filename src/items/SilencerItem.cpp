/*
 * Registers the silencer item with ten settings; Pickup and DoEffect each consist of a call to
 * NotBuiltYet().
 */
#include "items/SilencerItem.h"

CLASS(SilencerItem, PlayerItem, silencerRadius, silencerSpeed, additionalTimeAtMaxRadius, distortionIntensity,
      distortionRadius, pushForce, pushRadius, knockbackForce, knockbackRadius, silencerVFXPrefab);

void SilencerItem::Pickup(PlayerController* player) { NotBuiltYet(); }
void SilencerItem::DoEffect(PlayerController* user) { NotBuiltYet(); }
