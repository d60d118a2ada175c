#include "physics/PhysicsEngine.h"

#include "engine/math/Mathf.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngineTile.h"
#include "physics/PixelCollider.h"
#include "physics/PointcastResult.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(PhysicsEngine, OrvikBehaviour, TileMap, PixelsPerUnit);

int PhysicsEngine::UnitToPixel(float unit) { return Mathf::TruncateToInt(unit * 16); }
int PhysicsEngine::UnitRoundToPixel(float unit) { return Mathf::RoundToInt(unit * 16); }

void PhysicsEngine::Register(SpeculativeRigidbody* rigidbody) { NotBuiltYet(); }
void PhysicsEngine::Deregister(SpeculativeRigidbody* rigidbody) { NotBuiltYet(); }
void PhysicsEngine::DeregisterWhenAvailable(SpeculativeRigidbody* rigidbody) { NotBuiltYet(); }
void PhysicsEngine::UpdatePosition(SpeculativeRigidbody* specRigidbody) { NotBuiltYet(); }
bool PhysicsEngine::Raycast(Vector2 unitOrigin, Vector2 direction, float dist, std::unique_ptr<RaycastResult>& result,
                            bool collideWithTiles, bool collideWithRigidbodies, int rayMask,
                            std::optional<CollisionLayer> sourceLayer, bool collideWithTriggers,
                            const Excluder& rigidbodyExcluder, SpeculativeRigidbody* ignoreRigidbody) {
    return NotBuiltYet();
}
bool PhysicsEngine::RaycastWithIgnores(Vector2 unitOrigin, Vector2 direction, float dist,
                                       std::unique_ptr<RaycastResult>& result, bool collideWithTiles,
                                       bool collideWithRigidbodies, int rayMask,
                                       std::optional<CollisionLayer> sourceLayer, bool collideWithTriggers,
                                       const Excluder& rigidbodyExcluder, const Bodies& ignoreList) {
    return NotBuiltYet();
}
bool PhysicsEngine::Pointcast(Vector2 point, SpeculativeRigidbody*& result, bool collideWithTiles,
                              bool collideWithRigidbodies, int rayMask, std::optional<CollisionLayer> sourceLayer,
                              bool collideWithTriggers, const Bodies& ignoreList) {
    return NotBuiltYet();
}
bool PhysicsEngine::Pointcast(IntVector2 point, SpeculativeRigidbody*& result, bool collideWithTiles,
                              bool collideWithRigidbodies, int rayMask, std::optional<CollisionLayer> sourceLayer,
                              bool collideWithTriggers, const Bodies& ignoreList) {
    return NotBuiltYet();
}
bool PhysicsEngine::Pointcast(const std::vector<IntVector2>& points, const std::vector<IntVector2>& lastFramePoints,
                              int pointsWidth, std::vector<std::unique_ptr<PointcastResult>>& pointResults,
                              bool collideWithTiles, bool collideWithRigidbodies, int rayMask,
                              std::optional<CollisionLayer> sourceLayer, bool collideWithTriggers,
                              const Excluder& rigidbodyExcluder, int ignoreTileBoneCount, const Bodies& ignoreList) {
    return NotBuiltYet();
}
void PhysicsEngine::Query(Vector2 worldMin, Vector2 worldMax,
                          const std::function<bool(SpeculativeRigidbody*)>& callback) {
    NotBuiltYet();
}
bool PhysicsEngine::RigidbodyCast(SpeculativeRigidbody* rigidbody, IntVector2 pixelsToMove,
                                  std::unique_ptr<CollisionData>& result, bool collideWithTiles,
                                  bool collideWithRigidbodies, std::optional<int> overrideCollisionMask,
                                  bool collideWithTriggers) {
    return NotBuiltYet();
}
bool PhysicsEngine::RigidbodyCastWithIgnores(SpeculativeRigidbody* rigidbody, IntVector2 pixelsToMove,
                                             std::unique_ptr<CollisionData>& result, bool collideWithTiles,
                                             bool collideWithRigidbodies, std::optional<int> overrideCollisionMask,
                                             bool collideWithTriggers, const Bodies& ignoreList) {
    return NotBuiltYet();
}
bool PhysicsEngine::OverlapCast(SpeculativeRigidbody* rigidbody, Collisions* overlappingCollisions,
                                bool collideWithTiles, bool collideWithRigidbodies,
                                std::optional<int> overrideCollisionMask, std::optional<int> ignoreCollisionMask,
                                bool collideWithTriggers, std::optional<Vector2> overridePosition,
                                const Excluder& rigidbodyExcluder, const Bodies& ignoreList) {
    return NotBuiltYet();
}
PhysicsEngine::Bodies PhysicsEngine::GetOverlappingRigidbodies(SpeculativeRigidbody* specRigidbody,
                                                               std::optional<int> overrideLayerMask,
                                                               bool includeTriggers) {
    return NotBuiltYet();
}
PhysicsEngine::Bodies PhysicsEngine::GetOverlappingRigidbodies(PixelCollider* pixelCollider,
                                                               std::optional<int> overrideLayerMask,
                                                               bool includeTriggers) {
    return NotBuiltYet();
}
std::vector<ICollidableObject*> PhysicsEngine::GetOverlappingCollidableObjects(Vector2 min, Vector2 max,
                                                                               bool collideWithTiles,
                                                                               bool collideWithRigidbodies,
                                                                               std::optional<int> layerMask,
                                                                               bool includeTriggers) {
    return NotBuiltYet();
}
void PhysicsEngine::RegisterOverlappingGhostCollisionExceptions(SpeculativeRigidbody* specRigidbody,
                                                                std::optional<int> overrideLayerMask,
                                                                bool includeTriggers) {
    NotBuiltYet();
}
void PhysicsEngine::ClearAllCachedTiles() { NotBuiltYet(); }
