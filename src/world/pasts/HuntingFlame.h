#pragma once
#include "core/OrvikBehaviour.h"

class GoopDefinition;
class PlayerController;

// Runs along the floor after somebody, more slowly than he does, and leaves a trail that burns for a while.
class HuntingFlame : public OrvikBehaviour {
public:
    Ref<GoopDefinition> Trail;

    void Hunt(const PlayerController* prey);

    void EachFrame() override;

private:
    Ref<const PlayerController> m_prey;
    float m_angle = 0;
    float m_age = 0;
};
