#pragma once
#include "engine/Core.h"

// Plays another animation after a time.
class SpriteAnimatorChanger : public Component {
public:
    float time = 0;
    std::string newAnimation;

    void EachFrame() override;
    void OnSpawned() override;

private:
    float m_timer = 0;
};
