#pragma once
#include "core/OrvikBehaviour.h"
#include "dungeon/prototypes/DungeonPrerequisite.h"

class EncounterDatabaseEntry;
class JournalEntry;

// Makes an object count as met when a player gets it or sees it, and says what is told of it. One with a proxy tells
// what another entry of the database says.
class EncounterTrackable : public OrvikBehaviour {
public:
    // Its own; the methods below heed the proxy.
    std::string ProxyEncounterGuid;
    std::string m_encounterGuid;
    bool m_doNotificationOnEncounter = true;
    bool SuppressInInventory = false;
    Ref<JournalEntry> m_journalData;
    bool m_ignoreDifferentiator = false;
    std::vector<DungeonPrerequisite> m_prerequisites;
    bool m_usesPurpleNotifications = false;

    static inline bool SuppressNextNotification = false;

    const std::string& EncounterGuid() const;
    JournalEntry* journalData() const;
    bool DoNotificationOnEncounter() const;
    // Not with a proxy.
    void SetDoNotificationOnEncounter(bool doNotification);
    bool IgnoreDifferentiator() const;
    const std::vector<DungeonPrerequisite>& prerequisites() const;
    bool UsesPurpleNotifications() const;

    // Counts it, and shows the notification where it is due.
    void HandleEncounter();
    void HandleEncounter_GeneratedObjects();
    // Shows one at once; without a sprite, it has the object's own picture.
    void ForceDoNotification(spkBaseSprite* overrideSprite = nullptr);
    // False while it is locked.
    bool PrerequisitesMet() const;
    // With what curses and levels add.
    std::string GetModifiedDisplayName() const;

private:
    // Null without one. Looked up once.
    const EncounterDatabaseEntry* GetProxy() const;

    mutable Ref<EncounterDatabaseEntry> m_proxyEncounterTrackable;
    mutable bool m_hasCheckedForProxy = false;
};
