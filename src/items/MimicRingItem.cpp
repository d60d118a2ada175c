/*
 * Calls MaybeBecomeMimic on each chest that is not open when the ring's effect begins.
 */
#include "items/MimicRingItem.h"

#include "core/StaticReferenceManager.h"
#include "items/Chest.h"

CLASS(MimicRingItem, PassiveItem);

void MimicRingItem::EnableEffect(PlayerController*) {
    // The loop walks a copy, so a change to AllChests during a call cannot upset it.
    for (Chest* chest : std::vector(StaticReferenceManager::AllChests))
        if (chest && !chest->IsOpen) chest->MaybeBecomeMimic();
}
