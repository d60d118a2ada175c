/*
 * Has the chests settle again whether they are mimics as soon as either item takes effect; both
 * loops run over a copy, so the list may change meanwhile.
 */
#include "items/passive/MimicItems.h"

#include "items/loot/Chest.h"
#include "run/StaticReferenceManager.h"

CLASS(MimicToothNecklaceItem, PassiveItem);

void MimicToothNecklaceItem::EnableEffect(PlayerController*) {
    for (Chest* chest : std::vector(StaticReferenceManager::AllChests))
        if (chest && !chest->IsOpen && !chest->IsBroken) chest->MaybeBecomeMimic();
}

CLASS(MimicRingItem, PassiveItem);

void MimicRingItem::EnableEffect(PlayerController*) {
    for (Chest* chest : std::vector(StaticReferenceManager::AllChests))
        if (chest && !chest->IsOpen) chest->MaybeBecomeMimic();
}
