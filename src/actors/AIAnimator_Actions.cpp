/*
 * Carries out the actions that lie over the base animation and the hit reactions that briefly
 * cover either. The four public play methods funnel into PlayAction, which tells the peer and the
 * child, builds a state and hands it to StartAction. From then on UpdateAction follows the facing
 * and runs the timer, while HandleAnimationCompleted puts back what a reaction covered or may end
 * the action. They share m_currentActionState and m_playingHitEffect; the flag says that the clip
 * on show is a reaction, so its end isn't taken for the action's.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/net/Network.h"
#include "net/GameNetPortal.h"
#include "net/MonsterSyncInfo.h"
#include "net/NetProcessMgr.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

using EndType = AIAnimatorStateEndType;

namespace {
MonsterAnimation AnimationOf(EndType endType) {
    switch (endType) {
        case EndType::UntilCancelled: return kPlayUntilCancelled;
        case EndType::UntilFinished: return kPlayUntilFinished;
        case EndType::Duration: return kPlayForDuration;
        case EndType::DurationOrFinished: return kPlayForDurationOrUntilFinished;
    }
}

// Null unless this peer is a host that has to tell of the actor.
NetProcessMgr* PeerOf(const AIActor* actor) {
    // The actor is needed because messages carry its NetObjID, so an animator without one sends
    // nothing.
    return actor && GameNetPortal::IsMultiplayerMode() && Network::IsServer() ? GameNetPortal::Instance()->NetProcessMgr
                                                                              : nullptr;
}
}  // namespace

bool AIAnimator::PlayUntilCancelled(const std::string& name, bool suppressHitStates,
                                    const std::string& overrideHitState, float warpClipDuration,
                                    bool skipChildAnimators) {
    return PlayAction(EndType::UntilCancelled, name, 0, suppressHitStates, overrideHitState, warpClipDuration,
                      skipChildAnimators);
}
bool AIAnimator::PlayUntilFinished(const std::string& name, bool suppressHitStates, const std::string& overrideHitState,
                                   float warpClipDuration, bool skipChildAnimators) {
    return PlayAction(EndType::UntilFinished, name, 0, suppressHitStates, overrideHitState, warpClipDuration,
                      skipChildAnimators);
}
bool AIAnimator::PlayForDuration(const std::string& name, float duration, bool suppressHitStates,
                                 const std::string& overrideHitState, float warpClipDuration, bool skipChildAnimators) {
    return PlayAction(EndType::Duration, name, duration, suppressHitStates, overrideHitState, warpClipDuration,
                      skipChildAnimators);
}
bool AIAnimator::PlayForDurationOrUntilFinished(const std::string& name, float duration, bool suppressHitStates,
                                                const std::string& overrideHitState, float warpClipDuration,
                                                bool skipChildAnimators) {
    return PlayAction(EndType::DurationOrFinished, name, duration, suppressHitStates, overrideHitState,
                      warpClipDuration, skipChildAnimators);
}

bool AIAnimator::PlayAction(EndType endType, const std::string& name, float duration, bool suppressHitStates,
                            const std::string& overrideHitState, float warpClipDuration, bool skipChildAnimators) {
    // Sent before the clip is looked up, so the peer gets the request even when nothing begins
    // here.
    if (NetProcessMgr* peer = PeerOf(aiActor()))
        peer->SendSyncMonsetrAniInfo(aiActor()->NetObjID, AnimationOf(endType), name, duration, suppressHitStates,
                                     overrideHitState, warpClipDuration, skipChildAnimators, 0);
    bool isUntilFinished = endType == EndType::UntilFinished;
    if (isUntilFinished)
        OnPlayUntilFinished(name, suppressHitStates, overrideHitState, warpClipDuration, skipChildAnimators);
    // The child is asked before this animator's own clip is sought, so it can play a name that is
    // unknown here. The warp goes down only with UntilFinished: PlayForDuration with a warp of 2
    // gives the child -1, which is no warp.
    bool childPlays = !skipChildAnimators && ChildAnimator &&
                      ChildAnimator->PlayAction(endType, name, duration, suppressHitStates, overrideHitState,
                                                isUntilFinished ? warpClipDuration : -1, false);

    AnimatorState action{.Name = name,
                         .EndType = endType,
                         .Timer = duration,
                         .WarpClipDuration = warpClipDuration,
                         .SuppressHitStates = suppressHitStates,
                         .OverrideHitStateName = overrideHitState};
    // A directional animation wins over a plain clip of the same name. When neither branch finds a
    // clip, it stays null and StartAction refuses the action.
    if (HasDirectionalAnimation(name)) {
        action.DirectionalAnimation = GetDirectionalAnimation(name);
        if (spriteAnimator()) action.Update(spriteAnimator(), m_facingDirection);
    } else if (!SuppressAnimatorFallback) {
        action.AnimationClip = FindClip(name);
    }
    // StartAction has to stand on the left: after a true childPlays, the || would skip it and only
    // the child would play.
    return StartAction(std::move(action)) || childPlays;
}

bool AIAnimator::StartAction(AnimatorState action) {
    // Refused before anything is changed, so an action already running goes on when the new name
    // has no clip.
    if (!action.AnimationClip) return false;
    // Clip and warp are copied out first because the action is moved from below.
    Ref<spkSpriteAnimationClip> clip = action.AnimationClip;
    float warpClipDuration = action.WarpClipDuration;
    m_currentActionState = std::move(action);
    // Drops a reaction under way. With the flag left set, the end of the new clip would be taken
    // for the reaction's end, and the action would be played again instead of ending.
    m_playingHitEffect = false;
    spriteAnimator()->Stop();  // so that the same clip begins again
    PlayClip(clip, warpClipDuration);
    return true;
}

void AIAnimator::UpdateAction() {
    // Needs a current action and a sprite animator, as neither is checked here.
    AnimatorState& action = *m_currentActionState;
    action.Update(spriteAnimator(), m_facingDirection);
    spkSpriteAnimationClip* clip = action.AnimationClip;
    // A reaction on show is left alone. The action's clip has still been updated above, so the one
    // put back afterwards fits the facing of that moment.
    if (clip && !m_playingHitEffect && spriteAnimator()->currentClip != clip) {
        // It has turned: the other direction's clip goes on from here.
        float time = spriteAnimator()->ClipTimeSeconds();
        spriteAnimator()->Play(clip, time, GetFps(*clip, action.WarpClipDuration), true);
        // Clip name and time are sent instead of the action's name, so the peer goes on at the
        // same point of the same clip.
        if (NetProcessMgr* peer = PeerOf(aiActor()))
            peer->SendSyncMonsetrAniInfo(aiActor()->NetObjID, kPlayClipFromTime, clip->name, -1, false, "",
                                         action.WarpClipDuration, false, spriteAnimator()->ClipTimeSeconds());
    }
    if (action.EndType != EndType::Duration && action.EndType != EndType::DurationOrFinished) return;
    // A duration of 0.5 with steps of 0.2 leaves 0.3, then 0.1, and ends at the third update. A
    // duration of 0 ends at the first.
    action.Timer -= LocalDeltaTime();
    if (action.Timer > 0) return;
    // The reference named action is dead after this reset and must not be used below.
    m_currentActionState.reset();
    m_playingHitEffect = false;
}

void AIAnimator::HandleAnimationCompleted(spkSpriteAnimator*, spkSpriteAnimationClip* clip) {
    if (!IsEnabled()) return;
    if (std::exchange(m_playingHitEffect, false)) {
        // An action covers the base animation, so it comes back first, with its own warp; the base
        // clip returns only when there is no action.
        if (m_currentActionState && m_currentActionState->AnimationClip)
            PlayClip(m_currentActionState->AnimationClip, m_currentActionState->WarpClipDuration);
        else if (m_currentBaseClip)
            PlayClip(m_currentBaseClip, -1);
    } else if (m_currentActionState && m_currentActionState->AnimationClip == clip &&
               m_currentActionState->EndType != EndType::UntilCancelled) {
        m_currentActionState.reset();
    }
}

bool AIAnimator::EndAnimation() {
    // The child is asked in a statement of its own, so its action ends whether or not there is one
    // here.
    bool childEnded = ChildAnimator && ChildAnimator->EndAnimation();
    bool hasEnded = m_currentActionState.has_value();
    // A reaction on show isn't cut short: when its clip completes, no action is found and the base
    // clip comes back.
    m_currentActionState.reset();
    return hasEnded || childEnded;
}

bool AIAnimator::EndAnimationIf(const std::string& name) {
    OnEndAnimationIf(name);
    bool childEnded = ChildAnimator && ChildAnimator->EndAnimationIf(name);
    // Compares the name that was asked for, not the clip's, so it matches whichever direction is
    // on show.
    if (!m_currentActionState || m_currentActionState->Name != name) return childEnded;
    m_currentActionState.reset();
    return true;
}

bool AIAnimator::IsPlaying(const std::string& animName) const {
    if (const spkSpriteAnimator* animator = spriteAnimator()) {
        // Playing is checked as well because an action can outlast its clip, as UntilCancelled
        // does.
        if (m_currentActionState && m_currentActionState->Name == animName && animator->Playing()) return true;
        if (animator->IsPlaying(animName)) return true;
    }
    return ChildAnimator && ChildAnimator->IsPlaying(animName);
}

float AIAnimator::CurrentClipLength() const {
    const spkSpriteAnimationClip* clip = spriteAnimator() ? spriteAnimator()->currentClip.Get() : nullptr;
    return clip ? clip->BaseClipLength() : 0;
}

float AIAnimator::CurrentClipProgress() const {
    float length = CurrentClipLength();
    // A missing animator or clip gives length 0, which prevents both the null access and the
    // division by zero. At 0.6 of 2 seconds the result is 0.3; at 2.5 it stays at 1.
    return length > 0 ? Mathf::Clamp01(spriteAnimator()->ClipTimeSeconds() / length) : 0;
}

// Records no action. If one is running, UpdateAction soon puts its clip back, unless
// m_playingHitEffect is set.
void AIAnimator::PlayClip(const std::string& clipName, float warpClipDuration) {
    spkSpriteAnimationClip* clip = FindClip(clipName);
    if (!clip) return;
    PlayClip(clip, warpClipDuration);
    if (NetProcessMgr* peer = PeerOf(aiActor()))
        peer->SendSyncMonsetrAniInfo(aiActor()->NetObjID, kPlayClip, clipName, -1, false, "", warpClipDuration, false,
                                     0);
}

void AIAnimator::PlayClipForNet(const std::string& name, float clipTimeSeconds, float warpClipDuration) {
    // A clip is found only where there is a sprite animator, so that needs no check of its own.
    if (spkSpriteAnimationClip* clip = FindClip(name))
        spriteAnimator()->Play(clip, clipTimeSeconds, GetFps(*clip, warpClipDuration), true);
}

void AIAnimator::PlayHitState(Vector2 damageVector) {
    // Comes before the checks, so a child can react even when this animator is disabled or
    // suppressed.
    if (ChildAnimator) ChildAnimator->PlayHitState(damageVector);
    if (!IsEnabled() || SuppressHitStates) return;
    // With a chance of 0.25, a draw of 0.2 reacts and 0.6 doesn't. At 1 or more no number is
    // drawn.
    if (HitReactChance < 1 && Random::Value() > HitReactChance) return;
    if (m_suppressHitReactTimer > 0 || m_fpsScale == 0) return;
    if (m_currentActionState && m_currentActionState->SuppressHitStates) return;

    // Stays the choice when the action names no override or the override isn't found.
    DirectionalAnimation* animation = HitAnimation;
    if (m_currentActionState && !m_currentActionState->OverrideHitStateName.empty()) {
        const std::string& name = m_currentActionState->OverrideHitStateName;
        if (HasDirectionalAnimation(name))
            animation = GetDirectionalAnimation(name);
        else
            Log::Warning("No override animation found with name {0}", name);
    }
    // Damage without a direction takes that of the body's movement.
    if (damageVector == Vector2() && specRigidbody()) damageVector = specRigidbody()->Velocity;
    float angle = HitType == HitStateType::FacingDirection ? m_facingDirection : ToAngle(damageVector);
    if (const DirectionalAnimation::Info* info = animation->GetInfo(angle)) {
        // Goes through the PlayClip that takes a name, since that one also tells the peer.
        PlayClip(info->name, -1);
        // Keeps UpdateAction from replacing the reaction with the action's clip.
        m_playingHitEffect = true;
    }
    if (MinTimeBetweenHitReacts > 0) m_suppressHitReactTimer = MinTimeBetweenHitReacts;
}
