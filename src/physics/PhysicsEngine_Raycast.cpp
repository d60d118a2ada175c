/*
 * Casts rays against tiles and bodies and returns the nearest hit, or null. Both public forms
 * build a filter and go through DoRaycast, which walks the grid cell by cell and then asks the
 * trees for bodies. One Raycaster serves both passes, so a body counts only if it is nearer than
 * the tile already hit. The caller owns the result, and an old one passed in goes back to the
 * pool.
 */
#include "physics/CastFilter.h"

#include "physics/BodyTrees.h"
#include "physics/PhysicsEngineTile.h"
#include "physics/PixelCollider.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "physics/TileGrid.h"

namespace {
// One ray, and the nearest thing that it has hit so far.
class Raycaster {
public:
    // The direction may have any length, as it is normalized here and dist alone sets the reach.
    Raycaster(Vector2 origin, Vector2 direction, float dist)
        : m_origin(origin), m_direction(direction.Normalized()), m_dist(dist) {}

    Vector2 End() const { return m_origin + m_direction * m_dist; }
    IntVector2 PixelsToMove() const { return PhysicsEngine::UnitToPixel(m_direction * m_dist); }

    // Whether one of the colliders is nearer than all before.
    template <class Admits>
    bool Hit(const std::vector<Ref<PixelCollider>>& colliders, Admits&& admits) {
        bool hasHit = false;
        for (const PixelCollider* collider : colliders) {
            std::unique_ptr<RaycastResult> hit;
            if (!admits(collider) || !collider->Raycast(m_origin, m_direction, m_dist, hit)) continue;
            // At equal distance the earlier hit stays.
            bool isNearer = !nearest || hit->Distance < nearest->Distance;
            // After the swap, hit holds the one that was replaced, so freeing it below is right in
            // both cases.
            if (isNearer) std::swap(nearest, hit);
            hasHit = hasHit || isNearer;
            RaycastResult::Pool.Free(hit);
        }
        return hasHit;
    }

    std::unique_ptr<RaycastResult> nearest;

private:
    Vector2 m_origin, m_direction;
    float m_dist;
};
}  // namespace

std::unique_ptr<RaycastResult> PhysicsEngine::DoRaycast(Vector2 origin, Vector2 direction, float dist,
                                                        bool collideWithTiles, bool collideWithRigidbodies,
                                                        const CastFilter& filter) {
    Raycaster ray(origin, direction, dist);
    if (collideWithTiles) {
        TileGrid& tiles = Tiles();
        // The walk keeps the exact pixel and its cell of 16 pixels: pixel 31 is in cell 1 and
        // pixel 32 in cell 2.
        IntVector2 pixel = UnitToPixel(origin), cell = pixel / 16;
        // For tiles only the mask and the source layer count, not the excluder or the ignore list.
        auto admits = [&](const PixelCollider* c) { return c->CanCollideWith(filter.mask, filter.sourceLayer); };
        auto hitTile = [&] {
            Tile* tile = tiles.GetTile(cell.x, cell.y);
            return tile && ray.Hit(tile->PixelColliders, admits);
        };
        // The loop looks only at cells that the ray newly enters, so the one it starts in must be
        // tested first.
        hitTile();
        ScratchList<PixelColliderStepData> steps;
        PixelMovementGenerator(ray.PixelsToMove(), steps.list);
        for (const PixelColliderStepData& step : steps.list) {
            pixel += step.deltaPos;
            if (pixel / 16 == cell) continue;
            cell = pixel / 16;
            // The side that counts is the one through which the ray came into the cell.
            if (hitTile() && !ray.nearest->OtherPixelCollider->NormalModifier)
                ray.nearest->Normal = (-step.deltaPos).ToVector2();
        }
    }
    if (collideWithRigidbodies) {
        // The full length of the ray, to which the fractions returned below relate.
        float length = Vector2::Distance(origin, ray.End());
        auto admits = [&](const PixelCollider* collider) { return filter.Admits(collider); };
        auto hitRigidbody = [&](const OrvikDynamicTree::TreeRayCastInput& input, SpeculativeRigidbody* rigidbody) {
            // Without a nearer hit the ray keeps its present reach.
            if (!filter.Admits(rigidbody) || !ray.Hit(rigidbody->PixelColliders, admits)) return input.maxFraction;
            ray.nearest->SpeculativeRigidbody = rigidbody;
            // Shortens the ray to the new hit, so that bodies beyond it can be passed over. A
            // contact 2 units away on a ray of 8 gives 0.25.
            return Vector2::Distance(origin, ray.nearest->Contact) / length;
        };
        m_trees->RayCast({origin, ray.End()}, CollidesWithProjectiles(filter.mask, filter.sourceLayer), hitRigidbody);
    }
    // The move is needed because nearest is a member of a local object, which a return doesn't
    // move by itself.
    return std::move(ray.nearest);
}

bool PhysicsEngine::Raycast(Vector2 unitOrigin, Vector2 direction, float dist, std::unique_ptr<RaycastResult>& result,
                            bool collideWithTiles, bool collideWithRigidbodies, int rayMask,
                            std::optional<CollisionLayer> sourceLayer, bool collideWithTriggers,
                            const Excluder& rigidbodyExcluder, SpeculativeRigidbody* ignoreRigidbody) {
    // The one body to ignore is passed as a list with a single entry, so both public forms can
    // share DoRaycast.
    CastFilter filter{rayMask, sourceLayer, collideWithTriggers, rigidbodyExcluder, {&ignoreRigidbody, 1}};
    RaycastResult::Pool.Free(result);
    result = DoRaycast(unitOrigin, direction, dist, collideWithTiles, collideWithRigidbodies, filter);
    return result != nullptr;
}

bool PhysicsEngine::RaycastWithIgnores(Vector2 unitOrigin, Vector2 direction, float dist,
                                       std::unique_ptr<RaycastResult>& result, bool collideWithTiles,
                                       bool collideWithRigidbodies, int rayMask,
                                       std::optional<CollisionLayer> sourceLayer, bool collideWithTriggers,
                                       const Excluder& rigidbodyExcluder, const Bodies& ignoreList) {
    CastFilter filter{rayMask, sourceLayer, collideWithTriggers, rigidbodyExcluder, ignoreList};
    // Freed before the new result is assigned, since the assignment would destroy the old one
    // instead of pooling it.
    RaycastResult::Pool.Free(result);
    result = DoRaycast(unitOrigin, direction, dist, collideWithTiles, collideWithRigidbodies, filter);
    return result != nullptr;
}

// Leaves projectiles out and doesn't check whether a body is enabled. The search box has a margin,
// so the callback may also get bodies just outside the given area. It returns true to go on and
// false to stop.
void PhysicsEngine::Query(Vector2 worldMin, Vector2 worldMax,
                          const std::function<bool(SpeculativeRigidbody*)>& callback) {
    m_trees->Query(GetSafeB2AABB({UnitToPixel(worldMin), UnitToPixel(worldMax)}), false, callback);
}
