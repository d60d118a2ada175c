#pragma once
#include "ai/BasicAttackBehavior.h"
#include "bulletscript/BulletScriptSelector.h"

class BossStatueController;
class BossStatuesController;
enum class BossStatueControllerStatueState;

ENUM(BossStatuesPatternBehaviorPatternState, Idle = 0, MovingToStartingPosition = 1, InProgress = 2, Ending = 3);

// What the statues fire while they move in a pattern.
class BossStatuesPatternBehaviorStatueAttack : public Object {
public:
    using Statues = std::vector<Ref<BossStatueController>>;

    virtual void Start(const Statues& statues) {}
    // Seconds since the pattern began.
    virtual void Update(float prevTimeElapsed, float timeElapsed, const Statues& statues) = 0;
};

// The statues as a group: they take their places, move in a pattern for a while, and stop. When one of them dies, the
// pattern ends.
class BossStatuesPatternBehavior : public BasicAttackBehavior {
public:
    using PatternState = BossStatuesPatternBehaviorPatternState;
    using StatueAttack = BossStatuesPatternBehaviorStatueAttack;
    using StatueState = BossStatueControllerStatueState;

    std::string numStatues = "2-4";  // how many may live, as "1, 3" or "2-4"
    float OverrideMoveSpeed = -1;
    bool waitForStartingPositions = true;
    Ref<StatueAttack> attackType;

    void Start() override;
    void Upkeep() override;
    bool IsReady() override;
    bool IsOverridable() const override { return false; }
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;

    // The steps of an attack that the other peer repeats by their names.
    void UseSkill();
    void UseSkill2();
    void UseSkill3();
    void UseSkill4();
    void UseSkill5();
    void UseSkill6();
    void MovingToStartingPosition();
    void InProgress();
    void Ending();

protected:
    virtual void BeginState(PatternState state);
    virtual void EndState(PatternState state);
    virtual void InitPositions() = 0;
    virtual void UpdatePositions() = 0;
    virtual bool IsFinished() = 0;
    virtual void OnStatueDeath() {}

    PatternState State() const { return m_state; }
    void SetState(PatternState state);

    std::vector<BossStatueController*> LivingStatues() const;
    void SetActiveState(StatueState state) const;
    bool AreAllGrounded() const;
    bool AreAllGroundedAndReadyToJump() const;
    // So that they go the shortest ways, and each to the point of its number.
    void ReorderStatues(const std::vector<Vector2>& positions);
    // Gives each statue the point of its number.
    void SetTargets(const std::vector<Vector2>& positions) const;
    // Units a second, with the pauses on the ground.
    float MoveSpeed() const;
    float FirstAngle() const;  // with all statues on a circle, none stands straight beside its middle

    Ref<BossStatuesController> m_statuesController;
    std::vector<Ref<BossStatueController>> m_activeStatues;
    float m_timeElapsed = 0;

private:
    bool AnyStatuesHaveDied() const;

    PatternState m_state = PatternState::Idle;
    std::vector<int> numStatuesArray;
    float m_stateTimer = 0;
};

// Angles are degrees.
std::vector<Vector2> PointsOnCircle(Vector2 center, float radius, const std::vector<float>& angles);
std::vector<float> AnglesOfCircle(size_t count, float firstAngle);
