/*
 * Hits an object with 10 health and checks what armor, protection, modifiers and healing make of
 * the damage, and when it counts as dead. Hit sends the damage through ApplyDamage with a fixed
 * source and no type; tests that need a type call ApplyDamage themselves. Deaths are counted by a
 * static handler on OnDeath, so the count outlives a fixture and is reset by the constructor.
 */
#include "actors/HealthHaver.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/DamageTypeModifier.h"
#include "actors/KnockbackDoer.h"
#include "run/GameManager.h"

class HealthHaverTest : public testing::Test {
protected:
    HealthHaverTest() {
        GameManager::EnsureExistence();
        health = GameObject::Create("Barrel")->AddComponent<HealthHaver>();
        health->OnDeath.Add<&HealthHaverTest::CountDeath>();
        s_deaths = 0;
        RunFrames(2);
    }
    static void CountDeath(Vector2) { ++s_deaths; }
    void Hit(float damage, DamageCategory category = DamageCategory::Normal) {
        health->ApplyDamage(damage, {1, 0}, "test", CoreDamageTypes::None, category);
    }

    // Works on s_revived, as a static handler knows no fixture; a test has to set it before it
    // adds the handler.
    static void Revive(Vector2) { s_revived->ForceSetCurrentHealth(5); }

    static inline int s_deaths = 0;
    static inline Ref<HealthHaver> s_revived;
    HealthHaver* health;
};

TEST_F(HealthHaverTest, ArmorTakesWholeHits) {
    // One point of armor swallows the whole 8; the next hit takes health from 10 to 2.
    // NextShotKills then goes past five points of armor with a damage of 1.
    health->SetArmor(1);
    Hit(8);
    EXPECT_EQ(health->GetCurrentHealth(), 10);
    EXPECT_EQ(health->Armor(), 0);
    Hit(8);
    EXPECT_EQ(health->GetCurrentHealth(), 2);
    health->SetArmor(5);
    health->NextShotKills = true;
    Hit(1);
    EXPECT_TRUE(health->IsDead());
    EXPECT_EQ(s_deaths, 1);
}

// The partner has already said that a boss is dead, whose copy still had a stand to make.
TEST_F(HealthHaverTest, NoBlowBringsTheDeadBack) {
    // The minimum stops even 1000 damage at 1. ForceSetCurrentHealth goes below it, and the hit
    // that follows must not lift the health back up to that minimum.
    health->minimumHealth = 1;
    Hit(1000);
    EXPECT_EQ(health->GetCurrentHealth(), 1);
    health->ForceSetCurrentHealth(0);
    Hit(1);
    EXPECT_TRUE(health->IsDead());
}

TEST_F(HealthHaverTest, RefusesHitsWhileItIsInvulnerable) {
    health->usesInvulnerabilityPeriod = true;
    Hit(1);
    Hit(1);
    // Of three hits in a row just one counts. The last argument doesn't get this one through
    // either.
    health->ApplyDamage(1, {}, "test", CoreDamageTypes::None, DamageCategory::Normal, true);
    EXPECT_EQ(health->GetCurrentHealth(), 9);
    RunFrames(32);
    Hit(1);
    EXPECT_EQ(health->GetCurrentHealth(), 8);
    // The period after the last hit has to run out first, or it could be what refuses the next one
    // instead of PreventAllDamage.
    RunFrames(32);
    health->PreventAllDamage = true;
    Hit(1);
    EXPECT_EQ(health->GetCurrentHealth(), 8);
    Hit(1, DamageCategory::Unstoppable);
    EXPECT_EQ(health->GetCurrentHealth(), 7);
}

TEST_F(HealthHaverTest, WhoProtectsItEndsOnlyHisOwnProtection) {
    health->usesInvulnerabilityPeriod = true;
    health->SetIsVulnerable(false, "star");
    health->SetIsVulnerable(false, "pit");
    // Ends the protection by "pit" and leaves that by "star".
    health->SetIsVulnerable(true, "pit");
    EXPECT_FALSE(health->IsVulnerable());
    health->TriggerInvulnerabilityPeriod(1);
    // A shorter period must not cut the longer one: after 45 frames, 0.75 s, the first still
    // protects, and after 62 it is over.
    health->TriggerInvulnerabilityPeriod(0.5f);
    health->SetIsVulnerable(true, "star");
    RunFrames(45);
    EXPECT_FALSE(health->IsVulnerable());
    RunFrames(17);
    EXPECT_TRUE(health->IsVulnerable());

    health->SetIsVulnerable(false, "star");
    health->TriggerInvulnerabilityPeriod();
    // Clears both kinds of protection at once, the named source and the running period.
    health->ReturnToLife();
    EXPECT_TRUE(health->IsVulnerable());
}

TEST_F(HealthHaverTest, DamageIsModifiedByItsTypesAndByHandlers) {
    Ref<DamageTypeModifier> fire = New<DamageTypeModifier>();
    fire->damageType = CoreDamageTypes::Fire;
    fire->damageMultiplier = 0.5f;
    health->ApplyDamageModifiers({fire});
    // One matching type is enough for the modifier: half of 4 is taken, which leaves 8.
    health->ApplyDamage(4, {}, "test", CoreDamageTypes::Fire | CoreDamageTypes::Magic);
    EXPECT_EQ(health->GetCurrentHealth(), 8);
    health->OnlyAllowSpecialBossDamage = true;
    Hit(4);
    EXPECT_EQ(health->GetCurrentHealth(), 8);
    health->ApplyDamage(4, {}, "test", CoreDamageTypes::SpecialBossDamage);
    EXPECT_EQ(health->GetCurrentHealth(), 4);
}

TEST_F(HealthHaverTest, LivesOnWhenItIsHealedBeforeItDies) {
    s_revived = health;
    health->OnPreDeath.Add<&HealthHaverTest::Revive>();
    // Would kill, but the handler sets the health to 5 before death is settled, so OnDeath isn't
    // raised. Without the handler the same hit kills.
    Hit(10);
    EXPECT_EQ(health->GetCurrentHealth(), 5);
    EXPECT_EQ(s_deaths, 0);
    health->OnPreDeath.Remove<&HealthHaverTest::Revive>();
    Hit(10);
    EXPECT_EQ(s_deaths, 1);
    RunFrames();
    // The object is destroyed after its death, and the reference reads as empty.
    EXPECT_FALSE(s_revived);
}

TEST_F(HealthHaverTest, MaximumAndHealthChangeTogether) {
    Hit(5);
    // With true the share is kept: 5 of 10 become 10 of 20. Without it the health grows by as much
    // as the maximum, from 10 to 12.
    health->SetHealthMaximum(20, {}, true);
    EXPECT_EQ(health->GetCurrentHealth(), 10);
    health->SetHealthMaximum(22);
    EXPECT_EQ(health->GetCurrentHealth(), 12);
    // Lowers the maximum that GetMaxHealth reports, and healing can't go beyond it.
    health->SetCursedMaximum(6);
    EXPECT_EQ(health->GetMaxHealth(), 6);
    health->ApplyHealing(3);
    EXPECT_EQ(health->GetCurrentHealth(), 6);
}
