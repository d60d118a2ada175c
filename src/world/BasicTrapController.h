/*
 * Gives a trap its own time scale, 1 by default.
 */
#pragma once
#include "world/TrapController.h"

class BasicTrapController : public TrapController {
public:
    float LocalTimeScale = 1;
};
