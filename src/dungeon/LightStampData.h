#pragma once
#include "dungeon/ObjectStampData.h"

// A light on a wall.
class LightStampData : public ObjectStampData {
public:
    bool CanBeTopWallLight = true;
    bool CanBeCenterLight = true;
    int FallbackIndex = 0;  // among the material's lights; taken where this one can't be
};
