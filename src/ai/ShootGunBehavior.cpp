/*
 * Runs a gun attack as a small state machine. Update checks readiness, range and sight and starts
 * it; BeginAttack picks the laser countdown, the gun's pre-fire animation or an immediate shot,
 * and ContinuousUpdate moves on from there until Fire. After a shot the attack either waits for
 * the next round of the magazine or goes idle, and EndContinuousUpdate undoes what was changed on
 * the actor and sets the cooldown. Upkeep runs down the timers that these states wait for, so it
 * has to run during an attack as well.
 */
#include "ai/ShootGunBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "ai/BehaviorSpeculator.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkTiledSprite.h"
#include "world/effects/LaserSightController.h"

CLASS(ShootGunBehavior, BasicAttackBehavior, GroupCooldownVariance, LineOfSight, WeaponType, OverrideBulletName,
      BulletScript, FixTargetDuringAttack, StopDuringAttack, LeadAmount, LeadChance, RespectReload, MagazineCapacity,
      ReloadSpeed, EmptiesClip, SuppressReloadAnim, TimeBetweenShots, PreventTargetSwitching, OverrideAnimation,
      OverrideDirectionalAnimation, HideGun, UseLaserSight, UseGreenLaser, PreFireLaserTime,
      AimAtFacingDirectionWhenSafe);

std::string ShootGunBehavior::AdditionalContrastParameter() const {
    return IsPattern() ? BulletScript.scriptTypeName : OverrideBulletName;
}

bool ShootGunBehavior::IsBulletSourceEnded() const {
    return !IsPattern() || m_aiShooter->OrvikBulletSource()->IsEnded();
}

void ShootGunBehavior::Start() {
    BasicAttackBehavior::Start();
    // Must be full from the start, or IsMidMagazine would take the first attack for one already
    // begun and skip the range and sight checks.
    m_remainingAmmo = MagazineCapacity;
    Gun* gun = m_aiShooter->CurrentGun();
    if (gun && UseLaserSight) {
        gun->ForceLaserSight = true;
        if (UseGreenLaser) gun->LaserSightIsGreen = true;
    }
    // Without a gun, an animation name or a clip the time stays 0, and the cooldown isn't
    // shortened.
    if (gun && !gun->enemyPreFireAnimation.empty())
        if (const spkSpriteAnimationClip* clip = gun->spriteAnimator()->GetClipByName(gun->enemyPreFireAnimation))
            m_preFireTime = clip->BaseClipLength();
    // Paired with the removal in OnActorPreDeath under the same flag, so UseLaserSight must not
    // change in between.
    if (UseLaserSight)
        PhysicsEngine::Instance()->OnPostRigidbodyMovement.Add<&ShootGunBehavior::AimAfterMovement>(this);
}

void ShootGunBehavior::Upkeep() {
    BasicAttackBehavior::Upkeep();
    DecrementTimer(m_nextShotTimer);
    DecrementTimer(m_reloadTimer);
    DecrementTimer(m_prefireLaserTimer);
    m_timeSinceLastShot += m_deltaTime;
    if (UseLaserSight && !m_laserSight) FindLaserSight();
    if (AimAtFacingDirectionWhenSafe && !m_aiActor->TargetRigidbody())
        m_aiShooter->AimInDirection(OrvikMathCollege::DegreesToVector(m_aiAnimator->FacingDirection()));
}

// The gun makes it a while after it is asked to.
void ShootGunBehavior::FindLaserSight() {
    const Gun* gun = m_aiShooter->CurrentGun();
    if (!gun || !gun->LaserSight()) return;
    m_laserSight = gun->LaserSight()->GetComponent<LaserSightController>();
    // Hidden until UpdateLaserCountdown switches it on, unless the countdown is already running
    // when the laser turns up.
    if (m_laserSight && PreFireLaserTime > 0 && m_state != State::PreFireLaser)
        m_laserSight->renderer()->SetEnabled(false);
}

bool ShootGunBehavior::IsReady() { return BasicAttackBehavior::IsReady() && !(RespectReload && m_reloadTimer > 0); }

// --- The course of an attack ---

BehaviorResult ShootGunBehavior::Update() {
    if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
    if (!IsReady() || !m_behaviorSpeculator->TargetRigidbody()) return BehaviorResult::Continue;
    // What was begun is finished, whatever is in between by now.
    bool isOutOfRange = Range > 0 && m_aiActor->DistanceToTarget() > Range && !IsMidMagazine();
    // With capacity 3 and one round used, 2 < 3 lets the attack go on although the target stepped
    // behind a wall; a full magazine doesn't.
    bool isBlocked = LineOfSight && !m_aiActor->HasLineOfSightToTarget() && !IsMidMagazine();
    // The speculator's target was checked above, but aiming reads the actor's, so that one has to
    // exist too.
    if (isOutOfRange || isBlocked || !m_aiActor->TargetRigidbody()) {
        CeaseAttack();
        return BehaviorResult::Continue;
    }
    BeginAttack();
    if (PreventTargetSwitching) m_aiActor->SuppressTargetSwitch = true;
    m_updateEveryFrame = true;
    return StopDuringAttack ? BehaviorResult::RunContinuous : BehaviorResult::RunContinuousInClass;
}

// Entered anew for each round of a magazine, so the countdown and the animation are decided again
// for every shot. The countdown goes first, and the animation then follows it without asking
// ShouldPreFire.
void ShootGunBehavior::BeginAttack() {
    if (HasLaserCountdown()) {
        m_state = State::PreFireLaser;
        m_prefireLaserTimer = PreFireLaserTime;
    } else if (ShouldPreFire()) {
        m_state = State::PreFire;
        StartPreFireAnim();
    } else {
        Fire();
    }
}

ContinuousBehaviorResult ShootGunBehavior::ContinuousUpdate() {
    // A plain shot may have left the state idle in Fire; the attack then ends here, on the next
    // call.
    if (m_state == State::Idle) return ContinuousBehaviorResult::Finished;
    // The aim leads only if LeadChance makes it certain: a smaller chance is rolled by
    // HandleAIShoot at the shot and isn't known yet. During the countdown the aim stays on the
    // target itself, as in AimAfterMovement.
    bool isCountingDown = m_state == State::PreFireLaser && UseLaserSight && m_prefireLaserTimer > 0;
    if (m_aiShooter->CurrentGun() && m_aiActor->TargetRigidbody())
        m_aiShooter->OverrideAimPoint = AimPoint(LeadAmount > 0 && LeadChance >= 1 && !isCountingDown);
    switch (m_state) {
        case State::Idle: break;
        case State::PreFireLaser: UpdateLaserCountdown(); break;
        case State::PreFire:
            if (m_aiShooter->IsPreFireComplete()) Fire();
            break;
        case State::Firing:
            if (!IsBulletSourceEnded()) break;
            // Dropped before a possible wait, so that the next pattern fixes a fresh position in
            // Fire.
            if (FixTargetDuringAttack) UseSkill6();
            if (!WaitForNextShot()) return ContinuousBehaviorResult::Finished;
            break;
        case State::WaitingForNextShot:
            if (m_nextShotTimer <= 0) BeginAttack();
            break;
    }
    return ContinuousBehaviorResult::Continue;
}

void ShootGunBehavior::UpdateLaserCountdown() {
    if (m_laserSight && PreFireLaserTime > 0) {
        m_laserSight->renderer()->SetEnabled(true);
        m_laserSight->UpdateCountdown(m_prefireLaserTimer, PreFireLaserTime);
    }
    // The time is waited out even if no laser was found; only the display depends on it.
    if (m_prefireLaserTimer > 0) return;
    if (m_laserSight && PreFireLaserTime > 0) LaserSight();
    m_state = State::PreFire;
    StartPreFireAnim();
}

// Whether the magazine holds another one for this attack.
bool ShootGunBehavior::WaitForNextShot() {
    // A running reload means that this shot used the last round. With capacity 3 and a ReloadSpeed
    // above 0, the first two shots wait for another and the third ends the attack.
    if (!RespectReload || !EmptiesClip || m_reloadTimer > 0) return false;
    m_state = State::WaitingForNextShot;
    m_nextShotTimer = TimeBetweenShots > 0 ? TimeBetweenShots : Cooldown;
    return true;
}

void ShootGunBehavior::EndContinuousUpdate() {
    m_updateEveryFrame = false;
    m_state = State::Idle;
    if (HideGun) m_aiShooter->ToggleGunRenderers(true, "ShootGunBehavior");
    m_aiShooter->OverrideAimPoint.reset();
    // UseSkill6 does this after a finished pattern; here it covers an attack that ended earlier.
    if (FixTargetDuringAttack && m_aiActor->bulletBank()) m_aiActor->bulletBank()->FixedPlayerPosition.reset();
    if (PreventTargetSwitching) m_aiActor->SuppressTargetSwitch = false;
    // The same preference as in Fire, so that the animation started there is the one ended here.
    if (const std::string& name =
            OverrideDirectionalAnimation.empty() ? OverrideAnimation : OverrideDirectionalAnimation;
        !name.empty())
        m_aiAnimator->EndAnimationIf(name);
    if (m_laserSight) m_laserSight->ResetCountdown();
    UpdateCooldowns();
}

// Neighbours don't fire in step, and the animation before the shot is a part of the wait.
void ShootGunBehavior::UpdateCooldowns() {
    constexpr float kNear = 2.5f;
    BasicAttackBehavior::UpdateCooldowns();
    Vector2 center = m_aiActor->specRigidbody()->UnitCenter();
    if (GroupCooldownVariance > 0 && m_aiActor->parentRoom) {
        for (const AIActor* enemy : m_aiActor->parentRoom->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
            if (!enemy || enemy == m_aiActor) continue;
            // Squares are compared: an offset of (2, 1) gives 5 < 6.25 and counts as near, (2, 2)
            // gives 8 and doesn't.
            if (SqrDistance(enemy->specRigidbody()->UnitCenter(), center) >= kNear * kNear) continue;
            // One neighbour is enough and more don't add up: a variance of 0.2 adds at most 0.2
            // once.
            m_cooldownTimer += Random::Value() * GroupCooldownVariance;
            break;
        }
    }
    // A timer of 2 and an animation of 0.5 leave 1.5. An animation as long as the cooldown or
    // longer isn't deducted, as ShouldPreFire mostly skips it.
    if (m_preFireTime < Cooldown) m_cooldownTimer = std::max(m_cooldownTimer - m_preFireTime, 0.0f);
}

void ShootGunBehavior::OnActorPreDeath() {
    // The physics engine may be gone before the actor. While it exists, the handler has to be
    // taken off, or it would go on calling this object.
    if (UseLaserSight && PhysicsEngine::HasInstance())
        PhysicsEngine::Instance()->OnPostRigidbodyMovement.Remove<&ShootGunBehavior::AimAfterMovement>(this);
    BasicAttackBehavior::OnActorPreDeath();
}

// --- Steps ---

void ShootGunBehavior::CeaseAttack() {
    // Each of these steps tells the peer first and then does the local work.
    TellPeer<&ShootGunBehavior::CeaseAttack>();
    m_aiShooter->CeaseAttack();
}

void ShootGunBehavior::StartPreFireAnim() {
    TellPeer<&ShootGunBehavior::StartPreFireAnim>();
    m_aiShooter->StartPreFireAnim();
}

void ShootGunBehavior::LaserSight() {
    TellPeer<&ShootGunBehavior::LaserSight>();
    if (m_laserSight) m_laserSight->ResetCountdown();
}

void ShootGunBehavior::UseSkill6() {
    TellPeer<&ShootGunBehavior::UseSkill6>();
    if (m_aiActor->bulletBank()) m_aiActor->bulletBank()->FixedPlayerPosition.reset();
}

void ShootGunBehavior::Fire() {
    TellPeer<&ShootGunBehavior::Fire>();
    m_timeSinceLastShot = 0;
    if (IsPattern())
        m_aiShooter->ShootBulletScript(BulletScript);
    else
        HandleAIShoot();
    // Has to come before WaitForNextShot, which reads the reload timer that this may set.
    if (RespectReload) UseAmmo();
    if (!OverrideDirectionalAnimation.empty())
        m_aiAnimator->PlayUntilFinished(OverrideDirectionalAnimation, true);
    else if (!OverrideAnimation.empty())
        m_aiAnimator->PlayUntilFinished(OverrideAnimation);
    // Plain shots are settled at once; a pattern stays in Firing until ContinuousUpdate finds its
    // source ended.
    if (!IsPattern()) {
        if (!WaitForNextShot()) m_state = State::Idle;
        return;
    }
    if (StopDuringAttack) m_aiActor->ClearPath();
    if (FixTargetDuringAttack && m_aiActor->TargetRigidbody() && m_aiActor->bulletBank())
        m_aiActor->bulletBank()->FixedPlayerPosition = AimPoint(false);
    if (HideGun) m_aiShooter->ToggleGunRenderers(false, "ShootGunBehavior");
    m_state = State::Firing;
}

void ShootGunBehavior::UseAmmo() {
    // The capacity may be fractional: 2.5 goes to 1.5, 0.5 and -0.5, which makes three shots. The
    // magazine is refilled at once, and the reload timer does the waiting.
    if (--m_remainingAmmo > 0) return;
    m_remainingAmmo = MagazineCapacity;
    m_reloadTimer = ReloadSpeed;
    if (!SuppressReloadAnim) m_aiShooter->Reload();
}

// --- The shot ---

void ShootGunBehavior::HandleAIShoot() {
    // A LeadChance of 0.25 leads when the roll is below 0.25; at 1 nothing is rolled, in line with
    // the aim in ContinuousUpdate.
    if (LeadAmount <= 0 || (LeadChance < 1 && Random::Value() >= LeadChance))
        return m_aiShooter->ShootAtTarget(OverrideBulletName);
    if (!m_aiActor->TargetRigidbody()) return;
    Vector2 point = AimPoint(true);
    // Without a gun there is nothing to aim, so the direction is taken from the body's centre.
    if (!m_aiShooter->CurrentGun())
        return m_aiShooter->ShootInDirection(point - m_aiActor->specRigidbody()->UnitCenter(), OverrideBulletName);
    m_aiShooter->OverrideAimPoint = point;
    m_aiShooter->AimAtPoint(point);
    m_aiShooter->Shoot(OverrideBulletName);
    m_aiShooter->OverrideAimPoint.reset();
}

// There must be a target.
Vector2 ShootGunBehavior::AimPoint(bool leads) const {
    Vector2 point = m_aiActor->TargetRigidbody()->GetUnitCenter(ColliderType::HitBox);
    // With the target at (4, 0), a prediction of (4, 2) and a LeadAmount of 0.5 the aim is (4, 1).
    // The clamp keeps it from passing the prediction.
    return leads ? Vector2::Lerp(point, FindPredictedTargetPosition(), Mathf::Clamp01(LeadAmount)) : point;
}

Vector2 ShootGunBehavior::FindPredictedTargetPosition() const {
    return OrvikMathCollege::GetPredictedPosition(m_aiActor->TargetRigidbody()->GetUnitCenter(ColliderType::HitBox),
                                                  m_aiActor->TargetVelocity(), m_aiActor->specRigidbody()->UnitCenter(),
                                                  ShotSpeed());
}

float ShootGunBehavior::ShotSpeed() const {
    const AIBulletBankEntry* entry = m_aiShooter->GetBulletEntry(OverrideBulletName);
    // Stands for an unknown speed, which is returned as the largest float: such a bullet takes
    // next to no time, so there is hardly anything to lead. The bank entry's override wins over
    // the bullet's own speed.
    float speed = -1;
    if (entry && entry->OverrideProjectile)
        speed = entry->ProjectileData.speed;
    else if (entry && entry->BulletObject)
        speed = entry->BulletObject->GetComponent<Projectile>()->baseData.speed;
    return speed < 0 ? std::numeric_limits<float>::max() : speed;
}

// So that the laser stays on the target.
void ShootGunBehavior::AimAfterMovement() {
    // Runs after every physics movement, in any state, so it has to pick out the running countdown
    // by itself.
    if (!m_aiActor || m_state != State::PreFireLaser || m_prefireLaserTimer <= 0) return;
    if (!m_aiShooter->CurrentGun() || !m_aiActor->TargetRigidbody()) return;
    m_aiShooter->OverrideAimPoint = AimPoint(false);
    m_aiShooter->AimAtOverride();
}
