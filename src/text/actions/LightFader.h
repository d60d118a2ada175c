#pragma once
#include "engine/Core.h"

class ShadowSystem;

// Fades lights to another brightness, and their tints along: to grey when they go out, else to one of their own.
class LightFader {
public:
    // Without a duration they change at once.
    void Begin(std::vector<Ref<ShadowSystem>> lights, float intensity, float seconds);
    // Goes on for a frame.
    void Step();
    bool IsDone() const { return m_isDone; }
    // Brings the lights to where they were going.
    void End();

    // Of the first one.
    static float IntensityOf(const std::vector<Ref<ShadowSystem>>& lights);

private:
    struct Light {
        Ref<ShadowSystem> system;
        float startIntensity = 0;
        Color startTint, endTint;
    };

    std::vector<Light> m_lights;
    float m_intensity = 0, m_seconds = 0, m_timer = 0;
    bool m_isDone = true;
};
