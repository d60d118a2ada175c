/*
 * Puts enemies into the test level and checks what is peculiar to each, such as splitting,
 * freezing, copying themselves or swallowing the hero. Some are Wicks given extra components by a
 * text template, others are loaded whole from the resources; either way they are placed near the
 * hero and told to engage. The tests then hurt or kill them, let frames pass until a condition
 * holds or a limit is reached, and look at the room's living enemies, the projectiles or the hero.
 * The fixture protects the hero, so a test in which he is to be bitten lifts that first.
 */
#include <gmock/gmock.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/GunHandController.h"
#include "actors/HealthHaver.h"
#include "actors/ObjectVisibilityManager.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/enemies/BonusEnemySpawns.h"
#include "bosses/enemies/BulletArcLightningController.h"
#include "bosses/enemies/BulletLimbController.h"
#include "bosses/enemies/CrazedController.h"
#include "bosses/enemies/DisplacedImageController.h"
#include "bosses/enemies/ExplodeOnDeath.h"
#include "bosses/enemies/FreezeOnDeath.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Dungeon.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Pack.h"
#include "engine/content/Resources.h"
#include "engine/scene/Scene.h"
#include "items/loot/Chest.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"
#include "world/explosions/Exploder.h"

static constexpr const char* kWick = "5b1f0c3a7d2e4986a04c9be71d35f812";

// Wicks with something special about them, in the test level.
class SpecialEnemiesTest : public testing::Test {
protected:
    // The level gets one frame to start before its player and its entrance room are asked for.
    SpecialEnemiesTest() {
        GameObject::Instantiate(Resources::Load<GameObject>("orvik_resources_001:TestLevel/Level"));
        RunFrames();
        hero = GameManager::Instance()->PrimaryPlayer();
        hero->healthHaver()->SetIsVulnerable(false, "test");
        room = GameManager::Instance()->Dungeon()->data->Entrance;
    }

    // The first text goes inside the brackets of the template's component list, while the last is
    // added below it at the top level, as for children.
    AIActor* Meet(const std::string& components, Vector2 offset = {0, 5}, const std::string& more = {}) {
        GameObject* object = GameObject::Instantiate(
            LoadTemplate("from: orvik_resources_001:Enemies/Wick\ncomponents: [" + components + "]\n" + more));
        auto* enemy = object->GetComponent<AIActor>();
        enemy->specRigidbody()->Initialize();
        // The object was made without a position, so its centre is still its offset from its own
        // origin. Taking that away puts the two centres exactly offset apart.
        enemy->transform()->SetPosition(Center(hero) + offset - Center(enemy));
        enemy->specRigidbody()->Reinitialize();
        // The enemy has to belong to the room before it engages, as the tests find it through the
        // room's list.
        enemy->ConfigureOnPlacement(room);
        enemy->OnEngaged();
        RunFrames();
        return enemy;
    }
    // One of those that players meet, some frames after it has seen them.
    AIActor* MeetKind(const std::string& kind, int frames, Vector2 offset = {0, 5}) {
        // For enemies as they are in the game, without changes. The result is a plain pointer, so
        // a test that waits for the enemy to disappear keeps it in a Ref.
        auto* original = Resources::Load<GameObject>("orvik_resources_001:Enemies/" + kind)->GetComponent<AIActor>();
        AIActor* enemy = AIActor::Spawn(original, Center(hero) + offset, room, true);
        enemy->OnEngaged();
        RunFrames(frames);
        return enemy;
    }
    static Vector2 Center(const GameActor* actor) { return actor->specRigidbody()->UnitCenter(); }
    // Ordinary damage, which PreventAllDamage holds off, as the guard further down shows.
    static void Hurt(AIActor* enemy, float damage) { enemy->healthHaver()->ApplyDamage(damage, {1, 0}, "test"); }
    static void Kill(AIActor* enemy) {
        enemy->healthHaver()->ApplyDamage(1000, {1, 0}, "test", {}, DamageCategory::Unstoppable, true);
    }

    // Tests the condition before each frame and once more at the end, so it is evaluated twice
    // when it comes true; one with side effects has to bear that. Running out of frames only
    // returns false, which lets tests also assert that something doesn't happen.
    template <class Condition>
    static bool Await(Condition&& condition, int frames = 600) {
        while (frames-- > 0 && !condition()) RunFrames();
        return condition();
    }
    // Returns a copy without the dead, so that callers can kill what they iterate over while the
    // room's own list changes.
    std::vector<AIActor*> Enemies() const {
        std::vector<AIActor*> enemies;
        for (AIActor* enemy : room->ActiveEnemies())
            if (enemy && enemy->healthHaver()->IsAlive()) enemies.push_back(enemy);
        return enemies;
    }

    PlayerController* hero;
    RoomHandler* room;
};

TEST_F(SpecialEnemiesTest, SomeSplitWhenTheyDieButOnlyOnce) {
    // The doubled braces are literal ones for Format, and {0} puts the same guid in twice, hence
    // two children.
    AIActor* parent =
        Meet(Format("SpawnEnemyOnDeath: {{extraPixelWidth: 16, enemyGuidsToSpawn: [{0}, {0}], "
                    "spawnsCanDropLoot: false, spawnAnim: spawn}}",
                    kWick));
    Vector2 place = Center(parent);
    // The test now drives the death by hand. It is announced three times, by the damage, by
    // ForceDeath and by the end of the animation, and there must still be just two children.
    parent->healthHaver()->ManualDeathHandling = true;
    Hurt(parent, 1000);
    parent->ForceDeath({});
    ASSERT_EQ(Enemies().size(), 2u);
    EXPECT_NEAR(Center(Enemies()[0]).x, place.x - 1, 0.1f);
    EXPECT_NEAR(Center(Enemies()[1]).x, place.x + 1, 0.1f);
    EXPECT_FALSE(Enemies()[0]->CanDropItems);
    parent->healthHaver()->DeathAnimationComplete();
    EXPECT_EQ(Enemies().size(), 2u);
}

TEST_F(SpecialEnemiesTest, ChainsOfExplosionsStopAtWalls) {
    // Static, because the member function of a local class can't use the test's own local
    // variables. For the same reason it has to be cleared, as it survives when the test is
    // repeated in one process.
    static std::vector<float> s_times;
    s_times.clear();
    struct Counter : Object {
        void Count() { s_times.push_back(Time::GameTime()); }
    };
    auto counter = New<Counter>();
    Exploder::OnExplosionTriggered.Add<&Counter::Count>(counter.Get());
    AIActor* enemy = Meet(
        "ExplodeOnDeath: {deathType: PreDeath, explosionData: {}, LinearChainExplosion: true, "
        "ChainDistance: 100, ChainIsReversed: true, LinearChainExplosionData: {}}");
    float start = Time::GameTime();
    Hurt(enemy, 1000);
    // The chain could be 100 units long, so it is the wall that ends it after six explosions. The
    // 60 frames below show that none comes late.
    EXPECT_TRUE(Await([] { return s_times.size() == 6; }));
    EXPECT_GT(s_times.at(1) - start, 0.36f);
    EXPECT_GT(s_times.back() - start, 0.99f);
    RunFrames(60);
    EXPECT_EQ(s_times.size(), 6u);
}

TEST_F(SpecialEnemiesTest, TheFrozenStandUntilTheyAreShattered) {
    AIActor* enemy = Meet(
        "FreezeOnDeath: {deathFreezeAnim: attack, deathShatterAnim: death, deathInstantShatterAnim: "
        "death}, BehaviorSpeculator: {MovementBehaviors: [], AttackBehaviors: []}");
    Hurt(enemy, 1000);
    RunFrames(200);
    // The object still exists although its health is gone: it has left the living enemies and is
    // listed as a corpse while it stands.
    ASSERT_TRUE(IsAlive(enemy) && enemy->GetComponent<FreezeOnDeath>()->IsDeathFrozen);
    EXPECT_TRUE(Enemies().empty());
    EXPECT_THAT(StaticReferenceManager::AllCorpses, testing::Contains(enemy->gameObject()));

    GameObject* shot = SpawnManager::SpawnProjectile("Projectiles/Pellet", Center(enemy) - Vector2(2, 0), {});
    auto* bullet = shot->GetComponent<Projectile>();
    // Owner and shooter are set before the shot is sent off, so that it flies as the hero's and
    // not as one without an owner.
    bullet->SetOwner(hero);
    bullet->SetShooter(hero->specRigidbody());
    bullet->UpdateSpeed();
    bullet->SendInDirection({1, 0}, true);
    // Turns empty when the statue is destroyed, which the plain pointer wouldn't show.
    Ref<AIActor> statue = enemy;
    size_t corpses = StaticReferenceManager::AllCorpses.size();
    EXPECT_TRUE(Await([&] { return !statue; }));
    EXPECT_EQ(StaticReferenceManager::AllCorpses.size(), corpses - 1);
}

TEST_F(SpecialEnemiesTest, OnlyTheSkullOfASkeletonOfShellsCanBeKilled) {
    // The two empty entries hold the places of the first colliders, so the 8 by 8 one comes third.
    // It starts disabled.
    AIActor* enemy = Meet(
        "SpeculativeRigidbody: {PixelColliders: [{}, {}, {CollisionLayer: EnemyHitBox, ColliderGenerationMode: "
        "Manual, ManualWidth: 8, ManualHeight: 8, Enabled: false}]}, DezuveredRespawnController: {headSprite: ., "
        "skullHealth: 5, skullTime: 1, deathAnim: attack, preRegenAnim: hit, regenAnim: spawn, "
        "regenFromNothingAnim: death}");
    HealthHaver* health = enemy->healthHaver();
    const float maximum = health->GetMaxHealth();
    enemy->aiAnimator()->GetDirectionalAnimation("attack")->Prefix = "hit";
    Hurt(enemy, 1000);
    // A blow of 1000 doesn't kill: it leaves the five points given as skullHealth.
    EXPECT_EQ(health->GetCurrentHealth(), 5);
    // Left alone, it rises again with full health. Only when it is vulnerable too is the return
    // over, and the next blow counts.
    EXPECT_TRUE(Await([&] { return health->GetCurrentHealth() == maximum && health->IsVulnerable(); }));
    EXPECT_TRUE(enemy->behaviorSpeculator()->IsEnabled());

    Hurt(enemy, 1000);
    // Until the minimum is zero the skull can't die, so the final blow has to wait for it.
    EXPECT_TRUE(Await([&] { return health->minimumHealth == 0; }));
    Hurt(enemy, 1000);
    EXPECT_TRUE(health->IsDead());
}

TEST_F(SpecialEnemiesTest, MirrorImagesComeAndGoWithTheirHost) {
    AIActor* host = Meet(
        "BehaviorSpeculator: {MovementBehaviors: [], AttackBehaviors: [{type: MirrorImageBehavior, "
        "Anim: attack, MirroredAnims: [attack], SpawnDelay: 0.1, SplitDelay: 0.5, SplitDistance: 2, "
        "Cooldown: 100, MirrorDeathAnim: death}]}");
    // The host and two images.
    ASSERT_TRUE(Await([&] { return Enemies().size() == 3; }));
    RunFrames(60);
    std::vector<AIActor*> enemies = Enemies();
    EXPECT_GT(Vector2::Distance(Center(enemies[0]), Center(enemies[1])), 2);
    EXPECT_FALSE(enemies[1]->CanDropItems);
    host->aiAnimator()->PlayUntilFinished("attack");
    // No frame runs in between: an animation listed in MirroredAnims must reach the image at once.
    EXPECT_TRUE(enemies[1]->aiAnimator()->IsPlaying("attack"));
    Hurt(host, 1000);
    // The images fall together with their host, again without a frame in between.
    EXPECT_TRUE(Enemies().empty());
}

TEST_F(SpecialEnemiesTest, AnImageHidesItsHostUntilOneOfThemIsHurt) {
    AIActor* host = Meet(
        "BehaviorSpeculator: {MovementBehaviors: [{type: FleeTargetBehavior, CanAttackWhileMoving: true}], "
        "AttackBehaviors: "
        "[{type: DisplaceBehavior, Anim: attack, Cooldown: 100}]}");
    ASSERT_TRUE(Await([&] { return Enemies().size() == 2; }));
    // The image is added after its host, so it is the second in the list.
    AIActor* image = Enemies()[1];
    auto* controller = image->GetComponent<DisplacedImageController>();
    EXPECT_EQ(controller->Fade(), 0);
    Hurt(host, host->healthHaver()->GetMaxHealth() * 0.35f);
    // A hit on the host shows on the image, which is half faded in by a loss of 35 percent.
    EXPECT_NEAR(controller->Fade(), 0.5f, 0.01f);
    RunFrames(45);
    // The value holds for these 45 frames, and must then be back at zero within 60 more.
    EXPECT_NEAR(controller->Fade(), 0.5f, 0.01f);  // not yet
    EXPECT_TRUE(Await([&] { return controller->Fade() == 0; }, 60));
    Hurt(host, 1000);
    EXPECT_TRUE(Enemies().empty());
}

TEST_F(SpecialEnemiesTest, BulletsOfALimbFollowItAndComeBack) {
    AIActor* enemy = Meet(
        "AIBulletBank: {Bullets: [{Name: limb, BulletObject: Projectiles/Ember}]}", {0, 5},
        "children: [{name: Limb, components: [BulletLimbController: {}], children: [{name: a, position: [1, 2]}]}]");
    auto* limb = enemy->gameObject()->GetComponentInChildren<BulletLimbController>();
    // Looks for an active shot with ManualControl, which sets the limb's bullets apart from shots
    // that fly by themselves.
    auto bullet = [] {
        for (Projectile* shot : StaticReferenceManager::AllProjectiles())
            if (shot && shot->ManualControl && shot->gameObject()->IsActive()) return shot;
        return static_cast<Projectile*>(nullptr);
    };
    RunFrames(30);
    ASSERT_TRUE(bullet());
    // The child named a lies at (1, 2) from the enemy, and its bullet must be at the same place.
    Vector2 way = Vector2(bullet()->transform()->Position()) - Vector2(enemy->transform()->Position());
    EXPECT_NEAR(way.x, 1, 0.2f);
    EXPECT_NEAR(way.y, 2, 0.2f);
    Ref<Projectile> first = bullet();
    first->DieInAir();
    RunFrames(3);
    // The limb has to replace a bullet that is lost, so there is one again, but not the same one.
    EXPECT_TRUE(bullet() && bullet() != first);
    limb->HideBullets = true;
    RunFrames(2);
    EXPECT_FALSE(bullet());
}

TEST_F(SpecialEnemiesTest, ArcsOfLightningCrossWhatTheyTouch) {
    struct Case {
        float start, end, radius;
        Vector2 min, max;
        bool isHit;
    };
    // The box from (4, -1) to (6, 1) contains (5, 0), which the arcs 345 to 375 and 300 to 420
    // pass at 360 degrees, though the ends of the second lie outside. The arc from 20 starts at
    // about (4.7, 1.7), above the box. The last two are full circles that don't touch an edge: one
    // runs around its box, whose corners are only 1.4 from the centre, the other lies wholly
    // inside.
    for (const Case& c : {Case{345, 375, 5, {4, -1}, {6, 1}, true}, Case{20, 90, 5, {4, -1}, {6, 1}, false},
                          Case{300, 420, 5, {4, -1}, {6, 1}, true}, Case{0, 360, 5, {-1, -1}, {1, 1}, false},
                          Case{0, 360, 5, {-9, -9}, {9, 9}, false}})
        EXPECT_EQ(BulletArcLightningController::ArcSliceIntersectsAABB({}, c.start, c.end, 0, c.radius, c.min, c.max),
                  c.isHit)
            << c.start;
}

TEST_F(SpecialEnemiesTest, TheLastOfTheirKindGoCrazed) {
    const std::string crazed = "CrazedController: {TellAnimation: attack, CrazedAnimaton: move, CrazedRunSpeed: 5}";
    // Both are Wicks, so this one needs a different guid to count as another kind.
    AIActor* other = Meet("AIActor: {EnemyGuid: another}", {4, -4});
    AIActor* enemy = Meet(crazed);
    RunFrames(60);
    // As long as the other lives, the speed must not change.
    EXPECT_NE(enemy->MovementSpeed, 5);
    Hurt(other, 1000);
    EXPECT_TRUE(Await([&] { return enemy->MovementSpeed == 5; }));
    // Once crazed it only runs, and has no attacks left.
    EXPECT_TRUE(enemy->behaviorSpeculator()->AttackBehaviors.empty());
}

TEST_F(SpecialEnemiesTest, WhatTheOthersLeaveBehindEndsWithThem) {
    // The only one of the three that counts for clearing the room, so its death is what the other
    // two react to.
    AIActor* fighter = Meet("", {4, -4});
    AIActor* decoration = Meet("AIActor: {IgnoreForRoomClear: true}, KillOnRoomClear: {overrideDeathAnim: hit}");
    AIActor* guard = Meet(
        "AIActor: {IgnoreForRoomClear: true}, HealthHaver: {PreventAllDamage: true}, "
        "MakeVulnerableOnRoomClear: {}",
        {-6, 0});
    guard->healthHaver()->PreventAllDamage = true;
    Hurt(guard, 5);
    EXPECT_EQ(guard->healthHaver()->GetCurrentHealthPercentage(), 1);
    Hurt(fighter, 1000);
    EXPECT_TRUE(Await([&] { return decoration->healthHaver()->IsDead(); }));
    // The same damage as before, which now gets through because the room is clear.
    Hurt(guard, 5);
    EXPECT_LT(guard->healthHaver()->GetCurrentHealthPercentage(), 1);
    EXPECT_EQ(guard->CollisionDamage, 0);
}

TEST_F(SpecialEnemiesTest, ACrumbledGargoyleStaysHarmlessWhenSomebodyComesBack) {
    AIActor* fighter = Meet("BehaviorSpeculator: {MovementBehaviors: [], AttackBehaviors: []}", {4, -4});
    auto* original = Resources::Load<GameObject>("orvik_resources_001:Enemies/Gargoyle")->GetComponent<AIActor>();
    AIActor* gargoyle = AIActor::Spawn(original, Center(hero) + Vector2(0, 5), room, true);
    gargoyle->OnEngaged();
    auto isShooting = [] { return !StaticReferenceManager::AllProjectiles().empty(); };
    ASSERT_TRUE(Await(isShooting));
    Kill(fighter);
    // Waits for the last shots to go as well. One left over would look like a new attack below.
    ASSERT_TRUE(Await([&] { return gargoyle->IsHarmlessEnemy && !isShooting(); }));

    // Does by hand what a return brings about: the room is in sight again and is entered. The
    // gargoyle must then stay quiet for the 600 frames that Await allows.
    gargoyle->visibilityManager()->ChangeToVisibility(RoomHandler::VisibilityStatus::CURRENT);
    room->Entered(hero);
    EXPECT_FALSE(Await(isShooting));
}

TEST_F(SpecialEnemiesTest, AFactorySendsItsWavesThroughAllHatches) {
    GameObject* factory = GameObject::Instantiate(LoadTemplate(R"(
        components:
          - EnemyFactory:
              delayBetweenWaves: 0.1
              waves:
                - {exactDefinition: true, enemyList: [orvik_resources_001:Enemies/Wick]}
                - {exactDefinition: true, enemyList: [orvik_resources_001:Enemies/Wick, orvik_resources_001:Enemies/Blot]}
                - {exactDefinition: true, enemyList: [orvik_resources_001:Enemies/Wick]}
        )"));
    // Two hatches, at 20 and 30. The enemies are expected half a unit to the right of their
    // corners.
    for (float x : {20.0f, 30.0f})
        GameObject::Instantiate(LoadTemplate("components: [EnemyFactorySpawnPoint: {preSpawnDelay: 0.1}]"), {x, 4, 0});
    // The template lists one component, but it comes second on the object. It is cast to the
    // interface through which it learns its room.
    dynamic_cast<IPlaceConfigurable*>(factory->GetComponents<Component>()[1])->ConfigureOnPlacement(room);
    ASSERT_TRUE(Await([&] { return Enemies().size() == 1; }));
    EXPECT_NEAR(Center(Enemies()[0]).x, 20.5f, 1);
    RunFrames(60);
    Kill(Enemies()[0]);
    ASSERT_TRUE(Await([&] { return Enemies().size() == 2; }));
    // The first wave used the hatch at 20, so the second starts at 30 and goes round to 20 again.
    EXPECT_NEAR(Center(Enemies()[0]).x, 30.5f, 1);  // goes on where the last wave stopped
    EXPECT_NEAR(Center(Enemies()[1]).x, 20.5f, 1);
    RunFrames(60);
    for (AIActor* enemy : Enemies()) Kill(enemy);
    RunFrames(2);

    // Somebody is taken away between two waves, and comes back.
    const auto elsewhere = New<RoomHandler>(New<CellArea>(IntVector2(), IntVector2(4, 4), 0));
    // The reset comes while the hero is in another room, between the second wave and the third.
    hero->ForceChangeRoom(elsewhere);
    room->ResetPredefinedRoomLikeDarkSouls();
    hero->ForceChangeRoom(room);
    // The waves start over, so the counts must again be one, two and one.
    ASSERT_TRUE(Await([&] { return Enemies().size() == 1; }));
    RunFrames(60);
    // Asked again after a second, since a wave still waiting from before the reset would add its
    // enemies by now.
    ASSERT_EQ(Enemies().size(), 1u);
    Kill(Enemies()[0]);
    ASSERT_TRUE(Await([&] { return Enemies().size() == 2; }));
    RunFrames(60);
    for (AIActor* enemy : Enemies()) Kill(enemy);
    ASSERT_TRUE(Await([&] { return Enemies().size() == 1; }));
    RunFrames(60);
    Ref<GameObject> left = factory;
    for (AIActor* enemy : Enemies()) Kill(enemy);
    // With the last wave dead the factory removes itself, which the Ref shows.
    EXPECT_TRUE(Await([&] { return !left; }));
}

TEST_F(SpecialEnemiesTest, BonusEnemiesSpreadOverTheFloors) {
    BonusEnemySpawns rule;
    Dictionary<GlobalDungeonDataValidTilesets, int> floors;
    rule.Select("keybulletmen", floors);
    // Without any chances set, nothing is selected.
    EXPECT_EQ(floors.Count(), 0);
    // With a single entry its weight doesn't matter and the number is always 200.
    rule.NumSpawnedChances.elements = {{.value = 200, .weight = 1}};
    rule.Select("keybulletmen", floors);
    int sum = 0;
    for (const auto& [tileset, count] : floors) sum += count;
    EXPECT_EQ(sum, 200);
    // The spread is random, so only a low bound is set for one floor.
    EXPECT_GT(floors[GlobalDungeonDataValidTilesets::CASTLEVREL], 10);
}

TEST_F(SpecialEnemiesTest, DoormatSwallowsWhoStandsOnItAndKeepsSomething) {
    // Lifts the fixture's protection, as the mat's bite has to take effect.
    hero->healthHaver()->SetIsVulnerable(true, "test");
    auto* original = Resources::Load<GameObject>("orvik_resources_001:Enemies/Doormat");
    AIActor* mat = AIActor::Spawn(original->GetComponent<AIActor>(), Center(hero) + Vector2(3, 0), room, true);
    mat->OnEngaged();
    // An empty clip is the edge case: when the bite makes it smaller, the number of shots must
    // stay at zero.
    hero->CurrentGun()->SetClipShotsRemaining(0);
    ASSERT_TRUE(Await([&] { return !hero->ownerlessStatModifiers.empty(); }));
    RunFrames(200);  // he blinks after the bite
    EXPECT_TRUE(hero->IsVisible());
    EXPECT_TRUE(hero->healthHaver()->IsVulnerable());
    EXPECT_EQ(hero->CurrentGun()->ClipShotsRemaining(), 0) << "its clip has shrunk";
}

TEST_F(SpecialEnemiesTest, HitsDontProlongTheDoormatsBite) {
    auto* original = Resources::Load<GameObject>("orvik_resources_001:Enemies/Doormat");
    AIActor* mat = AIActor::Spawn(original->GetComponent<AIActor>(), Center(hero) + Vector2(3, 0), room, true);
    mat->OnEngaged();
    mat->BecomeBlackPhantom();
    // Read after the change to a black phantom, so that a speed changed by it isn't taken for an
    // effect of the bite.
    const float pace = mat->MovementSpeed;
    hero->healthHaver()->SetIsVulnerable(true, "test");
    ASSERT_TRUE(Await([&] { return !hero->AcceptingAnyInput(); }));
    // The mat is hurt every frame while it holds him, and must still let him go within 150 frames.
    EXPECT_TRUE(Await(
        [&] {
            Hurt(mat, 0.01f);
            return hero->AcceptingAnyInput();
        },
        150));
    hero->WarpToPoint(Center(hero) - Vector2(5, 0));  // it waits for him to step off
    // Its speed is compared only when the attack is over, as the mat may move differently during
    // it.
    ASSERT_TRUE(Await([&] { return mat->behaviorSpeculator()->ActiveContinuousAttackBehavior() == nullptr; }));
    EXPECT_EQ(mat->MovementSpeed, pace);
}

TEST_F(SpecialEnemiesTest, DoormatLetsOutWhomAPartnerTakesAlong) {
    auto* original = Resources::Load<GameObject>("orvik_resources_001:Enemies/Doormat");
    AIActor* mat = AIActor::Spawn(original->GetComponent<AIActor>(), Center(hero) + Vector2(3, 0), room, true);
    mat->OnEngaged();
    hero->healthHaver()->SetIsVulnerable(true, "test");
    ASSERT_TRUE(Await([&] { return !hero->AcceptingAnyInput(); }));
    mat->gameObject()->SetActive(false);  // as its room does, when nobody is near
    // The mat itself is switched off by now, and the hero must still be released, visible and
    // vulnerable.
    EXPECT_TRUE(Await([&] { return hero->AcceptingAnyInput(); }, 120));
    EXPECT_TRUE(hero->IsVisible());
    EXPECT_TRUE(hero->healthHaver()->IsVulnerable());
}

TEST_F(SpecialEnemiesTest, WithoutAStatueToHideInItHurtsLikeAnybody) {
    const float usual = Meet("KnockbackDoer: {}")->CollisionDamage;
    // With a chance of 1 it surely looks for a statue. There is none here, so it must do the same
    // harm as the plain Wick.
    EXPECT_EQ(Meet("AshManEngageDoer: {FromStatueChance: 1}")->CollisionDamage, usual);
    // Made by hand and not by Meet, which engages without the argument that is passed here.
    GameObject* late = GameObject::Instantiate(
        LoadTemplate("from: orvik_resources_001:Enemies/Wick\ncomponents: [AshManEngageDoer: {FromStatueChance: 1}]"));
    auto* reinforcement = late->GetComponent<AIActor>();
    reinforcement->ConfigureOnPlacement(room);
    reinforcement->OnEngaged(true);
    RunFrames(120);
    EXPECT_EQ(reinforcement->CollisionDamage, usual);
}

TEST_F(SpecialEnemiesTest, AJammedCandlestickLosesItsHeadsByThirds) {
    AIActor* enemy = MeetKind("Candlestick", 60);
    enemy->BecomeBlackPhantom();
    RunFrames();
    const HealthHaver& health = *enemy->healthHaver();
    // However hard the blow, it stops at two thirds and then at one third of the health. The
    // frames in between let each change finish before the next blow.
    for (float share : {0.666f, 0.333f}) {
        Hurt(enemy, 1000);
        EXPECT_NEAR(health.GetCurrentHealthPercentage(), share, 0.01f);
        RunFrames(180);
    }
}

// Which goes on for a second after its death, and would meet heroes who look at their reward.
TEST_F(SpecialEnemiesTest, APadlocksChainEndsWithTheFight) {
    AIActor* padlock = MeetKind("Padlock", 60);
    Kill(padlock);
    // From the moment the room counts as clear, no shot may exist in any of the next 90 frames.
    ASSERT_TRUE(Await([&] { return !room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear); }));
    for (int frame = 0; frame < 90; ++frame) {
        RunFrames();
        ASSERT_TRUE(StaticReferenceManager::AllProjectiles().empty()) << frame;
    }
}

TEST_F(SpecialEnemiesTest, TheHandsOfADazedQuartermasterHoldStill) {
    auto* original = Resources::Load<GameObject>("orvik_resources_001:Enemies/Quartermaster")->GetComponent<AIActor>();
    AIActor* master = AIActor::Spawn(original, Center(hero) + Vector2(0, 5), room, true);
    master->OnEngaged();
    ASSERT_TRUE(Await([] { return !StaticReferenceManager::AllProjectiles().empty(); }));
    // The hands are made to fire first, so that the stun has something to stop.
    for (auto* hand : master->gameObject()->GetComponentsInChildren<GunHandController>()) hand->StartFiring();
    RunFrames(10);
    master->behaviorSpeculator()->Stun(2);
    StaticReferenceManager::DestroyAllProjectiles();
    RunFrames();
    // At 60 frames a second these 90 frames end before the two seconds of the stun do.
    EXPECT_FALSE(Await([] { return !StaticReferenceManager::AllProjectiles().empty(); }, 90));
}

TEST_F(SpecialEnemiesTest, WhenOneVergerFallsAnotherCheersOn) {
    auto* original = Resources::Load<GameObject>("orvik_resources_001:Enemies/Verger")->GetComponent<AIActor>();
    const AIActor* wick = Meet("KnockbackDoer: {}");
    AIActor* vergers[2];
    for (AIActor*& verger : vergers) {
        verger = AIActor::Spawn(original, Center(hero) + Vector2(0, 6), room, true);
        verger->OnEngaged();
    }
    RunFrames(300);
    ASSERT_TRUE(wick->GetEffect("verger"));
    // First with both alive, then with only the second: the effect must be there each time, so the
    // survivor has to keep it up or give it again.
    for (AIActor* verger : vergers) {
        EXPECT_TRUE(Await([&] { return wick->GetEffect("verger"); }, 300));
        Kill(verger);
    }
    // It ends with the last of them, without a frame in between.
    EXPECT_FALSE(wick->GetEffect("verger"));
}

// As players meet them: each fights for a while, is hurt again and again, and ends.
TEST_F(SpecialEnemiesTest, AMatchstickBurnsDownWithoutAShot) {
    // A Ref, because the loop below runs until the enemy is destroyed.
    Ref<AIActor> match = MeetKind("Matchstick", 20, {0, 4});
    Hurt(match, 1000);
    ASSERT_TRUE(Await([&] { return match->aiAnimator()->IsPlaying("burn"); }));
    StaticReferenceManager::DestroyAllProjectiles();
    int frames = 0;
    for (; match && frames < 600; ++frames) {
        RunFrames();
        // Checked in every frame, as a shot that came and went would escape a check at the end.
        ASSERT_TRUE(StaticReferenceManager::AllProjectiles().empty());
    }
    EXPECT_GT(frames, 330);  // nearly its whole clip
}

TEST_F(SpecialEnemiesTest, AllOfThemCanBeDefeated) {
    for (const char* kind :
         {"Dumpling", "Keg", "Sallet", "Scuttle", "Moth", "Brassbones", "Understudy", "Vanity", "Matchstick", "Turnkey",
          "Leech", "Candlestick", "Wisp", "Bust", "Shroud", "Chill", "Onlooker", "Raffle", "Doormat"}) {
        Ref<AIActor> enemy = MeetKind(kind, 180);
        // Many small hits lead each enemy through its changes, where one great blow might skip
        // some. At most this takes 400 * 8 = 3200 frames.
        for (int hits = 0; hits < 400 && !Enemies().empty(); ++hits) {
            // Everyone in the room is hurt, so that whatever an enemy turns into or leaves behind
            // is defeated with it.
            for (AIActor* other : Enemies()) Hurt(other, 6);
            RunFrames(8);
        }
        EXPECT_TRUE(Enemies().empty()) << kind;
        RunFrames(60);
    }
}

// Shot through a door, they may change just as the players go elsewhere.
TEST_F(SpecialEnemiesTest, ChangesGoOnOnceTheirRoomIsInSightAgain) {
    for (const char* kind : {"Brassbones", "Leech", "Candlestick"}) {
        Ref<AIActor> enemy = MeetKind(kind, 180);
        Hurt(enemy, 1000);
        // Three frames let the change begin, so that switching the object off interrupts it.
        RunFrames(3);
        enemy->gameObject()->SetActive(false);
        RunFrames(30);
        enemy->gameObject()->SetActive(true);
        for (int hits = 0; hits < 200 && !Enemies().empty(); ++hits) {
            for (AIActor* other : Enemies()) Hurt(other, 6);
            RunFrames(8);
        }
        EXPECT_TRUE(Enemies().empty()) << kind;
        // If a kind has failed, its remains are removed so that they don't count against the next.
        for (AIActor* other : Enemies()) other->gameObject()->Destroy();
        RunFrames(60);
    }
}

// It has its health back already, or keeps what it had before it fell.
TEST_F(SpecialEnemiesTest, ASkeletonOfShellsThatRisesOutOfSightIsTheSameAfterwards) {
    AIActor* enemy = MeetKind("Brassbones", 180);
    const HealthHaver* health = enemy->healthHaver();
    // Interrupts the rising for 30 frames and tells whether the enemy can be hurt and acts again
    // afterwards.
    auto leaveAndComeBack = [&] {
        enemy->gameObject()->SetActive(false);
        RunFrames(30);
        enemy->gameObject()->SetActive(true);
        return Await([&] { return health->IsVulnerable() && enemy->behaviorSpeculator()->IsEnabled(); });
    };
    Hurt(enemy, 6);
    const float left = health->GetCurrentHealth();
    bool isSaved = false;
    // Called directly in place of a real fall. The skeleton must come back with the health it had,
    // neither full nor lowered.
    enemy->CustomPitDeathHandling(enemy, isSaved);
    RunFrames(3);
    EXPECT_TRUE(leaveAndComeBack());
    EXPECT_EQ(health->GetCurrentHealth(), left);

    Hurt(enemy, 1000);
    // This time it is interrupted while it rises from a blow that felled it, and there it must
    // come back with full health.
    ASSERT_TRUE(Await([&] { return enemy->aiAnimator()->IsPlaying("rise"); }));
    EXPECT_TRUE(leaveAndComeBack());
    EXPECT_EQ(health->GetCurrentHealth(), health->GetMaxHealth());
    EXPECT_FALSE(health->PreventCooldownGainFromDamage);  // that was its first return
}
