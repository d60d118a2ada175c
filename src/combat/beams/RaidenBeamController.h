#pragma once
#include "combat/beams/RibbonBeamController.h"

// A beam that leaps from enemy to enemy.
class RaidenBeamController : public RibbonBeamController {
public:
    int maxTargets = -1;              // below 1: any number
    bool SelectRandomTarget = false;  // in the room, not the nearest first

protected:
    void HandleBeamFrame(Vector2 barrelPosition, Vector2 direction) override;

private:
    bool IsFull() const { return maxTargets > 0 && static_cast<int>(m_targets.size()) >= maxTargets; }
    void FindTargetsOnScreen();
    void FindTargetsInRoom(Vector2 barrelPosition);
    Vector2 DrawChain(Vector2 barrelPosition, Vector2 direction);
    Vector2 DrawSway(Vector2 barrelPosition, Vector2 direction);
};
