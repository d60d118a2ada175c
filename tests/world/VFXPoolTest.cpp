/*
 * These tests check which effect a VFXPool picks for each VFXPoolType, and what becomes of the
 * objects it spawns. The second one follows them from SpawnAtPosition through ForEach to
 * DestroyAll.
 */
#include "world/effects/VFXPool.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "world/SpawnManager.h"

TEST(VFXPoolTest, ChoosesAmongItsEffects) {
    VFXPool pool;
    // Picked pointers become indices by their distance from the start of effects, and null becomes
    // -1. The pool is captured by reference, so the resize further down is seen.
    auto choices = [&](VFXPoolType type, int count) {
        pool.type = type;
        std::vector<int> chosen;
        for (int i = 0; i < count; ++i) {
            VFXComplex* effect = pool.GetEffect();
            chosen.push_back(effect ? static_cast<int>(effect - pool.effects.data()) : -1);
        }
        return chosen;
    };
    using Choices = std::vector<int>;
    EXPECT_EQ(choices(VFXPoolType::SequentialGroups, 1), Choices{-1});  // there are none
    pool.effects.resize(3);
    EXPECT_EQ(choices(VFXPoolType::None, 1), Choices{-1});
    EXPECT_EQ(choices(VFXPoolType::Single, 2), (Choices{0, 0}));
    // Five picks among three wrap round. They begin at 0 although the same pool was asked before,
    // once while empty.
    EXPECT_EQ(choices(VFXPoolType::SequentialGroups, 5), (Choices{0, 1, 2, 0, 1}));
    // If the three are equally likely, a given one is missed in 100 draws with a chance of
    // (2/3)^100, about 2.5e-18.
    Choices random = choices(VFXPoolType::RandomGroups, 100);
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(std::ranges::count(random, i) > 0) << i;
}

TEST(VFXPoolTest, TurnsAndKeepsWhatItSpawns) {
    GameObject::Create("Spawner")->AddComponent<SpawnManager>();
    GameObject* spark = GameObject::Create("Spark");
    VFXPool pool;
    pool.type = VFXPoolType::Single;
    pool.effects.resize(1);
    for (VFXAlignment alignment : {VFXAlignment::Fixed, VFXAlignment::VelocityAligned, VFXAlignment::Fixed})
        pool.effects[0].effects.push_back({.effect = spark, .alignment = alignment});
    pool.effects[0].effects.push_back({.effect = spark, .persistsOnDeath = true});
    pool.SpawnAtPosition({1.03f, 2, 0}, 30, nullptr, Vector2(0, 1), Vector2(0, 1), {}, true);
    std::vector<Ref<GameObject>> kept;
    pool.ForEach([&](GameObject* object) { kept.emplace_back(object); });
    // Four effects are listed, but the one with persistsOnDeath is not among those the pool goes
    // through.
    ASSERT_EQ(kept.size(), 3u);
    for (size_t i = 0; i < kept.size(); ++i) {
        // The direction (0, 1) lies at 90 degrees, and 270 is its opposite. The third effect is
        // Fixed again, yet is expected to keep the turn of the aligned one before it, not the
        // given 30.
        EXPECT_NEAR(kept[i]->transform()->EulerAngles().z, i == 0 ? 30 : 270, 0.01f) << i;
        // The given x of 1.03 is snapped: on a grid of sixteenths, 1.03 * 16 = 16.48 falls to 16,
        // which is 1.
        EXPECT_EQ(kept[i]->transform()->Position().x, 1);
    }
    pool.DestroyAll();
    RunFrames();
    // Either end will do, destroyed or merely switched off.
    for (const Ref<GameObject>& object : kept) EXPECT_FALSE(object && object->IsActive());
}
