/*
 * Sends projectiles through the arena and checks where they are, whom they hurt and what they
 * leave behind. Some start as the arena's enemy bullets and are handed over to the player, some
 * come from content, and some are put together from a class name. Places are mostly given as
 * offsets from the middle of the arena. Where a projectile may end during a test, a Ref is held to
 * it, as that turns false when the object is gone.
 */
#include "Arena.h"
#include "actors/HealthHaver.h"
#include "combat/modifiers/ChainLightningModifier.h"
#include "combat/modifiers/HomingModifier.h"
#include "combat/modifiers/SpawnProjModifier.h"
#include "combat/shots/ArcProjectile.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/HelixProjectileMotionModule.h"
#include "combat/shots/OrbitProjectileMotionModule.h"
#include "combat/shots/SkyRocket.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "render/spkSprite.h"
#include "run/StaticReferenceManager.h"

// What bends the way of bullets, and what comes out of them.
class FlightTest : public Arena {
protected:
    Projectile* Fire(Vector2 offset, float speed) const {
        // An enemy's bullet becomes the player's: it gets him as owner and no longer hits him, so
        // that it may start close to him.
        Ref<Projectile> bullet = MakeEnemyBullet(offset);
        bullet->SetOwner(player);
        bullet->collidesWithPlayer = false;
        bullet->baseData.speed = speed;
        return bullet;
    }
    // Of a kind that no content has yet.
    Projectile* Make(const char* kind, Vector2 offset, float speed) const {
        GameObject* object = GameObject::Create(kind);
        object->transform()->SetPosition(center + offset);
        auto* body = object->AddComponent<SpeculativeRigidbody>();
        // Four pixels wide and high, with the object's position in the middle.
        body->PixelColliders = {PixelCollider::CreateRectangle(CollisionLayer::Projectile, -2, -2, 4, 4)};
        const auto* shard = OrvikResources::Load("Projectiles/Shard")->GetComponent<spkBaseSprite>();
        spkBaseSprite::AddComponent<spkSprite>(object, shard->Collection(), shard->spriteId());
        auto* bullet = static_cast<Projectile*>(object->AddComponent(*Classes::Find(kind)));
        bullet->baseData.speed = speed;
        // Long enough that a seeker which makes detours does not end for want of range.
        bullet->baseData.range = 100;
        bullet->baseData.damage = 1;
        bullet->collidesWithPlayer = false;
        bullet->SetOwner(player);
        return bullet;
    }
    Vector2 PlaceOf(const Projectile* bullet) const { return bullet->specRigidbody()->UnitCenter() - center; }
};

TEST_F(FlightTest, HomingTurnsTowardsWhoIsNear) {
    MakeEnemy({-4, -3});
    // The enemy is 4 units from the first bullet, but about 8 from the second, which flies 2 units
    // to the left and never comes within the radius of 5.
    Projectile *near = Fire({0, -3}, 6), *far = Fire({0, 4}, 6);
    near->SendInDirection({-1, -0.5f}, true);
    far->SendInDirection({-1, 0}, true);
    for (Projectile* bullet : {near, far}) bullet->gameObject()->AddComponent<HomingModifier>()->HomingRadius = 5;
    RunFrames(20);
    // It set out with about -0.45 here, so a greater value means that it has turned up towards the
    // enemy.
    EXPECT_GT(near->Direction.y, -0.3f);
    EXPECT_NEAR(far->Direction.y, 0, 1e-5f);
}

TEST_F(FlightTest, PaperPlanesSwingAndYetArrive) {
    const AIActor* enemy = MakeEnemy({-7, 0});
    GameObject* plane =
        GameObject::Instantiate(OrvikResources::Load("Projectiles/Glider"), enemy->CenterPosition() + Vector2(6, 0));
    plane->GetComponent<Projectile>()->SetOwner(player);
    // Flown straight, this slope would carry it 0.9 above the enemy's middle after 6 units.
    plane->GetComponent<Projectile>()->SendInDirection({-1, 0.15f}, true);
    RunFrames(60);
    EXPECT_LT(enemy->healthHaver()->GetCurrentHealthPercentage(), 1);
}

TEST_F(FlightTest, WavesComeBackToTheirLine) {
    Projectile* bullet = Fire({0, 4}, 6);
    bullet->SendInDirection({-1, 0}, true);
    auto wave = New<HelixProjectileMotionModule>();
    bullet->OverrideMotionModule = wave;
    RunFrames(2);
    float start = PlaceOf(bullet).y;
    RunFrames(14);  // a quarter of the wave
    // The swing may begin to either side, so only its size counts.
    EXPECT_NEAR(std::abs(PlaceOf(bullet).y - start), 0.8f, 0.2f);
    RunFrames(15);
    EXPECT_NEAR(PlaceOf(bullet).y, start, 0.25f);
    // Swinging does not slow the way ahead: 31 frames at 0.1 units each make about 3.1.
    EXPECT_NEAR(PlaceOf(bullet).x, -3, 0.3f);
}

TEST_F(FlightTest, OrbitersStayWithTheirOwner) {
    Projectile* bullet = Fire({1, 0}, 10);
    auto orbit = New<OrbitProjectileMotionModule>();
    // The bullet starts 1 unit from the middle, but has to be found at 2 from the first look on.
    orbit->MinRadius = orbit->MaxRadius = 2;
    orbit->lifespan = 1;
    bullet->OverrideMotionModule = orbit;
    for (int i = 0; i < 5; ++i) {
        RunFrames(10);
        EXPECT_NEAR((bullet->specRigidbody()->UnitCenter() - player->CenterPosition()).Magnitude(), 2, 0.1f);
    }
    // No group was set, and such an orbiter is counted under -1. 50 of its 60 frames are over, and
    // 20 more go beyond its lifespan.
    EXPECT_EQ(OrbitProjectileMotionModule::GetOrbitersInGroup(-1), 1);
    RunFrames(20);
    EXPECT_EQ(OrbitProjectileMotionModule::GetOrbitersInGroup(-1), 0);
}

TEST_F(FlightTest, LobbedBulletsLandWhereTheyAreMeantTo) {
    GameObject* object = GameObject::Instantiate(OrvikResources::Load("Projectiles/Coal"), center + Vector2(0, -3));
    Ref<ArcProjectile> coal = object->GetComponent<ArcProjectile>();
    coal->SetOwner(player);
    RunFrames();
    coal->SendInDirection({-1, 0}, true);
    // Comes after the direction is set, and changes the speed so that the landing place fits the
    // time of flight.
    coal->AdjustSpeedToHit(center + Vector2(-5, -3));
    int frames = 0;
    Vector2 place;
    for (; coal; ++frames) {
        // Noted before each step, so the last place is still known when the bullet is gone.
        place = PlaceOf(coal);
        RunFrames();
    }
    // The positive root of 0.6 + 7t - 10t² = 0, about 0.78 seconds or 47 frames. The 0.6 is the
    // height above the shadow at the start, and also what it lies below -3 in the end.
    EXPECT_NEAR(static_cast<float>(frames) / 60, (7 + std::sqrt(49 + 24.0f)) / 20, 0.08f);
    EXPECT_NEAR(place.x, -5, 0.6f);
    EXPECT_NEAR(place.y, -3.6f, 0.4f);  // its shadow was below it
}

TEST_F(FlightTest, WhoIsThrownOffTheFloorLandsOnIt) {
    GameObject* object = GameObject::Instantiate(OrvikResources::Load("Projectiles/Bundle"), center);
    Ref<Projectile> bundle = object->GetComponent<Projectile>();
    bundle->baseData.speed = 60;  // as a hero may strike it back
    // At one unit a frame it meets the lower wall soon, so whoever comes out does so right beside
    // the wall and must still stand on a floor cell.
    bundle->SendInDirection({0, -1}, true);
    RunFrames(90);
    ASSERT_FALSE(bundle);
    const auto enemies = player->CurrentRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
    ASSERT_EQ(enemies.size(), 1U);
    const IntVector2 cell = Vector2Extensions::ToIntVector2(enemies[0]->CenterPosition());
    EXPECT_EQ(GameManager::Instance()->Dungeon()->data->GetCellTypeSafe(cell), CellType::FLOOR);
}

TEST_F(FlightTest, RocketsComeDownWhereTheTargetIs) {
    AIActor* enemy = MakeEnemy({-4, -4});
    enemy->SetHasBeenEngaged(true);
    GameObject* object = GameObject::Create("Rocket");
    object->transform()->SetPosition(center);
    Ref<SkyRocket> rocket = object->AddComponent<SkyRocket>();
    rocket->Target = enemy->specRigidbody();
    // Each part takes 15 frames, 45 in all. After 40 the rocket is on its way down, where dying in
    // the air must no longer stop it.
    rocket->AscentTime = rocket->HangTime = rocket->DescentTime = 0.25f;
    rocket->ExplosionData = New<ExplosionData>();
    rocket->ExplosionData->damage = 3;
    RunFrames(40);
    ASSERT_TRUE(rocket);
    rocket->DieInAir();  // too late
    // Read before the landing, so the difference below is the explosion's damage alone.
    float health = enemy->healthHaver()->GetCurrentHealth();
    RunFrames(40);
    EXPECT_FALSE(rocket);
    EXPECT_EQ(enemy->healthHaver()->GetCurrentHealth(), health - 3);
}

TEST_F(FlightTest, SeekersReachWhomTheySeek) {
    for (const char* kind : {"RobotechProjectile", "BoomerangProjectile"}) {
        Ref<AIActor> enemy = MakeEnemy({-3, -3});
        float health = enemy->healthHaver()->GetCurrentHealth();
        // No direction is given: the way to the enemy is the projectile's own doing.
        Make(kind, {0, 4}, 8);
        // Ends with the first harm done, or after 4 seconds, in which a speed of 8 covers 32 units
        // for a distance of less than 8.
        for (int i = 0; i < 240 && enemy->healthHaver()->GetCurrentHealth() == health; ++i) RunFrames();
        EXPECT_LT(enemy->healthHaver()->GetCurrentHealth(), health) << kind;
        // Gone at once, so the next kind has only its own enemy to seek.
        enemy->gameObject()->DestroyNow();
    }
}

TEST_F(FlightTest, LightningHurtsWhoIsBetweenBullets) {
    AIActor *between = MakeEnemy({-4, 0}), *beside = MakeEnemy({-4, -4});
    float health = between->healthHaver()->GetCurrentHealth();
    for (Vector2 place : {Vector2(-4, 2), Vector2(-4, -2)}) {
        Projectile* bullet = Fire(place, 0);
        // The bullets themselves must pass, or their hits would mix with those of the lightning
        // between them.
        bullet->collidesWithEnemies = false;
        auto* lightning = bullet->gameObject()->AddComponent<ChainLightningModifier>();
        lightning->LinkVFXPrefab = OrvikResources::Load("Effects/Lightning");
        lightning->damagePerHit = 2;
    }
    RunFrames(30);
    // Both bullets carry the modifier, yet the link between them hurts once, by 2. The next hit
    // comes after a pause, between frames 30 and 75.
    EXPECT_EQ(between->healthHaver()->GetCurrentHealth(), health - 2);
    EXPECT_EQ(beside->healthHaver()->GetCurrentHealth(), health);
    RunFrames(45);
    EXPECT_EQ(between->healthHaver()->GetCurrentHealth(), health - 4);
}

TEST_F(FlightTest, BulletsBurstIntoBullets) {
    Projectile* bullet = Fire({0, 4}, 6);
    bullet->SendInDirection({0, 1}, true);
    auto* spawner = bullet->gameObject()->AddComponent<SpawnProjModifier>();
    spawner->spawnProjectilesOnCollision = spawner->alignToSurfaceNormal = true;
    spawner->projectileToSpawnOnCollision = OrvikResources::Load("Projectiles/Pellet")->GetComponent<Projectile>();
    spawner->numberToSpawnOnCollison = 2;  // along the wall
    bullet->baseData.damage = 3;
    RunFrames(2);
    // The loop ends when this turns false, which a plain pointer would not do.
    Ref<Projectile> first = bullet;
    while (first) RunFrames();
    RunFrames(2);
    // The first bullet is no longer listed, so these two are what it burst into.
    ASSERT_EQ(StaticReferenceManager::AllProjectiles().size(), 2u);
    for (const Ref<Projectile>& child : StaticReferenceManager::AllProjectiles()) EXPECT_EQ(child->Owner(), player);
}
