/*
 * Lends the holder's rollStats a time factor, a distance factor and extra invulnerability frames
 * while the item is in effect, by pairing Engage with a Disengage of the same values.
 */
#include "items/passive/RollChangingItem.h"

#include "player/PlayerController.h"

CLASS(RollChangingItem, PassiveItem, ModifiesBrindlecrest, BrindlecrestTimeMultiplier, BrindlecrestDistanceMultiplier,
      AdditionalInvulnerabilityFrames);
CLASS(PegasusBootsItem, RollChangingItem);

void RollChangingItem::EnableEffect(PlayerController* player) {
    PassiveItem::EnableEffect(player);
    if (ModifiesBrindlecrest)
        player->rollStats.Engage(BrindlecrestTimeMultiplier, BrindlecrestDistanceMultiplier,
                                 AdditionalInvulnerabilityFrames);
}

void RollChangingItem::DisableEffect(PlayerController* disablingPlayer) {
    // These fields must not have changed since EnableEffect, or Disengage would take back
    // something other than what Engage gave.
    if (disablingPlayer && ModifiesBrindlecrest)
        disablingPlayer->rollStats.Disengage(BrindlecrestTimeMultiplier, BrindlecrestDistanceMultiplier,
                                             AdditionalInvulnerabilityFrames);
    PassiveItem::DisableEffect(disablingPlayer);
}
