#pragma once
#include "core/OrvikBehaviour.h"

class AdditionalOrvikLight;
class ParticleSystem;

// A picture of the story, over which the camera pans. Its materials show as much of it as their "_AlphaMod" says.
class FinalIntroSequenceCard : public Component {
public:
    Ref<Transform> StartCameraTransform;
    Ref<Transform> EndCameraTransform;
    Ref<Renderer> BGRenderer;
    std::vector<Ref<Renderer>> SpriteRenderers;
    Ref<Renderer> GunRenderer;
    float StartHoldTime = 3;
    float PanTime = 5;
    float EndHoldTime = 3;
    float GunFadeDelay = 3;
    float GunFadeTime = 2.5f;
    float CustomTextFadeInTime = -1;
    float CustomTextFadeOutTime = -1;
    // The lines, and when each appears.
    std::vector<std::string> AssociatedKeys;
    std::vector<float> AssociatedKeyTimes;
    std::vector<Ref<AdditionalOrvikLight>> additionalOrvikLights;
    float LightingFadeInDuration = 6;
    float LightingFadeOutDuration = 6;
    bool LightingReturnToNeutralGray = false;
    Ref<Transform> clockhand1;
    Ref<Transform> clockhand2;

    // The lines that are to be read by this time on the card; empty ones for the others.
    std::vector<std::string> GetTargetKeys(float cardElapsed) const;
    float TotalTime() const { return StartHoldTime + PanTime + EndHoldTime; }
    // From 0 to 1. As soon as most of it can be seen, its clock runs and its gun burns.
    void SetVisibility(float v);
    void ToggleLighting(bool togglon) { StartRoutine(ToggleLightingCR(togglon)); }

    void WhenStarted() override;

private:
    void InitializeClockhands();
    Routine ToggleLightingCR(bool togglon);
    Routine HandleGunBurn();
    void EmitSparks(ParticleSystem* sparks, int count, float radius) const;

    std::vector<float> blIntensities, blRadii;  // of the lights when they are lit
    bool m_hasLightingBeenEnabled = false;
    bool m_gunBurn = false;
    bool m_clockhandsInitialized = false;
};
