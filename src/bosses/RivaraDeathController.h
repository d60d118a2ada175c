#pragma once
#include "core/OrvikBehaviour.h"

// The boss turns to stone, which stays until something breaks it.
class RivaraDeathController : public OrvikBehaviour {
public:
    void Shatter();

    void WhenStarted() override;
};
