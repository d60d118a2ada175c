/*
 * Lets 131 bodies of three kinds share the test room for 600 frames and folds the pixel position
 * of each one after each frame into a single number. Places and directions are drawn from one
 * seeded sequence, so one more body or draw shifts all that follow.
 */
#include "PhysicsKit.h"
#include "core/OrvikMathCollege.h"
#include "engine/math/Random.h"
#include "showroom/BodyShow.h"

using enum CollisionLayer;

class PhysicsRepeatTest : public PhysicsRoomTest {
protected:
    SpeculativeRigidbody* Add(BodyShowManner manner, std::vector<Ref<PixelCollider>> colliders) {
        Vector2 place(Random::Range(2.0f, 17.0f), Random::Range(2.0f, 9.0f));
        SpeculativeRigidbody* body = AddBody(place, std::move(colliders));
        body->gameObject()->AddComponent<BodyShow>()->manner = manner;
        return body;
    }
};

// One seed gives the same positions whatever the compiler, its options and the processor.
TEST_F(PhysicsRepeatTest, EndsWithTheSamePositionsEverywhere) {
    using enum BodyShowManner;
    Random::Seed(5);
    for (int i = 0; i < 6; ++i) {
        SpeculativeRigidbody* bar = Add(Stand, {PixelCollider::CreateRectangle(HighObstacle, -14, -3, 28, 6)});
        bar->UpdateCollidersOnRotation = true;
        bar->GetComponent<BodyShow>()->turn = 90;
    }
    for (int i = 0; i < 25; ++i) {
        SpeculativeRigidbody* walker = Add(Wander, {PixelCollider::CreateRectangle(EnemyCollider, 0, 0, 14, 10)});
        // Odd ones push and those not divisible by three can be pushed, so all four mixtures
        // occur.
        walker->CanPush = i % 2;
        walker->CanBePushed = i % 3;
    }
    for (int i = 0; i < 100; ++i) {
        // The shape becomes a circle of 3 to 9 pixels. That must be set before Add, which
        // initializes the body.
        Ref<PixelCollider> disc = PixelCollider::CreateRectangle(Projectile, -4, -4, 0, 0);
        disc->ColliderGenerationMode = PixelColliderGeneration::Circle;
        disc->ManualDiameter = 3 + i % 7;
        Add(Bounce, {disc})->Velocity = OrvikMathCollege::DegreesToVector(Random::Range(0.0f, 360.0f), 9);
    }
    uint64_t fingerprint = 14695981039346656037u;
    for (int frame = 0; frame < 600; ++frame) {
        RunFrames();
        // The order of the bodies counts as well: the same positions in another order give another
        // number.
        for (const SpeculativeRigidbody* body : World().AllRigidbodies()) {
            IntVector2 pixel = body->Position().PixelPosition();
            for (int value : {pixel.x, pixel.y})
                fingerprint = (fingerprint ^ static_cast<uint32_t>(value)) * 1099511628211u;
        }
    }
    EXPECT_EQ(fingerprint, 13953234768784859339u);
}
