/*
 * Holds the dragon's throwing attacks, all built on one sequence. After a delay Swing starts the
 * arm and hand, a "fire" event in the hand's animation calls Release, and the attack is finished
 * when the clips have ended. The derived classes decide what is released, a bullet pattern or a
 * knife, and one of them adds a second arm. Their public steps tell the other peer as they run,
 * which is why Swing and Release only forward to them.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "ai/LongAttack.h"
#include "bosses/dragon/VivOdiArmController.h"
#include "bosses/dragon/VivOdiController.h"
#include "bosses/dragon/VivOdiKnifeController.h"
#include "bosses/dragon/VivOdiLimb.h"
#include "bulletscript/BulletScriptSource.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/anim/EngineAnimation.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

// An arm of the dragon swings, and on a certain frame of the hand's animation something leaves it. The steps that the
// other peer repeats are named by the derived classes.
class VivOdiThrowBehavior : public LongAttack {
public:
    // In seconds, before the swing. At zero or less the swing begins within BeginAttack itself.
    float delay = 0;
    Ref<GameObject> ShootPoint;
    Ref<EngineAnimation> mavroAnimation;  // moves the arm
    std::string mavroShootAnim;
    Ref<AIAnimator> aiAnimator;  // draws the hand
    std::string aiShootAnim;

    void Start() override {
        BasicAttackBehavior::Start();
        m_vivodi = m_aiActor->GetComponent<VivOdiController>();
        // The hand's animation is what triggers Release, so without a hand the arm swings and
        // nothing leaves it.
        if (aiAnimator)
            aiAnimator->spriteAnimator()->AnimationEventTriggered.Add<&VivOdiThrowBehavior::AnimationEventTriggered>(
                this);
    }

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        DecrementTimer(m_timer);
    }

    void BeginAttack() override {
        m_timer = delay;
        m_isAttacking = false;
        if (delay <= 0) Swing();
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // Once the swing has begun, only the clips matter. Before that the timer does, and Swing
        // is called in the first update that finds it run out.
        if (m_isAttacking)
            return IsSwinging() ? ContinuousBehaviorResult::Continue : ContinuousBehaviorResult::Finished;
        if (m_timer <= 0) Swing();
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        // Also reached when the attack is broken off in the middle, so the arm is put into the
        // clip's last pose and not left halfway.
        Rest({mavroAnimation, aiAnimator}, mavroShootAnim);
        m_isAttacking = false;
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

protected:
    // An override has to get to PlaySwing, which sets m_isAttacking; otherwise ContinuousUpdate
    // would call Swing again at each update.
    virtual void Swing() = 0;
    virtual void Release() = 0;

    virtual bool IsSwinging() { return VivOdiLimb{mavroAnimation, aiAnimator}.IsPlaying(mavroShootAnim, aiShootAnim); }

    void PlaySwing() {
        VivOdiLimb{mavroAnimation, aiAnimator}.Play(mavroShootAnim, aiShootAnim);
        m_isAttacking = true;
    }

    // Without an arm there is no controller either, and only the hand's animation is ended.
    static void Rest(VivOdiLimb limb, const std::string& clip) {
        if (VivOdiArmController* arm = limb.Rest(clip)) arm->UnclipHandSprite();
    }

    Ref<VivOdiController> m_vivodi;
    float m_timer = 0;  // until the next stage
    bool m_isAttacking = false;

private:
    void AnimationEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        // The hand may be animated by other attacks too, so events count only during this one's
        // swing. A peer that repeats the host is told of the release by the step itself, and would
        // release twice if it also followed its own animation.
        if (m_isAttacking && !RepeatsHost() && clip->GetFrame(frame).eventInfo == "fire") Release();
    }
};
CLASS(VivOdiThrowBehavior, LongAttack, delay, ShootPoint, mavroAnimation, mavroShootAnim, aiAnimator, aiShootAnim);

// Begins a pattern, while the head may look at a certain place.
class VivOdiLaunchBehavior : public VivOdiThrowBehavior {
public:
    BulletScriptSelector BulletScript;
    bool overrideHeadPosition = false;
    float headPosition = 0;  // from the middle of the body

    void Fire() {
        TellPeer<&VivOdiLaunchBehavior::Fire>();
        m_bulletSource = BulletScriptSource::Run(ShootPoint, m_aiActor->bulletBank(), BulletScript);
    }

    void EndContinuousUpdate() override {
        // The pattern does not outlive the attack: whatever it has not yet done when the clips end
        // is dropped.
        if (m_bulletSource) m_bulletSource->ForceStop();
        if (overrideHeadPosition) m_vivodi->OverrideTargetX.reset();
        VivOdiThrowBehavior::EndContinuousUpdate();
    }

protected:
    void Release() override { Fire(); }

    void PlayLaunch() {
        PlaySwing();
        // Holds until EndContinuousUpdate resets it under the same condition, after which the head
        // is free again.
        if (overrideHeadPosition) m_vivodi->OverrideTargetX = headPosition;
    }

private:
    Ref<BulletScriptSource> m_bulletSource;
};
CLASS(VivOdiLaunchBehavior, VivOdiThrowBehavior, BulletScript, overrideHeadPosition, headPosition);

class VivOdiRPGBehavior : public VivOdiLaunchBehavior {
public:
    // A step of its own, so that the peer has something to repeat; the rest is in the base
    // classes.
    void StartThrow() {
        TellPeer<&VivOdiRPGBehavior::StartThrow>();
        PlayLaunch();
    }

protected:
    void Swing() override { StartThrow(); }
};
CLASS(VivOdiRPGBehavior, VivOdiLaunchBehavior);

// The other arm follows after a while.
class VivOdiGrenadeBehavior : public VivOdiLaunchBehavior {
public:
    // Counted from the first swing and not from the start of the attack: with a delay of 0.5 and a
    // delay2 of 1, the arms move at 0.5 and 1.5 seconds.
    float delay2 = 0;
    Ref<EngineAnimation> mavroAnimation2;
    std::string mavroShootAnim2;
    // This class adds no handler for the second hand; the launch hangs on the "fire" event of the
    // first.
    Ref<AIAnimator> aiAnimator2;
    std::string aiShootAnim2;

    ContinuousBehaviorResult ContinuousUpdate() override {
        // There are three stages. Before the first swing and after the second the base class
        // decides; in between, only the timer for the second arm counts, even if the first arm has
        // already come to rest.
        if (!m_isAttacking || m_isAttacking2) return VivOdiLaunchBehavior::ContinuousUpdate();
        if (m_timer <= 0) StartAttack2();
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        VivOdiLaunchBehavior::EndContinuousUpdate();
        Rest({mavroAnimation2, aiAnimator2}, mavroShootAnim2);
        m_isAttacking2 = false;
    }

    void StartAttack() {
        TellPeer<&VivOdiGrenadeBehavior::StartAttack>();
        PlayLaunch();
        // The timer that counted down to the first swing is free by now and is used again for the
        // second.
        m_timer = delay2;
        m_isAttacking2 = false;
        // The second swing is played directly and not through StartAttack2, because a peer that
        // repeats StartAttack gets here by itself and would otherwise be told twice.
        if (delay2 <= 0) PlaySecondSwing();
    }
    void StartAttack2() {
        TellPeer<&VivOdiGrenadeBehavior::StartAttack2>();
        PlaySecondSwing();
    }
    // Whether both arms have come to rest.
    bool UseSkill() {
        TellPeer<&VivOdiGrenadeBehavior::UseSkill>();
        // The base version is named outright: a plain IsSwinging would come back to the override
        // below, which calls this method, and never end.
        return !VivOdiLaunchBehavior::IsSwinging() &&
               !VivOdiLimb{mavroAnimation2, aiAnimator2}.IsPlaying(mavroShootAnim2, aiShootAnim2);
    }

protected:
    void Swing() override { StartAttack(); }
    // Asked at each update of the last stage, so the attack ends only when the slower arm is done.
    bool IsSwinging() override { return !UseSkill(); }

private:
    void PlaySecondSwing() {
        VivOdiLimb{mavroAnimation2, aiAnimator2}.Play(mavroShootAnim2, aiShootAnim2);
        m_isAttacking2 = true;
    }

    bool m_isAttacking2 = false;
};
CLASS(VivOdiGrenadeBehavior, VivOdiLaunchBehavior, delay2, mavroAnimation2, mavroShootAnim2, aiAnimator2, aiShootAnim2);

// Throws a knife, which comes alive where it sticks. There is one at a time.
class VivOdiThrowKnifeBehavior : public VivOdiThrowBehavior {
public:
    float angle = 0;

    // The arm's clip tells one such behaviour from another; when it has no name, the name of the
    // hand's object takes its place.
    std::string AdditionalContrastParameter() const override {
        return mavroShootAnim.empty() && aiAnimator ? aiAnimator->gameObject()->Name() : mavroShootAnim;
    }
    bool IsOverridable() const override { return false; }
    // Looks through all the active enemies of the room, so a knife that is still there holds back
    // the next throw whichever arm threw it.
    bool IsReady() override {
        return VivOdiThrowBehavior::IsReady() &&
               std::ranges::none_of(m_aiActor->parentRoom->GetActiveEnemies(RoomHandler::ActiveEnemyType::All),
                                    [](const AIActor* enemy) { return VivOdiKnifeController::IsKnife(enemy); });
    }

    void StartThrow() {
        TellPeer<&VivOdiThrowKnifeBehavior::StartThrow>();
        PlaySwing();
    }
    // The projectile comes from the dragon's own bullet bank, under the name "knife", and leaves
    // ShootPoint at the fixed angle, whatever the target does.
    void UseSkill() {
        TellPeer<&VivOdiThrowKnifeBehavior::UseSkill>();
        m_vivodi->bulletBank()->CreateProjectileFromBank(ShootPoint->transform()->Position(), angle, "knife");
    }

protected:
    void Swing() override { StartThrow(); }
    void Release() override { UseSkill(); }
};
CLASS(VivOdiThrowKnifeBehavior, VivOdiThrowBehavior, angle);
