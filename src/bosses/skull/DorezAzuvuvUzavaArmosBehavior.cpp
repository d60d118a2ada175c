/*
 * Runs a timed attack in which the skull moves along a turning heading and shoots at marked
 * animation frames. UseSkill sets the timer and the first heading, ContinuousUpdate turns the
 * heading through UseSkill2 until Upkeep has run the timer down, and EndContinuousUpdate gives the
 * velocity back. Shots come by a separate way, from AnimEventTriggered, and m_isRunning ties them
 * to the attack.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "ai/LongAttack.h"
#include "bulletscript/BulletScriptSource.h"
#include "core/OrvikMathCollege.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

// The skull drifts in circles, and pounds the floor on its way.
class DorezAzuvuvUzavaArmosBehavior : public LongAttack {
public:
    Ref<GameObject> shootPoint;
    BulletScriptSelector bulletScript;
    float time = 8;
    float speed = 6;
    float startingAngle = -90;
    // With speed 6, -180 makes a clockwise circle in 2 seconds, about 1.9 units in radius, so 8
    // seconds hold four circles.
    float rotationSpeed = -180;  // degrees a second
    std::string armosAnim;

    void Start() override {
        BasicAttackBehavior::Start();
        m_aiAnimator->spriteAnimator()->AnimationEventTriggered.Add<&DorezAzuvuvUzavaArmosBehavior::AnimEventTriggered>(
            this);
    }

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        DecrementTimer(m_timer);
    }

    void BeginAttack() override { UseSkill(); }

    ContinuousBehaviorResult ContinuousUpdate() override {
        if (m_timer <= 0) return ContinuousBehaviorResult::Finished;
        UseSkill2();
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        m_isRunning = false;
        m_aiAnimator->EndAnimationIf(armosAnim);  // its clip has no end of its own
        m_updateEveryFrame = false;
        m_aiActor->BehaviorOverridesVelocity = false;
        UpdateCooldowns();
    }

    // --- The steps that the other peer repeats by their names ---

    void UseSkill() {
        TellPeer<&DorezAzuvuvUzavaArmosBehavior::UseSkill>();
        m_aiAnimator->PlayUntilFinished(armosAnim);
        m_isRunning = true;
        m_timer = time;
        m_aiActor->ClearPath();
        m_currentAngle = startingAngle;
        Drift();
    }

    void UseSkill2() {
        TellPeer<&DorezAzuvuvUzavaArmosBehavior::UseSkill2>();
        // The clamp folds the angle back into one turn: from -170, a step of -18 gives -188, which
        // becomes 172.
        m_currentAngle = OrvikMathCollege::ClampAngle180(m_currentAngle + rotationSpeed * m_aiActor->LocalDeltaTime());
        Drift();
    }

    void ShootBulletScript() {
        TellPeer<&DorezAzuvuvUzavaArmosBehavior::ShootBulletScript>();
        BulletScriptSource::Run(shootPoint, m_aiActor->bulletBank(), bulletScript);
    }

private:
    void Drift() const {
        m_aiActor->BehaviorOverridesVelocity = true;
        m_aiActor->BehaviorVelocity = OrvikMathCollege::DegreesToVector(m_currentAngle, speed);
    }

    void AnimEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        // The listener stays on the animator between attacks, so m_isRunning drops events from
        // outside this one. A peer that repeats the host doesn't shoot from here, since it is told
        // of ShootBulletScript and would fire twice.
        if (m_isRunning && !RepeatsHost() && clip->GetFrame(frame).eventInfo == "fire") ShootBulletScript();
    }

    bool m_isRunning = false;
    float m_timer = 0;
    float m_currentAngle = 0;
};
CLASS(DorezAzuvuvUzavaArmosBehavior, LongAttack, shootPoint, bulletScript, time, speed, startingAngle, rotationSpeed,
      armosAnim);
