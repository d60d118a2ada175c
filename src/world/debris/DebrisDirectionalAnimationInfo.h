#pragma once
#include <string>

// The clips of a thing that falls over, by the direction of the fall.
struct DebrisDirectionalAnimationInfo {
    std::string fallUp, fallRight, fallDown, fallLeft;

    const std::string& GetAnimationForVector(Vector2 dir) const;
};
