/*
 * Checks the pooled list, the ordered dictionary, the object pool and the weighted list, above all
 * in their edge cases: what is reused, who owns a removed object, and what an empty or missing
 * entry gives.
 */
#include <gtest/gtest.h>

#include "core/ObjectPool.h"
#include "core/OrvikDictionary.h"
#include "core/PooledLinkedList.h"
#include "core/WeightedList.h"

namespace {
template <class T>
std::vector<T> ValuesOf(const PooledLinkedList<T>& list) {
    std::vector<T> values;
    for (const T& value : list) values.push_back(value);
    return values;
}
}  // namespace

TEST(CollectionsTest, PooledListReusesItsNodesOldestFirst) {
    PooledLinkedList<std::string> list;
    for (const char* value : {"a", "b", "c", "d"}) list.AddLast(value);
    auto *a = list.First(), *d = list.Last();
    list.RemoveFirst();
    list.RemoveLast();
    // A removed node stays in the list's store, so it can still be read here, and its value has
    // been cleared.
    EXPECT_EQ(a->Value, "");
    EXPECT_EQ(list.AddFirst("x"), a);
    EXPECT_EQ(list.AddAfter(a, "y"), d);
    EXPECT_EQ(ValuesOf(list), (std::vector<std::string>{"x", "y", "b", "c"}));
    EXPECT_EQ(list.Count(), 4);
}

TEST(CollectionsTest, PooledListMovesAndFindsNodes) {
    PooledLinkedList<int> list;
    for (int value : {1, 2, 3, 2}) list.AddLast(value);
    // Passing false takes the node out without giving it to the store, so the same node can go in
    // again at the front. The list is then {3, 1, 2, 2}.
    list.AddFirst(list.Remove(list.Last()->Previous(), false));
    EXPECT_TRUE(list.Remove(2));
    EXPECT_FALSE(list.Remove(9));
    list.AddBefore(list.Last(), 5);
    EXPECT_EQ(ValuesOf(list), (std::vector{3, 1, 5, 2}));
    EXPECT_EQ(list.GetByIndexSlow(2)->Value, 5);
    EXPECT_THROW(list.GetByIndexSlow(4), std::out_of_range);
    list.Remove(list.First(), false);  // a node that nobody takes ends
    list.Clear();
    // Removing from an empty list does nothing.
    list.RemoveFirst();
    EXPECT_EQ(list.Count(), 0);
}

TEST(CollectionsTest, OrvikDictionaryKeepsKeysOnceInTheirOrder) {
    OrvikDictionary<std::string, int> map;
    for (const auto& [key, value] : {std::pair{"b", 1}, {"a", 2}, {"b", 3}}) map.Set(key, value);
    // Setting "b" again changes its value and leaves it in its first place.
    EXPECT_EQ(map.Keys(), (std::vector<std::string>{"b", "a"}));
    EXPECT_EQ(map.Values(), (std::vector{3, 2}));
    EXPECT_THROW(map["z"], std::out_of_range);
    int value = 7;
    EXPECT_FALSE(map.TryGetValue("z", value));
    // A failed lookup still writes to the variable and sets it to the default value.
    EXPECT_EQ(value, 0);
}

TEST(CollectionsTest, ObjectPoolKeepsAsManyAsFit) {
    static int s_made, s_cleaned;
    // Reset at the start because statics keep their values if the test runs more than once in a
    // process.
    s_made = s_cleaned = 0;
    ObjectPool<int> pool([] { return std::make_unique<int>(++s_made); }, 4, [](int&) { ++s_cleaned; });
    std::vector<std::unique_ptr<int>> objects;
    for (int i = 0; i < 5; ++i) objects.push_back(pool.Allocate());
    for (auto& object : objects) {
        pool.Free(object);
        EXPECT_FALSE(object);
        // Free has emptied the pointer, and a second call with it must neither count nor clean
        // anything. The fifth object finds the pool full and is dropped without being cleaned, so
        // the count ends at 4.
        pool.Free(object);
    }
    EXPECT_EQ(s_cleaned, 4);
    for (auto& object : objects) object = pool.Allocate();
    // Four of the five come from the pool and one is new, which makes six. After Clear the pool is
    // empty again, so the next is the seventh.
    EXPECT_EQ(s_made, 6);
    pool.Free(objects[0]);
    pool.Clear();
    EXPECT_EQ(*pool.Allocate(), 7);
}

TEST(CollectionsTest, WeightsDecideWhatIsDrawn) {
    WeightedList<char> list;
    EXPECT_EQ(list.SelectByWeight(), 0);
    for (auto [value, weight] : {std::pair{'a', 1.0f}, {'b', 0.0f}, {'c', 3.0f}, {'d', 0.0f}}) list.Add(value, weight);
    // The weights add up to 4, so 'a' covers draws below 0.25 and 'c' the rest below 1. Entries of
    // weight zero are never chosen, not even on a border, and a draw of 1 finds nothing.
    const std::pair<float, int> table[] = {{0, 0}, {0.24f, 0}, {0.25f, 2}, {0.99f, 2}, {1, -1}};
    for (auto [draw, index] : table) EXPECT_EQ(FindByWeight(list.elements, draw), index) << draw;
    int counts[128] = {};
    for (int i = 0; i < 4000; ++i) ++counts[int(list.SelectByWeight())];
    // A quarter of 4000 draws is 1000, with a standard deviation of about 27, so 150 is wide
    // enough to make a chance failure very unlikely.
    EXPECT_NEAR(counts['a'], 1000, 150);
    EXPECT_EQ(counts['b'], 0);
}
