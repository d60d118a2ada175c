#pragma once
#include "engine/Core.h"

// A rule by which a chain of rooms grows: one letter, or a few, become others.
struct ChainRule {
    std::string form;
    std::string target;
    float weight = 0.1f;
    bool mandatory = false;  // applied until nothing changes once the chain is long enough
};
