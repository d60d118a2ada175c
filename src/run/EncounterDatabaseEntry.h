#pragma once
#include "dungeon/prototypes/DungeonPrerequisite.h"
#include "run/AssetBundleDatabaseEntry.h"

class EncounterTrackable;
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
    bool isPlayerItem = false, isPassiveItem = false;
    bool isInfiniteAmmoGun = false;
    bool doesntDamageSecretWalls = false;

    bool ForceEncounterState = false;  // shown as met by the encyclopedia

    void SetAll(const EncounterTrackable* trackable);
    // False while it is locked.
    bool PrerequisitesMet() const;
    // How a gun shoots, or what kind of item it is; empty for the others.
    std::string GetSecondTapeDescriptor() const;
    std::string GetModifiedLongDescription() const;
};
