#pragma once
#include "engine/Core.h"

// The robot's past.
class RobotPastController : public Component {
public:
    void OnBossKilled(Transform* bossTransform);
};
