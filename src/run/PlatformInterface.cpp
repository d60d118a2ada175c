/*
 * Handles what is common to all platforms when an achievement is unlocked: it reports it to the
 * statistics service, sets the matching flag in the game's stats, and only then calls the
 * platform's own hook and raises OnReached. It also maps a few tracked statistics to event names.
 */
#include "run/PlatformInterface.h"

#include "net/PlayerDetailStatisticsService.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"

CLASS(PlatformInterface, Object);

// Doesn't ask whether the achievement was unlocked before, so a repeated call goes through all the
// steps again. Listeners of OnReached come last and find the flag already set if there is a stats
// manager.
void PlatformInterface::AchievementUnlock(Achievement achievement, int playerIndex) {
    PlayerDetailStatisticsService::Instnace()->SendUnLockAchievementNum();
    SetTombrelFlagForAchievement(achievement);
    OnAchievementUnlock(achievement, playerIndex);
    OnReached(achievement);
}

void PlatformInterface::SetTombrelFlagForAchievement(Achievement achievement) {
    using enum Achievement;
    using enum TombrelFlags;
    // Pairs each achievement with its flag, so BUILD_BULLET sets ACHIEVEMENT_CONSTRUCT_BULLET. An
    // achievement without a row sets nothing and gives no error, so a new one that needs a flag
    // must be added here.
    static constexpr std::pair<Achievement, TombrelFlags> kFlags[] = {
        {COLLECT_FIVE_MASTERY_TOKENS, ACHIEVEMENT_LEAD_GOD},
        {COMPLETE_GAME_WITH_ENCHANTED_GUN, ACHIEVEMENT_GUNGAME_COMPLETE},
        {BUILD_BULLET, ACHIEVEMENT_CONSTRUCT_BULLET},
        {BEAT_PAST_ALL, ACHIEVEMENT_COMPLETE_FOUR_PASTS},
        {BEAT_FLOOR_ONE_MULTI, ACHIEVEMENT_CASTLE_MANYTIMES},
        {BEAT_FLOOR_TWO_MULTI, ACHIEVEMENT_TOMBREL_MANYTIMES},
        {BEAT_FLOOR_THREE_MULTI, ACHIEVEMENT_MINES_MANYTIMES},
        {BEAT_FLOOR_FOUR_MULTI, ACHIEVEMENT_HOLLOW_MANYTIMES},
        {BEAT_FLOOR_FIVE_MULTI, ACHIEVEMENT_FORGE_MANYTIMES},
        {COMPLETE_GAME_WITH_STARTER_GUN, ACHIEVEMENT_STARTING_GUN},
        {REACH_SEWERS, ACHIEVEMENT_ACCESS_UNDERCROFT},
        {REACH_CATHEDRAL, ACHIEVEMENT_ACCESS_ABBEY},
        {POPULATE_HUB, ACHIEVEMENT_HUB_POPULATED},
        {PREFIRE_ON_MIMIC, ACHIEVEMENT_SURPRISE_MIMIC},
        {PUSH_TABLE_INTO_PIT, ACHIEVEMENT_TABLE_PIT},
        {HAVE_MANY_COINS, ACHIEVEMENT_BIGGEST_WALLET},
        {STEAL_MULTI, ACHIEVEMENT_STEAL_THINGS},
        {KILL_WITH_PITS_MULTI, ACHIEVEMENT_PIT_LORD},
        {BEAT_A_JAMMED_BOSS, ACHIEVEMENT_KILL_JAMMED_BOSS},
        {FLIP_TABLES_MULTI, ACHIEVEMENT_TABLES_FLIPPED},
        {COMPLETE_GAME_WITH_BEAST_MODE, ACHIEVEMENT_BEASTMODE},
        {COMPLETE_GAME_WITH_CHALLENGE_MODE, ACHIEVEMENT_CHALLENGE_MODE_COMPLETE},
    };
    for (auto [unlocked, flag] : kFlags)
        if (unlocked == achievement && GameStatsManager::HasInstance())
            GameStatsManager::Instance()->SetFlag(flag, true);
}

std::string PlatformInterface::GetTrackedStatEventString(TrackedStats stat) {
    switch (stat) {
        case TrackedStats::NUMBER_DEATHS: return "Deaths";
        case TrackedStats::ENEMIES_KILLED: return "EnemiesKilled";
        case TrackedStats::TIMES_KILLED_PAST: return "PastsKilled";
        case TrackedStats::TABLES_FLIPPED: return "TablesFlipped";
        // Statistics without an event name give an empty string, which callers must check for.
        default: return {};
    }
}
