/*
 * Runs a bullet script while the boss slides up and down to stay level with its target. Update
 * stops the boss, takes over its velocity and sets the aim timer; Fire starts the script, at once
 * or when that timer has run out. ContinuousUpdate then steers until the script ends, the target
 * is gone or an obstacle blocks the way. EndContinuousUpdate hands the velocity back, stops the
 * script and updates the cooldowns. Steering and obstacle check share WayToTarget, so both work
 * with the same vertical gap.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "ai/BasicAttackBehavior.h"
#include "bulletscript/BulletScriptSelector.h"
#include "bulletscript/BulletScriptSource.h"
#include "engine/math/Mathf.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"

// Keeps level with the target while a pattern runs, as long as nothing stands in the way.
class BossFinalConvictShootBehavior : public BasicAttackBehavior {
public:
    Ref<GameObject> shootPoint;
    BulletScriptSelector bulletScript;
    float maxMoveSpeed = 5;
    float moveAcceleration = 10;
    std::string anim;
    float aimTime = 0;  // until the first shot

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        DecrementTimer(m_aimTimer);
    }
    bool IsReady() override { return BasicAttackBehavior::IsReady() && !IsTargetUnreachable(); }
    bool IsOverridable() const override { return false; }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady() || !m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        m_aiActor->ClearPath();
        m_aiActor->BehaviorOverridesVelocity = true;
        m_aiActor->BehaviorVelocity = {};
        m_verticalVelocity = 0;
        if (!anim.empty()) m_aiAnimator->PlayUntilCancelled(anim);
        // Dropping the source of the last attack is what tells ContinuousUpdate that this one has
        // not fired yet.
        m_bulletSource = nullptr;
        m_aimTimer = aimTime;
        if (aimTime <= 0) Fire();
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // While aiming the boss stands still, because the velocity stays at the zero that Update
        // gave it.
        if (m_aimTimer > 0) return ContinuousBehaviorResult::Continue;
        if (!m_bulletSource && m_aiActor->TargetRigidbody()) Fire();
        // The target is tested first: if it vanished during the aiming, Fire was skipped and there
        // is no source to ask.
        if (!m_aiActor->TargetRigidbody() || m_bulletSource->IsEnded() || IsTargetUnreachable())
            return ContinuousBehaviorResult::Finished;
        constexpr float kFar = 5, kHurry = 1.5f;
        const float way = WayToTarget();
        // With the default speed of 5, a gap of 8 units allows 7.5 units a second and a gap of 4
        // allows 5. Once the gap is down to 5, the clamp below cuts a higher speed at once.
        const float limit = std::abs(way) > kFar ? maxMoveSpeed * kHurry : maxMoveSpeed;
        // The acceleration points at the target's level, so the boss brakes only after passing it.
        // At 10 units per second squared it needs half a second from rest to a speed of 5.
        m_verticalVelocity =
            Mathf::Clamp(m_verticalVelocity + Mathf::Sign(way) * moveAcceleration * m_deltaTime, -limit, limit);
        m_aiActor->BehaviorVelocity = {0, m_verticalVelocity};
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        m_aiActor->BehaviorOverridesVelocity = false;
        if (!anim.empty()) m_aiAnimator->EndAnimationIf(anim);
        if (m_bulletSource) m_bulletSource->ForceStop();
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    void Fire() {
        TellPeer<&BossFinalConvictShootBehavior::Fire>();
        m_bulletSource = BulletScriptSource::Run(shootPoint, m_aiActor->bulletBank(), bulletScript);
    }

private:
    float WayToTarget() const {
        return m_aiActor->TargetRigidbody()->GetUnitCenter(ColliderType::HitBox).y -
               m_aiActor->specRigidbody()->GetUnitCenter(ColliderType::HitBox).y;
    }

    // Casts the boss's own body over the whole vertical gap, in pixels, against the two obstacle
    // layers and with itself left out. A missing target counts as unreachable, which also keeps
    // WayToTarget from being called without one.
    bool IsTargetUnreachable() const {
        if (!m_aiActor->TargetRigidbody()) return true;
        constexpr int kObstacles =
            CollisionMask::LayerToMask(CollisionLayer::LowObstacle, CollisionLayer::HighObstacle);
        SpeculativeRigidbody* body = m_aiActor->specRigidbody();
        std::unique_ptr<CollisionData> hit;
        return PhysicsEngine::Instance()->RigidbodyCastWithIgnores(body, {0, PhysicsEngine::UnitToPixel(WayToTarget())},
                                                                   hit, true, true, kObstacles, false, {body});
    }

    Ref<BulletScriptSource> m_bulletSource;
    float m_aimTimer = 0;
    float m_verticalVelocity = 0;
};
CLASS(BossFinalConvictShootBehavior, BasicAttackBehavior, shootPoint, bulletScript, maxMoveSpeed, moveAcceleration,
      anim, aimTime);
