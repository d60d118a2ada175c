#pragma once
#include "core/OrvikBehaviour.h"

class MovingPlatform : public OrvikBehaviour {
public:
    bool StaticForPitfall = false;  // who falls off it comes back to it
};
