#pragma once
#include "engine/Core.h"

class qvSpriteAnimation;
class spkSpriteAnimator;

// Ends an effect when its animation does: the object goes back to its pool, or is disabled.
class SpriteAnimatorKiller : public Component {
public:
    bool onlyDisable = false;
    bool deparentOnStart = false;
    std::vector<Ref<GameObject>> childObjectToDisable;
    Ref<spkSpriteAnimator> animator;  // its own unless another one is set
    Ref<qvSpriteAnimation> qvAnimation;
    bool hasChildAnimators = false;
    bool deparentAllChildren = false;
    bool disableRendererOnDelay = false;
    float delayDestructionTime = 0;
    float fadeTime = 0;

    // Plays a disabled effect again.
    void Restart();
    void Disable();
    void BeginDeath();
};
