#pragma once
#include "engine/Core.h"

// What a run remembers between its floors.
class RunData : public Object {
public:
    bool SpawnAngryToadie = false;
    std::vector<int> HollwinInjectionRunCounts;  // how often each rule that replaces enemies was applied
};
