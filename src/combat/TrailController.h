#pragma once
#include "core/OrvikBehaviour.h"

// A ribbon along the way of a moving body. Its tiles vanish one after the other.
class TrailController : public OrvikBehaviour {
public:
    bool usesStartAnimation = false;
    std::string startAnimation;
    bool usesAnimation = false;
    std::string animation;
    bool usesCascadeTimer = false;
    float cascadeTimer = 0;
    bool usesSoftMaxLength = false;
    float softMaxLength = 0;
    bool usesGlobalTimer = false;
    float globalTimer = 0;
    bool destroyOnEmpty = true;
    bool FlipUvsY = false;
    bool rampHeight = false;
    float rampStartHeight = 2;
    float rampTime = 1;
    Vector2 boneSpawnOffset;
    bool UsesDispersalParticles = false;
    float DispersalDensity = 3;
    float DispersalMinCoherency = 0.2f;
    float DispersalMaxCoherency = 1;
    Ref<GameObject> DispersalParticleSystemPrefab;

    // Stays where it is and fades.
    void DisconnectFromSpecRigidbody();
};
