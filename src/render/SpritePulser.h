#pragma once
#include "core/OrvikBehaviour.h"

// Lets its sprite fade in and out while it is seen.
class SpritePulser : public OrvikBehaviour {
public:
    float duration = 1;  // each way
    float minAlpha = 0.3f;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenSeen() override { m_active = true; }
    void WhenUnseen() override { m_active = false; }

private:
    bool m_active = false;
};
