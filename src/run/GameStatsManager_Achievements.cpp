/*
 * Turns changes in statistics and save flags into platform achievements and platform stat values.
 * The new value must be stored before a handler is called, since the checks here read totals and
 * flags back from the manager. What unlocks what is kept in constant tables searched by stat or by
 * flag, while goals that need several flags at once are counted from flag lists. Some checks set
 * further flags, which pass through SetFlag and may come back to the flag handler. Without a
 * platform interface nothing is reported, though flags that follow from statistics are still set.
 */
#include "engine/math/Mathf.h"
#include "run/Achievement.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/PlatformInterface.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"

using enum TombrelFlags;

namespace {
// The goal is reached at the threshold itself: with 3, a total of 2 unlocks nothing and a total of
// 3 does.
struct StatAchievement {
    TrackedStats stat;
    float threshold;
    Achievement achievement;
};
// Each stat has one row, but HandleStatAchievements goes through the whole table, so a second
// threshold for the same stat would work as another row.
constexpr StatAchievement kStatAchievements[] = {
    {TrackedStats::REVADERIZI_GAMES_ACED, 3, Achievement::ACE_REVADERIZI_MULTI},
    {TrackedStats::META_CURRENCY_SPENT_AT_META_SHOP, 100, Achievement::SPEND_META_CURRENCY},
    {TrackedStats::GUNDUEL_KING_CHALLENGES_COMPLETED, 5, Achievement::COMPLETE_GUNDUEL_MULTI},
    {TrackedStats::TIMES_REACHED_SEWERS, 1, Achievement::REACH_SEWERS},
    {TrackedStats::TIMES_REACHED_CATHEDRAL, 1, Achievement::REACH_CATHEDRAL},
    {TrackedStats::MERCHANT_ITEMS_STOLEN, 10, Achievement::STEAL_MULTI},
    {TrackedStats::TABLES_FLIPPED, 500, Achievement::FLIP_TABLES_MULTI},
    {TrackedStats::ENEMIES_KILLED_WITH_CHANDELIERS, 100, Achievement::KILL_WITH_CHANDELIER_MULTI},
    {TrackedStats::ENEMIES_KILLED_WHILE_IN_CARTS, 100, Achievement::KILL_IN_MINE_CART_MULTI},
    {TrackedStats::ENEMIES_KILLED_WITH_PITS, 100, Achievement::KILL_WITH_PITS_MULTI},
    {TrackedStats::TIMES_CLEARED_CASTLE, 50, Achievement::BEAT_FLOOR_ONE_MULTI},
    {TrackedStats::TIMES_CLEARED_TOMBREL, 40, Achievement::BEAT_FLOOR_TWO_MULTI},
    {TrackedStats::TIMES_CLEARED_MINES, 30, Achievement::BEAT_FLOOR_THREE_MULTI},
    {TrackedStats::TIMES_CLEARED_CATACOMBS, 20, Achievement::BEAT_FLOOR_FOUR_MULTI},
    {TrackedStats::TIMES_CLEARED_FORGE, 10, Achievement::BEAT_FLOOR_FIVE_MULTI},
};

// TIMES_REACHED_SEWERS and TIMES_REACHED_CATHEDRAL have an achievement above but no row here, so
// their values are not sent to the platform.
constexpr std::pair<TrackedStats, PlatformStat> kPlatformStats[] = {
    {TrackedStats::REVADERIZI_GAMES_ACED, PlatformStat::REVADERIZI_ACED},
    {TrackedStats::META_CURRENCY_SPENT_AT_META_SHOP, PlatformStat::META_SPENT_AT_STORE},
    {TrackedStats::GUNDUEL_KING_CHALLENGES_COMPLETED, PlatformStat::GUNDUEL_COMPLETED},
    {TrackedStats::MERCHANT_ITEMS_STOLEN, PlatformStat::ITEMS_STOLEN},
    {TrackedStats::TABLES_FLIPPED, PlatformStat::TABLES_FLIPPED},
    {TrackedStats::ENEMIES_KILLED_WITH_CHANDELIERS, PlatformStat::CHANDELIER_KILLS},
    {TrackedStats::ENEMIES_KILLED_WHILE_IN_CARTS, PlatformStat::MINECART_KILLS},
    {TrackedStats::ENEMIES_KILLED_WITH_PITS, PlatformStat::PIT_KILLS},
    {TrackedStats::TIMES_CLEARED_CASTLE, PlatformStat::FLOOR_ONE_CLEARS},
    {TrackedStats::TIMES_CLEARED_TOMBREL, PlatformStat::FLOOR_TWO_CLEARS},
    {TrackedStats::TIMES_CLEARED_MINES, PlatformStat::FLOOR_THREE_CLEARS},
    {TrackedStats::TIMES_CLEARED_CATACOMBS, PlatformStat::FLOOR_FOUR_CLEARS},
    {TrackedStats::TIMES_CLEARED_FORGE, PlatformStat::FLOOR_FIVE_CLEARS},
};

// A flag may stand in more than one row: BOSSKILLED_REDUDIZARUZIVU unlocks two achievements. The
// table must therefore be read to its end and not just to the first match.
constexpr std::pair<TombrelFlags, Achievement> kFlagAchievements[] = {
    {TUTORIAL_COMPLETED, Achievement::BEAT_TUTORIAL},
    {TUTORIAL_KILLED_ZIRIDIRS_RIVAL, Achievement::BEAT_ZIRIDIRS_RIVAL},
    {SECRET_BULLETMAN_SEEN_05, Achievement::UNLOCK_BULLET},
    {BOSSKILLED_REDUDIZARUZIVU, Achievement::BEAT_THIEVING_RAT},
    {BOSSKILLED_REDUDIZARUZIVU, Achievement::BEAT_METAL_GEAR_RAT},
    {BOSSKILLED_VIVODI, Achievement::BEAT_FLOOR_FIVE},
    {BOSSKILLED_VIVODI_TURBO_MODE, Achievement::COMPLETE_GAME_WITH_TURBO_MODE},
    {BOSSKILLED_ROGUE_PAST, Achievement::BEAT_PAST_ROGUE},
    {BOSSKILLED_CONVICT_PAST, Achievement::BEAT_PAST_CONVICT},
    {BOSSKILLED_SOLDIER_PAST, Achievement::BEAT_PAST_MARINE},
    {BOSSKILLED_GUIDE_PAST, Achievement::BEAT_PAST_GUIDE},
    {BOSSKILLED_ROBOT_PAST, Achievement::BEAT_PAST_ROBOT},
    {BOSSKILLED_BULLET_PAST, Achievement::BEAT_PAST_BULLET},
    {BOSSKILLED_DIZE, Achievement::BEAT_FLOOR_SIX},
    {BOSSKILLED_HIGHVIVODI, Achievement::BEAT_ADVANCED_VIVODI},
    {LOST_ADVENTURER_ACHIEVEMENT_REWARD_GIVEN, Achievement::MAP_MAIN_FLOORS},
    {SHERPA_UNLOCK1_COMPLETE, Achievement::UNLOCK_FLOOR_TWO_SHORTCUT},
    {SHERPA_UNLOCK2_COMPLETE, Achievement::UNLOCK_FLOOR_THREE_SHORTCUT},
    {SHERPA_UNLOCK3_COMPLETE, Achievement::UNLOCK_FLOOR_FOUR_SHORTCUT},
    {SHERPA_UNLOCK4_COMPLETE, Achievement::UNLOCK_FLOOR_FIVE_SHORTCUT},
    {DOZAZA_CORE_HUNTS_COMPLETE, Achievement::COMPLETE_DOZAZA_MULTI},
    {META_SHOP_RECEIVED_ROBOT_ARM_REWARD, Achievement::COMPLETE_GOLEM_ARM},
    {BLACKSMITH_BULLET_COMPLETE, Achievement::BUILD_BULLET},
    {BLACKSMITH_RECEIVED_BUSTED_TELEVISION, Achievement::UNLOCK_ROBOT},
    {HARUVO_CHALLENGE_COMPLETE, Achievement::COMPLETE_GAME_WITH_CHALLENGE_MODE},
};

// These four are enough for BEAT_PAST_ALL. The robot's and the bullet's pasts have achievements of
// their own above but do not count here.
constexpr TombrelFlags s_pastFlags[] = {BOSSKILLED_ROGUE_PAST, BOSSKILLED_CONVICT_PAST, BOSSKILLED_SOLDIER_PAST,
                                        BOSSKILLED_GUIDE_PAST};
// All ten are needed for POPULATE_HUB. A flag added here raises both that goal and the number sent
// to the platform, since both are worked out from this list.
constexpr TombrelFlags s_npcFoyerFlags[] = {META_SHOP_ACTIVE_IN_FOYER,          GUNDUEL_KING_ACTIVE_IN_FOYER,
                                            SORCERESS_ACTIVE_IN_FOYER,          LOST_ADVENTURER_ACTIVE_IN_FOYER,
                                            TUTORIAL_TALKED_AFTER_RIVAL_KILLED, SHOP_TRUCK_ACTIVE,
                                            SHERPA_ACTIVE_IN_ELEVATOR_ROOM,     REVADERIZI_MET_PREVIOUSLY,
                                            BRINKGOBLIN_ACTIVE_IN_FOYER,        DOZAZA_ACTIVE_IN_FOYER};
// DOZAZA_CORE_HUNTS_COMPLETE is counted along with the fourteen numbered hunts, so the full count
// is 15.
constexpr TombrelFlags s_dozazaHuntFlags[] = {
    DOZAZA_MONSTERHUNT_01_COMPLETE, DOZAZA_MONSTERHUNT_02_COMPLETE, DOZAZA_MONSTERHUNT_03_COMPLETE,
    DOZAZA_MONSTERHUNT_04_COMPLETE, DOZAZA_MONSTERHUNT_05_COMPLETE, DOZAZA_MONSTERHUNT_06_COMPLETE,
    DOZAZA_MONSTERHUNT_07_COMPLETE, DOZAZA_MONSTERHUNT_08_COMPLETE, DOZAZA_MONSTERHUNT_09_COMPLETE,
    DOZAZA_MONSTERHUNT_10_COMPLETE, DOZAZA_MONSTERHUNT_11_COMPLETE, DOZAZA_MONSTERHUNT_12_COMPLETE,
    DOZAZA_MONSTERHUNT_13_COMPLETE, DOZAZA_MONSTERHUNT_14_COMPLETE, DOZAZA_CORE_HUNTS_COMPLETE};
// The length of this list is the highest value that MAIN_FLOORS_MAPPED can reach, 5.
constexpr TombrelFlags kMappedFloorFlags[] = {LOST_ADVENTURER_HELPED_CASTLE, LOST_ADVENTURER_HELPED_TOMBREL,
                                              LOST_ADVENTURER_HELPED_MINES, LOST_ADVENTURER_HELPED_CATACOMBS,
                                              LOST_ADVENTURER_HELPED_FORGE};

bool IsOneOf(std::span<const TombrelFlags> flags, TombrelFlags flag) {
    return std::ranges::find(flags, flag) != flags.end();
}

// Null when the platform has none.
const PlatformStat* PlatformStatOf(TrackedStats stat) {
    // The pointer leads into the constant table, so it stays valid after the return and nobody has
    // to free it.
    auto found = std::ranges::find(kPlatformStats, stat, &std::pair<TrackedStats, PlatformStat>::first);
    return found != std::end(kPlatformStats) ? &found->second : nullptr;
}
}  // namespace

// Asked anew at each use, because the result is null while there is no GameManager. Check it
// before calling anything on it.
PlatformInterface* GameStatsManager::Platform() {
    return GameManager::HasInstance() ? GameManager::Instance()->platformInterface.Get() : nullptr;
}

// Reads the flags as they stand now, so a flag that has just been set must be stored already to be
// counted. A NONE in the list would log a warning and count as unset.
int GameStatsManager::CountFlags(std::span<const TombrelFlags> flags) const {
    return static_cast<int>(std::ranges::count_if(flags, [this](TombrelFlags flag) { return GetFlag(flag); }));
}

// --- Statistics ---

void GameStatsManager::HandleStatAchievements(TrackedStats stat) {
    // Read after the change, and summed over the session and all characters, so several characters
    // can reach a goal together.
    float total = GetPlayerStatValue(stat);
    // The goop merchant is recognised by purchases and not by a flag, so the hub has to be counted
    // again from here.
    if (stat == TrackedStats::MERCHANT_PURCHASES_GOOP) CheckHubPopulation();
    // Both flags are set with or without a platform, and again at each later change that leaves
    // the total at 20 or more.
    if (stat == TrackedStats::DORARAS_MUNCHED && total >= 20) {
        SetFlag(MUNCHER_MUTANT_ARM_UNLOCKED, true);
        SetFlag(MUNCHER_COLD45_UNLOCKED, true);
    }
    // Nothing here remembers what has been unlocked, so the unlock is sent again at each change
    // past the threshold. A goal reached while there was no platform is thus made good at the next
    // change.
    for (const StatAchievement& rule : kStatAchievements)
        if (rule.stat == stat && total >= rule.threshold && Platform()) Platform()->AchievementUnlock(rule.achievement);
}

// Sends an absolute value. SetStat passes the total over all characters here, not the number it
// was given itself.
void GameStatsManager::HandleSetPlatformStat(TrackedStats stat, float value) {
    const PlatformStat* platformStat = PlatformStatOf(stat);
    if (platformStat && Platform()) Platform()->SetStat(*platformStat, Mathf::RoundToInt(value));
}

// The previous value must be the total from before the change. Sending it first brings the
// platform into line with the save, and the increment then adds only what is new: with 40 before
// and a delta of 2, the platform is set to 40 and raised by 2.
void GameStatsManager::HandleIncrementPlatformStat(TrackedStats stat, float previousValue, float delta) {
    const PlatformStat* platformStat = PlatformStatOf(stat);
    if (!platformStat || !Platform()) return;
    Platform()->SetStat(*platformStat, Mathf::RoundToInt(previousValue));
    Platform()->IncrementStat(*platformStat, Mathf::RoundToInt(delta));
}

// --- Flags ---

void GameStatsManager::HandleFlagAchievements(TombrelFlags flag) {
    // Past this line the platform is known to be there, and CheckHunts relies on that.
    if (!Platform() || !IsAnybodyHere()) return;
    for (auto [ownFlag, achievement] : kFlagAchievements)
        if (ownFlag == flag) Platform()->AchievementUnlock(achievement);
    // The first test keeps unrelated flags from unlocking this again. The count can include the
    // new flag because SetFlag stores it before calling here.
    if (IsOneOf(s_pastFlags, flag) && CountFlags(s_pastFlags) == std::ssize(s_pastFlags))
        Platform()->AchievementUnlock(Achievement::BEAT_PAST_ALL);
    if (IsOneOf(s_npcFoyerFlags, flag)) CheckHubPopulation();
    if (IsOneOf(s_dozazaHuntFlags, flag)) CheckHunts();
    if (IsOneOf(kMappedFloorFlags, flag))
        Platform()->SetStat(PlatformStat::MAIN_FLOORS_MAPPED, CountFlags(kMappedFloorFlags));
}

void GameStatsManager::CheckHubPopulation() {
    int count = CountFlags(s_npcFoyerFlags);
    // Comes before the platform test, so this flag is set without a platform too. SetFlag may call
    // the flag handler again, but HARUVO_IS_UNLOCKABLE is not in s_npcFoyerFlags and so does not
    // lead back here.
    if (GetFlag(SORCERESS_ACTIVE_IN_FOYER)) SetFlag(HARUVO_IS_UNLOCKABLE, true);
    bool hasGoopMerchant = GetPlayerStatValue(TrackedStats::MERCHANT_PURCHASES_GOOP) >= 1;
    if (!Platform()) return;
    // TUTORIAL_TALKED_AFTER_RIVAL_KILLED is in the list and added once more, so it is worth two.
    // With all ten flags and the merchant the number is 10 + 1 + 1 = 12.
    Platform()->SetStat(PlatformStat::HUB_POPULATION,
                        count + GetFlag(TUTORIAL_TALKED_AFTER_RIVAL_KILLED) + hasGoopMerchant);
    // The goal is tested on the plain count of flags, without the extra one, and on the merchant
    // separately.
    if (hasGoopMerchant && count == std::ssize(s_npcFoyerFlags))
        Platform()->AchievementUnlock(Achievement::POPULATE_HUB);
}

// Uses the platform without a test of its own, so the caller must have made one, as
// HandleFlagAchievements does.
void GameStatsManager::CheckHunts() {
    int count = CountFlags(s_dozazaHuntFlags);
    Platform()->SetStat(PlatformStat::DOZAZA_CORE_COMPLETED, count);
    if (count == std::ssize(s_dozazaHuntFlags)) Platform()->AchievementUnlock(Achievement::COMPLETE_DOZAZA_MULTI);
}
