#pragma once
#include "core/OrvikBehaviour.h"

// A thrown knife, which comes alive where it sticks in a wall.
class VivodiKnifeProjectileController : public OrvikBehaviour {
public:
    std::string knifeGuid;

    void WhenStarted() override;
};
