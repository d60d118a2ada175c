#pragma once
#include "core/IntVector2.h"
#include "core/ObjectPool.h"
#include "physics/CastResult.h"

class PhysicsEngineTile;
class SpeculativeRigidbody;
struct LinearCastResult;

ENUM(CollisionDataCollisionType, Rigidbody = 0, TileMap = 1, PathEnd = 2, MovementRestriction = 3, Pushable = 4);

// One contact of a moving body, as its handlers get it. It goes back to the pool once they have run: who needs it for
// longer takes another one and copies it with SetAll.
struct CollisionData : CastResult {
    using CollisionType = CollisionDataCollisionType;

    float TimeUsed = 0;
    bool CollidedX = false, CollidedY = false;  // the axes on which the move was blocked
    IntVector2 NewPixelsToMove;                 // the way that is free
    bool Overlap = false;                       // the colliders overlapped before the move
    CollisionType collisionType = CollisionType::Rigidbody;
    Ref<SpeculativeRigidbody> MyRigidbody;
    Ref<SpeculativeRigidbody> OtherRigidbody;  // null for tiles, path ends and restrictions
    std::string TileLayerName;
    IntVector2 TilePosition;
    bool IsPushCollision = false;  // of a body that was pushed
    bool IsInverse = false;        // told from the other body's side

    bool IsTriggerCollision() const;
    // Where the moving body's centre ends up.
    Vector2 PostCollisionUnitCenter() const;
    // The bodies, the tile and the flags stay.
    void SetAll(const LinearCastResult& result);
    void SetAll(const CollisionData& data) { *this = data; }
    void SetTile(const PhysicsEngineTile& tile);
    std::unique_ptr<CollisionData> GetInverse() const;

    static ObjectPool<CollisionData> Pool;
    static void Cleanup(CollisionData& data) { data = {}; }
};
