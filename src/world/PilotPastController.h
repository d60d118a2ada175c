#pragma once
#include "engine/Core.h"

// The pilot's past, in space.
class PilotPastController : public Component {
public:
    Vector2 BackgroundScrollSpeed;

    void OnBossKilled();
};
