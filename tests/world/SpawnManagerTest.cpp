#include "world/SpawnManager.h"

#include <gtest/gtest.h>

#include "../TestMain.h"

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
    EXPECT_EQ(SpawnManager::SpawnVFX(effect), pooled);

    Ref<GameObject> fresh = SpawnManager::SpawnProjectile(effect, {}, {}, true);
    EXPECT_EQ(fresh->transform()->Parent(), nullptr);
    EXPECT_FALSE(SpawnManager::Despawn(fresh));
    RunFrames();
    EXPECT_FALSE(fresh);

    ExpectError("no template");
    EXPECT_EQ(SpawnManager::SpawnVFX(nullptr), nullptr);
}
