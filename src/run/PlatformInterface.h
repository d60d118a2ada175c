#pragma once
#include "engine/Core.h"
#include "run/Achievement.h"
#include "run/PlatformStat.h"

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
