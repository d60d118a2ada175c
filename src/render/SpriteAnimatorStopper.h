#pragma once
#include "engine/Core.h"

// Stops the animation of its object after a time.
class SpriteAnimatorStopper : public Component {
public:
    float duration = 10;

    void WhenStarted() override;

private:
    Routine StopLater();
};
