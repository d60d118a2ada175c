/*
 * Decides what a projectile does to the things it touches and what becomes of it. The
 * pre-collision handlers can veto a contact through PhysicsEngine::SkipCollision.
 * OnRigidbodyCollision deals the damage first and then passes the hit on: to OnTileCollision as if
 * off a wall, to BeReflected, or to HandleNormalHit, where OutcomeOf picks piercing, bouncing or
 * death. A new velocity goes back to the physics through PostSliceVelocity. Flags such as
 * m_hasPierced, HasImpactedEnemy and m_hasImpactedObject carry over from one contact to the next.
 */
#include "actors/AIActor.h"
#include "actors/AppliedEffectBase.h"
#include "actors/GameActorEffect.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/enemies/ExplodeOnDeath.h"
#include "bosses/keeper/ZeziduravBounceRocket.h"
#include "bosses/serpent/RozidivuvaBodyPickupController.h"
#include "bulletscript/BulletScriptBehavior.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/modifiers/ExplosiveModifier.h"
#include "combat/modifiers/GoopModifier.h"
#include "combat/modifiers/KeyProjModifier.h"
#include "combat/modifiers/PierceProjModifier.h"
#include "combat/modifiers/SpawnProjModifier.h"
#include "combat/shots/HelixProjectile.h"
#include "combat/shots/HitEffects.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/ProjectileMotionModule.h"
#include "combat/shots/RobotechProjectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/allies/PlayerOrbital.h"
#include "items/loot/Chest.h"
#include "modes/ChallengeManager.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PhysicsEngineTile.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"

namespace {
// Accepts null, so callers can ask about the other body of a hit even when that was a tile.
template <class T>
T* On(const SpeculativeRigidbody* body) {
    return body ? body->GetComponent<T>() : nullptr;
}

bool IsInvulnerable(const SpeculativeRigidbody* body) {
    return body->spriteAnimator() && body->spriteAnimator()->QueryInvulnerabilityFrame();
}

bool IsBeast(const PierceProjModifier* piercing) {
    return piercing && piercing->BeastModeLevel == PierceProjModifier::BeastModeStatus::BEAST_MODE_LEVEL_ONE;
}

// What a bounce off the body costs.
int BounceCostOf(const SpeculativeRigidbody* body) {
    // A shot with one bounce left can still bounce off a wall, which costs 1, but not off a
    // projectile in beast mode, which costs 2.
    return body && body->projectile() && IsBeast(On<PierceProjModifier>(body)) ? 2 : 1;
}

bool AllowsLayer(const BounceProjModifier& bouncer, const PixelCollider* collider) {
    // With a limit set, a hit without a collider is refused.
    return !bouncer.useLayerLimit || (collider && collider->CollisionLayer == bouncer.layerLimit);
}

Vector2 NormalOf(const CollisionData& hit) {
    // A body may bring a generator that shapes its own reflection; otherwise the normal of the
    // contact holds.
    const SpeculativeRigidbody* other = hit.OtherRigidbody;
    return other && other->ReflectProjectilesNormalGenerator
               ? other->ReflectProjectilesNormalGenerator(hit.Contact, hit.Normal)
               : hit.Normal;
}

void TellTutorial(const PlayerController* player) {
    // Invulnerability is asked about first, so the second event is left for a player whom the hit
    // can still reach.
    GameManager::BroadcastRoomTalkDoerFsmEvent(IsInvulnerable(player->specRigidbody()) ? "playerDodgedBullet"
                                               : player->IsRizovOriving()              ? "playerAlmostDodgedBullet"
                                                                                       : "playerDidNotDodgeBullet");
}
}  // namespace

// --- Before a contact ---

bool Projectile::MayHit(const SpeculativeRigidbody* other) const {
    const PlayerController* player = As<PlayerController>(other->gameActor());
    const AIActor* enemy = other->aiActor();
    bool isPlayerShot = Is<PlayerController>(m_owner.Get());
    if (other == m_shooter && !allowSelfShooting) return false;
    if (player && (!collidesWithPlayer || player->IsGhost || player->IsEthereal.Value())) return false;
    if (enemy && isPlayerShot && !enemy->IsNormalEnemy) return false;
    // Enemies' shots pass through other normal enemies, unless the shot collides with enemies or
    // the target has HitByEnemyBullets set.
    if (enemy && Is<AIActor>(m_owner.Get()) && !collidesWithEnemies && enemy->IsNormalEnemy &&
        !enemy->HitByEnemyBullets)
        return false;
    // A player's shot reaches a player only with self-shooting allowed or PVP on.
    return !isPlayerShot || !player || allowSelfShooting || GameManager::PVP_ENABLED;
}

void Projectile::OnPreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider*, SpeculativeRigidbody* otherRigidbody,
                                PixelCollider* otherCollider) {
    if (!MayHit(otherRigidbody)) {
        PhysicsEngine::SkipCollision = true;
        return;
    }
    const PlayerController* player = On<PlayerController>(otherRigidbody);
    if (player && GameManager::HasInstance() && GameManager::Instance()->InTutorial) TellTutorial(player);
    // Skipping the contact here, before any damage, keeps the shot from being used up on a player
    // who can't be hurt at this moment.
    if (otherRigidbody->healthHaver() && otherCollider->CollisionLayer == CollisionLayer::PlayerHitBox &&
        IsInvulnerable(otherRigidbody)) {
        PhysicsEngine::SkipCollision = true;
        StartRoutine(PassThrough(otherRigidbody));
        return;
    }
    const Projectile* other = otherRigidbody->projectile();
    // With both flags set, shots that no player owns are passed through.
    if (collidesWithProjectiles && collidesOnlyWithPlayerProjectiles && other && !Is<PlayerController>(other->Owner()))
        PhysicsEngine::SkipCollision = true;
}

// A player who rolls isn't hit by the same projectile at once again.
Routine Projectile::PassThrough(Ref<SpeculativeRigidbody> body) {
    specRigidbody()->RegisterSpecificCollisionException(body);
    // Twice the time needed to cross the body: a width of 1 at Speed 10 gives 0.2 s.
    co_await Seconds(body->PrimaryPixelCollider()->UnitWidth() / Speed * 2);
    // Either of the two may be gone after the wait.
    if (specRigidbody() && body) specRigidbody()->DeregisterSpecificCollisionException(body);
}

// --- Damage ---

Projectile::HandleDamageResult Projectile::HandleDamage(SpeculativeRigidbody* rigidbody,
                                                        PixelCollider* hitPixelCollider, bool& killedTarget,
                                                        PlayerController* player, bool) {
    // Set before the early returns, so the caller can rely on it.
    killedTarget = false;
    Ref<HealthHaver> health = rigidbody->healthHaver();
    // A reflecting body counts as having no health even if it has some, which leads the caller on
    // to BeReflected. An invulnerable one reports HEALTH but loses nothing.
    if (rigidbody->ReflectProjectiles || !health) return HandleDamageResult::NO_HEALTH;
    if (IsInvulnerable(rigidbody)) return HandleDamageResult::HEALTH;
    bool wasDead = health->IsDead();
    float damage = DamageTo(rigidbody);
    if (damage >= health->GetCurrentHealth()) OnWillKillEnemy(this, rigidbody);
    if (health->IsBoss()) damage *= BossDamageMultiplier;
    const AIActor* target = rigidbody->aiActor();
    // The factors multiply: 10 damage, a boss factor of 1.5 and a phantom factor of 2 make 30.
    if (target && target->IsBlackPhantom()) damage *= BlackPhantomDamageMultiplier;

    AIActor* shooter = As<AIActor>(m_owner);
    if (DelayedDamageToExploders && On<ExplodeOnDeath>(rigidbody) && damage >= health->GetCurrentHealth()) {
        // The killing blow to an exploder is put off, so the target still lives below and
        // killedTarget stays false. The routine runs on the target's body, not on the
        // projectile's.
        rigidbody->StartRoutine(this, HurtLater(rigidbody, damage, specRigidbody()->Velocity, hitPixelCollider));
    } else {
        // Added after the multipliers, which therefore don't enlarge it.
        if (shooter) damage += shooter->timeAddDamage;
        Hurt(health, damage, specRigidbody()->Velocity, hitPixelCollider);
        if (player) player->OnHitByProjectile(this, player);
    }
    if (shooter && player) shooter->HasDamagedPlayer = true;
    // A health component that vanished during the damage counts as killed. The death must be new:
    // a blow to a corpse isn't a kill.
    killedTarget = !wasDead && (!health || health->IsDead());
    if (!killedTarget && health && rigidbody->gameActor()) ApplyStatusEffects(rigidbody->gameActor());
    // Raised after the damage is worked out, so DamageTo gives the first target the full amount.
    ++NumberHealthHaversHit;
    return killedTarget ? HandleDamageResult::HEALTH_AND_KILLED : HandleDamageResult::HEALTH;
}

float Projectile::DamageTo(const SpeculativeRigidbody* rigidbody) const {
    const AIActor* shooter = As<AIActor>(m_owner);
    const AIActor* target = rigidbody->aiActor();
    // Between enemies the weapon's own damage doesn't matter: a fixed value applies, cut to a
    // quarter for targets that have HitByEnemyBullets set.
    if (shooter && shooter->IsNormalEnemy && target)
        return ProjectileData::FixedFallbackDamageToEnemies * (target->HitByEnemyBullets ? 0.25f : 1);
    const std::vector<float>& scaling = GameManager::Instance()->PierceDamageScaling;
    if (!Is<PlayerController>(m_owner.Get()) || !m_hasPierced || NumberHealthHaversHit < 1 || scaling.empty())
        return baseData.damage;
    // With scaling {0.8, 0.5} and 10 damage, the first target takes 10, the second 8, the third 5,
    // and later ones 5 as well, since the index stops at the last entry.
    return baseData.damage * scaling[std::min(static_cast<size_t>(NumberHealthHaversHit), scaling.size()) - 1];
}

void Projectile::Hurt(HealthHaver* health, float damage, Vector2 direction, PixelCollider* hitPixelCollider) const {
    const DamageSource source = DamageSource::Of(*this);  // which is gone when armour breaks and clears the air
    health->ApplyDamage(damage, direction, source, damageTypes,
                        IsBlackBullet ? DamageCategory::BlackBullet : DamageCategory::Normal, false, hitPixelCollider,
                        ignoreDamageCaps);
}

Routine Projectile::HurtLater(Ref<SpeculativeRigidbody> target, float damage, Vector2 direction,
                              Ref<PixelCollider> hitPixelCollider) {
    Ref<Projectile> self = this;
    co_await Seconds(0.5f);
    // The target may be gone after the half second.
    if (target && target->healthHaver()) self->Hurt(target->healthHaver(), damage, direction, hitPixelCollider);
}

void Projectile::ApplyStatusEffects(GameActor* actor) {
    for (const HitEffect& hit : HitEffectsOf(*this)) {
        // Each effect rolls for itself, and a chance of 0 can't succeed. The entries of
        // statusEffectsToApply below are applied without a roll.
        if (Random::Value() >= hit.chance) continue;
        if (hit.isOfShot)
            actor->ApplyEffect(hit.effect, -1, this);
        else
            actor->ApplyEffect(hit.effect);
    }
    if (AppliesStun && actor->behaviorSpeculator() && Random::Value() < StunApplyChance)
        actor->behaviorSpeculator()->Stun(AppliedStunDuration);
    for (GameActorEffect* effect : statusEffectsToApply) actor->ApplyEffect(effect);
}

void Projectile::HandleKnockback(SpeculativeRigidbody* rigidbody, PlayerController*, bool killedTarget, bool) {
    KnockbackDoer* knockback = rigidbody->knockbackDoer();
    if (!knockback) return;
    // LastVelocity is the velocity before time and speed factors, so a slowed shot still pushes
    // the way it was flying.
    Vector2 direction =
        HasFixedKnockbackDirection ? OrvikMathCollege::DegreesToVector(FixedKnockbackDirection) : LastVelocity;
    float force = baseData.force * (killedTarget ? knockback->deathMultiplier : 1);
    knockback->ApplySourcedKnockback(direction, force, gameObject());
}

void Projectile::HandleBreakable(MajorBreakable* breakable, const PierceProjModifier* piercing) const {
    if (breakable->IsSafeFrom(m_owner.Get())) return;
    bool isFromEnemy = Is<AIActor>(m_owner.Get()) || (m_shooter && m_shooter->aiActor());
    // Starts at 0 for enemy fire on a breakable that is invulnerable to it, otherwise at 1. Beast
    // mode turns either into 1000, or merely adds 1 where the breakable is immune to it: 0 becomes
    // 1, and 1 becomes 2.
    float factor = isFromEnemy && breakable->InvulnerableToEnemyBullets ? 0 : 1;
    if (IsBeast(piercing)) factor = breakable->ImmuneToBeastMode ? factor + 1 : 1000;
    if (breakable->IsSecretDoor && PossibleSourceGun && PossibleSourceGun->LocalInfiniteAmmo) return;
    bool isEnemyOwned = Is<AIActor>(m_owner.Get());
    float damage = isEnemyOwned ? ProjectileData::FixedEnemyDamageToBreakables : baseData.damage;
    // In the tutorial a shot without damage still does 1.5, so that breakables there give way to
    // any weapon.
    if (damage <= 0 && GameManager::Instance()->InTutorial)
        breakable->ApplyDamage(1.5f, specRigidbody()->Velocity, false);
    else
        breakable->ApplyDamage(factor * damage, specRigidbody()->Velocity, isEnemyOwned);
}

void Projectile::PostImpact(const std::string& eventName) const {
    // The name "laser" would post "Play_WPN_laser_impact_01"; an empty name stays silent.
    if (GameManager::AUDIO_ENABLED && !eventName.empty())
        Audio::Post("Play_WPN_" + eventName + "_impact_01", gameObject());
}

// --- A hit body ---

void Projectile::OnRigidbodyCollision(CollisionData* hit) {
    SpeculativeRigidbody* other = hit->OtherRigidbody;
    SpeculativeRigidbody* body = specRigidbody();
    if (body->IsGhostCollisionException(other)) return;
    PlayerController* player = On<PlayerController>(other);
    bool isKilled = false;
    // Comes first, because the result and isKilled steer all that follows.
    HandleDamageResult result = HandleDamage(other, hit->OtherPixelCollider, isKilled, player);
    bool hasHealth = result != HandleDamageResult::NO_HEALTH;
    if (!hasHealth && StaysAtWall(hit)) return;
    HandleSparks(hit->Contact);
    if (hasHealth) {
        HasImpactedEnemy = true;
        OnHitEnemy(this, other, isKilled);
    } else if (ChallengeManager::CHALLENGE_MODE_ACTIVE) {
        // Challenge mode counts some bodies without a health result as enemies too. The flag
        // matters later: OutcomeOf refuses a bounce once it is set.
        HasImpactedEnemy |= On<ZeziduravBounceRocket>(other) || On<RozidivuvaBodyPickupController>(other) ||
                            other->healthHaver() || other->projectile();
    }

    PierceProjModifier* piercing = GetComponent<PierceProjModifier>();
    BounceProjModifier* bouncer = GetComponent<BounceProjModifier>();
    // When HandleBossImpact returns true, the shot loses piercing and bouncing for this hit, so
    // neither can carry it past the boss.
    if (HasImpactedEnemy && piercing && other->healthHaver() && other->healthHaver()->IsBoss() &&
        piercing->HandleBossImpact())
        piercing = nullptr, bouncer = nullptr;
    Chest* chest = GetComponent<KeyProjModifier>() ? On<Chest>(other) : nullptr;
    MajorBreakable* breakable = other->majorBreakable();
    const bool isHis = !breakable || !breakable->IsSafeFrom(m_owner.Get());
    if (chest && isHis && chest->IsLocked && chest->ChestIdentifier != Chest::SpecialChestIdentifier::RAT)
        chest->ForceUnlock();
    if (breakable) HandleBreakable(breakable, piercing);
    if (other->PreventPiercing) piercing = nullptr;

    bool isSecretDoor = breakable ? breakable->IsSecretDoor : other->Name().starts_with("secret exit collider");
    bool bouncesLikeOffWall = !hasHealth && bouncer && !piercing && !other->minorBreakable() &&
                              !(bouncer->onlyBounceOffTiles && breakable) &&
                              AllowsLayer(*bouncer, hit->OtherPixelCollider);
    // Tested before the reflection, so a shot with a fitting bouncer leaves a reflecting body
    // through OnTileCollision, where NormalOf still asks that body for its normal. A secret door
    // is treated as a wall with or without a bouncer.
    if (bouncesLikeOffWall || isSecretDoor) return OnTileCollision(hit);
    if (other->ReflectProjectiles) return BeReflected(hit, bouncer);
    HandleNormalHit(hit, result, isKilled, piercing, bouncer);
}

// A script may keep its bullets where they have met a wall.
bool Projectile::StaysAtWall(const CollisionData* hit) {
    if (!orvikBulletScript || !orvikBulletScript->bullet || !BulletScriptSettings.surviveTileCollisions ||
        hit->OtherPixelCollider->CollisionLayer != CollisionLayer::HighObstacle)
        return false;
    // Minor breakables don't stop such a bullet: the hit is dropped and it keeps moving.
    if (hit->OtherRigidbody->minorBreakable()) return true;
    // Manual control, a fixed position and a zero velocity hold the bullet where it is, while its
    // script lives on.
    orvikBulletScript->bullet->ManualControl = true;
    orvikBulletScript->bullet->Position = SafeCenter();
    PhysicsEngine::PostSliceVelocity = Vector2();
    return true;
}

// Off a surface with this normal.
void Projectile::TurnLikeLight(Vector2 normal) {
    // Mirrors the reversed velocity about the normal. A shot moving along (1, -1) onto a floor
    // with its normal at 90 degrees has a reversed angle of 135, and 135 + 2 * (90 - 135) = 45: it
    // leaves up and to the right.
    float from = ToAngle(-specRigidbody()->Velocity);
    float angle = Mathf::Repeat(from + 2 * (ToAngle(normal) - from), 360);
    if (shouldRotate) transform()->SetEulerAngles({0, 0, angle});
    Direction = OrvikMathCollege::DegreesToVector(angle);
    // The script's bullet keeps a direction of its own, in degrees, and would otherwise steer back
    // to the old course.
    if (orvikBulletScript && orvikBulletScript->bullet) orvikBulletScript->bullet->Direction = angle;
}

void Projectile::PartFrom(SpeculativeRigidbody* other) {
    // Both sides register, so that neither one's movement finds the same contact again while they
    // still overlap.
    specRigidbody()->RegisterTemporaryCollisionException(other, 0, 0.5f);
    other->RegisterTemporaryCollisionException(specRigidbody(), 0, 0.5f);
}

void Projectile::BeReflected(CollisionData* hit, const BounceProjModifier* bouncer) {
    SpeculativeRigidbody* other = hit->OtherRigidbody;
    Audio::Post("Play_OBJ_metalskin_deflect_01", GameManager::Instance()->gameObject());
    // Before the turn, so that the script no longer leads the shot when it gets its new course.
    if (IsBulletScript && bouncer && bouncer->removeBulletScriptControl) RemoveBulletScriptControl();
    TurnLikeLight(NormalOf(*hit));
    if (!bouncer || !bouncer->suppressHitEffectsOnBounce) HandleHitEffectsEnemy(other, hit, false);
    PhysicsEngine::PostSliceVelocity = Direction * (Speed * LocalTimeScale());
    PartFrom(other);
    if (other->knockbackDoer() && other->knockbackDoer()->knockbackWhileReflecting) HandleKnockback(other, nullptr);
}

void Projectile::HandleNormalHit(CollisionData* hit, HandleDamageResult result, bool isKilled,
                                 PierceProjModifier* piercing, BounceProjModifier* bouncer) {
    SpeculativeRigidbody* other = hit->OtherRigidbody;
    PlayerController* player = On<PlayerController>(other);
    bool hasHealth = result != HandleDamageResult::NO_HEALTH;
    // Stays null for players and for things without health, which take the impact sound below
    // instead of the deflection.
    const HealthHaver* health = !player && hasHealth ? other->healthHaver() : nullptr;
    if (health && health->IsAlive() && !health->IsVulnerable()) {  // it is shut
        Audio::Post("Play_OBJ_metalskin_deflect_01", other->gameObject());
        StrikeSplinters(hit->Contact);
    } else if (!health || baseData.damage <= 0) {  // each blow sounds by itself
        PostImpact(hasHealth ? enemyImpactEventName : objectImpactEventName);
    }
    // Leaves out a body that was already dead before this hit; one killed by it is still pushed.
    if (!hasHealth || isKilled || (other->healthHaver() && other->healthHaver()->IsAlive()))
        HandleKnockback(other, player, isKilled);
    if (!player)
        for (AppliedEffectBase* effect : gameObject()->GetComponents<AppliedEffectBase>())
            effect->AddSelfToTarget(other->gameObject());
    specRigidbody()->RegisterTemporaryCollisionException(other, 0.01f, 0.5f);
    // A shot that pierces keeps its velocity; those that bounce or die set or halt it themselves.
    PhysicsEngine::CollisionHaltsVelocity = false;
    if (result == HandleDamageResult::HEALTH && CanTransmogrify && Random::Value() < ChanceToTransmogrify)
        Transmogrify(other->aiActor());

    // Dropped for bodies with health alone, so the shot may still pierce objects.
    if (hasHealth && piercing && piercing->preventPenetrationOfActors) piercing = nullptr;
    // Call this once for each hit: it spends penetration or hit points and carries out the bounce
    // itself.
    Outcome outcome = OutcomeOf(hit, hasHealth, piercing, bouncer);
    bool isDying = outcome == Outcome::Dies;
    if (!hasHealth)
        HandleHitEffectsObject(other, hit, isDying);
    else if (!(player && isKilled))
        HandleHitEffectsEnemy(other, hit, isDying);
    m_hasPierced |= outcome == Outcome::Pierces;
    // A shot can meet several bodies before it is gone; the flag lets the first of them end it and
    // drops the rest.
    if (!isDying || std::exchange(m_hasImpactedObject, true)) return;
    BecomeTrigger();
    if (hasHealth && gameObject()->IsActive()) {
        // Passed by value, because the routine can outlast the caller's collision, which
        // ForceCollision hands back to its pool straight afterwards.
        StartRoutine(Persist(*hit));
    } else {
        HandleNormalProjectileDeath(hit, !On<PlayerOrbital>(other));
        PhysicsEngine::HaltRemainingMovement = true;
    }
}

void Projectile::Transmogrify(AIActor* enemy) const {
    // Mimics, bosses and enemies that are invulnerable at the moment are left as they are.
    if (!enemy || TransmogrifyTargetGuids.empty() || enemy->IsMimicEnemy()) return;
    const HealthHaver* health = enemy->healthHaver();
    if (!health || health->IsBoss() || !health->IsVulnerable()) return;
    const std::string& guid =
        TransmogrifyTargetGuids[Random::Range(0, static_cast<int>(TransmogrifyTargetGuids.size()))];
    enemy->Transmogrify(EnemyDatabase::GetOrLoadByGuid(guid), OrvikResources::Load("Global VFX/VFX_Item_Spawn_Poof"));
}

Projectile::Outcome Projectile::OutcomeOf(CollisionData* hit, bool hasHealth, PierceProjModifier* piercing,
                                          BounceProjModifier* bouncer) {
    SpeculativeRigidbody* other = hit->OtherRigidbody;
    // These pass for free, so they are tested before penetration is spent.
    if (BulletScriptSettings.surviveRigidbodyCollisions || IsBeast(piercing)) return Outcome::Pierces;
    if (piercing && piercing->penetration >= 1 && (hasHealth || piercing->penetratesBreakables)) {
        // A penetration of 2 carries the shot through two targets; at the third it is 0 and the
        // tests below decide.
        --piercing->penetration;
        return Outcome::Pierces;
    }
    if (Projectile* shot = other->projectile(); shot && projectileHitHealth >= 1) {
        // With 1 hit point left, a plain shot brings it to 0 and this projectile flies on; one in
        // beast mode brings it to -1 and ends it.
        projectileHitHealth -= IsBeast(On<PierceProjModifier>(other)) || Is<RobotechProjectile>(shot) ? 2 : 1;
        // The other shot is marked as well, and so can't bounce in its own OutcomeOf afterwards.
        shot->HasImpactedEnemy = true;
        return projectileHitHealth < 0 ? Outcome::Dies : Outcome::Pierces;
    }
    if (other->minorBreakable() && pierceMinorBreakables) return Outcome::Pierces;
    if (hasHealth || !bouncer || HasImpactedEnemy) return Outcome::Dies;
    // Comes before numberOfBounces is read, as it does in OnTileCollision.
    bouncer->HandleChanceToDie();
    if (On<PlayerOrbital>(other) || bouncer->numberOfBounces < BounceCostOf(other) ||
        !AllowsLayer(*bouncer, hit->OtherPixelCollider))
        return Outcome::Dies;
    // Not as off a wall: the normal is the contact's own, and HandleNormalHit shows the effects.
    Bounce(hit, *bouncer, false);
    PartFrom(other);
    return Outcome::Bounces;
}

// A slow projectile stays for a moment where it has hit.
Routine Projectile::Persist(CollisionData hit) {
    constexpr float kFast = 20;
    OverrideTrailPoint = hit.Contact;
    // At Speed 12 the shot rests for persistTime before it dies; at 25 it dies without the wait.
    if (Speed < kFast) {
        // Stops all that could move it during the wait: Fly, the script's bullet and the physics.
        ManualControl = true;
        if (orvikBulletScript && orvikBulletScript->bullet) orvikBulletScript->bullet->DisableMotion = true;
        PhysicsEngine::PostSliceVelocity = specRigidbody()->Velocity = {};
        co_await Seconds(persistTime);
    }
    HandleNormalProjectileDeath(&hit);
}

// --- A wall ---

void Projectile::Bounce(CollisionData* hit, BounceProjModifier& bouncer, bool isOffWall) {
    SpeculativeRigidbody* other = hit->OtherRigidbody;
    // First of all, so that the steps below find the script's control already ended.
    if (IsBulletScript && bouncer.removeBulletScriptControl) RemoveBulletScriptControl();
    // The body keeps its old velocity until the physics takes over the new one. A shot from -45 to
    // 45 degrees has turned by +90, and this signed turn is what the helix and the motion module
    // get.
    float formerAngle = ToAngle(specRigidbody()->Velocity);
    TurnLikeLight(isOffWall ? NormalOf(*hit) : hit->Normal);
    float turn = Mathf::DeltaAngle(formerAngle, ToAngle(Direction));
    // Losing 0.2 takes Speed from 10 to 8. The script's bullet has its own speed and must lose the
    // same share.
    Speed *= 1 - bouncer.percentVelocityToLoseOnBounce;
    if (orvikBulletScript && orvikBulletScript->bullet)
        orvikBulletScript->bullet->Speed *= 1 - bouncer.percentVelocityToLoseOnBounce;
    if (isOffWall && !bouncer.suppressHitEffectsOnBounce) HandleHitEffectsTileMap(hit, false);
    Vector2 velocity =
        bouncer.AdjustBounceVector(this, Direction * (Speed * LocalTimeScale()), isOffWall ? nullptr : other);
    // TurnLikeLight has already rotated the sprite, so this is needed only if the bouncer changed
    // the direction.
    if (shouldRotate && velocity.Normalized() != Direction) transform()->SetEulerAngles({0, 0, ToAngle(velocity)});
    Direction = velocity.Normalized();
    if (HelixProjectile* helix = As<HelixProjectile>(this)) helix->AdjustRightVector(turn);
    if (OverrideMotionModule) OverrideMotionModule->UpdateDataOnBounce(turn);
    bouncer.Bounce(this, hit->Contact, other);
    PhysicsEngine::PostSliceVelocity = velocity;
}

void Projectile::OnTileCollision(CollisionData* hit) {
    // Also reached from OnRigidbodyCollision, so the other body may be set; for a tile it is null.
    SpeculativeRigidbody* body = specRigidbody();
    // A shot more than one unit wide or high marks walls and shows its effects, whatever it was
    // set to.
    if ((!damagesWalls || SuppressHitEffects) && (body->UnitWidth() > 1 || body->UnitHeight() > 1)) {
        damagesWalls = true;
        SuppressHitEffects = false;
    }
    PostImpact(objectImpactEventName);
    HandleSparks(hit->Contact);
    // The script's bullet stops at the wall but lives on, after the sound and the sparks.
    if (BulletScriptSettings.surviveTileCollisions) {
        PhysicsEngine::PostSliceVelocity = Vector2();
        return;
    }
    BounceProjModifier* bouncer = GetComponent<BounceProjModifier>();
    if (bouncer) bouncer->HandleChanceToDie();
    if (damagesWalls) HandleWallDecals(hit, nullptr);
    SpeculativeRigidbody* other = hit->OtherRigidbody;
    SpawnProjModifier* spawner = GetComponent<SpawnProjModifier>();
    bool isOrbital = On<PlayerOrbital>(other);
    if (bouncer && !isOrbital && bouncer->numberOfBounces >= BounceCostOf(other) &&
        AllowsLayer(*bouncer, hit->OtherPixelCollider)) {
        // On a bounce the spawner needs both flags; at the shot's end below the first one is
        // enough.
        if (spawner && spawner->spawnProjectilesOnCollision && spawner->spawnCollisionProjectilesOnBounce)
            spawner->SpawnCollisionProjectiles(hit->PostCollisionUnitCenter(), hit->Normal, nullptr);
        return Bounce(hit, *bouncer, true);
    }
    if (spawner && spawner->spawnProjectilesOnCollision)
        spawner->SpawnCollisionProjectiles(hit->PostCollisionUnitCenter(), hit->Normal, nullptr);
    if (GoopModifier* goop = GetComponent<GoopModifier>()) goop->SpawnCollisionGoop(hit);
    if (ExplosiveModifier* explosive = GetComponent<ExplosiveModifier>())
        explosive->Explode(hit->Normal, ignoreDamageCaps);  // where it is: the contact lies in the wall
    if (!SuppressHitEffects) HandleHitEffectsTileMap(hit, true);
    // Comes after spawner, goop and explosion, since the object may be despawned in here. A hit on
    // an orbital allows no further projectiles.
    HandleDestruction(hit, true, !isOrbital);
    PhysicsEngine::HaltRemainingMovement = true;
}

// Inner walls of a room are no obstacle to some.
void Projectile::OnPreTileCollision(SpeculativeRigidbody*, PixelCollider*, PhysicsEngineTile* tile, PixelCollider*) {
    const CellData* cell = GameManager::Instance()->Dungeon()->data->GetCellSafe(tile->X, tile->Y);
    // A tile without a cell is treated like an inner wall.
    if (cell && !cell->isRoomInternal) return;
    // One effect for each entry: the flag holds until EachFrame finds the shot in a cell that is
    // no wall.
    if (!std::exchange(m_isInWall, true)) {
        CollisionData entry;
        Vector2 center = IntVector2(tile->X, tile->Y).ToCenterVector2();
        // Builds the contact the physics hasn't made. With the tile's centre at (10.5, 4.5) and
        // the shot at (9.2, 4.8), the longer axis gives the normal (-1, 0) and a contact at (10,
        // 4.5), on the left face.
        entry.Normal = OrvikUtility::GetMajorAxis(SafeCenter() - center);
        entry.Contact = center + entry.Normal * 0.5f;
        HandleHitEffectsTileMap(&entry, false);
    }
    PhysicsEngine::SkipCollision = true;
}

// A large shot may begin inside a wall, which it must leave first.
void Projectile::DoWallExitClipping(float pixelMultiplier) {
    if (!specRigidbody()) return;
    // A second call sets a new distance without adding the handler twice.
    if (!std::exchange(m_isExitClippingTiles, true))
        specRigidbody()->OnPreTileCollision.Add<&Projectile::PreTileCollisionExitClipping>(this);
    const PixelCollider* collider = specRigidbody()->PrimaryPixelCollider();
    // A collider of 1.5 by 0.5 and a multiplier of 1 give 1.5 units, after which EachFrame ends
    // the clipping.
    m_exitClippingDistance = std::max(collider->UnitWidth(), collider->UnitHeight()) * pixelMultiplier;
}

void Projectile::EndWallExitClipping() {
    // Both EachFrame and StopHitting come here; the flag makes a second call harmless.
    if (std::exchange(m_isExitClippingTiles, false))
        specRigidbody()->OnPreTileCollision.Remove<&Projectile::PreTileCollisionExitClipping>(this);
}

void Projectile::PreTileCollisionExitClipping(SpeculativeRigidbody* myRigidbody, PixelCollider*,
                                              PhysicsEngineTile* tile, PixelCollider*) {
    const Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    if (!dungeon) return;
    const DungeonData& data = *dungeon->data.Get();
    Vector2 velocity = myRigidbody->Velocity;
    // Only walls that face the movement count, so tiles the shot is leaving from behind are
    // skipped. At zero velocity no tile counts.
    bool isHit = (velocity.y > 0 && data.isFaceWallHigher(tile->X, tile->Y)) ||
                 (velocity.y < 0 && data.hasTopWall(tile->X, tile->Y)) ||
                 (velocity.x < 0 && data.isLeftSideWall(tile->X, tile->Y)) ||
                 (velocity.x > 0 && data.isRightSideWall(tile->X, tile->Y));
    if (!isHit) PhysicsEngine::SkipCollision = true;
}

// --- Contacts that others find ---

void Projectile::ForceCollision(SpeculativeRigidbody* otherRigidbody, const LinearCastResult& lcr) {
    std::unique_ptr<CollisionData> hit = CollisionData::Pool.Allocate();
    // Copied first, because the fields below replace what the cast left in them.
    hit->SetAll(lcr);
    hit->OtherRigidbody = otherRigidbody;
    hit->OtherPixelCollider = otherRigidbody->PrimaryPixelCollider();
    hit->MyRigidbody = specRigidbody();
    hit->MyPixelCollider = specRigidbody()->PrimaryPixelCollider();
    Vector2 mine = specRigidbody()->UnitCenter(), others = otherRigidbody->UnitCenter();
    // Points from the other body towards this one. Centres at (2, 0) and (0, 0) give the normal
    // (1, 0) and, halfway between them, a contact at (1, 0).
    hit->Normal = (mine - others).Normalized();
    hit->Contact = (mine + others) * 0.5f;
    OnRigidbodyCollision(hit.get());
    // The collision is reused from here on, so a handler that needs it longer must have made a
    // copy.
    CollisionData::Pool.Free(hit);
}

void Projectile::BeamCollision(Projectile*) {
    // Ends without a collision, so the script is told DieInAir rather than a hit.
    if (collidesWithProjectiles) DieInAir();
}
