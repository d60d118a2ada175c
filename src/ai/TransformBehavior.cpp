/*
 * Runs two enemy attacks as small state machines driven by their animations. In the first, Update
 * starts an attack once it is ready and has a target, ContinuousUpdate moves it on as clips and
 * the timer run out, and EndContinuousUpdate clears up after an attack from whichever state it was
 * in. During the attack a change of state goes through SetState, which closes the old state and
 * then begins the new one. The second attack waits in disguise, plays one animation and is spent
 * when that ends. Steps that begin with TellPeer are repeated on the other peer.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BasicAttackBehavior.h"
#include "ai/ChangingLooks.h"
#include "bosses/enemies/WallMimicController.h"
#include "bulletscript/BulletScriptSource.h"
#include "core/CollisionLayer.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

// The body counts as not transformed outside an attack, so WhileNotTransformed already protects it
// from Start on.
ENUM(TransformBehaviorInvulnerability, None = 10, WhileTransformed = 20, WhileNotTransformed = 30);
// Fade sets the shadow's alpha from the progress of the body's clip, while Animate plays the
// shadow's own clips and hands them the length of the body's.
ENUM(TransformBehaviorShadowSupport, None = 10, Fade = 20, Animate = 30);
// A full run goes None, InTrans, Transformed, OutTrans, None. Transformed is left out when
// transformedTime is zero or less.
ENUM(TransformBehaviorTransformState, None = 0, InTrans = 1, Transformed = 2, OutTrans = 3);

// Takes on another form for a while. Each phase may fire a pattern, at the event "fire" of its animation or else at its
// end; nothing may hurt one of the forms.
class TransformBehavior : public BasicAttackBehavior {
public:
    using Invulnerability = TransformBehaviorInvulnerability;
    using ShadowSupport = TransformBehaviorShadowSupport;
    using TransformState = TransformBehaviorTransformState;

    Invulnerability invulnerabilityMode = Invulnerability::None;
    bool reflectBullets = false;  // while invulnerable
    float transformedTime = 1;
    // Marks the actor gone and stops its collisions from the start of Transformed to the end of
    // OutTrans, unless an animation event changes that sooner.
    bool goneWhileTransformed = false;
    bool Uninterruptible = false;
    Ref<GameObject> shootPoint;
    BulletScriptSelector inBulletScript;
    BulletScriptSelector transformedBulletScript;
    // Otherwise the shot waits for the event "fire" or for the end of the transformed time.
    bool transformFireImmediately = false;
    BulletScriptSelector outBulletScript;
    std::string inAnim;
    std::string transformedAnim;
    std::string outAnim;
    // Makes transformedAnim the animator's base animation while transformed; both EndState and
    // EndContinuousUpdate can clear it again.
    bool setTransformAnimAsBaseState = false;
    bool requiresTransparency = false;
    ShadowSupport shadowSupport = ShadowSupport::None;
    std::string shadowInAnim;
    std::string shadowOutAnim;

    bool IsOverridable() const override { return !Uninterruptible; }

    void Start() override {
        BasicAttackBehavior::Start();
        m_aiActor->spriteAnimator()->AnimationEventTriggered.Add<&TransformBehavior::HandleAnimationEvent>(this);
        // SetForm and ChangeForm make the same check, so in this mode the hitbox, the blocker and
        // the health are left alone.
        if (invulnerabilityMode == Invulnerability::None) return;
        // If several colliders share a layer, the last one found is the one that gets switched.
        for (PixelCollider* collider : m_aiActor->specRigidbody()->PixelColliders) {
            if (collider->CollisionLayer == CollisionLayer::EnemyHitBox) m_enemyHitbox = collider;
            if (collider->CollisionLayer == CollisionLayer::BulletBlocker) m_bulletBlocker = collider;
        }
        // With WhileNotTransformed this makes it invulnerable now. With WhileTransformed the flag
        // already reads false, and SetInvulnerable returns without touching anything.
        SetForm(false);
    }

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        DecrementTimer(m_timer);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        // Comes before the check for readiness, so the shadow has been looked up by the time a
        // fade or a shadow clip needs it.
        UseSkill3();
        if (!IsReady() || !m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        SetState(TransformState::InTrans);
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        BasicAttackBehavior::ContinuousUpdate();
        switch (m_state) {
            case TransformState::None: break;
            case TransformState::InTrans:
                if (shadowSupport == ShadowSupport::Fade) WithAlpha2();
                ChangeFormHalfway(true);
                // With a transformedTime of 0 the Transformed phase is skipped whole, its pattern
                // included.
                if (!m_aiAnimator->IsPlaying(inAnim))
                    SetState(transformedTime > 0 ? TransformState::Transformed : TransformState::OutTrans);
                break;
            case TransformState::Transformed:
                if (m_timer <= 0) SetState(TransformState::OutTrans);
                break;
            case TransformState::OutTrans:
                if (shadowSupport == ShadowSupport::Fade) WithAlpha();
                ChangeFormHalfway(false);
                // Repeated each frame, so that the gun is hidden again should something show it
                // during the clip.
                if (m_aiShooter) ToggleGun();
                if (m_aiAnimator->IsPlaying(outAnim)) break;
                // Going to None runs the end of OutTrans: shader, shadow, collisions and gun are
                // restored and a shot still due is fired before the attack reports itself
                // finished.
                SetState(TransformState::None);
                return ContinuousBehaviorResult::Finished;
        }
        return ContinuousBehaviorResult::Continue;
    }

    // Restores things by itself instead of going through SetState, so an interruption doesn't set
    // off a shot that was still due.
    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        // SetForm acts on this side alone, unlike ChangeForm, which also tells the peer.
        SetForm(false);
        if (m_aiShooter) m_aiShooter->ToggleGunAndHandRenderers(true, kReason);
        // Just the last pattern started is kept in m_bulletSource, so earlier ones aren't stopped
        // from here.
        if (m_bulletSource && !m_bulletSource->IsEnded()) m_bulletSource->ForceStop();
        // Needs to know the state the attack was in, so m_state may be reset only further down.
        if (setTransformAnimAsBaseState && m_state == TransformState::Transformed) m_aiAnimator->ClearBaseAnim();
        for (const std::string& animation : {inAnim, transformedAnim, outAnim})
            if (!animation.empty()) m_aiAnimator->EndAnimationIf(animation);
        m_blendShader.Restore(*m_aiActor);
        if (shadowSupport == ShadowSupport::Animate) m_shadow.ShowEndOf(shadowOutAnim);
        if (shadowSupport == ShadowSupport::Fade) m_shadow.SetAlpha(1);
        SetIsGone(false);
        m_state = TransformState::None;
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    // The steps of an attack that the other peer repeats by their names.

    void UseSkill3() {
        TellPeer<&TransformBehavior::UseSkill3>();
        m_shadow.Find(*m_aiActor);
    }
    void RendererChange() {
        TellPeer<&TransformBehavior::RendererChange>();
        m_blendShader.Apply(*m_aiActor);
    }
    void RendererChange2() {
        TellPeer<&TransformBehavior::RendererChange2>();
        m_blendShader.Restore(*m_aiActor);
    }
    void UseSkill6() {
        TellPeer<&TransformBehavior::UseSkill6>();
        // The shadow's clip gets the length of the body's current clip, so inAnim must have been
        // started before this is called.
        if (shadowSupport == ShadowSupport::Animate) m_shadow.Play(shadowInAnim, m_aiAnimator->CurrentClipLength());
    }
    void WithAlpha2() {
        TellPeer<&TransformBehavior::WithAlpha2>();
        // At progress 0.25 the shadow is at 0.75, and it has faded out when the clip ends.
        m_shadow.SetAlpha(1 - m_aiAnimator->CurrentClipProgress());
    }
    void WithAlpha() {
        TellPeer<&TransformBehavior::WithAlpha>();
        // The reverse of WithAlpha2: progress 0.25 gives an alpha of 0.25, and the shadow is whole
        // again at the end.
        m_shadow.SetAlpha(m_aiAnimator->CurrentClipProgress());
    }
    void UseSkill4() {
        TellPeer<&TransformBehavior::UseSkill4>();
        SetInvulnerable(false);
    }
    void UseSkill5() {
        TellPeer<&TransformBehavior::UseSkill5>();
        SetInvulnerable(true);
    }
    void ToggleGun() {
        TellPeer<&TransformBehavior::ToggleGun>();
        // Neither this nor ToggleGun2 checks m_aiShooter, so the caller has to know that there is
        // one.
        m_aiShooter->ToggleGunAndHandRenderers(false, kReason);
    }
    void ToggleGun2() {
        TellPeer<&TransformBehavior::ToggleGun2>();
        m_aiShooter->ToggleGunAndHandRenderers(true, kReason);
    }
    void ShootBullet1() {
        TellPeer<&TransformBehavior::ShootBullet1>();
        Shoot(inBulletScript);
    }
    void ShootBullet2() {
        TellPeer<&TransformBehavior::ShootBullet2>();
        Shoot(transformedBulletScript);
    }
    void ShootBullet3() {
        TellPeer<&TransformBehavior::ShootBullet3>();
        Shoot(outBulletScript);
    }

private:
    // Marks this behavior's hold on the gun and on vulnerability. The call that takes something
    // away and the one that gives it back must use the same text.
    static inline const std::string kReason = "TransformBehavior";

    // EndState must run first: it fires the old phase's pattern by the old m_state, and the Begin
    // methods then set m_shouldFire afresh. Assigning m_state earlier would fire the wrong pattern
    // and undo the wrong phase.
    void SetState(TransformState state) {
        EndState();
        m_state = state;
        m_hasTransitioned = false;
        if (state == TransformState::InTrans) BeginInTrans();
        if (state == TransformState::Transformed) BeginTransformed();
        if (state == TransformState::OutTrans) BeginOutTrans();
    }

    void BeginInTrans() {
        // A phase without a script has nothing due, so neither the event nor the end of the phase
        // fires.
        m_shouldFire = !inBulletScript.IsNull();
        if (requiresTransparency) RendererChange();
        m_aiAnimator->PlayUntilCancelled(inAnim, true);
        UseSkill6();
        m_aiActor->ClearPath();
        if (m_aiShooter) ToggleGun();
    }

    void BeginTransformed() {
        // Upkeep counts this down, and ContinuousUpdate leaves the state once it is used up.
        m_timer = transformedTime;
        m_shouldFire = !transformedBulletScript.IsNull();
        if (!transformedAnim.empty()) m_aiAnimator->PlayUntilCancelled(transformedAnim);
        if (setTransformAnimAsBaseState) m_aiAnimator->SetBaseAnim(transformedAnim);
        if (goneWhileTransformed) SetIsGone(true);
        // Must follow the setting of m_shouldFire, which it takes and clears; a later event or the
        // end of the phase then finds nothing due.
        if (transformFireImmediately) FireWhatIsDue();
    }

    void BeginOutTrans() {
        m_shouldFire = !outBulletScript.IsNull();
        m_aiAnimator->PlayUntilFinished(outAnim, true);
        if (shadowSupport == ShadowSupport::Animate) m_shadow.Play(shadowOutAnim, m_aiAnimator->CurrentClipLength());
        if (m_aiShooter) ToggleGun();
    }

    // Also runs with None when an attack begins. If the last run was cut short with a shot due,
    // FireWhatIsDue clears that leftover without firing, as no pattern belongs to None.
    void EndState() {
        if (m_state == TransformState::Transformed) {
            if (setTransformAnimAsBaseState) m_aiAnimator->ClearBaseAnim();
            if (!transformedAnim.empty()) m_aiAnimator->EndAnimationIf(transformedAnim);
        } else if (m_state == TransformState::OutTrans) {
            if (requiresTransparency) RendererChange2();
            if (shadowSupport == ShadowSupport::Fade) m_shadow.SetAlpha(1);
            if (goneWhileTransformed) SetIsGone(false);
            if (m_aiShooter) ToggleGun2();
        }
        FireWhatIsDue();
        // A backstop for ChangeFormHalfway: if no frame fell in the second half of the clip, the
        // form still changes by its end. If it has changed already, SetInvulnerable sees the same
        // value and does nothing.
        if (m_state == TransformState::InTrans) ChangeForm(true);
        if (m_state == TransformState::OutTrans) ChangeForm(false);
    }

    // The event "fire" counts in whichever phase it comes, the collider events just during the two
    // changes of form.
    void HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        const std::string& event = clip->GetFrame(frame).eventInfo;
        if (event == "fire") FireWhatIsDue();
        if (m_state != TransformState::InTrans && m_state != TransformState::OutTrans) return;
        if (event == "collider_on") SetIsGone(false);
        if (event == "collider_off") SetIsGone(true);
    }

    // Taking the flag and clearing it in one step allows at most one shot per phase, however many
    // "fire" events the clips hold.
    void FireWhatIsDue() {
        if (!std::exchange(m_shouldFire, false)) return;
        if (m_state == TransformState::InTrans) ShootBullet1();
        if (m_state == TransformState::Transformed) ShootBullet2();
        if (m_state == TransformState::OutTrans) ShootBullet3();
    }
    void Shoot(const BulletScriptSelector& script) {
        m_bulletSource = BulletScriptSource::Run(shootPoint, m_aiActor->bulletBank(), script);
    }

    // The two flags are opposites and move together, so a body marked gone also stops colliding,
    // and collides again when it returns.
    void SetIsGone(bool value) const {
        m_aiActor->IsGone = value;
        m_aiActor->specRigidbody()->CollideWithOthers = !value;
    }

    // --- What may hurt it ---

    bool IsInvulnerable(bool isTransformed) const {
        // WhileTransformed gives true for the transformed form and false for the other,
        // WhileNotTransformed the reverse. None equals neither value and gives false for both.
        return invulnerabilityMode ==
               (isTransformed ? Invulnerability::WhileTransformed : Invulnerability::WhileNotTransformed);
    }
    void SetForm(bool isTransformed) {
        if (invulnerabilityMode != Invulnerability::None) SetInvulnerable(IsInvulnerable(isTransformed));
    }
    void ChangeForm(bool isTransformed) {
        if (invulnerabilityMode == Invulnerability::None) return;
        if (IsInvulnerable(isTransformed))
            UseSkill5();
        else
            UseSkill4();
    }
    void ChangeFormHalfway(bool isTransformed) {
        // Exactly half isn't enough: 0.5 still waits, 0.51 changes the form. The flag then holds
        // until SetState clears it for the next phase.
        if (m_hasTransitioned || m_aiAnimator->CurrentClipProgress() <= 0.5f) return;
        m_hasTransitioned = true;
        ChangeForm(isTransformed);
    }

    void SetInvulnerable(bool value) {
        // Nothing below runs unless the value really changes, so callers may repeat it freely.
        if (std::exchange(m_isInvulnerable, value) == value) return;
        // The two colliders trade places: while invulnerable the hitbox is off and the blocker on.
        // Either may be missing.
        if (m_enemyHitbox) m_enemyHitbox->Enabled = !value;
        m_aiActor->healthHaver()->SetIsVulnerable(!value, kReason);
        if (m_bulletBlocker) m_bulletBlocker->Enabled = value;
        // A dead body keeps the reflection it had.
        if (!reflectBullets || m_aiActor->healthHaver()->IsDead()) return;
        SpeculativeRigidbody* body = m_aiActor->specRigidbody();
        body->ReflectProjectiles = body->ReflectBeams = value;
        // The normal points from the blocker's centre to the contact: centre (2, 2) and contact
        // (5, 2) give (1, 0). The blocker is captured by value, so the function doesn't depend on
        // this behavior, and it stays set when reflection is turned off.
        if (value && m_bulletBlocker)
            body->ReflectProjectilesNormalGenerator =
                body->ReflectBeamsNormalGenerator = [blocker = m_bulletBlocker](Vector2 contact, Vector2) {
                    return (contact - blocker->UnitCenter()).Normalized();
                };
    }

    TransformState m_state = TransformState::None;
    ActorShadow m_shadow;
    BlendShader m_blendShader;
    Ref<BulletScriptSource> m_bulletSource;
    Ref<PixelCollider> m_enemyHitbox;
    Ref<PixelCollider> m_bulletBlocker;
    float m_timer = 0;
    // True from the start of a phase that has a pattern until that pattern is fired.
    bool m_shouldFire = false;
    bool m_isInvulnerable = false;
    bool m_hasTransitioned = false;
};
CLASS(TransformBehavior, BasicAttackBehavior, invulnerabilityMode, reflectBullets, transformedTime,
      goneWhileTransformed, Uninterruptible, shootPoint, inBulletScript, transformedBulletScript,
      transformFireImmediately, outBulletScript, inAnim, transformedAnim, outAnim, setTransformAnimAsBaseState,
      requiresTransparency, shadowSupport, shadowInAnim, shadowOutAnim);

// Throws off its disguise, once. Until then nobody is hurt by its touch.
class MimicAwakenBehavior : public BasicAttackBehavior {
public:
    std::string awakenAnim;
    Ref<GameObject> ShootPoint;
    BulletScriptSelector BulletScript;  // at the event "fire" of that animation

    void Start() override {
        BasicAttackBehavior::Start();
        m_aiAnimator->spriteAnimator()->AnimationEventTriggered.Add<&MimicAwakenBehavior::HandleAnimationEvent>(this);
    }

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        // Until the awakening is over both values are written again at each Upkeep, so a touch
        // damage set elsewhere lasts no longer than that.
        if (m_hasFired) return;
        m_aiActor->SetHasBeenEngaged(true);
        m_aiActor->CollisionDamage = 0;
    }

    BehaviorResult Update() override {
        constexpr float kDown = -90;
        BehaviorResult result = BasicAttackBehavior::Update();
        // After the one awakening, Update just passes on the result of the base class.
        if (result != BehaviorResult::Continue || m_hasFired || !IsReady()) return result;
        // Faces down and stays so during the animation; a wall mimic keeps the direction it has.
        if (!m_aiActor->GetComponent<WallMimicController>()) {
            m_aiAnimator->LockFacingDirection = true;
            m_aiAnimator->SetFacingDirection(kDown);
        }
        m_aiActor->ClearPath();
        m_aiAnimator->PlayUntilFinished(awakenAnim, true);
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        return m_aiAnimator->IsPlaying(awakenAnim) ? ContinuousBehaviorResult::Continue
                                                   : ContinuousBehaviorResult::Finished;
    }

    // Ends the disguise whether or not the event "fire" came. Setting m_hasFired also keeps Upkeep
    // from putting the touch damage back to 0, and without the listener a later clip can't shoot
    // again.
    void EndContinuousUpdate() override {
        constexpr float kDamage = 0.5f, kWeight = 35;
        BasicAttackBehavior::EndContinuousUpdate();
        m_aiAnimator->LockFacingDirection = false;
        m_aiActor->CollisionDamage = kDamage;
        m_aiActor->knockbackDoer()->weight = kWeight;
        m_hasFired = true;
        m_aiAnimator->spriteAnimator()->AnimationEventTriggered.Remove<&MimicAwakenBehavior::HandleAnimationEvent>(
            this);
    }

    void ShootBulletScript() {
        TellPeer<&MimicAwakenBehavior::ShootBulletScript>();
        BulletScriptSource::Run(ShootPoint, m_aiActor->bulletBank(), BulletScript);
    }

private:
    void HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        if (BulletScript.IsNull() || clip->GetFrame(frame).eventInfo != "fire") return;
        // The side that repeats the host gets the shot through TellPeer, so shooting here as well
        // would double it.
        if (!RepeatsHost()) ShootBulletScript();
    }

    bool m_hasFired = false;
};
CLASS(MimicAwakenBehavior, BasicAttackBehavior, awakenAnim, ShootPoint, BulletScript);
