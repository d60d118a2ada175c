#pragma once
#include <string>

// What a damaged thing looks like from that health on.
struct BreakFrame {
    float healthPercentage = 0;  // up to 100
    std::string sprite;
};
