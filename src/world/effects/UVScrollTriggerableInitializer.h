#pragma once
#include "engine/Core.h"

// An animation that the material scrolls through when it is told to.
class UVScrollTriggerableInitializer : public Component {
public:
    int NumberFrames = 0;
    float TimePerFrame = 0;

    void TriggerAnimation();
    // Shows the first frame.
    void ResetAnimation();

    void OnSpawned() override { ResetAnimation(); }
};
