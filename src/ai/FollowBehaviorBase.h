#pragma once
#include "ai/MovementBehaviorBase.h"

class RoomHandler;

// What companions have in common that follow a player: how near they want to be, and how they catch up.
class FollowBehaviorBase : public MovementBehaviorBase {
public:
    float PathInterval = 0.25f;
    bool DisableInCombat = true;
    float IdealRadius = 3;
    float CatchUpRadius = 7;  // beyond it, it runs, faster and faster
    float CatchUpAccelTime = 5;
    float CatchUpSpeed = 7;
    float CatchUpMaxSpeed = 10;
    std::string CatchUpAnimation;
    std::string CatchUpOutAnimation;
    std::vector<std::string> IdleAnimations;

    void Upkeep() override;

    // Between levels, and in the last one, companions wait.
    static bool HasToWait(AIActor* companion);
    static void WarpToOwner(AIActor* companion);
    // Whether a way was found that is worth walking; too long ones are forgotten, and the companion is with its owner.
    static bool WarpIfPathIsTooLong(AIActor* companion);

protected:
    void StartCatchingUp();
    void StopCatchingUp();
    virtual void CatchUpMovementModifier(Vector2& voluntaryVelocity, Vector2& involuntaryVelocity);
    void UpdateDustUps() const;
    bool IsInsideRoom(const RoomHandler* room) const;
    // After several in a row, it goes to its owner by itself.
    void CountPathFailure();

    bool m_isCatchingUp = false;
    int m_sequentialPathFails = 0;
    float m_repathTimer = 0;

private:
    float m_catchUpTime = 0;
};
