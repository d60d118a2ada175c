/*
 * Lets an enemy fire through a hand with a gun and through a beam, moves his muzzle into a wall,
 * and hands him over to a player who steers him. Each test adds the component in question to the
 * enemy or to a child of his, sets its fields and then runs frames, in which it starts and works.
 * The room and the player come from Arena.
 */
#include "../combat/Arena.h"
#include "actors/AIBeamShooter.h"
#include "actors/AIBulletBank.h"
#include "actors/GunHandController.h"
#include "actors/HealthHaver.h"
#include "actors/MindControlEffect.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/guns/Gun.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "physics/SpeculativeRigidbody.h"

// What enemies fire, and who fires with them.
class EnemyWeaponsTest : public Arena {
protected:
    // The player can't be hurt, so what the enemy fires at him doesn't end a test early.
    EnemyWeaponsTest() : enemy(MakeEnemy({-4, 0})) { player->healthHaver()->SetIsVulnerable(false, "test"); }

    AIActor* enemy;
};

TEST_F(EnemyWeaponsTest, HandsFireBurstsAtTheTarget) {
    enemy->PlayerTarget = player;
    auto* hand = GameObject::Create("Hand", enemy->transform())->AddComponent<GunHandController>();
    hand->GunId = 80;
    hand->PreFireDelay = 0.1f;
    hand->NumShots = 3;
    hand->ShotCooldown = 0.2f;
    hand->Cooldown = 0.5f;
    RunFrames();
    EXPECT_FALSE(hand->IsReady());
    // The hand begins with its cooldown of 0.5 s, which is 30 frames, and isn't ready before.
    RunFrames(31);
    ASSERT_TRUE(hand->IsReady());
    EXPECT_NEAR(std::abs(hand->Gun()->gunAngle), 0, 15);

    hand->StartFiring();
    int frames = 0, shots = 0;
    for (Ref<Projectile> last; !hand->IsReady() && frames < 100; ++frames) {
        RunFrames();
        // A shot is noticed by the change of LastProjectile, at most one in a frame. That is
        // enough here, as the shots are 12 frames apart.
        shots += hand->Gun()->LastProjectile != last;
        last = hand->Gun()->LastProjectile;
    }
    EXPECT_EQ(shots, 3);
    // The first shot comes after 0.1 s and the third 0.4 s later; with the cooldown of 0.5 s that
    // makes 1 s, or 60 frames.
    EXPECT_NEAR(frames, 60, 3);  // three shots in half a second, and the rest after them
}

// The muzzle of a tall body that stands right below a block lies within the block.
TEST_F(EnemyWeaponsTest, ShotsBeginBelowTheWallBehindTheMuzzle) {
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    // The numbers below hold just for this layout: open floor in row 11 and wall above it.
    ASSERT_TRUE(floor.isWall(7, 12) && floor.isWall(7, 14) && !floor.isWall(7, 11));
    auto* bank = enemy->gameObject()->AddComponent<AIBulletBank>();
    enemy->transform()->SetPosition({7, 11});
    // The transform was moved directly, so the body has to be set up again at the new place.
    enemy->specRigidbody()->Reinitialize();
    // The muzzle lies in row 13, above the lower edge of the wall at 12. It may move down only,
    // and has to end close below that edge instead of at the feet.
    const Vector2 below = bank->ClearOfWalls({7.5f, 13.7f});
    EXPECT_EQ(below.x, 7.5f);
    EXPECT_TRUE(below.y > 11.5f && below.y < 12) << below.y;
    for (const Vector2 place : {Vector2(7.5f, 11.2f), Vector2(10, 13.7f), Vector2(0.2f, 11)})
        EXPECT_EQ(bank->ClearOfWalls(place), place) << "in the open, or behind a wall all the way down";
}

TEST_F(EnemyWeaponsTest, BeamsFollowTheBodyAndEndWithIt) {
    auto* shooter = enemy->gameObject()->AddComponent<AIBeamShooter>();
    shooter->beamProjectile = OrvikResources::Load("Projectiles/BeaconetRay")->GetComponent<Projectile>();
    shooter->beamTransform = enemy->transform();
    shooter->firingEllipseA = 1;
    shooter->firingEllipseB = 0.5f;
    shooter->eyeballFudgeAngle = 20;
    RunFrames();
    Vector2 place = enemy->transform()->Position();
    struct Case {
        float angle;
        Vector2 offset;
    };
    // With a half axis of 1 the beam begins one unit to the right at 0 degrees and one to the left
    // at 180. The fudge angle must not shift it at either.
    for (const Case& c : {Case{0, {1, 0}}, Case{180, {-1, 0}}}) {
        shooter->SetLaserAngle(c.angle);
        EXPECT_NEAR(Vector2::Distance(shooter->GetTrueLaserOrigin(), place + c.offset), 0, 1e-3f) << c.angle;
    }
    shooter->StartFiringLaser(0);
    RunFrames(30);
    ASSERT_TRUE(shooter->LaserBeam());
    EXPECT_GT(shooter->LaserBeam()->ApproximateDistance(), 3);
    // The beam has to be gone as soon as this call returns; no frame runs before the checks.
    enemy->healthHaver()->ApplyDamage(1000, {}, "test");
    EXPECT_FALSE(shooter->IsFiringLaser());
    EXPECT_FALSE(shooter->LaserBeam());
}

TEST_F(EnemyWeaponsTest, WhoIsSteeredAimsWhereThePlayerDoes) {
    enemy->gameObject()->AddComponent<MindControlEffect>()->owner = player;
    RunFrames(3);
    // The enemy now aims at a separate actor, which is kept where the player aims.
    ASSERT_TRUE(enemy->PlayerTarget);
    EXPECT_NE(enemy->PlayerTarget, player);
    EXPECT_NEAR(Vector2::Distance(enemy->PlayerTarget->CenterPosition(), player->unadjustedAimPoint), 0, 0.2f);
    EXPECT_TRUE(enemy->CanTargetEnemies());
    EXPECT_TRUE(enemy->behaviorSpeculator()->MovementBehaviors.empty());
    EXPECT_GT(enemy->behaviorSpeculator()->AttackCooldown(), 1000);  // until he pulls the trigger
    // Has to be fetched while the enemy exists. The reference reads as empty once its actor is
    // destroyed, which shows that the target goes with the enemy.
    Ref<GameActor> fakeTarget = enemy->PlayerTarget;
    enemy->gameObject()->Destroy();
    RunFrames(2);
    EXPECT_FALSE(fakeTarget);
}
