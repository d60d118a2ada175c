/*
 * Keeps what an EncounterTrackable and the pickup beside it say, so that both can be asked about
 * without the object itself. SetAll fills the entry once, and the other methods work from the
 * copied fields; only the style of a gun is looked up again, through pickupObjectId.
 */
#include "run/EncounterDatabaseEntry.h"

#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "run/EncounterTrackable.h"
#include "run/GameStatsManager.h"
#include "run/JournalEntry.h"
#include "run/PickupObjectDatabase.h"
#include "text/StringTableManager.h"

CLASS(EncounterDatabaseEntry, AssetBundleDatabaseEntry);

void EncounterDatabaseEntry::SetAll(const EncounterTrackable* trackable) {
    myGuid = trackable->m_encounterGuid;
    ProxyEncounterGuid = trackable->ProxyEncounterGuid;
    doNotificationOnEncounter = trackable->m_doNotificationOnEncounter;
    IgnoreDifferentiator = trackable->m_ignoreDifferentiator;
    prerequisites = trackable->m_prerequisites;
    // A clone, so that changes to the entry leave the template's journal alone; without a journal
    // there is an empty one, which lets the code below and GetModifiedLongDescription use it
    // unchecked.
    journalData = trackable->m_journalData ? trackable->m_journalData->Clone() : New<JournalEntry>();
    if (journalData->DezavazovivSprite.empty()) journalData->DezavazovivSprite = myGuid;  // as the build names its icon
    usesPurpleNotifications = trackable->m_usesPurpleNotifications;
    const auto* pickup = trackable->GetComponent<PickupObject>();
    // -1 marks what is no pickup at all; the two item flags are then false as well.
    pickupObjectId = pickup ? pickup->PickupObjectId : -1;
    isPlayerItem = Is<PlayerItem>(pickup);
    isPassiveItem = Is<PassiveItem>(pickup);
    const auto* gun = As<Gun>(pickup);
    // Both flags get the same value: true for a gun with LocalInfiniteAmmo, false for other guns
    // and for whatever is no gun.
    isInfiniteAmmoGun = doesntDamageSecretWalls = gun && gun->LocalInfiniteAmmo;
}

bool EncounterDatabaseEntry::PrerequisitesMet() const {
    // The conditions come last: an entry without any is open at once, and a forced unlock
    // outweighs those that fail.
    return prerequisites.empty() || GameStatsManager::IsForceUnlocked(myGuid) ||
           DungeonPrerequisite::CheckConditionsFulfilled(prerequisites);
}

static std::string GetShootStyleString(ProjectileModuleShootStyle shootStyle) {
    using enum ProjectileModuleShootStyle;
    switch (shootStyle) {
        case SemiAutomatic: return StringTableManager::GetItemsString("#SHOOTSTYLE_SEMIAUTOMATIC");
        case Automatic: return StringTableManager::GetItemsString("#SHOOTSTYLE_AUTOMATIC");
        case Beam: return StringTableManager::GetItemsString("#SHOOTSTYLE_BEAM");
        case Charged: return StringTableManager::GetItemsString("#SHOOTSTYLE_CHARGE");
        case Burst: return StringTableManager::GetItemsString("#SHOOTSTYLE_BURST");
    }
    return {};
}

std::string EncounterDatabaseEntry::GetSecondTapeDescriptor() const {
    if (isPlayerItem) return StringTableManager::GetItemsString("#ITEMSTYLE_ACTIVE");
    if (isPassiveItem) return StringTableManager::GetItemsString("#ITEMSTYLE_PASSIVE");
    const auto* gun = As<Gun>(PickupObjectDatabase::GetById(pickupObjectId));
    const ProjectileModule* module = gun ? gun->DefaultModule() : nullptr;
    // Just the default module counts, even if the gun has others that shoot differently.
    return module ? GetShootStyleString(module->shootStyle) : "";
}

std::string EncounterDatabaseEntry::GetModifiedLongDescription() const {
    return journalData->GetDezavazovivFullEntry(isInfiniteAmmoGun, doesntDamageSecretWalls);
}
