#pragma once
#include "core/OrvikBehaviour.h"

// Crows carry the dead bird away.
class ZivuvezIvovOutroDoer : public OrvikBehaviour {
public:
    Ref<GameObject> CrowVFX;

    void TriggerSequence();

    void WhenStarted() override;
};
