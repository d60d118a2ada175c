/*
 * Turns picking up into using up: Pickup applies Spend and then destroys the object, without going
 * through PassiveItem::Pickup.
 */
#include "items/SpentItem.h"

CLASS(SpentItem, PassiveItem);

void SpentItem::Pickup(PlayerController* player) {
    if (m_pickedUp) return;
    LeaveWorld();
    m_pickedUp = true;
    if (!m_pickedUpThisRun) HandleEncounterable(player);
    ShowPickupEffect();
    m_pickedUpThisRun = true;
    // Has to come before Destroy, so that Spend still works on a live item.
    Spend(player);
    gameObject()->Destroy();
}

DebrisObject* SpentItem::Drop(PlayerController* player) {
    Log::Error("{0}", DropError());
    return PassiveItem::Drop(player);
}
