/*
 * Holds what a player's small helpers share: choosing a target, leading and firing shots, the
 * cooldown, the idle clip and the buff sign overhead. Nothing here runs by itself. A derived class
 * calls Serve first, then calls the other methods from its own frame and counts down both timers.
 * A shot goes from MayFight and FindTarget through FindPredictedTargetPosition to Shoot, and the
 * middle step relies on a target having been found.
 */
#include "items/allies/OrbitalAlly.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/TargetOfAllies.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "items/allies/CompanionController.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/ResourceCache.h"
#include "world/SpawnManager.h"

CLASS(OrbitalAlly, OrvikBehaviour, shootProjectile, shootCooldown, IdleAnimation, synergies);

// Until this has run there is no owner, so MayFight and IsActive answer no. Sprite and animator
// may sit on a child object.
void OrbitalAlly::Serve(PlayerController* owner) {
    m_owner = owner;
    SetSprite(gameObject()->GetComponentInChildren<spkBaseSprite>());
    SetSpriteAnimator(gameObject()->GetComponentInChildren<spkSpriteAnimator>());
}

float OrbitalAlly::CatchUpStep(float distance) {
    constexpr float kSlowest = 0.1f, kFastest = 15, kDistanceOfFastest = 4;
    return std::min(Mathf::Lerp(kSlowest, kFastest, distance / kDistanceOfFastest) * OrvikTime::DeltaTime(), distance);
}

bool OrbitalAlly::IsActive(const PlayerOrbitalSynergyData& synergy) const {
    return m_owner && m_owner->HasActiveBonusSynergy(synergy.SynergyToCheck);
}

// --- Fight ---

bool OrbitalAlly::MayFight() const { return m_owner && m_owner->CurrentInputState() == PlayerInputState::AllInput; }

AIActor* OrbitalAlly::FindTarget() {
    const HealthHaver* health = m_currentTarget ? m_currentTarget->healthHaver() : nullptr;
    // A dead target is replaced without waiting for the timer. One that has no health is kept
    // until the time is up.
    if (m_retargetTimer <= 0 || !m_currentTarget || (health && health->IsDead())) AcquireTarget();
    return m_currentTarget;
}

void OrbitalAlly::AcquireTarget() {
    constexpr float kTimeBetweenChoices = 0.25f;
    // Cleared first, so that a search without result leaves no old target behind.
    m_currentTarget = nullptr;
    m_retargetTimer = kTimeBetweenChoices;
    if (!m_owner || !m_owner->CurrentRoom()) return;
    float nearest = std::numeric_limits<float>::max();
    for (AIActor* enemy : m_owner->CurrentRoom()->GetActiveEnemies(RoomHandlerActiveEnemyType::All)) {
        // Enemies that have not been engaged yet are left alone, so a helper does not start the
        // fight.
        if (!enemy || !enemy->HasBeenEngaged() || !IsTargetOfAllies(*enemy)) continue;
        float distance = Vector2::Distance(transform()->Position(), enemy->specRigidbody()->UnitCenter());
        if (distance >= nearest) continue;
        nearest = distance;
        m_currentTarget = enemy;
    }
}

// Needs m_currentTarget. A target 10 units away that moves at 3, under fire from a shot of speed
// 20, is met 0.5 seconds later, so the aim lies 1.5 units ahead. The flight time is reckoned to
// where the target is now, which makes this an estimate.
Vector2 OrbitalAlly::FindPredictedTargetPosition(const Projectile& shot) const {
    const SpeculativeRigidbody& target = *m_currentTarget->specRigidbody();
    Vector2 center = target.GetUnitCenter(ColliderType::HitBox);
    if (shot.baseData.speed <= 0) return center;  // it is there at once
    return center + target.Velocity * (Vector2::Distance(transform()->Position(), center) / shot.baseData.speed);
}

void OrbitalAlly::Shoot(const Projectile& original, Vector2 targetPosition, Vector2 startOffset) {
    Vector2 start = Vector2(transform()->Position()) + startOffset;
    // Measured from the shifted start, so a caller who shifts start and target alike gets parallel
    // shots.
    float angle = OrvikMathCollege::Atan2Degrees(targetPosition - start);
    auto* shot = SpawnManager::SpawnProjectile(original.gameObject(), start, Quaternion::AroundZ(angle), true)
                     ->GetComponent<Projectile>();
    shot->collidesWithEnemies = true;
    shot->SetOwner(m_owner);
    shot->SetShooter(m_owner->specRigidbody());
    // Comes last, when the shot already has its owner and shooter.
    CompanionController::PostProcessShot(shot, m_owner);
}

// Active synergies multiply: a cooldown of 1 with two multipliers of 0.5 becomes 0.25. The lute's
// factor is a rate of fire, hence the division.
float OrbitalAlly::GetModifiedCooldown() const {
    float cooldown = shootCooldown;
    for (const PlayerOrbitalSynergyData& synergy : synergies)
        if (IsActive(synergy)) cooldown *= synergy.ShootCooldownMultiplier;
    if (m_owner && m_owner->CurrentGun() && m_owner->CurrentGun()->LuteCompanionBuffActive())
        cooldown /= Gun::c_LuteCompanionFireRateMultiplier;
    return cooldown;
}

// --- Looks ---

void OrbitalAlly::ShowSynergyAnimation() {
    // Stays null when no synergy brings its own clip, and the animation is then left alone.
    // Otherwise IdleAnimation is the fallback, which also brings it back once a synergy ends. Of
    // several active ones the last wins.
    const std::string* clip = nullptr;
    for (const PlayerOrbitalSynergyData& synergy : synergies) {
        if (!synergy.HasOverrideAnimations) continue;
        if (!clip) clip = &IdleAnimation;
        if (IsActive(synergy)) clip = &synergy.OverrideIdleAnimation;
    }
    // Playing a clip that already runs would start it over in each frame.
    if (clip && !clip->empty() && spriteAnimator() && !spriteAnimator()->IsPlaying(*clip))
        spriteAnimator()->Play(*clip);
}

void OrbitalAlly::WhenDestroyed() {
    // The sign is an object of its own and would stay behind in the air.
    if (m_luteOverheadVfx) m_luteOverheadVfx->Destroy();
    OrvikBehaviour::WhenDestroyed();
}

void OrbitalAlly::ShowLuteBuff() {
    if (!shootProjectile || !specRigidbody()) return;
    bool isDue = m_owner && m_owner->CurrentGun() && m_owner->CurrentGun()->LuteCompanionBuffActive();
    // Goes on only when the buff begins or ends, so that hook and effect are added once and
    // removed once.
    if (isDue == m_hasLuteBuff) return;
    m_hasLuteBuff = isDue;
    auto& afterMove = specRigidbody()->OnPostRigidbodyMovement;
    if (isDue) {
        m_luteOverheadVfx = SpawnManager::SpawnVFX(ResourceCache::Acquire("Global VFX/VFX_Buff_Status"));
        // Puts the sign in place now, as the hook fires only after the next movement.
        UpdateVFXOnMovement(specRigidbody(), {}, {});
        afterMove.Add<&OrbitalAlly::UpdateVFXOnMovement>(this);
    } else {
        afterMove.Remove<&OrbitalAlly::UpdateVFXOnMovement>(this);
        if (m_luteOverheadVfx) m_luteOverheadVfx->Destroy();
    }
}

void OrbitalAlly::UpdateVFXOnMovement(SpeculativeRigidbody* body, Vector2, IntVector2) {
    if (m_luteOverheadVfx)
        m_luteOverheadVfx->transform()->SetPosition(OrvikUtility::QuantizeVector(ToVector3ZisY(body->UnitCenter())) +
                                                    Vector3(0, 1, 0));
}
