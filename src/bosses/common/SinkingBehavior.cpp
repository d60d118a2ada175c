/*
 * Runs an attack as a small state machine: Disappear, then Gone if there is time to stay away,
 * then Reappear, then None. Update starts it, ContinuousUpdate moves it on by watching the clips
 * and m_timer, and EndContinuousUpdate puts things back. The subclass decides in BeginState,
 * UpdateState and EndState what a state does, with Sink, HaveSunk, Vanish, Rise and HaveRisen as
 * its building blocks. They share m_shouldFire with the animation event, so that a script fires
 * either at the event or at the end of its step.
 */
#include "bosses/common/SinkingBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "engine/gfx/Renderer.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "world/SpawnManager.h"

CLASS(SinkingBehavior, BasicAttackBehavior, disappearBulletScript, reappearInBulletScript, disappearAnim, reappearAnim,
      requiresTransparency, shadowSupport, shadowDisappearAnim, shadowReappearAnim);

void SinkingBehavior::Start() {
    BasicAttackBehavior::Start();
    m_aiActor->spriteAnimator()->AnimationEventTriggered.Add<&SinkingBehavior::AnimationEventTriggered>(this);
}

void SinkingBehavior::Upkeep() {
    BasicAttackBehavior::Upkeep();
    DecrementTimer(m_timer);
}

BehaviorResult SinkingBehavior::Update() {
    BasicAttackBehavior::Update();
    if (RepeatsHost()) return BehaviorResult::Continue;
    // Comes before the readiness check and is tried again on later updates, so a shadow that turns
    // up late is still found.
    if (!m_shadow.Sprite()) FindShadow();
    if (!IsReady() || !m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
    SetState(State::Disappear);
    KeepAlive();
    m_updateEveryFrame = true;
    return BehaviorResult::RunContinuous;
}

ContinuousBehaviorResult SinkingBehavior::ContinuousUpdate() {
    BasicAttackBehavior::ContinuousUpdate();
    if (m_state == State::None) return ContinuousBehaviorResult::Finished;
    UpdateState(m_state);
    if (m_state == State::Disappear) {
        // With a TimeAway() of 0 or less, Gone is skipped and he begins to rise in the same update
        // in which the sinking clip is found to be over.
        if (!m_aiAnimator->IsPlaying(disappearAnim)) SetState(TimeAway() > 0 ? State::Gone : State::Reappear);
    } else if (m_state == State::Gone) {
        if (m_timer <= 0) SetState(State::Reappear);
    } else if (!m_aiAnimator->IsPlaying(reappearAnim)) {
        SetState(State::None);
        return ContinuousBehaviorResult::Finished;
    }
    return ContinuousBehaviorResult::Continue;
}

// EndState runs while m_state still holds the old state, BeginState when it already holds the new
// one.
void SinkingBehavior::SetState(State state) {
    if (m_state != State::None) EndState(m_state);
    m_state = state;
    if (m_state != State::None) BeginState(m_state);
}

// Undoes the work of the steps without asking which of them ran, so it also fits an attack that
// ends halfway. m_state is set directly and not through SetState, so EndState is not called for a
// state that was cut short.
void SinkingBehavior::EndContinuousUpdate() {
    BasicAttackBehavior::EndContinuousUpdate();
    m_aiActor->healthHaver()->minimumHealth = 0;
    m_blendShader.Restore(*m_aiActor);
    m_aiActor->sprite()->renderer()->SetEnabled(true);
    if (m_aiActor->knockbackDoer()) m_aiActor->knockbackDoer()->SetImmobile(false, "teleport");
    SetIsGone(false);
    ToggleGun(true);
    m_aiAnimator->EndAnimationIf(disappearAnim);
    m_aiAnimator->EndAnimationIf(reappearAnim);
    m_shadow.SetVisible(true);
    if (shadowSupport == ShadowSupport::Animate) m_shadow.ShowEndOf(shadowReappearAnim);
    FadeShadow(1);
    ToggleOutlines(true);
    m_state = State::None;
    m_shouldFire = false;
    m_updateEveryFrame = false;
    UpdateCooldowns();
}

void SinkingBehavior::AnimationEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    const std::string& event = clip->GetFrame(frame).eventInfo;
    if (event.empty() || m_state == State::None) return;
    // Once Fire has cleared m_shouldFire, or when the step has no script, a "fire" event goes to
    // HandleAnimationEvent like any other.
    if (m_shouldFire && event == "fire")
        FireAtEvent(m_state);
    else
        HandleAnimationEvent(event);
}

// --- What the steps do ---

void SinkingBehavior::Sink() {
    m_shouldFire = !disappearBulletScript.IsNull();
    if (requiresTransparency) m_blendShader.Apply(*m_aiActor);
    m_aiAnimator->PlayUntilCancelled(disappearAnim, true);
    // The shadow's clip is given the length of the current one, so the boss's own clip has to be
    // started first.
    if (shadowSupport == ShadowSupport::Animate) m_shadow.Play(shadowDisappearAnim, m_aiAnimator->CurrentClipLength());
    m_aiActor->ClearPath();
    ToggleGun(false);
}

void SinkingBehavior::HaveSunk() {
    m_shadow.SetVisible(false);
    ToggleOutlines(false);
    // Still set if no event has fired the script during the clip.
    if (m_shouldFire) Fire(disappearBulletScript);
}

void SinkingBehavior::Vanish() {
    // Upkeep counts this down, and ContinuousUpdate lets him rise when it reaches 0.
    m_timer = TimeAway();
    SetIsGone(true);
    m_aiActor->sprite()->renderer()->SetEnabled(false);
}

void SinkingBehavior::Rise() {
    m_shouldFire = !reappearInBulletScript.IsNull();
    m_aiAnimator->PlayUntilFinished(reappearAnim, true);
    if (shadowSupport == ShadowSupport::Animate) m_shadow.Play(shadowReappearAnim, m_aiAnimator->CurrentClipLength());
    m_shadow.SetVisible(true);
    m_aiActor->sprite()->renderer()->SetEnabled(true);
    ToggleGun(false);
    ToggleOutlines(true);
}

void SinkingBehavior::HaveRisen() {
    m_blendShader.Restore(*m_aiActor);
    FadeShadow(1);
    // Rise leaves IsGone as it was, so collisions lost in Vanish come back with this step and not
    // while he is still coming up.
    SetIsGone(false);
    ToggleGun(true);
    if (m_shouldFire) Fire(reappearInBulletScript);
}

void SinkingBehavior::FadeShadow(float alpha) const {
    if (shadowSupport == ShadowSupport::Fade) m_shadow.SetAlpha(alpha);
}

// Once in each sinking and each rising.
void SinkingBehavior::Fire(const BulletScriptSelector& script) {
    m_shouldFire = false;
    SpawnManager::SpawnBulletScript(m_aiActor, script);
}

void SinkingBehavior::SetIsGone(bool value) const {
    m_aiActor->specRigidbody()->CollideWithOthers = !value;
    m_aiActor->IsGone = value;
}

void SinkingBehavior::ToggleGun(bool value) const {
    if (m_aiShooter) m_aiShooter->ToggleGunAndHandRenderers(value, "RivaraUnderwaterBehavior");
}

void SinkingBehavior::ToggleOutlines(bool value) const {
    SpriteOutlineManager::ToggleOutlineRenderers(m_aiActor->sprite(), value);
}
