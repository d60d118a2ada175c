#pragma once
#include "core/OrvikBehaviour.h"

class ExplosionData;

// A mine that waits for its player.
class RemoteMineController : public OrvikBehaviour {
public:
    Ref<ExplosionData> explosionData;
    std::string explodeAnimName;

    void Detonate();

private:
    Routine DelayDetonateFrame();
};
