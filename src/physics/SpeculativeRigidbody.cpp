/*
 * Ties a body to its pixel colliders and to its entry in the physics world. Initialize builds the
 * shapes and joins the world, Reinitialize takes over a place that was set on the transform, and
 * PrepareForStep renews shapes and clears data of the last step before the body moves. Colliders
 * lie at the body's pixel plus their own offset, so a change of either has to be passed on to them
 * and then to PhysicsEngine::UpdatePosition. The queries go through PixelColliders in order, and
 * its first entry is the primary collider.
 */
#include "physics/SpeculativeRigidbody.h"

#include "core/Vector2Extensions.h"
#include "physics/BodyRelations.h"
#include "physics/DynamicTree.h"
#include "physics/GameRules.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SolidFloor.h"
#include "render/spkBaseSprite.h"

using CollisionMask::LayerToMask;

CLASS(SpeculativeRigidbody, OrvikBehaviour, CollideWithTileMap, CollideWithOthers, Velocity, CapVelocity, MaxVelocity,
      ForceAlwaysUpdate, CanPush, CanBePushed, PushSpeedModifier, CanCarry, CanBeCarried, ForceCarriesRigidbodies,
      PreventPiercing, SkipEmptyColliders, SPKSprite, RegenerateColliders, RecheckTriggers, UpdateCollidersOnRotation,
      UpdateCollidersOnScale, AxialScale, IgnorePixelGrid, PixelColliders);
SpeculativeRigidbody* OrvikBehaviour::specRigidbody() const { return Sibling(&OrvikCache::specRigidbody); }
void OrvikBehaviour::SetSpecRigidbody(SpeculativeRigidbody* component) {
    SetSibling(&OrvikCache::specRigidbody, component);
}

void SpeculativeRigidbody::Initialize() {
    // Later calls do nothing; Reinitialize is the way to read the transform again.
    if (m_initialized) return;
    if (!SPKSprite) SPKSprite = sprite();
    m_position.SetUnitPosition(transform()->Position());
    // Keeps the first PrepareForStep from taking the starting angle for a turn.
    if (UpdateCollidersOnRotation) LastRotation = transform()->EulerAngles().z;
    ForceRegenerate();
    if (SPKSprite) SPKSprite->UpdateZDepth();
    m_initialized = true;
}

// After the first time the shapes are only moved, not built again.
void SpeculativeRigidbody::Reinitialize() {
    if (!m_initialized) return Initialize();
    m_position.SetUnitPosition(transform()->Position());
    UpdateColliderPositions();
    JoinWorld();
}

// An argument that is left out falls back to the body's own flag.
void SpeculativeRigidbody::ForceRegenerate(std::optional<bool> allowRotation, std::optional<bool> allowScale) {
    for (PixelCollider* collider : PixelColliders) {
        collider->Regenerate(transform(), allowRotation.value_or(UpdateCollidersOnRotation),
                             allowScale.value_or(UpdateCollidersOnScale));
        PlaceAtTransform(collider);
    }
    // The request is met, so PrepareForStep doesn't build the shapes a second time.
    RegenerateColliders = false;
    JoinWorld();
}

// A turned or scaled shape lies elsewhere than the plain one.
void SpeculativeRigidbody::PlaceAtTransform(PixelCollider* collider) {
    // The transform counts here, not m_position: 1.5 units are pixel 24, and an offset of -8 puts
    // the collider at 16.
    collider->SetPosition(::Position(transform()->Position()).PixelPosition() + collider->Offset());
}

// In place of its number in the world's tree. Whoever ends after it, as an item that its owner still used, may move it.
static constexpr int kHasEnded = -2;

void SpeculativeRigidbody::JoinWorld() {
    // A body that has ended must not be registered again.
    if (!PhysicsEngine::HasInstance() || proxyId == kHasEnded) return;
    PhysicsEngine::Instance()->Register(this);
    PhysicsEngine::UpdatePosition(this);
}

void SpeculativeRigidbody::WhenDestroyed() {
    if (PhysicsEngine::HasInstance()) PhysicsEngine::Instance()->Deregister(this);
    // Being negative, it keeps SetPosition away from the tree; being a value of its own, it lets
    // JoinWorld tell an ended body from others.
    proxyId = kHasEnded;
    // Colliders that have met would keep each other.
    for (PixelCollider* collider : PixelColliders) collider->ForgetContacts();
    OrvikBehaviour::WhenDestroyed();
}

void SpeculativeRigidbody::SetPosition(const ::Position& position) {
    m_position = position;
    UpdateColliderPositions();
    // Outside of the tree only the colliders move.
    if (proxyId >= 0) PhysicsEngine::UpdatePosition(this);
}

// The remainder of m_position is left out, so shapes stay on whole pixels.
void SpeculativeRigidbody::UpdateColliderPositions() {
    for (PixelCollider* collider : PixelColliders)
        collider->SetPosition(m_position.PixelPosition() + collider->Offset());
}

// Both points are measured before the move: mine at x 2 and target at x 5 shift the transform by
// 3. Reinitialize then carries the new place to the colliders and the world.
void SpeculativeRigidbody::AlignWith(Vector2 mine, Vector2 target) {
    transform()->SetPosition(Vector2(transform()->Position()) + target - mine);
    Reinitialize();
}

void SpeculativeRigidbody::AlignWithRigidbodyBottomLeft(SpeculativeRigidbody* otherRigidbody) {
    AlignWith(UnitBottomLeft(), otherRigidbody->UnitBottomLeft());
}

void SpeculativeRigidbody::AlignWithRigidbodyBottomCenter(SpeculativeRigidbody* otherRigidbody,
                                                          std::optional<IntVector2> pixelOffset) {
    // The offset is given in pixels: 8 of them are half a unit.
    Vector2 offset = PhysicsEngine::PixelToUnit(pixelOffset.value_or(IntVector2()));
    AlignWith(UnitBottomCenter(), otherRigidbody->UnitBottomCenter() + offset);
}

PixelBox SpeculativeRigidbody::Box() const {
    if (PixelColliders.empty()) {
        Log::Error("Trying to access a TreeBounds for a SpecRigidbody with NO COLLIDERS.");
        return {};
    }
    // Starting with a real box matters, since an empty one would draw its own corner into the
    // result. Disabled colliders count too.
    PixelBox box = PixelColliders[0]->Box();
    for (size_t i = 1; i < PixelColliders.size(); ++i) box = box.Including(PixelColliders[i]->Box());
    return box;
}

OrvikDynamicTree::TreeBounds SpeculativeRigidbody::TreeBounds() const {
    PixelBox box = Box();
    return {PhysicsEngine::PixelToUnit(box.min), PhysicsEngine::PixelToUnit(box.max)};
}

PixelCollider* SpeculativeRigidbody::PrimaryPixelCollider() const {
    return PixelColliders.empty() ? nullptr : PixelColliders.front();
}

// The first match in list order wins; null means that none fits.
PixelCollider* SpeculativeRigidbody::FindEnabledCollider(int mask, bool skipsEmpty) const {
    for (PixelCollider* collider : PixelColliders) {
        bool isSkipped = skipsEmpty && collider->Dimensions() == IntVector2::Zero();
        if (collider->Enabled && !isSkipped && (LayerToMask(collider->CollisionLayer) & mask)) return collider;
    }
    return nullptr;
}

PixelCollider* SpeculativeRigidbody::HitboxPixelCollider() const {
    // The masks are tried by rank, which beats the order of the list: an EnemyHitBox in second
    // place is chosen before a HighObstacle in first.
    for (int mask : {LayerToMask(CollisionLayer::PlayerHitBox, CollisionLayer::EnemyHitBox),
                     LayerToMask(CollisionLayer::BulletBlocker, CollisionLayer::BulletBreakable),
                     LayerToMask(CollisionLayer::HighObstacle), LayerToMask(CollisionLayer::Projectile)})
        if (PixelCollider* collider = FindEnabledCollider(mask, SkipEmptyColliders)) return collider;
    // This last resort may be a disabled collider, or null when there are none.
    return PrimaryPixelCollider();
}

PixelCollider* SpeculativeRigidbody::GroundPixelCollider() const {
    PixelCollider* collider =
        FindEnabledCollider(LayerToMask(CollisionLayer::EnemyCollider, CollisionLayer::EnemyHitBox));
    // May be null, unlike the hitbox of a body with colliders; GetPixelCollider then takes the
    // primary one.
    return collider ? collider : FindEnabledCollider(LayerToMask(CollisionLayer::PlayerCollider));
}

PixelCollider* SpeculativeRigidbody::GetPixelCollider(ColliderType preferredCollider) const {
    PixelCollider* collider = preferredCollider == ColliderType::HitBox   ? HitboxPixelCollider()
                              : preferredCollider == ColliderType::Ground ? GroundPixelCollider()
                                                                          : nullptr;
    return collider ? collider : PrimaryPixelCollider();
}

// Whether the collider is enabled plays no part here.
PixelCollider* SpeculativeRigidbody::operator[](CollisionLayer layer) const {
    auto found = std::ranges::find_if(PixelColliders, [&](PixelCollider* c) { return c->CollisionLayer == layer; });
    return found == PixelColliders.end() ? nullptr : found->Get();
}

Vector2 SpeculativeRigidbody::GetUnitCenter(ColliderType preferredCollider) const {
    PixelCollider* collider = GetPixelCollider(preferredCollider);
    return collider ? collider->UnitCenter() : UnitCenter();
}

// x and y are fractions of the primary collider: for one at (2, 1) that is 1 wide and 2 high,
// (0.5, 0) gives (2.5, 1). A body without colliders answers with its own position.
Vector2 SpeculativeRigidbody::UnitPoint(float x, float y) const {
    PixelCollider* collider = PrimaryPixelCollider();
    if (!collider) return m_position.UnitPosition();
    Vector2 size = collider->UnitDimensions();
    return collider->UnitBottomLeft() + Vector2(size.x * x, size.y * y);
}

bool SpeculativeRigidbody::ContainsPoint(Vector2 point, int mask, bool collideWithTriggers) const {
    return ContainsPixel(PhysicsEngine::UnitToPixel(point), mask, collideWithTriggers);
}

// Triggers are passed over unless they are asked for, even when their layer fits the mask.
bool SpeculativeRigidbody::ContainsPixel(IntVector2 pixel, int mask, bool collideWithTriggers) const {
    return std::ranges::any_of(PixelColliders, [&](const PixelCollider* collider) {
        return (collideWithTriggers || !collider->IsTrigger) && collider->CanCollideWith(mask) &&
               collider->ContainsPixel(pixel);
    });
}

void SpeculativeRigidbody::FlagCellsOccupied() {
    SolidFloor* floor = GameRules::CurrentFloor();
    PixelCollider* collider = PrimaryPixelCollider();
    if (!floor || !collider) return;
    // Both end cells are included, so a body from cell (3, 5) to (4, 5) flags two.
    IntVector2 first = ToIntVector2(collider->UnitBottomLeft()), last = ToIntVector2(collider->UnitTopRight());
    for (int x = first.x; x <= last.x; ++x)
        for (int y = first.y; y <= last.y; ++y) floor->FlagOccupied({x, y});
}

bool SpeculativeRigidbody::FindWhetherSimpleProjectile() const {
    // The size is tested first, which makes the access to entry 0 valid. The answer is stored and
    // doesn't follow later changes by itself.
    m_cachedIsSimpleProjectile = PixelColliders.size() == 1 &&
                                 PixelColliders[0]->CollisionLayer == CollisionLayer::Projectile &&
                                 !GameRules::IsHitByProjectiles(*this);
    return *m_cachedIsSimpleProjectile;
}

// Bits are not counted: when two callers add the same layer, one removal takes it away for both.
// The same holds for the ignore masks below.
void SpeculativeRigidbody::AddCollisionLayerOverride(int mask) {
    for (PixelCollider* collider : PixelColliders) collider->CollisionLayerCollidableOverride |= mask;
}
void SpeculativeRigidbody::RemoveCollisionLayerOverride(int mask) {
    for (PixelCollider* collider : PixelColliders) collider->CollisionLayerCollidableOverride &= ~mask;
}
void SpeculativeRigidbody::AddCollisionLayerIgnoreOverride(int mask) {
    for (PixelCollider* collider : PixelColliders) collider->CollisionLayerIgnoreOverride |= mask;
}
void SpeculativeRigidbody::RemoveCollisionLayerIgnoreOverride(int mask) {
    for (PixelCollider* collider : PixelColliders) collider->CollisionLayerIgnoreOverride &= ~mask;
}

// One contact that is not yet notified is enough. With no contacts at all, only RecheckTriggers
// makes this true.
bool SpeculativeRigidbody::HasUnresolvedTriggerCollisions() const {
    return RecheckTriggers || std::ranges::any_of(PixelColliders, [](PixelCollider* collider) {
               return !std::ranges::all_of(collider->TriggerCollisions(), &TriggerCollisionData::Notified);
           });
}

void SpeculativeRigidbody::ResetTriggerCollisionData() {
    // Worked out anew from what the colliders still hold after their reset, because PrepareForStep
    // skips this method while the flag is false.
    HasTriggerCollisions = false;
    for (PixelCollider* collider : PixelColliders) {
        collider->ResetTriggerCollisionData();
        HasTriggerCollisions = HasTriggerCollisions || !collider->TriggerCollisions().empty();
    }
}

void SpeculativeRigidbody::ClearFrameSpecificCollisionExceptions() {
    for (PixelCollider* collider : PixelColliders) collider->ClearFrameSpecificCollisionExceptions();
    HasFrameSpecificCollisionExceptions = false;
}

bool SpeculativeRigidbody::IsDepthDirty() const { return SPKSprite && SPKSprite->IsZDepthDirty; }

void SpeculativeRigidbody::PrepareForStep() {
    // A requested rebuild comes first, so that the steps below work on the new shapes.
    if (RegenerateColliders) ForceRegenerate();
    // Rotation is compared at each step, while scale alone is looked at only after the transform
    // has changed.
    if (UpdateCollidersOnRotation || (UpdateCollidersOnScale && transform()->HasChanged())) TurnAndScaleColliders();
    if (m_hasTemporaryExceptions) UpdateTemporaryCollisionExceptions();
    for (PixelCollider* collider : PixelColliders) {
        // Set by RegenerateFromBagelCollider; bodies without frame masks leave at once.
        if (!m_hasMasks) break;
        if (!collider->FollowsFrames() || !collider->HasOutdatedFrame()) continue;
        collider->RegenerateFromBagelCollider(collider->Sprite, transform(), collider->Rotation());
        // The new frame may have another offset and size, so the collider is placed again before
        // the world hears of it.
        PlaceAtTransform(collider);
        PhysicsEngine::UpdatePosition(this);
    }
    if (HasTriggerCollisions) ResetTriggerCollisionData();
    if (HasFrameSpecificCollisionExceptions) ClearFrameSpecificCollisionExceptions();
    // Comes last, so that handlers find renewed shapes and cleared contacts.
    if (!OnPreMovement.IsEmpty()) OnPreMovement(this);
}

void SpeculativeRigidbody::TurnAndScaleColliders() {
    float rotation = UpdateCollidersOnRotation ? transform()->EulerAngles().z : 0;
    Vector2 scale = UpdateCollidersOnScale ? AxialScale * Vector2(transform()->LocalScale()) : Vector2::One();
    // A mirrored sprite has a negative scale, and only its size matters here: -1 counts as 1.
    if (SPKSprite) scale = scale * Abs(Vector2(SPKSprite->_scale));
    // Cleared before the early return, so that a change which leaves the scale alone isn't looked
    // at again.
    transform()->ClearChanged();
    bool isTurned = UpdateCollidersOnRotation && rotation != LastRotation;
    if (!isTurned && !(UpdateCollidersOnScale && scale != LastScale)) return;

    LastRotation = rotation;
    LastScale = scale;
    // The base masks are kept and only turned and scaled. That can change the offsets, so the
    // positions and the tree have to follow in this order.
    for (PixelCollider* collider : PixelColliders) collider->SetRotationAndScale(rotation, scale);
    UpdateColliderPositions();
    PhysicsEngine::UpdatePosition(this);
}
