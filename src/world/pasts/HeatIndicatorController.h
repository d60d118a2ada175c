#pragma once
#include "engine/Core.h"

class Material;

// The ring on the ground that shows how far a heat reaches.
class HeatIndicatorController : public Component {
public:
    float CurrentRadius = 5;
    Color CurrentColor = Color::Red();
    bool IsFire = true;

    // Fades out and goes.
    void EndEffect();

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrameLate() override;

private:
    Routine LerpColor(Color startColor, Color targetColor, float lerpTime);
    Routine HandleDeathDelay();

    Ref<Material> m_materialInst;
};
