/*
 * Applies a frame of the beam's effects to the bodies it struck. DamageBodies is the way in: for
 * each body it deals damage, builds up or rolls status effects, spawns goop and tells the owner,
 * then it handles knockback and liquids for the beam as a whole. Most amounts are rates per second
 * and are multiplied by the frame time, while tier blows and damage to players come whole. The
 * damage rate and the count of pierced bodies are carried from one body to the next, so the order
 * of the list matters.
 */
#include "actors/AIActor.h"
#include "actors/GameActorFireEffect.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/beams/BeamSearch.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/GoopModifier.h"
#include "combat/shots/HitEffects.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/loot/Chest.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "world/breakables/MajorBreakable.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

void BasicBeamController::DamageBodies(const std::vector<Ref<SpeculativeRigidbody>>& bodies, const Bodies& ignored,
                                       PixelCollider* hitPixelCollider) {
    // With 20 base damage, a modifier of 5 and a fire rate of 1.5 this is 37.5, and a shadow
    // bullet makes it 75.
    float damage = projectile()->baseData.damage + DamageModifier;  // a second
    if (const PlayerController* player = As<PlayerController>(projectile()->Owner()))
        damage *= player->stats->GetStatValue(PlayerStatsStatType::RateOfFire);
    if (ChanceBasedShadowBullet) damage *= 2;
    int pierced = 0;
    for (SpeculativeRigidbody* body : bodies) {
        // The override takes the place of everything for this body, the null check included, so it
        // has to cope with null itself. Knockback and liquids after the loop still happen.
        if (OverrideHitChecks) {
            OverrideHitChecks(body, Direction);
            continue;
        }
        if (!body) continue;
        if (body->healthHaver()) DamageHealth(body, damage, pierced, ignored, hitPixelCollider);
        if (body->majorBreakable()) DamageBreakable(body, damage);
        if (body->gameActor()) ApplyStatusEffects(body->gameActor());
        if (m_beamGoopModifier && (!m_beamGoopModifier->OnlyGoopOnEnemyCollision || body->aiActor()))
            m_beamGoopModifier->SpawnCollisionGoop(body->UnitBottomCenter());
        body->OnHitByBeam(this);
        TellOwner(body);
    }
    // Beams that push by their swing leave here, without the steady push, goop trail or ignition.
    if (angularKnockback) return SweepAside(bodies);
    // An empty list passes null, which ends a push that is still going on.
    PushFirst(bodies.empty() ? nullptr : bodies.front().Get());
    if (m_beamGoopModifier) HandleGoopFrame(m_beamGoopModifier);
    HandleIgnitionAndFreezing();
}

// --- Damage ---

void BasicBeamController::DamageHealth(SpeculativeRigidbody* body, float& damage, int& pierced, const Bodies& ignored,
                                       PixelCollider* hitPixelCollider) {
    HealthHaver* health = body->healthHaver();
    // Read before the damage, so that only the blow that kills reports a kill.
    bool wasAlive = health->IsAlive();
    if (const AIActor* enemy = As<AIActor>(Owner))
        DamageAsEnemy(*enemy, body, damage, hitPixelCollider);
    else
        DamageAsPlayer(body, damage, pierced, ignored, hitPixelCollider);
    projectile()->OnHitEnemy(projectile(), body, wasAlive && health->IsDead());
}

void BasicBeamController::DamageAsEnemy(const AIActor& owner, SpeculativeRigidbody* body, float& damage,
                                        PixelCollider* hitPixelCollider) {
    constexpr float kHalfHeart = 0.5f;
    const ProjectileData& data = projectile()->baseData;
    // Players lose a flat half heart whatever the frame time or modifier, or nothing if the shot
    // has no base damage.
    float dealt = data.damage == 0 ? 0 : kHalfHeart;
    bool isPlayer = Is<PlayerController>(body->gameActor());
    if (!isPlayer) {
        // Replaces the rate that DamageBodies worked out. It goes back through the reference, so
        // DamageBreakable and later bodies use it too.
        damage = (body->aiActor() ? ProjectileData::FixedFallbackDamageToEnemies : data.damage) + DamageModifier;
        dealt = damage * OrvikTime::DeltaTime();
    }
    body->healthHaver()->ApplyDamage(
        dealt, Direction, &owner, CoreDamageTypes::None,
        isPlayer && owner.IsBlackPhantom() ? DamageCategory::BlackBullet : DamageCategory::Normal, false,
        hitPixelCollider);
}

void BasicBeamController::DamageAsPlayer(SpeculativeRigidbody* body, float damage, int& pierced, const Bodies& ignored,
                                         PixelCollider* hitPixelCollider) {
    const Projectile& shot = *projectile();
    HealthHaver* health = body->healthHaver();
    const std::vector<float>& scaling = GameManager::Instance()->PierceDamageScaling;
    float dealt = damage;
    // The first body takes full damage and later ones go through the table, whose last entry holds
    // for all beyond it. With 0.5 and 0.25, the bodies take 1, 0.5, 0.25 and 0.25 of it.
    if (pierced > 0 && !scaling.empty())
        dealt *= scaling[Mathf::Clamp(pierced - 1, 0, static_cast<int>(scaling.size()) - 1)];
    if (health->IsBoss()) dealt *= shot.BossDamageMultiplier;
    if (body->aiActor() && body->aiActor()->IsBlackPhantom()) dealt *= shot.BlackPhantomDamageMultiplier;
    dealt *= OrvikTime::DeltaTime();
    // When the beam swings fast enough for a tier, one whole blow replaces all that was worked out
    // above: no frame time, pierce or boss factor. Ignored bodies take 0. Below the lowest tier
    // the damage per second stands.
    if (const AngularKnockbackTier* tier = angularKnockback ? GetKnockbackTier() : nullptr) {
        bool isIgnored = std::ranges::count(ignored, health->specRigidbody()) > 0;
        dealt = isIgnored ? 0 : damage * tier->damageMultiplier;
        if (dealt > 0) HandleTierBlow(*tier, body);
    }
    health->ApplyDamage(dealt, Direction, DamageSource::Of(shot), shot.damageTypes, DamageCategory::Normal, false,
                        hitPixelCollider);
    ++pierced;
}

void BasicBeamController::HandleTierBlow(const AngularKnockbackTier& tier, SpeculativeRigidbody* body) {
    Audio::Post("Play_WPN_woodbeam_impact_01", gameObject());
    VFXPool(tier.hitRigidbodyVFX).SpawnAtPosition(body->UnitCenter());
    if (Gun && tier.additionalAmmoCost >= 1) Gun->LoseAmmo(tier.additionalAmmoCost);
    // DamageAsPlayer looks for the health's own body in the ignore list, so that one is entered if
    // there is one.
    SpeculativeRigidbody* struck = body->healthHaver()->specRigidbody();
    TimedIgnoreRigidbodies.emplace_back(struck ? struck : body, tier.ignoreHitRigidbodyTime);
}

void BasicBeamController::DamageBreakable(SpeculativeRigidbody* body, float damage) {
    if (body->majorBreakable()->IsSafeFrom(Owner.Get())) return;
    body->majorBreakable()->ApplyDamage(damage * OrvikTime::DeltaTime(), Direction, false);
    Chest* chest = body->GetComponent<Chest>();
    if (chest && chest->ChestIdentifier == Chest::SpecialChestIdentifier::SECRET_RAINBOW &&
        HasFlag(projectile()->damageTypes, CoreDamageTypes::Water))
        chest->RevealSecretRainbow();
}

// --- Status effects ---

// Players burn in their own way.
static void ApplyWhole(GameActorEffect* effect, GameActor* actor) {
    // For a player, fire isn't applied as an effect but sets the burning state, and only if the
    // effect may affect players. Other effects go the usual way.
    PlayerController* player = Is<GameActorFireEffect>(effect) ? As<PlayerController>(actor) : nullptr;
    if (!player)
        actor->ApplyEffect(effect);
    else if (effect->AffectsPlayers)
        player->SetIsOnFire(true);
}

void BasicBeamController::ApplyStatusEffects(GameActor* actor) {
    constexpr float kStatusPerSecond = 1.5f;
    Projectile& shot = *projectile();
    float deltaTime = OrvikTime::DeltaTime();
    // Grows by 1.5 a second under the beam, so a TimeToStatus of 0.3 needs a little over 0.2
    // seconds if nothing lowers it meanwhile. Beams owned by an AIActor needn't wait.
    actor->BeamStatusAmount += deltaTime * kStatusPerSecond;
    const bool isDue = actor->BeamStatusAmount > TimeToStatus || Is<AIActor>(Owner.Get());
    // Rolled anew for each effect, with the chance cut down to this frame, so that the frame rate
    // doesn't change the odds.
    auto succeeds = [&] {
        return isDue && Random::Value() < OrvikMathCollege::SliceProbability(statusEffectChance, deltaTime);
    };
    for (const HitEffect& hit : HitEffectsOf(shot)) {
        // Effects that build up skip both the wait and the roll: each frame adds its small share.
        if (hit.buildsUp)
            actor->ApplyEffect(hit.effect, deltaTime * statusEffectAccumulateMultiplier,
                               hit.isOfShot ? &shot : nullptr);
        else if (succeeds())
            ApplyWhole(hit.effect, actor);
    }
    if (shot.AppliesStun && succeeds() && actor->behaviorSpeculator())
        actor->behaviorSpeculator()->Stun(shot.AppliedStunDuration);
}

// --- The owner ---

void BasicBeamController::TellOwner(SpeculativeRigidbody* body) {
    float deltaTime = OrvikTime::DeltaTime();
    if (PlayerController* player = As<PlayerController>(Owner)) player->DoPostProcessBeamTick(this, body, deltaTime);
    const AIActor* companion = As<AIActor>(Owner);
    // Only a companion's beam goes on: its tick counts for the player it belongs to, and that
    // player's gun can scale the beam.
    if (!companion || !companion->CompanionOwner) return;
    PlayerController* player = companion->CompanionOwner;
    player->DoPostProcessBeamTick(this, body, deltaTime);
    bool isBuffed = player->CurrentGun() && player->CurrentGun()->LuteCompanionBuffActive();
    float modifier = isBuffed ? Gun::c_LuteCompanionScaleMultiplier : 1;
    // Divides by the old modifier while storing the new one, so a change acts once. From 1 to 2
    // the scale doubles, the next frame multiplies by 2 / 2, and the end of the buff halves it
    // again.
    m_projectileScale *= modifier / std::exchange(m_currentLuteScaleModifier, modifier);
}

// --- Knockback ---

// A steady push on the first body, as long as the beam stays on it.
void BasicBeamController::PushFirst(SpeculativeRigidbody* body) {
    KnockbackDoer* pushed = body ? body->knockbackDoer() : nullptr;
    // The same target keeps its push, with the direction it had at the start. Any other ends the
    // old one first, as only one id is kept.
    if (m_enemyKnockback == pushed) return;
    EndKnockback();
    if (!pushed) return;
    m_enemyKnockback = pushed;
    m_enemyKnockbackId =
        pushed->ApplyContinuousKnockback(pushed->specRigidbody()->UnitCenter() - Origin, projectile()->baseData.force);
}

void BasicBeamController::SweepAside(const std::vector<Ref<SpeculativeRigidbody>>& bodies) {
    const AngularKnockbackTier* tier = GetKnockbackTier();
    if (!tier) return;
    // A tier that needs some speed pushes sideways along the swing: a body to the right goes up
    // when the beam turns with positive speed. A tier from zero pushes straight away from the
    // origin.
    float turn =
        tier->minAngularSpeed > 0 && m_averageAngularVelocity != 0 ? std::copysign(90.0f, m_averageAngularVelocity) : 0;
    for (const SpeculativeRigidbody* body : bodies)
        if (body && body->knockbackDoer())
            body->knockbackDoer()->ApplyKnockback(Rotate(body->UnitCenter() - Origin, turn),
                                                  projectile()->baseData.force * tier->knockbackMultiplier);
}

// The highest tier that the swing exceeds, in either direction, or null. The tiers must be sorted
// by rising speed, since the loop stops at the first one not reached. With 0, 90 and 180, a speed
// of -120 gives the one at 90; at rest even the tier at 0 isn't reached.
const BasicBeamControllerAngularKnockbackTier* BasicBeamController::GetKnockbackTier() const {
    const AngularKnockbackTier* reached = nullptr;
    for (const AngularKnockbackTier& tier : angularKnockbackTiers) {
        if (tier.minAngularSpeed >= std::abs(m_averageAngularVelocity)) break;
        reached = &tier;
    }
    return reached;
}

// --- Liquids ---

void BasicBeamController::HandleGoopFrame(GoopModifier* gooper) {
    constexpr float c_minGoopDistance = 1.75f;  // from the owner
    if (gooper->IsSynergyContingent && !gooper->SynergyViable) return;
    if (gooper->SpawnGoopInFlight && m_bones.size() > 1) {
        // Kept between calls to spare the memory, and cleared before each use.
        static std::vector<Vector2> s_goopPoints;
        s_goopPoints.clear();
        ForEachPointAcross([gooper](const BeamBone&, Vector2 p) { s_goopPoints.push_back(p + gooper->spawnOffset); });
        bool hasBody = Owner && Owner->specRigidbody();
        // The distance is measured from the centre of the owner's body, or from the beam's origin
        // if there is none.
        gooper->Manager()->AddGoopPoints(s_goopPoints, gooper->InFlightSpawnRadius,
                                         hasBody ? Owner->specRigidbody()->UnitCenter() : Origin, c_minGoopDistance);
    }
    if (!gooper->SpawnAtBeamEnd) return;
    Vector2 end = EndPosition();
    // Joins the last end to this one, so that a fast sweep leaves no gaps. The first frame has no
    // last end and only stores it.
    if (m_lastBeamEnd) gooper->Manager()->AddGoopLine(*m_lastBeamEnd, end, gooper->BeamEndRadius);
    m_lastBeamEnd = end;
}

void BasicBeamController::HandleIgnitionAndFreezing() {
    using Manager = DeadlyDeadlyGoopManager;
    constexpr float kRadius = 1;
    const CoreDamageTypes types = projectile()->damageTypes;
    auto forEachPair = [this](void (*change)(Vector2, Vector2, float)) {
        // Treats each stretch between neighbouring bones, so 4 bones give 3 lines; with two or
        // fewer it does nothing.
        for (size_t i = 1; m_bones.size() > 2 && i < m_bones.size(); ++i)
            change(GetBonePosition(m_bones[i - 1]), GetBonePosition(m_bones[i]), kRadius);
    };
    if (HasFlag(types, CoreDamageTypes::Ice)) {
        forEachPair(Manager::FreezeGoopsLine);
        // A straight beam of two bones gets no lines from the pairs, so ice draws one over its
        // whole current length.
        if (m_bones.size() <= 2 && boneType == BeamBoneType::Straight) {
            Vector2 start = GetBonePosition(m_bones.front());
            Manager::FreezeGoopsLine(start, start + Direction.Normalized() * m_currentBeamDistance, kRadius);
        }
    }
    if (HasFlag(types, CoreDamageTypes::Fire)) forEachPair(Manager::IgniteGoopsLine);
    if (HasFlag(types, CoreDamageTypes::Electric)) forEachPair(Manager::ElectrifyGoopsLine);
}
