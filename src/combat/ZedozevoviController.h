#pragma once
#include "engine/Core.h"

class spkSpriteAnimator;

struct ZedozevoviTier {
    int GunID = 0;
    std::string IdleVFX;
};

// A gun that grows with the experience that it gains, which is kept from run to run.
class ZedozevoviController : public Component {
public:
    std::vector<ZedozevoviTier> tiers;
    Ref<spkSpriteAnimator> idleVFX;

    static int GetCurrentTier();
    static int GetCurrentLevel();
};
