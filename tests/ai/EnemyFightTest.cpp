/*
 * Plays fights in the test level frame by frame and checks what enemies, their attacks and their
 * shots do. Meet spawns an enemy as it is, while MeetOneThat makes a variant with a single
 * behaviour, so that its effect can be seen alone. Await then runs frames until a condition holds,
 * and Shots reads the active shots from the global list. The last tests look up shared steps and
 * go through the enemy database without a fight.
 */
#include <gmock/gmock.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBeamShooter.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/SeekTargetBehavior.h"
#include "ai/ShootBehavior.h"
#include "combat/guns/FleePlayerData.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Pack.h"
#include "engine/content/Resources.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "run/EnemyDatabase.h"
#include "run/EnemyDatabaseEntry.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"

// Enemies and a hero who doesn't defend himself, in the test level.
class EnemyFightTest : public testing::Test {
protected:
    EnemyFightTest() {
        GameObject::Instantiate(Resources::Load<GameObject>("orvik_resources_001:TestLevel/Level"));
        RunFrames();
        hero = GameManager::Instance()->PrimaryPlayer();
        // The key "test" names this reason, and a test that wants the hero hurt lifts it with the
        // same key.
        hero->healthHaver()->SetIsVulnerable(false, "test");
        GameManager::Instance()->Dungeon()->data->Entrance->PreventStandardRoomReward = true;  // it would be in the way
    }

    // The offset counts from the hero's centre. The enemy is engaged right away, so no test has to
    // wait until it notices him.
    AIActor* Meet(const std::string& kind, Vector2 offset) {
        auto* enemyTemplate =
            Resources::Load<GameObject>("orvik_resources_001:Enemies/" + kind)->GetComponent<AIActor>();
        AIActor* enemy =
            AIActor::Spawn(enemyTemplate, Center(hero) + offset, GameManager::Instance()->Dungeon()->data->Entrance);
        enemy->OnEngaged();
        return enemy;
    }
    static Vector2 Center(const GameActor* actor) { return actor->specRigidbody()->UnitCenter(); }
    // A Wick that has one behaviour in a class, and none in another.
    AIActor* MeetOneThat(const char* behaviorClass, const char* behavior, const char* emptyClass, Vector2 offset,
                         const char* otherComponents = "") {
        // The texts are pasted in as they are, so a behaviour can bring its fields along:
        // "SmoothSeekTargetBehavior, turnTime: 0.3" becomes {type: SmoothSeekTargetBehavior,
        // turnTime: 0.3}. For the same reason other components must begin with a comma.
        GameObject* object =
            GameObject::Instantiate(LoadTemplate(Format(R"(
            from: orvik_resources_001:Enemies/Wick
            components: [BehaviorSpeculator: {{{0}: [{{type: {1}}}], {2}: []}}{3}])",
                                                        behaviorClass, behavior, emptyClass, otherComponents)));
        auto* enemy = object->GetComponent<AIActor>();
        enemy->WarpTargetPos(Center(hero) + offset);
        // The first warp puts the enemy's position on the target, but its centre may lie beside
        // that. The second one goes as far to the other side: if the centre came out 0.5 too high,
        // the position is set 0.5 below the target, and the centre falls on it.
        enemy->WarpTargetPos(Center(hero) * 2 + offset * 2 - Center(enemy));
        enemy->ConfigureOnPlacement(GameManager::Instance()->Dungeon()->data->Entrance);
        enemy->OnEngaged();
        return enemy;
    }
    float Distance(const AIActor* enemy) const { return Vector2::Distance(Center(enemy), Center(hero)); }
    // Asks before each frame, so a condition that already holds costs no time; 600 frames are ten
    // seconds. The condition is asked once more for the result, even after it has held, so one
    // that keeps state must stay true when called twice in a row.
    template <class Condition>
    static bool Await(Condition&& condition, int frames = 600) {
        while (frames-- > 0 && !condition()) RunFrames();
        return condition();
    }
    static std::vector<Projectile*> Shots() {
        std::vector<Projectile*> shots;
        // Entries that are null or inactive are left out, so the size is the number of shots in
        // play.
        for (Projectile* shot : StaticReferenceManager::AllProjectiles())
            if (shot && shot->gameObject()->IsActive()) shots.push_back(shot);
        return shots;
    }

    static Projectile* FireFrom(PlayerController* player, Vector2 offset) {
        GameObject* object =
            SpawnManager::SpawnProjectile("Projectiles/Pellet", Center(player) + offset, Quaternion::Identity());
        auto* bullet = object->GetComponent<Projectile>();
        bullet->SetOwner(player);
        bullet->SetShooter(player->specRigidbody());
        bullet->UpdateSpeed();
        // The shot goes straight up, towards enemies that were placed above the hero. Owner and
        // shooter are set before it starts.
        bullet->SendInDirection({0, 1}, true);
        return bullet;
    }

    PlayerController* hero;
};

TEST_F(EnemyFightTest, TheWickComesNearAndSpitsAtTheHero) {
    AIActor* wick = Meet("Wick", {11, 0});
    EXPECT_TRUE(Await([&] { return !Shots().empty(); }));
    const Projectile* shot = Shots().front();
    EXPECT_EQ(shot->Owner(), wick);
    // Compared in the frame in which the shot is first seen, before either of them moves on; 12
    // degrees are left for spread.
    EXPECT_NEAR(ToAngle(shot->Direction), ToAngle(Center(hero) - Center(wick)), 12);
    EXPECT_TRUE(Await([&] { return Distance(wick) < 5.1f; }));
    RunFrames(120);
    EXPECT_GT(Distance(wick), 4);  // near enough
}

TEST_F(EnemyFightTest, PatternsEndWithTheirAttack) {
    AIActor* wick = Meet("Wick", {0, 5});
    auto* group = wick->behaviorSpeculator()->AttackBehaviorGroup();
    // Without weight the first attack is never drawn, which leaves the choice to the others.
    group->AttackBehaviors[0]->Probability = 0;
    ASSERT_TRUE(Await([] { return Shots().size() == 5; }));
    EXPECT_TRUE(Shots()[0]->IsBulletScript);
    Vector2 place = Shots()[0]->SafeCenter();
    RunFrames(10);
    // One unit in ten frames is a speed of 6 units a second.
    EXPECT_NEAR(Vector2::Distance(place, Shots()[0]->SafeCenter()), 1, 0.1f);
    // Five shots are out and the pattern would go on; interrupting its attack has to stop it as
    // well.
    wick->behaviorSpeculator()->Interrupt();
    RunFrames(20);
    EXPECT_EQ(Shots().size(), 5u);  // not the last one
}

TEST_F(EnemyFightTest, WhoBreaksTheArmourIsRemembered) {
    Meet("Wick", {11, 0});
    HealthHaver& health = *hero->healthHaver();
    health.SetArmor(1);
    ASSERT_TRUE(Await([&] { return !Shots().empty(); }));
    // The hero becomes vulnerable only when a shot is on its way, so the armour isn't lost before.
    health.SetIsVulnerable(true, "test");
    ASSERT_TRUE(Await([&] { return health.Armor() == 0; }));
    EXPECT_FALSE(health.lastIncurredDamageSource.empty());
}

TEST_F(EnemyFightTest, TheMournersCopiesStayWithinTheWalls) {
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    // Near the corner there is little room around the hero, so copies placed without regard to the
    // walls would soon stand in one.
    hero->WarpToPoint(floor.Entrance->area->UnitBottomLeft() + Vector2(3, 3));
    RunFrames();
    AIActor* mourner = Meet("Mourner", {6, 3});
    const GameObject* copies[] = {mourner->transform()->Find("Copy1")->gameObject(),
                                  mourner->transform()->Find("Copy2")->gameObject()};
    ASSERT_TRUE(Await([&] { return copies[0]->IsActive(); }));
    for (const GameObject* copy : copies)
        EXPECT_FALSE(floor.isWall(IntVector2(copy->GetComponent<SpeculativeRigidbody>()->UnitCenter())));
    EXPECT_FALSE(floor.isWall(IntVector2(Center(mourner))));
}

TEST_F(EnemyFightTest, AMournerWhoGivesUpHauntsNobody) {
    AIActor* hasty = Meet("Mourner", {6, 3});  // before he has ever called the others
    ASSERT_TRUE(Await([&] { return hasty->behaviorSpeculator()->ActiveContinuousAttackBehavior(); }));
    // Removed in the middle of its first attack, while its copies may never have been shown.
    hasty->EraseFromExistence();
    RunFrames();

    AIActor* mourner = Meet("Mourner", {6, 3});
    const GameObject* copy = mourner->transform()->Find("Copy1")->gameObject();
    ASSERT_TRUE(Await([&] { return copy->IsActive(); }));
    // This has to hide the copies as well as stop the attack.
    mourner->behaviorSpeculator()->InterruptAndDisable();
    RunFrames(5);
    EXPECT_FALSE(copy->IsActive());
    const Vector2 place = Center(mourner);
    // The hero moves away to give the mourner something to follow, and for half a second it must
    // stay where it is.
    hero->WarpToPoint(Center(hero) + Vector2(-3, 0));
    RunFrames(30);
    EXPECT_NEAR(Vector2::Distance(Center(mourner), place), 0, 0.1f);
}

TEST_F(EnemyFightTest, TheBlotEmptiesItsQuillAndKeepsAway) {
    AIActor* blot = Meet("Blot", {0, 6});
    int shots = 0, before = 0;
    std::vector<int> times;
    for (int frame = 0; frame < 600; ++frame) {
        RunFrames();
        int now = static_cast<int>(Shots().size());
        // A new shot shows as a growth of the count. When shots vanish the count falls, and the
        // maximum with 0 keeps that from being subtracted.
        if (now > before) times.push_back(frame);
        shots += std::max(now - before, 0);
        before = now;
    }
    ASSERT_GE(shots, 4);
    // The first two shots are about 0.3 seconds apart, while between the third and the fourth lie
    // more than two seconds.
    EXPECT_NEAR(times[1] - times[0], 18, 4);  // within the magazine
    EXPECT_GT(times[3] - times[2], 2 * 60);   // a reload
    EXPECT_GT(Distance(blot), 3);
    EXPECT_EQ(blot->CurrentGun()->gunName, "Quill");
}

TEST_F(EnemyFightTest, TheKnockerWarnsThenRams) {
    AIActor* knocker = Meet("Knocker", {0, 6});
    AIAnimator* looks = knocker->aiAnimator();
    ASSERT_TRUE(Await([&] { return looks->IsPlaying("prime"); }));
    // Half a second after the warning was first seen it must still go on, with the knocker
    // standing still.
    RunFrames(30);
    EXPECT_TRUE(looks->IsPlaying("prime"));  // time to get out of its way
    EXPECT_EQ(knocker->specRigidbody()->Velocity, Vector2());
    ASSERT_TRUE(Await([&] { return looks->IsPlaying("charge"); }, 20));
    RunFrames(22);
    // It stands six units above the hero, so it charges downwards and its speed is negative.
    EXPECT_NEAR(knocker->specRigidbody()->Velocity.y, -13, 1);
    EXPECT_TRUE(Await([&] { return looks->IsPlaying("bump"); }, 60));
    EXPECT_TRUE(Await([&] { return looks->IsIdle(); }, 80));
    EXPECT_EQ(knocker->CollisionKnockbackStrength, 5);
}

TEST_F(EnemyFightTest, StunsStopAnAttack) {
    AIActor* wick = Meet("Wick", {4, 0});
    BehaviorSpeculator* mind = wick->behaviorSpeculator();
    ASSERT_TRUE(Await([&] { return mind->ActiveContinuousAttackBehavior() != nullptr; }));
    mind->Stun(1);
    // No frame has run since the stun, so the attack must have been ended within the call.
    EXPECT_EQ(mind->ActiveContinuousAttackBehavior(), nullptr);
    Vector2 place = Center(wick);
    size_t shots = Shots().size();
    // Five frames less than the stun of one second, so the wick must not have come to itself yet.
    RunFrames(55);
    // Shots that were already flying may vanish meanwhile, so there can be fewer but not more.
    EXPECT_LE(Shots().size(), shots);
    EXPECT_NEAR(Vector2::Distance(place, Center(wick)), 0, 0.05f);
    EXPECT_TRUE(Await([&] { return Shots().size() > shots; }));
}

TEST_F(EnemyFightTest, TheFrightenedRunAway) {
    AIActor* wick = Meet("Wick", {4, 0});
    RunFrames(60);
    auto fear = New<FleePlayerData>();
    fear->Player = hero;
    wick->behaviorSpeculator()->FleePlayerData = fear;
    EXPECT_TRUE(Await([&] { return Distance(wick) > fear->StartDistance; }));
    // Without the data the fear is over, and the wick has twenty seconds to come back to its usual
    // distance.
    wick->behaviorSpeculator()->FleePlayerData = nullptr;
    EXPECT_TRUE(Await([&] { return Distance(wick) < 5.1f; }, 1200));
}

TEST_F(EnemyFightTest, BanksKnowTheirBullets) {
    AIBulletBank* bank = Meet("Wick", {8, 0})->bulletBank();
    // A copy, so the changes below leave the bank's own first entry as it was.
    AIBulletBank::Entry fast = bank->Bullets[0];
    fast.Name = "Fast";
    fast.OverrideProjectile = true;
    fast.ProjectileData.speed = 20;
    bank->Bullets = {bank->Bullets[0], fast, fast};
    // Case doesn't matter, and of two entries with the same name the last one is found.
    EXPECT_EQ(bank->GetBullet("FAST"), &bank->Bullets[2]);
    // An empty name means the first entry. A name that is missing gives an error and null, until
    // the bank is told to use the default, which is the first entry too.
    EXPECT_EQ(bank->GetBullet(""), &bank->Bullets[0]);
    ExpectError("Missing bank entry for bullet: slow!");
    EXPECT_EQ(bank->GetBullet("slow"), nullptr);
    bank->useDefaultBulletIfMissing = true;
    EXPECT_EQ(bank->GetBullet("slow"), &bank->Bullets[0]);

    auto speedOf = [&] {
        return bank->CreateProjectileFromBank({5, 5}, 90, "fast")->GetComponent<Projectile>()->Speed;
    };
    EXPECT_EQ(speedOf(), 20);
    bank->aiActor()->BecomeBlackPhantom();
    // The multiplier is applied on top of the entry's own speed of 20.
    EXPECT_NEAR(speedOf(), 20 * bank->aiActor()->BlackPhantomProperties.BulletSpeedMultiplier, 0.01f);
}

// What a Wick without attacks does that has only this movement.
TEST_F(EnemyFightTest, EveryMovementHasItsWay) {
    struct Case {
        const char* movement;
        Vector2 offset;  // from the hero
        std::function<bool(AIActor* enemy)> hasMoved;
    };
    // The distance is captured by value, because the returned function is called long after this
    // one has ended.
    auto isNear = [this](float distance) { return [=, this](AIActor* enemy) { return Distance(enemy) < distance; }; };
    auto isFar = [this](float distance) { return [=, this](AIActor* enemy) { return Distance(enemy) > distance; }; };
    Vector3 place = hero->transform()->Position();
    Vector2 center = Center(hero);
    // The conditions leave some slack: a dash of 3 must carry the enemy more than 2.5 sideways.
    // The one that goes back and forth starts 4 above the hero and must be moving down when it is
    // below him.
    const Case cases[] = {
        {"SeekTargetBehavior", {8, 5}, isNear(1.2f)},
        {"SmoothSeekTargetBehavior, turnTime: 0.3", {0, 6}, isNear(1.2f)},
        {"FleeTargetBehavior, DesiredDistance: 12", {0, 4}, isFar(10)},
        {"ChargeTargetBehavior, ChargeCooldownTime: 0.2, ChargeKnockback: 0, ChargeAcceleration: 20",
         {0, 6},
         isNear(1.2f)},
        {"WaitThenChargeBehavior, Delay: 0.5", {0, 5}, isNear(1.2f)},
        {"DashMoveBehavior, dashDistance: 3, dashTime: 0.3",
         {0, 5},
         [=](AIActor* enemy) { return std::abs(Center(enemy).x - center.x) > 2.5f; }},
        {"PingPongAroundBehavior, motionType: Vertical, startingAngles: [90]",
         {-2, 4},
         [=](AIActor* enemy) { return enemy->BehaviorVelocity.y < -1 && Center(enemy).y < center.y; }},
        {"MoveErraticallyBehavior, StayOnScreen: false",
         {0, 5},
         [=](AIActor* enemy) { return Vector2::Distance(Center(enemy), center + Vector2(0, 5)) > 3; }},
        {"CompanionFollowPlayerBehavior, IdealRadius: 2, DisableInCombat: false", {0, 6}, isNear(2.5f)},
    };
    for (const auto& [movement, offset, hasMoved] : cases) {
        SCOPED_TRACE(movement);
        hero->transform()->SetPosition(place);  // in case he was pushed
        // The transform was set directly, so the body has to take over the new place.
        hero->specRigidbody()->Reinitialize();
        Ref<AIActor> enemy = MeetOneThat("MovementBehaviors", movement, "AttackBehaviors", offset);
        // The reference turns null if the enemy is destroyed, so it is tested before each look at
        // the enemy.
        EXPECT_TRUE(Await([&] { return enemy && hasMoved(enemy); }));
        if (enemy) enemy->gameObject()->DestroyNow();
    }
}

// And one without movements, six units above the hero.
TEST_F(EnemyFightTest, EveryAttackHasItsWay) {
    struct Case {
        const char* attack;
        // Called once a frame, and again when it has held. Some of these keep what they saw in
        // captured variables, which last from one frame to the next.
        std::function<bool(AIActor* enemy)> isDone;  // null once it is dead
    };
    auto hasShot = [](size_t count) { return [=](AIActor*) { return Shots().size() >= count; }; };
    const Case cases[] = {
        {"SuicideShotBehavior, numBullets: 3, degreesBetween: 15, chargeAnim: attack",
         [](AIActor* enemy) { return Shots().size() == 3 && (!enemy || enemy->healthHaver()->IsDead()); }},
        {"RemoteShootBehavior, TellTime: 0.2, DefineRadius: true, MinRadius: 2, MaxRadius: 4, "
         "remoteBulletScript: {scriptTypeName: WickFan}",
         [this](AIActor*) {
             return Shots().size() == 5 && Vector2::Distance(Shots()[0]->SafeCenter(), Center(hero)) < 4.5f;
         }},
        {"TimedAttackBehavior, Duration: 1, Cooldown: 9, AttackBehavior: {type: ShootBehavior, ShootPoint: ./Mouth, "
         "BulletName: default, Cooldown: 0.1}",
         hasShot(5)},
        {"TeleportBehavior, teleportOutAnim: death, teleportInAnim: spawn, GoneTime: 0.3, StayOnScreen: false, "
         "teleportInBulletScript: {scriptTypeName: WickFan}",
         [this](AIActor* enemy) {
             // The enemy was placed six above the hero. It must have left that place, be back in
             // sight, and have fired the five shots of its arrival.
             return Vector2::Distance(Center(enemy), Center(hero) + Vector2(0, 6)) > 1 && !enemy->IsGone &&
                    Shots().size() == 5;
         }},
        {"DashBehavior, dashDirection: PerpendicularToTarget, dashDistance: 4, dashTime: 0.3",
         [this](AIActor* enemy) { return enemy && std::abs(Center(enemy).x - Center(hero).x) > 3; }},
        {"VadedurodoNegativePlatformingBehavior, ShootPoint: ./Mouth, BulletScript: {scriptTypeName: WickFan}",
         [](AIActor* enemy) {
             // Repeated in each frame, which does no harm as the key stays the same.
             enemy->SetIsFlying(true, "test");  // the room has a pit in its middle
             const Vector2 place = enemy->parentRoom->area->Center() + Vector2(0, -1.5f);
             return Shots().size() == 5 && Vector2::Distance(Center(enemy), place) < 0.2f;
         }},
        {"VadedurodoSpinBeamsBehavior, ShootPoint: ./Mouth, BulletScript: {scriptTypeName: VadedurodoSpinBeams1}",
         [](AIActor* enemy) {
             enemy->SetIsFlying(true, "test");
             return Shots().size() > 30 && enemy->BehaviorVelocity.y == -6;
         }},
        {"WizardSpinShootBehavior, ShootPoint: ./Mouth, NumBullets: 5, BulletCircleSpeed: 90, BulletCircleRadius: 1.5, "
         "SpawnDelay: 0.2, PrefireDelay: 0.3",
         [this, caught = Ref<Projectile>()](AIActor*) mutable {
             // As soon as the first bullet circles, the hero fires one into the ring. It must get
             // another owner and then fly down at him together with the rest.
             if (Shots().size() == 1 && !caught) caught = FireFrom(hero, {0, 1});
             return Shots().size() >= 4 && caught->Owner() != hero &&
                    std::ranges::all_of(Shots(), [](Projectile* shot) { return shot->Direction.y < -0.5f; });
         }},
        {"ZeldaChargeBehavior, chargeSpeed: 12, primeAnim: attack",
         [this](AIActor* enemy) { return Distance(enemy) < 1.5f; }},
        {"AttackMoveBehavior, Positions: [[-4, 2], [-8, 4]], selectType: InSequence, MoveTime: 0.5, "
         "SubsequentMoveSpeed: 16",
         [reached = 0](AIActor* enemy) mutable {
             Vector2 place = Center(enemy) - enemy->parentRoom->area->Center();
             // Places count from the middle of the room. The second one is looked for only after
             // the first was reached, which proves the order.
             if (reached < 2 && Vector2::Distance(place, reached == 0 ? Vector2(-4, 2) : Vector2(-8, 4)) < 0.1f)
                 ++reached;
             return reached == 2;
         }},
        {"SpinAttackBehavior, ShootPoint: ./Mouth, BulletScript: {scriptTypeName: WickFan}", hasShot(5)},
        {"ExplodeInRadius, explodeDistance: 8, explodeCountDown: 0.2", [](AIActor* enemy) { return !enemy; }},
        {"LeapExplosion, leapDistance: 8, maxTravelDistance: 3, chargeAnim: attack",
         [this, nearest = 9.f](AIActor* enemy) mutable {
             // The explosion takes the enemy with it, so its distance has to be noted while it
             // lives. It starts 6 away and may travel 3, so the least distance must be about 3.
             if (enemy && enemy->healthHaver()->IsAlive()) nearest = std::min(nearest, Distance(enemy));
             return !enemy && std::abs(nearest - 3) < 0.5f;
         }},
        {"DeflectBulletsBehavior, Radius: 3, DeflectTime: 9, force: 40, RadiusCurve: {keys: [[0, 1]]}",
         [this, bullet = Ref<Projectile>()](AIActor*) mutable {
             if (!bullet) bullet = FireFrom(hero, {1, 1});
             // The bullet was fired straight up, so a sideways part shows that it was pushed. Its
             // speed must stay above 19: it is turned, not slowed.
             return std::abs(bullet->Direction.x) > 0.5f && bullet->specRigidbody()->Velocity.Magnitude() > 19;
         }},
        {"DestroyBulletsBehavior, Radius: 3, BlankTime: 9, RadiusCurve: {keys: [[0, 1]]}",
         [this, bullet = Ref<Projectile>(), height = 0.f](AIActor*) mutable {
             // The bullet rises from 1 above the hero, and the ward reaches from the enemy at 6
             // down to 3. If the bullet vanishes when it was last seen between 2 and 5, the ward
             // took it. If it vanishes elsewhere, another is fired.
             if (!bullet && height > 2 && height < 5) return true;
             if (!bullet) bullet = FireFrom(hero, {1, 1});
             height = bullet->SafeCenter().y - Center(hero).y;
             return false;
         }},
        {"TransformBehavior, inAnim: attack, outAnim: attack, transformedTime: 0.3, invulnerabilityMode: "
         "WhileTransformed, "
         "shootPoint: ./Mouth, outBulletScript: {scriptTypeName: WickFan}",
         [wasInvulnerable = false](AIActor* enemy) mutable {
             wasInvulnerable |= !enemy->healthHaver()->IsVulnerable();
             // It must have been invulnerable at some time and be vulnerable again, with the five
             // shots of its change back in play.
             return wasInvulnerable && enemy->healthHaver()->IsVulnerable() && Shots().size() == 5;
         }},
        {"MimicAwakenBehavior, awakenAnim: attack",
         [wasHarmless = false](AIActor* enemy) mutable {
             // The enemy must first do no harm by touch, and only then have its damage of 0.5.
             wasHarmless |= enemy->CollisionDamage == 0;
             return wasHarmless && enemy->CollisionDamage == 0.5f;
         }},
        {"SummonEnemyBehavior, EnemeyGuids: [5b1f0c3a7d2e4986a04c9be71d35f812], DefineSpawnRadius: true, "
         "MinSpawnRadius: 1, MaxSpawnRadius: 4, NumToSpawn: 3, MaxSummonedAtOnce: 2, SummonTime: 0.2, Cooldown: 0.1, "
         "KillSpawnedOnDeath: true",
         [frames = 0](AIActor* enemy) mutable {
             const RoomHandler* room = GameManager::Instance()->Dungeon()->data->Entrance;
             int living = room->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All);
             EXPECT_LE(living, 3);  // no more than two at once
             // Three living are the caller and two called. Once that has been seen sixty times the
             // caller is killed, and those it called must die with it, which brings the count to
             // 0.
             if (living == 3 && ++frames == 60) enemy->healthHaver()->ApplyDamage(10000, {}, "test");
             return !enemy && living == 0;
         }},
    };
    for (const auto& [attack, isDone] : cases) {
        SCOPED_TRACE(attack);
        Ref<AIActor> enemy = MeetOneThat("AttackBehaviors", attack, "MovementBehaviors", {0, 6});
        EXPECT_TRUE(Await([&] { return isDone(enemy); }, 300));
        if (enemy) enemy->gameObject()->DestroyNow();
        // Many conditions count the shots in play, so none may be left for the next case.
        StaticReferenceManager::DestroyAllProjectiles();
        RunFrames(2);
    }
}

TEST_F(EnemyFightTest, WhoHasChangedSidesCallsNoFoes) {
    AIActor* enemy = MeetOneThat("AttackBehaviors",
                                 "SummonEnemyBehavior, EnemeyGuids: [5b1f0c3a7d2e4986a04c9be71d35f812], "
                                 "DefineSpawnRadius: true, MinSpawnRadius: 1, MaxSpawnRadius: 4, Cooldown: 0.1",
                                 "MovementBehaviors", {0, 6});
    auto count = [&] { return enemy->parentRoom->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All); };
    enemy->SetCanTargetPlayers(false);
    RunFrames(120);
    // Only the caller itself is counted. Two seconds would be plenty with a cooldown of 0.1, so it
    // is its side that holds it back.
    EXPECT_EQ(count(), 1);
    enemy->SetCanTargetPlayers(true);
    EXPECT_TRUE(Await([&] { return count() > 1; }));
}

TEST_F(EnemyFightTest, BeamsFollowTheirTarget) {
    AIActor* enemy = MeetOneThat(
        "AttackBehaviors",
        "ShootBeamBehavior, firingTime: 2, initialAimType: Aim, initialAimOffset: 60, maxUnitTurnRate: 9, "
        "unitTurnRateAcceleration: 30",
        "MovementBehaviors", {0, 6},
        ", AIBeamShooter: {beamTransform: ./Mouth, beamProjectile: orvik_resources_001:Projectiles/BeaconetRay}");
    auto* beam = enemy->GetComponent<AIBeamShooter>();
    ASSERT_TRUE(Await([&] { return beam->IsFiringLaser(); }));
    auto error = [&] {
        return OrvikMathCollege::AbsAngleBetween(beam->LaserAngle(), ToAngle(Center(hero) - Center(enemy)));
    };
    // The beam starts 60 degrees beside the hero, as its offset says, and then has a second and a
    // half to come within 5 degrees of him.
    EXPECT_NEAR(error(), 60, 5);
    EXPECT_TRUE(Await([&] { return error() < 5; }, 90));
    // Firing lasts two seconds from its start, so it must be over within two more seconds from
    // here.
    EXPECT_TRUE(Await([&] { return !beam->IsFiringLaser(); }, 120));
}

TEST_F(EnemyFightTest, WardsBendShotsAsFarWhateverASecondsFrames) {
    const auto bend = [this](int rate) {
        SetFrameRate(rate);
        AIActor* enemy = MeetOneThat("OtherBehaviors",
                                     "DeflectBulletsBehavior, Radius: 3.5, DeflectTime: 9, force: 14, RadiusCurve: "
                                     "{keys: [[0, 1]]}",
                                     "AttackBehaviors", {0, 6});
        // Seconds and not frames, so that the ward has had the same time at each rate.
        RunSeconds(1);
        const Ref<Projectile> shot = FireFrom(hero, {0.5f, 0.5f});
        while (shot && shot->SafeCenter().y < Center(enemy).y) RunFrames();
        const Vector2 way = shot->SafeCenter() - Center(enemy);
        enemy->gameObject()->DestroyNow();
        // The last frame carries the shot past the enemy's height, and farther at a low rate.
        // Going back along its direction gives the distance at that very height. With a way of (2,
        // 0.3) and a direction of (0.6, 0.8) it is 2 - 0.3 * 0.75 = 1.775.
        return way.x - way.y * shot->Direction.x / shot->Direction.y;  // just beside it
    };
    const float usual = bend(60);
    // The shot starts only half a unit to the side, so more than 1 proves that it was bent at all.
    EXPECT_GT(usual, 1);
    for (const int rate : {30, 90}) EXPECT_NEAR(bend(rate), usual, 0.15f * usual) << rate;
}

TEST_F(EnemyFightTest, LostBulletsOfABarGrowBack) {
    AIActor* enemy =
        MeetOneThat("OtherBehaviors",
                    "PowderSkullSpinBulletsBehavior, ShootPoint: ./Mouth, NumBullets: 2, BulletMinRadius: 0.8, "
                    "BulletMaxRadius: 1.5, BulletCircleSpeed: 90, RegenTimer: 0.1",
                    "AttackBehaviors", {0, 4});
    ASSERT_TRUE(Await([&] { return Shots().size() == 4; }));
    // Shots returns a list of its own, so bullets that die here don't disturb the loop.
    for (Projectile* shot : Shots()) shot->DieInAir();
    RunFrames(3);
    // They come back one by one. After the first, three are left at 0.1 seconds each, which makes
    // 18 frames, within the 25 allowed below.
    EXPECT_EQ(Shots().size(), 1);
    EXPECT_TRUE(Await([&] { return Shots().size() == 4; }, 25));
    enemy->healthHaver()->ApplyDamage(10000, {}, "test");
    // The bullets belong to the living enemy and must go soon after its death.
    EXPECT_TRUE(Await([&] { return Shots().empty(); }, 5));
}

// By the names that both peers know, whatever compiler made them.
TEST(SharedStepsTest, AreFoundByClassAndMethod) {
    EXPECT_TRUE(SharedSteps::Find(ClassInfoOf<ShootBehavior>, "UseSkill"));
    EXPECT_TRUE(SharedSteps::Find(ClassInfoOf<ShootBehavior>, "EndContinuousUpdate"));
    // A name that isn't shared finds nothing, so the two hits above mean something.
    EXPECT_FALSE(SharedSteps::Find(ClassInfoOf<ShootBehavior>, "Fire"));
}

// What only loops is never followed by the attack that it announces.
static void ExpectTellsToEnd(const AIActor& enemy, AttackBehaviorBase* attack) {
    // Groups may hold groups, so this goes down to the single attacks, where the check takes
    // place.
    if (const auto* group = As<IAttackBehaviorGroup>(attack))
        for (int i = 0; i < group->Count(); ++i) ExpectTellsToEnd(enemy, group->GetAttackBehavior(i));
    const auto* shots = As<ShootBehavior>(attack);
    spkSpriteAnimationClipWrapMode mode{};
    // With SpecifyAiAnimator the enemy's own animator isn't the one to ask, so those are passed
    // over. An animation that the animator doesn't know is skipped too, and the mode is read only
    // after it was found.
    if (shots && !shots->SpecifyAiAnimator && enemy.aiAnimator()->GetWrapType(shots->TellAnimation, mode))
        EXPECT_NE(mode, spkSpriteAnimationClipWrapMode::Loop) << enemy.Name() << ": " << shots->TellAnimation;
}

TEST_F(EnemyFightTest, EveryTellEnds) {
    for (EnemyDatabaseEntry* kind : EnemyDatabase::Instance()->Entries) {
        const AIActor* enemy = kind->GetPrefab<AIActor>();
        // Entries without an enemy or without a speculator have no attacks to look at.
        if (!enemy || !enemy->behaviorSpeculator()) continue;
        for (AttackBehaviorBase* attack : enemy->behaviorSpeculator()->AttackBehaviors)
            ExpectTellsToEnd(*enemy, attack);
    }
}
