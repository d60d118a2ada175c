#pragma once
#include "core/OrvikBehaviour.h"

// Leaves a frozen statue of the enemy, until something shatters it.
class FreezeOnDeath : public OrvikBehaviour {
public:
    std::string deathFreezeAnim;
    std::string deathShatterAnim;
    std::string deathInstantShatterAnim;  // when a player rolls into it
    Ref<GameObject> shatterVfx;

    bool IsDeathFrozen = false;

    // The statue vanishes.
    void HandleDisintegration();

    void WhenStarted() override;
    void WhenDestroyed() override;
};
