/*
 * Tells what lies at a single pixel, and where chains of points enter and leave solid things. For
 * chains, ChainCaster first collects the nearby bodies, then samples each segment and compares the
 * sample with whether that chain was inside before. A change is followed by a ray that finds the
 * exact border, and its hit becomes a PointcastResult. The samples must be taken in order along
 * each chain, because the inside state carries over from one to the next.
 */
#include "physics/CastFilter.h"

#include "physics/BodyTrees.h"
#include "physics/PhysicsEngineTile.h"
#include "physics/PixelCollider.h"
#include "physics/PointcastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "physics/TileGrid.h"

bool PhysicsEngine::IsTileAt(IntVector2 pixel, const CastFilter& filter) {
    // A cell is 16 pixels wide, so pixel 35 is looked up in column 2. The tile's colliders must
    // then also be at the pixel itself.
    Tile* tile = Tiles().GetTile(pixel.x / 16, pixel.y / 16);
    return tile && filter.IsAt(pixel, tile->PixelColliders);
}

bool PhysicsEngine::Pointcast(Vector2 point, SpeculativeRigidbody*& result, bool collideWithTiles,
                              bool collideWithRigidbodies, int rayMask, std::optional<CollisionLayer> sourceLayer,
                              bool collideWithTriggers, const Bodies& ignoreList) {
    return Pointcast(UnitToPixel(point), result, collideWithTiles, collideWithRigidbodies, rayMask, sourceLayer,
                     collideWithTriggers, ignoreList);
}

bool PhysicsEngine::Pointcast(IntVector2 point, SpeculativeRigidbody*& result, bool collideWithTiles,
                              bool collideWithRigidbodies, int rayMask, std::optional<CollisionLayer> sourceLayer,
                              bool collideWithTriggers, const Bodies& ignoreList) {
    CastFilter filter{rayMask, sourceLayer, collideWithTriggers, {}, ignoreList};
    result = nullptr;
    // A tile answers before any body is looked at. True with a null result therefore means that a
    // tile was hit.
    if (collideWithTiles && IsTileAt(point, filter)) return true;
    if (!collideWithRigidbodies) return false;
    bool includeProjectiles = CollidesWithProjectiles(rayMask, sourceLayer);
    m_trees->Query(GetSafeB2AABB({point, point}), includeProjectiles, [&](SpeculativeRigidbody* rigidbody) {
        if (rigidbody->IsEnabled() && !filter.IsIgnored(rigidbody) && filter.IsAt(point, rigidbody->PixelColliders))
            result = rigidbody;
        // Ends the query at the first match. If several bodies cover the point, the order of the
        // search decides which one is returned.
        return result == nullptr;
    });
    return result != nullptr;
}

// Follows chains of points that lie side by side.
class PhysicsEngine::ChainCaster {
public:
    // The points are stored bone by bone, with one point per chain, so point i belongs to chain i
    // % width and is followed by i + width. With a width of 2, point 5 is bone 2 of chain 1. The
    // filter and both point lists are kept by reference and must outlive the caster.
    ChainCaster(PhysicsEngine& world, const CastFilter& filter, const std::vector<IntVector2>& points,
                const std::vector<IntVector2>& lastFramePoints, int width, bool collideWithTiles,
                bool collideWithRigidbodies, int ignoreTileBoneCount)
        : m_world(world),
          m_filter(filter),
          m_points(points),
          m_lastFramePoints(lastFramePoints),
          m_width(width),
          m_collideWithTiles(collideWithTiles),
          m_collideWithRigidbodies(collideWithRigidbodies),
          m_ignoreTileBoneCount(ignoreTileBoneCount) {}

    void Run(std::vector<std::unique_ptr<PointcastResult>>& results) {
        int count = static_cast<int>(m_points.size());
        // FindRigidbodies reads the first point, so there must be one.
        if (m_collideWithRigidbodies && count > 0) FindRigidbodies();
        m_isInside.list.assign(m_width, false);
        // With no more points than the width there is no segment, and so no result.
        for (int i = 0; i + m_width < count; ++i) {
            Sample(i, 0, results);
            Sample(i, 0.5f, results);
            // The end of a segment is normally sampled as the start of the next. Only the last
            // segments have none after them: with 6 points and a width of 2, those from points 2
            // and 3.
            if (i >= count - 2 * m_width) Sample(i, 1, results);
        }
        if (m_width > 1) Merge(results);
    }

private:
    // One pixel's diagonal, about 0.088 units. It is added to the rays so that they reach beyond
    // the midpoint of their target pixel.
    static constexpr float kPixelDiagonal = 1.41421356f / 16;

    void FindRigidbodies() {
        PixelBox box{m_points[0], m_points[0]};
        // One box around all the points allows a single query for the whole run, instead of one
        // per sample.
        for (IntVector2 point : m_points) box = box.Including({point, point});
        bool includeProjectiles = CollidesWithProjectiles(m_filter.mask, m_filter.sourceLayer);
        m_world.m_trees->Query(GetSafeB2AABB(box), includeProjectiles, [&](SpeculativeRigidbody* rigidbody) {
            auto isNear = [&](const PixelCollider* collider) {
                return m_filter.Admits(collider) && collider->Box().Overlaps(box);
            };
            if (m_filter.Admits(rigidbody) && std::ranges::any_of(rigidbody->PixelColliders, isNear))
                m_rigidbodies.list.push_back(rigidbody);
            return true;
        });
    }

    void Sample(int i, float fraction, std::vector<std::unique_ptr<PointcastResult>>& results) {
        IntVector2 pixel = Between(m_points, i, fraction);
        bool isInside = m_isInside.list[i % m_width];
        // Only a change matters. If the ray for it finds no border, the state stays as it was and
        // the next sample tries again.
        if (IsSolid(pixel, i) == isInside) return;
        // At the start of a segment the border lies in the one before.
        int segment = fraction == 0 ? i - m_width : i;
        if (isInside) {
            // If something lies between this place and the one in the last frame, the chain still
            // counts as inside.
            if (!HasPassed(i, fraction, pixel)) Leave(i, segment, results);
        } else if (segment >= 0) {
            Enter(i, segment, PixelToUnitMidpoint(m_points[segment]), segment + m_width, results);
        } else {
            // A chain that begins inside something has no segment before it to cast along. The ray
            // then comes from the first point of the last frame, if there is one.
            IntVector2 from = m_lastFramePoints.empty() ? m_points[0] : m_lastFramePoints[0];
            Enter(i, 0, PixelToUnitMidpoint(from), 0, results);
        }
    }

    void Enter(int i, int point, Vector2 from, int target, std::vector<std::unique_ptr<PointcastResult>>& results) {
        Vector2 way = PixelToUnitMidpoint(m_points[target]) - from;
        if (Cast(from, way, way.Magnitude() + kPixelDiagonal, target)) Add(HitDirection::Forward, i, point, results);
    }

    // Casts back from the segment's end towards its start, so that the ray meets the far side from
    // outside. It reaches nine times as far as the segment and the diagonal together: about 9.8
    // units for a segment of 1.
    void Leave(int i, int segment, std::vector<std::unique_ptr<PointcastResult>>& results) {
        int end = segment + m_width;
        Vector2 from = PixelToUnitMidpoint(m_points[end]), way = PixelToUnitMidpoint(m_points[segment]) - from;
        if (Cast(from, way, (way.Magnitude() + kPixelDiagonal) * 3 * 3, segment))
            Add(HitDirection::Backward, i, end, results);
    }

    // Whether there is something between this place of the chain and where it was in the last frame.
    bool HasPassed(int i, float fraction, IntVector2 pixel) {
        // The last frame's chain may have been shorter, and then there is nothing to compare with.
        if (i + m_width >= static_cast<int>(m_lastFramePoints.size())) return false;
        Vector2 from = PixelToUnitMidpoint(Between(m_lastFramePoints, i, fraction));
        Vector2 way = PixelToUnitMidpoint(pixel) - from;
        bool hasPassed = Cast(from, way, way.Magnitude() + kPixelDiagonal, i);
        // Only the yes or no is needed here, so the hit goes back to the pool at once.
        RaycastResult::Pool.Free(m_hit);
        return hasPassed;
    }

    // Leaves its hit in m_hit, which Add must take or HasPassed must free before the next cast.
    // Tiles count only from point m_ignoreTileBoneCount on: with 3, points 0 to 2 ignore them.
    bool Cast(Vector2 from, Vector2 direction, float dist, int point) {
        m_hit = m_world.DoRaycast(from, direction, dist, m_collideWithTiles && point >= m_ignoreTileBoneCount,
                                  m_collideWithRigidbodies, m_filter);
        return m_hit != nullptr;
    }

    void Add(HitDirection direction, int i, int point, std::vector<std::unique_ptr<PointcastResult>>& results) {
        results.push_back(PointcastResult::Pool.Allocate());
        results.back()->SetAll(direction, point, point / m_width, std::move(m_hit));
        // From here on the chain's samples look for the opposite border.
        m_isInside.list[i % m_width] = direction == HitDirection::Forward;
    }

    IntVector2 Between(const std::vector<IntVector2>& points, int i, float fraction) const {
        return UnitToPixel(
            Vector2::Lerp(PixelToUnitMidpoint(points[i]), PixelToUnitMidpoint(points[i + m_width]), fraction));
    }

    bool IsSolid(IntVector2 pixel, int i) const {
        // Tiles are looked up directly, while bodies come only from the list made at the start of
        // the run.
        if (m_collideWithTiles && i >= m_ignoreTileBoneCount && m_world.IsTileAt(pixel, m_filter)) return true;
        return std::ranges::any_of(m_rigidbodies.list, [&](const SpeculativeRigidbody* rigidbody) {
            return m_filter.IsAt(pixel, rigidbody->PixelColliders);
        });
    }

    // Keeps where the first chain enters something and where the last one leaves it.
    static void Merge(std::vector<std::unique_ptr<PointcastResult>>& results) {
        // The loop below needs the results of one bone next to each other. A stable sort keeps
        // equal ones in the order in which they were sampled.
        std::ranges::stable_sort(results, [](const auto& a, const auto& b) { return a->CompareTo(*b) < 0; });
        int inside = 0;
        for (size_t i = 0; i < results.size();) {
            size_t first = i;
            int bone = results[i]->boneIndex, before = inside;
            // Counts how many chains are inside, with +1 for each entry and -1 for each exit of
            // this bone.
            for (; i < results.size() && results[i]->boneIndex == bone; ++i)
                inside += results[i]->hitDirection == HitDirection::Forward ? 1 : -1;
            // Keeps a bone if the count rises from 0 or ends at 0. If two chains enter at bones 2
            // and 3 and leave at 5 and 6, the count runs 1, 2, 1, 0, and only bones 2 and 6 stay.
            // Of a kept bone only the first result remains.
            bool isKept = (before == 0 && inside >= 1) || (before >= 0 && inside == 0);
            for (size_t dropped = isKept ? first + 1 : first; dropped < i; ++dropped)
                PointcastResult::Pool.Free(results[dropped]);
        }
        std::erase(results, nullptr);
    }

    PhysicsEngine& m_world;
    const CastFilter& m_filter;
    const std::vector<IntVector2>&m_points, &m_lastFramePoints;
    int m_width;
    bool m_collideWithTiles, m_collideWithRigidbodies;
    int m_ignoreTileBoneCount;
    ScratchList<SpeculativeRigidbody*> m_rigidbodies;  // near the chains
    ScratchList<uint8_t> m_isInside;                   // by chain
    // Holds a ray's hit between Cast and its use.
    std::unique_ptr<RaycastResult> m_hit;
};

// pointsWidth must be at least 1, since point indices are divided by it.
bool PhysicsEngine::Pointcast(const std::vector<IntVector2>& points, const std::vector<IntVector2>& lastFramePoints,
                              int pointsWidth, std::vector<std::unique_ptr<PointcastResult>>& pointResults,
                              bool collideWithTiles, bool collideWithRigidbodies, int rayMask,
                              std::optional<CollisionLayer> sourceLayer, bool collideWithTriggers,
                              const Excluder& rigidbodyExcluder, int ignoreTileBoneCount, const Bodies& ignoreList) {
    // Clearing the list alone would destroy the old results instead of giving them back to the
    // pool.
    for (std::unique_ptr<PointcastResult>& result : pointResults) PointcastResult::Pool.Free(result);
    pointResults.clear();
    CastFilter filter{rayMask, sourceLayer, collideWithTriggers, rigidbodyExcluder, ignoreList};
    ChainCaster(*this, filter, points, lastFramePoints, pointsWidth, collideWithTiles, collideWithRigidbodies,
                ignoreTileBoneCount)
        .Run(pointResults);
    return !pointResults.empty();
}
