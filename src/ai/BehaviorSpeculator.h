#pragma once
#include "core/OrvikBehaviour.h"

class BehaviorSpeculator : public OrvikBehaviour {
public:
    float CooldownScale() const { return m_cooldownScale; }
    void SetCooldownScale(float scale) { m_cooldownScale = scale; }

private:
    float m_cooldownScale = 1;
};
