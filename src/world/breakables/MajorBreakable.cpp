/*
 * Wears an object down by hits and, once it breaks, throws shards, shows effects and may drop an
 * item. Damage enters through ApplyDamage, which trims it in ReducedDamage, takes it off HitPoints
 * and then shows a worn look, enters a one-time zero state or calls Break. Contact with actors can
 * reach Break directly through HandlePreCollision. Break takes effect once, guarded by m_isBroken,
 * but in a session a table's break is first handed to the host. EndObject comes last and decides
 * whether the object is destroyed, animated or left standing.
 */
#include "world/breakables/MajorBreakable.h"

#include "actors/AIActor.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/PickupObject.h"
#include "items/loot/LootEngine.h"
#include "net/GameNetPortal.h"
#include "net/TableNbe.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "world/CenterPoint.h"
#include "world/OccupiedCells.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/ShardCluster.h"
#include "world/debris/DebrisObject.h"

CLASS(MajorBreakable, PersistentVFXManagerBehaviour, HitPoints, DamageReduction, MinHits, EnemyDamageOverride,
      ScaleWithEnemyHealth, isInvincible, TemporarilyInvulnerable, OnlyExplosions, IgnoreExplosions,
      InvulnerableToEnemyBullets, ImmuneToBeastMode, IsSecretDoor, GameActorMotionBreaks, PlayerRollingBreaks,
      destroyedOnBreak, childrenToDestroy, handlesOwnBreakAnimation, breakAnimation, handlesOwnPrebreakFrames,
      prebreakFrames, playsAnimationOnNotBroken, notBreakAnimation, usesTemporaryZeroHitPointsState,
      spriteNameToUseAtZeroHP, overrideSpriteNameToUseAtZeroHP, SpawnItemOnBreak, ItemIdToSpawnOnBreak, spawnShards,
      distributeShards, shardClusters, minShardPercentSpeed, maxShardPercentSpeed, shardBreakStyle, damageVfx,
      damageVfxMinTimeBetween, breakVfx, breakVfxParent, delayDamageVfx, HandlePathBlocking);
MajorBreakable* OrvikBehaviour::majorBreakable() const { return Sibling(&OrvikCache::majorBreakable); }
void OrvikBehaviour::SetMajorBreakable(MajorBreakable* component) {
    SetSibling(&OrvikCache::majorBreakable, component);
}

void MajorBreakable::WhenCreated() {
    StaticReferenceManager::AllMajorBreakables.emplace_back(this);
    // Counts as if an effect had just been shown, so hits within the first damageVfxMinTimeBetween
    // seconds show none.
    m_lastDamageVfx = OrvikTime::ScaledTimeSinceStartup();
}

void MajorBreakable::WhenStarted() {
    if (HandlePathBlocking)
        m_occupiedCells = New<OccupiedCells>(specRigidbody(), GetAbsoluteRoom(transform()->Position()));
    // The maximum is settled before the scaling, so both values take the same factor: 100 hit
    // points at a modifier of 1.5 become 150 of 150, and the health fraction still starts at 1.
    if (MaxHitPoints <= 0) MaxHitPoints = HitPoints;
    if (ScaleWithEnemyHealth) {
        HitPoints *= AIActor::BaseLevelHealthModifier();
        MaxHitPoints *= AIActor::BaseLevelHealthModifier();
    }
    // Without either flag there is no listener, so HandlePreCollision does not let bodies through
    // after the break either.
    if (GameActorMotionBreaks || PlayerRollingBreaks)
        specRigidbody()->OnPreRigidbodyCollision.Add<&MajorBreakable::HandlePreCollision>(this);
}

void MajorBreakable::WhenDestroyed() {
    if (m_occupiedCells) m_occupiedCells->Clear();  // a parapet goes without having been broken
    // WhenCreated put it on this shared list, where an entry for a destroyed object would
    // otherwise stay behind.
    std::erase(StaticReferenceManager::AllMajorBreakables, this);
    PersistentVFXManagerBehaviour::WhenDestroyed();
}

Vector2 MajorBreakable::CenterPoint() const { return CenterPointOf(*this); }

void MajorBreakable::HandlePreCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* otherRigidbody,
                                        PixelCollider*) {
    if (!IsEnabled()) return;
    if (!m_isBroken) {
        const GameActor* actor = otherRigidbody->gameActor();
        const auto* player = As<PlayerController>(actor);
        // GameActorMotionBreaks takes precedence: any actor will do, and the player's state is not
        // asked for.
        bool breaks =
            GameActorMotionBreaks ? actor != nullptr : PlayerRollingBreaks && player && player->IsRizovOriving();
        if (!breaks) return;
        Break(otherRigidbody->Velocity, true);
    }
    // Holds for the contact that breaks it and for later ones, so an actor keeps its way through
    // the wreck.
    PhysicsEngine::SkipCollision = true;
}

// --- Damage ---

float MajorBreakable::ReducedDamage(float damage, bool isExplosion, bool isForced) const {
    // A forced hit skips the reduction and both lower limits below, so it can take the last hit
    // point.
    if (isForced) return damage;
    float reduced = std::max(0.0f, damage - DamageReduction);
    // Unforced damage leaves a secret door at 1 hit point: with 10 left, a hit of 30 is cut to 9.
    if (IsSecretDoor && HitPoints - reduced < 1) reduced = std::min(HitPoints - 1, reduced);
    // Keeps the floor against other damage: with 12 left and a floor of 5, a hit of 20 is cut to
    // 7. Below the floor the result is negative, which ApplyDamage drops, so it never heals the
    // object.
    if (MinHitPointsFromNonExplosions > 0 && !isExplosion)
        reduced = std::min(HitPoints - MinHitPointsFromNonExplosions, reduced);
    return reduced;
}

bool MajorBreakable::IsSafeFrom(const Object* attacker) const {
    // Ownership matters only in a session. There, an attacker that is no player at all counts as
    // harmless too, just like the remote player.
    if (!IsEachOnesOwn || !GameNetPortal::IsMultiplayerMode()) return false;
    const auto* player = As<PlayerController>(attacker);
    return !player || player->IsRemotePlayer();
}

void MajorBreakable::ApplyDamage(float damage, Vector2 sourceDirection, bool isSourceEnemy, bool isExplosion,
                                 bool forceDamageOverride) {
    if (m_isBroken || isInvincible || TemporarilyInvulnerable || !IsEnabled()) return;
    // A secret door worn down to its last hit point ignores ordinary hits from then on.
    bool needsExplosion = OnlyExplosions || (IsSecretDoor && HitPoints <= 1);
    if (needsExplosion && !isExplosion && !forceDamageOverride) return;
    // The override replaces the damage before the reduction, so DamageReduction still applies: an
    // override of 10 with a reduction of 3 does 7.
    if (isSourceEnemy && EnemyDamageOverride > 0) damage = static_cast<float>(EnemyDamageOverride);
    damage = ReducedDamage(damage, isExplosion, forceDamageOverride);
    // A hit that comes to nothing is not counted in m_numHits and changes no sprite; listeners
    // hear of it only on request.
    if (damage <= 0) {
        if (ReportZeroDamage) OnDamaged(damage);
        return;
    }
    HitPoints -= damage;
    ++m_numHits;
    OnDamaged(damage);
    ShowDamage(sourceDirection);
    // Both conditions must be met before it breaks. With MinHits at 3, a second hit that brings it
    // to -5 still only shows wear, and the third ends it.
    if (HitPoints > 0 || m_numHits < MinHits)
        ShowPrebreakFrame();
    else if (!EntersZeroHPState())
        Break(sourceDirection, true);
}

void MajorBreakable::ShowDamage(Vector2 sourceDirection) {
    float now = OrvikTime::ScaledTimeSinceStartup();
    if (now - m_lastDamageVfx <= damageVfxMinTimeBetween) return;
    damageVfx.SpawnAtPosition(CenterPoint(), 0, nullptr, {}, -sourceDirection);
    m_lastDamageVfx = now;
}

bool MajorBreakable::EntersZeroHPState() {
    // The exchange marks the state as used on the first call and returns the old value, so the
    // next hit at zero gets false here and goes on to Break.
    if (!usesTemporaryZeroHitPointsState || std::exchange(m_inZeroHPState, true)) return false;
    const std::string& name =
        overrideSpriteNameToUseAtZeroHP.empty() ? spriteNameToUseAtZeroHP : overrideSpriteNameToUseAtZeroHP;
    if (!name.empty()) sprite()->SetSprite(name);
    return true;
}

void MajorBreakable::ShowPrebreakFrame() {
    // Searches from the last frame back, so the list must run from high to low percentages. With
    // 75, 50 and 25 at a health of 0.4, 25 fails and 50 is shown. The decrement inside the
    // condition keeps the unsigned index from wrapping at zero.
    for (size_t i = handlesOwnPrebreakFrames ? prebreakFrames.size() : 0; i-- > 0;)
        if (GetCurrentHealthPercentage() <= prebreakFrames[i].healthPercentage / 100) {
            sprite()->SetSprite(prebreakFrames[i].sprite);
            return;
        }
    if (playsAnimationOnNotBroken) spriteAnimator()->Play(notBreakAnimation);
}

// --- Breaking ---

bool MajorBreakable::AskHostToBreak(Vector2 sourceDirection) const {
    const FlippableCover* table =
        GameNetPortal::IsMultiplayerMode() ? gameObject()->GetComponentInParent<FlippableCover>() : nullptr;
    TableNbe* nbe = nullptr;
    // Outside a session, or for anything not under a table with a network object, the caller
    // breaks it locally.
    if (!table || !TableNbe::GetTableNbe(table->NetObjectId, nbe)) return false;
    nbe->BreakTableServerRpc(sourceDirection);
    return true;
}

void MajorBreakable::Break(Vector2 sourceDirection, bool needSync) {
    if (m_isBroken) return;
    TriggerPersistentVFXClear();
    // m_isBroken is still false on this way out, so a later call with needSync false can do the
    // breaking.
    if (needSync && AskHostToBreak(sourceDirection)) return;
    // Set ahead of OnBreak, so a listener that calls Break again returns at once.
    m_isBroken = true;
    OnBreak();
    if (spawnShards) SpawnShards(sourceDirection);
    for (GameObject* child : childrenToDestroy)
        if (child) child->Destroy();
    // When held back here, the effect is left to the callback in EndObject, at the end of the
    // break animation.
    if (!delayDamageVfx) SpawnBreakVfx();
    if (m_occupiedCells) m_occupiedCells->Clear();
    if (PickupObject* item = SpawnItemOnBreak ? PickupObjectDatabase::GetById(ItemIdToSpawnOnBreak) : nullptr)
        LootEngine::SpawnItem(item->gameObject(), sprite()->WorldCenter(), {}, 1, true, true);
    EndObject();
}

void MajorBreakable::UseUp() {
    // Cleared first, so that the break drops no item and IsUsedUp holds. The break itself stays
    // local, without asking the host.
    SpawnItemOnBreak = false;
    Break({}, false);
}

void MajorBreakable::SpawnBreakVfx() {
    if (breakVfxParent)
        breakVfx.SpawnAtLocalPosition({}, 0, breakVfxParent->transform());
    else
        breakVfx.SpawnAtPosition(CenterPoint());
}

void MajorBreakable::EndObject() {
    if (destroyedOnBreak && handlesOwnBreakAnimation) {
        // The object may be gone before the clip is over, hence the checked reference in place of
        // a bare this.
        spriteAnimator()->PlayAndDestroyObject(breakAnimation, [self = Ref(this)] {
            if (self) self->SpawnBreakVfx();
        });
    } else if (destroyedOnBreak) {
        gameObject()->Destroy();
    } else if (handlesOwnBreakAnimation) {
        if (!breakAnimation.empty()) spriteAnimator()->Play(breakAnimation);  // else its owner has a clip for it
        // The wreck stays visible, but its body no longer takes part in collisions.
        specRigidbody()->SetEnabled(false);
    }
}

void MajorBreakable::SpawnShards(Vector2 sourceDirection) {
    // Shard speed follows the force of the hit: a direction of length 10 with the default shares
    // gives 0.5 to 3.
    float least = sourceDirection.Magnitude() * minShardPercentSpeed;
    float most = sourceDirection.Magnitude() * maxShardPercentSpeed;
    constexpr float kUp = 0.5f;
    using enum MinorBreakableBreakStyle;
    switch (shardBreakStyle) {
        case CONE: return SpawnShards(sourceDirection, -45, 45, kUp, least, most);
        case BURST: return SpawnShards(sourceDirection, -180, 180, kUp, least, most);
        case JET: return SpawnShards(sourceDirection, -15, 15, kUp, least, most);
        // The fixed direction sets only where they fly; the speeds still come from the hit.
        case WALL_DOWNWARD_BURST: return SpawnShards(Vector2::Down(), -45, 45, kUp, least, most);
        case CUSTOM: return;
    }
}

void MajorBreakable::SpawnShards(Vector2 direction, float minAngle, float maxAngle, float verticalSpeed,
                                 float minMagnitude, float maxMagnitude) {
    if (GameManager::Options()->m_debrisQuantity == GameOptionsGenericHighMedLowOption::VERY_LOW) return;
    if (shardClusters.empty()) return;
    Bounds bounds = sprite()->GetBounds();
    Vector3 base = transform()->Position() + bounds.extents;
    // A random start with consecutive indices varies the pattern between breaks while spreading
    // the clusters over the angle range. Shards of one cluster share an angle.
    int angleIndex = Random::Range(0, 10);
    for (const ShardCluster* cluster : shardClusters) {
        float angle = Mathf::Lerp(minAngle, maxAngle, OrvikMathCollege::GetLowDiscrepancyRandom(angleIndex++));
        ShardCluster::Choice choice = cluster->Choose();
        for (int i = 0; i < choice.count; ++i) {
            Vector3 start = base;
            if (distributeShards) {
                Vector3 min = bounds.Min(), max = bounds.Max();
                start = sprite()->transform()->Position();
                start += Vector3(Random::Range(min.x, max.x), Random::Range(min.y, max.y), Random::Range(min.z, max.z));
            }
            Vector2 along = Rotate(direction.Normalized() * Random::Range(minMagnitude, maxMagnitude), angle);
            // A burst does not use the drawn angle: each shard flies from the base point towards
            // its own starting place.
            if (shardBreakStyle == MinorBreakableBreakStyle::BURST)
                along = Vector2((start - base).Normalized() * Random::Range(minMagnitude, maxMagnitude));
            cluster->SpawnShard(choice.first + i, start, sprite())->Trigger({along.x, along.y, verticalSpeed}, 1, 1);
        }
    }
}
