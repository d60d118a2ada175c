#pragma once
#include <deque>

#include "combat/beams/BasicBeamControllerBeamBone.h"
#include "combat/beams/BeamController.h"
#include "world/effects/VFXPool.h"

class GoopModifier;
class KnockbackDoer;
class Material;
class PixelCollider;
class ProjectileAndBeamMotionModule;
class spkSprite;
class spkTiledSprite;
struct spkSpriteDefinition;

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
    using Bodies = std::vector<SpeculativeRigidbody*>;
    struct Target;
    struct Search;
    struct Strip;

    // --- What it is at the moment ---

    float BoneSpeed() const;  // negative while a straight one stands at its full length at once
    const std::string& Current(std::string TelegraphAnims::* clip, const std::string& whileFiring) const;
    const std::string& CurrentBeamAnimation() const;
    const std::string& CurrentBeamStartAnimation() const;
    const std::string& CurrentBeamEndAnimation() const;
    float HomingRadius() const { return ChanceBasedHomingRadius + homingRadius; }
    float HomingAngularVelocity() const;
    bool IsHoming() const { return HomingRadius() > 0 && HomingAngularVelocity() > 0; }
    bool UsesBones() const;  // they have places of their own, off the straight line
    Vector2 EndPosition() const;

    // --- Creation and end ---

    void SetUpSprite();
    void SetUpMuzzle();
    void SetUpImpacts();
    void SetUpBones();
    void BeginFirstState();
    void PostProcess();
    // Shows the beam's own picture until it plays a clip.
    spkSprite* AddChildSprite(const std::string& name, bool isPerpendicular);
    spkSprite* FindOrAddChildSprite(const std::string& name, bool isPerpendicular);
    void ShowMuzzle(const std::string& clip);  // hides it when there is none
    void RotateMuzzle(float angle);
    void FrameUpdate();
    void CeaseAdditionalBehavior();
    void EndKnockback();
    void EndReflection();
    void ChangeTintColorShader(spkBaseSprite* baseSprite, float time, Color color);
    static Routine ChangeTintColorCR(Ref<Material> material, float time, Color color);

    Ref<spkTiledSprite> m_beamSprite;
    Ref<spkSprite> m_muzzleSprite, m_impactSprite, m_impact2Sprite;
    std::vector<Ref<spkSprite>> m_pierceImpactSprites;  // one for each body that it passes through
    float m_chargeTimer = 0, m_telegraphTimer = 0, m_dissipateTimer = 0;
    float m_projectileScale = 1;
    int m_currentTintPriority = -1;
    bool m_hasToggledGunOutline = false;

    // --- Bones, from the origin to the end ---

    // One frame; the bodies that it hits, in the order in which it meets them.
    std::vector<Ref<SpeculativeRigidbody>> HandleBeamFrame(const Bodies& ignoreRigidbodies,
                                                           PixelCollider*& pixelCollider);
    float OutlineHeight(float aimAngle);
    void SetGunOutline(bool isShown);
    void TickChances();
    // False in frames in which nothing is cast.
    bool StepState(float aimAngle);
    bool StepCharge(float aimAngle);
    void PlaceAt(Vector2 origin);
    void Grow(float distance);
    int SubtileBefore(const BeamBone& bone) const;
    void AddFirstBone();
    void LaunchBones();
    void AdvanceStraight(float distance);
    void AdvanceStream(float distance, float aimAngle);
    bool FlyOn(float distance);
    void SmoothBones();
    void InterpolateBones();
    void EmitBones(float distance, float aimAngle);
    void Decay();
    void TrimNear();
    void TrimFar();
    void RebuildStraight(float aimAngle);
    void TurnBones();
    void FlowTexture(float distance);
    void UpdateTimedIgnores();

    std::deque<BeamBone> m_bones;
    float m_currentBeamDistance = 0;
    std::optional<float> m_previousAngle;  // of the aim
    float m_averageAngularVelocity = 0;
    float m_uvOffset = 0;  // in tiles

    // --- What it meets ---

    void FindTargets(Search& search);
    bool HandleTarget(Search& search, int& impacts);
    SpeculativeRigidbody* Filter(Search& search, SpeculativeRigidbody* body, bool& goesOn);
    void ShowPierceImpact(const Search& search, int index);
    void FindBeamTarget(Target& target, int collisionMask, bool skipsActors, const Bodies& ignoreRigidbodies);
    void CastRectangle(Target& target, int collisionMask, const Bodies& ignoreRigidbodies);
    void CastBones(Target& target, int collisionMask, bool skipsActors, const Bodies& ignoreRigidbodies);
    void CastRays(Target& target, int collisionMask, bool skipsActors, const Bodies& ignoreRigidbodies);
    void TellOfBeam(SpeculativeRigidbody* body);
    SpeculativeRigidbody* MakeRectangle();
    void PlaceRectangle(SpeculativeRigidbody* body, int collisionMask);
    // Calls back for points across the beam at all bones, as far from each other as they can see pixels.
    template <class Callback>
    void ForEachPointAcross(Callback&& callback) const;
    float CastRadius() const;
    int CastPoints() const;
    void EndAt(Search& search);
    bool ContinueToWall(Search& search);
    void CutBones(Search& search);
    void CutStraight(Vector2 end);
    void ShowImpacts(const Search& search);
    void ShowNoImpact();
    void HideImpacts();
    static void ShowImpact(spkSprite* sprite, Vector2 position, Vector2 normal);
    void SeparateBeam(size_t startBone, Vector2 newOrigin, float newPosX);
    void Reflect(const Search& search);
    BasicBeamController* CreateReflectedBeam(Vector2 pos, Vector2 dir, bool decrementReflections);
    BasicBeamController* CopyBeam(const std::string& suffix);

    Ref<BasicBeamController> m_reflectedBeam;
    Vector2 m_lastHitNormal;
    std::optional<std::pair<Vector2, Vector2>> m_rectanglePose;  // origin and direction

    // --- What it does to them ---

    void DamageBodies(const std::vector<Ref<SpeculativeRigidbody>>& bodies, const Bodies& ignored,
                      PixelCollider* hitPixelCollider);
    void DamageHealth(SpeculativeRigidbody* body, float& damage, int& pierced, const Bodies& ignored,
                      PixelCollider* hitPixelCollider);
    void DamageAsEnemy(const AIActor& owner, SpeculativeRigidbody* body, float& damage,
                       PixelCollider* hitPixelCollider);
    void DamageAsPlayer(SpeculativeRigidbody* body, float damage, int& pierced, const Bodies& ignored,
                        PixelCollider* hitPixelCollider);
    void HandleTierBlow(const AngularKnockbackTier& tier, SpeculativeRigidbody* body);
    void DamageBreakable(SpeculativeRigidbody* body, float damage);
    void ApplyStatusEffects(GameActor* actor);
    void TellOwner(SpeculativeRigidbody* body);
    void PushFirst(SpeculativeRigidbody* body);
    void SweepAside(const std::vector<Ref<SpeculativeRigidbody>>& bodies);
    const AngularKnockbackTier* GetKnockbackTier() const;
    void HandleGoopFrame(GoopModifier* gooper);
    void HandleIgnitionAndFreezing();

    Ref<GoopModifier> m_beamGoopModifier;
    std::optional<Vector2> m_lastBeamEnd;
    Ref<KnockbackDoer> m_enemyKnockback;  // is pushed as long as it comes first
    int m_enemyKnockbackId = -1;
    float m_currentLuteScaleModifier = 1;

    // --- Looks ---

    void SetTiledSpriteGeom(std::span<Vector3> positions, std::span<Vector2> uvs, Vector3& boundsCenter,
                            Vector3& boundsExtents, const spkSpriteDefinition* spriteDef, Vector3 scale,
                            Vector2 dimensions);
    void RedrawSprite();
    void DoDispersalParticles(bool didImpact);
    void DistortScreen();

    Ref<ParticleSystem> m_dispersalParticles;
    Ref<Material> m_distortionMaterial;
    int m_beamQuadPixelWidth = 4;
    float m_beamQuadUnitWidth = 0.25f;
    int m_beamSpriteSubtileWidth = 1;  // quads in a tile of the texture
    float m_beamSpriteUnitWidth = 1;
};
