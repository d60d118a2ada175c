/*
 * Declares a component of public settings with defaults and one call without arguments, so a
 * caller adjusts a casing through its fields alone.
 */
#pragma once
#include "engine/Core.h"

// A casing that a gun throws out.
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
};
