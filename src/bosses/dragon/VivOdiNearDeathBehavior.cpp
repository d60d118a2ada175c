/*
 * Runs the dragon's last phase as a loop: attack, open up, stay weak, close, attack again.
 * ContinuousUpdate watches for the end of each stage and calls the UseSkill method that starts the
 * next, which also tells the other peer. The attacks come from an inner group, to which the setup
 * and upkeep calls are passed on. ContinuousUpdate never reports that it is finished, so the loop
 * lasts until EndContinuousUpdate is called or the dragon dies.
 */
#include "bosses/dragon/VivOdiNearDeathBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "actors/HitEffectHandler.h"
#include "ai/AttackBehaviorGroup.h"
#include "bosses/dragon/VivOdiController.h"
#include "bosses/dragon/VivOdiHeadController.h"
#include "bulletscript/BulletScriptSource.h"
#include "input/AutoAimTarget.h"
#include "items/active/SilencerInstance.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(VivOdiNearDeathBehavior, LongAttack, DamageTime, LeftHandAnimator, RightHandAnimator, WingsAnimator, EyesAnimator,
      Attacks);

void VivOdiNearDeathBehavior::Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) {
    BasicAttackBehavior::Init(gameObject, aiActor, aiShooter);
    Attacks->Init(gameObject, aiActor, aiShooter);
}

void VivOdiNearDeathBehavior::SetDeltaTime(float deltaTime) {
    BasicAttackBehavior::SetDeltaTime(deltaTime);
    // The inner group is not driven by anyone else here, so each of these calls has to be passed
    // on, or its timers would stand still.
    Attacks->SetDeltaTime(deltaTime);
}

void VivOdiNearDeathBehavior::Start() {
    BasicAttackBehavior::Start();
    m_vivodi = m_aiActor->GetComponent<VivOdiController>();
    m_head = m_vivodi->head;
    m_headAnimator = m_head->aiAnimator();
    m_heartAutoAimTarget = m_gameObject->GetComponentInChildren<AutoAimTarget>(true);
    // The heart draws the aim only while it is shown: UseSkill2 turns this on, and UseSkill5 and
    // EndContinuousUpdate turn it off.
    m_heartAutoAimTarget->SetEnabled(false);
    m_healthHaver = m_aiActor->healthHaver();
    m_hitEffectHandler = m_aiActor->hitEffectHandler();
    Attacks->Start();
}

bool VivOdiNearDeathBehavior::IsReady() { return m_vivodi->IsNearDeath && BasicAttackBehavior::IsReady(); }

AttackBehaviorBase* VivOdiNearDeathBehavior::Inner() const { return Attacks.Get(); }

void VivOdiNearDeathBehavior::Upkeep() {
    BasicAttackBehavior::Upkeep();
    // Only the weak stage reads the timer, and UseSkill3 sets it anew on the way in, so what the
    // other stages count down does not matter.
    if (m_state != State::Inactive) DecrementTimer(m_timer);
    Attacks->Upkeep();
}

void VivOdiNearDeathBehavior::BeginAttack() {
    m_state = State::Attacking;
    UseSkill();
}

ContinuousBehaviorResult VivOdiNearDeathBehavior::ContinuousUpdate() {
    switch (m_state) {
        case State::Inactive: break;
        case State::Attacking:
            // The group is polled until its attack is over; UseSkill2 then ends it properly before
            // the weak animations take their course.
            if (Attacks->ContinuousUpdate() != ContinuousBehaviorResult::Finished) break;
            UseSkill2();
            m_state = State::WeakIntro;
            break;
        case State::WeakIntro:
            // Relies on UseSkill2 having started this clip in the update that set the state. Were
            // it not playing, the stage would be over at once.
            if (m_aiAnimator->IsPlaying("weak_intro")) break;
            m_state = State::Weak;
            UseSkill3();
            break;
        case State::Weak:
            if (m_timer > 0) break;
            m_state = State::WeakOutro;
            UseSkill4();
            break;
        case State::WeakOutro:
            if (m_aiAnimator->IsPlaying("weak_outro")) break;
            m_state = State::Attacking;
            UseSkill5();
            break;
    }
    return ContinuousBehaviorResult::Continue;
}

// Update lets the group choose and begin an attack. The limit on the blanks' radius is static and
// would outlast this behaviour, so every way out of the attack has to reset it: UseSkill2,
// EndContinuousUpdate and OnActorPreDeath.
void VivOdiNearDeathBehavior::LaunchAttack() {
    constexpr float kBlankRadius = 8;
    Attacks->Update();
    SilencerInstance::s_MaxRadiusLimiter = kBlankRadius;
}

// The heart's effect must be the first in the list. UseSkill3 sets its chance to 1 and UseSkill4
// sets it back to 0.
void VivOdiNearDeathBehavior::SetHeartEffectChance(float chance) const {
    if (m_hitEffectHandler && !m_hitEffectHandler->additionalHitEffects.empty())
        m_hitEffectHandler->additionalHitEffects[0].chance = chance;
}

void VivOdiNearDeathBehavior::StartHeartbeat(const char* pattern) {
    // The old pattern is stopped first, so there is one heartbeat at most when UseSkill5 or
    // UseSkill3 changes the rhythm.
    StopHeartbeat();
    m_heartbeat = BulletScriptSource::Run(m_heartAutoAimTarget->gameObject(), m_aiActor->bulletBank(), {pattern});
}

void VivOdiNearDeathBehavior::StopHeartbeat() {
    // The member is emptied before the pattern is stopped, so a second call finds nothing to do.
    // Several exits may therefore call this without asking whether a heartbeat runs.
    if (Ref<BulletScriptSource> heartbeat = std::exchange(m_heartbeat, nullptr)) heartbeat->ForceStop();
}

void VivOdiNearDeathBehavior::EndLimbAnimations() const {
    for (AIAnimator* part : {m_aiAnimator.Get(), LeftHandAnimator.Get(), RightHandAnimator.Get(), WingsAnimator.Get()})
        part->EndAnimation();
}

void VivOdiNearDeathBehavior::UseSkill() {
    TellPeer<&VivOdiNearDeathBehavior::UseSkill>();
    EyesAnimator->PlayUntilFinished("eyes_idle");
    StartHeartbeat("VivOdiHeartbeat2");
    LaunchAttack();
    // The same key has to be used wherever the heart is hidden or shown, as UseSkill3 lifts
    // exactly what is set here and in UseSkill4.
    m_healthHaver->SetIsVulnerable(false, VivOdiController::kHeartHidden);
}

void VivOdiNearDeathBehavior::UseSkill2() {
    constexpr Vector2 kHeadPlace(-3, 7);
    TellPeer<&VivOdiNearDeathBehavior::UseSkill2>();
    EyesAnimator->PlayUntilFinished("eyes_out");
    m_aiAnimator->PlayUntilCancelled("weak_intro");
    for (AIAnimator* part : {LeftHandAnimator.Get(), RightHandAnimator.Get(), WingsAnimator.Get()})
        part->PlayUntilCancelled("weak_idle");
    Attacks->EndContinuousUpdate();
    SilencerInstance::s_MaxRadiusLimiter.reset();
    // The head leaves its usual bounds for a fixed place beside the body: with the body's centre
    // at (20, 10) it goes to (17, 17). It stays there until UseSkill4 lets it follow its target
    // again.
    m_head->OverrideDesiredPosition = m_aiActor->specRigidbody()->UnitCenter() + kHeadPlace;
    m_heartAutoAimTarget->SetEnabled(true);
}

void VivOdiNearDeathBehavior::UseSkill3() {
    constexpr float kForever = 100000;
    TellPeer<&VivOdiNearDeathBehavior::UseSkill3>();
    m_aiAnimator->PlayUntilCancelled("weak_idle");
    m_headAnimator->PlayUntilCancelled("weak_idle");
    m_healthHaver->SetIsVulnerable(true, VivOdiController::kHeartHidden);
    SetHeartEffectChance(1);
    m_timer = DamageTime;
    // In the usual case the heart beats and the weak stage lasts DamageTime. If the dragon turns
    // to gold instead, no new heartbeat starts, and the timer of 100000 seconds, nearly 28 hours,
    // keeps the stage from closing by itself.
    if (!m_vivodi->MaybeConvertToGold()) return StartHeartbeat("VivOdiHeartbeat1");
    m_timer = kForever;
    m_healthHaver->minimumHealth = 1;
}

void VivOdiNearDeathBehavior::UseSkill4() {
    TellPeer<&VivOdiNearDeathBehavior::UseSkill4>();
    m_aiAnimator->PlayUntilCancelled("weak_outro");
    m_headAnimator->EndAnimation();
    EyesAnimator->PlayUntilFinished("eyes_idle");
    m_healthHaver->SetIsVulnerable(false, VivOdiController::kHeartHidden);
    SetHeartEffectChance(0);
    m_head->OverrideDesiredPosition.reset();
}

void VivOdiNearDeathBehavior::UseSkill5() {
    TellPeer<&VivOdiNearDeathBehavior::UseSkill5>();
    StartHeartbeat("VivOdiHeartbeat2");
    // The limbs are released before the next attack is launched; the other way round, this would
    // cut off the animations that the attack has just begun on them.
    EndLimbAnimations();
    LaunchAttack();
    m_heartAutoAimTarget->SetEnabled(false);
}

// May come in any stage, so it undoes the work of all of them, whether or not it was done:
// heartbeat, limbs, head, aim target and blank limit.
void VivOdiNearDeathBehavior::EndContinuousUpdate() {
    BasicAttackBehavior::EndContinuousUpdate();
    StopHeartbeat();
    m_state = State::Inactive;
    EndLimbAnimations();
    m_headAnimator->EndAnimation();
    m_updateEveryFrame = false;
    UpdateCooldowns();
    m_heartAutoAimTarget->SetEnabled(false);
    SilencerInstance::s_MaxRadiusLimiter.reset();
}

void VivOdiNearDeathBehavior::OnActorPreDeath() {
    SilencerInstance::s_MaxRadiusLimiter.reset();
    StopHeartbeat();
    BasicAttackBehavior::OnActorPreDeath();
    Attacks->OnActorPreDeath();
}
