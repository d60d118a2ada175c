/*
 * Searches outwards from the start, one pixel further each round, in eight directions, and stops
 * at the first place without a wall. Places between the directions, such as (2, 1), are not tried.
 */
#include "physics/WallCorrection.h"

#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"

void MoveOutOfWalls(SpeculativeRigidbody& body) {
    constexpr int kMaxDistance = 201;  // pixels
    PhysicsEngine* physics = PhysicsEngine::Instance();
    auto isInWall = [&] { return physics->OverlapCast(&body, nullptr, true, false); };
    if (!isInWall()) return;
    static constexpr std::array<IntVector2, 8> kDirections = {
        {{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}}};
    const Vector3 start = body.transform()->Position();
    for (int distance = 1; distance <= kMaxDistance; ++distance) {
        for (IntVector2 direction : kDirections) {
            body.transform()->SetPosition(start + Vector3(PhysicsEngine::PixelToUnit(direction * distance)));
            // The body takes its position from the transform only here, so without this the test
            // would use the old place.
            body.Reinitialize();
            if (!isInWall()) return;
        }
    }
    Log::Error("FREEZE AVERTED!  TELL JORRICK!  (you're welcome) 147");
}
