#pragma once
#include "dungeon/prototypes/DungeonPrerequisite.h"

class RandomGenerator;

struct WeightedInt {
    std::string annotation;
    int value = 0;
    float weight = 0;
    std::vector<DungeonPrerequisite> additionalPrerequisites;
};

// Numbers of which one is drawn, some more often than others.
struct WeightedIntCollection {
    std::vector<WeightedInt> elements;

    // From the given stream, or from Random.
    int SelectByWeight(RandomGenerator* generatorRandom = nullptr) const;
};
