#pragma once
#include "core/OrvikBehaviour.h"

// The dragon falls to pieces, and its bones bridge the pit.
class VivOdiDeathController : public OrvikBehaviour {
public:
    // Once; also by the other peer's word.
    void SyncCreateBridge();

    void WhenStarted() override;
};
