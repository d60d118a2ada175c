/*
 * Checks curves and gradients at, between and beyond their keys, and the short way of writing keys
 * in content. A key is time, value, slope coming in and slope going out.
 */
#include <gtest/gtest.h>

#include "engine/content/Yaml.h"
#include "engine/math/AnimationCurve.h"
#include "engine/math/Gradient.h"

TEST(CurveTest, MeetsItsKeysAndSlopesAndHoldsTheEnds) {
    AnimationCurve curve{{{0, 1, 9, 2}, {2, 3, 0, 0}, {3, 0, -3, 9}}};
    // Halfway between two keys the value is their mean plus an eighth of the time between them
    // times (slope out - slope in). At 1 that is 2 + 2 * (2 - 0) / 8 = 2.5. The outer slopes of 9
    // must not matter.
    const float table[][2] = {{-5, 1}, {0, 1}, {2, 3}, {3, 0}, {8, 0}, {1, 2.5f}, {2.5f, 1.875f}};
    for (auto [time, value] : table) EXPECT_FLOAT_EQ(curve.Evaluate(time), value) << time;
    EXPECT_NEAR((curve.Evaluate(0.001f) - 1) / 0.001f, 2, 0.01f);
    EXPECT_NEAR((curve.Evaluate(3) - curve.Evaluate(2.999f)) / 0.001f, -3, 0.02f);
    EXPECT_EQ(AnimationCurve().Evaluate(1), 0);
}

TEST(CurveTest, TwoKeysAtOneTimeMakeAStep) {
    AnimationCurve curve{{{0, 1}, {1, 1}, {1, 5}, {2, 5}}};
    EXPECT_EQ(curve.Evaluate(0.999f), 1);
    EXPECT_EQ(curve.Evaluate(1), 5);
}

TEST(CurveTest, GradientBlendsColours) {
    Gradient gradient{{{0.25f, Color::Red()}, {0.75f, Color(0, 0, 1, 0)}}};
    EXPECT_EQ(gradient.Evaluate(0), Color::Red());
    EXPECT_EQ(gradient.Evaluate(0.5f), Color(0.5f, 0, 0.5f, 0.5f));
    EXPECT_EQ(gradient.Evaluate(2), Color(0, 0, 1, 0));
}

TEST(CurveTest, ContentGivesKeysInShort) {
    FieldReader reader("curve");
    AnimationCurve curve;
    FieldTypeOf<AnimationCurve>.Read(&curve, ParseYaml("keys: [[0, 1], [1, 3, 2, 0]]", "curve"), reader);
    EXPECT_EQ(reader.FaultCount(), 0);
    // 2 + (0 - 2) / 8: the first key's missing slopes count as 0.
    EXPECT_FLOAT_EQ(curve.Evaluate(0.5f), 1.75f);
}
