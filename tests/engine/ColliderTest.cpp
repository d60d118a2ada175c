/*
 * Checks rays, nearest points and bounds on single box, sphere and edge colliders, then the
 * searches that run over all colliders at once. Add puts each collider on an object of its own,
 * placed and turned about z, and the first test shapes it afterwards.
 */
#include "engine/physics/Collider.h"

#include <gmock/gmock.h>

#include "../TestMain.h"

namespace {
template <class T>
T* Add(Vector3 position, float turn = 0) {
    auto* collider = GameObject::Create()->AddComponent<T>();
    collider->transform()->SetPositionAndRotation(position, Quaternion::AroundZ(turn));
    return collider;
}
}  // namespace

TEST(ColliderTest, RaysHitTheNearSide) {
    auto* box = Add<BoxCollider>({10, 0}, 90);
    box->transform()->SetLocalScale({2, 1, 1});
    box->size = {4, 2, 2};  // so it reaches from 9 to 11 and 4 up and down
    auto* ball = Add<SphereCollider>({0, 10});
    ball->radius = 2;
    auto* wall = Add<EdgeCollider>({-10, 0, 5}, 90);
    wall->points = {{-1, 0}, {1, 0}, {1, -9}};  // up from -10,-1 to -10,1 and on to -1,1
    struct {
        Collider* collider;
        Vector3 from, direction;
        float range, distance;  // -1 for a miss
    } cases[] = {
        {box, {0, 3}, {1, 0}, 100, 9},      {box, {0, 4.1f}, {1, 0}, 100, -1}, {box, {0, 0}, {1, 0}, 8.9f, -1},
        {box, {0, 0}, {-1, 0}, 100, -1},    {box, {10, 1}, {1, 0}, 100, -1},   {box, {10, 0, -9}, {0, 0, 1}, 100, 8},
        {ball, {0, 0}, {0, 1}, 100, 8},     {ball, {0, 0}, {0, 1}, 7, -1},     {ball, {0, 11}, {0, 1}, 100, -1},
        {ball, {2.1f, 0}, {0, 1}, 99, -1},  {wall, {0, 0}, {-1, 0}, 100, 10},  {wall, {-20, 0}, {1, 0}, 100, 10},
        {wall, {-5, 5}, {0, -1}, 100, 4},   {wall, {0, 0}, {-1, 0}, 9, -1},    {wall, {0, 2}, {-1, 0}, 100, -1},
        {wall, {-5, 0}, {0, 0, 1}, 100, -1}};
    // A ray that starts inside the box (10,1) or the ball (0,11) misses. The wall lies at depth 5
    // but is hit by rays at depth 0, and from both sides.
    for (const auto& test : cases) {
        SCOPED_TRACE(
            Format("from {0},{1} along {2},{3}", test.from.x, test.from.y, test.direction.x, test.direction.y));
        RayHit hit;
        EXPECT_EQ(test.collider->Raycast(Ray(test.from, test.direction), test.range, &hit), test.distance >= 0);
        if (test.distance < 0) continue;
        EXPECT_NEAR(hit.distance, test.distance, 0.001);
        // Exact comparison works because each hit meets its surface head on.
        EXPECT_EQ(hit.normal, -test.direction);
    }
    EXPECT_EQ(box->ClosestPoint({0, 7}), Vector3(9, 4));
    EXPECT_EQ(box->GetBounds().Max(), Vector3(11, 4, 1));
    EXPECT_EQ(ball->ClosestPoint({5, 10}), Vector3(2, 10));
    // The wall has no depth of its own here: the answer keeps the asked z of 2, while x and y go
    // to the wall's lower end.
    EXPECT_EQ(wall->ClosestPoint({-9, -3, 2}), Vector3(-10, -1, 2));
    EXPECT_EQ(wall->GetBounds().Max(), Vector3(-1, 1, 5));
}

TEST(ColliderTest, SearchesFindWhatIsSwitchedOn) {
    auto* near = Add<BoxCollider>({5, 0});
    auto* far = Add<SphereCollider>({8, 0});
    far->gameObject()->SetLayer(3);
    RayHit hit;
    EXPECT_TRUE(Colliders::Raycast(Ray({}, {1, 0}), 100, &hit));
    EXPECT_EQ(hit.collider, near);
    // The mask has one bit per layer, so 1 << 3 passes over the nearer box.
    EXPECT_TRUE(Colliders::Raycast(Ray({}, {1, 0}), 100, &hit, 1 << 3));
    EXPECT_EQ(hit.collider, far);
    // The sphere's near side is at 7.5, and just touching it counts.
    EXPECT_THAT(Colliders::InSphere({}, 7.5f), testing::ElementsAre(near, far));
    EXPECT_THAT(Colliders::InSphere({}, 7.4f), testing::ElementsAre(near));
    near->SetEnabled(false);
    far->gameObject()->SetActive(false);
    EXPECT_FALSE(Colliders::Raycast(Ray({}, {1, 0}), 100));

    // Meeting works both ways: set for 2 and 5 it shows in the mask of 5, and undone as 5 and 2 it
    // shows in that of 2.
    Colliders::SetMeeting(2, 5, false);
    EXPECT_EQ(Colliders::CollisionMask(5), ~(1u << 2));
    Colliders::SetMeeting(5, 2, true);
    EXPECT_EQ(Colliders::CollisionMask(2), ~0u);
}
