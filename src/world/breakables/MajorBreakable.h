#pragma once
#include "state/IUsableOnce.h"
#include "world/breakables/BreakFrame.h"
#include "world/breakables/MinorBreakableBreakStyle.h"
#include "world/effects/PersistentVFXManagerBehaviour.h"
#include "world/effects/VFXPool.h"

class OccupiedCells;
class PixelCollider;
class ShardCluster;

// A thing with hit points: a crate, a table, a statue, a cracked wall.
class MajorBreakable : public PersistentVFXManagerBehaviour, public IUsableOnce {
public:
    // --- Damage ---

    float HitPoints = 100;
    float DamageReduction = 0;     // taken off every hit
    int MinHits = 0;               // before it may break
    int EnemyDamageOverride = -1;  // what enemies' hits do, when positive
    bool ScaleWithEnemyHealth = false;
    bool isInvincible = false;
    bool TemporarilyInvulnerable = false;
    bool OnlyExplosions = false;
    bool IsEachOnesOwn = false;  // online each player has one there, which only he can hurt
    bool IgnoreExplosions = false;
    bool InvulnerableToEnemyBullets = false;
    bool ImmuneToBeastMode = false;
    bool IsSecretDoor = false;  // only an explosion breaks it quite
    bool GameActorMotionBreaks = false;
    bool PlayerRollingBreaks = false;
    bool ReportZeroDamage = false;

    void ApplyDamage(float damage, Vector2 sourceDirection, bool isSourceEnemy, bool isExplosion = false,
                     bool forceDamageOverride = false);
    bool IsSafeFrom(const Object* attacker) const;
    Event<void(float damage)> OnDamaged;
    float MaxHitPoints = 0;  // the hit points at first, unless it is positive
    float MinHitPointsFromNonExplosions = 0;
    float GetCurrentHealthPercentage() const { return HitPoints / MaxHitPoints; }  // 1 when it is whole
    int NumHits() const { return m_numHits; }

    // --- Breaking ---

    // In a session the host breaks a table for both, unless needSync is false.
    void Break(Vector2 sourceDirection, bool needSync = true);
    bool IsBroken() const { return m_isBroken; }
    // What it holds.
    bool IsUsedUp() const override { return m_isBroken || !SpawnItemOnBreak; }
    void UseUp() override;
    Event<void()> OnBreak;

    bool destroyedOnBreak = false;
    std::vector<Ref<GameObject>> childrenToDestroy;
    bool handlesOwnBreakAnimation = false;
    std::string breakAnimation;
    bool handlesOwnPrebreakFrames = false;
    std::vector<BreakFrame> prebreakFrames;
    bool playsAnimationOnNotBroken = false;
    std::string notBreakAnimation;
    // The first time that nothing is left of it, it only looks so.
    bool usesTemporaryZeroHitPointsState = false;
    std::string spriteNameToUseAtZeroHP;
    std::string overrideSpriteNameToUseAtZeroHP;
    bool SpawnItemOnBreak = false;
    int ItemIdToSpawnOnBreak = -1;

    bool spawnShards = true;
    bool distributeShards = false;  // all over it
    std::vector<Ref<ShardCluster>> shardClusters;
    float minShardPercentSpeed = 0.05f;  // of the hit's
    float maxShardPercentSpeed = 0.3f;
    MinorBreakableBreakStyle shardBreakStyle = MinorBreakableBreakStyle::CONE;

    VFXPool damageVfx;
    float damageVfxMinTimeBetween = 0.2f;
    VFXPool breakVfx;
    Ref<GameObject> breakVfxParent;
    bool delayDamageVfx = false;

    // --- Its place ---

    bool HandlePathBlocking = false;
    Vector2 CenterPoint() const;

    void WhenCreated() override;
    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void HandlePreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                            SpeculativeRigidbody* otherRigidbody, PixelCollider* otherPixelCollider);
    // What is left of the damage after all that holds it off.
    float ReducedDamage(float damage, bool isExplosion, bool isForced) const;
    void ShowDamage(Vector2 sourceDirection);
    void ShowPrebreakFrame();
    // Whether this hit only makes it look as if nothing were left.
    bool EntersZeroHPState();
    // Whether the host was asked, who breaks it on all peers.
    bool AskHostToBreak(Vector2 sourceDirection) const;
    void SpawnShards(Vector2 sourceDirection);
    void SpawnShards(Vector2 direction, float minAngle, float maxAngle, float verticalSpeed, float minMagnitude,
                     float maxMagnitude);
    void SpawnBreakVfx();
    void EndObject();

    bool m_isBroken = false;
    bool m_inZeroHPState = false;
    int m_numHits = 0;
    float m_lastDamageVfx = 0;  // when
    Ref<OccupiedCells> m_occupiedCells;
};
