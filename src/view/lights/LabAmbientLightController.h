#pragma once
#include "engine/math/Gradient.h"

class ShadowSystem;

// The changing light of the laboratory, and the lights that sweep through its hallways.
class LabAmbientLightController : public Component {
public:
    Gradient colorGradient;
    float period = 5;
    std::vector<Ref<Transform>> HallwayLights;
    float HallwayXTranslation = 10;
    float HallwayPeriod = 3;

    void WhenStarted() override { StartRoutine(FindLights()); }
    void EachFrame() override;

private:
    struct HallwayLight {
        Ref<Transform> transform;
        Ref<ShadowSystem> light;
        float intensity;
        Vector3 start;
    };
    Routine FindLights();

    std::vector<HallwayLight> m_lights;
    bool m_isReady = false;
};
