#include "world/VFXPool.h"

#include <gtest/gtest.h>

#include "../TestMain.h"

TEST(VFXPoolTest, ChoosesAmongItsEffects) {
    VFXPool pool;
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
    EXPECT_EQ(choices(VFXPoolType::SequentialGroups, 5), (Choices{0, 1, 2, 0, 1}));
    Choices random = choices(VFXPoolType::RandomGroups, 100);
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(std::ranges::count(random, i) > 0) << i;
}
