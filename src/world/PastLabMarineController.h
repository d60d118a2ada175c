#pragma once
#include "engine/Core.h"

// The marine's past.
class PastLabMarineController : public Component {
public:
    void OnBossKilled();
};
