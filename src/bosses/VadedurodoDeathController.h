#pragma once
#include "core/OrvikBehaviour.h"

// The last boss's last form dies, and with it the run.
class VadedurodoDeathController : public OrvikBehaviour {
public:
    void WhenStarted() override;
    void WhenDestroyed() override;
};
