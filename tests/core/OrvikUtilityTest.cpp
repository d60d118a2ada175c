/*
 * Checks the mixed helpers for shuffling, random choice, text, colours, axes and line tests. Where
 * chance is involved, the tests count the draws or check a property that must hold for each
 * result.
 */
#include "core/OrvikUtility.h"

#include <gmock/gmock.h>

using namespace OrvikUtility;
using testing::ElementsAre;

TEST(OrvikUtilityTest, ShufflesWithJustTheseDraws) {
    // Reports how many integer draws a shuffle of this size takes. That number is n - 2, so a pair
    // takes none, and it must stay so because one more draw would shift whatever the generator
    // yields next.
    auto drawsFor = [](size_t size) {
        std::vector<int> list(size);
        OrvikRandom::InitializeWithSeed(5);
        OrvikRandom::BeginCount();
        GenerationShuffle(list);
        int draws = OrvikRandom::IntCount;
        OrvikRandom::EndCount();
        return draws;
    };
    EXPECT_EQ(drawsFor(2), 0);
    EXPECT_EQ(drawsFor(3), 1);
    EXPECT_EQ(drawsFor(9), 7);
    std::vector<char> pair = {'a', 'b'};
    RandomizeList(pair);
    EXPECT_THAT(pair, ElementsAre('b', 'a'));

    std::array<bool, 5> drawn{};
    // The last value, 2, is ruled out and the upper bound 5 is exclusive. In 200 draws the other
    // four are practically certain to turn up.
    for (int i = 0; i < 200; ++i) drawn[SequentialRandomRange(0, 5, 2, {}, true)] = true;
    EXPECT_THAT(drawn, ElementsAre(true, true, false, true, true));
    for (int i = 0; i < 50; ++i) {
        // A band of one unit along one of the four sides, and not in the corners.
        Vector2 p = RandomVector2({0, 0}, {10, 10}, {-1, -1});
        auto isOuter = [](float v) { return v <= 1 || v >= 9; };
        // Exactly one coordinate may lie in the outer band: (0.5, 5) passes, (0.5, 9.5) and (5, 5)
        // do not.
        EXPECT_NE(isOuter(p.x), isOuter(p.y));
    }
}

TEST(OrvikUtilityTest, ReadsAndWritesNumbers) {
    // An unreadable entry and a reversed range add nothing, and the rest is still read.
    EXPECT_THAT(ParsePageNums("2, x, 5-3, 7-8"), ElementsAre(2, 7, 8));
    for (auto [text, up, down] :
         {std::array{"room09", "room0A", "room08"}, {"a0", "a1", "a0"}, {"room", "room", "room"}}) {
        EXPECT_EQ(IncrementString(text), up);
        EXPECT_EQ(DecrementString(text), down);
    }
    // Occurrences are counted from 1, and -1 tells that there are too few.
    EXPECT_EQ(GetNthIndexOf("a-b-c", '-', 2), 3);
    EXPECT_EQ(GetNthIndexOf("a-b-c", '-', 3), -1);
    // 0.5 * 255 = 127.5 is cut to 127, which is 7F.
    EXPECT_EQ(ColorToHexWithAlpha({1, 0.5f, 0, 1}), "FF7F00FF");
    EXPECT_EQ(SmartListResizer(10, 4, 16, 8), 16);
    EXPECT_EQ(SmartListResizer(10, 25, 4, 8), 40);
    EXPECT_EQ(GCD(12, 18), 6);
    EXPECT_EQ(GetRainzevOrap(0), Color::Red());
    EXPECT_EQ(GetRainzevOrap(-0.4f), Color::Red());
    EXPECT_EQ(GetRainzevOrap(5.0f / 6), Color(0.5f, 0, 1));
}

TEST(OrvikUtilityTest, SnapsToAxesGridsAndLines) {
    EXPECT_EQ(GetMajorAxis(Vector2(2, -2)), Vector2(0, -1));
    EXPECT_EQ(GetMinorAxis(Vector2(2, -2)), Vector2(1, 0));
    // On a tie the major axis is Y, and this holds for the zero vector too. The integer version
    // returns zero instead.
    EXPECT_EQ(GetMajorAxis(Vector2(0, 0)), Vector2(0, 1));
    EXPECT_EQ(GetMajorAxis(IntVector2(0, 0)), IntVector2(0, 0));
    EXPECT_EQ(GetIntMajorAxis(Vector2(-3, 1)), IntVector2(-1, 0));
    // The step is 1 / 16 and halves go to the even multiple: 0.5 steps become 0, and -1.5 become
    // -2.
    EXPECT_EQ(QuantizeVector(Vector2(0.03125f, -0.09375f)), Vector2(0, -0.125f));

    Vector2 hit;
    EXPECT_FALSE(LineIntersectsLine({0, 0}, {4, 0}, {2, 0}, {6, 0}, hit));
    EXPECT_TRUE(LineIntersectsAABB({-1, 1}, {9, 1}, {2, 0}, {3, 2}, hit));
    // The line comes from the left, so the side at x = 2 is the one reported.
    EXPECT_EQ(hit, Vector2(2, 1));
    EXPECT_FALSE(LineIntersectsAABB({-1, 5}, {9, 5}, {2, 0}, {3, 2}, hit));
}
