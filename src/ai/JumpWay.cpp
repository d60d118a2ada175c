/*
 * Tests whether a creature can take a straight way: first a ray looks for obstacles up to reach,
 * then points along distance are checked for pits and, if asked, for exits.
 */
#include "ai/JumpWay.h"

#include "actors/AIActor.h"
#include "core/CollisionLayer.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "physics/PhysicsEngine.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"

bool JumpWay::IsFree(const AIActor& actor) const {
    constexpr float kStep = 0.25f;
    std::unique_ptr<RaycastResult> hit;
    bool isBlocked =
        PhysicsEngine::Instance()->Raycast(origin, direction, reach, hit, true, true, CollisionMask::All,
                                           CollisionLayer::EnemyCollider, false, {}, actor.specRigidbody());
    // Goes back to the pool before any return, whether or not something was hit.
    RaycastResult::Pool.Free(hit);
    if (isBlocked) return false;
    const Dungeon& floor = *GameManager::Instance()->Dungeon();
    // Leaves out the origin: a distance of 1 tests 0.25, 0.5, 0.75 and 1.
    for (float way = kStep; way <= distance; way += kStep) {
        Vector2 point = origin + direction * way;
        const CellData* cell = floor.data->GetCellSafe(ToIntVector2(point));
        // A point without a cell counts as outside the room.
        if (floor.ShouldReallyFall(point) || (staysInRoom && (!cell || cell->isExitCell))) return false;
    }
    return true;
}
