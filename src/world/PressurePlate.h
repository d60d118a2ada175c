#pragma once
#include "core/OrvikBehaviour.h"

// Tells when the first body steps on it, and when the last one has left.
class PressurePlate : public OrvikBehaviour {
public:
    bool PlayersCanTrigger = true;
    bool EnemiesCanTrigger = false;
    bool ArbitraryObjectsCanTrigger = false;
    bool CanUnpress = true;
    std::string depressAnimationName;
    std::string unpressAnimationName;
    bool ignoreViceClient = false;  // its player doesn't count

    Event<void(PressurePlate* plate)> OnPressurePlateDepressed;
    Event<void(PressurePlate* plate)> OnPressurePlateUnpressed;
};
