#pragma once
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "core/TimeInvariantBehaviour.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "showroom/HandMadeRoom.h"

// The pixels of a collider from the top row down: # for those that are set.
inline std::vector<std::string> PictureOf(const PixelCollider* collider) {
    std::vector<std::string> rows;
    for (int y = collider->Height() - 1; y >= 0; --y) {
        std::string& row = rows.emplace_back();
        for (int x = 0; x < collider->Width(); ++x) row += (*collider)[{x, y}] ? '#' : '.';
    }
    return rows;
}

// Rectangles lie where they are told, without an owner.
inline Ref<PixelCollider> MakeBox(int x, int y, int width, int height,
                                  CollisionLayer layer = CollisionLayer::LowObstacle) {
    Ref<PixelCollider> box = PixelCollider::CreateRectangle(layer, x, y, width, height);
    box->RegenerateFromManual({}, {x, y}, {width, height});
    return box;
}

inline SpeculativeRigidbody* AddBody(Vector2 position, std::vector<Ref<PixelCollider>> colliders) {
    GameObject* object = GameObject::Create("Body");
    object->transform()->SetPosition(position);
    auto* body = object->AddComponent<SpeculativeRigidbody>();
    body->PixelColliders = std::move(colliders);
    body->Initialize();
    return body;
}

inline SpeculativeRigidbody* AddBody(Vector2 position, CollisionLayer layer = CollisionLayer::PlayerCollider,
                                     int width = 16, int height = 16) {
    return AddBody(position, {PixelCollider::CreateRectangle(layer, 0, 0, width, height)});
}

// An empty room of 20 x 12 cells, with walls around it, in which things move.
class PhysicsRoomTest : public testing::Test {
protected:
    PhysicsRoomTest() {
        HandMadeRoom::Create(20, 12);
        GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
        RunFrames(6);  // the world rests at first
    }
    PhysicsEngine& World() { return *PhysicsEngine::Instance(); }
};

// For messages of tests.
inline void PrintTo(IntVector2 v, std::ostream* stream) { *stream << v.ToString(); }
