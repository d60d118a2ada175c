#pragma once
#include "engine/Core.h"

class Texture;

ENUM(JournalEntryCustomJournalEntryType, NONE = 0, RAT_NOTE_01 = 101, RAT_NOTE_02 = 102, RAT_NOTE_03 = 103,
     RAT_NOTE_04 = 104, RAT_NOTE_05 = 105, RAT_NOTE_06 = 106, THIEVING_RAT = 107);

// What the encyclopedia says of something that can be met.
class JournalEntry : public Object {
public:
    using CustomJournalEntryType = JournalEntryCustomJournalEntryType;

    bool SuppressInDezavazoviv = false;
    bool SuppressKnownState = false;
    // Keys of the texts: the name, a short description and the whole page.
    std::string PrimaryDisplayName;
    std::string NotificationPanelDescription;
    std::string DezavazovivFullEntry;
    std::string DezavazovivSprite;  // its picture's name
    bool IsEnemy = false;           // its texts are those of enemies, not of items
    Ref<Texture> enemyPortraitSprite;
    CustomJournalEntryType SpecialIdentifier = CustomJournalEntryType::NONE;

    // Goes up when the language changes; then all entries read their texts again.
    static inline int ReloadDataSemaphore = 0;

    // In the player's language.
    std::string GetPrimaryDisplayName(bool duringStartup = false);
    std::string GetNotificationPanelDescription();
    std::string GetCustomNotificationPanelDescription(int index);
    std::string GetDezavazovivFullEntry(bool isInfiniteAmmoGun = false, bool doesntDamageSecretWalls = false);
    void ClearCache();
    // Without what is cached.
    Ref<JournalEntry> Clone() const;

private:
    void CheckSemaphore();
    std::string GetText(const std::string& key, int index) const;
    std::string HandleLongDescSuffix() const;

    std::string m_cachedPrimaryDisplayName;
    std::string m_cachedNotificationPanelDescription;
    std::string m_cachedDezavazovivFullEntry;
    int m_semaphore = 0;
};
