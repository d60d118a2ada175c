/*
 * Steps game objects through frames to check the two components that tie bullets to the scene. In
 * the first test a source drives a pattern's root bullet from its object's transform; in the
 * second a behaviour drives its object's transform from a bullet. Both tests create an
 * EarlyUpdater and give it a frame before the component under test is added.
 */
#include "bulletscript/BulletScriptSource.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/BulletScriptBehavior.h"
#include "core/TimeInvariantBehaviour.h"

namespace {
// Never finishes by itself, so a root bullet that has ended must have been stopped from outside.
struct EndlessPattern : Orvik::BulletScript::Script {
    Routine Top() override {
        for (;;) co_await Wait(1);
    }
};
CLASS(EndlessPattern, Orvik::BulletScript::Script);
}  // namespace

TEST(BulletScriptSourceTest, RunsThePatternOnceAFrameFromWhereItStands) {
    GameObject::Create()->AddComponent<EarlyUpdater>();
    RunFrames();
    GameObject* object = GameObject::Create();
    object->AddComponent<AIBulletBank>();
    auto* source = object->AddComponent<BulletScriptSource>();
    source->BulletScript = {"EndlessPattern"};
    object->transform()->SetPosition({2, 3});
    object->transform()->SetRotation(Quaternion::AroundZ(90));
    RunFrames();
    EXPECT_EQ(source->RootBullet->Position, Vector2(2, 3));
    EXPECT_NEAR(source->RootBullet->Direction, 90, 1e-3);
    EXPECT_EQ(source->RootBullet->Tick, 0);  // a second advance in this frame would run one
    RunFrames();
    EXPECT_EQ(source->RootBullet->Tick, 1);

    object->transform()->SetPosition({5, 3});
    RunFrames();
    EXPECT_EQ(source->RootBullet->Position, Vector2(5, 3));
    source->FreezeTopPosition = true;
    object->transform()->SetPosition({9, 9});
    RunFrames();
    EXPECT_EQ(source->RootBullet->Position, Vector2(5, 3));

    source->Initialize();
    EXPECT_EQ(source->RootBullet->Tick, 0);
    // The Ref keeps this bullet to look at after the source has stopped it.
    Ref<Orvik::BulletScript::Bullet> root = source->RootBullet;
    source->ForceStop();
    EXPECT_TRUE(source->IsEnded());
    EXPECT_TRUE(root->Destroyed && root->IsEnded());

    source->Initialize();
    root = source->RootBullet;
    object->Destroy();
    RunFrames();
    EXPECT_TRUE(root->IsEnded());  // else its routine would hold whatever it fired for ever
}

TEST(BulletScriptSourceTest, BulletsCarryTheirObjects) {
    GameObject::Create()->AddComponent<EarlyUpdater>();
    RunFrames();
    auto* behaviour = GameObject::Create()->AddComponent<BulletScriptBehavior>();
    auto bullet = New<Orvik::BulletScript::Bullet>();
    bullet->Speed = 60;
    bullet->Direction = 90;
    bullet->AutoRotation = true;
    behaviour->Initialize(bullet);  // advances it once
    RunFrames(2);
    EXPECT_EQ(behaviour->transform()->Position(), Vector3(bullet->PredictedPosition()));
    // Speed 60 is one unit a tick: one from Initialize and two from the frames make 3.
    EXPECT_NEAR(behaviour->transform()->Position().y, 3, 1e-3);
    EXPECT_NEAR(behaviour->transform()->EulerAngles().z, 90, 1e-3);

    bullet->DisableMotion = true;
    RunFrames(3);
    EXPECT_NEAR(behaviour->transform()->Position().y, 3, 1e-3);
    // The bullet itself has gone on for three more units, from 3 to 6; only its object stands
    // still.
    EXPECT_NEAR(bullet->PredictedPosition().y, 6, 1e-3);
}
