/*
 * Checks the search for the closest object with three sources at x = 5, 2 and 1, the last of which
 * is destroyed but stays in the list.
 */
#include "render/OrvikUtility_Sprites.h"

#include <gtest/gtest.h>

#include "core/OrvikBehaviour.h"

using namespace OrvikUtility;

TEST(SpriteCentersTest, FindsTheNearestLivingOne) {
    std::vector<Ref<OrvikBehaviour>> sources;
    for (float x : {5.0f, 2.0f, 1.0f}) {
        sources.push_back(GameObject::Create()->AddComponent<OrvikBehaviour>());
        sources.back()->transform()->SetPosition({x, 0});
    }
    sources[2]->gameObject()->DestroyNow();
    EXPECT_EQ(GetClosestToPosition(sources, Vector2()), sources[1]);
    std::array<OrvikBehaviour*, 1> excluded = {sources[1]};
    EXPECT_EQ(GetClosestToPosition(sources, Vector2(), {}, -1, excluded), sources[0]);
    // The limit is held against the squared distance: the source at x = 2 has 2 * 2 = 4, which is
    // beyond 3 but still within 4.
    EXPECT_EQ(GetClosestToPosition(sources, Vector2(), {}, 3), nullptr);
    EXPECT_EQ(GetClosestToPosition(sources, Vector2(), {}, 4), sources[1]);
    auto isFar = [](OrvikBehaviour* source) { return source->transform()->Position().x > 3; };
    EXPECT_EQ(GetClosestToPosition(sources, Vector2(), isFar), sources[0]);
}
