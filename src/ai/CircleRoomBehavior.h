#pragma once
#include "ai/MovementBehaviorBase.h"

// Walks in a circle round the middle of the room.
class CircleRoomBehavior : public MovementBehaviorBase {
public:
    float PathInterval = 0.25f;
    float Radius = 3;
    float Direction = 1;  // 1 is counter-clockwise, -1 clockwise

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;

private:
    float m_repathTimer = 0;
    Vector2 m_center;
};
