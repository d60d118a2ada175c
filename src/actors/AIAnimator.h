#pragma once
#include "actors/AIAnimatorState.h"
#include "core/OrvikBehaviour.h"
#include "view/ScreenShakeSettings.h"
#include "world/effects/VFXPool.h"

enum class spkSpriteAnimationClipWrapMode : int;

// Where the facing comes from: the gun or the target, the target only, the movement, or another animator.
ENUM(AIAnimatorFacingType, Default = 0, Target = 1, Movement = 2, SlaveDirection = 3);
// What shows the facing.
ENUM(AIAnimatorDirectionalType, Sprite = 10, Rotation = 20, SpriteAndRotation = 30);
// What chooses the clip of a hit reaction: the hit's direction or the facing.
ENUM(AIAnimatorHitStateType, Basic = 0, FacingDirection = 1);

struct AIAnimatorNamedDirectionalAnimation {
    std::string name;
    Ref<DirectionalAnimation> anim = New<DirectionalAnimation>();
};

struct AIAnimatorNamedVFXPool {
    std::string name;
    Ref<Transform> anchorTransform;
    VFXPool vfxPool;
};

struct AIAnimatorNamedScreenShake {
    std::string name;
    ScreenShakeSettings screenShake;
};

// Decides what the sprite of an enemy, companion, NPC or part of a boss shows: idle, moving or flying, over it at most
// one action that somebody asked for by name, and short reactions to hits. It also keeps the facing, plays effects by
// name, and passes all of it on to the animators of further body parts. In co-op the host's requests are replayed on
// the peer.
class AIAnimator : public OrvikBehaviour {
public:
    using AnimatorState = AIAnimatorState;
    using FacingType = AIAnimatorFacingType;
    using DirectionalType = AIAnimatorDirectionalType;
    using HitStateType = AIAnimatorHitStateType;
    using NamedDirectionalAnimation = AIAnimatorNamedDirectionalAnimation;
    using NamedVFXPool = AIAnimatorNamedVFXPool;
    using NamedScreenShake = AIAnimatorNamedScreenShake;

    // Animations and effects. Several may share a name: one of the animations plays, and all of the effects.
    Ref<DirectionalAnimation> IdleAnimation = New<DirectionalAnimation>();
    Ref<DirectionalAnimation> MoveAnimation = New<DirectionalAnimation>();
    Ref<DirectionalAnimation> FlightAnimation = New<DirectionalAnimation>();
    Ref<DirectionalAnimation> HitAnimation = New<DirectionalAnimation>();
    Ref<DirectionalAnimation> TalkAnimation = New<DirectionalAnimation>();
    std::vector<NamedDirectionalAnimation> OtherAnimations;
    std::vector<Ref<DirectionalAnimation>> IdleFidgetAnimations;
    std::vector<NamedVFXPool> OtherVFX;
    std::vector<NamedScreenShake> OtherScreenShake;
    bool ForceKillVfxOnPreDeath = false;
    bool SuppressAnimatorFallback = false;  // to a clip of the name that was asked for

    // Actions. True when this animator or a child began one. overrideHitState names the reaction to hits meanwhile;
    // above 0, warpClipDuration is the time that the whole clip takes.
    bool PlayUntilCancelled(const std::string& name, bool suppressHitStates = false,
                            const std::string& overrideHitState = {}, float warpClipDuration = -1,
                            bool skipChildAnimators = false);
    bool PlayUntilFinished(const std::string& name, bool suppressHitStates = false,
                           const std::string& overrideHitState = {}, float warpClipDuration = -1,
                           bool skipChildAnimators = false);
    bool PlayForDuration(const std::string& name, float duration, bool suppressHitStates = false,
                         const std::string& overrideHitState = {}, float warpClipDuration = -1,
                         bool skipChildAnimators = false);
    bool PlayForDurationOrUntilFinished(const std::string& name, float duration, bool suppressHitStates = false,
                                        const std::string& overrideHitState = {}, float warpClipDuration = -1,
                                        bool skipChildAnimators = false);
    // True when one was ended, here or on a child.
    bool EndAnimation();
    bool EndAnimationIf(const std::string& name);
    bool IsPlaying(const std::string& animName) const;
    bool IsIdle() const { return !m_currentActionState; }
    // Null when none plays.
    AnimatorState* CurrentActionState() { return m_currentActionState ? &*m_currentActionState : nullptr; }
    // In seconds, and 0 to 1.
    float CurrentClipLength() const;
    float CurrentClipProgress() const;

    // What stands in for the idle and moving animations while it isn't empty, and for all base animations until
    // cleared.
    std::string OverrideIdleAnimation;
    std::string OverrideMoveAnimation;
    void SetBaseAnim(const std::string& name, bool useFidgetTimer = false);
    void ClearBaseAnim();

    // An enemy's entrance, once. Gives the name of what plays, if anything.
    std::string PlayDefaultSpawnState();
    std::string PlayDefaultSpawnState(bool& isPlayingAwaken);
    std::string PlayDefaultAwakenedState();
    Event<void()> OnSpawnCompleted;

    // At once, without an action. The second form goes on where the host's clip was.
    void PlayClip(const std::string& clipName, float warpClipDuration);
    void PlayClipForNet(const std::string& name, float clipTimeSeconds, float warpClipDuration);

    bool HasDefaultAnimation() const;
    bool HasDirectionalAnimation(const std::string& name) const;
    // Null when there is none.
    DirectionalAnimation* GetDirectionalAnimation(const std::string& name) const;
    // In seconds, facing down.
    float GetDirectionalAnimationLength(const std::string& name) const;
    bool GetWrapType(const std::string& animName, spkSpriteAnimationClipWrapMode& wrapMode) const;

    // Hits.
    float HitReactChance = 1;
    float MinTimeBetweenHitReacts = 0;
    HitStateType HitType = HitStateType::Basic;
    bool SuppressHitStates = false;
    void PlayHitState(Vector2 damageVector);

    // Effects and screen shakes. Without a position they appear at their anchor, or else at the body's centre.
    void PlayVfx(const std::string& name, std::optional<Vector2> sourceNormal = {},
                 std::optional<Vector2> sourceVelocity = {}, std::optional<Vector2> position = {});
    void StopVfx(const std::string& name);

    // Facing, in degrees.
    FacingType facingType = FacingType::Default;
    Ref<AIAnimator> DirectionParent;
    bool faceSouthWhenStopped = false;
    bool faceTargetWhenStopped = false;
    float AnimatedFacingDirection = -90;
    DirectionalType directionalType = DirectionalType::Sprite;
    float RotationQuantizeTo = 0;
    float RotationOffset = 0;

    bool UseAnimatedFacingDirection = false;
    bool LockFacingDirection = false;
    float FacingDirection() const { return m_facingDirection; }
    void SetFacingDirection(float degrees) {
        if (!std::isnan(degrees)) m_facingDirection = degrees;
    }
    // The facing for which what is shown was drawn.
    float CurrentArtAngle() const;
    bool SpriteFlipped() const;

    // Further body parts, each with the next one as its child.
    Ref<AIAnimator> ChildAnimator;
    Ref<AIActor> SpecifyAiActor;  // for an animator on an object of its own
    bool IsBodySprite = true;

    float FpsScale() const { return m_fpsScale; }
    void SetFpsScale(float scale);
    // Advances this animator and its children, for those who animate while the game is paused.
    void UpdateAnimation(float deltaTime);
    void UpdateTurboSettings();
    // Looks like another body from now on.
    void CopyStateFrom(const AIAnimator* other);

    // Asked for by the host in this frame.
    bool NeedMove = false;
    bool NeedFly = false;

    // For those who imitate this animator: raised before each request is carried out.
    Event<void(const std::string& name, bool suppressHitStates, const std::string& overrideHitState,
               float warpClipDuration, bool skipChildAnimators)>
        OnPlayUntilFinished;
    Event<void(const std::string& name)> OnEndAnimationIf;
    Event<void(const std::string& name, std::optional<Vector2> sourceNormal, std::optional<Vector2> sourceVelocity,
               std::optional<Vector2> position)>
        OnPlayVfx;
    Event<void(const std::string& name)> OnStopVfx;

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    static constexpr float c_FIDGET_COOLDOWN = 2;

    float LocalDeltaTime() const;
    // Null when there is none, as without a sprite animator.
    spkSpriteAnimationClip* FindClip(const std::string& name) const;
    void HandleAnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void HandlePreDeath(Vector2 deathDirection);
    void DestroyAllVfx();

    // Actions.
    bool PlayAction(AnimatorState::StateEndType endType, const std::string& name, float duration,
                    bool suppressHitStates, const std::string& overrideHitState, float warpClipDuration,
                    bool skipChildAnimators);
    bool StartAction(AnimatorState action);
    void UpdateAction();
    bool PlayDefaultState(const std::string& name, const spkSpriteAnimationClip* clip);

    // Base animations.
    bool HasMoveAnimation() const { return !OverrideMoveAnimation.empty() || MoveAnimation->HasAnimation(); }
    bool HasIdleAnimation() const { return !OverrideIdleAnimation.empty() || IdleAnimation->HasAnimation(); }
    void UpdateFidget();
    void MaybeStartFidget();
    void UpdateBaseAnimation();
    DirectionalAnimation* ChooseBaseAnimation();
    DirectionalAnimation* ChosenMoveAnimation() const;

    // Facing.
    void UpdateFacingDirection();
    std::optional<Vector2> FindFacing() const;
    std::optional<Vector2> FacingOfTalker() const;
    std::optional<Vector2> DirectionTo(const SpeculativeRigidbody* body) const;
    void UpdateRotation();

    // Speed.
    float GetFps(const spkSpriteAnimationClip& clip, float warpClipDuration) const;
    void PlayClip(spkSpriteAnimationClip* clip, float warpClipDuration);
    void ApplyFpsScale(float scale);

    float m_facingDirection = 0;
    float m_fpsScale = 1;
    float m_cachedTurbo = -1;  // the factor that is in the scale; -1 is none
    std::optional<AnimatorState> m_currentActionState;
    bool m_hasPlayedAwaken = false;

    Ref<spkSpriteAnimationClip> m_currentBaseClip;
    float m_currentBaseArtAngle = 0;
    Ref<DirectionalAnimation> m_baseDirectionalAnimationOverride;
    Ref<spkSpriteAnimationClip> m_currentOverrideBaseClip;
    float m_fidgetTimer = 0;
    float m_fidgetCooldown = 0;

    bool m_playingHitEffect = false;
    float m_suppressHitReactTimer = 0;
};
