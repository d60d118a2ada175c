#pragma once
#include "core/OrvikBehaviour.h"

ENUM(CrazedControllerState, Idle = 0, Transforming = 1, Crazed = 2);

// The last enemies of a room go mad: they charge, or use an attack that they didn't have.
class CrazedController : public OrvikBehaviour {
public:
    using State = CrazedControllerState;

    std::string TellAnimation;
    bool SpecifyTellDuration = true;
    float TellDuration = 0;
    bool DoCharge = true;
    std::string CrazedAnimaton;
    float CrazedRunSpeed = -1;  // the same as before when not above 0
    bool EnableBehavior = false;
    std::string BehaviorName;  // the nickname of that attack
    bool TriggerWhenLastEnemy = true;
    bool DisableHitAnims = false;

    void GoCrazed();

    void EachFrame() override;

private:
    bool IsLastKind() const;
    void DoCrazedBehavior();
    void Charge();

    static inline std::vector<Ref<AIActor>> s_activeEnemies;  // of its room, while they are looked at

    State m_state = State::Idle;
};
