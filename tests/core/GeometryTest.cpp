/*
 * Checks plane geometry with inputs small enough to work out by hand: crossings, nearest points,
 * distances, circles, ellipses, stepwise movement and aiming ahead of a moving target. Results
 * often come back through reference arguments, which the tests reuse from call to call, so what a
 * miss writes into them is checked too.
 */
#include <gtest/gtest.h>

#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"

using namespace OrvikMathCollege;

TEST(GeometryTest, SegmentsCross) {
    Vector2 point;
    EXPECT_TRUE(LineSegmentIntersection({0, 0}, {4, 4}, {0, 2}, {2, 0}, point));
    EXPECT_EQ(point, Vector2(1, 1));
    // Touching at an end counts as a crossing, whereas the collinear overlap on the next line does
    // not.
    EXPECT_TRUE(LineSegmentIntersection({0, 0}, {2, 0}, {2, 0}, {2, 5}, point));
    EXPECT_FALSE(LineSegmentIntersection({0, 0}, {2, 0}, {1, 0}, {3, 0}, point));
    // The lines would meet at (1.5, 1.5), past the end of the first segment, and a miss sets the
    // point to zero.
    EXPECT_FALSE(LineSegmentIntersection({0, 0}, {1, 1}, {3, 0}, {0, 3}, point));
    EXPECT_EQ(point, Vector2::Zero());
    EXPECT_TRUE(LineSegmentRectangleIntersection({5, 1}, {-5, 1}, {0, 0}, {4, 2}, point));
    EXPECT_EQ(point, Vector2(4, 1));
    // A segment wholly inside crosses none of the sides and so does not count as a hit.
    EXPECT_FALSE(LineSegmentRectangleIntersection({1, 1}, {2, 1}, {0, 0}, {4, 2}, point));
}

TEST(GeometryTest, FindsTheNearestPoint) {
    EXPECT_EQ(ClosestPointOnLineSegment({9, 9}, {1, 1}, {1, 1}), Vector2(1, 1));
    EXPECT_EQ(ClosestPointOnLineSegment({9, 1}, {0, 0}, {4, 0}), Vector2(4, 0));
    EXPECT_EQ(ClosestPointOnLineSegment({3, 1}, {0, 0}, {4, 0}), Vector2(3, 0));
    // For a point inside, the distance to the nearest side counts, not 0.
    EXPECT_FLOAT_EQ(DistToRectangle({2, 1}, {0, 0}, {4, 2}), 1);
    // The bottom and the right side are both 1 away, and the bottom one wins the tie.
    EXPECT_EQ(ClosestPointOnRectangle({3, 1}, {0, 0}, {4, 4}), Vector2(3, 0));
    EXPECT_EQ(ClosestPointOnPolygon({}, {3, 1}), Vector2::Zero());
}

TEST(GeometryTest, MeasuresBetweenRectangles) {
    // The gaps are 3 - 1 = 2 across and 4 - 1 = 3 up, so the distance is the root of 4 + 9.
    EXPECT_FLOAT_EQ(DistBetweenRectangles({0, 0}, {1, 1}, {3, 4}, {1, 1}), std::sqrt(13.0f));
    EXPECT_FLOAT_EQ(DistBetweenRectangles({0, 0}, {1, 1}, {3, 0.5f}, {1, 1}), 2);
    EXPECT_EQ(DistBetweenRectangles({0, 0}, {2, 2}, {1, 1}, {5, 5}), 0);
    EXPECT_FLOAT_EQ(AABBDistance({0, 0}, {2, 2}, {5, 0}, {7, 2}), 3);
    EXPECT_TRUE(AABBContains({0, 0}, {1, 1}, {1, 0}));
}

TEST(GeometryTest, LinesMeetCircles) {
    Vector2 i1, i2;
    EXPECT_EQ(LineCircleIntersections({0, 0}, 1, {-2, 1}, {2, 1}, i1, i2), 1);
    EXPECT_EQ(i1, Vector2(0, 1));
    EXPECT_EQ(LineCircleIntersections({0, 0}, 1, {-2, 0}, {2, 0}, i1, i2), 2);
    // With two hits, the one further along the line comes first.
    EXPECT_EQ(i1, Vector2(1, 0));
    EXPECT_EQ(i2, Vector2(-1, 0));
    EXPECT_EQ(LineCircleIntersections({0, 0}, 1, {-2, 2}, {2, 2}, i1, i2), 0);
    // Intersections that do not exist are set to NaN, so callers have to go by the returned count.
    EXPECT_TRUE(std::isnan(i1.x));
    for (float side : {1.0f, -1.0f}) {  // leaving the circle, and entering it from outside
        EXPECT_EQ(LineSegmentCircleIntersections({0, 0}, 1, {side - 1, 0}, {side + 1, 0}, i1, i2), 1);
        EXPECT_EQ(i1, Vector2(side, 0));
        EXPECT_TRUE(std::isnan(i2.x));
    }
    EXPECT_EQ(ClosestLineCircleIntersect({0, 0}, 1, {-2, 0}, {2, 0}), Vector2(-1, 0));
    // All three points lie 2 away from (3, 0).
    EXPECT_EQ(CircleCenterFromThreePoints({1, 0}, {3, 2}, {4.4142135f, 1.4142135f}), Vector2(3, 0));
}

TEST(GeometryTest, EllipsePointsLieInTheirDirection) {
    for (float angle = -90; angle <= 360; angle += 15) {
        // The angle is the real direction from the centre, not the ellipse parameter: putting 45
        // into (4 cos, 2 sin) would give a point at about 26.6 degrees.
        Vector2 point = GetEllipsePoint({5, 5}, 4, 2, angle) - Vector2(5, 5);
        EXPECT_NEAR(AbsAngleBetween(ToAngle(point), angle), 0, 1e-3f) << angle;
        EXPECT_NEAR(point.x * point.x / 16 + point.y * point.y / 4, 1, 1e-5f) << angle;
    }
    EXPECT_FLOAT_EQ(EstimateBezierPathLength({0, 0}, {1, 0}, {2, 0}, {3, 0}, 7), 3);
}

TEST(GeometryTest, MovesOneAxisAtATime) {
    Vector3 place(0, 0, 0), target(5, 3, 0);
    // Y may move by 4 and X by 2. Y needs only 3 here, and what is left of the step is not spent
    // on X.
    place = LShapedMoveTowards(place, target, 2, 4);
    EXPECT_EQ(place, Vector3(0, 3, 0));
    place = LShapedMoveTowards(place, target, 2, 4);
    EXPECT_EQ(place, Vector3(2, 3, 0));
    // On the way back X goes first, so the corner is the same one, at (5, 3) to (0, 3).
    EXPECT_EQ(LShapedMoveTowards({5, 3, 0}, {0, 0, 0}, 2, 4), Vector3(3, 3, 0));
}

TEST(GeometryTest, LeadShotsMeetTheirTarget) {
    constexpr float kShotSpeed = 10;
    Vector2 shooter(2, -1);
    for (float place = 0; place < 360; place += 45) {
        for (float course = 0; course < 360; course += 15) {
            Vector2 target = shooter + DegreesToVector(place, 8), velocity = DegreesToVector(course, 4);
            Vector2 aim = GetPredictedPosition(target, velocity, shooter, kShotSpeed);
            if (AbsAngleBetween(place, course) < 1) {  // straight away from the shooter: only the direction counts
                EXPECT_EQ(aim, target);
                continue;
            }
            // The shot's flight time to the aim point must bring the target to that same point.
            float time = Vector2::Distance(shooter, aim) / kShotSpeed;
            EXPECT_LT(Vector2::Distance(aim, target + velocity * time), 0.01f) << place << " " << course;
        }
    }
    // The target crosses at 11 and outruns a shot of 10, so its present position is returned.
    EXPECT_EQ(GetPredictedPosition({8, 0}, {0, 11}, {0, 0}, kShotSpeed), Vector2(8, 0));
    EXPECT_EQ(GetPredictedPosition({8, 0}, {0, 0}, {0, 0}, kShotSpeed), Vector2(8, 0));
}
