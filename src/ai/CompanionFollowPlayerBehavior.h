#pragma once
#include "ai/MovementBehaviorBase.h"

// Keeps a companion near its player, and comes to be petted.
class CompanionFollowPlayerBehavior : public MovementBehaviorBase {
public:
    float PathInterval = 0.25f;
    bool DisableInCombat = true;
    float IdealRadius = 3;
    float CatchUpRadius = 7;
    float CatchUpAccelTime = 5;
    float CatchUpSpeed = 7;
    float CatchUpMaxSpeed = 10;
    std::string CatchUpAnimation;
    std::string CatchUpOutAnimation;
    std::vector<std::string> IdleAnimations;
    bool CanRollOverPits = false;
    std::string RollAnimation = "roll";

    void SetTemporarilyDisabled(bool isDisabled) { m_temporarilyDisabled = isDisabled; }

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;

private:
    void CatchUpMovementModifier(Vector2& voluntaryVelocity, Vector2& involuntaryVelocity);

    bool m_temporarilyDisabled = false;
};
