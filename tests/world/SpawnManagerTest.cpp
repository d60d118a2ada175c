/*
 * Follows objects through the SpawnManager's pools and starts bullet patterns through it. The
 * calls are static but need a manager in the scene, so the first test asks once before there is
 * one. A pooled object sleeps after Despawn and is handed out again; one made outside the pools is
 * destroyed. A pattern gets a temporary spawner, which lasts as long as its script runs.
 */
#include "world/SpawnManager.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/Bullet.h"
#include "core/TimeInvariantBehaviour.h"
#include "engine/scene/Scene.h"

TEST(SpawnManagerTest, TakesFromPoolsAndGivesBack) {
    GameObject* effect = GameObject::Create("Spark");
    EXPECT_EQ(SpawnManager::SpawnVFX(effect), nullptr);  // there is no manager

    SpawnManager* manager = GameObject::Create("_SpawnManager")->AddComponent<SpawnManager>();
    manager->VFX = GameObject::Create("VFX")->transform();

    GameObject* pooled = SpawnManager::SpawnVFX(effect, Vector3(1, 2, 3));
    EXPECT_EQ(pooled->transform()->Position(), Vector3(1, 2, 3));
    EXPECT_EQ(pooled->transform()->Parent(), manager->VFX);
    EXPECT_TRUE(SpawnManager::IsSpawned(pooled));
    EXPECT_TRUE(SpawnManager::Despawn(pooled));
    EXPECT_TRUE(SpawnManager::Despawn(pooled));  // it sleeps already
    EXPECT_FALSE(SpawnManager::IsSpawned(pooled));
    EXPECT_TRUE(SpawnManager::IsPooled(pooled));
    // The sleeping object is taken again before a new one is made.
    EXPECT_EQ(SpawnManager::SpawnVFX(effect), pooled);

    // The last argument asks for one outside the pools: it has no parent, Despawn answers false,
    // and a frame later the reference is empty.
    Ref<GameObject> fresh = SpawnManager::SpawnProjectile(effect, {}, {}, true);
    EXPECT_EQ(fresh->transform()->Parent(), nullptr);
    EXPECT_FALSE(SpawnManager::Despawn(fresh));
    RunFrames();
    EXPECT_FALSE(fresh);

    // Announced before the call that reports it.
    ExpectError("no template");
    EXPECT_EQ(SpawnManager::SpawnVFX(nullptr), nullptr);
}

namespace {
class PauseScript : public Orvik::BulletScript::Script {
protected:
    // Does nothing but wait, so that the spawner's life can be measured: still there after 10
    // frames, gone after 30.
    Routine Top() override { co_await Wait(20); }
};
CLASS(PauseScript, Orvik::BulletScript::Script);
}  // namespace

TEST(SpawnManagerTest, RunsPatternsThatNeedNoOwner) {
    GameObject::Create()->AddComponent<EarlyUpdater>();
    GameObject* sleeper = GameObject::Create("Owner");
    // Put to sleep before the actor is added, so that the owner takes no part himself. The pattern
    // must run without him.
    sleeper->SetActive(false);
    AIActor* owner = sleeper->AddComponent<AIActor>();
    SpawnManager::SpawnBulletScript(owner, {"PauseScript"}, Vector2(3, 4));
    EXPECT_EQ(FindObject("Temp BulletScript Spawner"), nullptr);  // he has no bullets

    auto* bullets = GameObject::Create("Bullets")->AddComponent<AIBulletBank>();
    // Here the bullets come from a bank of their own, which is what the call above lacked.
    SpawnManager::SpawnBulletScript(owner, {3, 4}, bullets, {"PauseScript"}, "Somebody", nullptr, Vector2(0, 3));
    GameObject* spawner = FindObject("Temp BulletScript Spawner");
    ASSERT_TRUE(spawner);
    EXPECT_EQ(spawner->transform()->Position(), Vector3(3, 4));
    EXPECT_EQ(spawner->GetComponent<AIBulletBank>()->FixedPlayerPosition, Vector2(3, 9));
    RunFrames(10);
    EXPECT_TRUE(FindObject("Temp BulletScript Spawner"));
    RunFrames(20);
    EXPECT_EQ(FindObject("Temp BulletScript Spawner"), nullptr);
}
