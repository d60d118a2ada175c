/*
 * Lets a ray cross a small room built by hand and measures how far it gets, whom it harms and when
 * it ends. The fixture starts the physics first and then makes the ray, so a test can still change
 * its settings before a frame has passed for it. Targets are bare bodies with health, put in its
 * way. Expected numbers follow from 60 frames a second, a speed of 60 and a damage of 6 a second.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/GameActorFreezeEffect.h"
#include "actors/HealthHaver.h"
#include "actors/LastingEffects.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/shots/Projectile.h"
#include "core/CollisionLayer.h"
#include "core/TimeInvariantBehaviour.h"
#include "engine/content/Resources.h"
#include "engine/scene/Scene.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "showroom/HandMadeRoom.h"

// Does nothing by itself.
class BeamVictim : public AIActor {
public:
    // These three go past AIActor straight to GameActor, so the victim keeps what a GameActor
    // does, without an AIActor's own steps.
    void WhenCreated() override { GameActor::WhenCreated(); }
    void WhenStarted() override { GameActor::WhenStarted(); }
    void EachFrame() override { GameActor::EachFrame(); }
};
CLASS(BeamVictim, AIActor);

// A room of 20 by 10 with a lamp's ray from its left side to the right.
class BeamTest : public testing::Test {
protected:
    using Beam = BasicBeamController;

    BeamTest() {
        HandMadeRoom::Create(20, 10);
        GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
        RunFrames(6);  // the physics begins to move things
        GameObject* object = GameObject::Instantiate(Resources::Load<GameObject>("Projectiles/BeaconetRay"));
        beam = object->GetComponent<Beam>();
        beam->HitsEnemies = true;
        beam->SelfUpdate = true;
        beam->Origin = {3, 5};
        beam->Direction = {1, 0};
        beam->projectile()->baseData.damage = 6;
        beam->projectile()->baseData.speed = 60;
    }
    static HealthHaver* MakeTarget(Vector2 position) {
        GameObject* target = GameObject::Create("Target");
        target->transform()->SetPosition(position);
        auto* body = target->AddComponent<SpeculativeRigidbody>();
        // Eight pixels are half a unit, so a target placed at 4.75 has its middle at 5, the height
        // of the ray.
        body->PixelColliders = {PixelCollider::CreateRectangle(CollisionLayer::EnemyHitBox, 0, 0, 8, 8)};
        auto* health = target->AddComponent<HealthHaver>();
        body->Initialize();
        return health;
    }

    // Turns false once the ray is destroyed, which the last test relies on.
    Ref<Beam> beam;
};

TEST_F(BeamTest, GrowsAndHurtsBySecondWhatItReaches) {
    HealthHaver *near = MakeTarget({7, 4.75f}), *far = MakeTarget({10, 4.75f});
    RunFrames(2);
    // A speed of 60 is one unit a frame, so two frames make 2.
    EXPECT_NEAR(beam->ApproximateDistance(), 2, 0.1f);
    EXPECT_EQ(near->GetCurrentHealth(), 10);
    RunFrames(33);
    // The target's left edge is at 7 and the ray starts at 3, so it stops at 4.
    EXPECT_NEAR(beam->ApproximateDistance(), 4, 0.1f);
    // The ray needs about 4 of the 35 frames to arrive. The other 31 cost 0.1 each, about 3 of 10.
    EXPECT_NEAR(near->GetCurrentHealth(), 7, 0.3f);
    EXPECT_EQ(far->GetCurrentHealth(), 10);
    beam->penetration = 1;
    RunFrames(30);
    // Going on from 7 to 10 takes about 3 frames, and the remaining 27 cost about 2.7.
    EXPECT_NEAR(far->GetCurrentHealth(), 7.5f, 0.5f);
}

TEST_F(BeamTest, ReflectsOffAWallAsOftenAsItMay) {
    beam->Direction = {1, 1};
    beam->reflections = 1;
    RunFrames(40);
    auto beams = FindAll<Beam>();
    ASSERT_EQ(beams.size(), 2u);
    // The second ray found is the reflected one. Its upward part is turned round by the wall
    // above.
    EXPECT_TRUE(beams[1]->IsReflectedBeam);
    EXPECT_EQ(beams[1]->Direction, Vector2(1, -1).Normalized());
    // Half the target's size is taken off, so that its middle lies on the reflected ray.
    HealthHaver* behind = MakeTarget(beams[1]->GetPointOnBeam(0.5f) - Vector2(0.25f, 0.25f));
    RunFrames(20);
    EXPECT_LT(behind->GetCurrentHealth(), 10);
    beam->Direction = {1, 0.2f};
    // At this slope 4 units rise by only about 0.8, far below the wall, so the reflected ray has
    // to go.
    beam->projectile()->baseData.range = 4;  // ends in the air
    RunFrames(2);
    EXPECT_EQ(FindAll<Beam>().size(), 1u);
}

TEST_F(BeamTest, ColdAndCheeseBuildUpOnWhomItHits) {
    auto* victim = MakeTarget({5, 4.75f})->gameObject()->AddComponent<BeamVictim>();
    Projectile& shot = *beam->projectile();
    shot.AppliesFreeze = shot.AppliesCheese = true;
    shot.freezeEffect = New<GameActorFreezeEffect>();
    shot.freezeEffect->effectIdentifier = "freeze";
    shot.freezeEffect->FreezeAmount = 50;  // more than thaws meanwhile
    shot.cheeseEffect = New<GameActorCheeseEffect>();
    shot.cheeseEffect->effectIdentifier = "cheese";
    // With this mode repeated hits add to the amount, which the second measurement needs to be
    // above the first.
    shot.freezeEffect->stackMode = shot.cheeseEffect->stackMode = EffectStackingMode::DarkSoulsAccumulate;
    RunFrames(10);
    const float cold = victim->FreezeAmount, cheese = victim->CheeseAmount;
    EXPECT_GT(cold, 0);
    EXPECT_GT(cheese, 0);
    RunFrames(10);
    EXPECT_GT(victim->FreezeAmount, cold);
    EXPECT_GT(victim->CheeseAmount, cheese);
}

TEST_F(BeamTest, DoesNoHarmBeforeItIsCharged) {
    HealthHaver* target = MakeTarget({5, 4.75f});
    beam->usesChargeDelay = true;
    beam->chargeDelay = 0.5f;
    // The delay of 0.5 seconds is 30 frames, so this is the last frame but one.
    RunFrames(29);
    EXPECT_EQ(beam->State, Beam::BeamState::Charging);
    EXPECT_EQ(target->GetCurrentHealth(), 10);
    RunFrames(10);
    EXPECT_EQ(beam->State, Beam::BeamState::Firing);
    EXPECT_LT(target->GetCurrentHealth(), 10);
}

// Its bones fly on where they were sent, and go when nothing follows them.
TEST_F(BeamTest, StreamsBendAndOutliveTheTrigger) {
    HealthHaver* target = MakeTarget({12, 4.75f});
    beam->boneType = Beam::BeamBoneType::Projectile;
    beam->endType = Beam::BeamEndType::Persist;
    beam->decayNear = 20;
    beam->projectile()->baseData.speed = 20;
    // At 20 a second the front has come 6.7 units, to about 9.7, and is short of the target at 12.
    RunFrames(20);
    EXPECT_EQ(target->GetCurrentHealth(), 10);
    beam->Direction = {0, 1};
    // The bones sent before the turn fly on to about 14.7 and pass the target, though the ray now
    // points upwards.
    RunFrames(15);
    EXPECT_LT(target->GetCurrentHealth(), 10);
    beam->CeaseAttack();
    RunFrames(5);
    EXPECT_TRUE(beam);
    RunFrames(120);
    EXPECT_FALSE(beam);
}
