/*
 * Holds two attacks in which a hand of the dragon fires a gun: a list of single pistol shots, and
 * one burst from a machine pistol. Each is a small state machine that BeginAttack starts,
 * ContinuousUpdate advances and EndContinuousUpdate clears up, also when the attack is broken off.
 * SetState runs the steps that belong to leaving and entering a state, and these steps are passed
 * on to the other peer. Where a peer repeats the host, it doesn't act on the animations' fire
 * events itself, because the shooting reaches it as a step of its own.
 */
#include "bosses/dragon/VivOdiGunBehaviors.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/LongAttack.h"
#include "bosses/dragon/VivOdiArmController.h"
#include "bosses/dragon/VivOdiLimb.h"
#include "bulletscript/BulletScriptSource.h"
#include "engine/anim/EngineAnimation.h"
#include "guikit/qvStringExtensions.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

// The dragon's hands fire guns. The public methods without arguments are the steps that the other peer repeats.

ENUM(VivOdiGlockBehaviorHandState, None = 0, Intro = 1, In = 2, MoveToOut = 3, Out = 4, MoveToIn = 5, Outro = 6);
// Out and In are fixed for a shot; Aim is settled by HandleAim from where the target stands at
// that moment.
ENUM(VivOdiGlockBehaviorFacingDirection, Out = 0, In = 1, Aim = 2);

// One shot: the wait in seconds before aiming, the way the hand has to point, and the pattern it
// fires.
struct VivOdiGlockBehaviorGlockAttack {
    float preDelay = 0;
    VivOdiGlockBehaviorFacingDirection dir = VivOdiGlockBehaviorFacingDirection::Out;
    BulletScriptSelector bulletScript;
};
RECORD(VivOdiGlockBehaviorGlockAttack, preDelay, dir, bulletScript);

// One hand fires a pistol, shot by shot. It points away from the body or towards it.
class VivOdiGlockBehavior : public LongAttack {
public:
    using HandState = VivOdiGlockBehaviorHandState;
    using FacingDirection = VivOdiGlockBehaviorFacingDirection;
    using GlockAttack = VivOdiGlockBehaviorGlockAttack;

    Ref<GameObject> shootPoint;
    Ref<EngineAnimation> mavroAnimation;  // moves the arm
    Ref<AIAnimator> aiAnimator;           // draws the hand
    // Fired in this order, one at a time; m_attackIndex walks through the list.
    std::vector<GlockAttack> attacks;

    std::string AdditionalContrastParameter() const override { return aiAnimator->gameObject()->Name(); }
    bool IsOverridable() const override { return false; }

    void Start() override {
        BasicAttackBehavior::Start();
        aiAnimator->spriteAnimator()->AnimationEventTriggered.Add<&VivOdiGlockBehavior::AnimationEventTriggered>(this);
        // The side comes from the object's name alone: any name without "left" in it counts as the
        // right hand. The prefix then selects the arm's clips, for example "VivOdiLeft" +
        // "GlockDraw".
        m_facingLeft = Contains(aiAnimator->gameObject()->Name(), "left", true);
        m_mavroAnimPrefix = m_facingLeft ? "VivOdiLeft" : "VivOdiRight";
    }

    void BeginAttack() override { SetState(HandState::Intro); }

    // A drawn pistol starts out pointing outward. From there the hand moves between Out and In
    // through the two flips, and shots are handled only while it rests in one of them. The attack
    // finishes by itself only through Outro.
    ContinuousBehaviorResult ContinuousUpdate() override {
        switch (m_state) {
            case HandState::None: break;
            case HandState::Intro:
                if (aiAnimator->IsPlaying("glock_draw")) break;
                // Has to come before AdvanceAttack: a first shot without delay is aimed there at
                // once, and HandleAim can turn the hand only from Out or In.
                SetState(HandState::Out);
                AdvanceAttack();
                break;
            case HandState::In:
            case HandState::Out: UpdateShot(); break;
            case HandState::MoveToOut:
                if (!aiAnimator->IsPlaying("glock_flip_out")) SetState(HandState::Out);
                break;
            case HandState::MoveToIn:
                if (!aiAnimator->IsPlaying("glock_flip_in")) SetState(HandState::In);
                break;
            case HandState::Outro:
                if (!aiAnimator->IsPlaying("glock_putaway")) return ContinuousBehaviorResult::Finished;
                break;
        }
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        // Comes before m_isShooting is cleared, because UseSkill5, which runs on leaving In or
        // Out, stops the pattern only while that flag is set. The ForceStop below also covers the
        // other states and a pattern that has outlived its shot's animation.
        SetState(HandState::None);
        m_isShooting = false;
        if (m_bulletSource) m_bulletSource->ForceStop();
        if (VivOdiArmController* arm = Limb().Rest(m_mavroAnimPrefix + "GlockPutAway")) arm->SetClipArmSprites(true);
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    void UseSkill() {
        TellPeer<&VivOdiGlockBehavior::UseSkill>();
        // One before the first shot, so that the first increment lands on 0, in AdvanceAttack here
        // and in Fire on the peer that repeats the steps.
        m_attackIndex = -1;
        m_pointsOut = true;
        Limb().Play(m_mavroAnimPrefix + "GlockDraw", "glock_draw");
    }
    void UseSkill2() {
        TellPeer<&VivOdiGlockBehavior::UseSkill2>();
        // Changes as the flip begins, while m_state reaches Out only when it ends. The step sets
        // it itself, so a peer that only repeats steps picks the right firing animation too.
        m_pointsOut = true;
        Limb().Play(m_mavroAnimPrefix + "GlockFlipOut", "glock_flip_out");
    }
    void UseSkill3() {
        TellPeer<&VivOdiGlockBehavior::UseSkill3>();
        m_pointsOut = false;
        Limb().Play(m_mavroAnimPrefix + "GlockFlipIn", "glock_flip_in");
    }
    void UseSkill4() {
        TellPeer<&VivOdiGlockBehavior::UseSkill4>();
        Limb().Play(m_mavroAnimPrefix + "GlockPutAway", "glock_putaway");
    }
    void UseSkill5() {
        TellPeer<&VivOdiGlockBehavior::UseSkill5>();
        // Breaks off only a shot whose animation is still running. UpdateShot clears m_isShooting
        // once that is over, so the pattern of a finished shot goes on while the hand flips for
        // the next one.
        if (m_isShooting && m_bulletSource) m_bulletSource->ForceStop();
    }
    void UseSkill8() {
        TellPeer<&VivOdiGlockBehavior::UseSkill8>();
        if (mavroAnimation) mavroAnimation->Play(m_mavroAnimPrefix + "GlockPutAway");
    }

    // Turns the hand for the coming shot if it points the wrong way. A flip leaves Out or In, so
    // UpdateShot rests until the flip is over and then fires, the delay being used up. An Aim shot
    // without a target keeps the direction the hand has.
    void HandleAim() {
        TellPeer<&VivOdiGlockBehavior::HandleAim>();
        if (!HasShot()) return;
        const FacingDirection direction = attacks[m_attackIndex].dir;
        if (direction == FacingDirection::Aim && !m_aiActor->TargetRigidbody()) return;
        // For an Aim shot of the right hand, a target 15 units to the right asks for Out; one 5
        // units to the right, or anywhere to the left, asks for In.
        const bool pointsOut =
            direction == FacingDirection::Out || (direction == FacingDirection::Aim && IsTargetOutside());
        if (pointsOut && m_state == HandState::In) SetState(HandState::MoveToOut);
        if (!pointsOut && m_state == HandState::Out) SetState(HandState::MoveToIn);
    }

    void Fire() {
        TellPeer<&VivOdiGlockBehavior::Fire>();
        // On the host AdvanceAttack has already chosen the shot. The repeating peer doesn't go
        // through UpdateShot's counting, so it counts the shots here: from -1 to 0 with the first.
        if (RepeatsHost()) ++m_attackIndex;
        // Set before the animation starts, because AnimationEventTriggered lets a "fire" frame
        // pass unheard while this is false.
        m_isShooting = true;
        aiAnimator->PlayUntilCancelled(FiringAnimation());
    }

    void ShootBulletScript() {
        TellPeer<&VivOdiGlockBehavior::ShootBulletScript>();
        if (HasShot())
            m_bulletSource =
                BulletScriptSource::Run(shootPoint, m_aiActor->bulletBank(), attacks[m_attackIndex].bulletScript);
    }

private:
    VivOdiLimb Limb() const { return {mavroAnimation, aiAnimator}; }
    // False before the first shot, after the last one, and throughout when the list is empty;
    // attacks may be indexed only when this is true.
    bool HasShot() const { return m_attackIndex >= 0 && m_attackIndex < static_cast<int>(attacks.size()); }
    const char* FiringAnimation() const { return m_pointsOut ? "glock_fire_out" : "glock_fire_in"; }

    // Tells whether the target is more than 12.5 units out on this hand's own side. With the
    // dragon at x = 40 and the target at 54, aside is 14: outside for the right hand, not for the
    // left, which would need less than -12.5. The caller must have made sure that there is a
    // target.
    bool IsTargetOutside() const {
        constexpr float kReach = 12.5f;
        const float aside = m_aiActor->TargetRigidbody()->UnitCenter().x - m_aiActor->specRigidbody()->UnitCenter().x;
        return m_facingLeft ? aside < -kReach : aside > kReach;
    }

    // Waits, aims, and fires; after the last shot the pistol goes away, for which it has to point outward.
    void UpdateShot() {
        if (!HasShot()) {
            // With the list used up, a hand in In flips outward first; on reaching Out it comes
            // through here again and goes to Outro. The index stays past the end meanwhile.
            SetState(m_state == HandState::Out ? HandState::Outro : HandState::MoveToOut);
        } else if (m_delayTimer > 0) {
            m_delayTimer -= m_deltaTime;
            // Reached once per shot, in the update that uses up the delay: 0.02 left less a step
            // of 0.03 gives -0.01, so the hand aims now and fires at the next update, or after the
            // flip.
            if (m_delayTimer <= 0) HandleAim();
        } else if (!m_isShooting) {
            Fire();
        } else if (!aiAnimator->IsPlaying(FiringAnimation())) {
            m_isShooting = false;
            AdvanceAttack();
        }
    }

    void AdvanceAttack() {
        ++m_attackIndex;
        if (!HasShot()) return;
        m_delayTimer = attacks[m_attackIndex].preDelay;
        // A shot without delay never enters the countdown in UpdateShot, so it is aimed here
        // instead.
        if (m_delayTimer <= 0) HandleAim();
    }

    // Asking for the present state does nothing, so no step is sent twice. The step for leaving
    // comes before those for entering; Out, In and None have none for entering.
    void SetState(HandState state) {
        if (m_state == state) return;
        if (m_state == HandState::In || m_state == HandState::Out) UseSkill5();
        m_state = state;
        if (state == HandState::Intro) UseSkill();
        if (state == HandState::MoveToOut) UseSkill2();
        if (state == HandState::MoveToIn) UseSkill3();
        if (state == HandState::Outro) {
            UseSkill4();
            UseSkill8();
        }
    }

    void AnimationEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        // Only the host's side acts on the frame marked "fire"; if the repeating peer did so too,
        // it would start the pattern a second time beside the ShootBulletScript step it is sent.
        if (m_isShooting && !RepeatsHost() && clip->GetFrame(frame).eventInfo == "fire") ShootBulletScript();
    }

    HandState m_state = HandState::None;
    float m_delayTimer = 0;
    int m_attackIndex = -1;  // of the shot; -1 before the first
    bool m_isShooting = false;
    bool m_pointsOut = true;
    bool m_facingLeft = false;
    std::string m_mavroAnimPrefix;
    Ref<BulletScriptSource> m_bulletSource;
};
CLASS(VivOdiGlockBehavior, LongAttack, shootPoint, mavroAnimation, aiAnimator, attacks);

// The pointer leads into the attack's own list, so it holds only as long as the attack lives and
// its shots aren't changed. A pistol without shots gives null, like any other attack.
const std::string* FirstPistolPattern(const AttackBehaviorBase* attack) {
    const auto* pistol = As<VivOdiGlockBehavior>(attack);
    return pistol && !pistol->attacks.empty() ? &pistol->attacks[0].bulletScript.scriptTypeName : nullptr;
}

ENUM(VivOdiMac10BehaviorHandShootState, None = 0, Intro = 1, Shooting = 2, Outro = 3);
// When the pattern begins: with the shooting, or when the hand's or a limb's animation says so.
ENUM(VivOdiMac10BehaviorFireType, Immediate = 0, spkAnimEvent = 1, MavroAnimEvent = 2);

// One hand empties a machine pistol while the arm moves it.
class VivOdiMac10Behavior : public LongAttack {
public:
    using HandShootState = VivOdiMac10BehaviorHandShootState;
    using FireType = VivOdiMac10BehaviorFireType;

    Ref<GameObject> ShootPoint;
    BulletScriptSelector BulletScript;
    FireType fireType = FireType::Immediate;
    Ref<EngineAnimation> mavroAnimation;
    std::string mavroIntroAnim;
    std::string mavroShootAnim;
    std::string mavroOutroAnim;
    Ref<AIAnimator> aiAnimator;
    bool useAnimationDirection = false;  // the arm's animation turns the hand
    std::string aiIntroAnim;
    std::string aiShootAnim;
    std::string aiOutroAnim;

    bool IsOverridable() const override { return false; }

    // Listens only to the animation that the fire type names. With Immediate neither handler is
    // added, so "fire" and "cease_fire" events have no effect.
    void Start() override {
        BasicAttackBehavior::Start();
        if (fireType == FireType::spkAnimEvent)
            aiAnimator->spriteAnimator()->AnimationEventTriggered.Add<&VivOdiMac10Behavior::spkAnimationEventTriggered>(
                this);
        if (fireType == FireType::MavroAnimEvent)
            m_behaviorSpeculator->AnimationEventTriggered.Add<&VivOdiMac10Behavior::MavroAnimationEventTriggered>(this);
    }

    void BeginAttack() override {
        SetState(HandShootState::Intro);
        UseSkill();
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // The state is tested first, so each of these questions, which are also steps for the
        // peer, is asked only in its own state. At most one change of state happens per update.
        if (m_state == HandShootState::Intro && UseSkill6()) {
            SetState(HandShootState::Shooting);
        } else if (m_state == HandShootState::Shooting) {
            // ShootBulletScript raises m_isShooting once it has started a pattern, which keeps
            // later updates of the same burst from starting another.
            if (fireType == FireType::Immediate && !m_isShooting) ShootBulletScript();
            if (UseSkill7()) SetState(HandShootState::Outro);
        } else if (m_state == HandShootState::Outro && UseSkill8()) {
            return ContinuousBehaviorResult::Finished;
        }
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        // Leaving Shooting stops the pattern through UseSkill2, and in None later animation events
        // are ignored. The ForceStop that follows is for an attack that ends in its intro or outro
        // with a pattern still running.
        SetState(HandShootState::None);
        if (m_bulletSource) m_bulletSource->ForceStop();
        if (VivOdiArmController* arm = Limb().Rest(mavroOutroAnim)) arm->ClipArmSprites();
        // Gives the hand back its usual way of facing, which UseSkill took from it for the length
        // of the attack.
        if (aiAnimator && useAnimationDirection) aiAnimator->UseAnimatedFacingDirection = false;
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    void UseSkill() {
        TellPeer<&VivOdiMac10Behavior::UseSkill>();
        if (aiAnimator && useAnimationDirection) aiAnimator->UseAnimatedFacingDirection = true;
    }
    void UseSkill2() {
        TellPeer<&VivOdiMac10Behavior::UseSkill2>();
        if (m_isShooting && m_bulletSource) m_bulletSource->ForceStop();
    }
    void UseSkill21() {
        TellPeer<&VivOdiMac10Behavior::UseSkill21>();
        if (mavroAnimation) mavroAnimation->Play(mavroIntroAnim);
    }
    void UseSkill22() {
        TellPeer<&VivOdiMac10Behavior::UseSkill22>();
        if (mavroAnimation) mavroAnimation->Play(mavroShootAnim);
    }
    void UseSkill23() {
        TellPeer<&VivOdiMac10Behavior::UseSkill23>();
        if (mavroAnimation) mavroAnimation->Play(mavroOutroAnim);
    }
    bool UseSkill6() {
        TellPeer<&VivOdiMac10Behavior::UseSkill6>();
        return !Limb().IsPlaying(mavroIntroAnim, aiIntroAnim);
    }
    bool UseSkill7() {
        TellPeer<&VivOdiMac10Behavior::UseSkill7>();
        return IsOver(mavroShootAnim, aiShootAnim);
    }
    bool UseSkill8() {
        TellPeer<&VivOdiMac10Behavior::UseSkill8>();
        return IsOver(mavroOutroAnim, aiOutroAnim);
    }
    void UseSkill12() {
        TellPeer<&VivOdiMac10Behavior::UseSkill12>();
        if (m_bulletSource) m_bulletSource->ForceStop();
    }
    void ShootBulletScript() {
        TellPeer<&VivOdiMac10Behavior::ShootBulletScript>();
        // Without a script m_isShooting stays false, and the arm and hand go through their motions
        // without a shot.
        if (BulletScript.IsNull()) return;
        m_bulletSource = BulletScriptSource::Run(ShootPoint, m_aiActor->bulletBank(), BulletScript);
        m_isShooting = true;
    }

private:
    VivOdiLimb Limb() const { return {mavroAnimation, aiAnimator}; }

    // Nobody waits for the end of a hand's animation that has none.
    bool IsOver(const std::string& armClip, const std::string& handAnimation) const {
        if (mavroAnimation && mavroAnimation->IsPlaying(armClip)) return false;
        if (!aiAnimator || !aiAnimator->IsPlaying(handAnimation)) return true;
        const spkSpriteAnimationClip* clip = aiAnimator->spriteAnimator()->currentClip;
        return clip && clip->wrapMode == spkSpriteAnimationClip::WrapMode::Loop;
    }

    void SetState(HandShootState state) {
        if (m_state == state) return;
        // Has to look at the old state, so it stands before the assignment; a pattern begun in
        // Shooting doesn't run on into the outro.
        if (m_state == HandShootState::Shooting) UseSkill2();
        m_state = state;
        if (state == HandShootState::Intro) UseSkill21();
        if (state == HandShootState::Shooting) UseSkill22();
        if (state == HandShootState::Outro) UseSkill23();
        // None has no animation of its own; without this test it would fall through to the
        // outro's.
        if (aiAnimator && state != HandShootState::None)
            aiAnimator->PlayUntilCancelled(state == HandShootState::Intro      ? aiIntroAnim
                                           : state == HandShootState::Shooting ? aiShootAnim
                                                                               : aiOutroAnim);
        // The flag may still be set from the attack before, as ending an attack doesn't clear it.
        // Left so, an Immediate burst would not fire.
        if (state == HandShootState::Shooting) m_isShooting = false;
    }

    void spkAnimationEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        // The hand's frames carry the same event words as the arm's clips, so both end in one
        // handler.
        MavroAnimationEventTriggered(clip->GetFrame(frame).eventInfo);
    }
    void MavroAnimationEventTriggered(const std::string& eventInfo) {
        // Drops events that come in after the attack has ended, and those on the repeating peer,
        // which is sent the resulting steps instead.
        if (RepeatsHost() || m_state == HandShootState::None) return;
        if (eventInfo == "fire") ShootBulletScript();
        if (eventInfo == "cease_fire" && m_bulletSource) UseSkill12();
    }

    HandShootState m_state = HandShootState::None;
    bool m_isShooting = false;
    Ref<BulletScriptSource> m_bulletSource;
};
CLASS(VivOdiMac10Behavior, LongAttack, ShootPoint, BulletScript, fireType, mavroAnimation, mavroIntroAnim,
      mavroShootAnim, mavroOutroAnim, aiAnimator, useAnimationDirection, aiIntroAnim, aiShootAnim, aiOutroAnim);
