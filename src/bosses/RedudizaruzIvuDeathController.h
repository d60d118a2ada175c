#pragma once
#include "core/OrvikBehaviour.h"

// The rat dies, and the grate to its machine opens.
class RedudizaruzIvuDeathController : public OrvikBehaviour {
public:
    bool BossDeathCRExcuted = false;  // has begun on this peer

    // The other peer's rat died.
    void NetFun();

    void WhenStarted() override;
};
