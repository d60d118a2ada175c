#pragma once
#include "core/OrvikBehaviour.h"

class GameManager : public OrvikBehaviour {
public:
    static inline float INVARIANT_DELTA_TIME = 0;
};
