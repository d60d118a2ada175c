/*
 * Declares a follow behaviour whose roll over pits spans several updates, with flags that carry
 * the state of the pits from one update to the next.
 */
#pragma once
#include "ai/FollowBehaviorBase.h"

class CompanionController;

// Keeps a companion near its player, and comes to be petted.
class CompanionFollowPlayerBehavior : public FollowBehaviorBase {
public:
    bool CanRollOverPits = false;
    std::string RollAnimation = "roll";

    void SetTemporarilyDisabled(bool isDisabled) { m_temporarilyDisabled = isDisabled; }

    void Start() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;

protected:
    void CatchUpMovementModifier(Vector2& voluntaryVelocity, Vector2& involuntaryVelocity) override;

private:
    PlayerController* Owner() const;
    bool BeginsToRoll();
    bool IsWherePlayersCantGo() const;
    void ClimbOut();
    bool LeavesTheFight(const PlayerController& owner) const;
    bool StandsOnFloor() const;
    void Idle();
    void Follow(PlayerController& owner);
    void WalkTo(PlayerController& owner);
    bool TryOverPits(Vector2 goal);

    bool m_temporarilyDisabled = false;
    bool m_triedToPathOverPit = false;  // and found a way
    // What BeginsToRoll saw at its last check, so that only the step onto a pit starts a roll.
    bool m_wasOverPit = false;
    float m_idleTimer = 2;
    // Looked up once in Start; it may be null and is tested before use.
    Ref<CompanionController> m_companionController;
};
