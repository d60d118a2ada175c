#pragma once
#include "engine/Core.h"

class Gun;
class spkSpriteAnimator;

// Keeps an effect on the gun, such as a flame, in step with it.
class GunIdleVFX : public Component {
public:
    Ref<spkSpriteAnimator> idleVFX;  // below the gun

    // Mirrors, shows and hides it with the gun.
    static void Follow(const Gun& gun, spkSpriteAnimator& effect);

    void EachFrame() override;
};
