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
    // Where it goes now for a point of its path.
    virtual Vector2 PlaceFor(Vector2 onPath) const { return onPath; }
    virtual float TopSpeed() const { return MaxSpeed; }

private:
    float Swing(float from, float to, float time) const;
    Vector2 VelocityTo(Vector2 goal) const;

    float m_timer = 0;
};
