#pragma once
#include "engine/Core.h"

class ShadowSystem;

// Makes the range of a light pulse or flicker.
class LightPulser : public Component {
public:
    bool flicker = false;
    float pulseSpeed = 40;
    float waitTime = 0.05f;
    float normalRange = 3.33f;
    float flickerRange = 0.5f;

    // Drives this one in place of the engine's light on the object.
    void AssignShadowSystem(ShadowSystem* shadowSystem);

    void WhenStarted() override;
    void EachFrame() override;

private:
    float* Range() const;
    Routine Flicker();

    Ref<ShadowSystem> m_shadowSystem;
};
