/*
 * Checks rotations and matrices by what they do to known vectors, with results that can be worked
 * out by hand. Quaternions come first by themselves, then as part of matrices, and projections
 * come last. Comparisons go mostly through ExpectNear, because sines, cosines and divisions leave
 * rounding errors in floats.
 */
#include <gtest/gtest.h>

#include "engine/math/Mathf.h"
#include "engine/math/Matrix4.h"

namespace {
void ExpectNear(Vector3 actual, Vector3 expected, float tolerance = 1e-4f) {
    EXPECT_NEAR(actual.x, expected.x, tolerance);
    EXPECT_NEAR(actual.y, expected.y, tolerance);
    EXPECT_NEAR(actual.z, expected.z, tolerance);
}
}  // namespace

TEST(RotationTest, EulerAnglesTurnAboutZThenXThenY) {
    ExpectNear(Quaternion::Euler(0, 0, 90) * Vector3::Right(), Vector3::Up());
    // Z takes right to up and X then takes up to forward; in the next line Y takes forward on to
    // right. With X before Z this line would end at up.
    ExpectNear(Quaternion::Euler(90, 0, 90) * Vector3::Right(), Vector3::Forward());
    ExpectNear(Quaternion::Euler(90, 90, 90) * Vector3::Right(), Vector3::Right());
}

TEST(RotationTest, EulerAnglesAreReadBackAsTheyWereSet) {
    for (float z : {0.0f, 45.0f, 90.0f, 180.0f, 269.5f, 359.0f}) {
        ExpectNear(Quaternion::Euler(0, 0, z).EulerAngles(), {0, 0, z});
        ExpectNear(Quaternion::Euler(40, 200, z).EulerAngles(), {40, 200, z}, 1e-3f);
    }
    // Angles are read back from 0 up to 360, so -90 comes out as 270.
    ExpectNear(Quaternion::Euler(0, 0, -90).EulerAngles(), {0, 0, 270});

    // Straight up and down the angles aren't unique, but they must still give the same rotation.
    for (float x : {90.0f, -90.0f}) {
        Quaternion steep = Quaternion::Euler(x, 30, 70);
        EXPECT_LT(Quaternion::Angle(steep, Quaternion::Euler(steep.EulerAngles())), 0.1f);
    }
}

TEST(RotationTest, TurnsFromOneDirectionToAnother) {
    // These have length 1, since a rotation keeps length and the result is compared with the
    // target itself. The pairs include equal and exactly opposite directions, where the cross
    // product is zero and gives no axis.
    Vector3 directions[] = {{1, 0, 0}, {-1, 0, 0}, {0, 0, -1}, {0.6f, 0.8f, 0}, {-0.36f, 0.48f, 0.8f}};
    for (Vector3 from : directions) {
        for (Vector3 to : directions) {
            ExpectNear(Quaternion::FromToRotation(from, to) * from, to);
        }
        ExpectNear(Quaternion::LookRotation(from) * Vector3::Forward(), from);
        EXPECT_GE((Quaternion::LookRotation(from) * Vector3::Up()).y, -1e-4f);
    }
}

TEST(RotationTest, BlendsTheShortWay) {
    // The two are 20 degrees apart through 0 and 340 the other way. A quarter of the way from 350
    // is therefore 355, and 15 degrees on is 5. A step of 30 is more than the 20 there are and
    // must stop at b.
    Quaternion a = Quaternion::AroundZ(350), b = Quaternion::AroundZ(10);
    EXPECT_NEAR(Quaternion::Angle(a, b), 20, 1e-3f);
    EXPECT_LT(Quaternion::Angle(Quaternion::Slerp(a, b, 0.25f), Quaternion::AroundZ(355)), 1e-3f);
    EXPECT_LT(Quaternion::Angle(Quaternion::Lerp(a, b, 0.5f), Quaternion::AroundZ(0)), 1e-3f);
    EXPECT_LT(Quaternion::Angle(Quaternion::RotateTowards(a, b, 15), Quaternion::AroundZ(5)), 1e-3f);
    EXPECT_LT(Quaternion::Angle(Quaternion::RotateTowards(a, b, 30), b), 1e-3f);
}

TEST(RotationTest, MatrixPlacesPointsAndItsInverseTakesThemBack) {
    Matrix4 outer = Matrix4::TRS({3, -2, 5}, Quaternion::Euler(10, 20, 30), {2, 0.5f, -1});
    Matrix4 inner = Matrix4::TRS({1, 1, 0}, Quaternion::AroundZ(90), {2, 3, 1});
    // Scaling gives (2, 3, 0), the turn (-3, 2, 0) and the move (-2, 3, 0). MultiplyVector below
    // leaves out the move.
    ExpectNear(inner.MultiplyPoint({1, 1, 0}), {-2, 3, 0});
    ExpectNear(inner.MultiplyVector({1, 0, 0}), {0, 2, 0});
    Vector3 p(0.3f, 7, -4);
    ExpectNear((outer * inner).MultiplyPoint(p), outer.MultiplyPoint(inner.MultiplyPoint(p)));
    ExpectNear((outer * inner).Inverse().MultiplyPoint((outer * inner).MultiplyPoint(p)), p);
    // A scale of zero flattens x, so no true inverse exists. The point must still come out as
    // zero, not as infinity or NaN.
    EXPECT_EQ(Matrix4::TRS({3, 4, 0}, {}, {0, 1, 1}).Inverse().MultiplyPoint({9, 9, 9}), Vector3::Zero());
}

TEST(RotationTest, CamerasMapWhatTheySeeToTheUnitCube) {
    Matrix4 flat = Matrix4::Ortho(-15, 15, -8, 8, 1, 11);
    ExpectNear(flat.MultiplyPoint({15, -8, -1}), {1, -1, -1});
    ExpectNear(flat.MultiplyPoint({0, 0, -11}), {0, 0, 1});
    Matrix4 deep = Matrix4::Perspective(90, 2, 1, 10);
    // With 90 degrees the half height equals the depth, and the aspect of 2 doubles the half
    // width: at depth 1 the corner is (2, -1). The camera looks along negative z.
    ExpectNear(deep.ProjectPoint({2, -1, -1}), {1, -1, -1});
    ExpectNear(deep.ProjectPoint({0, 10, -10}), {0, 1, 1});
    ExpectNear(deep.Inverse().ProjectPoint(deep.ProjectPoint({1, 2, -5})), {1, 2, -5}, 1e-3f);
}
