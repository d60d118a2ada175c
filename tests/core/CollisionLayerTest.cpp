/*
 * Pins the layer matrix to literal masks, checks that collision is mutual, and pins the masks that
 * end an enemy's sight.
 */
#include "core/CollisionLayer.h"

#include <gtest/gtest.h>

TEST(CollisionLayerTest, MasksMatchTheLayersOfTheGame) {
    // Bit b of entry a stands for layer b: 65692 holds bit 16, so entry 16, which is 5, holds bit
    // 0.
    const int masks[] = {65692, 3180, 65555, 2659, 37189, 106, 122, 2049, 16, 8, 2, 138, 16, 0, 0, 16, 5};
    for (int a = 0; a < 17; ++a) {
        EXPECT_EQ(CollisionLayerMatrix::GetMask(CollisionLayer(a)), masks[a]) << a;
        for (int b = 0; b < 17; ++b) {
            EXPECT_EQ(CollisionLayerMatrix::CanCollide(CollisionLayer(a), CollisionLayer(b)),
                      CollisionLayerMatrix::CanCollide(CollisionLayer(b), CollisionLayer(a)));
        }
    }
}

TEST(CollisionLayerTest, SightIsEndedByWhatIsLookedFor) {
    // This is the union of the two masks below, 33091 | 332.
    EXPECT_EQ(CollisionMask::GetComplexEnemyVisibilityMask(true, true), 33103);
    EXPECT_EQ(CollisionMask::GetComplexEnemyVisibilityMask(true, false), 33091);
    EXPECT_EQ(CollisionMask::GetComplexEnemyVisibilityMask(false, true), 332);
    EXPECT_EQ(CollisionMask::GetComplexEnemyVisibilityMask(false, false), 33091);
}
