#pragma once
#include "ai/MovementBehaviorBase.h"

// Floats on a smooth closed path: x and y swing between two points of the room, each in its own time.
class SwayBehavior : public MovementBehaviorBase {
public:
    Vector2 minPoint, maxPoint;  // from the room's lower left corner
    Vector2 period;              // seconds from one end to the other
    float MaxSpeed = 6;          // none when negative

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;

protected:
    // How much higher the whole path lies now than in the room.
    virtual float Lift(float roomBottom) const { return 0; }

private:
    float Swing(float from, float to, float time) const;
    Vector2 VelocityTo(Vector2 goal) const;

    float m_timer = 0;
};
