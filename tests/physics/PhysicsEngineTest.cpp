/*
 * Puts questions to the physics world of the test room: how a move is cut into steps, when bodies
 * rest or vanish, and what rays, chains of points and casts of whole bodies meet. The tests place
 * bodies, ask, and compare the answers in pixels or units, 16 pixels to the unit. A wall is
 * reported as a hit without a body. Bodies that end in the midst of a frame are covered too, since
 * they change the set that the step is working through.
 */
#include "PhysicsKit.h"
#include "core/OrvikTime.h"
#include "physics/CollisionData.h"
#include "physics/PixelColliderStepData.h"
#include "physics/PointcastResult.h"

using enum CollisionLayer;

using PhysicsEngineTest = PhysicsRoomTest;

TEST_F(PhysicsEngineTest, CutsMovesIntoSingleSteps) {
    // Writes a step as its axis, its direction and the inverse of its time, so "x1/64" is one
    // pixel to the right in 1/64 of a second. A step moves along one axis only, so the sum of both
    // parts is its direction.
    auto write = [](const PhysicsEngine::StepList& steps) {
        std::string text;
        for (const PixelColliderStepData& step : steps)
            text += Format("{0}{1}/{2} ", step.deltaPos.x ? "x" : "y", step.deltaPos.x + step.deltaPos.y,
                           Mathf::RoundToInt(1 / step.deltaTime));
        return text;
    };
    PhysicsEngine::StepList steps;
    PhysicsEngine::PixelMovementGenerator({3, -2}, steps);
    EXPECT_EQ(write(steps), "y-1/5 x1/5 x1/5 y-1/5 x1/5 ");
    // Velocity (2, 1) is 32 and 16 pixels a second, and a pixel is due at its half. That puts x at
    // 1/64 and 3/64 of a second and y at 2/64, which makes three steps of equal length.
    PhysicsEngine::PixelMovementGenerator({}, {2, 1}, {2, 1}, steps);
    EXPECT_EQ(write(steps), "x1/64 y1/64 x1/64 ");
    PhysicsEngine::PixelMovementGenerator({}, steps);
    // The list still held three steps, so the generator empties it before it fills it.
    EXPECT_TRUE(steps.empty());
}

TEST_F(PhysicsEngineTest, RestsWithTheGame) {
    SpeculativeRigidbody* body = AddBody({5, 5});
    body->Velocity = {6, 0};
    // With the time scale at 0 frames pass but no time does, so ten of them move nothing. It has
    // to be set back, or the next ten would do nothing either.
    Time::SetTimeScale(0);
    RunFrames(10);
    EXPECT_EQ(body->Position().X(), 80);
    Time::SetTimeScale(1);
    RunFrames(10);
    EXPECT_EQ(body->Position().X(), 96);
    body->SetEnabled(false);
    RunFrames(10);
    EXPECT_EQ(body->Position().X(), 96);

    World().DeregisterWhenAvailable(body);
    // The call only marks the body; it is taken out with the next frame.
    EXPECT_EQ(body->PhysicsRegistration, SpeculativeRigidbody::RegistrationState::DeregisterScheduled);
    RunFrames();
    SpeculativeRigidbody* found = nullptr;
    EXPECT_FALSE(World().Pointcast(body->UnitCenter(), found));
}

namespace {
// Ends the one that it hits.
struct Killer : Component {
    void Kill(CollisionData* collision) { collision->OtherRigidbody->gameObject()->DestroyNow(); }
};
CLASS(Killer, Component);
}  // namespace

namespace {
// Ends after its body, and still puts it where it belongs.
struct Straggler : Component {
    // Gets at the ended body through its game object; the call must not bring it back into the
    // world.
    void WhenDestroyed() override { GetComponent<SpeculativeRigidbody>()->Reinitialize(); }
};
CLASS(Straggler, Component);
}  // namespace

TEST_F(PhysicsEngineTest, NobodyComesBackWhoHasEnded) {
    SpeculativeRigidbody *body = AddBody({5, 5}), *found = nullptr;
    body->gameObject()->AddComponent<Straggler>();
    const Vector2 middle = body->UnitCenter();
    // Shows that the point does find the body while it lives, or the last check would prove
    // nothing.
    ASSERT_TRUE(World().Pointcast(middle, found));
    body->gameObject()->DestroyNow();
    EXPECT_FALSE(World().Pointcast(middle, found));
}

TEST_F(PhysicsEngineTest, EverybodyMovesWhenSomebodyEndsMeanwhile) {
    SpeculativeRigidbody *killer = AddBody({5, 5}), *victim = AddBody({6, 5}, EnemyCollider), *other = AddBody({5, 8});
    // The victim stands right beside the killer, at 96, so it is destroyed in the first frame,
    // from within the step that moves all of them.
    killer->OnRigidbodyCollision.Add<&Killer::Kill>(killer->gameObject()->AddComponent<Killer>());
    Ref<SpeculativeRigidbody> remembered = victim;
    killer->Velocity = other->Velocity = {6, 0};
    RunFrames();
    // The reference turns false once its object is destroyed.
    EXPECT_FALSE(remembered);
    // A frame is worth 1.6 pixels, rounded to 2. After 20 frames it is 32 pixels, so the third
    // body has lost no time to the death of the second.
    EXPECT_EQ(other->Position().X(), 82);
    RunFrames(19);
    EXPECT_EQ(other->Position().X(), 112);
}

// --- Rays ---

TEST_F(PhysicsEngineTest, RaysEndAtTheFirstThingThatCounts) {
    SpeculativeRigidbody* kin = AddBody({8, 5}, EnemyHitBox);
    SpeculativeRigidbody* plate = AddBody({6, 5}, Trap);
    plate->PixelColliders[0]->IsTrigger = true;
    SpeculativeRigidbody* bullet = AddBody({12, 5}, Projectile, 8, 8);
    // Makes sure that the rays also meet a body of this kind.
    ASSERT_TRUE(bullet->IsSimpleProjectile());
    const int walls = CollisionMask::LayerToMask(HighObstacle);
    struct Ray {
        Vector2 direction;
        float length;
        int mask = CollisionMask::All;
        bool triggers = false;
        SpeculativeRigidbody* ignored = nullptr;
    };
    // The start is (4.25, 5.25), and the walls' inner faces are at 1 and 19 in x and at 1 and 11
    // in y. The plate at 6 counts only when triggers are asked for; ignoring kin lets the ray on
    // to the bullet at 12. A direction of -3 gives the same distance in units as one of -1 would.
    const struct {
        Ray ray;
        Vector2 contact, normal;
        SpeculativeRigidbody* body;
    } cases[] = {
        {{{1, 0}, 20}, {8, 5.25f}, {-1, 0}, kin},
        {{{1, 0}, 20, CollisionMask::All, true}, {6, 5.25f}, {-1, 0}, plate},
        {{{1, 0}, 20, CollisionMask::All, false, kin}, {12, 5.25f}, {-1, 0}, bullet},
        {{{1, 0}, 20, walls}, {19, 5.25f}, {-1, 0}, nullptr},
        {{{-3, 0}, 20}, {1, 5.25f}, {1, 0}, nullptr},
        {{{0, -1}, 20}, {4.25f, 1}, {0, 1}, nullptr},
        {{{0, 1}, 20}, {4.25f, 11}, {0, -1}, nullptr},
    };
    for (const auto& [ray, contact, normal, body] : cases) {
        std::unique_ptr<RaycastResult> hit;
        ASSERT_TRUE(World().Raycast({4.25f, 5.25f}, ray.direction, ray.length, hit, true, true, ray.mask, {},
                                    ray.triggers, {}, ray.ignored));
        EXPECT_EQ(hit->Contact, contact) << contact.x;
        EXPECT_EQ(hit->Normal, normal);
        EXPECT_EQ(hit->SpeculativeRigidbody, body);
        EXPECT_NEAR(hit->Distance, Vector2::Distance(contact, {4.25f, 5.25f}), 1e-5f);
    }
    std::unique_ptr<RaycastResult> hit;
    // Ends at 7.95, just short of the body at 8, and leaves the result empty.
    EXPECT_FALSE(World().Raycast({4.25f, 5.25f}, {1, 0}, 3.7f, hit));
    EXPECT_FALSE(hit);
}

TEST_F(PhysicsEngineTest, ChainsTellWhereTheyEnterAndLeave) {
    SpeculativeRigidbody* pillar = AddBody({8, 5}, HighObstacle);
    // Two chains side by side, from x = 5 on, a point each unit.
    std::vector<IntVector2> points;
    // Points of the two chains take turns, as the width of 2 given to Pointcast says.
    for (int x = 5; x <= 12; ++x)
        for (int y : {84, 86}) points.push_back({x * 16, y});
    PhysicsEngine::Excluder everybody = [](SpeculativeRigidbody*) { return true; };
    std::vector<std::unique_ptr<PointcastResult>> results;
    ASSERT_TRUE(World().Pointcast(points, points, 2, results));
    // Both chains cross the pillar, but there is one result for entering at 8 and one for leaving
    // at 9, not two of each.
    ASSERT_EQ(results.size(), 2u);
    EXPECT_EQ(results[0]->hitDirection, HitDirection::Forward);
    EXPECT_FLOAT_EQ(results[0]->hitResult->Contact.x, 8);
    EXPECT_EQ(results[0]->hitResult->SpeculativeRigidbody, pillar);
    EXPECT_EQ(results[1]->hitDirection, HitDirection::Backward);
    EXPECT_FLOAT_EQ(results[1]->hitResult->Contact.x, 9);
    // An excluder that answers true leaves a body out, so nothing remains to be hit.
    EXPECT_FALSE(World().Pointcast(points, points, 2, results, true, true, CollisionMask::All, {}, false, everybody));
}

// --- Bodies ---

TEST_F(PhysicsEngineTest, CastsBodiesAlongTheirWay) {
    SpeculativeRigidbody *hero = AddBody({5, 5}), *kin = AddBody({16, 5}, EnemyCollider);
    auto cast = [&](IntVector2 way, const PhysicsEngine::Bodies& ignored = {}, std::optional<int> mask = {}) {
        std::unique_ptr<CollisionData> hit;
        World().RigidbodyCastWithIgnores(hero, way, hit, true, true, mask, false, ignored);
        // Gives the whole way when nothing is hit. The values are copied out before the hit goes
        // back to its pool.
        std::pair result(hit ? hit->NewPixelsToMove : way, hit ? hit->OtherRigidbody.Get() : nullptr);
        CollisionData::Pool.Free(hit);
        return result;
    };
    using Result = std::pair<IntVector2, SpeculativeRigidbody*>;
    EXPECT_EQ(cast({}), Result({}, nullptr));
    EXPECT_EQ(cast({100, 0}), Result({100, 0}, nullptr));
    // Kin begins at 256 and the hero is 16 wide, so he gets from 80 to 240. Without kin the wall
    // stops him at 288, after 208 pixels; a mask that leaves kin out still keeps the walls.
    EXPECT_EQ(cast({300, 0}), Result({160, 0}, kin));
    EXPECT_EQ(cast({300, 0}, {kin}), Result({208, 0}, nullptr));
    EXPECT_EQ(cast({300, 0}, {}, CollisionMask::LayerToMask(Pickup)), Result({208, 0}, nullptr));
    // The cast only asks; the hero stays where he was.
    EXPECT_EQ(hero->Position().X(), 80);
}

TEST_F(PhysicsEngineTest, FindsWhatOverlaps) {
    SpeculativeRigidbody* hero = AddBody({5, 5}, {PixelCollider::CreateRectangle(PlayerCollider, 0, 0, 16, 8),
                                                  PixelCollider::CreateRectangle(PlayerHitBox, 0, 0, 16, 24)});
    SpeculativeRigidbody* kin = AddBody({8, 5}, {PixelCollider::CreateRectangle(EnemyCollider, 0, 0, 16, 8),
                                                 PixelCollider::CreateRectangle(EnemyHitBox, 0, 0, 16, 24)});
    EXPECT_FALSE(World().OverlapCast(hero));
    // In the corner at (1, 1) he touches the walls without overlapping them; at 0.9 he is in the
    // wall.
    EXPECT_FALSE(World().OverlapCast(hero, nullptr, true, true, {}, {}, false, Vector2(1, 1)));
    EXPECT_TRUE(World().OverlapCast(hero, nullptr, true, true, {}, {}, false, Vector2(0.9f, 1)));
    PhysicsEngine::Collisions overlaps;
    EXPECT_TRUE(World().OverlapCast(hero, &overlaps, true, true, {}, {}, false, Vector2(7.5f, 5)));
    ASSERT_EQ(overlaps.size(), 4u);  // each collider with both of the other's
    EXPECT_EQ(overlaps[0]->Normal, Vector2(0, 1));
    // The place given to OverlapCast holds for that one question; the colliders are back at their
    // own afterwards.
    EXPECT_EQ(hero->PixelColliders[0]->Position(), IntVector2(80, 80));
    EXPECT_TRUE(World().GetOverlappingRigidbodies(hero).empty());

    hero->transform()->SetPosition({7.5f, 5});
    // Makes the body take over the place that was set on the transform.
    hero->Reinitialize();
    EXPECT_EQ(World().GetOverlappingRigidbodies(hero), PhysicsEngine::Bodies{kin});
    // Lies right of the hero, who ends at 8.5, and above kin's lower collider, which ends at 5.5,
    // so only kin's hit box is met.
    EXPECT_EQ(World().GetOverlappingCollidableObjects({8.6f, 6}, {8.7f, 6.1f}), std::vector<ICollidableObject*>{kin});
    EXPECT_EQ(World().GetOverlappingCollidableObjects({0.5f, 0.5f}, {1.5f, 0.6f}).size(), 2u);  // cells of the wall
}
