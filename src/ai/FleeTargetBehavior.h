#pragma once
#include "ai/MovementBehaviorBase.h"
#include "core/IntVector2.h"

// Keeps away from players: runs when one comes too close, stays close for too long, or hurts it.
class FleeTargetBehavior : public MovementBehaviorBase {
public:
    float PathInterval = 0.25f;
    float CloseDistance = 9;
    float CloseTime = 3;
    float TooCloseDistance = 6;
    bool TooCloseLOS = true;  // only a player that it sees is too close
    float DesiredDistance = 20;
    int PlayerPersonalSpace = 0;  // cells round a player that it would rather not cross
    bool CanAttackWhileMoving = false;
    bool ManuallyDefineRoom = false;
    Vector2 roomMin;
    Vector2 roomMax;
    bool ForceRun = false;

    void Start() override;
    void Upkeep() override;
    bool OverrideOtherBehaviors() override;
    BehaviorResult Update() override;

private:
    bool ShouldRun() const;
};
