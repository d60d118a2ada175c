#pragma once
#include "engine/Core.h"

class ChallengeModifier;

// The challenges of the fights with some bosses.
struct BossChallengeData {
    std::string Annotation;
    std::vector<std::string> BossGuids;
    int NumToSelect = 0;
    std::vector<Ref<ChallengeModifier>> Modifiers;
};
