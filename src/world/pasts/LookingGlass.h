#pragma once
#include "core/OrvikBehaviour.h"

// Stands in the guide's past, and repeats what the doctor's machine does.
class LookingGlass : public OrvikBehaviour {
public:
    void LightUp(float seconds);
    // Before the glass, on the side of whoever is there.
    Vector2 PlaceBefore(Vector2 target) const;
};
