#pragma once
#include "dungeon/DungeonPrerequisite.h"
#include "run/AssetBundleDatabaseEntry.h"

class JournalEntry;

// What can be met, as its EncounterTrackable says it.
class EncounterDatabaseEntry : public AssetBundleDatabaseEntry {
public:
    std::string ProxyEncounterGuid;
    bool doNotificationOnEncounter = false;
    bool IgnoreDifferentiator = false;
    std::vector<DungeonPrerequisite> prerequisites;
    Ref<JournalEntry> journalData;
    bool usesPurpleNotifications = false;
    int pickupObjectId = -1;
    int shootStyleInt = -1;  // of guns
    bool isPlayerItem = false, isPassiveItem = false;
    bool isInfiniteAmmoGun = false;
    bool doesntDamageSecretWalls = false;

    bool ForceEncounterState = false;  // shown as met by the encyclopedia

    Pack* assetBundle() const override;
    // False while it is locked.
    bool PrerequisitesMet() const;
    // How a gun shoots, or what kind of item it is; empty for the others.
    std::string GetSecondTapeDescriptor() const;
    std::string GetModifiedLongDescription() const;
};
