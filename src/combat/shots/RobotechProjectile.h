#pragma once
#include "combat/shots/Projectile.h"
#include "input/IAutoAimTarget.h"

class RoomHandler;

// A missile that seeks its target in curves.
class RobotechProjectile : public Projectile {
public:
    float angularAcceleration = 220;
    float searchTime = 0.5f;
    bool canLoseTarget = true;
    bool reacquiresTargets = false;
    bool targetAcquisitionRandom = false;
    float counterCurveChance = 0.66f;
    float counterCurveDuration = 0.2f;
    float counterCurveMaxDistance = 7;
    float initialDumfireTime = 0;
    bool selectRandomAutoAimTarget = false;

    std::optional<Vector2> initialOverrideTargetPoint;

    // Curves that way for so long, then goes on seeking.
    void ForceCurveDirection(Vector2 dirVec, float duration);
    void SetNewShooter(SpeculativeRigidbody* newShooter) override;
    void WhenStarted() override;
    void EachFrame() override;

protected:
    void Move() override;

private:
    // Dumbfire is straight on; the initial one ends.
    enum class Mode { InitialDumbfire, InitialTarget, TargetLocked, Dumbfire };
    // It swerves at most once, unless it is told to.
    enum class CounterCurveState { Ready, Active, Done, Mandated };

    void ChooseInitialTarget();
    void UpdateMode();
    void SearchTarget();
    AIActor* ChooseEnemy(const RoomHandler& room) const;
    void LockOn(IAutoAimTarget* target);
    void MaybeLoseTarget();
    bool IsSeeking() const { return m_mode == Mode::InitialTarget || m_mode == Mode::TargetLocked; }
    float SteerFrom(float heading);
    void DecideCounterCurve();
    void OnPreRigidbodyCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myCollider,
                                 SpeculativeRigidbody* otherRigidbody, PixelCollider* otherCollider);

    Mode m_mode = Mode::InitialTarget;
    CounterCurveState m_counterCurveState = CounterCurveState::Ready;
    float m_counterCurveDeltaAngle = 0;  // degrees a second
    float m_counterCurveTimer = 0;
    Vector2 m_counterCurveMandatedDirection;
    InterfaceRef<IAutoAimTarget> m_currentTarget;
    Vector2 m_targetPoint;
    float m_targetSearchTimer = 0;
    float m_initialDumbfireTimer = 0;
    bool m_hasGoodLock = false;  // it has pointed at its target
};
