#pragma once
#include "view/ScreenShakeSettings.h"

class Light;
class Texture;

// A light whose shape changes from picture to picture, and which then ends together with its object.
class LightCookieAnimator : public Component {
public:
    std::vector<Ref<Texture>> frames;
    float duration = 4;
    float initialDelay = 1;
    float additionalScreenShakeDelay = 0.1f;
    bool doScreenShake = false;
    ScreenShakeSettings screenShake;
    bool doVFX = false;
    std::vector<Ref<GameObject>> vfxs;  // appear at the times beside them
    std::vector<float> vfxTimes;

    void WhenStarted() override;
    void EachFrame() override;

private:
    void Shake();
    void ShowVFX();

    float m_elapsed = 0;
    Ref<Light> m_light;
    bool m_hasShaken = false;
};
