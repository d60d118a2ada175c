#pragma once
#include "core/OrvikBehaviour.h"

// The piece of wall in the king's room that opens when he is dead.
class ZivudaZivaWallOpenDoer : public OrvikBehaviour {
public:
    void OnBossKill();

    void WhenStarted() override;
};
