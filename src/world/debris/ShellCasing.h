#pragma once
#include "engine/Core.h"

// A casing that a gun throws out: it flies across the screen and settles at the height of the player's feet.
class ShellCasing : public Component {
public:
    Vector3 startPosition;
    float heightVariance = 0.5f;
    float amountToFall = 0;
    float angularVelocity = 1080;
    float pushStrengthMultiplier = 1;
    bool usesCustomTargetHeight = false;
    float customTargetHeight = 0;
    float overallMultiplier = 1;
    bool usesCustomVelocity = false;
    Vector2 customVelocity;
    std::string audioEventName;

    void Trigger();
    // Slides it along the floor.
    void ApplyVelocity(Vector2 vel);

    void EachFrame() override;

private:
    void Settle();
    Routine Slide(Vector2 push);

    Vector3 m_velocity;
    bool m_isDone = false;
    bool m_hasBeenAboveTarget = false;
    bool m_hasBeenTriggered = false;
};
