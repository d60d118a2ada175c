/*
 * Carries a projectile through creation, start, ownership and reuse. WhenCreated hooks up the
 * collision handlers; then one life runs from OnSpawned through WhenStarted to OnDespawned, and
 * the same object may be spawned again. The first OnSpawned saves the fields that a life may
 * change in m_template, and OnDespawned writes them back, so boosts to them don't add up over
 * several lives. WhenStarted reads the owner for collisions, scale and stats, and m_isInitialized
 * lets it run once a life, so an owner set later doesn't bring those along.
 */
#include "combat/shots/Projectile.h"

#include "actors/AIActor.h"
#include "actors/CoreDamageTypes.h"
#include "actors/HealthHaver.h"
#include "combat/beams/BeamController.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/modifiers/HomingModifier.h"
#include "combat/modifiers/PierceProjModifier.h"
#include "combat/shots/CustomTrailRenderer.h"
#include "core/CollisionLayer.h"
#include "core/GameObjectExtensions.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/TrailRenderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/WorldStatic.h"
#include "items/active/BattleStandardItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/GameRules.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/DepthLookupManager.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/traps/ProjectileTrapController.h"

CLASS(Projectile, OrvikBehaviour, baseData, BulletScriptSettings, shouldRotate, shouldFlipHorizontally,
      shouldFlipVertically, angularVelocity, angularVelocityVariance, PenetratesInternalWalls, collidesWithPlayer,
      collidesWithEnemies, collidesWithProjectiles, collidesOnlyWithPlayerProjectiles, projectileHitHealth,
      allowSelfShooting, pierceMinorBreakables, isFakeBullet, damageTypes, ignoreDamageCaps, BossDamageMultiplier,
      BlackPhantomDamageMultiplier, DelayedDamageToExploders, HasFixedKnockbackDirection, FixedKnockbackDirection,
      AppliesKnockbackToPlayer, PlayerKnockbackForce, AppliesPoison, PoisonApplyChance, healthEffect,
      AppliesSpeedModifier, SpeedApplyChance, speedEffect, AppliesCharm, CharmApplyChance, charmEffect, AppliesFreeze,
      FreezeApplyChance, freezeEffect, AppliesFire, FireApplyChance, fireEffect, AppliesStun, StunApplyChance,
      AppliedStunDuration, AppliesBleed, BleedApplyChance, bleedEffect, AppliesCheese, CheeseApplyChance, cheeseEffect,
      statusEffectsToApply, CanTransmogrify, ChanceToTransmogrify, TransmogrifyTargetGuids, persistTime,
      spawnEnemyGuidOnDeath, IsRadialBurstLimited, MaxRadialBurstLimit, AdditionalBurstLimits, hitEffects,
      CenterTilemapHitEffectsByProjectileVelocity, wallDecals, damagesWalls, HasDefaultTint, DefaultTintColor,
      CanBecomeBlackBullet, neverMaskThis, TrailRenderer, CustomTrailRenderer, ParticleTrail, objectImpactEventName,
      enemyImpactEventName, onDestroyEventName, additionalStartEventName, AdditionalScaleMultiplier);
Projectile* OrvikBehaviour::projectile() const { return Sibling(&OrvikCache::projectile); }
ANSWER(GameRules::IsHitByProjectiles, [](const SpeculativeRigidbody& body) {
    const Projectile* projectile = body.projectile();
    return projectile && projectile->collidesWithProjectiles;
});
WORLD_STATIC(Projectile::s_enemyBulletSpeedModfier);
WORLD_STATIC(Projectile::CurrentProjectileDepth);

constexpr float kMinScale = 0.01f;
constexpr float kMaxScale = 3.5f;

// --- Creation ---

void Projectile::WhenCreated() {
    // Taken before any start can multiply the damage.
    m_cachedInitialDamage = baseData.damage;
    if (SpeculativeRigidbody* body = specRigidbody()) {
        // Hooked up at creation rather than in OnSpawned, so that a reused projectile doesn't add
        // its handlers again. PenetratesInternalWalls counts as it stands at this moment.
        body->OnPreRigidbodyCollision.Add<&Projectile::OnPreCollision>(this);
        body->OnTileCollision.Add<&Projectile::OnTileCollision>(this);
        body->OnRigidbodyCollision.Add<&Projectile::OnRigidbodyCollision>(this);
        if (PenetratesInternalWalls) body->OnPreTileCollision.Add<&Projectile::OnPreTileCollision>(this);
    }
    Reawaken();
}

void Projectile::Reawaken() {
    // The sprite may sit on a child, and its animator is then looked for beside it. Links that are
    // already set are kept.
    if (!sprite()) SetSprite(gameObject()->GetComponentInChildren<spkBaseSprite>());
    if (!spriteAnimator() && sprite()) SetSpriteAnimator(sprite()->GetComponent<spkSpriteAnimator>());
}

void Projectile::OnSpawned() {
    SpeculativeRigidbody* body = specRigidbody();
    // Saved on the first spawn alone, and before WhenStarted changes anything. If a start that
    // doubles damage 5 to 10 came first, 10 would be saved and the next life would reach 20.
    if (!m_template) {
        m_template = TemplateState{.baseData = baseData,
                                   .bulletScriptSettings = BulletScriptSettings,
                                   .collidesWithPlayer = collidesWithPlayer,
                                   .collidesWithProjectiles = collidesWithProjectiles,
                                   .collidesWithEnemies = collidesWithEnemies,
                                   .damagesWalls = damagesWalls,
                                   .collidesWithTileMap = body && body->CollideWithTileMap,
                                   .collidesWithOthers = body && body->CollideWithOthers,
                                   .spriteId = sprite() ? sprite()->spriteId() : -1,
                                   .allowSelfShooting = allowSelfShooting,
                                   .projectileHitHealth = projectileHitHealth,
                                   .angularVelocity = angularVelocity};
        Reawaken();
    }
    // What ended its last life in the middle of a hit left these behind.
    m_hasImpactedObject = HasImpactedEnemy = false;
    NumberHealthHaversHit = 0;
    // A disabled projectile isn't started here, and its body and trails are left alone.
    if (!IsEnabled()) return;
    WhenStarted();
    if (body) {
        // OnDespawned has switched the body off. Its colliders must be solid again before the body
        // is set up anew.
        body->SetEnabled(true);
        for (PixelCollider* collider : body->PixelColliders) collider->IsTrigger = false;
        body->Reinitialize();
    }
    ClearTrails(true);
    // Walls stay as they are while a boss lives.
    if (RoomHandler* room = GetAbsoluteRoom(transform()->Position()))
        for (const AIActor* enemy : room->ActiveEnemies())
            if (enemy && enemy->healthHaver() && enemy->healthHaver()->IsBoss()) {
                // Both changes last for this life: damagesWalls comes back from the template, and
                // SuppressHitEffects is cleared in OnDespawned.
                damagesWalls = false;
                SuppressHitEffects = true;
            }
}

void Projectile::ClearTrails(bool isEmitting) {
    // A trail that kept its old points would draw a streak from the last life's end to the new
    // place.
    if (TrailRenderer) TrailRenderer->Clear();
    if (CustomTrailRenderer) CustomTrailRenderer->Clear();
    if (ParticleTrail) ParticleTrail->emits = isEmitting;
}

void Projectile::WhenStarted() {
    // OnSpawned may not be the only caller, so a repeated start in the same life returns at once.
    // OnDespawned clears the mark.
    if (std::exchange(m_isInitialized, true)) return;
    if (!additionalStartEventName.empty()) HeldSound::Begin(this, additionalStartEventName);
    // This comes before the early returns, so beams and fake bullets are listed too, although they
    // get no stats and no speed here.
    StaticReferenceManager::AddProjectile(this);
    if (GetComponent<BeamController>()) return SetEnabled(false);  // the beam moves itself
    if (renderer()) DepthLookupManager::ProcessRenderer(renderer());
    if (sprite()) SetUpSprite();
    SpeculativeRigidbody* body = specRigidbody();
    PlayerController* player = As<PlayerController>(m_owner);
    if (isFakeBullet) return SetEnabled(false);
    if (!body) return Log::Error("No speculative rigidbody found on projectile!");
    // A player's shots can be scaled, so their colliders have to follow the sprite.
    if (player) body->UpdateCollidersOnRotation = body->UpdateCollidersOnScale = true;

    const AIActor* enemy = As<AIActor>(m_owner);
    // The order decides: a companion's shot spares players even when PVP has just switched the
    // collision on. Both must precede UpdateCollisionMask, which copies the flags into the
    // colliders.
    if (GameManager::PVP_ENABLED && !TreatedAsNonProjectileForChallenge) collidesWithPlayer = true;
    if (enemy && enemy->CompanionOwner) collidesWithPlayer = false;
    UpdateCollisionMask();
    if (enemy && collidesWithEnemies && PassiveItem::IsFlagSetAtAll(ClassInfoOf<BattleStandardItem>))
        baseData.damage *= BattleStandardItem::BattleStandardCompanionDamageMultiplier;
    if (player) ApplyPlayerStats(player);
    if (body->UpdateCollidersOnRotation) body->ForceRegenerate();

    ElapsedTime = 0;
    LastPosition = transform()->Position();
    // Read after ApplyPlayerStats, which may have doubled baseData.speed.
    Speed = baseData.speed;
    // The direction must be taken before the rotation is reset below, or each shot that doesn't
    // rotate would fly to the right.
    Direction = transform()->Right();
    if (!shouldRotate) {
        transform()->SetRotation({});
        body->IgnorePixelGrid = true;
        SetLayerRecursively(gameObject(), Layers::Unpixelated);
    }
    if (CanKillBosses()) StartRoutine(WatchForBossKill());
    // A coin toss picks the sense of the spin, then the variance is added: 90 with a variance of
    // 10 gives 80 to 100 or -100 to -80. A spin of 0 stays 0 whatever the variance.
    if (angularVelocity != 0)
        angularVelocity = (Random::Value() > 0.5f ? angularVelocity : -angularVelocity) +
                          Random::Range(-angularVelocityVariance, angularVelocityVariance);
    CheckBlackPhantomness();
}

void Projectile::SetUpSprite() {
    sprite()->HeightOffGround = CurrentProjectileDepth;
    sprite()->UpdateZDepth();
    m_currentRampHeight = 0;
    // Brings the angle into the range from 0 to 360 for the test of left and right below; -100
    // becomes 260 and so counts as left.
    float angle = Mathf::Repeat(transform()->EulerAngles().z, 360);
    if (const PlayerController* player = As<PlayerController>(m_owner)) {
        // The limits hold for the product: a modifier of 2 and a multiplier of 2 give 4, which is
        // cut to 3.5. The lower limit keeps the sprite from vanishing or turning inside out.
        float scale = Mathf::Clamp(player->BulletScaleModifier() * AdditionalScaleMultiplier, kMinScale, kMaxScale);
        sprite()->SetScale({scale, scale, scale});
        if (scale != 1) {
            if (specRigidbody()) {
                specRigidbody()->UpdateCollidersOnScale = true;
                specRigidbody()->ForceRegenerate();
            }
            Transform* at = sprite()->transform();
            // A sprite on a child keeps its offset in proportion. On the projectile's own object
            // this would move the shot itself.
            if (at != transform()) at->SetLocalPosition(at->LocalPosition() * scale);
            DoWallExitClipping();
        }
        if (HasDefaultTint) AdjustPlayerProjectileTint(DefaultTintColor, 0);
    }
    // Exactly 90 and 270 degrees don't count as left. A rotated sprite at 180 degrees would stand
    // on its head, which the vertical flip undoes.
    bool isLeft = angle > 90 && angle < 270;
    if (shouldRotate && shouldFlipVertically) sprite()->SetFlipY(isLeft);
    if (shouldFlipHorizontally) sprite()->SetFlipX(isLeft);
}

void Projectile::ApplyPlayerStats(PlayerController* player) {
    auto statOf = [player](PlayerStatsStatType stat) {
        // Parts of a shot are dropped, so 1.8 extra bounces count as 1. A player without stats
        // gets 0.
        return player->stats ? Mathf::FloorToInt(player->stats->GetStatValue(stat)) : 0;
    };
    int piercing = statOf(PlayerStatsStatType::AdditionalShotPiercing);
    // The synergy adds one pierce to the stat, so a shotgun shot pierces even when the stat gives
    // nothing.
    if (PossibleSourceGun && PossibleSourceGun->gunClass == GunClass::SHOTGUN &&
        player->HasActiveBonusSynergy(CustomSynergyType::SHOTGUN_SPEED)) {
        baseData.speed *= 2;
        baseData.force *= 3;
        ++piercing;
    }
    if (piercing > 0) {
        // A projectile that already pierces gets the bonus on top of its own number and keeps its
        // setting for breakables. A new modifier starts from the bonus alone.
        if (PierceProjModifier* known = GetComponent<PierceProjModifier>()) {
            known->penetration += piercing;
        } else {
            PierceProjModifier* added = gameObject()->AddComponent<PierceProjModifier>();
            added->penetration = piercing;
            added->penetratesBreakables = true;
        }
    }
    int bounces = statOf(PlayerStatsStatType::AdditionalShotBounces);
    if (bounces < 1) return;
    if (BounceProjModifier* known = GetComponent<BounceProjModifier>())
        known->numberOfBounces += bounces;
    else
        gameObject()->AddComponent<BounceProjModifier>()->numberOfBounces = bounces;
}

static void SetFlag(int& mask, CollisionLayer layer, bool isOn) {
    // Changes the one bit and leaves the others: mask 5 with flag 2 becomes 7 when on, and mask 5
    // with flag 1 becomes 4 when off.
    int flag = CollisionMask::LayerToMask(layer);
    mask = isOn ? mask | flag : mask & ~flag;
}

void Projectile::UpdateCollisionMask() {
    if (!specRigidbody()) return;
    // The colliders hold copies of the flags, so this has to run again after a flag or the owner
    // changes; SetOwner doesn't do it. Actors are switched through the ignore mask, which is why
    // their flags are negated.
    for (PixelCollider* collider : specRigidbody()->PixelColliders) {
        SetFlag(collider->CollisionLayerCollidableOverride, CollisionLayer::Projectile, collidesWithProjectiles);
        SetFlag(collider->CollisionLayerIgnoreOverride, CollisionLayer::EnemyHitBox, !collidesWithEnemies);
        SetFlag(collider->CollisionLayerIgnoreOverride, CollisionLayer::PlayerHitBox, !collidesWithPlayer);
        // This follows from the owner and not from a flag: a player's shots pass what blocks enemy
        // bullets.
        SetFlag(collider->CollisionLayerIgnoreOverride, CollisionLayer::EnemyBulletBlocker,
                Is<PlayerController>(m_owner.Get()));
    }
}

// --- Who fired it ---

void Projectile::SetOwner(GameActor* value) {
    m_owner = value;
    const PlayerController* player = As<PlayerController>(value);
    // A source gun that was set beforehand is kept, even if the player holds another by now.
    if (player && !PossibleSourceGun) PossibleSourceGun = player->CurrentGun();
    // Other owners, and null, leave the name as it was, so whoever fired can still be named after
    // the owner is cleared.
    if (player || Is<AIActor>(value)) OwnerName = DamageSource(value).Name();
    CheckBlackPhantomness();
}

void Projectile::SetOwnerSafe(GameActor* newOwner, const std::string& newOwnerName) {
    // The name is taken as given, so it can be set without an owner. The source gun isn't touched.
    m_owner = newOwner;
    OwnerName = newOwnerName;
    CheckBlackPhantomness();
}

void Projectile::SetShooter(SpeculativeRigidbody* value) {
    m_shooter = value;
    // allowSelfShooting is read now; changing it later doesn't add or lift the exception.
    if (!allowSelfShooting && value && specRigidbody()) specRigidbody()->RegisterSpecificCollisionException(value);
}

void Projectile::SetNewShooter(SpeculativeRigidbody* newShooter) {
    // The old exception must go first, since SetShooter overwrites m_shooter and the former
    // shooter would stay immune to this shot.
    if (specRigidbody() && m_shooter) specRigidbody()->DeregisterSpecificCollisionException(m_shooter);
    SetShooter(newShooter);
}

bool Projectile::CanKillBosses() const {
    const PlayerController* player = As<PlayerController>(m_owner);
    return player && player->BossKillingMode.Value();
}

void Projectile::RemovePlayerOnlyModifiers() {
    if (HomingModifier* homing = GetComponent<HomingModifier>()) GameObject::Destroy(homing);
}

int Projectile::GetRadialBurstLimit(PlayerController* source) const {
    // The largest int stands for no limit, and the lowest limit that applies wins: a maximum of 8
    // and an active synergy limit of 5 give 5. A negative maximum is ignored, and without a source
    // no synergy counts.
    int limit = std::numeric_limits<int>::max();
    for (const SynergyBurstLimit& additional : AdditionalBurstLimits)
        if (source && source->HasActiveBonusSynergy(additional.RequiredSynergy))
            limit = std::min(limit, additional.limit);
    return IsRadialBurstLimited && MaxRadialBurstLimit >= 0 ? std::min(limit, MaxRadialBurstLimit) : limit;
}

bool Projectile::CanBeKilledByExplosions() const {
    return !ImmuneToBlanks && !ImmuneToSustainedBlanks && !GetComponent<BeamController>();
}

bool Projectile::CanBeCaught() const {
    const PierceProjModifier* piercing = GetComponent<PierceProjModifier>();
    // Ordinary piercing doesn't prevent catching; a shot in beast mode or without a sprite can't
    // be caught.
    return sprite() && !(piercing && piercing->BeastModeLevel != PierceProjModifier::BeastModeStatus::NOT_BEAST_MODE);
}

// --- Reuse ---

void Projectile::OnDespawned() {
    // From here on the life is undone, so that the next OnSpawned finds the object as at first.
    // What the template doesn't hold is reset by hand, so a new field that changes in flight needs
    // its reset here or a place in the template.
    StaticReferenceManager::RemoveProjectile(this);
    SpeculativeRigidbody* body = specRigidbody();
    if (body) body->SetEnabled(false);
    ManualControl = IsBulletScript = SuppressHitEffects = false;
    ReturnFromBlackBullet();
    m_forceBlackBullet = false;
    ElapsedTime = m_distanceElapsed = m_ignoreTileCollisionsTimer = 0;
    LastPosition = {};
    m_hasImpactedObject = m_hasDiedInAir = m_hasPierced = HasImpactedEnemy = false;
    NumberHealthHaversHit = 0;
    m_lastSparksPoint.reset();
    ClearTrails(false);
    // A projectile that hasn't been through OnSpawned has no template, and its fields stay as they
    // are.
    if (m_template) RestoreTemplate();
    if (sprite() && SpriteOutlineManager::HasOutline(sprite()))
        SpriteOutlineManager::RemoveOutlineFromSprite(sprite(), true);
    if (spriteAnimator() && !spriteAnimator()->playAutomatically) spriteAnimator()->Stop();
    if (std::exchange(m_isRamping, false)) {
        m_currentRampHeight = 0;
        sprite()->HeightOffGround = CurrentProjectileDepth;
    }
    SetOwner(nullptr);
    // The exception for the shooter isn't lifted singly, because RestoreTemplate clears the body's
    // specific exceptions together.
    m_shooter = nullptr;
    TrapOwner = nullptr;
    PossibleSourceGun = nullptr;  // of whoever reflected it
    OverrideTrailPoint.reset();
    // SetOwner keeps the old name when given null, so it has to be cleared separately.
    OwnerName.clear();
    // Lets WhenStarted run again in the next life.
    m_isInitialized = false;
    if (!body) return;
    body->Cleanup();
    // Asking first avoids reaching for an engine that doesn't exist.
    if (PhysicsEngine::HasInstance()) PhysicsEngine::Instance()->DeregisterWhenAvailable(body);
}

void Projectile::RestoreTemplate() {
    baseData.SetAll(m_template->baseData);
    BulletScriptSettings = m_template->bulletScriptSettings;
    collidesWithPlayer = m_template->collidesWithPlayer;
    collidesWithProjectiles = m_template->collidesWithProjectiles;
    collidesWithEnemies = m_template->collidesWithEnemies;
    damagesWalls = m_template->damagesWalls;
    allowSelfShooting = m_template->allowSelfShooting;
    projectileHitHealth = m_template->projectileHitHealth;
    angularVelocity = m_template->angularVelocity;
    // The template doesn't hold these three, so they go back to false whatever they were at the
    // first spawn.
    ImmuneToBlanks = ImmuneToSustainedBlanks = IsReflectedBySword = false;
    if (sprite()) sprite()->SetSpriteId(m_template->spriteId);
    SpeculativeRigidbody* body = specRigidbody();
    if (!body) return;
    body->CollideWithTileMap = m_template->collidesWithTileMap;
    body->CollideWithOthers = m_template->collidesWithOthers;
    // Permission to pass over obstacles, gained during a life, must not carry over to the next
    // one.
    body->RemoveCollisionLayerIgnoreOverride(
        CollisionMask::LayerToMask(CollisionLayer::LowObstacle, CollisionLayer::HighObstacle));
    body->ClearSpecificCollisionExceptions();
}

void Projectile::WhenDisabled() {
    if (GetRender()) GetRender()->values = {};
}

void Projectile::WhenDestroyed() {
    // A projectile can be destroyed without being despawned first, and the shared list would then
    // still hold it.
    StaticReferenceManager::RemoveProjectile(this);
    OrvikBehaviour::WhenDestroyed();
}

RECORD(BulletScriptSettings, overrideMotion, preventPooling, surviveRigidbodyCollisions, surviveTileCollisions);

RECORD(SynergyBurstLimit, RequiredSynergy, limit);
