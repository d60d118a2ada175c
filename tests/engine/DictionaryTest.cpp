/*
 * Checks that the dictionary and the set keep the order of addition, allow removal during a walk
 * and tell destroyed objects apart. The last test compares a long run of random changes with a
 * plain list.
 */
#include "engine/core/Dictionary.h"

#include <gtest/gtest.h>

#include "engine/math/Random.h"

TEST(DictionaryTest, IsWalkedInTheOrderOfAddition) {
    Dictionary<std::string, int> counts;
    for (const char* name : {"pear", "fig", "plum", "fig", "apple"}) ++counts[name];
    // Removing pear gives up its place, so adding it again puts it last with a count from 0.
    counts.Remove("pear");
    ++counts["pear"];
    std::string text;
    // count++ reaches the stored value although the pair is taken by value: the text shows fig2,
    // and Find gives 3 afterwards.
    for (auto [name, count] : counts) text += name + std::to_string(count++) + " ";
    EXPECT_EQ(text, "fig2 plum1 apple1 pear1 ");
    EXPECT_EQ(*counts.Find("fig"), 3);
    EXPECT_EQ(counts.Find("kiwi"), nullptr);
}

TEST(DictionaryTest, EntriesMayBeRemovedOnTheWalk) {
    // With 0 all entries go, with 1 only the number 0 stays. Either way each entry must be seen
    // once.
    for (int rest : {0, 1}) {
        HashSet<int> numbers;
        for (int i = 0; i < 10; ++i) numbers.Add(i * i);
        int seen = 0;
        for (int number : numbers) {
            ++seen;
            if (number >= rest) numbers.Remove(number);
        }
        EXPECT_EQ(seen, 10);
        EXPECT_EQ(numbers.Count(), rest);
    }
}

TEST(DictionaryTest, DestroyedObjectsStayKeysOfTheirOwn) {
    Dictionary<Ref<GameObject>, int> numbers;
    Ref<GameObject> a = GameObject::Create("A"), b = GameObject::Create("B");
    numbers[a] = 1;
    numbers[b] = 2;
    // If destroyed objects counted as null here, a and b would become one key.
    a->Destroy();
    b->Destroy();
    EXPECT_EQ(numbers.Count(), 2);
    EXPECT_EQ(numbers[b], 2);
    EXPECT_TRUE(numbers.Remove(a));
    EXPECT_FALSE(numbers.Contains(a));
}

TEST(DictionaryTest, AgreesWithAPlainListAfterManyChanges) {
    Random::Seed(1);
    Dictionary<int, int> dictionary;
    std::vector<std::pair<int, int>> list;
    for (int step = 0; step < 20000; ++step) {
        // Multiples of 4096 share their low 12 bits, which is hard on a table that picks places by
        // those bits.
        int key = Random::Range(0, 250) * 4096;
        auto found = std::ranges::find(list, key, &std::pair<int, int>::first);
        ASSERT_EQ(dictionary.Contains(key), found != list.end());
        // The upper bound rises from 2 to 5 over the run, so removals become more frequent.
        if (Random::Range(0, step / 5000 + 2) > 0) {
            ASSERT_EQ(dictionary.Remove(key), found != list.end());
            if (found != list.end()) list.erase(found);
        } else {
            dictionary[key] = step;
            // A known key keeps its place and a new one goes last, which is the order the final
            // walk must show.
            if (found != list.end())
                found->second = step;
            else
                list.push_back({key, step});
        }
        ASSERT_EQ(dictionary.Count(), int(list.size()));
    }
    auto expected = list.begin();
    for (auto [key, value] : dictionary) {
        EXPECT_EQ(key, expected->first);
        EXPECT_EQ(value, expected++->second);
    }
}
