/*
 * Sets off rings, fans and slowing fields round the player and looks at the projectiles or enemies
 * some frames later. Bursts are built by one helper with a fixed count, so that the list of all
 * projectiles can be compared with exact numbers. That list is read by index too: the order in it
 * is taken as the order of firing.
 */
#include "Arena.h"
#include "combat/modifiers/DirectedBurstInterface.h"
#include "combat/modifiers/RadialBurstInterface.h"
#include "combat/modifiers/RadialSlowInterface.h"
#include "core/Vector2Extensions.h"
#include "run/StaticReferenceManager.h"

// What items let their players do all around.
class BurstTest : public Arena {
protected:
    template <class Burst>
    static Burst Of(int count, int waves) {
        Burst burst;
        burst.ProjectileInterface.UseCurrentGunProjectile = false;
        burst.ProjectileInterface.SpecifiedProjectile =
            OrvikResources::Load("Projectiles/Shard")->template GetComponent<Projectile>();
        // Equal bounds leave nothing to chance in the number of shots.
        burst.MinToSpawnPerWave = burst.MaxToSpawnPerWave = count;
        burst.NumberWaves = waves;
        // This is 12 frames, so 8 frames see one wave and 16 see two.
        burst.TimeBetweenWaves = 0.2f;
        return burst;
    }
    static size_t Fired() { return StaticReferenceManager::AllProjectiles().size(); }
};

TEST_F(BurstTest, RingsStartAtTheNearestEnemy) {
    AIActor* enemy = MakeEnemy({-3, -3});
    auto burst = Of<RadialBurstInterface>(4, 1);
    burst.AimFirstAtNearestEnemy = true;
    burst.DoBurst(player);
    RunFrames(2);
    ASSERT_EQ(Fired(), 4u);
    Vector2 way = (enemy->CenterPosition() - player->CenterPosition()).Normalized();
    EXPECT_GT(Vector2::Dot(StaticReferenceManager::AllProjectiles()[0]->Direction, way), 0.99f);
    // Four shots stand 90 degrees apart, so the third flies directly away from the enemy.
    EXPECT_LT(Vector2::Dot(StaticReferenceManager::AllProjectiles()[2]->Direction, way), -0.99f);
}

TEST_F(BurstTest, WavesComeOneAfterTheOther) {
    Of<RadialBurstInterface>(3, 2).DoBurst(player);
    RunFrames(8);
    EXPECT_EQ(Fired(), 3u);
    RunFrames(8);
    EXPECT_EQ(Fired(), 6u);
}

TEST_F(BurstTest, FansOpenAboutTheAim) {
    // For an aim of 90 degrees the shots are expected at 75, 85 and 95.
    Of<DirectedBurstInterface>(3, 1).DoBurst(player, 90);
    RunFrames(2);
    ASSERT_EQ(Fired(), 3u);
    for (int i = 0; i < 3; ++i)
        EXPECT_NEAR(ToAngle(StaticReferenceManager::AllProjectiles()[i]->Direction), 75 + 10 * i, 0.1f);
}

TEST_F(BurstTest, SlowsEnemiesForATime) {
    // They are 3 and about 5.8 units away, within and beyond the radius of 4.
    AIActor *near = MakeEnemy({-3, 0}), *far = MakeEnemy({-3, -5});
    RadialSlowInterface slow{.EffectRadius = 4, .RadialSlowHoldTime = 0.5f};
    slow.DoRadialSlow(center, player->CurrentRoom());
    // It comes after the slowing has begun, about 3.6 units away, and is still caught by it.
    AIActor* late = MakeEnemy({-3, 2});
    RunFrames(10);
    EXPECT_EQ(near->LocalTimeScale, 0.25f);
    EXPECT_EQ(late->LocalTimeScale, 0.25f);
    EXPECT_EQ(far->LocalTimeScale, 1);
    // By now 70 frames have passed, well beyond the 30 of the hold time.
    RunFrames(60);
    EXPECT_EQ(near->LocalTimeScale, 1);
}
