#pragma once
#include "core/CollisionLayer.h"
#include "engine/math/Bounds.h"
#include "world/debris/DebrisDirectionalAnimationInfo.h"
#include "world/debris/EphemeralObject.h"

class CellData;
class Dungeon;
class GoopDefinition;
class MinorBreakableGroupManager;
class PixelCollider;
class spkSprite;
class spkSpriteAnimationClip;

ENUM(DebrisObjectDebrisFollowupAction, None = 0, FollowupAnimation = 1, GroundedAnimation = 2, GroundedSprite = 3,
     StopAnimationOnGrounded = 4);

// How room decoration may vary a piece that it places.
struct DebrisPlacementOptions {
    bool canBeRotated = false;
    bool canBeFlippedHorizontally = false;
    bool canBeFlippedVertically = false;
};

// A loose thing that flies when it is thrown, bounces, slides and comes to rest: shell casings, shards, corpses, and
// the guns and items that lie on the floor. Its place is a point of the floor and a height above that.
class DebrisObject : public EphemeralObject {
public:
    using DebrisFollowupAction = DebrisObjectDebrisFollowupAction;

    static constexpr float ACCURATE_DEBRIS_THRESHOLD = 0.25f;

    std::string audioEventName;  // at each bounce
    bool IsCorpse = false;
    bool playAnimationOnTrigger = false;
    bool usesDirectionalFallAnimations = false;
    DebrisDirectionalAnimationInfo directionalAnimationData;
    bool breaksOnFall = true;
    float breakOnFallChance = 1;
    bool changesCollisionLayer = false;
    CollisionLayer groundedCollisionLayer = CollisionLayer::LowObstacle;
    // After the launch or the landing, with the name of a clip or of a sprite.
    DebrisFollowupAction followupBehavior = DebrisFollowupAction::None;
    std::string followupIdentifier;
    bool collisionStopsBullets = false;
    bool animatePitFall = false;
    bool pitFallSplash = false;
    float inertialMass = 1;      // divides every force
    float motionMultiplier = 1;  // of time
    bool canRotate = true;
    float angularVelocity = 360;  // degrees a second
    float angularVelocityVariance = 0;
    int bounceCount = 1;
    float additionalBounceEnglish = 0;  // spin added at each bounce
    float decayOnBounce = 0.5f;         // the part of the speed that a bounce takes
    Ref<GameObject> optionalBounceVFX;
    Ref<spkSprite> shadowSprite;
    bool killTranslationOnBounce = false;
    bool usesLifespan = false;
    float lifespanMin = 1;
    float lifespanMax = 1;
    bool shouldUseSRBMotion = false;  // its own body moves along
    bool removeSRBOnGrounded = false;
    bool PreventFallingInPits = false;
    DebrisPlacementOptions placementOptions;
    bool DoesGoopOnRest = false;
    Ref<GoopDefinition> AssignedGoop;
    float GoopRadius = 1;
    Ref<MinorBreakableGroupManager> groupManager;
    float additionalHeightBoost = 0;  // for the drawing order in flight
    std::vector<Ref<ParticleSystem>> detachedParticleSystems;
    float GravityOverride = 0;  // units a second squared; 0 for the usual 10
    bool PreventAbsorption = false;
    bool ForceUpdateIfDisabled = false;
    bool DontSetLayer = false;

    Event<void()> OnTriggered;
    Event<void(DebrisObject* debris)> OnTouchedGround;  // in each frame on the floor
    Event<void(DebrisObject* debris)> OnBounced;
    Event<void(DebrisObject* debris)> OnGrounded;  // come to rest

    // Bodies that all debris takes for walls and for pits.
    static inline std::vector<Ref<SpeculativeRigidbody>> SRB_Walls;
    static inline std::vector<Ref<SpeculativeRigidbody>> SRB_Pits;
    static void ClearPerLevelData();

    // Launches it, once: x and y along the floor, z upward.
    void Trigger(Vector3 startingForce, float startingHeight, float angularVelocityModifier = 1);
    // Push what has landed, for good or for one step. Nothing happens to what still flies.
    void ApplyVelocity(Vector2 vel);
    void ApplyFrameVelocity(Vector2 vel);
    void ClearVelocity();

    bool HasBeenTriggered() const { return m_hasBeenTriggered; }
    bool IsStatic() const { return isStatic; }
    // A gun or an item.
    bool IsPickupObject() const { return m_isPickupObject; }
    void FlagAsPickup() { m_isPickupObject = true; }
    // Falls into a pit only with all of its extent.
    bool IsAccurateDebris() const { return accurateDebris; }
    void SetIsAccurateDebris(bool value) { accurateDebris = value; }

    // On the floor, with the height in z.
    Vector3 UnadjustedDebrisPosition() const { return m_currentPosition; }
    void IncrementZHeight(float amount);
    // Without moving the picture.
    void ConvertYToZHeight(float amount);
    void ForceReinitializePosition();
    // The height off the ground with which the sprite is sorted after the landing.
    void AssignFinalWorldDepth(float depth);

    void InitializeForCollisions();
    void ForceUpdatePitfall();
    // What must not be lost appears again near a player.
    void ForceDestroyAndMaybeRespawn();
    void ForceShow();
    void FadeToOverrideColor(Color targetColor, float duration, float startAlpha = 0);

    // Overriding methods call these.
    void WhenCreated() override;
    void WhenStarted() override;
    void WhenDestroyed() override;
    void OnDespawned() override;
    void InvariantUpdate(float realDeltaTime) override;

protected:
    // Gravity, while m_currentPosition is still that of the last step.
    virtual void UpdateVelocity(float adjustedDeltaTime);

    bool m_hasBeenTriggered = false;
    bool isStatic = true;
    bool m_isPickupObject = false;
    bool accurateDebris = false;
    Vector3 m_velocity;
    Vector3 m_currentPosition;

private:
    struct Footprint;

    // --- Flight ---

    void PlayLaunchAnimation(Vector2 direction);
    void PlayFollowupAnimation(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void HandlePreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                            SpeculativeRigidbody* otherRigidbody, PixelCollider* otherPixelCollider);
    void Move(float dt, CellData* cell);
    void Fly(float dt, CellData* cell);
    void ApplyPosition(Vector3 position);
    void PlaceShadow(float height);
    void KeepDistanceToOtherPickups();
    Vector2 Center() const;

    // --- Floor ---

    void TouchFloor(CellData* cell);
    // Whatever keeps it from bouncing or landing where it is.
    bool HandleSpecialFloor(CellData* cell, SpeculativeRigidbody*& platform);
    void Bounce();
    void OnBecameGrounded();
    void RestSprite();
    void EndParticles();
    void FollowUpOnLanding();
    void OfferToSellCell();
    void LeaveGoop();

    // --- Walls and pits ---

    Dungeon* CurrentFloor();
    Footprint FootprintAt(Vector2 position) const;
    bool TouchesFaceWall() const;
    void CheckPath(Vector2 nextPosition, CellData* currentCell);
    void BounceOffTopWall();
    void HandleWallOrPitDeflection(CellData* currentCell, const CellData* nextCell);
    bool CheckPitfallPointsForPit(Footprint& footprint, SpeculativeRigidbody*& platform);
    void ForceCheckForPitfall();
    void HandleMissingCell(Vector2 place);

    void FallIntoPit(const Footprint& footprint);
    void SinkBehindFloor();
    void StartAnimatedPitFall(const Footprint& footprint);
    Routine FallAnimated(Vector2 direction);
    Routine DieInSplash();
    Routine FadeOverrideColor(Color targetColor, float duration, float startAlpha);
    Renderer* ShownRenderer() const;

    // What must not be lost.
    bool IsVitalPickup() const;
    void MaybeRespawnIfImportant();

    Ref<Dungeon> m_dungeon;
    Bounds m_spriteBounds;
    float m_currentLifespan = 0;
    int m_authoredBounceCount = 0;
    float m_authoredAngularVelocity = 0;
    int m_spriteInFlight = -1;  // while it shows the one for the floor
    float m_finalWorldDepth = -1.5f;
    bool m_forceUseFinalDepth = false;
    float m_startingHeightOffGround = 0;
    Vector3 m_frameVelocity;  // for one step
    bool doesDecay = false;   // slides along the floor
    bool onGround = false;    // has landed before
    bool isFalling = false;
    bool isPitFalling = false;  // animated
    bool m_recentlyBouncedOffTopwall = false;
    bool m_wasFacewallFixed = false;
    bool m_collisionsInitialized = false;
    bool m_forceCheckGrounded = false;
    Ref<SpeculativeRigidbody> m_platform;  // below it
};
