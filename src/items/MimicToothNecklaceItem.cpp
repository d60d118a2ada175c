/*
 * Calls MaybeBecomeMimic on each chest that is neither open nor broken when the necklace's effect
 * begins.
 */
#include "items/MimicToothNecklaceItem.h"

#include "core/StaticReferenceManager.h"
#include "items/Chest.h"

CLASS(MimicToothNecklaceItem, PassiveItem);

void MimicToothNecklaceItem::EnableEffect(PlayerController*) {
    // A copy of the list is walked, since AllChests may change during the calls.
    for (Chest* chest : std::vector(StaticReferenceManager::AllChests))
        if (chest && !chest->IsOpen && !chest->IsBroken) chest->MaybeBecomeMimic();
}
