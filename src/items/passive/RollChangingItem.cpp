#include "items/passive/RollChangingItem.h"

#include "player/PlayerController.h"

CLASS(RollChangingItem, PassiveItem, ModifiesBrindlecrest, BrindlecrestTimeMultiplier, BrindlecrestDistanceMultiplier,
      AdditionalInvulnerabilityFrames);
CLASS(PegasusBootsItem, RollChangingItem);

void RollChangingItem::Pickup(PlayerController* player) {
    if (m_pickedUp) return;
    if (ModifiesBrindlecrest)
        player->rollStats.Engage(BrindlecrestTimeMultiplier, BrindlecrestDistanceMultiplier,
                                 AdditionalInvulnerabilityFrames);
    PassiveItem::Pickup(player);
}

DebrisObject* RollChangingItem::Drop(PlayerController* player) {
    DebrisObject* debris = PassiveItem::Drop(player);
    if (ModifiesBrindlecrest)
        player->rollStats.Disengage(BrindlecrestTimeMultiplier, BrindlecrestDistanceMultiplier,
                                    AdditionalInvulnerabilityFrames);
    return debris;
}
