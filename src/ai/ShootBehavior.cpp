/*
 * Carries out an attack as a chain of states: an optional charge, an optional tell, the shot, and
 * an optional closing animation. Update starts the chain, ContinuousUpdate moves it on as timers,
 * animations and patterns end, and animation events can trigger the shot earlier. SetState runs
 * the leaving step of the old state and the entering step of the new one, and those numbered steps
 * are what the other peer repeats. EndContinuousUpdate undoes what the attack changed on the
 * creature, whether it finished or was cut short, so a new change made during an attack needs its
 * counterpart there.
 */
#include "ai/ShootBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "actors/KnockbackDoer.h"
#include "ai/BehaviorSpeculator.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/shots/ArcProjectile.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/net/Network.h"
#include "items/shops/BaseShopController.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(ShootBehavior, BasicAttackBehavior, ShootPoint, BulletScript, BulletName, LeadAmount, StopDuring,
      ImmobileDuringStop, MoveSpeedModifier, LockFacingDirection, ContinueAimingDuringTell, ReaimOnFire,
      MultipleFireEvents, RequiresTarget, PreventTargetSwitching, Uninterruptible, ClearGoop, ClearGoopRadius,
      ShouldOverrideFireDirection, OverrideFireDirection, SpecifyAiAnimator, ChargeAnimation, ChargeTime, TellAnimation,
      FireAnimation, PostFireAnimation, HideGun, OverrideBaseAnims, OverrideIdleAnim, OverrideMoveAnim, UseVfx,
      ChargeVfx, TellVfx, FireVfx, Vfx, EnabledDuringAttack);

// Gun hiding and immobility are set and lifted under this same name, so the calls of each pair
// have to keep using it.
static const std::string kReason = "ShootBulletScript";

std::string ShootBehavior::AdditionalContrastParameter() const {
    return IsBulletScript() ? BulletScript.scriptTypeName : BulletName;
}

bool ShootBehavior::IsBulletScriptEnded() const {
    // True when there is no pattern at all, so after a single bullet only the animations hold the
    // firing state.
    return !IsBulletScript() || !m_bulletSource || m_bulletSource->IsEnded();
}

void ShootBehavior::Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) {
    BasicAttackBehavior::Init(gameObject, aiActor, aiShooter);
    m_specRigidbody = gameObject->GetComponent<SpeculativeRigidbody>();
    m_bulletBank = gameObject->GetComponent<AIBulletBank>();
}

void ShootBehavior::Start() {
    BasicAttackBehavior::Start();
    // Has to come before the subscription below, which must listen to the animator that will play
    // the tell.
    if (SpecifyAiAnimator) m_aiAnimator = SpecifyAiAnimator;
    // Events are heard only when there is a tell, so repeated shots by MultipleFireEvents depend
    // on one too.
    if (TellAnimation.empty()) return;
    for (AIAnimator* part : {m_aiAnimator.Get(), m_aiAnimator->ChildAnimator.Get()})
        if (part && part->spriteAnimator())
            part->spriteAnimator()->AnimationEventTriggered.Add<&ShootBehavior::HandleAnimationEvent>(this);
}

void ShootBehavior::Upkeep() {
    BasicAttackBehavior::Upkeep();
    // ContinuousUpdate only reads this timer; it is counted down here.
    if (m_state == State::WaitingForCharge) DecrementTimer(m_chargeTimer);
}

Vector2 ShootBehavior::GetOrigin(TargetAreaOrigin origin) const {
    return origin == TargetAreaOrigin::ShootPoint ? Vector2(ShootPoint->transform()->Position())
                                                  : BasicAttackBehavior::GetOrigin(origin);
}

// --- The course of an attack ---

bool ShootBehavior::IsReady() {
    return BasicAttackBehavior::IsReady() && (!RequiresTarget || m_behaviorSpeculator->TargetRigidbody());
}

BehaviorResult ShootBehavior::Update() {
    if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
    if (!IsReady()) return BehaviorResult::Continue;
    // Comes first because it wakes an inactive object, and the animations below are to play on an
    // active one.
    UseSkill4();
    if (ClearGoop) UseSkill3();
    // Clears a state left from before, so that the next SetState counts as a change and runs its
    // entering step.
    SetState(State::Idle);
    BeginAttack();
    if (MoveSpeedModifier != 1) {
        // The flag makes the end divide only what was multiplied here. A speed of 4 with a
        // modifier of 0.5 becomes 2, and 2 / 0.5 gives 4 again; changing the modifier in between
        // would leave a wrong speed.
        m_isSpeedModified = true;
        m_aiActor->MovementSpeed *= MoveSpeedModifier;
    }
    if (LockFacingDirection && m_behaviorSpeculator->TargetRigidbody()) {
        FaceTarget();
        m_aiAnimator->LockFacingDirection = true;
    }
    if (PreventTargetSwitching) m_aiActor->SuppressTargetSwitch = true;
    m_updateEveryFrame = true;
    if (OverrideBaseAnims) {
        if (!OverrideIdleAnim.empty()) m_aiAnimator->OverrideIdleAnimation = OverrideIdleAnim;
        if (!OverrideMoveAnim.empty()) m_aiAnimator->OverrideMoveAnimation = OverrideMoveAnim;
    }
    // TellOnly runs in its class like None, since it blocks movement by PreventMovement during the
    // tell and has to let the creature walk again after the shot.
    return StopDuring == StopType::None || StopDuring == StopType::TellOnly ? BehaviorResult::RunContinuousInClass
                                                                            : BehaviorResult::RunContinuous;
}

void ShootBehavior::BeginAttack() {
    // The first phase that has an animation is entered. With neither charge nor tell, the shot
    // falls within Update itself.
    if (!ChargeAnimation.empty()) {
        m_aiAnimator->PlayUntilFinished(ChargeAnimation, true);
        SetState(State::WaitingForCharge);
    } else if (TellAnimation.empty()) {
        UseSkill();
    } else {
        m_aiAnimator->PlayUntilCancelled(TellAnimation, true);
        SetState(State::WaitingForTell);
        if (HideGun && m_aiShooter) UseSkill2();
    }
}

// Each change of state is a step that the other peer repeats.
void ShootBehavior::SetState(State state) {
    // Asking for the current state does nothing, so a second shot while firing does not run
    // UseSkill10 and stop the effect it has just started.
    if (m_state == state) return;
    // The leaving steps run while m_state is still the old one, the entering steps after it has
    // changed.
    if (m_state == State::WaitingForCharge) UseSkill8();
    if (m_state == State::WaitingForTell) UseSkill9();
    if (m_state == State::Firing) UseSkill10();
    m_state = state;
    if (m_state == State::WaitingForCharge) {
        UseSkill6();
        m_chargeTimer = ChargeTime;
    }
    if (m_state == State::WaitingForTell) UseSkill7();
}

ContinuousBehaviorResult ShootBehavior::ContinuousUpdate() {
    UseSkill11();
    switch (m_state) {
        case State::Idle: return ContinuousBehaviorResult::Finished;
        case State::WaitingForCharge:
            // A ChargeTime above 0 decides alone, whatever the animation does: with 1.5 the tell
            // begins after 1.5 seconds even if the animation was shorter. Otherwise the end of the
            // animation decides.
            if (ChargeTime > 0 ? m_chargeTimer <= 0 : !m_aiAnimator->IsPlaying(ChargeAnimation)) BeginTell();
            return ContinuousBehaviorResult::Continue;
        case State::WaitingForTell:
            if (LockFacingDirection && ContinueAimingDuringTell && !m_isAimLocked) FaceTarget();
            // Fires when the tell ends without a "fire" event. If the event came, the state is
            // already Firing and this case is not reached, so there is no second shot.
            if (!m_aiAnimator->IsPlaying(TellAnimation)) UseSkill();
            return ContinuousBehaviorResult::Continue;
        case State::Firing: return UpdateFiring();
        case State::WaitingForPostAnim:
            return m_aiAnimator->IsPlaying(PostFireAnimation) ? ContinuousBehaviorResult::Continue
                                                              : ContinuousBehaviorResult::Finished;
    }
    return ContinuousBehaviorResult::Finished;
}

void ShootBehavior::BeginTell() {
    if (TellAnimation.empty()) return UseSkill();
    m_aiAnimator->PlayUntilFinished(TellAnimation, true);
    SetState(State::WaitingForTell);
}

ContinuousBehaviorResult ShootBehavior::UpdateFiring() {
    // The tell is checked as well because an event may fire in the middle of it, and it then plays
    // on if no fire animation replaces it.
    if (!IsBulletScriptEnded() || IsPlayingOnce(TellAnimation) || IsPlayingOnce(FireAnimation))
        return ContinuousBehaviorResult::Continue;
    if (PostFireAnimation.empty()) return ContinuousBehaviorResult::Finished;
    SetState(State::WaitingForPostAnim);
    m_aiAnimator->PlayUntilFinished(PostFireAnimation);
    return ContinuousBehaviorResult::Continue;
}

bool ShootBehavior::IsPlayingOnce(const std::string& animation) const {
    spkSpriteAnimationClipWrapMode wrapMode;
    // Looping animations do not count, or the attack would wait for them without end. wrapMode is
    // unset until GetWrapType succeeds, so the comparison has to stay last.
    return !animation.empty() && m_aiAnimator->IsPlaying(animation) && m_aiAnimator->GetWrapType(animation, wrapMode) &&
           wrapMode == spkSpriteAnimationClipWrapMode::Once;
}

void ShootBehavior::HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    // The repeating peer gets its shots through UseSkill; acting on its own animation events too
    // would fire twice.
    if (RepeatsHost()) return;
    const std::string& event = clip->GetFrame(frame).eventInfo;
    // The first event ends the tell. Later ones count only with MultipleFireEvents, and an event
    // during the charge is ignored.
    if (event == "fire" && (m_state == State::WaitingForTell || (MultipleFireEvents && m_state == State::Firing)))
        UseSkill();
    if (event == "stopAiming" && LockFacingDirection && ContinueAimingDuringTell) m_isAimLocked = true;
}

void ShootBehavior::EndContinuousUpdate() {
    SetState(State::Idle);  // first, also on the other peer, since leaving the tell sets looks that end with the attack
    BasicAttackBehavior::EndContinuousUpdate();
    // Matters when the attack is cut short, as a running pattern would otherwise go on by itself.
    CeaseFire();
    if (ClearGoop) SetGoopClearing(false);
    ToggleGun(true);
    EndAnimations();
    for (GameObject* object : EnabledDuringAttack) object->SetActive(false);
    // Puts the object back to sleep only if this attack woke it, and clears the flag for the next
    // one.
    if (std::exchange(m_beganInactive, false)) m_gameObject->SetActive(false);
    if (std::exchange(m_isSpeedModified, false)) m_aiActor->MovementSpeed /= MoveSpeedModifier;
    // Fire lifts this as well, but an attack that ends during the tell never gets there.
    if (StopDuring == StopType::TellOnly) m_behaviorSpeculator->PreventMovement = false;
    StopStanding();
    if (LockFacingDirection) m_aiAnimator->LockFacingDirection = false;
    if (PreventTargetSwitching) m_aiActor->SuppressTargetSwitch = false;
    if (OverrideBaseAnims && m_aiAnimator) {
        if (!OverrideIdleAnim.empty()) m_aiAnimator->OverrideIdleAnimation.clear();
        if (!OverrideMoveAnim.empty()) m_aiAnimator->OverrideMoveAnimation.clear();
    }
    m_updateEveryFrame = false;
    UpdateCooldowns();
}

void ShootBehavior::EndAnimations() {
    for (const std::string& animation : {ChargeAnimation, TellAnimation, FireAnimation})
        if (!animation.empty()) m_aiAnimator->EndAnimationIf(animation);
    if (!UseVfx) return;
    for (const std::string& vfx : {Vfx, ChargeVfx, TellVfx, FireVfx})
        if (!vfx.empty()) m_aiAnimator->StopVfx(vfx);
}

// --- Steps ---

void ShootBehavior::UseSkill() {
    TellPeer<&ShootBehavior::UseSkill>();
    // Told by the server alone, so a shot repeated on the other peer is not reported again.
    if (Network::IsServer() && m_gameObject->Name() == "Shopkeep") BaseShopController::TellShot();
    Fire();
}

void ShootBehavior::UseSkill2() {
    TellPeer<&ShootBehavior::UseSkill2>();
    ToggleGun(false);
}

void ShootBehavior::UseSkill3() {
    TellPeer<&ShootBehavior::UseSkill3>();
    SetGoopClearing(true);
}

void ShootBehavior::UseSkill4() {
    TellPeer<&ShootBehavior::UseSkill4>();
    if (UseVfx && !Vfx.empty()) m_aiAnimator->PlayVfx(Vfx);
    if (!m_gameObject->IsActive()) {
        m_gameObject->SetActive(true);
        m_beganInactive = true;
    }
    RememberTarget();
}

void ShootBehavior::UseSkill6() {
    TellPeer<&ShootBehavior::UseSkill6>();
    if (UseVfx && !ChargeVfx.empty()) m_aiAnimator->PlayVfx(ChargeVfx);
    // Each StopType begins at its own step: Charge here, Tell and TellOnly in UseSkill7, Attack in
    // Fire. Charge and Tell are applied again in Fire, and hold until the attack ends.
    if (StopDuring == StopType::Charge) StopMoving();
}

void ShootBehavior::UseSkill7() {
    TellPeer<&ShootBehavior::UseSkill7>();
    if (UseVfx && !TellVfx.empty()) m_aiAnimator->PlayVfx(TellVfx);
    if (StopDuring == StopType::Tell || StopDuring == StopType::TellOnly) StopMoving();
    // Each tell starts with free aim; a lock left by the last one would keep the creature from
    // turning.
    m_isAimLocked = false;
}

void ShootBehavior::UseSkill8() {
    TellPeer<&ShootBehavior::UseSkill8>();
    if (UseVfx && !ChargeVfx.empty()) m_aiAnimator->StopVfx(ChargeVfx);
}

void ShootBehavior::UseSkill9() {
    TellPeer<&ShootBehavior::UseSkill9>();
    if (UseVfx && !TellVfx.empty()) m_aiAnimator->StopVfx(TellVfx);
    if (!OverrideBaseAnims) return;
    if (!OverrideIdleAnim.empty()) m_aiAnimator->OverrideIdleAnimation = OverrideIdleAnim;
    if (!OverrideMoveAnim.empty()) m_aiAnimator->OverrideMoveAnimation = OverrideMoveAnim;
    // Not reached without OverrideBaseAnims. The tell then plays on until Fire replaces it or the
    // attack ends.
    m_aiAnimator->EndAnimationIf(TellAnimation);
}

void ShootBehavior::UseSkill10() {
    TellPeer<&ShootBehavior::UseSkill10>();
    if (UseVfx && !FireVfx.empty()) m_aiAnimator->StopVfx(FireVfx);
}

void ShootBehavior::UseSkill11() {
    TellPeer<&ShootBehavior::UseSkill11>();
    RememberTarget();
}

// --- The shot ---

void ShootBehavior::Fire() {
    if (LockFacingDirection && ReaimOnFire) FaceTarget();
    if (!FireAnimation.empty()) {
        // Ends what is playing, such as the tell, before the fire animation takes over.
        m_aiAnimator->EndAnimation();
        m_aiAnimator->PlayUntilFinished(FireAnimation);
    }
    if (UseVfx && !FireVfx.empty()) m_aiAnimator->PlayVfx(FireVfx);
    if (IsBulletScript()) {
        m_bulletSource = BulletScriptSource::Run(ShootPoint, m_bulletBank, BulletScript);
    } else if (!BulletName.empty()) {
        FireSingleBullet();
    }
    for (GameObject* object : EnabledDuringAttack) object->SetActive(true);
    // The other way round from the rest: for TellOnly the shot is the moment when standing still
    // ends.
    if (StopDuring == StopType::TellOnly) {
        m_behaviorSpeculator->PreventMovement = false;
        StopStanding();
    } else if (StopDuring != StopType::None) {
        StopMoving();
    }
    // Coming from the tell, this runs UseSkill9, and so after the shot and the fire animation have
    // begun. EndAnimationIf there names the tell, which leaves a different fire animation alone.
    SetState(State::Firing);
    ToggleGun(false);
}

// Aims from the muzzle at the target's centre, or at a point between it and the predicted place,
// then makes the bullet from the bank.
void ShootBehavior::FireSingleBullet() {
    // If there is no target now, the last known centre is kept and the bullet goes there.
    RememberTarget();
    Vector2 muzzle = m_bulletBank->ClearOfWalls(ShootPoint->transform()->Position());
    Vector2 aim = m_cachedTargetCenter;
    if (!ShouldOverrideFireDirection && LeadAmount > 0) {
        const AIBulletBank::Entry* entry = m_bulletBank->GetBullet(BulletName);
        const auto* shot = entry && entry->BulletObject ? entry->BulletObject->GetComponent<Projectile>() : nullptr;
        std::optional<float> speed;
        // The prediction has to use the speed the bank gives the bullet, if it overrides it;
        // otherwise none is passed.
        if (entry && entry->OverrideProjectile) speed = entry->ProjectileData.speed;
        // LeadAmount blends between the two points. With the target at (0, 0), a prediction of (4,
        // 0) and a lead of 0.5, the aim is (2, 0).
        if (shot)
            aim = Vector2::Lerp(
                aim, shot->GetPredictedTargetPosition(aim, m_behaviorSpeculator->TargetVelocity(), muzzle, speed),
                Mathf::Clamp01(LeadAmount));
    }
    float direction = ShouldOverrideFireDirection ? OverrideFireDirection : ToAngle(aim - muzzle);
    GameObject* bullet = m_bulletBank->CreateProjectileFromBank(muzzle, direction, BulletName);
    if (!bullet) return;
    auto* projectile = bullet->GetComponent<Projectile>();
    m_bulletBank->OnProjectileCreatedWithSource(ShootPoint->Name(), projectile);
    // An arcing shot also needs a distance, so it gets the aim point and not just the direction.
    if (auto* arcing = As<ArcProjectile>(projectile)) arcing->AdjustSpeedToHit(aim);
}

void ShootBehavior::CeaseFire() {
    if (IsBulletScript() && m_bulletSource && !m_bulletSource->IsEnded()) m_bulletSource->ForceStop();
}

// --- The body meanwhile ---

void ShootBehavior::RememberTarget() {
    if (const SpeculativeRigidbody* target = m_behaviorSpeculator->TargetRigidbody())
        m_cachedTargetCenter = target->GetUnitCenter(ColliderType::HitBox);
}

void ShootBehavior::FaceTarget() {
    // Measured from the body's centre, unlike the bullet's direction, which is measured from the
    // muzzle; the two angles can differ at close range.
    if (const SpeculativeRigidbody* target = m_behaviorSpeculator->TargetRigidbody())
        m_aiAnimator->SetFacingDirection(ToAngle(target->GetUnitCenter(ColliderType::HitBox) -
                                                 m_specRigidbody->GetUnitCenter(ColliderType::HitBox)));
}

void ShootBehavior::StopMoving() {
    if (!m_aiActor) return;
    m_aiActor->ClearPath();
    // Only TellOnly needs this, as it runs beside other behaviors that might set a new path after
    // ClearPath.
    if (StopDuring == StopType::TellOnly) m_behaviorSpeculator->PreventMovement = true;
    if (ImmobileDuringStop) m_aiActor->knockbackDoer()->SetImmobile(true, kReason);
}

void ShootBehavior::StopStanding() {
    if (m_aiActor && StopDuring != StopType::None && ImmobileDuringStop)
        m_aiActor->knockbackDoer()->SetImmobile(false, kReason);
}

void ShootBehavior::ToggleGun(bool value) {
    if (HideGun && m_aiShooter) m_aiShooter->ToggleGunAndHandRenderers(value, kReason);
}

void ShootBehavior::SetGoopClearing(bool value) {
    // The same conditions guard both ways, so nothing is removed that could not have been
    // registered.
    if (!ClearGoop || !m_aiActor || !m_specRigidbody) return;
    if (value) {
        m_goopExceptionId =
            DeadlyDeadlyGoopManager::RegisterUngoopableCircle(m_specRigidbody->UnitCenter(), ClearGoopRadius);
    } else if (m_goopExceptionId != -1) {
        // The id goes back to -1, which stands for no circle, so a second call does not deregister
        // it again.
        DeadlyDeadlyGoopManager::DeregisterUngoopableCircle(std::exchange(m_goopExceptionId, -1));
    }
}
