#include "physics/PixelCollider.h"

#include "engine/math/Mathf.h"
#include "physics/LinearCastResult.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"

CLASS(PixelCollider, Object, Enabled, CollisionLayer, IsTrigger, ColliderGenerationMode, BagleUseFirstFrameOnly,
      SpecifyBagelFrame, BagelColliderNumber, ManualOffsetX, ManualOffsetY, ManualWidth, ManualHeight, ManualRadius,
      ManualDiameter, ManualLeftX, ManualLeftY, ManualRightX, ManualRightY, Sprite);

int PixelCollider::ToCollisionPixel(float value) { return Mathf::RoundToInt(value * 16); }

Ref<PixelCollider> PixelCollider::CreateRectangle(::CollisionLayer layer, int x, int y, int width, int height,
                                                  bool enabled) {
    Ref<PixelCollider> collider = New<PixelCollider>();
    collider->Enabled = enabled;
    collider->CollisionLayer = layer;
    collider->ColliderGenerationMode = PixelColliderGeneration::Manual;
    collider->ManualOffsetX = x;
    collider->ManualOffsetY = y;
    collider->ManualWidth = width;
    collider->ManualHeight = height;
    return collider;
}

void PixelCollider::Regenerate(Transform* transform, bool allowRotation, bool allowScale) { NotBuiltYet(); }
void PixelCollider::RegenerateFromManual(Vector2 position, IntVector2 offset, IntVector2 dimensions, float rotation,
                                         Vector2 scale) {
    NotBuiltYet();
}
void PixelCollider::RegenerateFrom3dCollider(const std::vector<Vector3>& allVertices, Transform* transform,
                                             float rotation, Vector2 scale, bool flipX, bool flipY) {
    NotBuiltYet();
}
void PixelCollider::RegenerateFromBagelCollider(spkBaseSprite* sprite, Transform* transform, float rotation,
                                                Vector2 scale) {
    NotBuiltYet();
}
void PixelCollider::RegenerateFromCircle(Vector2 position, IntVector2 offset, int diameter) { NotBuiltYet(); }
void PixelCollider::RegenerateFromLine(Vector2 position, IntVector2 leftPoint, IntVector2 rightPoint) { NotBuiltYet(); }
void PixelCollider::RegenerateFromVertices(const std::vector<Vector2>& vertices, IntVector2 pixel, float rotation,
                                           Vector2 scale) {
    NotBuiltYet();
}
void PixelCollider::RegenerateEmptyCollider(Transform* transform) { NotBuiltYet(); }
void PixelCollider::SetRotationAndScale(float rotation, Vector2 scale) { NotBuiltYet(); }
bool PixelCollider::CanCollideWith(int mask, std::optional<::CollisionLayer> sourceLayer) const {
    return NotBuiltYet();
}
bool PixelCollider::CanCollideWith(const PixelCollider* otherCollider, bool ignoreFrameSpecificExceptions) const {
    return NotBuiltYet();
}
bool PixelCollider::CanCollideWith(::CollisionLayer collisionLayer) const { return NotBuiltYet(); }
bool PixelCollider::AABBOverlaps(const PixelCollider* otherCollider) const { return NotBuiltYet(); }
bool PixelCollider::AABBOverlaps(const PixelCollider* otherCollider, IntVector2 pixelsToMove) const {
    return NotBuiltYet();
}
bool PixelCollider::AABBOverlaps(IntVector2 pos, IntVector2 dimensions) const { return NotBuiltYet(); }
bool PixelCollider::AABBContainsPixel(IntVector2 pixel) const { return NotBuiltYet(); }
bool PixelCollider::Overlaps(const PixelCollider* otherCollider, IntVector2 otherColliderOffset) const {
    return NotBuiltYet();
}
bool PixelCollider::ContainsPixel(IntVector2 pixel) const { return NotBuiltYet(); }
bool PixelCollider::operator[](IntVector2 pixel) const { return NotBuiltYet(); }
bool PixelCollider::LinearCast(const PixelCollider* otherCollider, IntVector2 pixelsToMove,
                               std::unique_ptr<LinearCastResult>& result) const {
    return NotBuiltYet();
}
bool PixelCollider::LinearCast(const PixelCollider* otherCollider, IntVector2 pixelsToMove,
                               const std::vector<StepData>& stepList, std::unique_ptr<LinearCastResult>& result,
                               bool traverseSlopes, float currentSlope) const {
    return NotBuiltYet();
}
bool PixelCollider::Raycast(Vector2 origin, Vector2 direction, float distance,
                            std::unique_ptr<RaycastResult>& result) const {
    return NotBuiltYet();
}
void PixelCollider::RegisterFrameSpecificCollisionException(SpeculativeRigidbody* mySpecRigidbody,
                                                            PixelCollider* pixelCollider) {
    NotBuiltYet();
}
void PixelCollider::ClearFrameSpecificCollisionExceptions() { NotBuiltYet(); }
TriggerCollisionData& PixelCollider::RegisterTriggerCollision(SpeculativeRigidbody* mySpecRigidbody,
                                                              SpeculativeRigidbody* otherSpecRigidbody,
                                                              PixelCollider* otherPixelCollider) {
    return NotBuiltYet::Empty<TriggerCollisionData>();
}
void PixelCollider::ResetTriggerCollisionData() { NotBuiltYet(); }
