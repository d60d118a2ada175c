/*
 * Tells whether a one-pixel move takes a collider over the edge of a pit, by testing corner pixels
 * of its leading side at the new offset and of its trailing side at the old one.
 */
#include "dungeon/cells/PitEdge.h"

#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "run/GameManager.h"

static bool IsOpenPit(IntVector2 pixel) {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    SpeculativeRigidbody* platform;
    return dungeon && dungeon->data && dungeon->CellSupportsFalling(PhysicsEngine::PixelToUnitMidpoint(pixel)) &&
           !dungeon->IsPixelOnPlatform(pixel, platform);
}

bool PitEdge::IsCrossedBy(const PixelCollider& collider, IntVector2 previousOffset, IntVector2 offset) {
    IntVector2 step = offset - previousOffset;
    if (std::abs(step.x) + std::abs(step.y) != 1) return false;
    auto isOverPit = [&](IntVector2 side, IntVector2 at) {
        IntVector2 low = collider.LowerLeft(), high = collider.UpperRight();
        // Flattens the box to one side: for a step of (1, 0) both x become the right one, leaving
        // the lower right and upper right corners to test.
        if (side.x != 0) low.x = high.x = side.x > 0 ? high.x : low.x;
        if (side.y != 0) low.y = high.y = side.y > 0 ? high.y : low.y;
        return IsOpenPit(low + at) && IsOpenPit(high + at);
    };
    return isOverPit(step, offset) && !isOverPit({-step.x, -step.y}, previousOffset);
}
