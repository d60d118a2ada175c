#pragma once
#include "core/OrvikBehaviour.h"

// Makes an enemy the image of another: whichever was hurt last is the one that is seen.
class DisplacedImageController : public OrvikBehaviour {
public:
    float DamagePercentForMaxFade = 0.7f;
    float UnfadeDelayTime = 1;
    float FadeRecoveryTime = 1;

    void Init();
    void SetHost(AIActor* host);

    void EachFrame() override;
    void WhenDestroyed() override;
};
