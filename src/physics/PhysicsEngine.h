#pragma once
#include "core/CollisionLayer.h"
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"
#include "physics/PixelBox.h"
#include "physics/PixelColliderStepData.h"

class BodyStep;
class BodyTrees;
class ICollidableObject;
class PhysicsEngineTile;
class PixelCollider;
class SolidTileMap;
class TileGrid;
struct CollisionData;
struct LinearCastResult;
struct PointcastResult;
struct RaycastResult;
namespace OrvikDynamicTree {
struct TreeBounds;
}

// The physics world of a level. Once a frame, after all objects were updated, it moves every body in whole pixels, and
// in between it answers what is where. Results come from their pools; who asked gives them back.
class PhysicsEngine : public OrvikBehaviour {
public:
    using Tile = PhysicsEngineTile;
    using Excluder = std::function<bool(SpeculativeRigidbody*)>;
    using Bodies = std::vector<SpeculativeRigidbody*>;
    using Collisions = std::vector<std::unique_ptr<CollisionData>>;

    Ref<SolidTileMap> TileMap;
    int PixelsPerUnit = 16;

    // Once a frame, before any body moves and when all have.
    Event<void()> OnPreRigidbodyMovement;
    Event<void()> OnPostRigidbodyMovement;

    // Null between levels.
    static PhysicsEngine* Instance() { return s_instance; }
    static bool HasInstance() { return static_cast<bool>(s_instance); }
    static void SetInstance(PhysicsEngine* instance) { s_instance = instance; }

    // For the handlers of a contact. Before it counts: the contact as it would be, and whether to pass through instead.
    static inline LinearCastResult* PendingCastResult = nullptr;
    static inline bool SkipCollision = false;
    // After it: whether the body stops on the blocked axes, whether its move ends for this frame, and how it goes on.
    static inline std::optional<bool> CollisionHaltsVelocity;
    static inline bool HaltRemainingMovement = false;
    static inline std::optional<Vector2> PostSliceVelocity;

    // Between units and pixels: the lower left corner of the pixel or its middle, and back by cutting off or rounding.
    float PixelUnitWidth() const { return 1.0f / PixelsPerUnit; }
    float HalfPixelUnitWidth() const { return 0.5f / PixelsPerUnit; }
    static constexpr float PixelToUnit(int pixel) { return pixel / 16.0f; }
    static constexpr Vector2 PixelToUnit(IntVector2 pixel) { return {PixelToUnit(pixel.x), PixelToUnit(pixel.y)}; }
    static constexpr float PixelToUnitMidpoint(int pixel) { return PixelToUnit(pixel) + 0.5f / 16; }
    static constexpr Vector2 PixelToUnitMidpoint(IntVector2 pixel) {
        return {PixelToUnitMidpoint(pixel.x), PixelToUnitMidpoint(pixel.y)};
    }
    static int UnitToPixel(float unit);
    static IntVector2 UnitToPixel(Vector2 unit) { return {UnitToPixel(unit.x), UnitToPixel(unit.y)}; }
    static int UnitRoundToPixel(float unit);
    static IntVector2 UnitRoundToPixel(Vector2 unit) { return {UnitRoundToPixel(unit.x), UnitRoundToPixel(unit.y)}; }

    // Single steps along a line; or as a velocity in units a second crosses the borders between pixels.
    using StepList = std::vector<PixelColliderStepData>;
    static void PixelMovementGenerator(IntVector2 pixelsToMove, StepList& steps);
    static void PixelMovementGenerator(Vector2 remainder, Vector2 velocity, IntVector2 pixelsToMove, StepList& steps);

    PhysicsEngine();
    ~PhysicsEngine() override;
    void WhenCreated() override;
    void WhenDestroyed() override;
    void EachFrameLate() override;

    // Entries may be null.
    const std::vector<Ref<SpeculativeRigidbody>>& AllRigidbodies() const { return m_rigidbodies; }
    void Register(SpeculativeRigidbody* rigidbody);
    void Deregister(SpeculativeRigidbody* rigidbody);
    // At the end of the step that is under way.
    void DeregisterWhenAvailable(SpeculativeRigidbody* rigidbody);
    // After a body got another place by hand.
    static void UpdatePosition(SpeculativeRigidbody* specRigidbody);

    // The first thing on a line. The source is the layer on whose behalf the question is asked.
    bool Raycast(Vector2 unitOrigin, Vector2 direction, float dist, std::unique_ptr<RaycastResult>& result,
                 bool collideWithTiles = true, bool collideWithRigidbodies = true, int rayMask = CollisionMask::All,
                 std::optional<CollisionLayer> sourceLayer = {}, bool collideWithTriggers = false,
                 const Excluder& rigidbodyExcluder = {}, SpeculativeRigidbody* ignoreRigidbody = nullptr);
    bool RaycastWithIgnores(Vector2 unitOrigin, Vector2 direction, float dist, std::unique_ptr<RaycastResult>& result,
                            bool collideWithTiles = true, bool collideWithRigidbodies = true,
                            int rayMask = CollisionMask::All, std::optional<CollisionLayer> sourceLayer = {},
                            bool collideWithTriggers = false, const Excluder& rigidbodyExcluder = {},
                            const Bodies& ignoreList = {});

    // Whether something is at a point; the result is null for a tile.
    bool Pointcast(Vector2 point, SpeculativeRigidbody*& result, bool collideWithTiles = true,
                   bool collideWithRigidbodies = true, int rayMask = CollisionMask::All,
                   std::optional<CollisionLayer> sourceLayer = {}, bool collideWithTriggers = false,
                   const Bodies& ignoreList = {});
    bool Pointcast(IntVector2 point, SpeculativeRigidbody*& result, bool collideWithTiles = true,
                   bool collideWithRigidbodies = true, int rayMask = CollisionMask::All,
                   std::optional<CollisionLayer> sourceLayer = {}, bool collideWithTriggers = false,
                   const Bodies& ignoreList = {});
    // Where chains of points that lie side by side, pointsWidth of them, enter and leave what is solid. The first
    // ignoreTileBoneCount points pass through tiles.
    bool Pointcast(const std::vector<IntVector2>& points, const std::vector<IntVector2>& lastFramePoints,
                   int pointsWidth, std::vector<std::unique_ptr<PointcastResult>>& pointResults,
                   bool collideWithTiles = true, bool collideWithRigidbodies = true, int rayMask = CollisionMask::All,
                   std::optional<CollisionLayer> sourceLayer = {}, bool collideWithTriggers = false,
                   const Excluder& rigidbodyExcluder = {}, int ignoreTileBoneCount = 0, const Bodies& ignoreList = {});
    // Calls back for each body in a box until that answers false.
    void Query(Vector2 worldMin, Vector2 worldMax, const std::function<bool(SpeculativeRigidbody*)>& callback);

    // How far a body gets on its way.
    bool RigidbodyCast(SpeculativeRigidbody* rigidbody, IntVector2 pixelsToMove, std::unique_ptr<CollisionData>& result,
                       bool collideWithTiles = true, bool collideWithRigidbodies = true,
                       std::optional<int> overrideCollisionMask = {}, bool collideWithTriggers = false);
    bool RigidbodyCastWithIgnores(SpeculativeRigidbody* rigidbody, IntVector2 pixelsToMove,
                                  std::unique_ptr<CollisionData>& result, bool collideWithTiles = true,
                                  bool collideWithRigidbodies = true, std::optional<int> overrideCollisionMask = {},
                                  bool collideWithTriggers = false, const Bodies& ignoreList = {});
    // Whether a body overlaps something where it is, or would at another position. The list may be null.
    bool OverlapCast(SpeculativeRigidbody* rigidbody, Collisions* overlappingCollisions = nullptr,
                     bool collideWithTiles = true, bool collideWithRigidbodies = true,
                     std::optional<int> overrideCollisionMask = {}, std::optional<int> ignoreCollisionMask = {},
                     bool collideWithTriggers = false, std::optional<Vector2> overridePosition = {},
                     const Excluder& rigidbodyExcluder = {}, const Bodies& ignoreList = {});
    Bodies GetOverlappingRigidbodies(SpeculativeRigidbody* specRigidbody, std::optional<int> overrideLayerMask = {},
                                     bool includeTriggers = false);
    Bodies GetOverlappingRigidbodies(PixelCollider* pixelCollider, std::optional<int> overrideLayerMask = {},
                                     bool includeTriggers = false);
    std::vector<ICollidableObject*> GetOverlappingCollidableObjects(Vector2 min, Vector2 max,
                                                                    bool collideWithTiles = true,
                                                                    bool collideWithRigidbodies = true,
                                                                    std::optional<int> layerMask = {},
                                                                    bool includeTriggers = false);
    // Lets a body part from all that it overlaps now.
    void RegisterOverlappingGhostCollisionExceptions(SpeculativeRigidbody* specRigidbody,
                                                     std::optional<int> overrideLayerMask = {},
                                                     bool includeTriggers = false);

    // After a cell was changed, or the floor or its tile map as a whole.
    void ClearCachedTile(int x, int y);
    void ClearAllCachedTiles();

private:
    friend class BodyStep;

    // What a body can run into; one of the two is null.
    struct Obstacle {
        SpeculativeRigidbody* rigidbody;
        Tile* tile;
        const std::vector<Ref<PixelCollider>>& colliders;

        Obstacle(SpeculativeRigidbody& rigidbody);
        Obstacle(Tile& tile);
    };

    void InferRegistration(SpeculativeRigidbody* rigidbody);
    void Remove(SpeculativeRigidbody* rigidbody);
    void MoveRigidbodies();
    void SortRigidbodies();
    void EndTriggerCollisions();
    void EndTriggerCollisions(SpeculativeRigidbody* rigidbody);
    void EndGhostExceptions();
    // Bodies may come and go meanwhile.
    template <class Callback>
    void ForEachActiveRigidbody(Callback&& callback);

    // A little more than the pixels.
    static OrvikDynamicTree::TreeBounds GetSafeB2AABB(const PixelBox& box);
    template <class Callback>
    void ForEachTile(const PixelBox& box, Callback&& callback);
    template <class Callback>
    void ForEachOther(const SpeculativeRigidbody* rigidbody, const PixelBox& box, bool includeProjectiles,
                      const Bodies& ignoreList, Callback&& callback);
    static bool CollidesWithProjectiles(int mask, std::optional<CollisionLayer> sourceLayer);
    static bool CollidesWithProjectiles(const SpeculativeRigidbody* specRigidbody);
    static bool CollidesWithProjectiles(const PixelCollider* pixelCollider);

    // The contact of a collider with one of an obstacle's; null when there is none. Without steps it is about where the
    // two are now.
    static std::unique_ptr<CollisionData> SingleCollision(SpeculativeRigidbody* rigidbody, PixelCollider* collider,
                                                          const Obstacle& obstacle, PixelCollider* otherCollider,
                                                          const StepList* stepList, bool doPreCollision);

    struct CastFilter;
    class ChainCaster;
    std::unique_ptr<RaycastResult> DoRaycast(Vector2 origin, Vector2 direction, float dist, bool collideWithTiles,
                                             bool collideWithRigidbodies, const CastFilter& filter);
    bool IsTileAt(IntVector2 pixel, const CastFilter& filter);

    TileGrid& Tiles();

    static inline Ref<PhysicsEngine> s_instance;

    std::vector<Ref<SpeculativeRigidbody>> m_rigidbodies;  // in the order of their steps
    bool m_hasGaps = false;                                // there, where bodies left
    std::vector<Ref<SpeculativeRigidbody>> m_deregisterRigidBodies;
    std::unique_ptr<BodyTrees> m_trees;  // where they are
    std::unique_ptr<TileGrid> m_tiles;
    int m_frameCount = 0;
};
