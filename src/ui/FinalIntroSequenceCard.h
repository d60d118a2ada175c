#pragma once
#include "core/OrvikBehaviour.h"

class AdditionalOrvikLight;

// A picture of the story, over which the camera pans.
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
    Ref<spkBaseSprite> borderSprite;
    std::vector<Ref<AdditionalOrvikLight>> additionalOrvikLights;
    float LightingFadeInDuration = 6;
    float LightingFadeOutDuration = 6;
    bool LightingReturnToNeutralGray = false;
    Ref<Transform> clockhand1;
    Ref<Transform> clockhand2;
};
