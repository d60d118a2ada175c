#include "physics/SpeculativeRigidbody.h"

#include "physics/PixelCollider.h"
#include "render/spkBaseSprite.h"

CLASS(SpeculativeRigidbody, OrvikBehaviour, CollideWithTileMap, CollideWithOthers, Velocity, CapVelocity, MaxVelocity,
      ForceAlwaysUpdate, CanPush, CanBePushed, PushSpeedModifier, CanCarry, CanBeCarried, ForceCarriesRigidbodies,
      PreventPiercing, SkipEmptyColliders, SPKSprite, RegenerateColliders, RecheckTriggers, UpdateCollidersOnRotation,
      UpdateCollidersOnScale, AxialScale, IgnorePixelGrid, PixelColliders);

PixelCollider* SpeculativeRigidbody::PrimaryPixelCollider() const {
    return PixelColliders.empty() ? nullptr : PixelColliders.front();
}

Vector2 SpeculativeRigidbody::GetUnitCenter(ColliderType preferredCollider) const {
    PixelCollider* collider = GetPixelCollider(preferredCollider);
    return collider ? collider->UnitCenter() : UnitCenter();
}

Vector2 SpeculativeRigidbody::UnitPoint(float x, float y) const {
    PixelCollider* collider = PrimaryPixelCollider();
    if (!collider) return m_position.UnitPosition();
    Vector2 size = collider->UnitDimensions();
    return collider->UnitBottomLeft() + Vector2(size.x * x, size.y * y);
}

void SpeculativeRigidbody::Initialize() { NotBuiltYet(); }
void SpeculativeRigidbody::Reinitialize() { NotBuiltYet(); }
void SpeculativeRigidbody::ForceRegenerate(std::optional<bool> allowRotation, std::optional<bool> allowScale) {
    NotBuiltYet();
}
void SpeculativeRigidbody::Cleanup() { NotBuiltYet(); }
void SpeculativeRigidbody::SetPosition(const ::Position& position) { NotBuiltYet(); }
void SpeculativeRigidbody::UpdateColliderPositions() { NotBuiltYet(); }
void SpeculativeRigidbody::AlignWithRigidbodyBottomLeft(SpeculativeRigidbody* otherRigidbody) { NotBuiltYet(); }
void SpeculativeRigidbody::AlignWithRigidbodyBottomCenter(SpeculativeRigidbody* otherRigidbody,
                                                          std::optional<IntVector2> pixelOffset) {
    NotBuiltYet();
}
PixelCollider* SpeculativeRigidbody::HitboxPixelCollider() const { return NotBuiltYet(); }
PixelCollider* SpeculativeRigidbody::GroundPixelCollider() const { return NotBuiltYet(); }
PixelCollider* SpeculativeRigidbody::GetPixelCollider(ColliderType preferredCollider) const { return NotBuiltYet(); }
PixelCollider* SpeculativeRigidbody::operator[](CollisionLayer layer) const { return NotBuiltYet(); }
bool SpeculativeRigidbody::ContainsPoint(Vector2 point, int mask, bool collideWithTriggers) const {
    return NotBuiltYet();
}
bool SpeculativeRigidbody::ContainsPixel(IntVector2 pixel, int mask, bool collideWithTriggers) const {
    return NotBuiltYet();
}
void SpeculativeRigidbody::FlagCellsOccupied() { NotBuiltYet(); }
bool SpeculativeRigidbody::IsSimpleProjectile() const { return NotBuiltYet(); }
void SpeculativeRigidbody::AddCollisionLayerOverride(int mask) { NotBuiltYet(); }
void SpeculativeRigidbody::RemoveCollisionLayerOverride(int mask) { NotBuiltYet(); }
void SpeculativeRigidbody::AddCollisionLayerIgnoreOverride(int mask) { NotBuiltYet(); }
void SpeculativeRigidbody::RemoveCollisionLayerIgnoreOverride(int mask) { NotBuiltYet(); }
bool SpeculativeRigidbody::CanCollideWith(SpeculativeRigidbody* otherRigidbody) const { return NotBuiltYet(); }
void SpeculativeRigidbody::RegisterSpecificCollisionException(SpeculativeRigidbody* specRigidbody) { NotBuiltYet(); }
bool SpeculativeRigidbody::IsSpecificCollisionException(SpeculativeRigidbody* specRigidbody) const {
    return NotBuiltYet();
}
void SpeculativeRigidbody::DeregisterSpecificCollisionException(SpeculativeRigidbody* specRigidbody) { NotBuiltYet(); }
void SpeculativeRigidbody::ClearSpecificCollisionExceptions() { NotBuiltYet(); }
void SpeculativeRigidbody::RegisterTemporaryCollisionException(SpeculativeRigidbody* specRigidbody, float minTime,
                                                               std::optional<float> maxTime) {
    NotBuiltYet();
}
bool SpeculativeRigidbody::IsTemporaryCollisionException(SpeculativeRigidbody* specRigidbody) const {
    return NotBuiltYet();
}
void SpeculativeRigidbody::DeregisterTemporaryCollisionException(SpeculativeRigidbody* specRigidbody) { NotBuiltYet(); }
void SpeculativeRigidbody::RegisterGhostCollisionException(SpeculativeRigidbody* specRigidbody) { NotBuiltYet(); }
bool SpeculativeRigidbody::IsGhostCollisionException(SpeculativeRigidbody* specRigidbody) const {
    return NotBuiltYet();
}
void SpeculativeRigidbody::DeregisterGhostCollisionException(SpeculativeRigidbody* specRigidbody) { NotBuiltYet(); }
void SpeculativeRigidbody::RegisterCarriedRigidbody(SpeculativeRigidbody* specRigidbody) { NotBuiltYet(); }
void SpeculativeRigidbody::DeregisterCarriedRigidbody(SpeculativeRigidbody* specRigidbody) { NotBuiltYet(); }
