#pragma once
#include "engine/Core.h"

// The ring on the ground that shows how far a heat reaches.
class HeatIndicatorController : public Component {
public:
    float CurrentRadius = 5;
    Color CurrentColor = Color::Red();
    bool IsFire = true;

    // Fades out and goes.
    void EndEffect();
};
