/*
 * Checks helpers that sort, fold, filter and sum vectors with functions given by the caller. The
 * sorted results are turned into strings of letters, which show how equal keys and NaN are placed.
 */
#include "core/ttLinq.h"

#include <gmock/gmock.h>

#include "core/Tuple.h"

using testing::ElementsAre;

namespace {
using Pair = Tuple<float, char>;
// Joins the letters in their order, so that a whole ordering can be compared as one string.
std::string Letters(const std::vector<Pair>& pairs) {
    return ttAggregate(pairs, std::string(), [](std::string text, const Pair& pair) { return text + pair.Second; });
}
float Key(const Pair& pair) { return pair.First; }
}  // namespace

TEST(ttLinqTest, OrdersByKeyAndTurnsTheOrderRound) {
    std::vector<Pair> pairs = {{2, 'a'}, {3, 'b'}, {2, 'c'}, {NAN, 'n'}, {1, 'd'}};
    // NaN sorts below the numbers, and the equal keys of a and c keep their order.
    EXPECT_EQ(Letters(ttOrderBy(pairs, Key)), "ndacb");
    // The exact reverse of the ascending order: c now comes before a, and NaN is last.
    EXPECT_EQ(Letters(ttOrderByDescending(pairs, Key)), "bcadn");
    // The second key decides only between a and c. Negated, it puts the later letter first.
    EXPECT_EQ(Letters(ttThenBy(pairs, Key, [](const Pair& pair) { return -pair.Second; })), "ndcab");
    // Sorting returns a new vector and leaves the source as it was.
    EXPECT_EQ(Letters(pairs), "abcnd");
}

TEST(ttLinqTest, FoldsFromTheDefaultValue) {
    std::vector<int> numbers = {3, 4};
    auto multiplyAndAdd = [](int sum, int number) { return sum * 10 + number; };
    // Starting from 0 gives 3, then 3 * 10 + 4 = 34. A start of 1 gives 13, then 134, which the
    // last function halves to 67.
    EXPECT_EQ(ttAggregate(numbers, multiplyAndAdd), 34);
    EXPECT_EQ(ttAggregate(numbers, 1, multiplyAndAdd), 134);
    EXPECT_EQ(ttAggregate(numbers, 1, multiplyAndAdd, [](int sum) { return sum / 2.0; }), 67.0);
    EXPECT_EQ(ttSum(numbers, [](int number) { return number / 2.0f; }), 3.5f);
    EXPECT_THAT(ttWhere(numbers, [](int number) { return number > 3; }), ElementsAre(4));
    EXPECT_EQ(ttLast(numbers), 4);
    EXPECT_THROW(ttLast(std::vector<int>()), std::out_of_range);
    EXPECT_EQ((Tuple{3, 1.5f}).ToString(), "[3, 1.5]");
}
