#pragma once
#include "core/ILevelLoadedListener.h"
#include "core/OrvikBehaviour.h"
#include "engine/core/Enum.h"
#include "physics/ICollidableObject.h"
#include "physics/PixelBox.h"
#include "physics/Position.h"

// Which of a body's colliders is asked for.
ENUM(ColliderType, Any = 0, Ground = 1, HitBox = 2);

class BasicBeamController;
class BeamController;
class PhysicsEngineTile;
enum class CollisionLayer : int;
struct BodyRelations;
struct CollisionData;
namespace OrvikDynamicTree {
struct TreeBounds;
}

// What the physics world knows of a body. Unknown after a level was loaded, until it meets the body again.
enum class SpeculativeRigidbodyRegistrationState : uint8_t {
    Registered = 0,
    DeregisterScheduled = 1,
    Deregistered = 2,
    Unknown = 3
};

// Makes an object take part in the physics: it moves by its velocity, in whole pixels, once a frame, and tells of what
// its colliders meet. A disabled one takes no part. Colliders, positions and sizes are in pixels, 16 to a unit, unless
// the name says Unit.
class SpeculativeRigidbody : public OrvikBehaviour, public ICollidableObject, public ILevelLoadedListener {
public:
    using RegistrationState = SpeculativeRigidbodyRegistrationState;

    SpeculativeRigidbody();
    ~SpeculativeRigidbody() override;

    // What every frame reads of every body comes first, in as little memory as a processor fetches at once.
    Vector2 Velocity;                 // in units a second
    IntVector2 ImpartedPixelsToMove;  // that the next step moves the body by, before its own velocity
    bool ForceAlwaysUpdate = false;
    bool CanPush = false, CanBePushed = false;
    bool CanCarry = false, CanBeCarried = true;
    bool RegenerateColliders = false;  // at the next step
    bool RecheckTriggers = false;
    bool UpdateCollidersOnRotation = false;
    bool UpdateCollidersOnScale = false;
    bool PathMode = false;  // moves towards PathTarget
    // Some collider has such.
    bool HasTriggerCollisions = false;
    bool HasFrameSpecificCollisionExceptions = false;
    RegistrationState PhysicsRegistration = RegistrationState::Deregistered;

private:
    friend class BodyStep;
    friend class PhysicsEngine;
    friend class PixelCollider;

    int8_t SortHash = -1;     // where the world's order puts it
    bool m_isAwake = false;   // enabled on an active object
    bool m_hasMasks = false;  // some collider may follow the frames of a sprite
    bool m_hasTemporaryExceptions = false;
    bool m_isPushing = false;

public:
    Ref<spkBaseSprite> SPKSprite;
    // Once a frame before any body moves.
    Event<void(SpeculativeRigidbody* body)> OnPreMovement;
    // Once a frame, whether or not the body moved.
    Event<void(SpeculativeRigidbody* body, Vector2 unitDelta, IntVector2 pixelDelta)> OnPostRigidbodyMovement;

    // What every frame reads of those that move.
    std::vector<Ref<PixelCollider>> PixelColliders;  // the first one is the primary one
    // For each pixel of a move; who clears validLocation ends it before that pixel.
    Event<void(SpeculativeRigidbody* specRigidbody, IntVector2 prevPixelOffset, IntVector2 pixelOffset,
               bool& validLocation)>
        MovementRestrictor;
    bool CollideWithTileMap = true;
    bool CollideWithOthers = true;  // contacts need it on both bodies
    bool CapVelocity = false;
    bool IgnorePixelGrid = false;  // the object is drawn between pixels
    // Of the step that is under way: the blocked axes, the time that is left, and the pixels that are planned.
    bool CollidedX = false, CollidedY = false;
    float TimeRemaining = 0;
    IntVector2 PixelsToMove;

private:
    ::Position m_position;
    Transform* m_transform = nullptr;            // the object's, at hand
    std::unique_ptr<BodyRelations> m_relations;  // null until there is one
    int proxyId = -1;                            // in the world's tree
    mutable std::optional<bool> m_cachedIsSimpleProjectile;
    bool m_initialized = false;

    // Whether any body may have such; spares the steps in which none has.
    static inline bool s_haveTriggerCollisions = false, s_haveGhostExceptions = false;

public:
    bool ForceCarriesRigidbodies = false;
    Vector2 MaxVelocity;
    float PushSpeedModifier = 1;
    IntVector2 PathTarget;
    float PathSpeed = 0;  // in units a second
    Vector2 AxialScale{1, 1};
    bool SkipEmptyColliders = false;
    bool PreventPiercing = false;  // piercing projectiles stop here

    // Before a contact counts; PhysicsEngine::SkipCollision cancels it.
    Event<void(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider, SpeculativeRigidbody* otherRigidbody,
               PixelCollider* otherPixelCollider)>
        OnPreRigidbodyCollision;
    Event<void(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider, PhysicsEngineTile* tile,
               PixelCollider* tilePixelCollider)>
        OnPreTileCollision;
    // After a contact of any kind but with triggers, then those of one kind.
    Event<void(CollisionData* collisionData)> OnCollision;
    Event<void(CollisionData* rigidbodyCollision)> OnRigidbodyCollision;
    Event<void(CollisionData* tileCollision)> OnTileCollision;
    // When another body (the first one given) gets into a trigger, in each step in which it is there, the first one
    // included, and when it has left. Both bodies are told.
    Event<void(SpeculativeRigidbody* specRigidbody, SpeculativeRigidbody* sourceSpecRigidbody,
               CollisionData* collisionData)>
        OnEnterTrigger, OnTriggerCollision;
    Event<void(SpeculativeRigidbody* specRigidbody, SpeculativeRigidbody* sourceSpecRigidbody)> OnExitTrigger;
    // Without a handler, the path ends at its target.
    Event<void()> OnPathTargetReached;
    Event<void(BeamController* beam)> OnBeamCollision;
    Event<void(BasicBeamController* beam)> OnHitByBeam;

    bool ReflectProjectiles = false, ReflectBeams = false;
    bool BlockBeams = false;
    // Gives another normal to reflect from than that of the contact.
    std::function<Vector2(Vector2 contact, Vector2 normal)> ReflectProjectilesNormalGenerator;
    std::function<Vector2(Vector2 contact, Vector2 normal)> ReflectBeamsNormalGenerator;

    void WhenStarted() override { Initialize(); }
    void WhenEnabled() override { m_isAwake = true; }
    void WhenDisabled() override { m_isAwake = false; }
    void WhenDestroyed() override;
    void OrvikOnLevelWasLoaded() override { PhysicsRegistration = RegistrationState::Unknown; }

    // Takes the position from the transform, makes the colliders and joins the physics world; once.
    void Initialize();
    // After the object was moved by hand: takes the position again.
    void Reinitialize();
    // Makes the colliders again, turned and scaled with the object as asked, or as the body's own fields say.
    void ForceRegenerate(std::optional<bool> allowRotation = {}, std::optional<bool> allowScale = {});
    // Ends all exceptions, pushing and carrying.
    void Cleanup();

    const ::Position& Position() const { return m_position; }
    void SetPosition(const ::Position& position);
    void UpdateColliderPositions();
    void AlignWithRigidbodyBottomLeft(SpeculativeRigidbody* otherRigidbody);
    void AlignWithRigidbodyBottomCenter(SpeculativeRigidbody* otherRigidbody,
                                        std::optional<IntVector2> pixelOffset = {});

    // Null when there is none; the hit box and the preferred one fall back on others.
    PixelCollider* PrimaryPixelCollider() const override;
    PixelCollider* HitboxPixelCollider() const;
    PixelCollider* GroundPixelCollider() const;
    PixelCollider* GetPixelCollider(ColliderType preferredCollider) const;
    PixelCollider* operator[](CollisionLayer layer) const;
    const std::vector<Ref<PixelCollider>>& GetPixelColliders() const override { return PixelColliders; }

    // The rectangle of the primary collider in units, up to its outer edges.
    Vector2 UnitBottomLeft() const { return UnitPoint(0, 0); }
    Vector2 UnitBottomCenter() const { return UnitPoint(0.5f, 0); }
    Vector2 UnitBottomRight() const { return UnitPoint(1, 0); }
    Vector2 UnitCenterLeft() const { return UnitPoint(0, 0.5f); }
    Vector2 UnitCenter() const { return UnitPoint(0.5f, 0.5f); }
    Vector2 UnitCenterRight() const { return UnitPoint(1, 0.5f); }
    Vector2 UnitTopLeft() const { return UnitPoint(0, 1); }
    Vector2 UnitTopCenter() const { return UnitPoint(0.5f, 1); }
    Vector2 UnitTopRight() const { return UnitPoint(1, 1); }
    Vector2 UnitDimensions() const { return UnitTopRight() - UnitBottomLeft(); }
    float UnitLeft() const { return UnitBottomLeft().x; }
    float UnitRight() const { return UnitTopRight().x; }
    float UnitBottom() const { return UnitBottomLeft().y; }
    float UnitTop() const { return UnitTopRight().y; }
    float UnitWidth() const { return UnitDimensions().x; }
    float UnitHeight() const { return UnitDimensions().y; }
    Vector2 GetUnitCenter(ColliderType preferredCollider) const;

    // Whether a collider on one of the mask's layers covers the point.
    bool ContainsPoint(Vector2 point, int mask = 0x7fffffff, bool collideWithTriggers = false) const;
    bool ContainsPixel(IntVector2 pixel, int mask = 0x7fffffff, bool collideWithTriggers = false) const;
    void FlagCellsOccupied();
    // Its only collider is a projectile's that other projectiles pass; as it was when this was first asked.
    bool IsSimpleProjectile() const {
        return m_cachedIsSimpleProjectile ? *m_cachedIsSimpleProjectile : FindWhetherSimpleProjectile();
    }
    // Around all colliders; in units up to the last pixel.
    PixelBox Box() const;
    OrvikDynamicTree::TreeBounds TreeBounds() const;

    // Of all colliders: layers with which they collide, or don't, whatever the layers' own rules say.
    void AddCollisionLayerOverride(int mask);
    void RemoveCollisionLayerOverride(int mask);
    void AddCollisionLayerIgnoreOverride(int mask);
    void RemoveCollisionLayerIgnoreOverride(int mask);
    // Passes through these layers for as long as somebody wants it so; 0 lets go. Two may want the same.
    void IgnoreLayers(const Object* holder, int mask);

    bool CanCollideWith(SpeculativeRigidbody* otherRigidbody) const override;

    // Bodies that this one doesn't collide with: until they are removed again,
    void RegisterSpecificCollisionException(SpeculativeRigidbody* specRigidbody);
    bool IsSpecificCollisionException(SpeculativeRigidbody* specRigidbody) const;
    void DeregisterSpecificCollisionException(SpeculativeRigidbody* specRigidbody);
    void ClearSpecificCollisionExceptions();
    // for a time in seconds, and then until they have parted, but no longer than maxTime,
    void RegisterTemporaryCollisionException(SpeculativeRigidbody* specRigidbody, float minTime = 0.01f,
                                             std::optional<float> maxTime = {});
    bool IsTemporaryCollisionException(SpeculativeRigidbody* specRigidbody) const;
    void DeregisterTemporaryCollisionException(SpeculativeRigidbody* specRigidbody);
    // or until they have parted.
    void RegisterGhostCollisionException(SpeculativeRigidbody* specRigidbody);
    bool IsGhostCollisionException(SpeculativeRigidbody* specRigidbody) const;
    void DeregisterGhostCollisionException(SpeculativeRigidbody* specRigidbody);
    // Whether the two have colliders that touch and aren't meant to pass each other.
    bool IsTouching(const SpeculativeRigidbody* specRigidbody) const;

    // Bodies that move along with this one.
    void RegisterCarriedRigidbody(SpeculativeRigidbody* specRigidbody);
    void DeregisterCarriedRigidbody(SpeculativeRigidbody* specRigidbody);
    const std::vector<Ref<SpeculativeRigidbody>>& CarriedRigidbodies() const;

    bool HasUnresolvedTriggerCollisions() const;

private:
    // At shares of the primary collider's width and height.
    Vector2 UnitPoint(float x, float y) const;
    void AlignWith(Vector2 mine, Vector2 target);
    bool FindWhetherSimpleProjectile() const;
    PixelCollider* FindEnabledCollider(int mask, bool skipsEmpty = false) const;
    void PlaceAtTransform(PixelCollider* collider);
    void JoinWorld();
    BodyRelations& Relations();

    // The physics world's: before each step, and after it.
    bool NeedsPreparation() const {
        return RegenerateColliders || UpdateCollidersOnRotation || UpdateCollidersOnScale || m_hasMasks ||
               m_hasTemporaryExceptions || HasTriggerCollisions || HasFrameSpecificCollisionExceptions ||
               PhysicsRegistration == RegistrationState::Unknown || !OnPreMovement.IsEmpty();
    }
    void PrepareForStep();
    // Has nothing to do in this frame.
    bool IsIdle() const {
        return Velocity == Vector2::Zero() && ImpartedPixelsToMove == IntVector2::Zero() && !ForceAlwaysUpdate &&
               !PathMode && !RecheckTriggers && !m_isPushing && OnPostRigidbodyMovement.IsEmpty() && !IsDepthDirty();
    }
    bool IsDepthDirty() const;
    void TurnAndScaleColliders();
    void UpdateTemporaryCollisionExceptions();
    void ResetTriggerCollisionData();
    void ClearFrameSpecificCollisionExceptions();
    void UpdateGhostCollisionExceptions();

    float LastRotation = 0;  // of the colliders
    Vector2 LastScale;
};
