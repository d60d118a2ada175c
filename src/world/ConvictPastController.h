#pragma once
#include "engine/Core.h"

// The convict's past.
class ConvictPastController : public Component {
public:
    // How long the last picture of a past stands still.
    static constexpr float FREEZE_FRAME_DURATION = 2;

    void OnBossKilled(Transform* bossTransform);
};
