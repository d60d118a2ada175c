/*
 * Marks the cells under a body's obstacle colliders as occupied and, on request, as closed to
 * goop. At start it flags them directly through BlockRigidbody, which can also be called without a
 * PathBlocker. Then, given a room and a path finder, it creates an OccupiedCells for each such
 * collider. Those are kept until destruction, when they are cleared.
 */
#include "world/carts/PathBlocker.h"

#include "ai/Pathfinder.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/OccupiedCells.h"

CLASS(PathBlocker, OrvikBehaviour, BlocksGoopsToo);

static bool IsInTheWay(const PixelCollider& collider) {
    using enum CollisionLayer;
    const CollisionLayer layer = collider.CollisionLayer;
    return !collider.IsTrigger && (layer == LowObstacle || layer == HighObstacle || layer == EnemyBlocker);
}

void PathBlocker::WhenStarted() {
    SpeculativeRigidbody* body = specRigidbody();
    if (!body) return;
    body->Initialize();
    BlockRigidbody(body, BlocksGoopsToo);
    RoomHandler* room = GetAbsoluteRoom(transform()->Position());
    if (!room || !Pathfinder::HasInstance()) return;
    for (PixelCollider* collider : body->PixelColliders)
        if (IsInTheWay(*collider)) m_cells.push_back(New<OccupiedCells>(body, collider, room));
}

void PathBlocker::WhenDestroyed() {
    for (OccupiedCells* cells : m_cells) cells->Clear();
    OrvikBehaviour::WhenDestroyed();
}

static void BlockCell(Vector2 place, bool blockGoopsToo) {
    CellData* cell = GetCell(place);
    if (!cell) return;
    cell->isOccupied = true;
    // Only switched on here: a false argument leaves a ban that is already there.
    if (blockGoopsToo) cell->forceDisallowGoop = true;
}

static void BlockLine(Vector2 begin, Vector2 end, bool blockGoopsToo) {
    constexpr float kStep = 0.1f;
    Vector2 direction = (end - begin).Normalized();
    float length = Vector2::Distance(begin, end);
    // The steps are much shorter than a cell, and the end is marked by itself: a length of 0.25
    // gives samples at 0, 0.1 and 0.2, then the end. A line of no length still marks one cell.
    for (float along = 0; along < length; along += kStep) BlockCell(begin + direction * along, blockGoopsToo);
    BlockCell(end, blockGoopsToo);
}

void PathBlocker::BlockRigidbody(SpeculativeRigidbody* rigidbody, bool blockGoopsToo) {
    for (const PixelCollider* collider : rigidbody->PixelColliders) {
        if (!IsInTheWay(*collider)) continue;
        if (collider->ColliderGenerationMode == PixelColliderGeneration::Line) {
            auto point = [&](int x, int y) {
                return rigidbody->Position().UnitPosition() + PhysicsEngine::PixelToUnit(IntVector2(x, y));
            };
            BlockLine(point(collider->ManualLeftX, collider->ManualLeftY),
                      point(collider->ManualRightX, collider->ManualRightY), blockGoopsToo);
            continue;
        }
        IntVector2 min = ToIntVector2(collider->UnitBottomLeft());
        // The upper bound is rounded up and excluded: a box from x 2 to 4.5 covers 2, 3 and 4,
        // while one that ends at 4 stops at 3.
        IntVector2 end = ToIntVector2(collider->UnitTopRight(), VectorConversions::Ceil);
        for (int x = min.x; x < end.x; ++x)
            for (int y = min.y; y < end.y; ++y) BlockCell(IntVector2(x, y).ToVector2(), blockGoopsToo);
    }
}
