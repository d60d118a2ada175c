/*
 * Checks weighted draws of objects and of numbers: what zero and negative weights do, how excluded
 * objects narrow the choice and when a draw gives nothing. The first test keeps adding to one
 * table, so each expectation rests on the entries added before it.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/WeightedIntCollection.h"
#include "engine/math/Random.h"
#include "items/loot/WeightedGameObjectCollection.h"

namespace {
WeightedGameObject Entry(GameObject* object, float weight, bool forceDuplicatesPossible = false) {
    WeightedGameObject entry;
    entry.rawGameObject = object;
    entry.weight = weight;
    entry.forceDuplicatesPossible = forceDuplicatesPossible;
    return entry;
}
}  // namespace

TEST(WeightedCollectionsTest, DrawsWhatIsLeft) {
    Ref<GameObject> common = GameObject::Create("Common"), never = GameObject::Create("Never");
    WeightedGameObjectCollection table;
    table.Add(Entry(never, 0));
    table.Add(Entry(common, 1));
    EXPECT_EQ(table.GetTotalWeight(), 1);
    int index = 0;
    // The entry of weight 0 stands first and is passed over, so the index handed back is 1.
    for (int i = 0; i < 20; ++i) EXPECT_EQ(table.SelectByWeight(index, i % 2), common);
    EXPECT_EQ(index, 1);

    // With common excluded only the entry of weight 0 is left, and it is drawn all the same.
    EXPECT_EQ(table.SelectByWeightWithoutDuplicates({common}), never);
    // As many as there are entries ends the draw, whatever they are.
    EXPECT_EQ(table.SelectByWeightWithoutDuplicates({common, GameObject::Create()}), nullptr);
    EXPECT_EQ(table.SelectByWeightWithoutDuplicatesFullPrereqs({common, never}), nullptr);
    table.Add(Entry(nullptr, 1));
    EXPECT_EQ(table.SelectByWeightWithoutDuplicatesFullPrereqs({common, never}), nullptr);
    // The forced entry comes up although common is excluded. Its weight of 1000000 leaves the null
    // entry, with 1, next to no chance.
    table.Add(Entry(common, 1000000, true));
    EXPECT_EQ(table.SelectByWeightWithoutDuplicatesFullPrereqs({common, never}), common);

    // The callback's weight counts here, not the stored one, which is 0 for never.
    auto onlyNever = [&](GameObject* object, float) { return object == never ? 1.0f : 0.0f; };
    EXPECT_EQ(table.SubshopStyleSelectByWeightWithoutDuplicatesFullPrereqs({}, onlyNever, 3), never);
    EXPECT_EQ(table.SubshopStyleSelectByWeightWithoutDuplicatesFullPrereqs({}, onlyNever, 0), nullptr);
}

TEST(WeightedCollectionsTest, DrawsNumbersWithPositiveWeight) {
    WeightedIntCollection numbers;
    numbers.elements = {{"", 3, 0, {}}, {"", 4, -1, {}}, {"", 5, 2, {}}};
    RandomGenerator generator(7);
    for (int i = 0; i < 20; ++i) EXPECT_EQ(numbers.SelectByWeight(i % 2 ? &generator : nullptr), 5);
    ExpectError("no number to draw");
    EXPECT_EQ(WeightedIntCollection().SelectByWeight(), 0);
}
