/*
 * Brings the loaded statistics to the state a scene needs, by setting flags directly and by
 * registering changed numbers within a short session. All but PlayForTwo work on the current
 * GameStatsManager, so the right statistics must be loaded first; PlayForTwo may load others and
 * therefore belongs before the rest.
 */
#include "showroom/TestAccount.h"

#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"

namespace {
void ChangeStats(std::initializer_list<std::pair<TrackedStats, float>> changes) {
    GameStatsManager* stats = GameStatsManager::Instance();
    // The session needs a player, and the component of the loaded template serves as one, so no
    // hero has to be in the scene. The changes must come between the beginning and the end of the
    // session.
    stats->BeginNewSession(OrvikResources::Load("PlayerRogue")->GetComponent<PlayerController>());
    for (auto [stat, change] : changes) stats->RegisterStatChange(stat, change);
    stats->EndSession(true);
}
}  // namespace

void TestAccount::Achieve(std::span<const TombrelFlags> flags, std::span<const PlayableCharacters> pastsUndone,
                          float metaCurrency) {
    GameStatsManager* stats = GameStatsManager::Instance();
    for (TombrelFlags flag : flags) stats->SetFlag(flag, true);
    for (PlayableCharacters character : pastsUndone)
        stats->SetCharacterSpecificFlag(character, CharacterSpecificTombrelFlags::KILLED_PAST, true);
    // Flags alone need no session. FindAllHeroes passes one past and 20, so the counts rise by 1
    // and 20; HuntTheRat passes neither and returns here.
    if (pastsUndone.empty() && metaCurrency <= 0) return;
    ChangeStats({{TrackedStats::TIMES_KILLED_PAST, static_cast<float>(pastsUndone.size())},
                 {TrackedStats::META_CURRENCY, metaCurrency}});
}

void TestAccount::SendRobotArm(int floor) {
    GameStatsManager::Instance()->CurrentRobotArmFloor = floor;
    ChangeStats({{TrackedStats::TIMES_CLEARED_FORGE, 1}});
}

void TestAccount::FindAllHeroes() {
    using enum TombrelFlags;
    constexpr TombrelFlags kFound[] = {BLACKSMITH_RECEIVED_BUSTED_TELEVISION, SECRET_BULLETMAN_SEEN_05,
                                       FLAG_ZODOV_UNLOCKED, ZORUVEZADE_UNLOCKED};
    constexpr PlayableCharacters kUndone[] = {PlayableCharacters::Guide};
    // The flag is itself among those set, so a second call finds it and doesn't pay the 20 again.
    if (!GameStatsManager::Instance()->GetFlag(ZORUVEZADE_UNLOCKED)) Achieve(kFound, kUndone, 20);
}

void TestAccount::PlayForTwo() {
    constexpr uint8_t kForTwo = 2;
    // Does nothing if the statistics for two are already the current ones.
    if (GameStatsManager::netMode != kForTwo) GameStatsManager::Load(kForTwo, false);
}

void TestAccount::HuntTheRat() {
    using enum TombrelFlags;
    constexpr TombrelFlags kMade[] = {BLACKSMITH_ELEMENT1, BLACKSMITH_ELEMENT2, BLACKSMITH_ELEMENT3,
                                      BLACKSMITH_ELEMENT4, BLACKSMITH_BULLET_COMPLETE};
    // Set by the call below, so the 980 are added only once.
    if (GameStatsManager::Instance()->GetFlag(BLACKSMITH_BULLET_COMPLETE)) return;
    Achieve(kMade, {}, 0);
    ChangeStats({{TrackedStats::AMOUNT_PAID_FOR_RAT_KEY, 980}});
}

void TestAccount::AchieveAll() {
    constexpr float kManySeconds = 20000;
    GameStatsManager* stats = GameStatsManager::Instance();
    for (int flag : EnumNamesOf<TombrelFlags>().Values())
        if (flag != 0) stats->SetFlag(TombrelFlags(flag), true);
    // Has to follow the loop, which sets this flag along with the others.
    stats->SetFlag(TombrelFlags::META_SHOP_DELIVERED_ROBOT_ARM, false);  // which lies at the smithy then
    ChangeStats({{TrackedStats::TIME_PLAYED, kManySeconds}, {TrackedStats::TIMES_CLEARED_FORGE, 1}});
}
