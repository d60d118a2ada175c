/*
 * Sets off explosions, blanks and breaking barrels in the arena and looks, some frames later, at
 * lost health, pushed bodies and bullets that are left. The fixture holds one ExplosionData, which
 * a test fills in before it hands it to Exploder or to a bullet's ExplosiveModifier. Effects need
 * frames to play out, so nearly each check follows a RunFrames. A Ref tests false once its object
 * is gone, which is how the tests see that a bullet or barrel has vanished.
 */
#include "../combat/Arena.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "combat/modifiers/ExplosiveModifier.h"
#include "combat/shots/ExplosionData.h"
#include "dungeon/Dungeon.h"
#include "items/active/SilencerInstance.h"
#include "world/breakables/MinorBreakable.h"
#include "world/explosions/Exploder.h"
#include "world/explosions/ExplosionManager.h"

class ExplosionTest : public Arena {
protected:
    ExplosionTest() {
        data->explosionDelay = 0;
        data->doStickyFriction = false;  // which stops the time
    }
    // Counts from the maximum, so the result is right for enemies that began at full health.
    static float HealthLost(const AIActor* enemy) {
        return enemy->healthHaver()->GetMaxHealth() - enemy->healthHaver()->GetCurrentHealth();
    }

    // An offset from the centre, about 8.6 long, so a blast of radius 3 there does not reach the
    // centre.
    const Vector2 away{7, -5};
    Ref<ExplosionData> data = New<ExplosionData>();
};

TEST_F(ExplosionTest, HurtsAndPushesWhoIsNear) {
    data->damage = 2;
    data->damageToPlayer = 0;
    data->damageRadius = 3;
    // Two stand 1 from the blast, within the radius of 3, and one stands 4 away: too far for
    // damage, yet still to be pushed.
    AIActor *near = MakeEnemy(away + Vector2(1, 0)), *pushed = MakeEnemy(away + Vector2(4, 0)),
            *friendly = MakeEnemy(away - Vector2(1, 0));
    near->SetHasBeenEngaged(true);
    pushed->SetHasBeenEngaged(true);
    friendly->CompanionOwner = player;
    float place = pushed->CenterPosition().x, health = player->healthHaver()->GetCurrentHealth();
    Exploder::Explode(center + away, data, {});
    RunFrames(20);
    EXPECT_EQ(HealthLost(near), 2);
    EXPECT_EQ(HealthLost(friendly), 0);
    EXPECT_EQ(HealthLost(pushed), 0);
    EXPECT_GT(pushed->CenterPosition().x, place + 0.3f);
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), health);
}

TEST_F(ExplosionTest, WaitsForTheOneBefore) {
    std::vector<int> frames;
    int frame = 0;
    // The callbacks note the value of frame at which their blast goes off. The fourth skips the
    // queue, so it comes second in the list, at frame 0 beside the first.
    for (bool ignoresQueue : {false, false, false, true})
        Exploder::Explode(center + away, data, {}, [&] { frames.push_back(frame); }, ignoresQueue);
    for (; frame < 30; ++frame) RunFrames();
    // An eighth of a second apart.
    ASSERT_EQ(frames.size(), 4u);
    EXPECT_EQ(frames[0], 0);
    EXPECT_EQ(frames[1], 0);
    // At 60 frames a second an eighth is 7.5 frames, so the queued blasts fall near 8 and 16; the
    // tolerance grows with the rounding.
    EXPECT_NEAR(frames[2], 8, 1);
    EXPECT_NEAR(frames[3], 16, 2);
    EXPECT_TRUE(Exploder::IsExplosionOccurring());
    RunFrames(40);
    EXPECT_FALSE(Exploder::IsExplosionOccurring());
}

TEST_F(ExplosionTest, ClearsFewerBulletsWhenAnotherCameJustBefore) {
    GameManager::Instance()->Dungeon()->ExplosionBulletDeletionMultiplier = 1;
    data->damageRadius = 2;
    Ref<Projectile> bullet = MakeEnemyBullet(away + Vector2(1, 0));
    Exploder::Explode(center + away, data, {});
    RunFrames(20);
    EXPECT_FALSE(bullet);
    // Place and data are as before, so it is the blast 20 frames earlier that lets this bullet
    // live.
    bullet = MakeEnemyBullet(away + Vector2(1, 0));
    Exploder::Explode(center + away, data, {});
    RunFrames(20);
    EXPECT_TRUE(bullet);
}

TEST_F(ExplosionTest, OfBulletsSparesWhoFiredThem) {
    data->damageRadius = 3;
    Ref<Projectile> bullet = MakeEnemyBullet({1, 0});
    auto* modifier = bullet->gameObject()->AddComponent<ExplosiveModifier>();
    modifier->explosionData = data;
    bullet->SetOwner(player);
    float health = player->healthHaver()->GetCurrentHealth();
    // The data is shared between the blasts, so the owner must enter its ignore list once and not
    // three times.
    for (int i = 0; i < 3; ++i) modifier->Explode({});
    EXPECT_EQ(data->ignoreList.size(), 1u);
    RunFrames(40);
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), health);
}

TEST_F(ExplosionTest, BlanksSpreadAndSpareTheUsersBullets) {
    AIActor* enemy = MakeEnemy({-5, 0});
    Ref<Projectile> near = MakeEnemyBullet({2, 0}), far = MakeEnemyBullet({10, 0}), own = MakeEnemyBullet({-2, 0}),
                    immune = MakeEnemyBullet({0, 2});
    own->SetOwner(player);
    immune->ImmuneToBlanks = true;
    player->ForceBlank();
    RunFrames(6);
    // The wave takes time: after 6 frames it has passed 2 units but not 10, and after 18 it has
    // passed both. The player's own bullet and the immune one also lie 2 away, so distance is not
    // what spares them.
    EXPECT_FALSE(near);
    EXPECT_TRUE(far);
    // An enemy with less than 10 health cannot lose the full 10.
    EXPECT_EQ(HealthLost(enemy), std::min(10.0f, enemy->healthHaver()->GetMaxHealth()));
    RunFrames(12);
    EXPECT_FALSE(far);
    EXPECT_TRUE(own);
    EXPECT_TRUE(immune);
}

TEST_F(ExplosionTest, PowderHurtsNobodyWhoseBlankSetsItOff) {
    const float health = player->healthHaver()->GetCurrentHealth();
    auto putBarrel = [this] {
        return Ref(GameObject::Instantiate(OrvikResources::Load("Props/PowderBarrel"), center + Vector2(1, 0)));
    };
    Ref<GameObject> blown = putBarrel();
    RunFrames(2);
    player->ForceBlank();
    RunFrames(60);
    EXPECT_FALSE(blown);
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), health);
    // The same barrel, broken without a blank, does hurt from this spot. Without this half, the
    // check above would also pass for a barrel that harms nobody.
    Ref<GameObject> shot = putBarrel();
    RunFrames(2);
    shot->GetComponent<MinorBreakable>()->Break({1, 0});
    RunFrames(60);
    EXPECT_LT(player->healthHaver()->GetCurrentHealth(), health);
}

TEST_F(ExplosionTest, ReflectedBulletsChangeSides) {
    AIActor* enemy = MakeEnemy({-5, 0});
    Ref<Projectile> bullet = MakeEnemyBullet({-2, 0});
    RunFrames();
    bullet->SetOwner(enemy);
    bullet->baseData.damage = 4;
    // The bullet gets the player as owner, swaps whom it collides with, and has its damage raised
    // from 4 to 10. The frames below let it fly back and hit.
    SilencerInstance::DestroyBulletsInRange(center, 3, true, false, player, true);
    EXPECT_EQ(bullet->Owner(), player);
    EXPECT_TRUE(bullet->collidesWithEnemies);
    EXPECT_FALSE(bullet->collidesWithPlayer);
    EXPECT_EQ(bullet->baseData.damage, 10);
    RunFrames(40);
    EXPECT_GT(HealthLost(enemy), 0);
}
