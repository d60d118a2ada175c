#include "physics/PhysicsEngine.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "core/OrvikTime.h"
#include "dungeon/HandMadeRoom.h"
#include "physics/CollisionData.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

namespace {
SpeculativeRigidbody* AddBody(Vector2 position, CollisionLayer layer, int width, int height) {
    GameObject* object = GameObject::Create("Body");
    object->transform()->SetPosition(position);
    auto* body = object->AddComponent<SpeculativeRigidbody>();
    body->PixelColliders = {PixelCollider::CreateRectangle(layer, 0, 0, width, height)};
    body->Initialize();
    return body;
}

TEST(PhysicsEngineTest, MovesUpToAWall) {
    HandMadeRoom::Create(10, 10);
    SpeculativeRigidbody* body = AddBody({2, 2}, CollisionLayer::PlayerCollider, 16, 16);
    body->Velocity = {6, 0};
    for (int i = 0; i < 100; ++i) {
        OrvikTime::CacheDeltaTimeForFrame();
        RunFrames();
        if (i % 10 == 0) printf("%f %f\n", body->Position().UnitX(), body->Velocity.x);
    }
    EXPECT_EQ(body->Position().PixelPosition(), IntVector2(128, 32));
}
}  // namespace
