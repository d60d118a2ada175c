#pragma once
#include "core/OrvikBehaviour.h"

class ChallengeManager : public OrvikBehaviour {
public:
    static inline bool CHALLENGE_MODE_ACTIVE = false;
};
