/*
 * Checks that Bloodthirst kills a marked enemy near the player, leaves a distant one alone and
 * heals for the kill. The shares and counts come from the game manager's settings, which the test
 * changes through a reference while the component runs.
 */
#include "world/quests/Bloodthirst.h"

#include "../combat/Arena.h"
#include "actors/HealthHaver.h"

using BloodthirstTest = Arena;

TEST_F(BloodthirstTest, MarkedEnemiesDieNearbyAndHeal) {
    BloodthirstSettings& settings = GameManager::Instance()->BloodthirstOptions;
    settings = {.NumKillsForHealRequiredBase = 1, .NumKillsAddedPerHealthGained = 1, .PercentAffected = 1};
    HealthHaver& health = *player->healthHaver();
    health.ForceSetCurrentHealth(1);
    const Ref<AIActor> near = MakeEnemy({2, 0}), far = MakeEnemy({5, 4});
    player->gameObject()->AddComponent<Bloodthirst>();
    RunFrames(300);

    // A dead enemy may already be destroyed, which leaves the reference null, so either state
    // counts.
    EXPECT_TRUE(!near || near->healthHaver()->IsDead());
    ASSERT_TRUE(far);
    EXPECT_TRUE(far->CanBeBloodthirsted);
    EXPECT_EQ(far->healthHaver()->GetCurrentHealthPercentage(), 1);
    // One kill is enough for a heal here, and it adds half a point to the 1 set above.
    EXPECT_EQ(health.GetCurrentHealth(), 1.5f);

    // With a share of 0 a new enemy is never marked, so standing close does it no harm.
    settings.PercentAffected = 0;
    const Ref<AIActor> spared = MakeEnemy({0, 2});
    RunFrames(60);
    EXPECT_EQ(spared->healthHaver()->GetCurrentHealthPercentage(), 1);
}
