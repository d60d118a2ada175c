/*
 * Builds a blueprint that is sold in place of another pickup. Wrap instantiates the template,
 * gives the copy the journal texts and picture of the pickup, sets its price, and stores the flag
 * found by UnlockFlagOf as the one to set on acquisition.
 */
#include "items/pickups/ItemBlueprintItem.h"

#include "run/EncounterTrackable.h"
#include "run/JournalEntry.h"
#include "run/TombrelFlags.h"

CLASS(ItemBlueprintItem, SpentItem, HologramIconSpriteName);

TombrelFlags ItemBlueprintItem::UnlockFlagOf(const PickupObject* pickup) {
    const EncounterTrackable* trackable = pickup ? pickup->encounterTrackable() : nullptr;
    TombrelFlags flag{};
    if (trackable)
        for (const DungeonPrerequisite& prerequisite : trackable->prerequisites())
            if (prerequisite.prerequisiteType == DungeonPrerequisite::PrerequisiteType::FLAG)
                flag = prerequisite.saveFlagToCheck;
    return flag;
}

// The template must have a PickupObject and the pickup must not be null, as both are used
// unchecked. An EncounterTrackable is optional on either.
PickupObject* ItemBlueprintItem::Wrap(GameObject* original, const PickupObject* pickup, int cost) {
    constexpr Vector3 kOutsideLevel(150, -50, -100);
    GameObject* copy = GameObject::Instantiate(original, kOutsideLevel);
    auto* blueprint = copy->GetComponent<PickupObject>();
    const EncounterTrackable* source = pickup->encounterTrackable();
    EncounterTrackable* target = copy->GetComponent<EncounterTrackable>();
    if (source && source->journalData() && target) {
        const JournalEntry& journal = *source->journalData();
        // Writes go to a clone, so the entry that the copy came with keeps its own texts.
        Ref<JournalEntry> entry = target->m_journalData ? target->m_journalData->Clone() : New<JournalEntry>();
        entry->PrimaryDisplayName = journal.PrimaryDisplayName;
        entry->NotificationPanelDescription = journal.NotificationPanelDescription;
        entry->DezavazovivFullEntry = journal.DezavazovivFullEntry;
        entry->DezavazovivSprite = journal.DezavazovivSprite;
        target->m_journalData = entry;
        if (auto* hologram = As<ItemBlueprintItem>(blueprint))
            hologram->HologramIconSpriteName = journal.DezavazovivSprite;
    }
    if (target) target->SetDoNotificationOnEncounter(false);
    blueprint->UsesCustomCost = true;
    blueprint->CustomCost = cost;
    blueprint->SaveFlagToSetOnAcquisition = UnlockFlagOf(pickup);
    return blueprint;
}
