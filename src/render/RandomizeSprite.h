#pragma once
#include "core/OrvikBehaviour.h"

// Shows one of several sprites, and plays one of several clips.
class RandomizeSprite : public OrvikBehaviour {
public:
    std::vector<std::string> spriteNames;
    std::vector<std::string> animationNames;
    bool UseStaticIndex = false;  // in their order, from object to object

    void WhenStarted() override;

private:
    static inline uint32_t s_index = 0;
};
