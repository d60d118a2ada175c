#pragma once
#include "engine/Core.h"
#include "world/effects/GlobalSparksDoer.h"

// Gives off sparks from a box around it, while it is enabled.
class SimpleSparksDoer : public Component {
public:
    Vector3 localMin;
    Vector3 localMax;
    GlobalSparksDoerSparksType sparksType = GlobalSparksDoerSparksType::SPARKS_ADDITIVE_DEFAULT;
    Vector3 baseDirection{0, 1, 0};
    float magnitudeVariance = 0.5f;
    float angleVariance = 45;
    float LifespanMin = 0.5f;
    float LifespanMax = 1;
    int SparksPerSecond = 60;
    bool DefineColor = false;
    Color Color1;
    Color Color2;

    void EachFrame() override;

private:
    float m_particlesToSpawn = 0;  // and parts of one
};
