/*
 * Flies projectiles through a small world of clock, physics and empty floor, and checks how they
 * end, hurt, pierce, bounce and start over. The fixture builds that world anew for each test and
 * lets the physics settle. Shots start at x = 1 and fly right along y = 5, the line on which
 * targets and walls are placed. Damage is 4 and a target has 10 health, so 6 means one hit and 10
 * means none.
 */
#include "combat/shots/Projectile.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/modifiers/PierceProjModifier.h"
#include "core/CollisionLayer.h"
#include "core/TimeInvariantBehaviour.h"
#include "dungeon/Dungeon.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"
#include "showroom/HandMadeRoom.h"

class ProjectileTest : public testing::Test {
protected:
    ProjectileTest() {
        GameManager::EnsureExistence();
        GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
        GameObject::Create("Physics")->AddComponent<PhysicsEngine>();
        GameObject::Create("Floor")->AddComponent<Dungeon>()->data = GridOf(CellRows(10, std::string(20, '.')));
        RunFrames(6);  // the physics begins to move things
    }

    // The rectangle replaces whatever colliders the body has, and must be in place before
    // Initialize is called on it. Collision with the tile map is off, so a shot ends by its range
    // or by another body and not by the floor's edge.
    static GameObject* MakeBody(const char* name, Vector2 position, CollisionLayer layer) {
        GameObject* object = GameObject::Create(name);
        object->transform()->SetPosition(position);
        auto* body = object->AddComponent<SpeculativeRigidbody>();
        body->PixelColliders = {PixelCollider::CreateRectangle(layer, 0, 0, 8, 8)};
        body->CollideWithTileMap = false;
        return object;
    }
    static Projectile* Shoot(float speed, float range) {
        auto* shot = MakeBody("Shot", {1, 5}, CollisionLayer::Projectile)->AddComponent<Projectile>();
        shot->baseData.speed = speed;
        shot->baseData.range = range;
        shot->baseData.damage = 4;
        return shot;
    }
    static HealthHaver* MakeTarget(Vector2 position) {
        GameObject* target = MakeBody("Target", position, CollisionLayer::EnemyHitBox);
        auto* health = target->AddComponent<HealthHaver>();
        // Sets the body up at once, so that the target can be hit from the first frame on.
        target->GetComponent<SpeculativeRigidbody>()->Initialize();
        return health;
    }
};

TEST_F(ProjectileTest, FliesToTheEndOfItsRange) {
    Ref<Projectile> shot = Shoot(10, 5);
    RunFrames(20);
    ASSERT_TRUE(shot);
    // Twenty frames give nineteen steps of flight, since the shot doesn't move in its first: 1 +
    // 10 * 19 / 60 is about 4.17.
    EXPECT_NEAR(shot->transform()->Position().x, 1 + 10 * 19 / 60.0f, 0.2f);
    // A range of 5 at speed 10 lasts 30 frames, so after 35 the shot must be gone.
    RunFrames(15);
    EXPECT_FALSE(shot);
}

TEST_F(ProjectileTest, HurtsWhatItHitsAndEndsThere) {
    Ref<HealthHaver> near = MakeTarget({3, 5}), far = MakeTarget({5, 5});
    // The range of 10 would carry the shot far beyond both targets. That the second is unhurt is
    // due to the first one stopping it.
    Ref<Projectile> shot = Shoot(20, 10);
    RunFrames(30);
    EXPECT_EQ(near->GetCurrentHealth(), 6);
    EXPECT_EQ(far->GetCurrentHealth(), 10);
    EXPECT_FALSE(shot);
}

TEST_F(ProjectileTest, PiercesAsManyBodiesAsItMay) {
    std::vector<Ref<HealthHaver>> targets;
    for (int i = 1; i <= 3; ++i) targets.emplace_back(MakeTarget({1 + 2.0f * static_cast<float>(i), 5}));
    // Targets stand at x = 3, 5 and 7. One penetration takes the shot through the first and lets
    // it end in the second, which is still hurt.
    Shoot(20, 10)->gameObject()->AddComponent<PierceProjModifier>()->penetration = 1;
    RunFrames(40);
    EXPECT_EQ(targets[0]->GetCurrentHealth(), 6);
    EXPECT_EQ(targets[1]->GetCurrentHealth(), 6);
    EXPECT_EQ(targets[2]->GetCurrentHealth(), 10);
}

TEST_F(ProjectileTest, BouncesAsOftenAsItMay) {
    for (Vector2 place : {Vector2(0.25f, 5), Vector2(4, 5)})
        MakeBody("Wall", place, CollisionLayer::HighObstacle)->GetComponent<SpeculativeRigidbody>()->Initialize();
    for (int bounces : {0, 1, 2}) {
        // The walls are less than 4 units apart and 200 frames at this speed make about 67 units.
        // The range of 1000 is never used up, so the shot ends when it meets a wall with no bounce
        // left.
        Ref<Projectile> shot = Shoot(20, 1000);
        auto* bouncer = shot->gameObject()->AddComponent<BounceProjModifier>();
        bouncer->numberOfBounces = bounces;
        bouncer->damageMultiplierOnBounce = 2;
        int turns = 0;
        float direction = 1;
        for (int frame = 0; shot && frame < 200; ++frame) {
            RunFrames();
            // A negative product means that the horizontal direction has changed its sign since
            // the last turn. The shot may be gone after any frame, so this is asked first.
            if (!shot || shot->Direction.x * direction >= 0) continue;
            direction = shot->Direction.x;
            // Damage doubles at each turn, from 4 to 8 and then to 16.
            EXPECT_EQ(shot->baseData.damage, 4 * std::pow(2, ++turns));
        }
        EXPECT_EQ(turns, bounces);
        EXPECT_FALSE(shot);
    }
}

// A pool gives it out again.
TEST_F(ProjectileTest, KeepsNothingOfItsLastLife) {
    Projectile* shot = Shoot(10, 50);
    shot->projectileHitHealth = 3;
    shot->allowSelfShooting = true;
    shot->angularVelocity = 100;
    shot->angularVelocityVariance = 50;
    shot->specRigidbody()->CollideWithTileMap = true;
    // Plays the pool by calling the spawn methods directly. The first spawn has to remember the
    // values set above, and later ones must bring them back after they have been spoiled at the
    // end of the loop.
    for (int life = 0; life < 3; ++life) {
        shot->OnSpawned();
        EXPECT_EQ(shot->projectileHitHealth, 3);
        EXPECT_TRUE(shot->allowSelfShooting);
        EXPECT_FALSE(shot->ImmuneToBlanks);
        // Each life draws a value within 50 of the original 100, and its sign may differ. If a
        // draw began from the last result instead, the values could wander out of these bounds.
        EXPECT_NEAR(std::abs(shot->angularVelocity), 100, 50);
        EXPECT_TRUE(shot->specRigidbody()->CollideWithTileMap);
        shot->projectileHitHealth = 0;
        shot->allowSelfShooting = false;
        shot->ImmuneToBlanks = true;
        shot->specRigidbody()->CollideWithTileMap = false;
        shot->OnDespawned();
    }
}
