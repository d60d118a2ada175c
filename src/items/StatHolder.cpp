/*
 * Has a player's stats worked out anew whenever the active item on the same object is switched on
 * or off. The modifiers themselves aren't applied here.
 */
#include "items/StatHolder.h"

#include "items/active/PlayerItem.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"

CLASS(StatHolder, Component, RequiresPlayerItemActive, modifiers);

void StatHolder::WhenStarted() {
    PlayerItem* item = GetComponent<PlayerItem>();
    // Without the requirement, activation makes no difference to the stats, so nothing is
    // subscribed.
    if (RequiresPlayerItemActive && item)
        item->OnActivationStatusChanged.Add<&StatHolder::HandleActivationStatusChanged>(this);
}

void StatHolder::HandleActivationStatusChanged(PlayerItem* item) {
    if (PlayerController* owner = item->LastOwner) owner->stats->RecalculateStats(owner);
}
