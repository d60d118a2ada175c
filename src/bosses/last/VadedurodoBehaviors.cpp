/*
 * Moves a boss through an attack of fixed stages: fold the arms, fly to a point given relative to
 * the room's middle, run a bullet script, unfold the arms. The base class holds the stage and
 * changes it only through SetState, whose entry steps call the virtual hooks. Two subclasses
 * supply the point, the end condition and the firing; one stays where it arrived, the other keeps
 * moving along a list of targets. Firing and stopping are both told to the other peer.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "ai/BasicAttackBehavior.h"
#include "bulletscript/BulletScriptSource.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"

using namespace Vector2Extensions;

// The last boss's last form pulls its arms in, flies to a fixed point of its room, and runs a pattern there.
class VadedurodoFlightBehavior : public BasicAttackBehavior {
public:
    float SetupTime = 1;  // the longest that it takes to fly there
    float FlightSpeed = 6;
    Ref<GameObject> ShootPoint;
    BulletScriptSelector BulletScript;

    BehaviorResult Update() override {
        const BehaviorResult result = BasicAttackBehavior::Update();
        if (result != BehaviorResult::Continue || !IsReady() || !m_aiActor->TargetRigidbody()) return result;
        SetState(SpinState::ArmsIn);
        // The flight sets a velocity for the exact length of a frame, so a skipped update would
        // throw it off course.
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        BasicAttackBehavior::ContinuousUpdate();
        switch (m_state) {
            case SpinState::ArmsIn:
                if (m_aiAnimator->IsPlaying("arms_in")) break;
                // Must come before the change of state, whose WhenFlightBegins may already read
                // the start and target points.
                BeginFlight();
                SetState(SpinState::GoToStartPoint);
                break;
            case SpinState::GoToStartPoint: Fly(); break;
            case SpinState::Attack:
                if (IsAttackOver()) SetState(SpinState::ArmsOut);
                break;
            case SpinState::ArmsOut:
                if (!m_aiAnimator->IsPlaying("arms_out")) return ContinuousBehaviorResult::Finished;
                break;
            case SpinState::None: break;
        }
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        SetState(SpinState::None);
        m_aiActor->BehaviorOverridesVelocity = false;
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

protected:
    enum class SpinState { None, ArmsIn, GoToStartPoint, Attack, ArmsOut };

    virtual Vector2 StartPointInRoom() const = 0;  // from the middle
    virtual bool IsAttackOver() = 0;
    virtual void WhenFlightBegins() {}
    virtual void WhenFlying() {}
    virtual void WhenAttackBegins() {}
    // The other peer repeats both.
    virtual void Fire() = 0;
    virtual void StopFiring() = 0;

    void RunScript() { m_bulletSource = BulletScriptSource::Run(ShootPoint, m_aiActor->bulletBank(), BulletScript); }
    void StopScript() {
        if (m_bulletSource && !m_bulletSource->IsEnded()) m_bulletSource->ForceStop();
    }

    Vector2 BodyCenter() const { return m_aiActor->specRigidbody()->UnitCenter(); }
    Vector2 RoomCenter() const { return m_aiActor->parentRoom->area->UnitCenter(); }

    Vector2 m_startPoint, m_targetPoint;
    Ref<BulletScriptSource> m_bulletSource;

private:
    void SetState(SpinState state) {
        if (m_state == state) return;
        // Stands before the new state is stored, so that every way out of Attack, finished or
        // interrupted, passes through StopFiring.
        if (m_state == SpinState::Attack) StopFiring();
        m_state = state;
        if (state == SpinState::ArmsIn) {
            m_aiActor->ClearPath();
            m_aiActor->BehaviorOverridesVelocity = true;
            m_aiActor->BehaviorVelocity = {};
            m_aiAnimator->PlayUntilCancelled("arms_in");
        } else if (state == SpinState::GoToStartPoint) {
            WhenFlightBegins();
            m_aiAnimator->PlayUntilCancelled("spin");
            m_setupTimer = 0;
        } else if (state == SpinState::Attack) {
            WhenAttackBegins();
            Fire();
        } else if (state == SpinState::ArmsOut) {
            m_aiAnimator->PlayUntilFinished("arms_out");
        }
    }

    void BeginFlight() {
        constexpr float kEasing = 1.5f;  // an eased flight is that much faster in its middle
        m_startPoint = BodyCenter();
        m_targetPoint = RoomCenter() + StartPointInRoom();
        // A smooth step peaks at 1.5 times its mean speed, so this length keeps the peak at
        // FlightSpeed until SetupTime caps it. With the defaults, 2 units take 2 * 1.5 / 6 = 0.5
        // seconds, while anything beyond 4 units is cut to 1 second and flown faster.
        m_setupTime = std::min(SetupTime, Vector2::Distance(m_startPoint, m_targetPoint) * kEasing / FlightSpeed);
    }

    // Each call works out where the body should be now and sets the velocity that covers the rest
    // in one frame, so a body pushed aside is brought back.
    void Fly() {
        if (m_setupTimer > m_setupTime) {
            m_aiActor->BehaviorVelocity = {};
            SetState(SpinState::Attack);
            return;
        }
        // A flight of no length would divide by zero, so it counts as complete; the strict
        // comparison above still gives it one step before the attack.
        const float progress = m_setupTime > 0 ? m_setupTimer / m_setupTime : 1;
        const Vector2 way = SmoothStep(m_startPoint, m_targetPoint, progress) - BodyCenter();
        if (OrvikTime::DeltaTime() > 0) m_aiActor->BehaviorVelocity = way / OrvikTime::DeltaTime();
        WhenFlying();
        m_setupTimer += m_deltaTime;
    }

    SpinState m_state = SpinState::None;
    float m_setupTime = 0, m_setupTimer = 0;
};
CLASS(VadedurodoFlightBehavior, BasicAttackBehavior, SetupTime, FlightSpeed, ShootPoint, BulletScript);

// Holds still while the pattern runs.
class VadedurodoNegativePlatformingBehavior : public VadedurodoFlightBehavior {
protected:
    Vector2 StartPointInRoom() const override { return {0, -1.5f}; }
    bool IsAttackOver() override { return !m_bulletSource || m_bulletSource->IsEnded(); }

    void Fire() override {
        TellPeer<&VadedurodoNegativePlatformingBehavior::Fire>();
        RunScript();
    }
    void StopFiring() override { UseSkill6(); }

private:
    void UseSkill6() {
        TellPeer<&VadedurodoNegativePlatformingBehavior::UseSkill6>();
        StopScript();
    }
};
CLASS(VadedurodoNegativePlatformingBehavior, VadedurodoFlightBehavior);

// Sweeps down and up across the room meanwhile.
class VadedurodoSpinBeamsBehavior : public VadedurodoFlightBehavior {
public:
    void EndContinuousUpdate() override {
        VadedurodoFlightBehavior::EndContinuousUpdate();
        // The lock set at the start of the flight is released here, so it ends with an interrupted
        // attack too.
        m_aiAnimator->LockFacingDirection = false;
    }

protected:
    static constexpr float kReach = 11;

    Vector2 StartPointInRoom() const override { return {0, kReach}; }

    void WhenFlightBegins() override {
        m_aiAnimator->SetFacingDirection(ToAngle(m_targetPoint - m_startPoint));
        m_aiAnimator->LockFacingDirection = true;
    }
    void WhenFlying() override { m_aiAnimator->SetFacingDirection(ToAngle(m_aiActor->BehaviorVelocity)); }
    void WhenAttackBegins() override {
        m_aiAnimator->SetFacingDirection(-90);
        // The flight ended at +11. The sweep goes to -11, back to +11 and to the middle, 22 + 22 +
        // 11 = 55 units, a little over 9 seconds at the default speed of 6. The list is filled
        // anew, so an interrupted sweep leaves nothing behind.
        m_targetPoint = RoomCenter() + Vector2(0, -kReach);
        m_futureTargets = {RoomCenter() + Vector2(0, kReach), RoomCenter()};
    }

    bool IsAttackOver() override {
        constexpr float kArrived = 0.1f;
        const Vector2 way = m_targetPoint - BodyCenter();
        const float distance = std::abs(way.y);  // hits may have pushed it aside
        // On arrival the body stops for this update and takes the next target; only an empty list
        // ends the attack.
        if (distance < kArrived) {
            m_aiActor->BehaviorVelocity = {};
            if (m_futureTargets.empty()) return true;
            m_targetPoint = m_futureTargets.front();
            m_futureTargets.erase(m_futureTargets.begin());
            return false;
        }
        // The last step is shortened to land on the target: with 0.15 left and a frame of 0.05
        // seconds, a full step would be 0.3, so the speed drops from 6 to 3. The frame length is
        // above zero whenever this holds, because the distance is at least 0.1.
        const bool isLastStep = distance < FlightSpeed * m_deltaTime;
        m_aiActor->BehaviorVelocity =
            Vector2(0, way.y).Normalized() * (isLastStep ? distance / m_deltaTime : FlightSpeed);
        return false;
    }

    void Fire() override {
        TellPeer<&VadedurodoSpinBeamsBehavior::Fire>();
        RunScript();
    }
    void StopFiring() override { UseSkill(); }

private:
    void UseSkill() {
        TellPeer<&VadedurodoSpinBeamsBehavior::UseSkill>();
        StopScript();
    }

    std::vector<Vector2> m_futureTargets;
};
CLASS(VadedurodoSpinBeamsBehavior, VadedurodoFlightBehavior);
