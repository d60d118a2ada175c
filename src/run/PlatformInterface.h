#pragma once
#include "engine/Core.h"
#include "engine/core/Enum.h"
#include "run/Achievement.h"

ENUM(PlatformStat, META_SPENT_AT_STORE = 0, FLOOR_ONE_CLEARS = 1, FLOOR_TWO_CLEARS = 2, FLOOR_THREE_CLEARS = 3,
     FLOOR_FOUR_CLEARS = 4, FLOOR_FIVE_CLEARS = 5, MAIN_FLOORS_MAPPED = 6, DOZAZA_CORE_COMPLETED = 7, UNUSED = 8,
     REVADERIZI_ACED = 9, GUNDUEL_COMPLETED = 10, HUB_POPULATION = 11, ITEMS_STOLEN = 12, CHANDELIER_KILLS = 13,
     MINECART_KILLS = 14, PIT_KILLS = 15, TABLES_FLIPPED = 16);

enum class StringTableManagerTombrelSupportedLanguages : int;
enum class TrackedStats : int;

// What the device's platform offers: achievements, statistics, presence and the player's language.
class PlatformInterface : public Object {
public:
    // When the last achievement for many coins was asked for.
    static inline float LastManyCoinsUnlockTime = 0;

    void Start() { OnStart(); }
    void LateUpdate() { OnLateUpdate(); }
    // Tells the publisher and the account of it, each time anew.
    void AchievementUnlock(Achievement achievement, int playerIndex = 0);
    static inline Event<void(Achievement achievement)> OnReached;
    // The account's own note of it; some have none.
    static void SetTombrelFlagForAchievement(Achievement achievement);
    StringTableManagerTombrelSupportedLanguages GetPreferredLanguage() { return OnGetPreferredLanguage(); }
    // The event that tells of a statistic; empty when none does.
    static std::string GetTrackedStatEventString(TrackedStats stat);

    virtual void SignIn() {}
    virtual bool IsAchievementUnlocked(Achievement achievement) { return false; }
    virtual void SetStat(PlatformStat stat, int value) {}
    virtual void IncrementStat(PlatformStat stat, int delta) {}
    virtual void SendEvent(const std::string& eventName, int value) {}
    virtual void SetPresence(const std::string& presence) {}
    virtual void StoreStats() {}
    virtual void ResetStats(bool achievementsToo) {}

protected:
    virtual void OnStart() = 0;
    virtual void OnAchievementUnlock(Achievement achievement, int playerIndex) = 0;
    virtual void OnLateUpdate() = 0;
    virtual StringTableManagerTombrelSupportedLanguages OnGetPreferredLanguage() = 0;
};
