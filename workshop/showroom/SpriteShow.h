#pragma once
#include "core/OrvikBehaviour.h"

struct SpriteShowStep {
    std::string clip;  // empty: nothing is to be seen
    float seconds = 1;
    Vector2 velocity;  // in units a second
    bool isFlipped = false;
};

// Lets a sprite act out its clips again and again, each time from where it stands, for the scenes in which pictures are
// looked at.
class SpriteShow : public OrvikBehaviour {
public:
    std::vector<SpriteShowStep> steps;
    bool hasOutline = true;

    void WhenStarted() override;

private:
    Routine Act();
};
