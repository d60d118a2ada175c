#pragma once
#include "combat/shots/ProjectileData.h"
#include "core/OrvikBehaviour.h"
#include "engine/Core.h"
#include "engine/gfx/PropertyValues.h"
#include "world/effects/VFXPool.h"

enum class CustomSynergyType : int;

// With the synergy, radial bursts have no more shots than this.
struct SynergyBurstLimit {
    CustomSynergyType RequiredSynergy{};
    int limit = 0;
};

// How a projectile gets along with bullet scripts.
struct BulletScriptSettings {
    bool overrideMotion = false;  // it moves itself; no script drives it
    bool preventPooling = false;
    bool surviveRigidbodyCollisions = false;
    bool surviveTileCollisions = false;

    void SetAll(const BulletScriptSettings& other) { *this = other; }
};

class BounceProjModifier;
class BulletScriptBehavior;
class CustomTrailRenderer;
class Dungeon;
class DungeonMaterial;
class GameActorBleedEffect;
class GameActorCharmEffect;
class GameActorCheeseEffect;
class GameActorEffect;
class GameActorFireEffect;
class GameActorFreezeEffect;
class GameActorHealthEffect;
class GameActorSpeedEffect;
class Gun;
class PhysicsEngineTile;
class PierceProjModifier;
class PixelCollider;
class PlayerController;
class ProjectileImpactVFXPool;
class ProjectileMotionModule;
class ProjectileTrailRendererController;
class ProjectileTrapController;
class TrailRenderer;
enum class CoreDamageTypes : int;
struct CollisionData;
struct LinearCastResult;

// What is left of a projectile when it ends.
ENUM(ProjectileProjectileDestroyMode, Destroy = 0, DestroyComponent = 1, BecomeDebris = 2, None = 3);
// Whether the body that was hit has health, and whether the hit took the last of it.
enum class ProjectileHandleDamageResult : int { NO_HEALTH = 0, HEALTH = 1, HEALTH_AND_KILLED = 2 };

// Every bullet of the game: shots of players and enemies, those that scripts move, and thrown guns. Its velocity is set
// once a frame; the physics then moves its body and tells what it hits. It ends in the air, after its range, or on what
// it can neither pierce nor bounce off. Distances are units, times seconds, angles degrees.
//
// First comes what is authored, then one projectile in the game. Each section at the end has its own source file, the
// flight Projectile_Flight.cpp.
class Projectile : public OrvikBehaviour {
public:
    using HandleDamageResult = ProjectileHandleDamageResult;
    using ProjectileDestroyMode = ProjectileProjectileDestroyMode;

    // Flight.
    ProjectileData baseData;
    ::BulletScriptSettings BulletScriptSettings;
    bool shouldRotate = false;            // the object turns with its direction
    bool shouldFlipHorizontally = false;  // the sprite, when it flies left
    bool shouldFlipVertically = false;    // the same, of one that rotates
    float angularVelocity = 0;            // spin
    float angularVelocityVariance = 0;
    bool PenetratesInternalWalls = false;

    // Whom it hits.
    bool collidesWithPlayer = true;
    bool collidesWithEnemies = true;
    bool collidesWithProjectiles = false;
    bool collidesOnlyWithPlayerProjectiles = false;
    int projectileHitHealth = 0;  // how many other projectiles it survives
    bool allowSelfShooting = false;
    bool pierceMinorBreakables = false;
    bool isFakeBullet = false;  // decoration

    // What a hit does.
    CoreDamageTypes damageTypes{};
    bool ignoreDamageCaps = false;
    float BossDamageMultiplier = 1;
    float BlackPhantomDamageMultiplier = 1;
    bool DelayedDamageToExploders = false;
    bool HasFixedKnockbackDirection = false;
    float FixedKnockbackDirection = 0;
    bool AppliesKnockbackToPlayer = false;  // to the one who shoots
    float PlayerKnockbackForce = 0;

    bool AppliesPoison = false;
    float PoisonApplyChance = 1;
    Ref<GameActorHealthEffect> healthEffect;
    bool AppliesSpeedModifier = false;
    float SpeedApplyChance = 1;
    Ref<GameActorSpeedEffect> speedEffect;
    bool AppliesCharm = false;
    float CharmApplyChance = 1;
    Ref<GameActorCharmEffect> charmEffect;
    bool AppliesFreeze = false;
    float FreezeApplyChance = 1;
    Ref<GameActorFreezeEffect> freezeEffect;
    bool AppliesFire = false;
    float FireApplyChance = 1;
    Ref<GameActorFireEffect> fireEffect;
    bool AppliesStun = false;
    float StunApplyChance = 1;
    float AppliedStunDuration = 1;
    bool AppliesBleed = false;
    float BleedApplyChance = 1;
    Ref<GameActorBleedEffect> bleedEffect;
    bool AppliesCheese = false;
    float CheeseApplyChance = 1;
    Ref<GameActorCheeseEffect> cheeseEffect;
    std::vector<Ref<GameActorEffect>> statusEffectsToApply;  // at every hit
    bool CanTransmogrify = false;
    float ChanceToTransmogrify = 0;
    std::vector<std::string> TransmogrifyTargetGuids;

    // Its end.
    float persistTime = 0.25f;  // how long a slow one lingers where it hit a body with health
    std::string spawnEnemyGuidOnDeath;
    bool IsRadialBurstLimited = false;
    int MaxRadialBurstLimit = -1;
    std::vector<SynergyBurstLimit> AdditionalBurstLimits;

    // Looks and sounds.
    Ref<ProjectileImpactVFXPool> hitEffects;
    bool CenterTilemapHitEffectsByProjectileVelocity = false;
    VFXPool wallDecals;
    bool damagesWalls = true;
    bool HasDefaultTint = false;
    Color DefaultTintColor = Color::Clear();
    bool CanBecomeBlackBullet = true;
    bool neverMaskThis = false;
    Ref<::TrailRenderer> TrailRenderer;
    Ref<::CustomTrailRenderer> CustomTrailRenderer;
    Ref<ParticleSystem> ParticleTrail;
    std::string objectImpactEventName;
    std::string enemyImpactEventName;
    std::string onDestroyEventName;
    std::string additionalStartEventName;

    // --- In flight ---

    float Speed = 0;
    Vector2 Direction;     // of length 1
    Vector2 LastVelocity;  // after the last move
    float ElapsedTime = 0;
    Vector3 LastPosition;        // where the distance was measured last
    bool ManualControl = false;  // something else moves it
    bool Inverted = false;       // motion modules mirror its path
    bool SkipDistanceElapsedCheck = false;
    Ref<ProjectileMotionModule> OverrideMotionModule;
    // The last handler's answer becomes the body's velocity, each frame.
    Event<Vector2(Vector2 velocity)> ModifyVelocity;
    Event<void(Projectile* projectile)> PreMoveModifiers;
    Event<void(Projectile* projectile)> OnPostUpdate;

    // What a script moves.
    bool IsBulletScript = false;
    Ref<BulletScriptBehavior> orvikBulletScript;
    void RemoveBulletScriptControl();

    void UpdateSpeed() { Speed = baseData.speed; }
    void ResetDistance() { m_distanceElapsed = 0; }
    float GetElapsedDistance() const { return m_distanceElapsed; }
    void SendInDirection(Vector2 dirVec, bool resetDistance, bool updateRotation = true);
    // Starts higher off the ground and comes down over the duration.
    void Ramp(float startHeightOffset, float duration);
    void IgnoreTileCollisionsFor(float time);
    // The owner's time when that is an enemy.
    float LocalTimeScale() const;
    float LocalDeltaTime() const;
    Vector2 SafeCenter() const;

    virtual float EstimatedTimeToTarget(Vector2 targetPoint, std::optional<Vector2> overridePos = {}) const;
    // Where to aim in order to meet the target.
    virtual Vector2 GetPredictedTargetPosition(Vector2 targetCenter, Vector2 targetVelocity,
                                               std::optional<Vector2> overridePos = {},
                                               std::optional<float> overrideProjectileSpeed = {}) const;

    // All but the players' shots fly at this factor of their speed; scripts run by it too.
    static inline float s_enemyBulletSpeedModfier = 1;
    static float BaseEnemyBulletSpeedMultiplier() { return s_baseEnemyBulletSpeedMultiplier; }
    static void SetBaseEnemyBulletSpeedMultiplier(float value);
    static void UpdateEnemyBulletSpeedMultiplier();

    // How high off the ground new projectiles are drawn.
    static constexpr float c_DefaultProjectileDepth = 0.8f;
    static inline float CurrentProjectileDepth = c_DefaultProjectileDepth;
    static void SetGlobalProjectileDepth(float newDepth) { CurrentProjectileDepth = newDepth; }
    static void ResetGlobalProjectileDepth() { CurrentProjectileDepth = c_DefaultProjectileDepth; }

    // --- Who fired it ---

    GameActor* Owner() const { return m_owner; }
    // Also names the owner as the source of the damage, and credits the gun in a player's hand.
    void SetOwner(GameActor* value);
    void SetOwnerSafe(GameActor* newOwner, const std::string& newOwnerName);
    std::string OwnerName;
    // The body that fired it, which it doesn't hit unless allowSelfShooting.
    SpeculativeRigidbody* Shooter() const { return m_shooter; }
    void SetShooter(SpeculativeRigidbody* value);
    virtual void SetNewShooter(SpeculativeRigidbody* newShooter);
    Ref<Gun> PossibleSourceGun;
    Ref<ProjectileTrapController> TrapOwner;

    bool IsCritical = false;
    float PlayerProjectileSourceGameTimeslice = -1;  // the same for all projectiles of one shot
    bool SpawnedFromOtherPlayerProjectile = false;
    bool SpawnedFromNonChallengeItem = false;
    bool TreatedAsNonProjectileForChallenge = false;
    bool CanKillBosses() const;
    void RemovePlayerOnlyModifiers();

    // --- Hits ---

    // After damage to a body with health.
    Event<void(Projectile* projectile, SpeculativeRigidbody* hitRigidbody, bool fatal)> OnHitEnemy;
    Event<void(Projectile* projectile, SpeculativeRigidbody* hitRigidbody)> OnWillKillEnemy;
    bool HasImpactedEnemy = false;
    int NumberHealthHaversHit = 0;
    std::optional<Vector2> OverrideTrailPoint;  // where trails end after an impact

    float ModifiedDamage() const { return baseData.damage; }
    // As the template has it.
    float GetCachedBaseDamage() const { return m_cachedInitialDamage; }

    // Gives the changed collidesWith fields to the colliders.
    void UpdateCollisionMask();
    // As if the physics had found the contact.
    void ForceCollision(SpeculativeRigidbody* otherRigidbody, const LinearCastResult& lcr);
    void BeamCollision(Projectile* currentProjectile);
    virtual HandleDamageResult HandleDamage(SpeculativeRigidbody* rigidbody, PixelCollider* hitPixelCollider,
                                            bool& killedTarget, PlayerController* player,
                                            bool alreadyPlayerDelayed = false);
    void HandleKnockback(SpeculativeRigidbody* rigidbody, PlayerController* player, bool killedTarget = false,
                         bool alreadyPlayerDelayed = false);

    // Who may destroy, catch or reflect it.
    bool ImmuneToBlanks = false;
    bool ImmuneToSustainedBlanks = false;
    bool ForcePlayerBlankable = false;
    bool CanBeKilledByExplosions() const;
    bool CanBeCaught() const;
    bool IsReflectedBySword = false;
    int LastReflectedSlashId = 0;
    Event<void(Projectile* projectile)> OnReflected;
    void Reflected() { OnReflected(this); }

    // --- The end ---

    ProjectileDestroyMode DestroyMode = ProjectileDestroyMode::Destroy;
    Event<void(Projectile* projectile)> OnDestruction;
    Event<void(DebrisObject* debris)> OnBecameDebris;
    Event<void(DebrisObject* debris)> OnBecameDebrisGrounded;

    // Ends it where it is, once.
    void DieInAir(bool suppressInAirEffects = false, bool allowActorSpawns = true, bool allowProjectileSpawns = true,
                  bool killedEarly = false);
    bool HasDiedInAir() const { return m_hasDiedInAir; }
    void ForceDestruction() { HandleDestruction(nullptr); }
    DebrisObject* BecomeDebris(Vector3 force, float height);
    // How many shots a burst from this projectile may have.
    int GetRadialBurstLimit(PlayerController* source) const;

    // --- Looks ---

    // The look of what jammed enemies fire.
    bool IsBlackBullet = false;
    bool ForceBlackBullet() const { return m_forceBlackBullet; }
    void SetForceBlackBullet(bool value);
    void BecomeBlackBullet();
    void ReturnFromBlackBullet();

    // Values for the shader; they show once they are given to the renderer.
    PropertyValues Mpb;
    Renderer* GetRender();
    // A higher priority wins, an equal one half the time.
    void AdjustPlayerProjectileTint(Color targetTintColor, int priority, float lerpTime = 0);
    void ChangeTintColorShader(float time, Color color);
    void ChangeColor(float time, Color color);
    void MakeLookLikeEnemyBullet(bool applyScaleChanges = true);

    float AdditionalScaleMultiplier = 1;
    void RuntimeUpdateScale(float multiplier);
    // Moves the object to another layer, and back.
    void CacheLayer(int targetLayer);
    void DecacheLayer();

    bool SuppressHitEffects = false;  // on walls
    bool CurseSparks = false;
    Ref<ProjectileTrailRendererController> TrailRendererController;
    // Where it can do nothing, whatever the shot itself leaves behind.
    static void StrikeSplinters(Vector3 place);
    void HandlePassthroughHitEffects(Vector3 point);

    // Finds the sprite and the renderer again, after the object was put to another use.
    void Reawaken();

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDisabled() override;
    void WhenDestroyed() override;
    void OnSpawned() override;
    void OnDespawned() override;

protected:
    // One frame's straight step; with a motion module only when m_usesNormalMoveRegardless.
    virtual void Move();
    virtual void HandleRange();
    virtual void DoModifyVelocity();

    virtual void OnPreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myCollider,
                                SpeculativeRigidbody* otherRigidbody, PixelCollider* otherCollider);
    virtual void OnPreTileCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                                    PhysicsEngineTile* tile, PixelCollider* tilePixelCollider);
    virtual void OnRigidbodyCollision(CollisionData* rigidbodyCollision);
    virtual void OnTileCollision(CollisionData* tileCollision);

    void HandleNormalProjectileDeath(CollisionData* lcr, bool allowProjectileSpawns = true);
    // A collision tells where it ended.
    virtual void HandleDestruction(CollisionData* lcr, bool allowActorSpawns = true, bool allowProjectileSpawns = true);

    void HandleHitEffectsMidair(bool killedEarly = false);
    virtual void HandleHitEffectsEnemy(SpeculativeRigidbody* rigidbody, CollisionData* lcr,
                                       bool playProjectileDeathVfx);

    bool m_usesNormalMoveRegardless = false;
    float m_distanceElapsed = 0;
    bool m_hasImpactedObject = false;
    bool m_hasPierced = false;

private:
    // --- Creation and reuse ---

    // As the template has it, for the next use.
    struct TemplateState {
        ProjectileData baseData;
        ::BulletScriptSettings bulletScriptSettings;
        bool collidesWithPlayer, collidesWithProjectiles, collidesWithEnemies, damagesWalls;
        bool collidesWithTileMap, collidesWithOthers;
        int spriteId;
        bool allowSelfShooting;
        int projectileHitHealth;
        float angularVelocity;
    };
    void SetUpSprite();
    void ApplyPlayerStats(PlayerController* player);
    void ClearTrails(bool isEmitting);
    void RestoreTemplate();

    std::optional<TemplateState> m_template;
    bool m_isInitialized = false;
    Ref<GameActor> m_owner;
    Ref<SpeculativeRigidbody> m_shooter;
    float m_cachedInitialDamage = -1;

    // --- Flight ---

    float SpeedFactor() const;
    void Fly();
    void UpdateFlips();
    void UpdateRamp();
    void SetRampHeight(float height);
    void TouchGoop(const Dungeon& dungeon);
    Routine WatchForBossKill();
    bool WillSoonReach(SpeculativeRigidbody* body) const;

    static inline float s_baseEnemyBulletSpeedMultiplier = 1;
    bool m_isRamping = false;
    float m_rampTimer = 0, m_rampDuration = 0;
    float m_startRampHeight = 0, m_currentRampHeight = 0;
    float m_ignoreTileCollisionsTimer = 0;
    float m_outOfBoundsCounter = 0;

    // --- Hits ---

    enum class Outcome { Pierces, Bounces, Dies };
    bool MayHit(const SpeculativeRigidbody* other) const;
    Routine PassThrough(Ref<SpeculativeRigidbody> body);
    float DamageTo(const SpeculativeRigidbody* rigidbody) const;
    void Hurt(HealthHaver* health, float damage, Vector2 direction, PixelCollider* hitPixelCollider) const;
    Routine HurtLater(Ref<SpeculativeRigidbody> target, float damage, Vector2 direction,
                      Ref<PixelCollider> hitPixelCollider);
    void ApplyStatusEffects(GameActor* actor);
    void HandleBreakable(MajorBreakable* breakable, const PierceProjModifier* piercing) const;
    void Transmogrify(AIActor* enemy) const;
    void PostImpact(const std::string& eventName) const;
    bool StaysAtWall(const CollisionData* hit);
    void HandleNormalHit(CollisionData* hit, HandleDamageResult result, bool isKilled, PierceProjModifier* piercing,
                         BounceProjModifier* bouncer);
    Outcome OutcomeOf(CollisionData* hit, bool hasHealth, PierceProjModifier* piercing, BounceProjModifier* bouncer);
    void BeReflected(CollisionData* hit, const BounceProjModifier* bouncer);
    void Bounce(CollisionData* hit, BounceProjModifier& bouncer, bool isOffWall);
    void TurnLikeLight(Vector2 normal);
    void PartFrom(SpeculativeRigidbody* other);
    Routine Persist(CollisionData hit);
    void DoWallExitClipping(float pixelMultiplier = 1);
    void EndWallExitClipping();
    void PreTileCollisionExitClipping(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                                      PhysicsEngineTile* tile, PixelCollider* tilePixelCollider);

    bool m_isInWall = false;
    bool m_isExitClippingTiles = false;
    float m_exitClippingDistance = 0;

    // --- The end ---

    void RunLastScript(const CollisionData* lcr);
    void SpawnEnemy();
    void StopHitting();
    void BecomeTrigger();
    void TurnIntoDebris(const CollisionData* lcr);

    bool m_hasDiedInAir = false;

    // --- Looks ---

    Vector2 CurrentVelocity() const;
    void PassOnTo(GameObject* vfx) const;
    void HandleHitEffectsTileMap(CollisionData* hit, bool playProjectileDeathVfx);
    void HandleHitEffectsObject(SpeculativeRigidbody* body, CollisionData* hit, bool playProjectileDeathVfx);
    void PlayWallEffects(const CollisionData& hit, float heightOffset, bool isVertical, bool playProjectileDeathVfx,
                         Transform* parent);
    bool PlayMaterialEffects(DungeonMaterial* material, SpeculativeRigidbody* body, CollisionData* hit,
                             bool playProjectileDeathVfx);
    bool PlayOverrideEffects(HitEffectHandler* handler, SpeculativeRigidbody* body, const CollisionData& hit);
    static Vector2 ShardPosition(const CollisionData& hit);
    void SpawnShard(DungeonMaterial* material, const CollisionData& hit) const;
    void HandleWallDecals(const CollisionData* hit, Transform* parent);
    GameObject* SpawnVFXPostProcessStickyGrenades(GameObject* effect, Vector3 position, Quaternion rotation,
                                                  bool ignoresPools);
    GameObject* SpawnVFXProjectileCenter(GameObject* effect, Vector3 position, Quaternion rotation, bool ignoresPools);
    void HandleSparks(std::optional<Vector2> overridePoint = {});
    void CheckBlackPhantomness();
    void UpdateBlackBullet();
    void ShowValues();
    void Fade(float time, std::function<void(float progress)> show);
    Routine FadeOver(float time, std::function<void(float progress)> show);

    std::optional<Vector2> m_lastSparksPoint;
    bool m_forceBlackBullet = false;
    int m_currentTintPriority = -1;
    int m_cachedLayer = 0;
};
