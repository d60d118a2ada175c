#pragma once
#include "combat/BeamController.h"
#include "world/VFXPool.h"

class ProjectileAndBeamMotionModule;
struct BasicBeamControllerBeamBone;

enum class BasicBeamControllerBeamState : int {
    Charging = 0,
    Telegraphing = 1,
    Firing = 2,
    Dissipating = 3,
    Disconnected = 4
};
// A straight line, or a stream of bones that fly on by themselves.
ENUM(BasicBeamControllerBeamBoneType, Straight = 0, Projectile = 2);
// Which tile of the texture is cut off, or whether the texture flows along.
ENUM(BasicBeamControllerBeamTileType, GrowAtEnd = 0, GrowAtBeginning = 1, Flowing = 2);
// What remains of it when it is let go.
ENUM(BasicBeamControllerBeamEndType, Vanish = 0, Persist = 1, Dissipate = 2);
// Casts along the beam, or one rectangle.
ENUM(BasicBeamControllerBeamCollisionType, Default = 0, Rectangle = 1);

struct BasicBeamControllerTelegraphAnims {
    std::string beamAnimation;
    std::string beamStartAnimation;
    std::string beamEndAnimation;
};

// The blow that a swinging beam gives from some speed on.
struct BasicBeamControllerAngularKnockbackTier {
    float minAngularSpeed = 0;  // degrees a second
    float damageMultiplier = 0;
    float knockbackMultiplier = 0;
    float ignoreHitRigidbodyTime = 0;  // seconds until the next blow
    VFXPool hitRigidbodyVFX;
    int additionalAmmoCost = 0;
};

// The usual beam. It can pierce, reflect, home on enemies, bend like a stream and sweep enemies aside, and leaves the
// liquids of its projectile.
class BasicBeamController : public BeamController {
public:
    using AngularKnockbackTier = BasicBeamControllerAngularKnockbackTier;
    using BeamBone = BasicBeamControllerBeamBone;
    using BeamBoneType = BasicBeamControllerBeamBoneType;
    using BeamCollisionType = BasicBeamControllerBeamCollisionType;
    using BeamEndType = BasicBeamControllerBeamEndType;
    using BeamState = BasicBeamControllerBeamState;
    using BeamTileType = BasicBeamControllerBeamTileType;
    using TelegraphAnims = BasicBeamControllerTelegraphAnims;

    bool usesTelegraph = false;
    float telegraphTime = 0;
    TelegraphAnims telegraphAnimations;
    BeamBoneType boneType = BeamBoneType::Straight;
    bool interpolateStretchedBones = false;

    // What it does to what it meets.
    int penetration = 0;  // bodies that it passes through
    int reflections = 0;
    bool PenetratesCover = false;
    bool angularKnockback = false;  // it hits by how fast it swings
    float angularSpeedAvgWindow = 0.15f;
    std::vector<AngularKnockbackTier> angularKnockbackTiers;  // the slowest first
    float homingRadius = 0;
    float homingAngularVelocity = 0;
    float TimeToStatus = 0.5f;  // of contact, before status effects
    bool collisionSeparation = false;
    BeamCollisionType collisionType = BeamCollisionType::Default;
    float collisionRadius = 1.5f;  // in pixels, as the rectangle's sides
    int collisionLength = 320;
    int collisionWidth = 64;

    BeamTileType TileType = BeamTileType::GrowAtEnd;
    std::string beamAnimation;
    std::string beamStartAnimation;
    std::string beamEndAnimation;
    std::string muzzleAnimation;
    std::string chargeAnimation;
    bool rotateChargeAnimation = false;
    std::string impactAnimation;
    int overrideBeamQuadPixelWidth = -1;
    bool FlipBeamSpriteLocal = false;

    BeamEndType endType = BeamEndType::Vanish;
    float decayNear = 0;  // units a second by which a disconnected one shortens
    float decayFar = 0;
    float breakAimAngle = 0;
    float dissipateTime = 0;
    TelegraphAnims dissipateAnimations;

    bool UsesDispersalParticles = false;
    float DispersalDensity = 3;
    float DispersalMinCoherency = 0.2f;
    float DispersalMaxCoherency = 1;
    Ref<GameObject> DispersalParticleSystemPrefab;
    float DispersalExtraImpactFactor = 1;

    bool doesScreenDistortion = false;
    float startDistortionRadius = 0.3f;
    float endDistortionRadius = 0.2f;
    float startDistortionPower = 0.7f;
    float endDistortionPower = 0.5f;
    float distortionPulseSpeed = 25;
    float minDistortionOffset = 0;
    float distortionOffsetIncrease = 0.02f;

    std::string startAudioEvent;
    std::string endAudioEvent;

    // --- At run time ---

    BeamState State = BeamState::Charging;
    bool playerStatsModified = false;
    bool SkipPostProcessing = false;  // the owner's items leave it alone
    bool SelfUpdate = false;          // nobody holds it; it runs by itself
    // Takes the place of all that hits do.
    std::function<void(SpeculativeRigidbody* hitRigidbody, Vector2 direction)> OverrideHitChecks;
    float IgnoreTilesDistance = -1;  // walls nearer than this don't stop it
    Ref<SpeculativeRigidbody> ReflectedFromRigidbody;
    Ref<::ProjectileAndBeamMotionModule> ProjectileAndBeamMotionModule;

    float HeightOffset = 0;
    float RampHeightOffset = 0;          // of the start, coming down to 0
    bool ContinueBeamArtToWall = false;  // it is drawn on behind an actor that it hits
    bool ShowImpactOnMaxDistanceEnd = false;
    bool IsBlackBullet = false;

    // Units; with its bends it may reach less far.
    float ApproximateDistance() const { return m_currentBeamDistance; }
    // From 0 at the origin to 1 at the end.
    Vector2 GetPointOnBeam(float t) const;
    Vector2 GetBonePosition(const BeamBone& bone) const;
    float ProjectileScale() const { return m_projectileScale; }
    void SetProjectileScale(float value) { m_projectileScale = value; }
    float ChargeTimer() const { return m_chargeTimer; }
    void ForceChargeTimer(float val) { m_chargeTimer = val; }
    void BecomeBlackBullet();
    void ReturnFromBlackBullet();

    bool ShouldUseAmmo() const override { return State == BeamState::Firing; }
    void LateUpdatePosition(Vector3 origin) override;
    void CeaseAttack() override;
    void DestroyBeam() override;
    void AdjustPlayerBeamTint(Color targetTintColor, int priority, float lerpTime = 0) override;

    // How high off the ground all beams are drawn.
    static constexpr float c_defaultBeamHeightOffGround = 0.75f;
    static inline float CurrentBeamHeightOffGround = c_defaultBeamHeightOffGround;
    static void SetGlobalBeamHeight(float newDepth) { CurrentBeamHeightOffGround = newDepth; }
    static void ResetGlobalBeamHeight() { CurrentBeamHeightOffGround = c_defaultBeamHeightOffGround; }

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    float m_chargeTimer = 0;
    float m_currentBeamDistance = 0;
    float m_projectileScale = 1;
};
