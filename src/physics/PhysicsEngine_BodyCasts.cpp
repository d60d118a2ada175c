/*
 * Finds what a body would hit on its way, or what overlaps a body, a collider or a rectangle where
 * it stands. Nearby tiles come from the grid and bodies from the trees, both searched with a box
 * slightly larger than needed, and then collider is tested against collider. Moving casts hand the
 * pairs to RigidbodyCaster, which keeps one contact, while the overlap queries gather every match.
 * CollisionData objects come from a shared pool: the caller receives the new ones, and those left
 * from an earlier call go back to the pool.
 */
#include "engine/math/Mathf.h"
#include "physics/BodyTrees.h"
#include "physics/CollisionData.h"
#include "physics/LinearCastResult.h"
#include "physics/NearbyTileData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PhysicsEngineTile.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

namespace {
// Sweeps a body along its way, and keeps the earliest contact.
class RigidbodyCaster {
public:
    RigidbodyCaster(SpeculativeRigidbody* rigidbody, IntVector2 pixelsToMove, bool collideWithTriggers)
        : m_rigidbody(rigidbody), m_pixelsToMove(pixelsToMove), m_collideWithTriggers(collideWithTriggers) {
        // The steps depend only on the movement, so they are worked out once and shared by all
        // pairs.
        PhysicsEngine::PixelMovementGenerator(pixelsToMove, m_steps.list);
    }

    // With a mask, that decides in place of the layers' own rules.
    bool Cast(const std::vector<Ref<PixelCollider>>& others, std::optional<int> mask = {}) {
        bool isEarliest = false;
        for (const PixelCollider* collider : m_rigidbody->PixelColliders)
            for (const PixelCollider* other : others) {
                // Without collideWithTriggers, a trigger on either side rules the pair out.
                if (!m_collideWithTriggers && (collider->IsTrigger || other->IsTrigger)) continue;
                // Compares the boxes over the whole movement first, so that pairs which can't meet
                // never reach the stepwise LinearCast.
                if (!collider->AABBOverlaps(other, m_pixelsToMove)) continue;
                if (!(mask ? other->CanCollideWith(*mask) : collider->CanCollideWith(other))) continue;
                if (Cast(collider, other)) isEarliest = true;
            }
        return isEarliest;
    }

    // Null until something is hit. Cast fills in only the moving body, so after it returns true
    // the caller must add the tile or the other body.
    std::unique_ptr<CollisionData> earliest;

private:
    bool Cast(const PixelCollider* collider, const PixelCollider* other) {
        std::unique_ptr<LinearCastResult> contact;
        // The comparison is strict, so of two contacts at the same time the first one found stays:
        // 0.25 replaces 0.5, but a second 0.25 changes nothing. The contact is read only if
        // LinearCast succeeded.
        bool isEarliest = collider->LinearCast(other, m_pixelsToMove, m_steps.list, contact) &&
                          (!earliest || contact->TimeUsed < earliest->TimeUsed);
        if (isEarliest) {
            CollisionData::Pool.Free(earliest);
            earliest = CollisionData::Pool.Allocate();
            earliest->SetAll(*contact);
            earliest->MyRigidbody = m_rigidbody;
        }
        // The contact is only needed within this call and goes back to the pool whether it was the
        // earliest or not.
        LinearCastResult::Pool.Free(contact);
        return isEarliest;
    }

    SpeculativeRigidbody* m_rigidbody;
    IntVector2 m_pixelsToMove;
    bool m_collideWithTriggers;
    ScratchList<PixelColliderStepData> m_steps;
};

bool AreOverlapping(const PixelCollider* a, const PixelCollider* b) { return a->AABBOverlaps(b) && a->Overlaps(b); }

// Shifts the colliders alone and doesn't set the body's own position, so a caller that only wants
// to test a place must shift them back.
void MoveColliders(SpeculativeRigidbody* rigidbody, IntVector2 offset) {
    for (PixelCollider* collider : rigidbody->PixelColliders) collider->SetPosition(collider->Position() + offset);
}
}  // namespace

// Both corners of a pixel box belong to it, so the far side needs one pixel more than the near
// side to get the same margin. A box of the single pixel 10 is searched from 9 to 12.
OrvikDynamicTree::TreeBounds PhysicsEngine::GetSafeB2AABB(const PixelBox& box) {
    return {PixelToUnit(box.min - IntVector2::One()), PixelToUnit(box.max + IntVector2(2, 2))};
}

template <class Callback>
void PhysicsEngine::ForEachTile(const PixelBox& box, Callback&& callback) {
    TileGrid& grid = Tiles();
    // Skips the walk over the cells if the grid has nothing near the box.
    if (grid.IsEmptyAround(box)) return;
    NearbyTileData tiles(grid, PixelToUnit(box.min - IntVector2::One()), PixelToUnit(box.max + IntVector2::One()));
    while (Tile* tile = tiles.GetNextNearbyTile()) callback(tile);
}

// The others that take part in contacts.
template <class Callback>
void PhysicsEngine::ForEachOther(const SpeculativeRigidbody* rigidbody, const PixelBox& box, bool includeProjectiles,
                                 const Bodies& ignoreList, Callback&& callback) {
    m_trees->QueryWay(*rigidbody, box, includeProjectiles, [&](SpeculativeRigidbody* other) {
        // The ignore list is searched in full for each candidate, so it should stay short.
        bool isIgnored = std::ranges::find(ignoreList, other) != ignoreList.end();
        if (other->IsEnabled() && other->CollideWithOthers && !isIgnored) callback(other);
        // True lets the query go on to the next body.
        return true;
    });
}

bool PhysicsEngine::RigidbodyCast(SpeculativeRigidbody* rigidbody, IntVector2 pixelsToMove,
                                  std::unique_ptr<CollisionData>& result, bool collideWithTiles,
                                  bool collideWithRigidbodies, std::optional<int> overrideCollisionMask,
                                  bool collideWithTriggers) {
    // Leaves the ignore list at its default.
    return RigidbodyCastWithIgnores(rigidbody, pixelsToMove, result, collideWithTiles, collideWithRigidbodies,
                                    overrideCollisionMask, collideWithTriggers);
}

bool PhysicsEngine::RigidbodyCastWithIgnores(SpeculativeRigidbody* rigidbody, IntVector2 pixelsToMove,
                                             std::unique_ptr<CollisionData>& result, bool collideWithTiles,
                                             bool collideWithRigidbodies, std::optional<int> overrideCollisionMask,
                                             bool collideWithTriggers, const Bodies& ignoreList) {
    // The caller may pass in the result of an earlier cast. It goes back to the pool even if this
    // cast then hits nothing.
    CollisionData::Pool.Free(result);
    if (!rigidbody || rigidbody->PixelColliders.empty()) return false;
    RigidbodyCaster caster(rigidbody, pixelsToMove, collideWithTriggers);
    // Covers the body from its start to its end, so one search finds everything that it could meet
    // on the way.
    PixelBox box = rigidbody->Box().Swept(pixelsToMove);
    // Tiles are cast without the override mask, so the layers' own rules hold for them even if the
    // caller gives one. They also come first, and so win against a body that is hit at the same
    // time.
    if (collideWithTiles)
        ForEachTile(box, [&](Tile* tile) {
            if (caster.Cast(tile->PixelColliders)) caster.earliest->SetTile(*tile);
        });
    if (collideWithRigidbodies) {
        // Projectiles are searched only if they could be hit. A given mask decides this alone,
        // otherwise the layers and overrides of the body's colliders do.
        bool includeProjectiles = overrideCollisionMask ? CollidesWithProjectiles(*overrideCollisionMask, {})
                                                        : CollidesWithProjectiles(rigidbody);
        ForEachOther(rigidbody, box, includeProjectiles, ignoreList, [&](SpeculativeRigidbody* other) {
            if (caster.Cast(other->PixelColliders, overrideCollisionMask)) caster.earliest->OtherRigidbody = other;
        });
    }
    result = std::move(caster.earliest);
    return result != nullptr;
}

// Tests the body where it stands, or at overridePosition, without any movement steps and without
// calling the collision handlers. The result tells whether anything was found, even if the caller
// passes no list.
bool PhysicsEngine::OverlapCast(SpeculativeRigidbody* rigidbody, Collisions* overlappingCollisions,
                                bool collideWithTiles, bool collideWithRigidbodies,
                                std::optional<int> overrideCollisionMask, std::optional<int> ignoreCollisionMask,
                                bool collideWithTriggers, std::optional<Vector2> overridePosition,
                                const Excluder& rigidbodyExcluder, const Bodies& ignoreList) {
    ScratchList<std::unique_ptr<CollisionData>> found;
    // SingleCollision gets no steps and so takes the pair as overlapping, which is why
    // AreOverlapping must come before it. It also asks the other side whether it accepts the
    // contact, and may still return null.
    auto findEach = [&](const Obstacle& obstacle, auto canCollide) {
        for (PixelCollider* collider : rigidbody->PixelColliders)
            for (PixelCollider* other : obstacle.colliders)
                if (canCollide(collider, other) && AreOverlapping(collider, other))
                    if (auto collision = SingleCollision(rigidbody, collider, obstacle, other, nullptr, false))
                        found.list.push_back(std::move(collision));
    };
    auto canCollide = [&](const PixelCollider* collider, const PixelCollider* other) {
        if (other->IsTrigger && !collideWithTriggers) return false;
        if (!overrideCollisionMask && !ignoreCollisionMask) return collider->CanCollideWith(other);
        // An ignore mask alone takes its bits out of the collider's usual layers. With both masks,
        // the override is the base: 0110 with 0100 ignored leaves 0010.
        int mask = overrideCollisionMask.value_or(CollisionLayerMatrix::GetMask(collider->CollisionLayer));
        return other->CanCollideWith(mask & ~ignoreCollisionMask.value_or(0));
    };

    if (rigidbody && !rigidbody->PixelColliders.empty()) {
        IntVector2 offset;
        if (overridePosition)
            offset = Position(*overridePosition).PixelPosition() - rigidbody->Position().PixelPosition();
        // The colliders really move for the test: from pixel 100 to 132 they shift by 32, and
        // later by -32. An early return before the second shift would leave them away from their
        // body. The excluder also runs while they are shifted.
        MoveColliders(rigidbody, offset);
        PixelBox box = rigidbody->Box();
        if (collideWithTiles)
            ForEachTile(box, [&](Tile* tile) {
                // For tiles the masks and collideWithTriggers don't count, only the layers' rules.
                findEach(*tile,
                         [](const auto* collider, const auto* other) { return collider->CanCollideWith(other); });
            });
        if (collideWithRigidbodies)
            ForEachOther(rigidbody, box, CollidesWithProjectiles(rigidbody), ignoreList, [&](auto* other) {
                if (!rigidbodyExcluder || !rigidbodyExcluder(other)) findEach(*other, canCollide);
            });
        MoveColliders(rigidbody, -offset);
    }
    // Must be read before the swap, which puts the caller's old entries into found.
    bool hasOverlap = !found.list.empty();
    // With a list, the new collisions go out and the old entries come in, so the loop below frees
    // the old ones. Two old and three new entries leave the caller with three, and two are freed.
    // Without a list, it frees the new ones.
    if (overlappingCollisions) std::swap(*overlappingCollisions, found.list);
    for (std::unique_ptr<CollisionData>& collision : found.list) CollisionData::Pool.Free(collision);
    return hasOverlap;
}

// A body is added once for each of its colliders that matches, so it can appear more than once.
// The overload for a whole body removes such repeats.
PhysicsEngine::Bodies PhysicsEngine::GetOverlappingRigidbodies(PixelCollider* pixelCollider,
                                                               std::optional<int> overrideLayerMask,
                                                               bool includeTriggers) {
    Bodies found;
    if (pixelCollider->IsTrigger && !includeTriggers) return found;
    auto canCollide = [&](const PixelCollider* other) {
        if (other->IsTrigger && !includeTriggers) return false;
        // The mask is compared with the other collider's layer only. If given, it replaces the
        // layer rules instead of narrowing them.
        return overrideLayerMask ? (*overrideLayerMask & CollisionMask::LayerToMask(other->CollisionLayer)) != 0
                                 : pixelCollider->CanCollideWith(other);
    };
    OrvikDynamicTree::TreeBounds bounds = GetSafeB2AABB(pixelCollider->Box());
    m_trees->Query(bounds, CollidesWithProjectiles(pixelCollider), [&](SpeculativeRigidbody* rigidbody) {
        // Leaves out the body that the collider itself belongs to, as its colliders may overlap
        // each other.
        if (std::ranges::find(rigidbody->PixelColliders, pixelCollider, &Ref<PixelCollider>::Get) !=
            rigidbody->PixelColliders.end())
            return true;
        for (const PixelCollider* other : rigidbody->PixelColliders)
            if (canCollide(other) && AreOverlapping(pixelCollider, other)) found.push_back(rigidbody);
        return true;
    });
    return found;
}

PhysicsEngine::Bodies PhysicsEngine::GetOverlappingRigidbodies(SpeculativeRigidbody* specRigidbody,
                                                               std::optional<int> overrideLayerMask,
                                                               bool includeTriggers) {
    Bodies found;
    for (PixelCollider* collider : specRigidbody->PixelColliders)
        for (SpeculativeRigidbody* other : GetOverlappingRigidbodies(collider, overrideLayerMask, includeTriggers))
            if (std::ranges::find(found, other) == found.end()) found.push_back(other);
    return found;
}

void PhysicsEngine::RegisterOverlappingGhostCollisionExceptions(SpeculativeRigidbody* specRigidbody,
                                                                std::optional<int> overrideLayerMask,
                                                                bool includeTriggers) {
    InferRegistration(specRigidbody);
    // A body that is still unregistered after InferRegistration is reinitialized before its
    // colliders are used for the search.
    if (specRigidbody->PhysicsRegistration != SpeculativeRigidbody::RegistrationState::Registered)
        specRigidbody->Reinitialize();
    for (SpeculativeRigidbody* other : GetOverlappingRigidbodies(specRigidbody, overrideLayerMask, includeTriggers)) {
        // Both bodies get the exception, so it is known whichever of them is asked.
        specRigidbody->RegisterGhostCollisionException(other);
        other->RegisterGhostCollisionException(specRigidbody);
    }
}

std::vector<ICollidableObject*> PhysicsEngine::GetOverlappingCollidableObjects(Vector2 min, Vector2 max,
                                                                               bool collideWithTiles,
                                                                               bool collideWithRigidbodies,
                                                                               std::optional<int> layerMask,
                                                                               bool includeTriggers) {
    // A collider that belongs to no body stands in for the rectangle, so the usual overlap tests
    // can be used.
    Ref<PixelCollider> area = New<PixelCollider>();
    Vector2 size = (max - min) * 16;
    // Sizes are rounded up, so that a started pixel counts: 1.03 units are 16.48 pixels and become
    // 17.
    area->RegenerateFromManual(min, {}, {Mathf::CeilToInt(size.x), Mathf::CeilToInt(size.y)});
    std::vector<ICollidableObject*> found;
    // An object is added once per matching collider, so the result can hold repeats.
    auto findEach = [&](ICollidableObject* object, auto admits) {
        for (const PixelCollider* collider : object->GetPixelColliders())
            if (admits(collider) && AreOverlapping(area, collider)) found.push_back(object);
    };
    if (collideWithTiles)
        ForEachTile(area->Box(), [&](Tile* tile) {
            // A tile's collider is asked whether it collides with the mask, while for bodies below
            // the mask must contain the collider's own layer. includeTriggers has no effect on
            // tiles.
            findEach(tile, [&](const auto* collider) { return !layerMask || collider->CanCollideWith(*layerMask); });
        });
    if (collideWithRigidbodies) {
        auto admits = [&](const PixelCollider* collider) {
            int layer = CollisionMask::LayerToMask(collider->CollisionLayer);
            return (includeTriggers || !collider->IsTrigger) && (!layerMask || (*layerMask & layer));
        };
        // Without a mask every layer is wanted, and so are projectiles.
        bool includeProjectiles = !layerMask || CollidesWithProjectiles(*layerMask, {});
        m_trees->Query(GetSafeB2AABB(area->Box()), includeProjectiles, [&](SpeculativeRigidbody* rigidbody) {
            findEach(rigidbody, admits);
            return true;
        });
    }
    return found;
}
