/*
 * Runs a real enemy, loaded from the game's resources, through waking, walking, damage, falling
 * and death in a hand-made room. The fixture makes one enemy for each test; a test that needs more
 * calls Make. Most tests let a few frames pass first, then act on the enemy and check it after a
 * fixed number of frames, at 60 to the second.
 */
#include "actors/AIActor.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/Path.h"
#include "core/TimeInvariantBehaviour.h"
#include "engine/content/Resources.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "showroom/HandMadeRoom.h"

// In a room without pits.
class AIActorTest : public testing::Test {
protected:
    AIActorTest() {
        GameManager::EnsureExistence();
        HandMadeRoom::Create(20, 20);
        GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
        enemy = Make({4, 8});
    }
    // The modifier is static and would outlive the test, giving later enemies more health.
    ~AIActorTest() override { AIActor::SetHealthModifier(1); }

    static AIActor* Make(Vector3 position) {
        static constexpr const char* kTemplate = "orvik_resources_001:Enemies/Wick";
        return GameObject::Instantiate(Resources::Load<GameObject>(kTemplate), position)->GetComponent<AIActor>();
    }
    // Handler for a pit fall that takes the deadly damage away.
    static void Rescue(AIActor*, bool& suppressDamage) { suppressDamage = true; }
    Vector2 Center() const { return enemy->specRigidbody()->UnitCenter(); }

    AIActor* enemy;
};

TEST_F(AIActorTest, AwakesAndFights) {
    RunFrames(2);
    EXPECT_EQ(enemy->State, AIActor::ActorState::Inactive);
    // Damage alone engages the enemy, at once and without a frame in between.
    enemy->healthHaver()->ApplyDamage(1, {1, 0}, "test");
    EXPECT_TRUE(enemy->HasBeenEngaged());
    EXPECT_EQ(enemy->State, AIActor::ActorState::Awakening);
    RunFrames(60);
    EXPECT_EQ(enemy->State, AIActor::ActorState::Normal);
}

TEST_F(AIActorTest, StaysUnseenUntilItAwakes) {
    // Set before the first frame, so that the enemy is already hidden when it starts.
    enemy->invisibleUntilAwaken = true;
    RunFrames(2);
    EXPECT_TRUE(enemy->IsGone);
    EXPECT_FALSE(enemy->specRigidbody()->CollideWithOthers);
    EXPECT_FALSE(enemy->toggleRenderRecordBool);
    enemy->OnEngaged();
    RunFrames(60);
    EXPECT_FALSE(enemy->IsGone);
    EXPECT_TRUE(enemy->specRigidbody()->CollideWithOthers);
    EXPECT_TRUE(enemy->sprite()->IsEnabled());
}

TEST_F(AIActorTest, LetsGoWhoeverStandsWhereItAppears) {
    // Made at the very same spot, so the two bodies overlap when the enemy appears.
    SpeculativeRigidbody* other = Make(enemy->transform()->Position())->specRigidbody();
    // Lets the second enemy pass for a player in collisions.
    for (PixelCollider* part : other->PixelColliders) part->CollisionLayer = CollisionLayer::PlayerCollider;
    enemy->invisibleUntilAwaken = true;
    RunFrames(2);
    enemy->OnEngaged();
    // Stops at the first frame in which the enemy is there, since the exception is needed only
    // while the bodies overlap and might be gone later.
    for (int i = 0; i < 60 && enemy->IsGone; ++i) RunFrames(1);
    EXPECT_TRUE(enemy->specRigidbody()->IsGhostCollisionException(other));
}

TEST_F(AIActorTest, WalksStraightToItsGoalAndStopsThere) {
    RunFrames(8);  // the physics is at rest at first
    Vector2 goal = Center() + Vector2(1, 0);
    enemy->FakePathToPosition(goal);
    // At a speed of 2, a quarter of a second covers about half of the way, so it is still walking
    // at full speed.
    RunFrames(15);
    EXPECT_NEAR(enemy->specRigidbody()->Velocity.x, enemy->MovementSpeed, 0.01f);
    RunFrames(25);
    EXPECT_TRUE(enemy->PathComplete());
    EXPECT_NEAR(Center().x, goal.x, 0.1f);
    EXPECT_EQ(enemy->specRigidbody()->Velocity, Vector2());
}

TEST_F(AIActorTest, BehavioursAndPushesMoveIt) {
    RunFrames(2);
    enemy->BehaviorOverridesVelocity = true;
    enemy->BehaviorVelocity = {0, 3};
    enemy->knockbackDoer()->ApplyKnockback({1, 0}, 25, 100, false);
    // The second push would take the sum beyond the limit. The x velocity must stop there, while
    // the behaviour's y velocity stays whole.
    enemy->knockbackDoer()->ApplyKnockback({1, 0}, 25, 100, false);
    RunFrames(2);
    EXPECT_NEAR(enemy->specRigidbody()->Velocity.x, KnockbackDoer::MAX_ENEMY_KNOCKBACK_MAGNITUDE, 0.01f);
    EXPECT_NEAR(enemy->specRigidbody()->Velocity.y, 3, 0.01f);
}

TEST_F(AIActorTest, HealthGrowsWithTheRunAndWhenJammed) {
    HealthHaver* health = enemy->healthHaver();
    RunFrames(2);
    // Doubles the health of 15 both for the enemy that already exists and for one made afterwards.
    AIActor::SetHealthModifier(2);
    EXPECT_EQ(health->GetMaxHealth(), 30);
    EXPECT_EQ(Make({9, 9})->healthHaver()->GetMaxHealth(), 30);
    enemy->BecomeBlackPhantom();
    // The second call must change nothing: the expected maximum, 10 + 1.3 * 30 = 49, holds the
    // bonus once.
    enemy->BecomeBlackPhantom();
    EXPECT_NEAR(health->GetMaxHealth(), 10 + 1.3f * 30, 0.01f);
    EXPECT_NEAR(health->GetCurrentHealthPercentage(), 1, 0.001f);
    enemy->UnbecomeBlackPhantom();
    EXPECT_NEAR(health->GetMaxHealth(), 30, 0.01f);
    EXPECT_NEAR(enemy->MovementSpeed, 2, 0.001f);
}

TEST_F(AIActorTest, ChangesAsItsHealthFalls) {
    // Both changes are due at half health. The second names a field that doesn't exist, which must
    // give an error and not stop the first.
    enemy->HealthOverrides = {{0.5f, "MovementSpeed", 5}, {0.5f, "Wings", 2}};
    RunFrames(2);
    EXPECT_EQ(enemy->MovementSpeed, 2);
    ExpectError("Failed to find the field Wings on AIActor.");
    // Leaves 7 of 15, just under the half of 7.5.
    enemy->healthHaver()->ApplyDamage(8, {1, 0}, "test");
    RunFrames(2);
    EXPECT_EQ(enemy->MovementSpeed, 5);
}

TEST_F(AIActorTest, EnemiesThatHuntEnemiesHurtThemByTouch) {
    AIActor* prey = Make({7, 8});
    enemy->SetCanTargetEnemies(true);
    enemy->SetOverrideHitEnemies(true);
    RunFrames(2);
    enemy->BehaviorOverridesVelocity = true;
    enemy->BehaviorVelocity = {5, 0};
    // The prey stands 3 units away, which takes 0.6 s at this speed, so one second is enough to
    // reach it and push it.
    RunFrames(60);
    EXPECT_LT(prey->healthHaver()->GetCurrentHealth(), 15);
    EXPECT_GT(prey->transform()->Position().x, 7.01f);
}

TEST_F(AIActorTest, DiesAfterItsAnimation) {
    RunFrames(2);
    // The reference turns false once the actor is destroyed, which a plain pointer couldn't show.
    Ref<AIActor> dying = enemy;
    enemy->healthHaver()->ApplyDamage(100, {1, 0}, "test");
    RunFrames(10);
    EXPECT_TRUE(dying);
    EXPECT_TRUE(dying->aiAnimator()->IsPlaying("death"));
    RunFrames(60);
    EXPECT_FALSE(dying);
}

TEST_F(AIActorTest, StaysWhiteWhileItsLastHitStopsTime) {
    RunFrames(2);
    const auto* renderer = enemy->sprite()->GetComponent<Renderer>();
    enemy->healthHaver()->ApplyDamage(1, {1, 0}, "test");
    RunFrames(6);  // the flash of that hit is over, but not the time until the next may come
    enemy->healthHaver()->ApplyDamage(1000, {1, 0}, "test");
    EXPECT_EQ(renderer->SharedMaterial()->GetColor("_OverrideColor"), Color::White());
    // Long enough for the white to begin fading, which shows that it doesn't stay for good.
    RunFrames(20);
    EXPECT_LT(renderer->SharedMaterial()->GetColor("_OverrideColor").a, 1);
}

TEST_F(AIActorTest, FallsToItsDeathUnlessSomebodyElseEndsTheFall) {
    AIActor* rescued = Make({9, 9});
    rescued->CustomPitDeathHandling.Add<&AIActorTest::Rescue>();
    RunFrames(2);
    enemy->Fall();
    rescued->Fall();
    EXPECT_TRUE(enemy->IsGone);
    // Three cases run side by side: one falls undisturbed, one is switched off in the middle of
    // its fall, and the rescued one has a handler.
    Ref<AIActor> fallen = enemy, unseen = Make({7, 9});
    RunFrames(2);
    unseen->Fall();
    RunFrames(3);
    unseen->gameObject()->SetActive(false);  // the players have left his room
    RunFrames(3);
    unseen->gameObject()->SetActive(true);
    RunFrames(60);
    // Being switched off for a while must not leave a fall unfinished: both are gone.
    EXPECT_FALSE(fallen || unseen);
    EXPECT_TRUE(rescued->healthHaver()->IsAlive());
    // Whoever suppresses the death has to end the fall too; until then the actor stays gone.
    rescued->RecoverFromFall();
    EXPECT_FALSE(rescued->IsGone);
    EXPECT_FALSE(rescued->IsFalling());
}

TEST_F(AIActorTest, ReinforcementsComeUnseenAndHarmless) {
    // Something carried, with an outline of its own, shows whether hiding the enemy reaches its
    // children's outlines as well.
    auto* held = GameObject::Create("Held", enemy->transform())->AddComponent<spkSprite>();
    held->SetSprite(enemy->sprite()->Collection(), enemy->sprite()->spriteId());
    SpriteOutlineManager::AddOutlineToSprite(held, Color::Black());
    const Renderer* outline = SpriteOutlineManager::GetOutlineSprites(held).front()->renderer();
    enemy->HandleReinforcementFallIntoRoom(0.5f);
    // After 1.5 s it is still hidden and can't be hurt; 2 s later it must be visible, vulnerable
    // and ready to fight.
    RunFrames(90);
    EXPECT_TRUE(enemy->IsGone);
    EXPECT_FALSE(enemy->healthHaver()->IsVulnerable());
    EXPECT_FALSE(outline->IsEnabled());
    RunFrames(120);
    EXPECT_TRUE(outline->IsEnabled());
    EXPECT_EQ(enemy->State, AIActor::ActorState::Normal);
    EXPECT_FALSE(enemy->IsGone);
    EXPECT_TRUE(enemy->healthHaver()->IsVulnerable());
}
