#pragma once
#include "engine/Core.h"

// The guide's past.
class GuidePastController : public Component {
public:
    void OnBossKilled();
};
