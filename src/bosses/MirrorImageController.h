#pragma once
#include "core/OrvikBehaviour.h"

// Makes an enemy do what another does.
class MirrorImageController : public OrvikBehaviour {
public:
    std::vector<std::string> MirrorAnimations;  // that it repeats

    void SetHost(AIActor* host);

    void WhenDestroyed() override;
};
