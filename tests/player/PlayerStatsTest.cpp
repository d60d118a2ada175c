/*
 * Changes a hero's stats through modifiers and items and checks the values that come out, along
 * with his health and his roll. Nothing counts until RecalculateStats has run, which Change does
 * by itself. No level is needed, only the hero.
 */
#include "player/PlayerStats.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "items/BasicStatPickup.h"
#include "items/passive/SunglassesItem.h"
#include "player/PlayerController.h"
#include "run/OrvikResources.h"

namespace {
using Stat = PlayerStatsStatType;
using Method = StatModifierModifyMethod;

class PlayerStatsTest : public testing::Test {
protected:
    PlayerStatsTest() {
        player = GameObject::Instantiate(OrvikResources::Load("PlayerRogue"))->GetComponent<PlayerController>();
        stats = player->stats;
        health = player->healthHaver();
    }
    // The switch is static and would otherwise stay on for later tests.
    ~PlayerStatsTest() override { SunglassesItem::SunglassesActive = false; }

    void Change(Stat stat, Method method, float amount) {
        player->ownerlessStatModifiers.push_back(StatModifier::Create(stat, method, amount));
        stats->RecalculateStats(player);
    }

    PlayerController* player;
    PlayerStats* stats;
    HealthHaver* health;
};

// 1 × 1.5 + 0.2 = 1.7, although the addition was made first; adding before multiplying would give
// 1.8.
TEST_F(PlayerStatsTest, MultipliesBeforeItAdds) {
    Change(Stat::Damage, Method::ADDITIVE, 0.2f);
    Change(Stat::Damage, Method::MULTIPLICATIVE, 1.5f);
    EXPECT_FLOAT_EQ(stats->GetStatValue(Stat::Damage), 1.7f);
}

TEST_F(PlayerStatsTest, NewHeartsComeFullOnce) {
    health->ForceSetCurrentHealth(1);
    for (int i = 0; i < 2; ++i) {
        auto* item = GameObject::Create("Heart")->AddComponent<BasicStatPickup>();
        item->modifiers = {StatModifier::Create(Stat::Health, Method::ADDITIVE, 1)};
        player->passiveItems.push_back(item);
    }
    // Two new hearts raise the maximum from 3 to 5 and his health from 1 to 3. The second pass
    // must not fill them again.
    for (int i = 0; i < 2; ++i) {
        stats->RecalculateStats(player);
        EXPECT_EQ(health->GetMaxHealth(), 5);
        EXPECT_EQ(health->GetCurrentHealth(), 3);
    }
}

TEST_F(PlayerStatsTest, LeavesOneHeartUnlessNoneIsAllowed) {
    Change(Stat::Health, Method::ADDITIVE, -10);
    EXPECT_EQ(stats->GetStatValue(Stat::Health), 1);
    player->AllowZeroHealthState = true;
    stats->RecalculateStats(player);
    EXPECT_EQ(stats->GetStatValue(Stat::Health), 0);
}

TEST_F(PlayerStatsTest, ChangesTheRoll) {
    RizovOrivStats& roll = player->rollStats;
    roll.time = 1;
    roll.distance = 10;
    Change(Stat::MovementSpeed, Method::MULTIPLICATIVE, 1.4f);
    // Only half of the extra speed goes into the roll: 1.4 gives 10 × 1.2 = 12.
    EXPECT_FLOAT_EQ(roll.GetModifiedDistance(player), 12);
    Change(Stat::BrindlecrestSpeedMultiplier, Method::MULTIPLICATIVE, 2);
    EXPECT_FLOAT_EQ(roll.GetModifiedTime(player), 0.5f);
    // The multiplier is now 2 × 0 = 0, and the time stays at 1 instead of being divided by it.
    Change(Stat::BrindlecrestSpeedMultiplier, Method::MULTIPLICATIVE, 0);
    EXPECT_FLOAT_EQ(roll.GetModifiedTime(player), 1);

    PassiveItem::IncrementFlag(player, ClassInfoOf<SunglassesItem>);
    // The flag alone changes nothing; the glasses must also be active. Then the time falls to 0.75
    // and the distance grows from 12 to 12 × 1.25 = 15.
    EXPECT_FLOAT_EQ(roll.GetModifiedTime(player), 1);
    SunglassesItem::SunglassesActive = true;
    EXPECT_FLOAT_EQ(roll.GetModifiedTime(player), 0.75f);
    EXPECT_FLOAT_EQ(roll.GetModifiedDistance(player), 15);
}
}  // namespace
