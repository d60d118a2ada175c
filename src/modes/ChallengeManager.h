#pragma once
#include "core/OrvikBehaviour.h"

enum class ChallengeModeType : int;

class ChallengeManager : public OrvikBehaviour {
public:
    // What the run is played in.
    static ::ChallengeModeType ChallengeModeType();
    static void SetChallengeModeType(::ChallengeModeType value);
    static inline bool CHALLENGE_MODE_ACTIVE = false;
};
