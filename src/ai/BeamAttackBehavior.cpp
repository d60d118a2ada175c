/*
 * Carries a beam attack through its stages: an optional tell animation, firing for firingTime
 * seconds and an optional closing animation. Update starts it and answers RunContinuous,
 * ContinuousUpdate then moves it along, and EndContinuousUpdate clears up whether it finished or
 * was cut short. Subclasses supply the beams, and their BeginBeams has to call ShowFiring, which
 * alone sets the Firing state and the timer.
 */
#include "ai/BeamAttackBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

enum class BeamAttackBehaviorState { Idle, WaitingForTell, Firing, WaitingForPostAnim };
using State = BeamAttackBehaviorState;

CLASS(BeamAttackBehavior, BasicAttackBehavior, firingTime, stopWhileFiring, TellAnimation, FireAnimation,
      PostFireAnimation);

void BeamAttackBehavior::Start() {
    BasicAttackBehavior::Start();
    if (!HasTell()) return;
    for (const AIAnimator* animator : {m_aiAnimator.Get(), m_aiAnimator->ChildAnimator.Get()})
        if (animator)
            animator->spriteAnimator()->AnimationEventTriggered.Add<&BeamAttackBehavior::HandleAnimationEvent>(this);
}

BehaviorResult BeamAttackBehavior::Update() {
    if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
    if (!IsReady()) return BehaviorResult::Continue;
    if (HasTell()) {
        m_aiAnimator->PlayUntilFinished(TellAnimation, true);
        m_state = State::WaitingForTell;
    } else {
        BeginBeams();
    }
    // Lets the speculator call it between ticks too, so that the beams move with each frame's
    // time.
    m_updateEveryFrame = true;
    return BehaviorResult::RunContinuous;
}

ContinuousBehaviorResult BeamAttackBehavior::ContinuousUpdate() {
    using enum ContinuousBehaviorResult;
    if (m_state == State::WaitingForTell) {
        // Covers a tell without a "fire" event: the beams then begin when the animation is over.
        if (!m_aiAnimator->IsPlaying(TellAnimation)) BeginBeams();
        return Continue;
    }
    if (m_state == State::WaitingForPostAnim) return m_aiAnimator->IsPlaying(PostFireAnimation) ? Continue : Finished;
    m_timer -= m_deltaTime;
    // Losing the beam ends the firing early, even with time left.
    if (m_timer > 0 && HasBeam()) {
        MoveBeams();
        return Continue;
    }
    EndBeams();
    if (PostFireAnimation.empty()) return Finished;
    m_state = State::WaitingForPostAnim;
    m_aiAnimator->PlayUntilFinished(PostFireAnimation);
    return Continue;
}

void BeamAttackBehavior::EndContinuousUpdate() {
    BasicAttackBehavior::EndContinuousUpdate();
    for (const std::string& animation : {TellAnimation, FireAnimation, PostFireAnimation})
        if (!animation.empty()) m_aiAnimator->EndAnimationIf(animation);
    // After a normal finish this is a second call, so overrides must bear having nothing left to
    // end.
    EndBeams();
    m_state = State::Idle;
    m_aiAnimator->LockFacingDirection = false;
    m_updateEveryFrame = false;
    UpdateCooldowns();
}

void BeamAttackBehavior::OnActorPreDeath() {
    BasicAttackBehavior::OnActorPreDeath();
    EndBeams();
}

void BeamAttackBehavior::ShowFiring() {
    if (!FireAnimation.empty()) {
        m_aiAnimator->EndAnimation();
        m_aiAnimator->PlayUntilFinished(FireAnimation);
    }
    if (stopWhileFiring) m_aiActor->ClearPath();
    m_timer = firingTime;
    m_state = State::Firing;
}

void BeamAttackBehavior::HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    // Once firing has begun the state no longer matches, so a further "fire" event can't begin the
    // beams twice.
    if (m_state == State::WaitingForTell && clip->GetFrame(frame).eventInfo == "fire") BeginBeams();
}
