#include "run/EncounterDatabaseEntry.h"

#include "engine/content/Pack.h"

#include "run/JournalEntry.h"

CLASS(EncounterDatabaseEntry, AssetBundleDatabaseEntry, ProxyEncounterGuid, doNotificationOnEncounter,
      IgnoreDifferentiator, prerequisites, journalData, usesPurpleNotifications, pickupObjectId, shootStyleInt,
      isPlayerItem, isPassiveItem, isInfiniteAmmoGun, doesntDamageSecretWalls);

Pack* EncounterDatabaseEntry::assetBundle() const { return Pack::Open("encounters_base_001"); }
bool EncounterDatabaseEntry::PrerequisitesMet() const { return NotBuiltYet(); }
std::string EncounterDatabaseEntry::GetSecondTapeDescriptor() const { return NotBuiltYet(); }
std::string EncounterDatabaseEntry::GetModifiedLongDescription() const { return NotBuiltYet(); }
